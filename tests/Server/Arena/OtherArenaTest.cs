using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Arena;

/// <summary>An arena of another design, which goes by damage.</summary>
public sealed class OtherArenaTest : IDisposable
{
    const string Id = "arena.1";
    readonly PlayedServer played = new(typeof(OtherArenaTest).Assembly, OtherDesign.Content);
    readonly BareClient client;

    public OtherArenaTest()
    {
        client = played.LogIn();
        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 1_000_000));
        client.Command("Arenas.Call", ("hours", 10));
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    ArenaDashboardReply Show() => client.Ask<ArenaDashboardReply>(new ArenaDashboardRequest { arenaId = Id });

    ArenaFish Show(string fish) => Show().arena!.fishes.Single(each => each.fishId == fish);

    ArenaStartFishingReply Cast(string fish)
    {
        client.Command("Arenas.Force", ("fish", fish));
        return client.Ask<ArenaStartFishingReply>(new ArenaStartFishingRequest { arenaId = Id });
    }

    ArenaFinishFishingReply Finish(double damage)
    {
        played.Clock.Advance(100);
        return client.Ask<ArenaFinishFishingReply>(new ArenaFinishFishingRequest { arenaId = Id, dmgDealt = damage });
    }

    [Fact]
    public void A_wounded_fish_heals_until_it_is_fought_again_and_its_wounds_bring_a_place()
    {
        const int Hp = 1000;
        Cast(OtherArena.First);
        Assert.Equal(ArenaFinishFishingReply.Status.FISH_ESCAPED, Finish(600).status);
        Assert.Equal(.4f, Show(OtherArena.First).hpPercentage, .001f);
        played.Clock.Advance(100);
        int left = 400 + 100 * OtherArena.Healing;
        Assert.Equal(left, Cast(OtherArena.First).currentHp);
        Assert.Equal(ArenaFinishFishingReply.Status.SUCCESS, Finish(left).status);
        Assert.Equal(Hp, Cast(OtherArena.First).currentHp);

        var ranking = client.Ask<ArenaRankingReply>(new ArenaRankingRequest { arenaId = Id });
        Assert.Equal(ArenaRankingScoringType.TOTAL_DAMAGE_DEALT, ranking.scoringType);
        Assert.Equal(ranking.scoringType, Show().arena!.rankingScoringType);
        Assert.Contains(ranking.ranking, each => each.points == 600 + left);
    }

    [Fact]
    public void A_shoal_comes_in_its_time_and_after_whom_it_follows()
    {
        Assert.True(Show(OtherArena.Late).stockedOut);
        played.Clock.Advance(2 * 3600);
        Assert.True(Show(OtherArena.Late).stockedOut);
        Cast(OtherArena.First);
        Finish(9999);
        Assert.False(Show(OtherArena.Late).stockedOut);
    }

    [Fact]
    public void The_rod_looks_and_costs_as_the_design_says_and_a_lazy_fish_pulls_less()
    {
        var rod = Show().gear!;
        Assert.Equal((OtherArena.Rod, OtherArena.Rod), (rod.rodAssetsId, rod.rodDetailsId));
        Assert.Equal(OtherArena.FirstLevel, rod.upgradePrice!.price);
        var grown = client.Ask<ArenaGearUpgradeReply>(new ArenaGearUpgradeRequest { arenaId = Id }).gear!;
        Assert.NotEqual(OtherArena.FirstLevel, grown.upgradePrice!.price);
        Assert.InRange(Cast(OtherArena.Lazy).aggressionPoints.Max(pull => Math.Abs(pull.force)), .1f, .34f);
    }
}
