namespace Tarnhook.Rules.Time;

/// <summary>Something that comes again and again, such as a derby each week, by the clock on the player's wall.</summary>
/// <param name="First">One of its starts.</param>
/// <param name="Every">From one start to the next.</param>
public sealed record Schedule(string Id, DateTime First, TimeSpan Every, TimeSpan Lasts)
{
    /// <param name="hour">Of the clock; hours before four belong to the day that has begun the morning before.</param>
    public static Schedule Daily(string id, int hour = 4, double hours = 24) =>
        new(id, Days.Beginning.AddHours((hour + 20) % 24), TimeSpan.FromDays(1), TimeSpan.FromHours(hours));

    public static Schedule Weekly(string id, DayOfWeek day = DayOfWeek.Monday, double days = 7) =>
        new(id, Days.Beginning.AddDays(((int)day + 6) % 7), TimeSpan.FromDays(7), TimeSpan.FromDays(days));
}

/// <summary>One time that something takes place.</summary>
public readonly record struct Run(string Schedule, DateTimeOffset Start, DateTimeOffset End)
{
    /// <summary>What clients know it by: they remember what they have seen for ever, and must not take the next run for it.</summary>
    public string Id => $"{Schedule}@{Start:yyyy-MM-dd}";

    /// <summary>
    /// The number of the day that it began on, by the clock that was on the wall then: it stays the same when the player
    /// has travelled since.
    /// </summary>
    public int Day => Days.DayOf(Start.DateTime);

    public bool IsOn(DateTimeOffset now) => now >= Start && now < End;

    /// <summary>Of several that take turns the one that comes now; none where there is none.</summary>
    /// <param name="weeks">Until the next one comes.</param>
    public T? Turn<T>(List<T> all, int weeks = 1)
        where T : class => all.Count > 0 ? all[Day / 7 / weeks % all.Count] : null;

    /// <summary>How much of it is over, from 0 to 1.</summary>
    public double Share(DateTimeOffset now) => Math.Clamp((now - Start) / (End - Start), 0, 1);

    /// <summary>Seconds as clients get them, rounded up: one that asks a moment too early would ask for ever.</summary>
    public static int Seconds(TimeSpan left) =>
        Math.Max(1, (int)Math.Ceiling(Math.Min(left.TotalSeconds, int.MaxValue)));
}
