using Tarnhook.Protocol;
using Tarnhook.Rules.Gear;
using Tarnhook.Server.Gear;
using Target = Tarnhook.Protocol.RodModificatorTargetProto.TypeProto;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What a rod turns out to be good at. Each level adds one property that it doesn't have yet, in steps from its least
/// to its best value, so a player who compares two rods sees whole per cents.
/// </summary>
static class RodLuck
{
    /// <summary>One, or none when the design has no other left for this level.</summary>
    public static IEnumerable<OwnedProperty> NewProperty(World world, RodProto kind, OwnedRod rod)
    {
        var basket = world.Content.RodBaskets.Find(kind.levels[rod.Level - 1].propertyBasket);
        var drawn = world.Dice.Pick(
            basket?.properties ?? [],
            each => rod.Properties.Exists(had => had.Id == each.element) ? 0 : each.weight
        );
        return drawn == null
            ? []
            : [new(drawn.element!, Value(world, drawn.element!)) { For = TargetOf(world, drawn.element!) }];
    }

    /// <summary>Some strengths are for certain fish only, or need a helper, and each rod has its own.</summary>
    static string? TargetOf(World world, string property) =>
        world.Content.RodProperties[property].rodModificator is { possibleTargets: { Count: > 0 } targets }
            ? world.Dice.Pick(targets, each => each.weightSpecified ? each.weight : 1)?.id
            : null;

    /// <summary>Any step between the least and the best.</summary>
    public static float Value(World world, string property)
    {
        var rules = world.Content.RodProperties[property].rodModificator!;
        if (rules is not { range: { } range, increaseBy: > 0 })
            return rules.range?.min ?? 0;
        int steps = (int)MathF.Round((range.max - range.min) / rules.increaseBy);
        return MathF.Round(range.min + world.Dice.Below(steps + 1) * rules.increaseBy, 4);
    }

    /// <summary>What a rod adds with this lure, as a share.</summary>
    /// <param name="along">The helpers that are used.</param>
    public static float Bonus(
        World world,
        OwnedRod? rod,
        RodModificatorTypeEnumProto type,
        LureProto lure,
        IEnumerable<string> along
    ) =>
        rod == null
            ? 0
            : StrengthsWith(world, rod, lure, along).Where(each => each.Type == type).Sum(each => each.Value);

    /// <summary>Of a rod that is higher than the design lets it now, the last one.</summary>
    public static RodLevelProto LevelOf(World world, OwnedRod rod)
    {
        var levels = world.Content.Rods[rod.Kind].levels;
        return levels[Math.Min(rod.Level, levels.Count) - 1];
    }

    /// <summary>How much more a minute of fishing brings with this rod and this lure.</summary>
    public static float Worth(World world, OwnedRod rod, LureProto lure)
    {
        bool callsAnyFish = world.Content.FishOf(lure) is null;
        var level = LevelOf(world, rod);
        return StrengthsWith(world, rod, lure).Sum(each => RodWorth.Of(each.Type, callsAnyFish) * each.Value)
            + RodWorth.Combo * level.comboBonus
            + RodWorth.PerfectStrike * level.criticalStrikeChance;
    }

    /// <param name="along">None: whoever compares rods can take any helper.</param>
    static IEnumerable<(RodModificatorTypeEnumProto Type, float Value)> StrengthsWith(
        World world,
        OwnedRod rod,
        LureProto lure,
        IEnumerable<string>? along = null
    )
    {
        foreach (var each in rod.Properties)
            if (
                world.Content.RodProperties.Find(each.Id)?.rodModificator is { } rules
                && (rules.raritiesList.Count == 0 || rules.raritiesList.Exists(one => one.ToString() == lure.rank))
                && rules.possibleTargets.Find(one => one.id == each.For)?.targets is var targets
                && IsFor(targets, Target.TAG, tag => world.Content.FishOf(lure)?.tags?.tagsList.Contains(tag) == true)
                && IsFor(targets, Target.FISH, fish => fish == lure.fishId)
                && (along is null || IsFor(targets, Target.BUFF, along.Contains))
            )
                yield return (rules.modificatorType, each.Value);
    }

    /// <summary>One of a kind is enough; a kind that is not named makes no difference.</summary>
    static bool IsFor(List<RodModificatorTargetProto>? targets, Target kind, Predicate<string> isThere) =>
        targets?.FindAll(each => each.type == kind) is not { Count: > 0 } these
        || these.Exists(each => isThere(each.value));
}
