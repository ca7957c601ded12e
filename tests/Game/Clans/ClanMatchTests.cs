using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Clans;

public sealed class ClanMatchTests
{
    /// <summary>Some servers write "as often as you like" as 0 or -1.</summary>
    [Theory]
    [InlineData(null, 3, true)]
    [InlineData(0, 0, true)]
    [InlineData(-1, 5, true)]
    [InlineData(5, 4, true)]
    [InlineData(5, 5, false)]
    public void A_task_is_there_until_the_player_or_his_clan_has_done_enough(int? limit, int done, bool isThere)
    {
        var ofPlayer = new ClanEventGoalProgressInfo { id = "goal", myContribution = done };
        var ofClan = new ClanEventGoalProgressInfo { id = "goal", clanContribution = done };
        if (limit is { } most)
            ofPlayer.memberLimit = ofClan.limit = most;
        foreach (var told in new[] { ofPlayer, ofClan })
        {
            var goal = new ClanEventGoalModel(new(new() { id = "goal" }, false), "all");
            goal.Update(told, new Dictionary<int, PlayerProfileModel>(), EventState.Active);
            Assert.Equal(isThere, goal.CanBeDone);
        }
    }

    /// <summary>A match can have stages that begin later or end sooner than itself.</summary>
    [Theory]
    [InlineData(true, null, true)]
    [InlineData(false, 600, false)]
    [InlineData(false, null, false)]
    public void A_task_can_be_done_while_its_stage_is_on(bool isActive, int? startsIn, bool canBeDone)
    {
        var design = new ClanEventIntervalProto { id = "evening", goals = { new() { id = "goal" } } };
        var told = new ClanEventIntervalInfo { id = "evening", active = isActive };
        told.goalsProgresses.Add(new ClanEventGoalProgressInfo { id = "goal" });
        if (startsIn is { } seconds)
            told.timeToStart = seconds;
        var stage = new ClanEventIntervalModel(new(design));
        stage.Update(told, new Dictionary<int, PlayerProfileModel>(), EventState.Active);
        Assert.Equal(canBeDone, stage.Goals[0].CanBeDone);
    }

    /// <summary>Nobody reads that it ends in no time.</summary>
    [Theory]
    [InlineData(ClanEventInfo.Status.ACTIVE, 0, 600, 600)]
    [InlineData(ClanEventInfo.Status.ACTIVE, 0, 0, null)]
    [InlineData(ClanEventInfo.Status.APPROACHING, 60, 600, 60)]
    [InlineData(ClanEventInfo.Status.FINISHED, 0, 600, null)]
    public void A_match_counts_down_to_what_comes_next(ClanEventInfo.Status status, int start, int end, int? shown)
    {
        using var played = new PlayedGame();
        var match = new ClanEventModel(LiveContent.GetClanEvent("match.monday")!);
        match.Update(
            new()
            {
                eventId = match.Id,
                status = status,
                timeToStart = start,
                timeToEnd = end,
            },
            played.Player.Profile,
            null
        );
        Assert.Equal(shown, match.Until is { } until ? (int)Math.Round(until.TimeToEnd) : null);
    }

    [Fact]
    public void What_cannot_be_understood_of_a_match_leaves_it_as_it_was()
    {
        using var played = new PlayedGame();
        var match = new ClanEventModel(LiveContent.GetClanEvent("match.monday")!);
        var told = new ClanEventInfo
        {
            eventId = "match.monday",
            status = ClanEventInfo.Status.ACTIVE,
            timeToEnd = 600,
            score = 40,
        };
        match.Update(told, played.Player.Profile, null);
        (told.status, told.score) = ((ClanEventInfo.Status)9, 70);
        Assert.Throws<ArgumentException>(() => match.Update(told, played.Player.Profile, null));
        Assert.Equal((EventState.Active, 40), (match.Status.State, match.Score));
    }

    /// <summary>A design may list them in any order.</summary>
    [Theory]
    [InlineData(1, "match.won")]
    [InlineData(2, "match.lost")]
    [InlineData(3, null)]
    public void Each_place_of_a_match_brings_what_the_league_promises_for_it(int place, string? reward)
    {
        using var played = new PlayedGame();
        var league = new ClanEventSeasonLeagueProto { id = "pearl" };
        league.rewards.Add(new() { place = 2, rewardId = "match.lost" });
        league.rewards.Add(new() { place = 1, rewardId = "match.won" });
        var match = new ClanEventModel(
            new(
                new()
                {
                    id = "match",
                    seasonLeagues =
                    {
                        new() { id = "reed" },
                        league,
                    },
                }
            )
        );
        var told = new ClanEventInfo { status = ClanEventInfo.Status.ACTIVE, rewardsLeague = "pearl" };
        match.Update(told, played.Player.Profile, null);
        Assert.Same(reward is null ? null : LiveContent.GetReward(reward), match.GetRewardFor(place));
        Assert.False(match.HasThresholds);
    }

    /// <summary>One semi-final can end before the other.</summary>
    [Theory]
    [InlineData(DynamicLeagueRoundEntry.Status.LIVE_ROUND, 1, 0, false)]
    [InlineData(DynamicLeagueRoundEntry.Status.FINISHED_ROUND, 0, 0, false)]
    [InlineData(DynamicLeagueRoundEntry.Status.FINISHED_ROUND, 1, 0, true)]
    [InlineData(DynamicLeagueRoundEntry.Status.FINISHED_ROUND, 0, 1, true)]
    public void The_final_is_shown_once_nobody_plays_for_it_any_more(
        DynamicLeagueRoundEntry.Status semifinal,
        int first,
        int second,
        bool isFinal
    )
    {
        var clans = new Dictionary<long, ClanGamesClanInfoModel> { [1] = new(1, "Herons", 0, null, null, false) };
        var final = new DynamicLeagueMatchInfo { contestant1 = Side(first), contestant2 = Side(second) };
        var playoffs = ClanGamesPlayoffEntryModel.FromProto(
            new()
            {
                semifinalRound = new() { status = semifinal },
                finalRound = new() { status = DynamicLeagueRoundEntry.Status.UPCOMING_ROUND, matches = { final } },
            },
            clans,
            5
        );
        Assert.Equal(isFinal, playoffs.IsFinal);

        static DynamicLeagueMatchClanInfo Side(int clan) => clan == 0 ? new() : new() { clanId = clan };
    }
}
