using Tarnhook.Rules;

namespace Tarnhook.Server.Tests;

public sealed class OtherFightTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-fight-").FullName;
    readonly HandClock clock = new();
    readonly World world;

    public OtherFightTest() => world = new(PlayedServer.Content, folder, clock, new SeededDice(1), _ => { }, []);

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_boss_is_neither_beaten_too_soon_nor_twice_nor_landed_as_a_fish()
    {
        var fight = world.PlayerOf("anna").Fight;
        fight.Begin("Bosses", "kraken", 20);
        clock.Advance(10);
        Assert.False(fight.End("Bosses", "kraken", isWon: true));
        Assert.Throws<RefusedException>(() => fight.End("Bosses", "kraken", isWon: true));
        fight.Begin("Bosses", "kraken", 20);
        clock.Advance(20);
        Assert.Throws<RefusedException>(() => fight.End("Monsters", "kraken", isWon: true));
        Assert.True(fight.End("Bosses", "kraken", isWon: true));
    }
}
