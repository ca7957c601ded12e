using Tarnhook.Protocol;
using static Tarnhook.Protocol.ClanEventGoalTypeEnumProto;
using static Tarnhook.Protocol.ClanWallNotificationProto.ClanWallNotificationIdEnumProto;
using static Tarnhook.Protocol.ClanWallNotificationTypeProto.ClanWallNotificationTypeEnumProto;

namespace Tarnhook.Tests;

/// <summary>
/// The lowest league has goals and a bar of its own. The seasons have leagues in which three places win something and one
/// rises, and trips and hunts have something for the clan.
/// </summary>
sealed class OtherClans : IDesignChange
{
    public const string Lowest = "green1";

    /// <summary>Of the own bar, and for the first three of the season.</summary>
    public const int Pearls = 777;
    public static readonly int[] Prizes = [333, 222, 111];
    public const int ForChampions = 55,
        ForWinners = 44;

    /// <summary>Seconds from the beginning of the day.</summary>
    public const int Evening = 12 * 3600;

    public void Change(GameModelProto design)
    {
        foreach (var match in design.clanEvents.Where(match => string.IsNullOrEmpty(match.cupId)))
        {
            var own = match.seasonLeagues.Find(league => league.id == Lowest)!;
            (own.intervalBundleId, own.intervalThresholdsId) = (2, 2);
            own.rewards.RemoveAll(row => row.place > 1);
            own.rewards[0].rewardId = "few.won";
            match.intervalBundles.Add(
                new()
                {
                    id = 2,
                    intervals =
                    {
                        Stage(
                            "day",
                            0,
                            Goal("spend", SPEND_RESOURCES, ("resource_type", "HARD_CURRENCY")),
                            Goal("earn", GET_RESOURCES, ("resource_type", "HARD_CURRENCY")),
                            Goal("kilos", CATCH_FISH_SUMMARY),
                            Goal("best", BEST_CATCH_FISH),
                            Goal("heavy", CATCH_FISH, ("weight", "2")),
                            Goal("streak", DUEL_WIN_STREAK, ("min_streak", "2")),
                            Goal("damage", FISH_DAMAGE),
                            Goal("chest", OPEN_CHEST),
                            Goal("challenge", FINISH_GRAND_CHALLENGE)
                        ),
                        Stage("evening", Evening, Goal("late", SPEND_RESOURCES, ("resource_type", "HARD_CURRENCY"))),
                    },
                }
            );
            match.intervalThresholds.Add(
                new()
                {
                    id = 2,
                    thresholds =
                    {
                        new EventThresholdProto
                        {
                            setId = "match",
                            id = "1",
                            type = "1",
                            goal = 1,
                            reward = { Gift(Pearls) },
                        },
                    },
                }
            );
        }

        var few = Copy(design.clanSeasonLeaguesConfigurationTable[0]);
        few.id = "few";
        foreach (var league in few.leagues)
        {
            (league.promotions, league.relegations) = (1, 1);
            league.rewards.Clear();
            // By their places, in whichever order.
            for (int place = Prizes.Length; place > 0; place--)
                league.rewards.Add(new() { place = place, rewards = { Gift(Prizes[place - 1]) } });
        }
        design.clanSeasonLeaguesConfigurationTable.Add(few);
        design.clanSeasonTable.ForEach(season => season.leaguesConfigurationId = few.id);

        var champions = Copy(design.clanSeasonChampionRewardsConfigurationTable[0]);
        champions.id = "few";
        design.packTable.Add(new() { id = "few.won", packElements = { Gift(ForWinners) } });
        design.packTable.Add(new() { id = "few.champion", packElements = { Gift(ForChampions) } });
        champions.leagues.ForEach(league => league.rewards.ForEach(row => row.rewardId = "few.champion"));
        design.clanSeasonChampionRewardsConfigurationTable.Add(champions);
        var schedule = Copy(design.clanSeasonScheduleTable[0]);
        (schedule.id, schedule.championRewards!.rewardsConfigurationId) = ("few", champions.id);
        design.clanSeasonScheduleTable.Add(schedule);
        design.clanSeasonLeaguesSettings!.defaultSchedules.Add(
            new() { leaguesConfigurationId = few.id, seasonScheduleId = schedule.id }
        );

        foreach (var trip in design.fishingTripTable)
        {
            trip.clanWallMainRewardId = "trip";
            trip.targets.ForEach(target => target.clanWallRewardId = "offer");
        }
        design.bossHuntSectionTable.ForEach(section => section.clanWallRewardId = "monster");
        design.clanSettings!.wallAchievementsLimit = new() { championshipMinPlace = 10 };
        foreach (var wishes in design.leagueTable.Select(league => league.clanLureRequests!))
            (wishes.dailyLimit, wishes.requestCooldownInSeconds) = (1, 3600);
        design.clanWallNotificationsSettings = new()
        {
            notificationTypes =
            {
                new ClanWallNotificationTypeProto { type = CLAN_WALL_WARS_RESULT },
                new ClanWallNotificationTypeProto
                {
                    type = CLAN_WALL_ACHIEVEMENT,
                    enabled = true,
                    notifications = { new ClanWallNotificationProto { id = FISHERY_UNLOCKED } },
                },
            },
        };
    }

    static T Copy<T>(T message)
        where T : ProtoMessage, new() => ProtoMessage.Parse<T>(message.ToBytes());

    static PackElementProto Gift(int pearls) =>
        new()
        {
            packElementType = PackElementTypeEnumProto.RESOURCE_PE,
            id = "HARD_CURRENCY",
            amount = pearls,
        };

    static ClanEventIntervalProto Stage(string id, int from, params ClanEventGoalProto[] goals)
    {
        var stage = new ClanEventIntervalProto
        {
            id = id,
            title = "match.everybody",
            startTime = from,
            parametrizedTitle = new(),
        };
        stage.goals.AddRange(goals);
        return stage;
    }

    static ClanEventGoalProto Goal(
        string id,
        ClanEventGoalTypeEnumProto type,
        params (string Name, string Value)[] conditions
    )
    {
        var goal = new ClanEventGoalProto
        {
            id = id,
            goalType = type,
            description = "match.fish",
            // Bingo comes later than this player has come.
            shortcut = new() { type = type == OPEN_CHEST ? "BINGO" : "MAINSCREEN" },
        };
        foreach (var (name, value) in conditions.Append(("score_per_contribution", "1")))
            goal.@params.Add(new() { id = name, value = value });
        return goal;
    }
}
