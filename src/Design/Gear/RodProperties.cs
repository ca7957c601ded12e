using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Gear;

/// <summary>Something a rod can be good at. The values are shares: 0.05 is five per cent.</summary>
sealed record RodPropertyDesign(string Id, string Name, RodModificatorTypeEnumProto Kind, double Least, double Most)
{
    public required string Description { get; init; }
    public RodCharacter Suits { get; init; }

    /// <summary>Counts only with lures of this rarity.</summary>
    public Rarity? Rarity { get; init; }

    /// <summary>Only rods of this level and above can have it.</summary>
    public int FromLevel { get; init; } = 1;
}

static class RodProperties
{
    public static readonly IReadOnlyList<RodPropertyDesign> All =
    [
        new("rod.weight", "Heavier fish", RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR, 0.01, 0.05)
        {
            Description = "Every fish is heavier",
        },
        new("rod.damage", "Tires fish", RodModificatorTypeEnumProto.ROD_DPS_MODIFICATOR, 0.03, 0.12)
        {
            Description = "Fish tire sooner",
        },
        new("rod.strike", "Hard strike", RodModificatorTypeEnumProto.ROD_STRIKE_DAMAGE_MODIFICATOR, 0.05, 0.25)
        {
            Description = "The strike alone tires the fish",
        },
        new("rod.line", "Strong line", RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR, 0.02, 0.1)
        {
            Description = "The line bears more",
        },
        new("rod.coins", "More coins", RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT, 0.03, 0.15)
        {
            Description = "Every catch brings more coins",
            Suits = RodCharacter.Lucky,
        },
        new("rod.chance", "More rare fish", RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR, 0.02, 0.1)
        {
            Description = "Rare fish bite more often",
            Suits = RodCharacter.Lucky,
        },
        new("rod.giant", "More big fish", RodModificatorTypeEnumProto.ROD_VERY_BIG_FISH_CHANCE, 0.01, 0.06)
        {
            Description = "More often a really big one",
            Suits = RodCharacter.Lucky,
            FromLevel = 3,
        },
        ForRarity(Rarity.Common, "Heavier common fish", 1),
        ForRarity(Rarity.Rare, "Heavier rare fish", 2),
        ForRarity(Rarity.Epic, "Heavier epic fish", 3),
        ForRarity(Rarity.Mythical, "Heavier mythical fish", 4),
        ForRarity(Rarity.Legendary, "Heavier legendary fish", 5),
    ];

    /// <summary>A narrow property is worth more than the one for every fish.</summary>
    static RodPropertyDesign ForRarity(Rarity rarity, string name, int fromLevel)
    {
        var word = rarity.ToString().ToLowerInvariant();
        return new($"rod.weight.{word}", name, RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR, 0.03, 0.12)
        {
            Description = $"With lures for {word} fish, heavier fish",
            Rarity = rarity,
            FromLevel = fromLevel,
        };
    }

    public static string Icon(RodModificatorTypeEnumProto kind) =>
        kind switch
        {
            RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR => "strength-weight",
            RodModificatorTypeEnumProto.ROD_DPS_MODIFICATOR => "strength-tireless",
            RodModificatorTypeEnumProto.ROD_STRIKE_DAMAGE_MODIFICATOR => "strength-strike",
            RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT => "strength-price",
            RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR => "strength-line",
            RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR => "eye",
            RodModificatorTypeEnumProto.ROD_VERY_BIG_FISH_CHANCE => "trophy",
            _ => "energy",
        };
}
