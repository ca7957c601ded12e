using Tarnhook.Protocol;
using Tarnhook.Rules.Gear;
using Tarnhook.Server.Gear;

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
        return drawn == null ? [] : [new(drawn.element!, Value(world, drawn.element!))];
    }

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
    public static float Bonus(World world, OwnedRod? rod, RodModificatorTypeEnumProto type, LureProto lure) =>
        rod == null ? 0 : StrengthsWith(world, rod, lure).Where(each => each.Type == type).Sum(each => each.Value);

    /// <summary>How much more a minute of fishing brings with this rod and this lure.</summary>
    public static float Worth(World world, OwnedRod rod, LureProto lure)
    {
        bool callsAnyFish = world.Content.FishOf(lure) is null;
        var level = world.Content.Rods[rod.Kind].levels[rod.Level - 1];
        return StrengthsWith(world, rod, lure).Sum(each => RodWorth.Of(each.Type, callsAnyFish) * each.Value)
            + RodWorth.Combo * level.comboBonus
            + RodWorth.PerfectStrike * level.criticalStrikeChance;
    }

    static IEnumerable<(RodModificatorTypeEnumProto Type, float Value)> StrengthsWith(
        World world,
        OwnedRod rod,
        LureProto lure
    )
    {
        foreach (var each in rod.Properties)
            if (
                world.Content.RodProperties.Find(each.Id)?.rodModificator is { } rules
                && (rules.raritiesList.Count == 0 || rules.raritiesList.Exists(one => one.ToString() == lure.rank))
            )
                yield return (rules.modificatorType, each.Value);
    }
}
