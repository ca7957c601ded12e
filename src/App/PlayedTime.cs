using Tarnhook.Engine;

namespace Tarnhook.App;

/// <summary>The time of the game, which here runs as fast as it can: server and player must live in the same.</summary>
sealed class PlayedTime : TimeProvider
{
    static readonly DateTimeOffset start = new(2030, 6, 1, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => start.AddSeconds(Clock.Now);
}
