namespace Tarnhook.Server;

/// <summary>The time of the server's world: the real one, or a later one for whoever wants to see what it brings.</summary>
public sealed class WorldClock(TimeProvider real) : TimeProvider
{
    TimeSpan ahead;

    public override TimeZoneInfo LocalTimeZone => real.LocalTimeZone;

    public override DateTimeOffset GetUtcNow() => real.GetUtcNow() + ahead;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        real.CreateTimer(callback, state, dueTime, period);

    public void Pass(TimeSpan time) => ahead += time;

    /// <summary>To this hour of the next such day; on the day itself never back.</summary>
    public void GoTo(DayOfWeek day, int hour)
    {
        var now = GetLocalNow().DateTime;
        var then = now.Date.AddDays(((int)day - (int)now.DayOfWeek + 7) % 7).AddHours(hour);
        if (then > now)
            Pass(then - now);
    }
}
