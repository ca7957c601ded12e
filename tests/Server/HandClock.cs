namespace Tarnhook.Server.Tests;

/// <summary>Stands still until somebody moves it.</summary>
public sealed class HandClock(DateTimeOffset? start = null) : TimeProvider
{
    DateTimeOffset now = start ?? new(2030, 6, 1, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => now;

    public void Advance(double seconds) => now += TimeSpan.FromSeconds(seconds);
}
