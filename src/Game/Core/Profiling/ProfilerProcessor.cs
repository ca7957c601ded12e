using System.Collections.Concurrent;
using System.Diagnostics;
using static Tarnhook.Framework.Root.IProfilerProcessor;

namespace Tarnhook;

/// <summary>A stopwatch for each action. Any thread may start and stop them.</summary>
public sealed class ProfilerProcessor : IProfilerProcessor
{
    const string TAG = "HVN PROFILER";

    readonly ConcurrentDictionary<string, (long Began, bool IsNoted)> timers = [];
    IProfilerTimingsManager? timings;

    public string Name { get; private set; } = "";
    public bool IsDone { get; private set; }
    public bool IsValid { get; private set; }
    public CollectMode Mode { get; private set; }
    public bool SupportSendStatsToServer { get; set; }

    /// <exception cref="ArgumentException">There is no name.</exception>
    public void Init(string name, bool supportSendStatsToServer, bool useTransactions, CollectMode collectMode)
    {
        if (string.IsNullOrEmpty(name))
            throw new ArgumentException("Profiler name cannot be null or empty", nameof(name));
        (Name, SupportSendStatsToServer, Mode) = (name, supportSendStatsToServer, collectMode);
        (IsValid, IsDone) = (true, false);
    }

    public IProfilerProcessor SetTimingManagerToUse(IProfilerTimingsManager timingsManager)
    {
        timings = timingsManager;
        return this;
    }

    public void Reset() => IsDone = false;

    public void SetAsDone(bool clear)
    {
        IsDone = true;
        if (clear)
            timers.Clear();
    }

    public void OnActionStarted(string action, ProfileFlag flags, bool addTransaction, string? independentGroupName) =>
        timers[action] = (Stopwatch.GetTimestamp(), addTransaction);

    public void OnActionStarted(string action, bool addTransaction) =>
        OnActionStarted(action, ProfileFlag.None, addTransaction, null);

    public float OnActionFinished(string action, bool sendStatsToServer)
    {
        var took = timers.TryRemove(action, out var timer) ? Stopwatch.GetElapsedTime(timer.Began) : TimeSpan.Zero;
        Log.Info($"ACTION {action} took {took.TotalSeconds:0.000} seconds", TAG);
        if (sendStatsToServer && SupportSendStatsToServer)
            MainThread.Now(() => timings?.LogTimings(new() { [action] = [(float)took.TotalMilliseconds] }));
        if (timer.IsNoted)
            MainThread.Now(() => Game.Instance?.AnalyticsManager.LogLoading(action, (float)took.TotalSeconds));
        return (float)took.TotalMilliseconds;
    }

    public void ProfileSize(string label, long size) => Log.Info($"SIZE of {label}: {size}", TAG);

    public void DeepOnActionStarted(string action, string subAction) { }

    public void DeepOnActionFinished(string action, string subLabel) { }

    public void DeepProfileSize(string label, string subLabel, long size) { }
}
