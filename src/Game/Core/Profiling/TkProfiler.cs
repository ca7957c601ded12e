using System.Collections.Concurrent;
using static Tarnhook.Framework.Root.IProfilerProcessor;

namespace Tarnhook;

/// <summary>Tells in the log how long each step of the start took, and each window to open.</summary>
public static class TkProfiler
{
    static readonly ConcurrentDictionary<string, bool> onlyOneTimeActions = [];

    /// <summary>Of the start; none once the game has begun to be played.</summary>
    public static IProfilerProcessor? CurrentProcessor { get; private set; }

    /// <summary>Of everything after it.</summary>
    public static IProfilerProcessor GameplayProcessor { get; } = new ProfilerProcessor();

    public static bool IsInitialized => CurrentProcessor is not null;

    /// <summary>The processor becomes the current one.</summary>
    public static void SetupNewProcessor(IProfilerProcessor processor, string name, CollectMode collectMode)
    {
        CurrentProcessor = processor;
        processor.Init(name, false, false, collectMode);
    }

    /// <summary>Between two calls for one action lies its time. In a start each action is measured once.</summary>
    public static void OnActionStarted(string action)
    {
        if (IsMeasured(action))
            CurrentProcessor!.OnActionStarted(action);
    }

    /// <returns>Milliseconds; 0 when nobody measures.</returns>
    public static float OnActionFinished(string action)
    {
        if (!IsMeasured(action))
            return 0;
        onlyOneTimeActions[action] = true;
        return CurrentProcessor!.OnActionFinished(action);
    }

    public static void EndCurrentProcessor() => CurrentProcessor?.SetAsDone(clear: true);

    /// <summary>The next start is measured anew.</summary>
    public static void OnRestart()
    {
        CurrentProcessor?.Reset();
        CurrentProcessor = null;
        onlyOneTimeActions.Clear();
    }

    static bool IsMeasured(string action)
    {
        if (CurrentProcessor is not { IsDone: false, IsValid: true } current)
            return false;
        if (current.Mode != CollectMode.Single || !onlyOneTimeActions.ContainsKey(action))
            return true;
        Log.Warning($"[Profiler] Action {action} already finished. You can't use this action again.");
        return false;
    }
}
