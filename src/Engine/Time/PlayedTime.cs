namespace Tarnhook.Engine;

/// <summary>
/// The time of the frames, for a server beside a <see cref="Headless"/>, which runs as fast as it can: both must live in
/// the same. It begins on a Saturday at noon, whatever day it is here.
/// </summary>
public sealed class PlayedTime : TimeProvider
{
    static readonly DateTimeOffset start = new(2030, 6, 1, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Noon is noon wherever it is played.</summary>
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => start.AddSeconds(Clock.Now);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        // A server that has threads of its own is called in one of these, any other between two frames.
        var timer = SynchronizationContext.Current is null
            ? new Timer(() => Task.Run(() => callback(state)))
            : new Timer(() => callback(state));
        timer.Change(dueTime, period);
        return timer;
    }

    sealed class Timer(Action callback) : ITimer
    {
        CancellationTokenSource ended = new();

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            Dispose();
            ended = new();
            MainThread.Forget(Run(dueTime, period, ended.Token));
            return true;
        }

        async Task Run(TimeSpan dueTime, TimeSpan period, CancellationToken end)
        {
            for (var wait = dueTime; wait != Timeout.InfiniteTimeSpan; wait = period)
            {
                await Frames.Seconds((float)wait.TotalSeconds, real: true, end);
                callback();
            }
        }

        public void Dispose() => ended.Cancel();

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
