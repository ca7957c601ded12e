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

    /// <summary>Of the start as long as it goes on, then of everything after it.</summary>
    public static IProfilerProcessor Running =>
        CurrentProcessor is { IsDone: false, IsValid: true } start ? start : GameplayProcessor;

    public static RequestsProfilerProcessor RequestsProfilerProcessor { get; } = new();

    public static bool IsInitialized => CurrentProcessor is not null;

    /// <summary>The processor becomes the current one.</summary>
    public static void SetupNewProcessor(
        IProfilerProcessor processor,
        string name,
        bool useTransactions,
        CollectMode collectMode
    )
    {
        CurrentProcessor = processor;
        processor.Init(name, false, useTransactions, collectMode);
    }

    /// <summary>Between two calls for one action lies its time. In a start each action is measured once.</summary>
    /// <param name="group">With <see cref="ProfileFlag.Independent"/>: what it belongs to.</param>
    public static void OnActionStarted(string action, ProfileFlag flags = ProfileFlag.None, string? group = null)
    {
        if (IsMeasured(action))
            CurrentProcessor!.OnActionStarted(action, flags, false, group);
    }

    /// <returns>Milliseconds; 0 when nobody measures.</returns>
    public static float OnActionFinished(string action)
    {
        if (!IsMeasured(action))
            return 0;
        onlyOneTimeActions[action] = true;
        return CurrentProcessor!.OnActionFinished(action);
    }

    /// <summary>A step that runs through; one that fails has no time.</summary>
    public static T Measure<T>(string action, Func<T> step)
    {
        OnActionStarted(action);
        var result = step();
        OnActionFinished(action);
        return result;
    }

    /// <summary>The start is over: makers read in the log how it went.</summary>
    public static void EndCurrentProcessor()
    {
        if (!Config.ProductionEnvironment && CurrentProcessor is HierarchicalProfilerProcessor start)
            Log.Info(start.Describe());
        CurrentProcessor?.SetAsDone(clear: true);
    }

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
