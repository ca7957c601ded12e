namespace Tarnhook.Rules.Time;

/// <summary>
/// The one meaning of "day" for whatever comes daily or weekly: it begins at four in the morning where the player is,
/// so that no evening is cut in two.
/// </summary>
public sealed class Days(TimeZoneInfo zone)
{
    /// <summary>A Monday, so that weeks begin with it.</summary>
    public static readonly DateTime Beginning = new(1970, 1, 5, 4, 0, 0);

    /// <summary>The number of the day; it never falls while the clock runs on.</summary>
    public int Day(DateTimeOffset moment) => DayOf(Local(moment));

    internal static int DayOf(DateTime local) => (int)Math.Floor((local - Beginning).TotalDays);

    public DateTimeOffset StartOf(int day) => Moment(Beginning.AddDays(day));

    /// <summary>Something that comes on these days and never again.</summary>
    public Schedule Once(string id, int day, int days) =>
        new(id, Beginning.AddDays(day), TimeSpan.FromDays(100_000), TimeSpan.FromDays(days));

    /// <summary>The run that has begun last, over or not.</summary>
    public Run Latest(Schedule schedule, DateTimeOffset now) => Find(schedule, now, 0);

    public Run Next(Schedule schedule, DateTimeOffset now) => Find(schedule, now, 1);

    Run Find(Schedule schedule, DateTimeOffset now, int later)
    {
        var start =
            schedule.First + (Math.Floor((Local(now) - schedule.First) / schedule.Every) + later) * schedule.Every;
        return new(schedule.Id, Moment(start), Moment(start + schedule.Lasts));
    }

    DateTime Local(DateTimeOffset moment) => TimeZoneInfo.ConvertTime(moment, zone).DateTime;

    DateTimeOffset Moment(DateTime local) => new(local, zone.GetUtcOffset(local));
}
