using System.Diagnostics;

namespace Tarnhook.Localization;

/// <summary>Stopwatches by name.</summary>
public static class Timers
{
    const string Tag = "LocalizationsService.Timers";

    static readonly Dictionary<string, Stopwatch> watches = [];

    public static void StartTimer(string id)
    {
        if (!watches.TryGetValue(id, out var watch))
            watch = watches[id] = new();
        if (watch.IsRunning)
            Log.Warning($"Watch with id={id} is already running.", Tag);
        watch.Start();
    }

    /// <summary>The time since the start, or none for a watch that does not run.</summary>
    public static TimeSpan StopTimer(string id)
    {
        if (!watches.TryGetValue(id, out var watch))
            Log.Warning($"There is no timer with id={id}.", Tag);
        else if (!watch.IsRunning)
            Log.Warning($"Timer with id={id} was not running.", Tag);
        else
        {
            var time = watch.Elapsed;
            watch.Reset();
            return time;
        }
        return TimeSpan.Zero;
    }

    public static TimeSpan StopAndPrintTimer(string id)
    {
        var time = StopTimer(id);
        Log.Info($"{id} completed after {time.TotalSeconds} seconds.", Tag);
        return time;
    }
}

/// <summary>What a task brought, and how long the player waited for it.</summary>
public readonly record struct TrackedTaskResult<T>(T Result, TimeSpan Duration);

/// <summary>Measures tasks. Time in which the player is elsewhere does not count.</summary>
public static class TaskExtensions
{
    /// <summary>Runs while the window has the keyboard.</summary>
    sealed class WatchInFocus : IDisposable
    {
        readonly Stopwatch watch = Stopwatch.StartNew();

        public WatchInFocus() => Desktop.Focus += OnFocus;

        public TimeSpan Elapsed => watch.Elapsed;

        public void Dispose() => Desktop.Focus -= OnFocus;

        void OnFocus(bool has)
        {
            if (has)
                watch.Start();
            else
                watch.Stop();
        }
    }

    const string Tag = "LocalizationsService.Task";

    extension<T>(Task<T> task)
    {
        public async Task<TrackedTaskResult<T>> Track(string timerId)
        {
            using var watch = new WatchInFocus();
            var result = await task;
            var time = watch.Elapsed;
            Log.Info($"{timerId} completed after {time.TotalSeconds} seconds.", Tag);
            return new(result, time);
        }
    }
}
