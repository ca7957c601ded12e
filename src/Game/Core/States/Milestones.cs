using System.Diagnostics;

namespace Tarnhook.States;

/// <summary>How far the start has come.</summary>
public enum StartingEvent
{
    Connected = 0,
    ManifestLoaded = 1,
    GameStarted = 2,
    HelloFinished = 3,
    LoginFinished = 4,
    AssetsLoaded = 5,
    MainscreenLoaded = 6,
    AppLinkAvailable = 7,
}

/// <summary>Writes down when each step of the start was reached, the first time in a run.</summary>
public static class Milestones
{
    static readonly HashSet<StartingEvent> reached = [];

    public static void Log(StartingEvent step)
    {
        if (!reached.Add(step))
            return;
        using var process = Process.GetCurrentProcess();
        var seconds = (DateTime.Now - process.StartTime).TotalSeconds;
        EngineLog.Write(LogKind.Log, $"[Start] {step} after {seconds:0.00} s");
    }
}
