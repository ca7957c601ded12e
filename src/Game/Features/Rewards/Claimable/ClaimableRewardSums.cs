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
                sums.Add(key, item.Clone());
        }
        return [.. sums.Values];
    }
}
