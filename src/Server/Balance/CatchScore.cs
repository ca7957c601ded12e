using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Balance;

/// <summary>How great a landed fish is; what it brings says <see cref="CatchPay"/>.</summary>
/// <param name="Base">Points for its weight.</param>
/// <param name="Bonus">Points for the combo of the fight.</param>
/// <param name="Size">Its size class, from 0 on.</param>
readonly record struct CatchScore(int Base, int Bonus, int Size)
{
    public int Total => Base + Bonus;

    /// <param name="share">The fish's weight as a share of the heaviest of its species.</param>
    /// <param name="combo">How much of the combo was earned: 1 for a full one, more where it began with a part of it.</param>
    public static CatchScore Of(GameContent content, FishProto fish, float share, float combo)
    {
        var points = (int)MathF.Round(share * fish.maxPoints);
        var bonus = (int)MathF.Round(points * MathF.Max(0, combo) * content.Settings.maxPercentBonusPoints / 100);
        var total = points + bonus;
        return new(points, bonus, SizeOf(content, fish, total));
    }

    /// <summary>The fewest points that make a fish of this size class; none where the species has no such class.</summary>
    public static int? LeastOf(GameContent content, FishProto fish, int size) =>
        BandsOf(content, fish).Find(band => band.id == content.Root.fishSizeCategoriesTable[size].id) is { } band
            ? (int)MathF.Ceiling(band.minNormalizedScore * fish.maxPoints)
            : null;

    static List<FishSizeConfigCategoryProto> BandsOf(GameContent content, FishProto fish)
    {
        var wanted = fish.fishSizeConfigIdSpecified
            ? fish.fishSizeConfigId
            : content.Root.fishSizeSettings!.defaultConfigId;
        return content.Root.fishSizeConfigTable.Find(c => c.id == wanted)!.categories;
    }

    /// <summary>The size class of so many points: its place in the content's list of size categories.</summary>
    static int SizeOf(GameContent content, FishProto fish, int points)
    {
        var bands = BandsOf(content, fish);
        var score = points / (float)fish.maxPoints;
        var band = bands.FindLast(b => score >= b.minNormalizedScore) ?? bands[0];
        return content.Root.fishSizeCategoriesTable.FindIndex(c => c.id == band.id);
    }
}
