using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Clans;

public sealed class Endings : PlayerPart
{
    [Command("Ends a championship")]
    public void End(int place) => Player.Did(new(DeedKind.ChampionshipEnded) { Place = place });
}

/// <summary>A design whose leagues differ: what its windows promise is what comes.</summary>
public sealed class OtherClansTest : IDisposable
{
    const double Hour = 3600,
        Day = 24 * Hour;
    readonly PlayedServer played = new(typeof(OtherClansTest).Assembly, OtherDesign.Content);
    readonly BareClient client;

    /// <summary>He logs in by himself.</summary>
    readonly Angler angler;

    public OtherClansTest()
    {
        client = played.Connect();
        angler = new(client, played.Clock, OtherDesign.Content, seed: 3) { Saves = true };
        angler.Become(20);
        played.Clock.Advance(1);
        client.Command("Membership.Join", ("clan", 2));
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    ClanEventInfo Match =>
        client
            .Send(new ClanEventsRequest())
            .OfType<ClanEventsReply>()
            .Last()
            .infos.Single(each => each.eventId != "match.cup");

    /// <summary>How often the player has done something, by the goal's id.</summary>
    int Done(string goal) =>
        Match
            .intervalProgresses.SelectMany(each => each.goalsProgresses)
            .Single(each => each.id == goal)
            .myContribution;

    static long Pearls(ClaimableReward? reward) =>
        reward?.mainPart?.resources.Where(each => each.type!.id == "HARD_CURRENCY").Sum(each => (long)each.amount) ?? 0;

    [Fact]
    public void A_league_counts_its_own_goals_and_pays_its_own_bar()
    {
        Assert.Equal(OtherClans.Lowest, Match.assignedLeague);
        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", 40));
        client.Command("Wallet.Take", ("resource", "HARD_CURRENCY"), ("amount", 30));
        client.Command("Wallet.Take", ("resource", "SOFT_CURRENCY"), ("amount", 1));
        Assert.Equal((40, 30), (Done("earn"), Done("spend")));
        var step = Assert.Single(client.Heard.OfType<ClanEventRewardsMessage>().SelectMany(each => each.rewards));
        Assert.Equal(OtherClans.Pearls, Pearls(step.reward));

        client.Heard.Clear();
        for (int i = 0; i < 30; i++)
            angler.PlayOnce();
        var fish = client
            .Heard.OfType<FinishFishingReply>()
            .Select(each => each.successInfo?.mainFish)
            .OfType<SuccessFinishFishingFishInfo>()
            .ToList();
        // Each of them weighs less than what a pike does.
        // Part of a kilo may be left from before.
        int kilos = (int)fish.Sum(each => each.weight);
        Assert.InRange(Done("kilos"), kilos, kilos + 1);
        Assert.Equal(fish.Count(each => each.weight >= 2), Done("heavy"));
        Assert.Equal(fish.Max(each => each.basePoints + each.bonusComboPoints), Done("best"));
        Assert.Equal(fish.Sum(each => OtherDesign.Content.Fish[each.fishId!].hp), Done("damage"));
    }

    [Fact]
    public void Duels_won_in_a_row_and_the_chest_of_the_clan_count_for_its_match()
    {
        for (int won = 0; won < 2; )
        {
            Assert.Equal(0, Done("streak"));
            won = angler.FightDuel().result == DuelResult.WIN ? won + 1 : 0;
        }
        Assert.Equal(1, Done("streak"));

        // From Saturday to Sunday, when it is opened.
        played.Clock.Advance(Day);
        client.Command("ClanChest.Bring", ("hooks", 200));
        client.Send(new OpenClanChestRequest());
        Assert.Equal(1, Done("chest"));
    }

    [Fact]
    public void Who_looks_at_the_match_of_the_cup_has_not_seen_that_of_the_day()
    {
        client.Command("Cup.Start");
        client.Send(new ClanEventSeenRequest { clanEventId = "match.cup" });
        Assert.False(Match.seen);
        client.Send(new ClanEventSeenRequest { clanEventId = Match.eventId });
        Assert.True(Match.seen);
    }

    [Fact]
    public void A_stage_of_the_evening_counts_in_the_evening()
    {
        // From the start at nine to three, and on to five.
        played.Clock.Advance(Day - 6 * Hour);
        var late = Match.intervalProgresses.Single(each => each.id == "evening");
        Assert.Equal((false, false, true), (late.active, late.completed, late.timeToStart > 0));
        Pay();
        Assert.Equal(0, Done("late"));
        played.Clock.Advance(late.timeToStart);
        Assert.True(Match.intervalProgresses.Single(each => each.id == "evening").active);
        Pay();
        Assert.Equal(1, Done("late"));

        void Pay() => client.Command("Wallet.Take", ("resource", "HARD_CURRENCY"), ("amount", 1));
    }

    /// <summary>Whoever is fourth has not won, and is told all the same. One rises or falls, not two.</summary>
    [Theory]
    [InlineData(5, 3000, 1)]
    [InlineData(1, 1, 8)]
    public void A_season_pays_the_places_that_it_names(int league, int times, int moves)
    {
        // From Saturday to Monday.
        played.Clock.Advance(1.9 * Day);
        client.Command("ClanLeague.Stand", ("league", league));
        for (int day = 0; day < 7; day++, played.Clock.Advance(Day))
            client.Command("ClanMatch.Work", ("times", times));
        client.Send(new RefreshRequest());
        Assert.DoesNotContain(played.Log, line => line.Contains("Clan"));
        var ended = client.Heard.OfType<ClanSeasonEndedNotification>().Last();
        int place = ended.endedSeasonBucketClan!.place;
        Assert.Equal(moves, place);
        Assert.Equal(OtherClans.Prizes.ElementAtOrDefault(place - 1), Pearls(ended.reward));
        var season = client.Heard.OfType<ClanSeasonNotification>().Last().season!;
        var dashboard = client.Ask<DynamicLeagueDashboardReply>(
            new DynamicLeagueDashboardRequest { seasonId = season.seasonId! }
        );
        Assert.Equal(
            [moves],
            dashboard
                .previousSeasonResults.Where(each => each.state != ClanSeasonLeagueBucketClanState.MAINTAINED)
                .Select(each => each.place)
        );
        Assert.Equal(league == 5 ? "copper2" : "gold4", season.leagueId);
        if (place > 1)
            return;
        Assert.Contains(
            client.Heard.OfType<GivenFishRewardMessage>(),
            each => Pearls(each.rewards) == OtherClans.ForChampions
        );
        // That of Sunday, too, which is paid when the clan has risen.
        Assert.Equal(
            Enumerable.Repeat<long>(OtherClans.ForWinners, 7),
            client
                .Heard.OfType<ClanEventRewardsMessage>()
                .SelectMany(each => each.rewards)
                .Where(each => each.place == 1)
                .Select(each => Pearls(each.reward))
        );
    }

    /// <summary>There are clans for five.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(7)]
    public void A_season_can_have_another_number_of_leagues(int number)
    {
        played.Restart(
            OtherDesign.With(design =>
            {
                var leagues = design.clanSeasonLeaguesConfigurationTable[0].leagues;
                leagues.RemoveRange(2, 3);
                while (leagues.Count < number)
                    leagues.Add(leagues[^1]);
            })
        );
        using var other = played.Enter(level: 20);
        other.Command("Membership.Join", ("clan", 3));
        for (int day = 0; day < 10; day++, played.Clock.Advance(Day))
        {
            other.Command("ClanMatch.Work", ("times", 300));
            var season = other.Heard.OfType<ClanSeasonNotification>().Last().season!.seasonId;
            var league = other.Ask<DynamicLeagueDashboardReply>(
                new DynamicLeagueDashboardRequest { seasonId = season }
            );
            Assert.Contains(league.clanEntries, each => each.clanId == 3);
        }
        Assert.DoesNotContain(played.Log, line => line.Contains("Clan"));
    }

    [Fact]
    public void The_wall_tells_what_the_design_has_on_it()
    {
        client.Heard.Clear();
        client.Command("Endings.End", ("place", 10));
        client.Command("Endings.End", ("place", 11));
        // Now there are more waters.
        client.Command("Maker.Become", ("level", 40));
        var told = client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.achievements);
        Assert.Equal(
            (ClanMembersAchievements.Type.CHAMPIONSHIP_TOP, 10),
            told.Select(each => (each.type, each.place)).Single()
        );
    }

    [Fact]
    public void Cards_can_be_asked_for_as_often_as_the_design_says()
    {
        var lure = client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.backpack?.lures ?? [])
            .First(each => OtherDesign.Content.Lures[each.id!].rank == "RARE")
            .id;
        Assert.True(Ask());
        played.Clock.Advance(2 * Hour);
        Assert.False(Ask());
        played.Clock.Advance(Day);
        Assert.True(Ask());

        bool Ask() => client.Ask<CreateClanLureAskReply>(new CreateClanLureAskRequest { lureId = lure }).result;
    }

    [Fact]
    public void A_trip_and_a_hunt_have_something_for_the_clan()
    {
        client.Command("Trips.Call");
        client.Command("Trips.Do");
        Assert.Equal(["offer"], Gifts().Distinct());
        client.Command("BossHunts.Call");
        client.Command("BossHunts.GivePoints", ("points", 1_000_000));
        Assert.Equal(["monster"], Gifts().Distinct());

        List<string> Gifts()
        {
            var gifts = client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.rewards).ToList();
            client.Heard.Clear();
            return gifts.ConvertAll(gift => gift.entryId!);
        }
    }
}
