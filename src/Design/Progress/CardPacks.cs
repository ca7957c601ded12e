using Tarnhook.Design.Fisheries;

namespace Tarnhook.Design.Progress;

/// <summary>A pack of lure cards from the newest water. The weights say how many of each rarity come on average.</summary>
public sealed record CardPack(string Id, string Name, int Cards, IReadOnlyList<(Rarity Rarity, int Weight)> Weights)
{
    /// <summary>At least one card is of this rarity.</summary>
    public Rarity? Sure { get; init; }

    /// <summary>Further cards, of any water that the player knows: older lures go on growing.</summary>
    public int Others { get; init; }

    /// <summary>Rods that lie beside the cards, at least and at most.</summary>
    public (int Least, int Most) Rods { get; init; }
}

public static class CardPacks
{
    public static readonly CardPack Small = new(
        "pack.small",
        "Tackle bag",
        5,
        [(Rarity.Common, 60), (Rarity.Rare, 25), (Rarity.Epic, 11), (Rarity.Mythical, 3), (Rarity.Legendary, 1)]
    )
    {
        Others = 2,
        Rods = (0, 1),
    };

    public static readonly CardPack Big = new(
        "pack.big",
        "Tackle box",
        14,
        [(Rarity.Common, 50), (Rarity.Rare, 28), (Rarity.Epic, 15), (Rarity.Mythical, 5), (Rarity.Legendary, 2)]
    )
    {
        Sure = Rarity.Epic,
        Others = 8,
        Rods = (0, 2),
    };

    /// <summary>Levels of those rods, and how often each comes.</summary>
    public static readonly IReadOnlyList<(int Level, int Weight)> RodLevels = [(1, 78), (2, 18), (3, 4)];

    public static readonly IReadOnlyList<CardPack> All = [Small, Big];
}
