/*
 * Times single actions by name, without any tree: a start stores a timestamp, and the end removes
 * it and logs the difference. Depending on the flags, the end also passes the time to the timings
 * manager in milliseconds and to analytics in seconds. Both go through MainThread.Now, because an
 * action may end on any thread.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using static Tarnhook.Framework.Root.IProfilerProcessor;

namespace Tarnhook;

/// <summary>A stopwatch for each action. Any thread may start and stop them.</summary>
public sealed class ProfilerProcessor : BaseProfilerProcessor
{
    const string TAG = "HVN PROFILER";

    /// <summary>
    /// Holds only open actions. Starting a name again before its end replaces the earlier
    /// timestamp.
    /// </summary>
    readonly ConcurrentDictionary<string, (long Began, bool IsNoted)> timers = [];
    IProfilerTimingsManager? timings;

    /// <exception cref="ArgumentException">There is no name.</exception>
    public override void Init(string name, bool supportSendStatsToServer, bool useTransactions, CollectMode collectMode)
    {
        if (string.IsNullOrEmpty(name))
            throw new ArgumentException("Profiler name cannot be null or empty", nameof(name));
        base.Init(name, supportSendStatsToServer, useTransactions, collectMode);
        IsValid = true;
    }

    public override IProfilerProcessor SetTimingManagerToUse(IProfilerTimingsManager timingsManager)
    {
        timings = timingsManager;
        return this;
    }

    public override void SetAsDone(bool clear)
    {
        base.SetAsDone(clear);
        // An action still open here is forgotten, and its end will then give 0.
        if (clear)
            timers.Clear();
    }

    public override void OnActionStarted(
        string action,
        ProfileFlag flags,
        bool addTransaction,
        string? independentGroupName
    ) => timers[action] = (Stopwatch.GetTimestamp(), addTransaction);

    public override float OnActionFinished(string action, bool sendStatsToServer)
    {
        // Without a matching start the time is 0 and timer is the default, whose IsNoted is false,
        // so analytics hears nothing; the log line is still written.
        var took = timers.TryRemove(action, out var timer) ? Stopwatch.GetElapsedTime(timer.Began) : TimeSpan.Zero;
        Log.Info($"ACTION {action} took {took.TotalSeconds:0.000} seconds", TAG);
        if (sendStatsToServer && SupportSendStatsToServer)
            MainThread.Now(() => timings?.LogTimings(new() { [action] = [(float)took.TotalMilliseconds] }));
        if (timer.IsNoted)
            MainThread.Now(() => Game.Instance?.AnalyticsManager.LogLoading(action, (float)took.TotalSeconds));
        return (float)took.TotalMilliseconds;
    }

    public override void ProfileSize(string label, long size) => Log.Info($"SIZE of {label}: {size}", TAG);
}
