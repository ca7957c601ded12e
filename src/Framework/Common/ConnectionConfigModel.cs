namespace Tarnhook.Framework.Common;

/// <summary>How a server is spoken to: in plain, or encrypted.</summary>
public enum ServerProtocol
{
    NORMAL = 0,
    SSL = 1,
}

/// <summary>Where the game server is.</summary>
public sealed record ConnectionConfigModel(
    string TcpServerUrl,
    string TcpServerPath,
    ServerProtocol TcpServerProtocol,
    int TcpServerPort,
    bool IsProduction
);

/// <summary>Where asset bundles come from.</summary>
public sealed record AssetBundlesConfigModel(string AssetBundleServerUrl);
