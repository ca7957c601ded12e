using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Contests;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Tests.Contests;

/// <summary>A week in which clans meet: three days for all, then a ladder from sixteen down to two.</summary>
public sealed class CupTest : IDisposable
{
    const int Clan = 7;

    // The cup begins a week later.
    readonly PlayedWorld played = new(new(PlayedWorld.Monday));
    State.Player player;

    public CupTest()
    {
        player = played.Anna;
        player.Profile.CaughtFish = 1;
        player.Profile.Level = 30;
        player.Membership.Join(Clan);
        player.Commit();
        player.Beat();
        played.Clock.Advance(7 * 24 * 3600);
        player.Beat();
    }

    public void Dispose() => played.Dispose();

    CupInfo Now => player.Part<Cup>().Describe();

    void Fish(int count)
    {
        for (int i = 0; i < count; i++)
            player.Part<Cup>().Hear(new(DeedKind.FishCaught, "perch"));
    }

    void PassDay()
    {
        played.Clock.Advance(24 * 3600);
        player.Beat();
    }

    static CupClanEventScore MineIn(CupRound round) =>
        round.clanEvents.SelectMany(match => match.scores).Single(score => score.isMyClan);

    [Fact]
    public void Fish_and_duels_bring_up_to_sixty_points_a_day()
    {
        int before = MineIn(Now.rounds[0]).score;
        Fish(100);
        Assert.InRange(MineIn(Now.rounds[0]).score, before + 1, before + 40);
        Assert.Equal(40, player.Part<Cup>().Ranking().me!.score);
        for (int i = 0; i < 20; i++)
        {
            player.Part<Cup>().Hear(new(DeedKind.FishCaught, "carp") { Rarity = "EPIC" });
            player.Part<Cup>().Hear(new(DeedKind.DuelEnded));
        }
        Assert.Equal(60, player.Part<Cup>().Ranking().me!.score);
        PassDay();
        Fish(1);
        Assert.Equal(61, player.Part<Cup>().Ranking().me!.score);
    }

    [Fact]
    public void The_clan_sees_what_counts_and_who_has_done_it()
    {
        Fish(7);
        var match = player.ClanMatch.Describe().infos.Single(info => info.eventId == "match.cup");
        var goals = match.intervalProgresses.Single().goalsProgresses;
        Assert.Equal([7, 0, 0], goals.Select(goal => goal.myContribution));
        Assert.All(
            goals,
            goal => Assert.All(goal.clanRanking, each => Assert.InRange(each.score, 0, goal.memberLimit * 2))
        );
        Assert.Equal(MineIn(Now.rounds[0]).score, match.score);
        Assert.Equal(2, match.bucketRanking.Count);

        player.Membership.Leave();
        Assert.DoesNotContain(player.ClanMatch.Describe().infos, info => info.eventId == "match.cup");
        Fish(7);
        Assert.Equal(match.score, MineIn(Now.rounds[0]).score);
    }

    [Fact]
    public void Three_days_for_all_lead_to_a_ladder_with_one_winner()
    {
        var met = new HashSet<long>();
        for (int day = 0; day < 7; day++, PassDay())
        {
            Fish(40);
            var info = Now;
            Assert.Equal(day + 1, info.currentRound);
            Assert.Equal(24, info.regularPhaseRanking.DistinctBy(row => row.clan!.id).Count());
            // Who is next is known only when the day before is over.
            Assert.Equal(
                [1, 1, 1, .. new[] { 8, 4, 2, 1 }.Select((pairs, i) => i + 3 <= day ? pairs : 0)],
                info.rounds.Select(round => round.clanEvents.Count)
            );
            if (day < 3)
                Assert.True(met.Add(info.rounds[day].clanEvents[0].scores.Single(score => !score.isMyClan).clan!.id));
            if (day > 3)
                foreach (var match in info.rounds[day].clanEvents)
                foreach (var side in match.scores)
                    Assert.Contains(
                        info.rounds[day - 1].clanEvents,
                        earlier => earlier.scores.MaxBy(each => each.score)!.clan!.id == side.clan!.id
                    );
        }
        Assert.Throws<RefusedException>(() => Now);
    }

