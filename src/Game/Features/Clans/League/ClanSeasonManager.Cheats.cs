using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

// For makers, who would have to wait a week for it.
public sealed partial class ClanSeasonManager
{
    const int HalfAnHour = 1800;

    [Cheat(CheatTab.FEATURES, 85, "Send Clan Season Notification")]
    public void SendClanSeasonNotification(
        int timeToEnd = HalfAnHour,
        ClanSeasonMatchMakingTypeEnum type = ClanSeasonMatchMakingTypeEnum.DYNAMIC
    ) => Game.KilnReporter.Pretend(new ClanSeasonNotification { season = Pretended(timeToEnd, type) });

    [Cheat(CheatTab.FEATURES, 86, "Send Clan Season Notification (No Season)")]
    public void SendClanSeasonNotificationNoSeason() => Game.KilnReporter.Pretend(new ClanSeasonNotification());

    /// <summary>Its window waits until the main screen is back.</summary>
    [Cheat(CheatTab.FEATURES, 87, "Send Clan Season Started Notification")]
    public void SendClanSeasonStartedNotification(int timeToEnd = HalfAnHour) =>
        Game.KilnReporter.Pretend(
            new ClanSeasonStartedNotification
            {
                season = Pretended(timeToEnd, ClanSeasonMatchMakingTypeEnum.DYNAMIC),
                playerClan = PretendedClan(1, ClanSeasonLeagueBucketClanState.MAINTAINED),
            }
        );

    /// <inheritdoc cref="SendClanSeasonStartedNotification"/>
    [Cheat(CheatTab.FEATURES, 88, "Send Clan Season Ended Notification")]
    public void SendClanSeasonEndedNotification(
        int place = 1,
        ClanSeasonLeagueBucketClanState state = ClanSeasonLeagueBucketClanState.PROMOTED
    )
    {
        var season = Pretended(0, ClanSeasonMatchMakingTypeEnum.DYNAMIC);
        Game.KilnReporter.Pretend(
            new ClanSeasonEndedNotification
            {
                endedSeasonId = season.seasonId,
                endedSeasonLeagueId = season.leagueId,
                endedSeasonBucketClan = PretendedClan(place, state),
            }
        );
    }

    ClanSeason Pretended(int timeToEnd, ClanSeasonMatchMakingTypeEnum type) =>
        ClanSeasonModel.PlayerLeague is { } league
            ? new()
            {
                seasonId = ClanSeasonModel.SeasonId,
                leagueId = league.LeagueId,
                highestLeagueId = ClanSeasonModel.HighestLeague?.LeagueId,
                timeToEnd = timeToEnd,
                type = type,
                championRewardsEnabled = true,
            }
            : throw new CheatException("The player's clan plays no season: join one first");

    ClanSeasonLeagueBucketClan PretendedClan(int place, ClanSeasonLeagueBucketClanState state)
    {
        var clan = Game.PlayerManager.Player.Profile.Clan;
        return new()
        {
            clanId = clan.ClanId,
            name = clan.Name,
            badge = clan.Avatar?.Id ?? 0,
            place = place,
            state = state,
            tablePointsSum = 100,
            clanWarsPointsSum = 10_000,
        };
    }
}
