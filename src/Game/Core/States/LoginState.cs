using Tarnhook.Analytics;
using Tarnhook.Protocol;

namespace Tarnhook.States;

/// <summary>Logs the player in.</summary>
public sealed class LoginState : GameState
{
    protected override void OnResumeState()
    {
        base.OnResumeState();
        TkProfiler.OnActionFinished("GAME_CONFIG");
        Game.AnalyticsManager.GetAppLinkData(LogIn);
    }

    /// <param name="links">Which have led the player here.</param>
    void LogIn(IReadOnlyCollection<AppLinkDataModel> links)
    {
        if (IsDestroyed)
            return;
        Game.AnalyticsManager.LogStartingEvent(StartingEvent.AppLinkAvailable);
        TkProfiler.OnActionStarted("LOGIN_REQUEST");
        var request = new LoginRequest
        {
            facebookUserId = Game.FacebookManager.UserId is { Length: > 0 } id ? id : null,
            authId = Game.ConfigManager.ForcedAuth ?? NativeManager.GetAuthId() ?? "",
            deviceInfo = new()
            {
                modelId = Machine.Model,
                graphicsMemorySize = Machine.Card.Memory,
                graphicsShaderLevel = Machine.Card.ShaderLevel,
                processorFrequency = Machine.ProcessorFrequency,
                processorCount = Environment.ProcessorCount,
                systemMemorySize = Machine.Memory,
                screenWidth = Screen.Width,
                screenHeight = Screen.Height,
            },
            osVersion = Environment.OSVersion.VersionString,
            osType = Game.NativeManager.OperatingSystemType,
            language = Game.PhraselManager.Language,
            platform = Game.NativeManager.Platform,
            clientVersionCode = Config.VersionCode,
            supportsETC2RGBA8 = Machine.Card.HasEtc2,
            trackingPermissionRequired = false,
            graphicsDeviceType = Screen.HasCard ? $"OpenGL {Machine.Card.Version}" : "Software",
            firstInstallTime = new DateTimeOffset(Directory.GetCreationTimeUtc(Files.Private)).ToUnixTimeMilliseconds(),
        };
        request.appLinkData.AddRange(
            links
                .Where(link => link.IsInitialized)
                .Select(link => new AppLinkData
                {
                    url = link.Url,
                    targetUrl = link.TargetUrl,
                    referral = link.Referral,
                })
        );
        Game.ConnectionManager.SendDataAndRegister<LoginRequest, LoginReply>(
            request,
            reply =>
            {
                TkProfiler.OnActionFinished("LOGIN_REQUEST");
                if (Game.GameStateMachine.IsOver)
                    return;
                ChangeStateAndRemoveMeFromHistory<ProceedWithLoginState>().OnLoginReply(reply);
            },
            () => StartTrouble.TryAgain("No login")
        );
    }
}
