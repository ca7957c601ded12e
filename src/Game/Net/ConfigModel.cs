using System.Text;
using System.Text.Json;
using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>One server to play on, with all its addresses and what is known about it.</summary>
public sealed record ConfigModel
{
    /// <summary>Told to the server in the first message.</summary>
    public string ServerId
    {
        get => string.IsNullOrEmpty(field) ? ServerName : field;
        init;
    }

    /// <summary>What the player reads, and the key under which configurations are kept.</summary>
    public string ServerName
    {
        get;
        init => field = value ?? "";
    } = "";
    public string TcpServerUrl
    {
        get;
        init => field = value ?? "";
    } = "";
    public ServerProtocol TcpServerProtocol { get; init; }
    public int TcpServerPort { get; init; }
    public string TcpServerPath
    {
        get => string.IsNullOrEmpty(field) ? "/" : field;
        init;
    }
    public string AssetBundleServerUrl
    {
        get;
        init => field = value ?? "";
    } = "";
    public string HttpServerUrl
    {
        get;
        init => field = value ?? "";
    } = "";

    /// <summary>False for those that the program brings with it.</summary>
    public bool Custom { get; init; } = true;
    public string? ServerBranch { get; init; }
    public string? ServerHash { get; init; }
    public int ServerPid { get; init; } = -1;
    public int ServerTime { get; init; } = -1;
    public string? ContentBranch { get; init; }
    public string? ContentHash { get; init; }
    public bool IsProduction { get; init; }

    public ConnectionConfigModel ConnectionConfig =>
        new(TcpServerUrl, TcpServerPath, TcpServerProtocol, TcpServerPort, IsProduction);

    public AssetBundlesConfigModel AssetBundlesConfigModel => new(AssetBundleServerUrl);

    /// <summary>A server that another server sends the player to.</summary>
    public static ConfigModel From(ServerConfiguration server) =>
        new()
        {
            ServerId = server.serverId,
            ServerName = server.serverName,
            TcpServerUrl = server.tcpServerUrl,
            TcpServerPath = server.tcpServerPath,
            TcpServerProtocol = ProtocolNamed(server.tcpServerProtocol),
            TcpServerPort = server.tcpServerPort,
            AssetBundleServerUrl = server.assetBundleServerUrl,
            HttpServerUrl = server.httpServerUrl,
            IsProduction = server.isProductionServer,
        };

    public string ToJson() =>
        Encoding.UTF8.GetString(
            PlainJson.Write(
                new ConfigModelJson
                {
                    serverId = ServerId,
                    serverName = ServerName,
                    tcpServerUrl = TcpServerUrl,
                    tcpServerPath = TcpServerPath,
                    tcpServerProtocol = TcpServerProtocol.ToString(),
                    tcpServerPort = TcpServerPort,
                    assetBundleServerUrl = AssetBundleServerUrl,
                    httpServerUrl = HttpServerUrl,
                    serverStatus = new() { branch = ServerBranch ?? "", commitHash = ServerHash ?? "" },
                    contentStatus = new() { branch = ContentBranch ?? "", commitHash = ContentHash ?? "" },
                    isProduction = IsProduction,
                }
            )
        );

    /// <summary>None for a text that is no configuration.</summary>
    public static ConfigModel? Parse(string json)
    {
        try
        {
            return From(PlainJson.Read<ConfigModelJson>(Encoding.UTF8.GetBytes(json)));
        }
        catch (JsonException e)
        {
            Log.Warning(e, ConfigManager.LOG_TAG);
            return null;
        }
    }

    static ConfigModel From(ConfigModelJson json) =>
        new()
        {
            ServerId = json.serverId,
            ServerName = json.serverName,
            TcpServerUrl = json.tcpServerUrl,
            TcpServerPath = json.tcpServerPath,
            TcpServerProtocol = ProtocolNamed(json.tcpServerProtocol),
            TcpServerPort = json.tcpServerPort,
            AssetBundleServerUrl = json.assetBundleServerUrl,
            HttpServerUrl = json.httpServerUrl,
            ServerBranch = json.serverStatus.branch,
            ServerHash = json.serverStatus.commitHash,
            ServerPid = json.serverStatus.pid,
            ServerTime = json.serverStatus.time,
            ContentBranch = json.contentStatus.branch,
            ContentHash = json.contentStatus.commitHash,
            IsProduction = json.isProduction,
        };

    static ServerProtocol ProtocolNamed(string? name) =>
        Enum.TryParse<ServerProtocol>(name, out var protocol) && Enum.IsDefined(protocol)
            ? protocol
            : ServerProtocol.NORMAL;
}

/// <summary>A configuration as it is kept and handed on.</summary>
public sealed class ConfigModelJson
{
    public string serverId { get; set; } = "";
    public string serverName { get; set; } = "";
    public string tcpServerUrl { get; set; } = "";
    public string tcpServerPath { get; set; } = "";
    public string tcpServerProtocol { get; set; } = "";
    public int tcpServerPort { get; set; }
    public string assetBundleServerUrl { get; set; } = "";
    public string httpServerUrl { get; set; } = "";
    public string serverBranch { get; set; } = "";
    public string serverHash { get; set; } = "";
    public int serverPid { get; set; }

    /// <summary>A service that knows nothing may say so with a null.</summary>
    public ServerStatusJson serverStatus
    {
        get;
        set => field = value ?? new();
    } = new();
    public ContentStatusJson contentStatus
    {
        get;
        set => field = value ?? new();
    } = new();
    public bool isProduction { get; set; }
}

/// <summary>Which build of the server runs there; -1 for what is unknown.</summary>
public sealed class ServerStatusJson
{
    public string branch { get; set; } = "";
    public string commitHash { get; set; } = "";
    public int pid { get; set; } = -1;
    public int time { get; set; } = -1;
}

/// <summary>Which game design that server has.</summary>
public sealed class ContentStatusJson
{
    public string branch { get; set; } = "";
    public string commitHash { get; set; } = "";
}
