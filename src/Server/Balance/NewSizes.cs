using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What a fish brings that is larger than any of its species before: a star and cards of its lure for each size class
/// that is new. Early on this is where most cards come from.
/// </summary>
static class NewSizes
{
    /// <summary>Stands for a species that was never caught.</summary>
    public const int None = -1;

    /// <summary>The rewards of every size class above the old best one, up to the new one: of the fish, else of its rarity.</summary>
    public static IEnumerable<StarMeterSizeRewardProto> Rewards(GameContent content, FishProto fish, int best, int size)
    {
        var water = content.FisheryOf(fish);
        var id =
            water.starMeterForcedFishRewards.Find(r => r.fishId == fish.id)?.sizeRewardsId
            ?? water.starMeterFishRewards.Find(r => r.fishRank == fish.rank)?.sizeRewardsId;
        if (content.SizeRewards.Find(id) is not { } rewards)
            yield break;
        for (var i = best + 1; i <= size; i++)
            if (rewards.rewards.Find(r => r.sizeId == content.Root.fishSizeCategoriesTable[i].id) is { } reward)
                yield return reward;
    }

    /// <summary>Stars for the new sizes.</summary>
    public static int Stars(GameContent content, int best, int size)
    {
        var stars = 0;
        for (var i = best + 1; i <= size; i++)
            stars += content.Root.fishSizeCategoriesTable[i].stars;
        return stars;
    }
}
