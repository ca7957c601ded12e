using Tarnhook.Rules;

namespace Tarnhook.Server.Tests;

public sealed class OtherFightTest : IDisposable
{
    readonly PlayedWorld played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_boss_is_neither_beaten_too_soon_nor_twice_nor_landed_as_a_fish()
    {
        var fight = played.Anna.Fight;
        fight.Begin("Bosses", "kraken", 20);
        played.Clock.Advance(10);
        Assert.False(fight.End("Bosses", "kraken", isWon: true));
        Assert.Throws<RefusedException>(() => fight.End("Bosses", "kraken", isWon: true));
        fight.Begin("Bosses", "kraken", 20);
        played.Clock.Advance(20);
        Assert.Throws<RefusedException>(() => fight.End("Monsters", "kraken", isWon: true));
        Assert.True(fight.End("Bosses", "kraken", isWon: true));
    }
}
