namespace Tarnhook.Server.Tests;

/// <summary>Stands still until somebody moves it; its timers ring at once when it is moved, in the thread that does so.</summary>
public sealed class HandClock(DateTimeOffset? start = null) : TimeProvider
{
    sealed class Bell(HandClock clock, Action ring) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => true;

        public void Dispose() => clock.rings -= ring;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }

    DateTimeOffset now = start ?? new(2030, 6, 1, 12, 0, 0, TimeSpan.Zero);
    Action? rings;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => now;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        Action ring = () => callback(state);
        rings += ring;
        return new Bell(this, ring);
    }

    public void Advance(double seconds)
    {
        now += TimeSpan.FromSeconds(seconds);
        rings?.Invoke();
    }
}
