using Tarnhook.Protocol;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Clans.League;

sealed class FixedLeagues : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        var leagues = design.clanSeasonLeaguesConfigurationTable;
        if (leagues.Exists(all => all.leagues.Exists(league => league.bucketSize is > 0 and not ClanLeague.Size)))
            yield return $"each league has {ClanLeague.Size} clans (bucketSize)";
        int most = Clan.All.Count / ClanLeague.Size;
        if (leagues.Exists(all => all.leagues.Count > most))
            yield return $"there are clans for {most} leagues, and those below stay empty (leagues)";
        if (
            design.clanSeasonScheduleTable.Exists(season =>
                season.playerRanking is { enabled: true, numberOfChampions: not ClanLeague.MostChampions }
                || season.championRewards?.placement
                    == ClanSeasonChampionRewardsProto.ChampionRewardsPlacementProto.SEASON_END
            )
        )
            yield return $"a clan has {ClanLeague.MostChampions} champions, who get their rewards when they are chosen "
                + "(numberOfChampions, placement)";
        if (
            design
                .clanEvents.SelectMany(match => match.intervalBundles)
                .SelectMany(bundle => bundle.intervals)
                .SelectMany(interval => interval.goals)
                .Any(goal => goal.goalType == ClanEventGoalTypeEnumProto.WATCH_AD)
        )
            yield return "no match counts advertisements (WATCH_AD)";
    }
}
