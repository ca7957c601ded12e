using Tarnhook.Protocol;
using Tarnhook.Server.Contests;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans.League;

/// <summary>The matches of the player's clan, and its league.</summary>
public sealed class LeagueHandler : Handler
{
    public ClanEventsReply Matches(Player player, ClanEventsRequest request) => player.ClanMatch.Describe();

    public ClanEventSeenReply See(Player player, ClanEventSeenRequest request)
    {
        if (request.clanEventId == Cup.MatchId)
            player.Part<Cup>().See();
        else
            player.ClanMatch.See();
        return new();
    }

    [ForDevelopers]
    public DebugAddClanEventGoalProgressReply Fill(Player player, DebugAddClanEventGoalProgressRequest request)
    {
        if (request.clanEventId == Cup.MatchId)
            player.Part<Cup>().Fill(request.goalId, request.fillGoal);
        else
            player.ClanMatch.Fill(request.goalId, request.fillGoal);
        return new();
    }

    public void Refresh(Player player, RefreshClanSeasonNotification message) => player.ClanLeague.Greet();

    /// <summary>What is due has happened before it is handled, and has been told.</summary>
    public void Refresh(Player player, RefreshDynamicLeagueRoundsNotification message) { }

    public DynamicLeagueDashboardReply Show(Player player, DynamicLeagueDashboardRequest request) =>
        player.ClanLeague.Dashboard(request.seasonId, request.highestLeague);

    public ClanSeasonLeagueDashboardReply Show(Player player, ClanSeasonLeagueDashboardRequest request) =>
        player.ClanLeague.Table(request.seasonId);

    public DynamicLeagueClanRankingReply Rank(Player player, DynamicLeagueClanRankingRequest request) =>
        player.ClanLeague.Ranking(request.seasonId, request.highestLeague);

    public ClanSeasonLeaguePlayerRankingReply Rank(Player player, ClanSeasonLeaguePlayerRankingRequest request) =>
        player.ClanLeague.Members(request.seasonId);

    public ClanSeasonLeagueChampionRewardsReply Rewards(
        Player player,
        ClanSeasonLeagueChampionRewardsRequest request
    ) => player.ClanLeague.RewardsOfChampions();
}
