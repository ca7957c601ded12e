using System.Text;
using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>The servers that run for makers at the moment.</summary>
public sealed class ConfigManagerGetAllDevelopmentClientConfigurationsRequest
{
    public List<ConfigModelJson> configs { get; set; } = [];
}

/// <summary>
/// Asks a service of the makers which servers there are, and remembers them. Where it is, and with which key it is asked,
/// stands in the text "config_manager" beside the program; without that there are none.
/// </summary>
public sealed class ConfigManagerService
{
    const string CONFIGS_KEY = "config_manager_configs_list";
    const string CONFIG_PREFIX = "config_manager_config_";
    const char Separator = ';';

    readonly JsonRPCClient<ConfigManagerGetAllDevelopmentClientConfigurationsRequest>? jsonRpcClient;

    public ConfigManagerService(string? settings)
    {
        if (Config.ProductionEnvironment || settings is null)
            return;
        // Each line is a name of free choice, and a value.
        var values = settings
            .ReplaceLineEndings("\n")
            .Split('\n')
            .Select(line => line.Split('=').ElementAtOrDefault(1));
        string At(int line) => values.ElementAtOrDefault(line) is { Length: > 0 } value ? value.Trim() : "-/-";
        jsonRpcClient = new(
            At(0),
            new Dictionary<string, string> { ["CF-Access-Client-Id"] = At(1), ["CF-Access-Client-Secret"] = At(2) }
        );
    }

    /// <summary>False when there was no answer, or none with a server: those of the last time stay.</summary>
    public async Task<bool> Refresh()
    {
        if (
            jsonRpcClient is null
            || await jsonRpcClient.Request("getAllDevelopmentClientConfigurations") is not { configs: { } told }
        )
            return false;
        // The chooser needs a name, and finds them by it.
        var found = told.FindAll(config => config is { serverName.Length: > 0 });
        if (found.Count == 0)
            return false;
        foreach (var config in found)
            Prefs.Set(CONFIG_PREFIX + config.serverName, Encoding.UTF8.GetString(PlainJson.Write(config)));
        Prefs.Set(CONFIGS_KEY, string.Join(Separator, found.Select(config => config.serverName)));
        Prefs.Flush();
        return true;
    }

    public static List<string> GetSavedConfigNames() =>
        Config.ProductionEnvironment || Prefs.Text(CONFIGS_KEY) is not { Length: > 0 } names
            ? []
            : [.. names.Split(Separator)];

    public static List<ConfigModel> GetConfigs() =>
        [
            .. GetSavedConfigNames()
                .Select(name => ConfigModel.Parse(Prefs.Text(CONFIG_PREFIX + name)))
                .OfType<ConfigModel>(),
        ];
}