    [Fact]
    public void Only_days_on_which_the_player_fishes_are_paid_and_the_rest_is_settled_while_he_is_away()
    {
        int Prizes() => player.RewardBook.Pending.Count(reward => reward.Source == "Cup");

        PassDay();
        Assert.Equal(0, Prizes());
        Fish(10);
        played.Clock.Advance(10 * 24 * 3600);
        player.Beat();
        // The day, the clan's place after three of them, and the player's own in the end.
        Assert.InRange(Prizes(), 1, 3);
        int after = Prizes();
        player.Beat();
        Assert.Equal(after, Prizes());
    }

    [Fact]
    public void The_place_of_the_clan_after_three_days_is_paid_once()
    {
        for (int day = 0; day < CupLadder.RegularRounds; day++, PassDay())
            Fish(60);
        var prizes = player.RewardBook.Pending.Count(reward => reward.Source == "Cup");
        Assert.Equal(CupLadder.RegularRounds + (Now.myClan!.place <= 16 ? 1 : 0), prizes);
        Assert.Equal(
            Now.myClan!.wins,
            player.RewardBook.Pending.Count(reward =>
                reward.Title is { Text: "reward.cupWon" } won && won.Numbers["ours"] >= won.Numbers["theirs"]
            )
        );
    }

    /// <summary>The week ends by the clock at home, and each day by the one on the wall.</summary>
    [Theory]
    [InlineData(-8)]
    [InlineData(-1)]
    [InlineData(8)]
    public void The_last_day_counts_also_after_a_journey(int hours)
    {
        for (int day = 0; day < 6; day++, PassDay())
            Fish(1);
        played.Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("there", TimeSpan.FromHours(hours), "there", "there");
        // The game hears of it when it starts again.
        played.Restart();
        player = played.Anna;
        var week = player.Part<Cup>().Runs.Values.Single();
        played.Clock.Advance((week.Run.End - played.World.Now).TotalSeconds);
        player.Beat();
        Assert.Equal(CupLadder.Rounds, week.Results.Count);
    }

    [Fact]
    public void The_last_day_counts_also_when_it_lacks_an_hour()
    {
        // Clocks go forward on the Sunday of this week.
        using var there = new PlayedWorld(new(new(2030, 3, 25, 12, 0, 0, TimeSpan.Zero), HandClock.WithSummerTime));
        var bea = there.World.PlayerOf("bea");
        bea.Profile.Level = 30;
        bea.Membership.Join(Clan);
        bea.Part<Cup>().Start();
        var week = bea.Part<Cup>().Runs.Values.Single();
        there.Clock.Advance((week.Run.End - there.World.Now).TotalSeconds);
        bea.Beat();
        Assert.Equal(CupLadder.Rounds, week.Results.Count);
    }

    [Fact]
    public void Whoever_has_fished_hears_his_place_also_without_a_prize()
    {
        using var server = new PlayedServer(typeof(CupTest).Assembly);
        using (var client = server.Connect())
        {
            client.LogIn("anna");
            client.Command("Maker.Become", ("level", 30));
            client.Command("Membership.Join", ("clan", Clan));
            client.Command("Cup.Start");
            client.Command("Cup.FishAll");
        }
        server.Restart();
        server.Clock.Advance(14 * 24 * 3600);
        using var back = server.Connect();
        back.LogIn("anna");
        var told = Endings(back).Single().rankingReward!;
        Assert.InRange(told.place, 1, 50);

        // He was cut off before he could read it. His prize does not come twice.
        using var again = server.Connect();
        again.LogIn("anna");
        Assert.Equal(told.place, Endings(again).Single().rankingReward!.place);
        if (told.reward is { } prize)
            Assert.DoesNotContain(
                again.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(message => message.rewards),
                each => each.id == prize.id
            );
    }

    static IEnumerable<GivenShortEventReward> Endings(BareClient client) =>
        client
            .Heard.OfType<ShortEventRewardsMessage>()
            .SelectMany(message => message.rewards)
            .Where(each => each.transactionId == "cup.title");
}
