using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What a fish is sold for. Points say how great it is among its kind; the coins go by how far the player has come, so that
/// what is left to discover in an old water is worth an evening.
/// </summary>
static class CatchPay
{
    /// <summary>A fish of an older water brings so much of what its like in the newest one does.</summary>
    const float OfOldWaters = 0.75f;

    /// <summary>
    /// A fish brings at least so much of what the greatest of its kind does, by its rarity: the least legendary one more
    /// than a good common one, wherever it bites.
    /// </summary>
    static readonly float[] least = [0, 0, 0.15f, 0.25f, 0.35f];

    /// <summary>From here on each level adds a hundredth: lures become dearer, too.</summary>
    const int Experienced = 45;

    /// <summary>Minutes of fishing that the first of its kind brings on top, by its rarity.</summary>
    static readonly float[] first = [0, 0.5f, 1, 1.5f, 2];

    public static float Of(Player player, FishProto fish, int points)
    {
        float counted = MathF.Max(points, least[Bite.RarityOf(fish)] * fish.maxPoints);
        var content = player.World.Content;
        var home = content.FisheryOf(fish);
        var newest = content.Fisheries.Find(player.Travels.LastOpened) ?? home;
        float richer = MathF.Max(1, OfOldWaters * WealthOf(content, newest) / WealthOf(content, home));
        return counted * fish.scPerPoint * richer * (1 + 0.01f * Math.Max(0, player.Profile.Level - Experienced));
    }

    /// <summary>The common fish of two waters differ as all others do.</summary>
    public static float WealthOf(GameContent content, FisheryProto water) =>
        content.FishIn(water).Min(each => each.maxPoints);

    public static int OfFirst(Player player, FishProto fish) =>
        (int)(first[Bite.RarityOf(fish)] * Stage.Purse(player.Profile.Level));
}
