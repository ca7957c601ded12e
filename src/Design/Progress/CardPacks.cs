using Tarnhook.Design.Fisheries;

namespace Tarnhook.Design.Progress;

/// <summary>A pack of lure cards from the newest water. The weights say how many of each rarity come on average.</summary>
public sealed record CardPack(string Id, string Name, int Cards, IReadOnlyList<(Rarity Rarity, int Weight)> Weights)
{
    /// <summary>At least one card is of this rarity.</summary>
    public Rarity? Sure { get; init; }

    /// <summary>Of so many lures the player chooses the one that is sure.</summary>
    public int Choices { get; init; } = 1;

    /// <summary>Further cards, all of one water that the player knows: older lures go on growing.</summary>
    public int Others { get; init; }

    /// <summary>How likely the card of a mysterious lure lies in it.</summary>
    public required double Mystery { get; init; }

    /// <summary>For so many pearls nobody waits for it: fewer than the shop asks for a new one.</summary>
    public required int AtOnce { get; init; }

    /// <summary>Rods that lie beside the cards, at least and at most.</summary>
    public (int Least, int Most) Rods { get; init; }
}

public static class CardPacks
{
    public static readonly CardPack Small = new(
        "pack.small",
        "Tackle bag",
        3,
        [(Rarity.Common, 60), (Rarity.Rare, 25), (Rarity.Epic, 11), (Rarity.Mythical, 3), (Rarity.Legendary, 1)]
    )
    {
        Others = 1,
        Mystery = 0.08,
        AtOnce = 1,
        Rods = (0, 1),
    };

    public static readonly CardPack Big = new(
        "pack.big",
        "Tackle box",
        7,
        [(Rarity.Common, 50), (Rarity.Rare, 28), (Rarity.Epic, 15), (Rarity.Mythical, 5), (Rarity.Legendary, 2)]
    )
    {
        Sure = Rarity.Epic,
        Others = 4,
        Mystery = 0.15,
        AtOnce = 3,
        Rods = (0, 2),
    };

    /// <summary>One of these in place of many boxes: whoever has come far wants to fish, not to turn cards.</summary>
    public static readonly CardPack Chest = new(
        "pack.chest",
        "Sea chest",
        50,
        [(Rarity.Common, 44), (Rarity.Rare, 28), (Rarity.Epic, 18), (Rarity.Mythical, 7), (Rarity.Legendary, 3)]
    )
    {
        Sure = Rarity.Legendary,
        Choices = 3,
        Others = 25,
        Mystery = 0.35,
        AtOnce = 10,
        Rods = (1, 3),
    };

    /// <summary>Levels of those rods, and how often each comes.</summary>
    public static readonly IReadOnlyList<(int Level, int Weight)> RodLevels = [(1, 78), (2, 18), (3, 4)];

    public static readonly IReadOnlyList<CardPack> All = [Small, Big, Chest];
}
