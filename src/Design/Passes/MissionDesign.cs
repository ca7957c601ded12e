using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.TargetConditionProto;
using static Tarnhook.Protocol.TargetProto;

namespace Tarnhook.Design.Passes;

/// <summary>Something to do for a pass.</summary>
/// <param name="Text">One of <see cref="MissionDesign.Texts"/>.</param>
sealed record Mission(string Id, TargetTypeEnumProto Type, int Amount, string Text)
{
    public (TargetConditionEnumProto Kind, string Value)? If { get; init; }

    public BattlePassMissionProto Write()
    {
        var target = new TargetProto { type = Type };
        if (If is var (kind, value))
            target.conditions.Add(new() { conditionType = kind, condition = value });
        return new()
        {
            id = Id,
            limit = Amount,
            target = target,
            description = "pass.mission." + Text,
        };
    }
}

/// <summary>
/// What a pass asks for. The three missions of a day are done side by side in some eight minutes, those of the season in
/// an evening each.
/// </summary>
static class MissionDesign
{
    public const string Season = "season";

    /// <summary>Asked for some hours only, and done in a few minutes.</summary>
    public const string Evening = "evening";

    /// <summary>One of each, day by day. The last is for owners of the gold pass.</summary>
    public static readonly string[] Daily = ["fish", "gear", "other", "gold"];

    /// <summary>The server fills in the amount and what the condition names.</summary>
    public static readonly Dictionary<string, string> Texts = new()
    {
        ["fish"] = "Catch {amount} fish",
        ["stars"] = "Catch {amount} fish with {stars}+ stars",
        ["rare"] = "Catch {amount} fish that aren't common",
        ["water"] = "Catch {amount} fish at {water}",
        ["cast"] = "Cast {amount} times",
        ["upgrade"] = "Upgrade lures {amount} times",
        ["cards"] = "Find {amount} lure cards",
        ["packs"] = "Open {amount} packs",
        ["duel"] = "Duels fished to the end: {amount}",
        ["ferryman"] = "Fish against the Old Ferryman",
        ["events"] = "Win {amount} rewards in derbies and flash events",
    };

    public static readonly (string Id, Mission[] Missions)[] Pools =
    [
        (
            "fish",
            [
                new("fish", TargetTypeEnumProto.FISH_CAUGHT, 12, "fish"),
                Starry("stars", 5, 3),
                new("cast", TargetTypeEnumProto.FISHING_STARTED, 15, "cast"),
                Rare("rare", 4),
            ]
        ),
        (
            "gear",
            [
                new("upgrade", TargetTypeEnumProto.LURE_UPGRADED, 2, "upgrade"),
                new("cards", TargetTypeEnumProto.LURE_GAINED, 40, "cards"),
                new("packs", TargetTypeEnumProto.BOOSTER_OPENED, 2, "packs"),
            ]
        ),
        (
            "other",
            [
                new("duel", TargetTypeEnumProto.DUEL_FINISHED, 1, "duel"),
                new("ferryman", TargetTypeEnumProto.SKIRMISH_ENCOUNTER_FINISHED, 1, "ferryman"),
                .. World.Fisheries.Select(water => new Mission(
                    "water." + water.Id,
                    TargetTypeEnumProto.FISH_CAUGHT,
                    6,
                    "water"
                )
                {
                    If = (TargetConditionEnumProto.FISHERY_IDS, water.Id),
                }),
            ]
        ),
        (
            "gold",
            [
                Starry("gold.stars", 8, 3),
                new("gold.fish", TargetTypeEnumProto.FISH_CAUGHT, 20, "fish"),
                Rare("gold.rare", 8),
            ]
        ),
        (
            Evening,
            [
                new("evening.fish", TargetTypeEnumProto.FISH_CAUGHT, 6, "fish"),
                Starry("evening.stars", 3, 4),
                Rare("evening.rare", 2),
            ]
        ),
        (
            Season,
            [
                new("season.fish", TargetTypeEnumProto.FISH_CAUGHT, 120, "fish"),
                new("season.upgrade", TargetTypeEnumProto.LURE_UPGRADED, 15, "upgrade"),
                new("season.duel", TargetTypeEnumProto.DUEL_FINISHED, 4, "duel"),
                Starry("season.stars", 25, 4),
                Rare("season.rare", 40),
                new("season.packs", TargetTypeEnumProto.BOOSTER_OPENED, 15, "packs"),
                new("season.cards", TargetTypeEnumProto.LURE_GAINED, 400, "cards"),
                new("season.events", TargetTypeEnumProto.EVENT_THRESHOLD_ACHIEVED, 3, "events"),
                new("season.cast", TargetTypeEnumProto.FISHING_STARTED, 150, "cast"),
                Starry("season.great", 40, 3),
                new("season.more", TargetTypeEnumProto.FISH_CAUGHT, 160, "fish"),
                new("season.chests", TargetTypeEnumProto.BOOSTER_OPENED, 20, "packs"),
            ]
        ),
    ];

    static Mission Starry(string id, int amount, int stars) =>
        new(id, TargetTypeEnumProto.FISH_CAUGHT, amount, "stars")
        {
            If = (TargetConditionEnumProto.FISH_MIN_STARS, $"{stars}"),
        };

    static Mission Rare(string id, int amount) =>
        new(id, TargetTypeEnumProto.FISH_CAUGHT, amount, "rare")
        {
            If = (TargetConditionEnumProto.FISH_RARITIES, "RARE,EPIC,MYTHICAL,LEGENDARY"),
        };
}
