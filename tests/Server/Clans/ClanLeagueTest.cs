using Tarnhook.Protocol;
using Tarnhook.Server.Clans.League;

namespace Tarnhook.Server.Tests.Clans;

/// <summary>A week in a clan: its matches, its league, and what comes of them.</summary>
public sealed class ClanLeagueTest(ITestOutputHelper output) : IDisposable
{
    const double Hour = 3600,
        Day = 24 * Hour;
    readonly PlayedServer played = new(typeof(ClanLeagueTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>Played on four days, away from Wednesday to Friday; nothing comes twice, and nothing is lost.</summary>
    [Fact]
    public void A_week_with_three_days_away_is_settled_once()
    {
        var rewards = new List<GivenClanEventReward>();
        var ended = new List<ClanSeasonEndedNotification>();
        int started = 0,
            chosen = 0;
        // The clock begins on a Saturday; the week on Monday.
        using (var first = Enter())
        {
            first.Send(new ApplyToClanRequest { clanId = 2, message = "" });
            first.Send(new RefreshRequest());
        }
        played.Restart();
        played.Clock.Advance(1.9 * Day);
        int[] days = [0, 1, 5, 6, 7, 8];
        string league = "";
        // A server that has just lost a player would still tell him what happens, so it begins anew each time.
        for (int day = 0; day <= 8; day++, played.Restart(), played.Clock.Advance(Day))
        {
            if (!days.Contains(day))
                continue;
            using var client = played.LogIn();
            // Some 40 minutes of fishing.
            if (day < 7)
                client.Command("ClanMatch.Work", ("times", "20"));
            var match = Assert.Single(client.Ask<ClanEventsReply>(new ClanEventsRequest()).infos);
            var heard = client.Heard.ToList();
            rewards.AddRange(heard.OfType<ClanEventRewardsMessage>().SelectMany(each => each.rewards));
            ended.AddRange(heard.OfType<ClanSeasonEndedNotification>());
            started += heard.OfType<ClanSeasonStartedNotification>().Count();
            chosen += heard.OfType<ClanSeasonLeagueChampionsSelectedNotification>().Count();
            var season = heard.OfType<ClanSeasonNotification>().Last().season!;
            if (day == 0)
                league = season.leagueId!;
            var dashboard = client.Ask<DynamicLeagueDashboardReply>(
                new DynamicLeagueDashboardRequest { seasonId = season.seasonId!, highestLeague = false }
            );
            Check(dashboard, day % 7, match);
            output.WriteLine(
                $"{day} {season.seasonId} {season.leagueId} {match.score} : {match.bucketRanking.Last().score}"
            );
        }
        Assert.DoesNotContain(played.Log, line => line.Contains("cannot be sent") || line.Contains("Clan"));
        Assert.Equal(1, chosen);
        // A match that he has helped with pays once, won or lost; steps on the way are counted apart.
        Assert.Equal(4, rewards.Count(each => each.place > 0));
        Assert.Equal(rewards.Count, rewards.Select(each => each.reward!.id).Distinct().Count());
        // Not of the first, broken week, in which he has done nothing.
        Assert.Contains(ended[0].reward!.mainPart!.resources, each => each.type!.id == "HARD_CURRENCY");
        Assert.True(ended[0].endedSeasonBucketClan!.clanWarsPointsSum > 0);
        // Nobody has taken that: whoever was cut off before he could read it reads it at the next start.
        Assert.Equal(2, ended.Count);
        Assert.Equal(ended[0].reward!.id, ended[1].reward!.id);
        Assert.True(started >= 2);
        Assert.NotEqual("", league);
    }

    /// <summary>The day has begun at four where he was, which is another hour and maybe another date there.</summary>
    [Theory]
    [InlineData("Azores", -1)]
    [InlineData("Los Angeles", -7)]
    [InlineData("Auckland", 13)]
    public void Who_travels_goes_on_with_the_match_of_the_day_and_gets_its_prize(string place, int hours)
    {
        using (var client = Enter())
        {
            client.Send(new ApplyToClanRequest { clanId = 2, message = "" });
            client.Command("ClanMatch.Work", ("times", "2"));
        }
        played.Clock.Zone = TimeZoneInfo.CreateCustomTimeZone(place, TimeSpan.FromHours(hours), place, place);
        played.Restart();
        using var there = played.LogIn();
        int before = Points();
        Assert.True(before > 0);
        there.Command("ClanMatch.Work", ("times", "20"));
        Assert.True(Points() > before);
        played.Clock.Advance(Day);
        there.Send(new RefreshRequest());
        Assert.Contains(
            there.Heard.OfType<ClanEventRewardsMessage>().SelectMany(each => each.rewards),
            reward => reward.place > 0
        );
        Assert.DoesNotContain(played.Log, line => line.Contains("Clan"));

        int Points() =>
            Assert
                .Single(there.Ask<ClanEventsReply>(new ClanEventsRequest()).infos)
                .intervalProgresses.SelectMany(each => each.goalsProgresses)
                .Sum(goal => (int)goal.myScore);
    }

    /// <summary>Twenty clans take anybody: whoever goes from one to the next would live on their rewards.</summary>
    [Fact]
    public void Changing_clans_pays_nothing_twice()
    {
        using var client = Enter();
        for (int clan = 2; clan < 12; clan++)
        {
            client.Command("Membership.Join", ("clan", $"{clan}"));
            client.Command("ClanMatch.Work", ("times", "300"));
        }
        var steps = client
            .Heard.OfType<ClanEventRewardsMessage>()
            .SelectMany(each => each.rewards)
            .Select(each => each.points)
            .ToList();
        Assert.NotEmpty(steps);
        Assert.Equal(steps.Distinct(), steps);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(6, false)]
    public void The_reward_of_a_season_is_for_those_who_were_there_before_its_last_day(int joined, bool isPaid)
    {
        using var client = Enter();
        client.Command("Membership.Join", ("clan", "3"));
        // From Saturday to Monday.
        played.Clock.Advance(1.9 * Day);
        for (int day = 0; day < 7; day++, played.Clock.Advance(Day))
        {
            if (day == joined)
                client.Command("Membership.Join", ("clan", "2"));
            client.Command("ClanMatch.Work", ("times", "20"));
        }
        client.Send(new RefreshRequest());
        var ended = client.Heard.OfType<ClanSeasonEndedNotification>().Last();
        Assert.Equal(isPaid, ended.reward!.mainPart!.resources.Count > 0);
    }

    /// <summary>Whoever has only just come in, or stays away, has never heard of it.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void How_a_week_goes_is_news_for_those_who_have_fished_in_it(bool fishes, int told)
    {
        using var client = Enter();
        client.Command("Membership.Join", ("clan", "2"));
        // From Saturday to Monday, and on to the next Saturday.
        played.Clock.Advance(1.9 * Day);
        if (fishes)
            client.Command("ClanMatch.Work", ("times", "20"));
        for (int day = 0; day < 5; day++, played.Clock.Advance(Day))
            client.Send(new RefreshRequest());
        client.Send(new RefreshRequest());
        Assert.Equal(told, client.Heard.OfType<DynamicLeagueRegularSeasonEndedNotification>().Count());
        Assert.Equal(told, client.Heard.OfType<ClanSeasonLeagueChampionsSelectedNotification>().Count());
        played.Clock.Advance(2 * Day);
        client.Send(new RefreshRequest());
        Assert.Equal(told, client.Heard.OfType<ClanSeasonEndedNotification>().Count());
    }

    [Fact]
    public void A_clock_that_is_set_back_over_its_Monday_finds_the_week_at_its_beginning()
    {
        using var client = Enter();
        client.Command("Membership.Join", ("clan", "2"));
        played.Clock.Advance(3 * Day);
        client.Send(new RefreshRequest());
        played.Clock.Advance(-2 * Day);
        var season = client.Heard.OfType<ClanSeasonNotification>().Last().season!;
        var ranking = client.Ask<DynamicLeagueClanRankingReply>(
            new DynamicLeagueClanRankingRequest { seasonId = season.seasonId! }
        );
        Assert.Equal(4, ranking.masterClanEntries.Count);
        Assert.NotNull(
            client.Ask<DynamicLeagueDashboardReply>(new DynamicLeagueDashboardRequest { seasonId = season.seasonId! })
        );
    }

    /// <summary>All that a window relies on: whom it names it knows, and the own match is the one of the day.</summary>
    static void Check(DynamicLeagueDashboardReply league, int round, ClanEventInfo match)
    {
        Assert.Equal(5, league.regularRoundEntries.Count);
        Assert.All(league.regularRoundEntries, each => Assert.Equal(4, each.matches.Count));
        var known = league.clanEntries.Select(each => each.clanId).ToList();
        Assert.Equal(known.Count, known.Distinct().Count());
        var playoffs = new[] { league.masterPlayoffEntry!, league.relegationPlayoffEntry! };
        var rounds = league
            .regularRoundEntries.Select(each => each.matches)
            .Append([.. playoffs.SelectMany(each => each.semifinalRound!.matches)])
            .Append([.. playoffs.SelectMany(each => each.finalRound!.matches)])
            .ToList();
        var own = match.bucketRanking.Select(each => each.info!.id).Order().ToList();
        Assert.Equal(2, own.Count);
        Assert.Contains(
            rounds[round],
            each => new[] { each.contestant1!.clanId, each.contestant2!.clanId }.Order().SequenceEqual(own)
        );
        foreach (var each in rounds.Take(round + 1).SelectMany(each => each))
        {
            Assert.Contains(each.contestant1!.clanId, known);
            Assert.Contains(each.contestant2!.clanId, known);
        }
        Assert.Equal(8, playoffs.SelectMany(each => each.results).Select(each => each.clanId).Distinct().Count());
        Assert.Equal(match.membersRanking.Sum(each => each.value), match.score);
        Assert.Equal(
            match.intervalProgresses.SelectMany(each => each.goalsProgresses).Sum(each => each.score),
            match.score
        );
    }

    /// <summary>While there is a cup all eight of a league play against each other, for a table.</summary>
    [Fact]
    public void In_weeks_with_a_cup_there_is_a_table()
    {
        using var client = Enter(level: 30);
        client.Command("Membership.Join", ("clan", "2"));
        ClanSeason? season = null;
        for (int day = 0; season?.type != ClanSeasonMatchMakingTypeEnum.CLASSIC; day++, played.Clock.Advance(Day))
        {
            Assert.True(day < 16);
            client.Send(new RefreshRequest());
            season = client.Heard.OfType<ClanSeasonNotification>().Last().season!;
        }
        played.Clock.Advance(Day);
        client.Command("ClanMatch.Work", ("times", "300"));
        var table = client
            .Ask<ClanSeasonLeagueDashboardReply>(new ClanSeasonLeagueDashboardRequest { seasonId = season.seasonId! })
            .bucket;
        Assert.Equal(8, table.Select(row => row.clanId).Distinct().Count());
        Assert.Equal(table.OrderByDescending(row => row.tablePointsSum), table);
        Assert.Equal(
            8,
            client
                .Ask<ClanEventsReply>(new ClanEventsRequest())
                .infos.Single(match => match.eventId != "match.cup")
                .bucketRanking.Count
        );
        client.Heard.Clear();
        played.Clock.Advance(8 * Day);
        client.Send(new RefreshRequest());
        Assert.Single(client.Heard.OfType<ClanSeasonEndedNotification>());
    }

    /// <summary>Not only won or lost: its reward and its wall say which of the eight it was.</summary>
    [Fact]
    public void In_weeks_with_a_table_a_match_ends_in_one_of_eight_places()
    {
        using var client = Enter(level: 30);
        client.Command("Membership.Join", ("clan", "2"));
        var places = new List<int>();
        for (int day = 0; day < 16; day++, played.Clock.Advance(Day))
        {
            client.Heard.Clear();
            client.Send(new RefreshRequest());
            client.Command("ClanMatch.Work", ("times", "1"));
            var over = client
                .Heard.OfType<ClanEventsReply>()
                .SelectMany(each => each.infos)
                .FirstOrDefault(match => match is { status: ClanEventInfo.Status.FINISHED, bucketRanking.Count: 8 });
            if (over is null)
                continue;
            var reward = client
                .Heard.OfType<ClanEventRewardsMessage>()
                .SelectMany(each => each.rewards)
                .Single(each => each.place > 0);
            Assert.Equal(over.bucketRanking.Single(clan => clan.info!.id == 2).place, reward.place);
            places.Add(reward.place);
        }
        Assert.Contains(places, place => place > 2);
    }

    /// <summary>Twenty minutes of an average evening, each day: he is one of those whom the clan counts on.</summary>
    [Fact]
    public void A_player_of_twenty_minutes_a_day_is_a_champion_of_his_clan()
    {
        using var client = Enter();
        client.Command("Membership.Join", ("clan", "2"));
        // To the next Monday.
        played.Clock.Advance(1.8 * Day);
        double share = 0;
        for (int day = 0; day < 5; day++, played.Clock.Advance(Day))
        {
            client.Command("ClanMatch.Fish", ("minutes", "20"));
            played.Clock.Advance(Day / 2);
            var match = client.Ask<ClanEventsReply>(new ClanEventsRequest()).infos.Single();
            var me = match.membersRanking.MaxBy(each => each.playerId < 100_000 ? 1 : 0)!;
            share += me.value / match.score / 5;
            played.Clock.Advance(-Day / 2);
        }
        output.WriteLine($"{share:P0} of his clan's points");
        Assert.InRange(share, 0.05, 0.2);
        client.Send(new RefreshRequest());
        var season = client.Heard.OfType<ClanSeasonNotification>().Last().season!;
        var ranking = client.Ask<ClanSeasonLeaguePlayerRankingReply>(
            new ClanSeasonLeaguePlayerRankingRequest { seasonId = season.seasonId! }
        );
        var own = ranking.playerEntries.Single(each => each.playerInfo!.playerId < 100_000);
        output.WriteLine($"place {own.place} with {own.points} points");
        Assert.True(own.isClanChampion);
    }

    /// <summary>One task can be theirs alone, in the midst of others; without an end it counts for ever.</summary>
    [Theory]
    [InlineData(null, null, 0, true)]
    [InlineData("true", null, 0, false)]
    [InlineData("true", null, 4, true)]
    [InlineData("true", "1,2", 2, true)]
    [InlineData("true", "1,2", 3, false)]
    public void A_task_of_champions_is_open_to_those_whom_it_names(string? only, string? places, int place, bool isOpen)
    {
        var task = new ClanEventGoalProto { id = "task", goalType = ClanEventGoalTypeEnumProto.CATCH_FISH };
        if (only is not null)
            task.@params.Add(new() { id = "only_for_champions", value = only });
        if (places is not null)
            task.@params.Add(new() { id = "required_champion_places", value = places });
        var match = new ClanEventProto { intervalBundles = { new() { intervals = { new() { goals = { task } } } } } };
        match.intervalBundles[0].intervals[0].id = "all";
        match.seasonLeagues.Add(new() { id = "one" });
        var goal = ClanGoal.Of(match, "one", PlayedServer.Content, Assert.Fail).Single();
        Assert.Equal((isOpen, false), (goal.IsOpenTo(place), goal.HasLimit));
    }

    /// <summary>Nobody meets twice in the first rounds, and the eight places are eight clans.</summary>
    [Fact]
    public void Everybody_meets_somebody_else_each_day()
    {
        int[] clans = [.. Enumerable.Range(1, 8)];
        var week = new Tournament(clans, 7, 7, (clan, round) => clan * 100 + round);
        var met = Enumerable.Range(0, 5).SelectMany(week.MatchesIn).ToList();
        Assert.Equal(
            20,
            met.Select(each => (Math.Min(each.First, each.Second), Math.Max(each.First, each.Second)))
                .Distinct()
                .Count()
        );
        Assert.Equal(clans.Reverse(), week.Results);
        Assert.Equal(clans, week.Results.Order());
    }

    /// <param name="level">From 27 on some weeks have a cup.</param>
    BareClient Enter(int level = 20) => played.Enter(level);
}
