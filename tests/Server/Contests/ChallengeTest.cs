using Tarnhook.Rules;
using Tarnhook.Server.Account;
using Tarnhook.Server.Contests;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.Shop;

namespace Tarnhook.Server.Tests.Contests;

/// <summary>Challenges that are on side by side: for everybody, among VIPs, and for the best of each clan.</summary>
public sealed class ChallengeTest : IDisposable
{
    // Challenges begin on the next day.
    readonly PlayedWorld played = new(new(PlayedWorld.Monday.AddDays(3)));
    readonly State.Player player;

    public ChallengeTest()
    {
        player = played.Anna;
        player.Profile.CaughtFish = 100;
        player.Part<Developers.Maker>().Become(30);
        player.Membership.Join(7);
        player.Commit();
        player.Beat();
        played.Clock.Advance(24 * 3600);
        player.Beat();
    }

    public void Dispose() => played.Dispose();

    /// <summary>Lands a great one of a species that counts there, and tells the place that it brings.</summary>
    int Shine<T>()
        where T : Challenge
    {
        var state = player.Part<T>().Runs.Values.Single();
        player.Part<T>().Hear(new(DeedKind.FishCaught, state.Fish[0].Id) { Points = 1_000_000, Stars = 5 });
        return player.Part<T>().Ranking(state.Run.Id).myPlace;
    }

    [Fact]
    public void All_three_are_on_and_only_champions_of_a_clan_take_part_in_its_own()
    {
        Assert.Equal(1, Shine<Challenge>());
        Assert.Equal(1, Shine<VipChallenge>());
        Assert.Equal(0, Shine<ClanChallenge>());
    }

    [Fact]
    public void Who_has_done_most_for_his_clan_stands_for_it_in_the_next_week()
    {
        player.ClanMatch.Work(100);
        for (int day = 0; day < 7; day++)
        {
            played.Clock.Advance(24 * 3600);
            player.Beat();
        }
        Assert.Equal(1, Shine<ClanChallenge>());
    }

    [Fact]
    public void Who_leaves_his_clan_stands_for_it_no_more()
    {
        player.ClanMatch.Work(100);
        for (int day = 0; day < 7; day++)
        {
            played.Clock.Advance(24 * 3600);
            player.Beat();
        }
        Assert.Equal(1, Shine<ClanChallenge>());
        var challenge = player.Part<ClanChallenge>();
        string id = challenge.Runs.Values.Single().Run.Id;
        player.Membership.Join(8);
        Assert.False(challenge.Has(id));
        played.Clock.Advance(3 * 24 * 3600);
        player.Beat();
        Assert.DoesNotContain(player.Part<ChallengePrizes>().Waiting, prize => prize.Id == id);
    }

    [Fact]
    public void In_the_one_of_the_clans_each_other_clan_has_one_angler()
    {
        var rivals = player.Part<ClanChallenge>().Runs.Values.Single().Rivals;
        Assert.InRange(rivals.Count, 10, 23);
        Assert.Equal(rivals.Count, rivals.Select(number => Clan.Of(number)!.Id).Distinct().Count());
        Assert.DoesNotContain(7, rivals.Select(number => Clan.Of(number)!.Id));
    }

    [Fact]
    public void Each_prize_waits_for_two_days_and_then_comes_by_itself()
    {
        Shine<Challenge>();
        Shine<VipChallenge>();
        var prizes = player.Part<ChallengePrizes>();
        played.Clock.Advance(2 * 24 * 3600);
        player.Beat();
        Assert.Equal(2, prizes.Waiting.Count);
        prizes.Claim(prizes.Waiting[0].Id);
        played.Clock.Advance(2 * 24 * 3600);
        player.Beat();
        Assert.Empty(prizes.Waiting);
        Assert.Equal(2, player.RewardBook.Pending.Count(reward => reward.Source == "Challenge"));
    }

    /// <summary>Lets somebody come to level 30 with that much bait, and tells what he is to fish for on a Friday.</summary>
    (Challenge Challenge, CatchContest.State State) Newcomer(string name, int bait)
    {
        var other = played.World.PlayerOf(name);
        other.Profile.CaughtFish = 100;
        other.Part<Developers.Maker>().Become(30);
        if (bait > 0)
            other.Helpers.AddBait("worm.1", bait);
        other.Beat();
        return (other.Part<Challenge>(), other.Part<Challenge>().Runs.Values.Single());
    }

    [Fact]
    public void Whoever_has_bait_for_it_may_be_asked_for_golden_fish_and_then_only_these_count()
    {
        const int Bait = 10;
        Assert.All(Enumerable.Range(0, 30), i => Assert.Null(Newcomer($"without-{i}", Bait - 1).State.Colour));
        var (challenge, state) = Enumerable
            .Range(0, 30)
            .Select(i => Newcomer($"with-{i}", Bait))
            .First(each => each.State.Colour != null);
        var fish = Assert.Single(state.Fish).Id;
        var catches = new Deed(DeedKind.FishCaught, fish) { Points = 1_000_000, Stars = 5 };
        challenge.Hear(catches with { With = ["worm.1", "variant_2"] });
        Assert.Equal(0, challenge.Ranking(state.Run.Id).myPlace);
        played.Clock.Advance(24 * 3600);
        challenge.Hear(catches with { With = ["worm.1", state.Colour!] });
        var ranking = challenge.Ranking(state.Run.Id);
        Assert.Equal((1, state.Colour), (ranking.myPlace, ranking.myFish!.fishVariantId));
        // Golden ones are rare for everybody: some of the others have none, but he is not alone.
        Assert.InRange(ranking.ranking.Count, 4, 20);
    }

    [Fact]
    public void Helpers_for_it_are_sold_once_while_it_is_on()
    {
        const string kit = "challenge.kit";
        player.Wallet.Add(Wallet.Pearls, 100);
        var price = player.OnShelf(kit)!.Price.prices[0].id;
        player.Buy(kit, price, 1);
        Assert.Throws<RefusedException>(() => player.Buy(kit, price, 1));
        played.Clock.Advance(3 * 24 * 3600);
        player.Beat();
        Assert.Null(player.OnShelf(kit));
    }
}
