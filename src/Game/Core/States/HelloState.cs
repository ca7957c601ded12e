using Tarnhook.Analytics;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.States;

/// <summary>Tells the server which program this is, and learns whether it may play here.</summary>
public sealed class HelloState : GameState
{
    protected override void OnResumeState()
    {
        base.OnResumeState();
        SayHello();
    }

    void SayHello()
    {
        TkProfiler.OnActionStarted("HELLO_WORLD");
        var config = Game.ConfigManager.Config;
        Game.ConnectionManager.SendDataAndRegister<HelloWorld, HelloWorldReply>(
            new()
            {
                versionCode = Config.VersionCode,
                osType = Game.NativeManager.OperatingSystemType,
                authId =
                    (Config.ProductionEnvironment ? null : Game.ConfigManager.ForcedAuth) ?? NativeManager.GetAuthId(),
                serverProductionId = Config.ProductionId,
                serverConfigId = config?.ServerId,
            },
            OnHelloWorldReply,
            () => StartTrouble.TryAgain("No hello")
        );
    }

    void OnHelloWorldReply(HelloWorldReply reply)
    {
        TkProfiler.OnActionFinished("HELLO_WORLD");
        if (!reply.isVersionCurrent)
        {
            // Who has published no page has nothing to open there.
            var isPublished = Helper.CheckURLValid(Config.UpdateAppUrl);
            StartTrouble.Show(
                "update_version_title",
                "update_version_description",
                isPublished ? "goToStore" : null,
                isPublished ? GetNewVersion : null
            );
            return;
        }
        if (!string.IsNullOrEmpty(reply.authId))
            NativeManager.SetAuthId(reply.authId);
        Game.AnalyticsManager.LogStartingEvent(StartingEvent.HelloFinished);
        if (reply.configuration is { } named && ConfigModel.From(named) is var server && IsElsewhere(server))
        {
            Game.ConfigManager.ChooseConfig(server, null);
            Game.ConfigManager.SaveLastConfiguration();
            // Two that send the player to each other would do so for ever.
            StartTrouble.TryAgain("Config mismatch");
        }
        else
            ChangeStateAndRemoveMeFromHistory<LoginState>();
    }

    void GetNewVersion()
    {
        Helper.OpenURL(Config.UpdateAppUrl);
        // Whoever comes back without it reads it once more.
        SayHello();
    }

    /// <summary>Some servers always name one, also where the game has found it already.</summary>
    bool IsElsewhere(ConfigModel server) =>
        server.TcpServerUrl.Length > 0
        && (
            Game.ConfigManager.Config is not { } here
            || server.ConnectionConfig != here.ConnectionConfig
            || server.HttpServerUrl != here.HttpServerUrl
            || server.AssetBundleServerUrl != here.AssetBundleServerUrl
        );
}
