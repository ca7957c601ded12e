using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Clans.League;

/// <summary>Something that a day's match asks of everybody in a clan.</summary>
sealed class ClanGoal
{
    readonly Goal judge;

    ClanGoal(ClanEventIntervalProto interval, ClanEventGoalProto goal, Goal judge)
    {
        (Interval, Id, this.judge) = (interval.id!, goal.id!, judge);
        IsForChampions = interval.isOnlyForChampions;
        Points = Number(goal, "score_per_contribution");
        Limit = Number(goal, "member_limit");
    }

    public string Interval { get; }
    public string Id { get; }
    public bool IsForChampions { get; }

    /// <summary>For each time.</summary>
    public int Points { get; }

    /// <summary>So often it counts for each member: somebody who fishes all day does not play alone.</summary>
    public int Limit { get; }

    public int Count(Deed deed) => (int)judge.Count(deed);

    /// <summary>Without what nobody here can judge.</summary>
    public static IReadOnlyList<ClanGoal> Of(ClanEventProto match) =>
        [
            .. from interval in match.intervalBundles[0].intervals
            from goal in interval.goals
            let judge = Judge(goal)
            where judge != null
            select new ClanGoal(interval, goal, judge),
        ];

    static Goal? Judge(ClanEventGoalProto goal)
    {
        var judge = goal.goalType switch
        {
            ClanEventGoalTypeEnumProto.CATCH_FISH => new Goal(DeedKind.FishCaught),
            ClanEventGoalTypeEnumProto.UPGRADE_LURE => new Goal(DeedKind.LureUpgraded),
            ClanEventGoalTypeEnumProto.PLAY_DUEL => new Goal(DeedKind.DuelEnded),
            ClanEventGoalTypeEnumProto.DONATE_LURE => new Goal(DeedKind.LureDonated),
            ClanEventGoalTypeEnumProto.OPEN_BOOSTER => new Goal(DeedKind.PackOpened),
            ClanEventGoalTypeEnumProto.USE_BUFF => new Goal(DeedKind.BuffUsed),
            ClanEventGoalTypeEnumProto.GET_PERK => new Goal(DeedKind.PerkDrawn),
            ClanEventGoalTypeEnumProto.EVOLVE_ROD => new Goal(DeedKind.RodEvolved),
            ClanEventGoalTypeEnumProto.GET_ROD => new Goal(DeedKind.RodGained),
            ClanEventGoalTypeEnumProto.ADD_CHEST_HOOK => new Goal(DeedKind.ClanHooksGained, Measure.Amount),
            ClanEventGoalTypeEnumProto.PLAY_SKIRMISH => new Goal(DeedKind.SkirmishEnded),
            ClanEventGoalTypeEnumProto.PLAY_BATTLE_ROYALE => new Goal(DeedKind.RoyaleEnded),
            ClanEventGoalTypeEnumProto.REACH_EVENT_THRESHOLD => new Goal(DeedKind.EventReached),
            _ => null,
        };
        if (Text(goal, "fish_rarity") is { } rarities)
            judge?.If(deed => rarities.Contains(deed.Rarity));
        if (Text(goal, "fishery") is { } waters)
            judge?.If(deed => waters.Contains(deed.Water));
        if (Text(goal, "fish_id") is { } fish)
            judge?.If(deed => fish.Contains(deed.Id));
        if (Number(goal, "fish_stars") is > 0 and var stars)
            judge?.If(deed => deed.Stars >= stars);
        return judge;
    }

    static string[]? Text(ClanEventGoalProto goal, string name) =>
        goal.@params.Find(each => each.id == name)?.value?.Split(',');

    static int Number(ClanEventGoalProto goal, string name) =>
        Text(goal, name) is [var value, ..] ? int.Parse(value, CultureInfo.InvariantCulture) : 0;
}
