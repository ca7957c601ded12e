using Tarnhook.Protocol;

namespace Tarnhook.States;

/// <summary>Logs the player in.</summary>
public sealed class LoginState : GameState
{
    protected override void OnResumeState()
    {
        base.OnResumeState();
        TkProfiler.OnActionFinished("GAME_CONFIG");
        TkProfiler.OnActionStarted("LOGIN_REQUEST");
        Game.ConnectionManager.SendDataAndRegister<LoginRequest, LoginReply>(
            new()
            {
                authId = Game.ConfigManager.ForcedAuth ?? NativeManager.GetAuthId() ?? "",
                deviceInfo = new()
                {
                    modelId = "desktop",
                    processorCount = Environment.ProcessorCount,
                    systemMemorySize = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
                    screenWidth = Screen.Width,
                    screenHeight = Screen.Height,
                },
                osVersion = Environment.OSVersion.VersionString,
                osType = Game.NativeManager.OperatingSystemType,
                language = Game.PhraselManager.Language,
                platform = Game.NativeManager.Platform,
                clientVersionCode = Config.VersionCode,
                graphicsDeviceType = Screen.HasCard ? "OpenGL" : "Software",
                firstInstallTime = new DateTimeOffset(
                    Directory.GetCreationTimeUtc(Files.Private)
                ).ToUnixTimeMilliseconds(),
            },
            reply =>
            {
                TkProfiler.OnActionFinished("LOGIN_REQUEST");
                ChangeStateAndRemoveMeFromHistory<ProceedWithLoginState>().OnLoginReply(reply);
            },
            () => StartTrouble.TryAgain("No login")
        );
    }
}
