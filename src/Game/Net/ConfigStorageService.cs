namespace Tarnhook.Net;

/// <summary>Configurations and choices that this installation remembers.</summary>
public sealed class ConfigStorageService
{
    public const string PP_LAST_CONFIG = "HVN_LAST_CONFIGURATION";
    public const string PP_DEV_SAVED_CONFIGS_KEY = "saved_configs_list_v2";
    public const string PP_DEV_SAVED_CONFIG_PREFIX = "saved_config_v2";
    public const string PP_DEV_SELECTED_CONFIG_KEY = "HVN_SELECTED_CONFIG";
    public const string PP_DEV_FORCED_AUTH_ID = "HVN_LAST_AUTH_ID";

    // Stands between names, so no name may have one.
    const char Separator = ';';

    public void SaveLastConfiguration(ConfigModel config) => Prefs.Set(PP_LAST_CONFIG, config.ToJson());

    public ConfigModel? GetLastConfiguration() => Read(PP_LAST_CONFIG);

    public void RemoveLastConfig() => Prefs.Delete(PP_LAST_CONFIG);

    public void SaveForcedAuthId(string id) => Prefs.Set(PP_DEV_FORCED_AUTH_ID, id);

    public string? GetForcedAuth() => Find(PP_DEV_FORCED_AUTH_ID);

    public void SaveSelectedConfigName(string name) => Prefs.Set(PP_DEV_SELECTED_CONFIG_KEY, name);

    public string? GetSelectedConfigName() => Find(PP_DEV_SELECTED_CONFIG_KEY);

    public void SaveConfig(ConfigModel config)
    {
        if (config.ServerName.Contains(Separator))
            throw new ArgumentException($"a server's name has no '{Separator}'");
        var names = GetSavedConfigNames();
        if (!names.Contains(config.ServerName))
            names.Add(config.ServerName);
        Prefs.Set(PP_DEV_SAVED_CONFIG_PREFIX + config.ServerName, config.ToJson());
        Prefs.Set(PP_DEV_SAVED_CONFIGS_KEY, string.Join(Separator, names));
        Prefs.Flush();
    }

    public List<string> GetSavedConfigNames() =>
        Config.ProductionEnvironment || Find(PP_DEV_SAVED_CONFIGS_KEY) is not { Length: > 0 } names
            ? []
            : [.. names.Split(Separator)];

    public List<ConfigModel> GetSavedConfigs() =>
        [.. GetSavedConfigNames().Select(name => Read(PP_DEV_SAVED_CONFIG_PREFIX + name)).OfType<ConfigModel>()];

    static string? Find(string key) => Prefs.Has(key) ? Prefs.Text(key) : null;

    static ConfigModel? Read(string key) => Find(key) is { Length: > 0 } json ? ConfigModel.Parse(json) : null;
}
