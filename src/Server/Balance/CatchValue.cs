using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What a catch is worth. The combo adds up to half the points of the fish itself, so that fighting well always pays;
/// after some hundred fish in a day the coins are few, and the rest of the fun stays.
/// </summary>
static class CatchValue
{
    public static int ComboPoints(GameContent content, int points, float combo) =>
        (int)(points * combo * content.Settings.maxPercentBonusPoints / 100);

    /// <param name="caughtToday">Before this fish.</param>
    public static int Coins(GameContent content, FishProto fish, int points, int caughtToday, float bonus)
    {
        int full = (int)MathF.Round(points * fish.scPerPoint * (1 + bonus));
        return fish.ignoreDailySCLimit || caughtToday < content.Settings.fullRewardedCaughtFish
            ? full
            : Math.Min(full, content.Settings.caughtFishCapScReward);
    }

    /// <summary>The place of a fish among the size classes, by its points over the most that its species can have.</summary>
    public static int Size(GameContent content, FishProto fish, int points)
    {
        float score = (float)points / fish.maxPoints;
        return Math.Max(0, Sizes(content, fish).FindLastIndex(size => size.minNormalizedScore <= score));
    }

    public static List<FishSizeConfigCategoryProto> Sizes(GameContent content, FishProto fish)
    {
        var id = string.IsNullOrEmpty(fish.fishSizeConfigId)
            ? content.Root.fishSizeSettings!.defaultConfigId
            : fish.fishSizeConfigId;
        return content.Root.fishSizeConfigTable.Find(each => each.id == id)!.categories;
    }
}
