namespace Tarnhook.Server.Village;

/// <summary>Something that takes its time.</summary>
public sealed class Job
{
    public DateTimeOffset End { get; set; }

    /// <summary>How long it takes in all.</summary>
    public int Seconds { get; set; }

    /// <summary>A clock that was set back makes no job longer than it is. Rounded up, so that nobody asks a moment too early.</summary>
    public int Left(DateTimeOffset now) =>
        End <= now ? 0 : (int)Math.Min(Seconds, Math.Ceiling((End - now).TotalSeconds));

    public static Job From(DateTimeOffset start, int seconds) =>
        new() { End = start.AddSeconds(seconds), Seconds = seconds };
}
