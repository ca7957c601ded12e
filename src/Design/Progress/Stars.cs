using Tarnhook.Design.Fisheries;

namespace Tarnhook.Design.Progress;

/// <summary>What the stars of a fishery bring: at each step coins, a pack, cards of the water's own lure and now and then pearls.</summary>
/// <param name="Stars">Stars at which the step is reached.</param>
/// <param name="Coins">Coins in the first water; from the sixth step on there are purses in their place.</param>
public sealed record StarStep(int Stars, int Coins, int OwnLure, int Pearls, CardPack Pack)
{
    /// <summary>What a player takes who comes back to an old water counts by how far he is.</summary>
    public int Purses { get; init; }
}

public static class Stars
{
    public static readonly IReadOnlyList<StarStep> Steps = [.. Build()];

    /// <summary>A step every few stars at first, every ten later, and one for a master who has them all.</summary>
    static IEnumerable<StarStep> Build()
    {
        var stars = 0;
        for (var i = 1; stars < 130; i++)
        {
            stars += Math.Min(2 + i, 10);
            yield return new(
                stars,
                20 + 15 * i,
                2 + i,
                i % 3 == 0 ? 3 + i / 3 : 0,
                i < 6 ? CardPacks.Small : CardPacks.Big
            )
            {
                Purses = i < 6 ? 0 : 1 + i / 10,
            };
        }
        yield return new(World.Fisheries[0].Species.Count * Sizes.All.Count, 0, 60, 100, CardPacks.Chest)
        {
            Purses = 10,
        };
    }
}
