using Tarnhook.Content;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>
/// For makers: fills a server with eight clans, each with a founder of its own, so that there is somebody to compete with. It
/// runs before anybody plays.
/// </summary>
public static class EightClansScenario
{
    const string Tag = "EightClans";
    const uint Coins = 100_000;

    /// <exception cref="UnansweredException">The server refuses; the clans that stand by then stay.</exception>
    public static async Task OnCreate8ClansAsync(ConfigModel server, Game game)
    {
        var isOwn = server.ServerName == ConfigManager.LocalServerName;
        if (isOwn && ConfigManager.StartLocalServer is { } start)
            server = server with { TcpServerPort = await Task.Run(start) };
        var connection = game.ConnectionManager;
        for (int i = 0; i < 8; i++)
        {
            connection.Connect(
                server.TcpServerUrl,
                server.TcpServerPort,
                server.TcpServerProtocol,
                server.TcpServerPath,
                server.IsProduction
            );
            // Without an account a server makes a new one; the game's own takes those who come together for one player.
            var account = isOwn ? $"{Guid.NewGuid():N}" : null;
            var hello = await connection.SendDataAndRegister<HelloWorldReply>(
                new HelloWorld
                {
                    versionCode = Config.VersionCode,
                    osType = game.NativeManager.OperatingSystemType,
                    authId = account,
                    serverProductionId = Config.ProductionId,
                    serverConfigId = server.ServerId,
                }
            );
            var founder = await connection.SendDataAndRegister<LoginReply>(
                new LoginRequest
                {
                    authId = account ?? hello.authId,
                    deviceInfo = new() { modelId = "desktop", processorCount = Environment.ProcessorCount },
                    osVersion = Environment.OSVersion.VersionString,
                    osType = game.NativeManager.OperatingSystemType,
                    language = game.PhraselManager.Language,
                    platform = game.NativeManager.Platform,
                    clientVersionCode = Config.VersionCode,
                }
            );
            connection.SendData(
                new AddResourceRequest
                {
                    resourceType = new() { id = ResourceTypes.SOFT_CURRENCY },
                    amount = Coins,
                }
            );
            var reply = await connection.SendDataAndRegister<CreateClanReply>(
                new CreateClanRequest
                {
                    name = $"clan_{founder.playerId}",
                    badge = 1,
                    location = 50,
                    description = "",
                    type = ClanType.OPEN,
                    priceId = "coins",
                }
            );
            Log.Info($"Clan {reply.playerClanInfo?.overallInfo?.id} stands", Tag);
            connection.Disconnect();
        }
    }
}
