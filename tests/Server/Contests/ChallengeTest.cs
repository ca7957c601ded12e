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
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-challenge-").FullName;

    // A Thursday; challenges begin a day later.
    readonly HandClock clock = new(new(2030, 6, 6, 12, 0, 0, TimeSpan.Zero));
    readonly World world;
    readonly State.Player player;

    public ChallengeTest()
    {
        world = new(PlayedServer.Content, folder, clock, new SeededDice(1), _ => { }, []);
        player = world.PlayerOf("anna");
        player.Profile.CaughtFish = 100;
        player.Part<Developers.Maker>().Become(30);
        player.Membership.Join(7);
        player.Commit();
        player.Beat();
        clock.Advance(24 * 3600);
        player.Beat();
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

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
            clock.Advance(24 * 3600);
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
            clock.Advance(24 * 3600);
            player.Beat();
        }
        Assert.Equal(1, Shine<ClanChallenge>());
        var challenge = player.Part<ClanChallenge>();
        string id = challenge.Runs.Values.Single().Run.Id;
        player.Membership.Join(8);
        Assert.False(challenge.Has(id));
        clock.Advance(3 * 24 * 3600);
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
        clock.Advance(2 * 24 * 3600);
        player.Beat();
        Assert.Equal(2, prizes.Waiting.Count);
        prizes.Claim(prizes.Waiting[0].Id);
        clock.Advance(2 * 24 * 3600);
        player.Beat();
        Assert.Empty(prizes.Waiting);
        Assert.Equal(2, player.RewardBook.Pending.Count(reward => reward.Source == "Challenge"));
    }

    [Fact]
    public void Helpers_for_it_are_sold_once_while_it_is_on()
    {
        const string kit = "challenge.kit";
        player.Wallet.Add(Wallet.Pearls, 100);
        var price = player.OnShelf(kit)!.Price.prices[0].id;
        player.Buy(kit, price, 1);
        Assert.Throws<RefusedException>(() => player.Buy(kit, price, 1));
        clock.Advance(3 * 24 * 3600);
        player.Beat();
        Assert.Null(player.OnShelf(kit));
    }
}
