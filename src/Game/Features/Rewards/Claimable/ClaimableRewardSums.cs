using Tarnhook.Rules.Progress;

namespace Tarnhook.Features.Rewards;

/// <summary>Counts the things of several rewards together.</summary>
static class ClaimableRewardSums
{
    /// <summary>Equal things become one, where the first of them stood. No two rods are equal.</summary>
    public static List<ClaimableRewardItemModel> Sum(this IEnumerable<ClaimableRewardItemModel> items)
    {
        var sums = new OrderedDictionary<object, ClaimableRewardItemModel>();
        foreach (var item in items)
        {
            var thing = item.Rod is null ? (object?)item.Lure ?? item.PackElement : null;
            object key = thing is null
                ? item
                : (thing, item.IsVipItem, item.IsExtraItemFromCoupon, item.IsSubscriptionItem);
            if (sums.TryGetValue(key, out var sum))
                sum.UpdateAmount(sum.Amount + item.Amount);
            else
            {
                var copy = item.Clone();
                copy.IsSubscriptionItem = item.IsSubscriptionItem;
                sums.Add(key, copy);
            }
        }
        return [.. sums.Values];
    }

    /// <summary>What a purse of coins costs in the shop.</summary>
    const float PearlsAPurse = 4;

    /// <summary>In pearls, and roughly: which of several rewards is the greatest.</summary>
    /// <param name="level">Of the player: coins are worth less to who earns more.</param>
    public static float Worth(this IEnumerable<ClaimableRewardItemModel> items, int level) =>
        items.Sum(item =>
            item.Amount
            * (
                item.IsSC ? PearlsAPurse / Purse.CoinsAt(level)
                : item.IsHC || item.IsLure ? 1
                : item.Booster is not null || item.Rod is not null ? 8
                : item.IsVanityItem || item.IsPremiumExtendedGear ? 20
                : 3
            )
        );
}
