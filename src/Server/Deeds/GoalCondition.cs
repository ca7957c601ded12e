using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using static Tarnhook.Protocol.TargetConditionProto;

namespace Tarnhook.Server.Deeds;

/// <summary>
/// What a goal asks of a deed beside its kind. Several values stand with commas between them, and one of them is enough.
/// </summary>
static class GoalCondition
{
    /// <summary>None for a condition that is not known here.</summary>
    public static Func<Deed, bool>? Read(TargetConditionProto condition, GameContent content)
    {
        var values = Values(condition);
        float number = float.TryParse(values[0], CultureInfo.InvariantCulture, out float read) ? read : 0;
        bool isWanted = !string.Equals(values[0], "false", StringComparison.OrdinalIgnoreCase);
        return condition.conditionType switch
        {
            TargetConditionEnumProto.BAIT_ALL_IDS or TargetConditionEnumProto.BUFF_ALL_IDS => deed =>
                values.All(deed.With.Contains),
            TargetConditionEnumProto.BUFFS_NO => deed => deed.With.Count(content.Buffs.Has) >= number,
            TargetConditionEnumProto.BAIT_RARITIES => deed =>
                deed.With.Any(id =>
                    content.Baits.Find(id)?.targetRarity.Exists(each => values.Contains(each.ToString())) == true
                ),
            TargetConditionEnumProto.FISH_RARITIES or TargetConditionEnumProto.LURE_RARITIES => deed =>
                values.Contains(deed.Rarity),
            TargetConditionEnumProto.FISHERY_IDS => deed => values.Contains(deed.Water),
            TargetConditionEnumProto.GEAR_IDS => deed =>
                values.Contains(content.Fisheries.Find(deed.Water)?.eqId) || Names(deed, values),
            TargetConditionEnumProto.FISH_MIN_POINTS => deed => deed.Points >= number,
            TargetConditionEnumProto.FISH_MIN_STARS => deed => deed.Stars >= number,
            TargetConditionEnumProto.FISH_MIN_WEIGHT => deed => deed.Weight >= number,
            TargetConditionEnumProto.LURE_LEVEL
            or TargetConditionEnumProto.ROD_LEVEL
            or TargetConditionEnumProto.CLAN_PACK_LEVEL
            or TargetConditionEnumProto.ROUND => deed => deed.Level >= number,
            TargetConditionEnumProto.PLACES or TargetConditionEnumProto.CLAN_CHAMPION_PLACES => deed =>
                values.Contains(deed.Place.ToString(CultureInfo.InvariantCulture)),
            // From the best place that counts to the worst one.
            TargetConditionEnumProto.PLACE_BEST => deed => deed.Place >= number,
            TargetConditionEnumProto.PLACE_WORSE => deed => deed.Place > 0 && deed.Place <= number,
            TargetConditionEnumProto.IN_DUEL => deed => deed.In == Deed.Duel == isWanted,
            TargetConditionEnumProto.DUEL_RESULTS
            or TargetConditionEnumProto.SKIRMISH_RESULTS
            or TargetConditionEnumProto.RESULT => deed => deed.EndedAs(values),
            TargetConditionEnumProto.DUEL_TOTAL_WIN or TargetConditionEnumProto.SKIRMISH_TOTAL_WIN => deed =>
                deed.With.Contains(Deed.TotalWin) == isWanted,
            TargetConditionEnumProto.CLAN_CHAMPION => deed => deed.With.Contains(Deed.ClanChampion) == isWanted,
            // Whatever else a deed can be done with or to is named by it.
            _ when Enum.IsDefined(condition.conditionType) => deed => Names(deed, values),
            _ => null,
        };
    }

    static bool Names(Deed deed, string[] values) => values.Contains(deed.Id) || deed.With.Intersect(values).Any();

    /// <summary>Where it can be met; none for anywhere.</summary>
    public static HashSet<string>? Waters(TargetConditionProto condition, GameContent content) =>
        condition.conditionType switch
        {
            TargetConditionEnumProto.FISHERY_IDS => [.. Values(condition)],
            TargetConditionEnumProto.GEAR_IDS =>
            [
                .. content.Fisheries.Where(water => Values(condition).Contains(water.eqId)).Select(water => water.id),
            ],
            TargetConditionEnumProto.FISH_IDS =>
            [
                .. Values(condition).Where(content.Fish.Has).Select(id => content.FisheryOf(content.Fish[id]).id),
            ],
            TargetConditionEnumProto.LURE_IDS =>
            [
                .. Values(condition).Where(content.Lures.Has).Select(id => content.Lures[id].fisheryId),
            ],
            TargetConditionEnumProto.ROD_IDS =>
            [
                .. Values(condition).Where(content.Rods.Has).Select(id => content.Rods[id].fishery),
            ],
            _ => null,
        };

    static string[] Values(TargetConditionProto condition) =>
        condition.condition.Split(',', StringSplitOptions.TrimEntries);
}
