using Settings = Tarnhook.Framework.Common.Config;

namespace Tarnhook.Net;

/// <summary>Knows the servers that the game can play on, and the one that it plays on.</summary>
public sealed class ConfigManager : AbstractGameManager
{
    public const string LOG_TAG = "Config Manager";

    /// <summary>The name of the server that comes with the game.</summary>
    public const string LocalServerName = "local";

    /// <summary>Its port is found when it starts.</summary>
    public static readonly ConfigModel LocalServer = new() { ServerName = LocalServerName, TcpServerUrl = "127.0.0.1" };

    /// <summary>Raised once in a run, when it is settled which server it is.</summary>
    public readonly OrderedDelegate onConfigConfirmed = new();

    /// <summary>Starts the server that comes with the game, unless it runs, and answers its port. The program sets it.</summary>
    public static Func<int>? StartLocalServer { get; set; }

    /// <summary>The servers of the company's own, in the order of "serverIndex". Their addresses come from the settings of the build.</summary>
    public static readonly IReadOnlyList<ConfigModel> Production =
    [
        Cluster("default_production_a", "Production A", "productionA", "/phrasel"),
        Cluster("default_production_b", "Production B", "productionB", "/phrasel"),
        Cluster("default_production_a", "Production A k3s", "productionAK3s", "/model"),
        Cluster("default_production_b", "Production B k3s", "productionBK3s", "/model"),
    ];

    public ConfigModel? Config { get; set; }

    /// <summary>The account to play with in place of the player's own; for tests.</summary>
    public string? ForcedAuth { get; private set; }

    public ConfigStorageService StorageService { get; } = new();

    public string? HttpAddress => Config?.HttpServerUrl;
    public ConnectionConfigModel? ConnectionConfigModel => Config?.ConnectionConfig;
    public AssetBundlesConfigModel? AssetBundlesConfigModel => Config?.AssetBundlesConfigModel;
    public bool IsDestroyed => IsReleased;

    public IReadOnlyList<ConfigModel> ProductionConfigs => Production;

    public List<ConfigModel> CustomConfigs { get; } = [LocalServer];

    public List<ConfigModel> SavedConfigs => StorageService.GetSavedConfigs();
    public List<ConfigModel> DownloadedConfigs => ConfigManagerService.GetConfigs();
    public List<ConfigModel> AllConfigs =>
        [.. ProductionConfigs, .. CustomConfigs, .. SavedConfigs, .. DownloadedConfigs];

    /// <summary>Asks which servers run for makers now.</summary>
    public Task<bool> RefreshConfigs() =>
        new ConfigManagerService(
            AssetFiles.Exists("config_manager.txt") ? AssetFiles.Load<string>("config_manager") : null
        ).Refresh();

    public ConfigModel? ForcedConfig =>
        Settings.ConfigName is { Length: > 0 } name && TryGetCustomConfig(name, out var config) ? config : null;

    public ConfigModel DefaultConfig =>
        ForcedConfig
        ?? Production.ElementAtOrDefault(Settings.ConfigIndex)
        ?? throw new InvalidOperationException($"There is no production server {Settings.ConfigIndex}.");

    /// <summary>The configuration for this start; none when the player has to choose.</summary>
    public ConfigModel? LoadConfig() =>
        Settings.ProductionEnvironment ? LoadLastConfig() ?? LoadProductionConfig() : LoadOverriddenConfig();

    /// <summary>Where the server has sent the player. Nobody is sent to the game's own.</summary>
    public ConfigModel? LoadLastConfig() =>
        StorageService.GetLastConfiguration() is { ServerName: not LocalServerName } last ? last : null;

    public ConfigModel LoadProductionConfig()
    {
        Log.Info($"Loading production '{Settings.ProductionId}' config...", LOG_TAG);
        return DefaultConfig;
    }

    public ConfigModel? LoadOverriddenConfig()
    {
        if (ForcedConfig is not { } config)
            return null;
        Log.Info($"Loading overridden '{config.ServerName}' config...", LOG_TAG);
        return config;
    }

    public bool TryGetCustomConfig(string name, out ConfigModel? config) =>
        (config = CustomConfigs.Find(each => each.ServerName == name)) != null;

    /// <param name="auth">The account to play with; none for the player's own.</param>
    public void ChooseConfig(ConfigModel config, string? auth)
    {
        if (config.ServerName == LocalServerName && StartLocalServer is { } start)
            config = config with { TcpServerPort = start() };
        (Config, ForcedAuth) = (config, auth);
        if (auth != null)
            StorageService.SaveForcedAuthId(auth);
    }

    public void ConfirmConfig() => onConfigConfirmed.InvokeAndClear();

    public void SaveLastConfiguration()
    {
        if (Config is { Custom: true } config)
            StorageService.SaveLastConfiguration(config);
    }

    public void RemoveLastConfig() => StorageService.RemoveLastConfig();

    public void SaveConfig(ConfigModel config) => StorageService.SaveConfig(config);

    public void SaveSelectedConfigName(string name) => StorageService.SaveSelectedConfigName(name);

    public ConfigModel? GetLastSelectedConfig() =>
        StorageService.GetSelectedConfigName() is { } name
            ? CustomConfigs
                .Concat(SavedConfigs)
                .Concat(DownloadedConfigs)
                .FirstOrDefault(config => config.ServerName == name)
            : null;

    public string? GetLastForcedAuth() => StorageService.GetForcedAuth();

    static ConfigModel Cluster(string id, string name, string setting, string httpPath)
    {
        var host = Settings.File.GetString(setting + "Host") ?? "";
        return new()
        {
            ServerId = id,
            ServerName = name,
            TcpServerUrl = host,
            TcpServerPort = 443,
            TcpServerProtocol = ServerProtocol.SSL,
            HttpServerUrl = $"https://{host}{httpPath}",
            AssetBundleServerUrl = Settings.File.GetString(setting + "Assets") ?? "",
            Custom = false,
            IsProduction = true,
            ServerPid = 0,
            ServerTime = 0,
        };
    }
}
