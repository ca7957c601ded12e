using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.TargetConditionProto;
using static Tarnhook.Protocol.TargetProto;

namespace Tarnhook.Server.Deeds;

/// <summary>What of a deed a goal counts.</summary>
public enum Measure
{
    Times,
    Amount,
    Points,
    Stars,
    Weight,
}

/// <summary>
/// Judges deeds, for whatever asks a player to do something: missions, events, trips, quests, badges. Who keeps the
/// progress, and what it pays, is the feature's own affair.
/// </summary>
public sealed class Goal(DeedKind kind, Measure measure = Measure.Times)
{
    readonly List<Func<Deed, bool>> conditions = [];

    /// <summary>Where it can be done; none for anywhere.</summary>
    readonly HashSet<string> waters = [];

    /// <summary>How far the deed brings the player; 0 when the goal asks for something else.</summary>
    public long Count(Deed deed) =>
        deed.Kind != kind || !conditions.TrueForAll(isMet => isMet(deed))
            ? 0
            : measure switch
            {
                Measure.Amount => deed.Amount,
                Measure.Points => deed.Points,
                Measure.Stars => deed.Stars,
                Measure.Weight => (long)deed.Weight,
                _ => 1,
            };

    /// <summary>Never ask a player for fish and lures of waters that are closed to him.</summary>
    public bool IsOpenTo(Player player) => waters.Count == 0 || waters.Any(player.Travels.IsOpen);

    public Goal If(Func<Deed, bool> isMet)
    {
        conditions.Add(isMet);
        return this;
    }

    /// <summary>None for what nobody here can judge: it must not be asked of a player.</summary>
    public static Goal? Of(TargetProto target, GameContent content)
    {
        (DeedKind, Measure)? known = target.type switch
        {
            TargetTypeEnumProto.FISH_CAUGHT => (DeedKind.FishCaught, Measure.Times),
            TargetTypeEnumProto.FISHING_STARTED => (DeedKind.Cast, Measure.Times),
            TargetTypeEnumProto.LURE_UPGRADED => (DeedKind.LureUpgraded, Measure.Times),
            TargetTypeEnumProto.LURE_GAINED => (DeedKind.LureGained, Measure.Amount),
            TargetTypeEnumProto.ROD_GAINED => (DeedKind.RodGained, Measure.Times),
            TargetTypeEnumProto.ROD_EVOLVED => (DeedKind.RodEvolved, Measure.Times),
            TargetTypeEnumProto.BOOSTER_OPENED => (DeedKind.PackOpened, Measure.Times),
            TargetTypeEnumProto.BUFF_USED => (DeedKind.BuffUsed, Measure.Times),
            TargetTypeEnumProto.BUFF_GAINED => (DeedKind.BuffGained, Measure.Amount),
            TargetTypeEnumProto.RESOURCES_EARNED => (DeedKind.Earned, Measure.Amount),
            TargetTypeEnumProto.RESOURCES_SPENT => (DeedKind.Spent, Measure.Amount),
            TargetTypeEnumProto.DUEL_FINISHED => (DeedKind.DuelEnded, Measure.Times),
            _ => null,
        };
        if (known is not var (kind, measure))
            return null;
        var goal = new Goal(kind, measure);
        foreach (var condition in target.conditions)
            if (Condition(condition) is { } isMet)
                goal.If(isMet).waters.UnionWith(Waters(condition, content));
            else
                return null;
        return goal;
    }

    static IEnumerable<string> Waters(TargetConditionProto condition, GameContent content) =>
        condition.conditionType switch
        {
            TargetConditionEnumProto.FISHERY_IDS => Values(condition),
            TargetConditionEnumProto.FISH_IDS => Values(condition)
                .Where(content.Fish.Has)
                .Select(id => content.FisheryOf(content.Fish[id]).id),
            TargetConditionEnumProto.LURE_IDS => Values(condition)
                .Where(content.Lures.Has)
                .Select(id => content.Lures[id].fisheryId),
            _ => [],
        };

    static string[] Values(TargetConditionProto condition) =>
        condition.condition.Split(',', StringSplitOptions.TrimEntries);

    /// <summary>Several values stand with commas between them; one of them is enough.</summary>
    static Func<Deed, bool>? Condition(TargetConditionProto condition)
    {
        var values = Values(condition);
        float least = float.TryParse(values[0], CultureInfo.InvariantCulture, out float number) ? number : 0;
        return condition.conditionType switch
        {
            TargetConditionEnumProto.FISH_IDS
            or TargetConditionEnumProto.BOOSTER_IDS
            or TargetConditionEnumProto.RESOURCE_IDS
            or TargetConditionEnumProto.CHALLENGE_IDS
            or TargetConditionEnumProto.EVENT_IDS => deed => values.Contains(deed.Id),
            TargetConditionEnumProto.LURE_IDS
            or TargetConditionEnumProto.ROD_IDS
            or TargetConditionEnumProto.BUFF_IDS
            or TargetConditionEnumProto.BAIT_IDS => deed =>
                values.Contains(deed.Id) || deed.With.Intersect(values).Any(),
            TargetConditionEnumProto.BUFF_ALL_IDS or TargetConditionEnumProto.BAIT_ALL_IDS => deed =>
                values.All(deed.With.Contains),
            TargetConditionEnumProto.FISH_RARITIES or TargetConditionEnumProto.LURE_RARITIES => deed =>
                values.Contains(deed.Rarity),
            TargetConditionEnumProto.FISHERY_IDS => deed => values.Contains(deed.Water),
            TargetConditionEnumProto.FISH_MIN_POINTS => deed => deed.Points >= least,
            TargetConditionEnumProto.FISH_MIN_STARS => deed => deed.Stars >= least,
            TargetConditionEnumProto.FISH_MIN_WEIGHT => deed => deed.Weight >= least,
            TargetConditionEnumProto.LURE_LEVEL or TargetConditionEnumProto.ROD_LEVEL => deed => deed.Level >= least,
            TargetConditionEnumProto.PLACE_WORSE => deed => deed.Place > 0 && deed.Place <= least,
            _ => null,
        };
    }
}
