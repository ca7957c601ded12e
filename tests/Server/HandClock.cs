namespace Tarnhook.Server.Tests;

/// <summary>Stands still until somebody moves it; its timers ring at once when it is moved, in the thread that does so.</summary>
/// <param name="zone">Where the player is.</param>
public sealed class HandClock(DateTimeOffset? start = null, TimeZoneInfo? zone = null) : TimeProvider
{
    /// <summary>An hour ahead, and two from the last Sunday of March to that of October.</summary>
    public static readonly TimeZoneInfo WithSummerTime = TimeZoneInfo.CreateCustomTimeZone(
        "summer",
        TimeSpan.FromHours(1),
        "with summer time",
        "winter",
        "summer",
        [
            TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(
                DateTime.MinValue.Date,
                DateTime.MaxValue.Date,
                TimeSpan.FromHours(1),
                TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new(1, 1, 1, 2, 0, 0), 3, 5, DayOfWeek.Sunday),
                TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new(1, 1, 1, 3, 0, 0), 10, 5, DayOfWeek.Sunday)
            ),
        ]
    );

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

    public TimeZoneInfo Zone { get; set; } = zone ?? TimeZoneInfo.Utc;

    public override TimeZoneInfo LocalTimeZone => Zone;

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
