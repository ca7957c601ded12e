using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

/// <summary>The till sells pearls, bundles, passes of a season and subscriptions. What else has a price in money stays where it is.</summary>
sealed class ForMoney : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        if (design.bossHuntBossPassTable.Exists(each => each.inAppPrice is not null))
            yield return "the pass of a hunt is not sold for money (inAppPrice)";
        if (design.bossHuntOfferTable.Exists(each => each is { enabled: true, inAppPrice: not null }))
            yield return "tickets for hunts are not sold for money (inAppPrice)";
        var bundles = design.shopBundleTable.Where(each => each.IsForMoney).Select(each => each.id).ToHashSet();
        if (
            design.offerPackTable.Exists(each => each is { enabled: true, shopBundle.IsForMoney: true })
            || design.chainOfferTable.Exists(each =>
                each.enabled && each.offers.Exists(link => bundles.Contains(link.shopBundleId))
            )
        )
            yield return "offers of the weekend that cost money are left out (price)";
        if (design.unifiedStorePurchasePriceTable.Count > 0)
            yield return "a price that several offers share is known to no till (unifiedStorePurchasePriceId)";
    }
}
