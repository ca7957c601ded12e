using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

/// <summary>Bundles of the design, wherever they are sold.</summary>
static class Bundles
{
    extension(ShopBundleProto kit)
    {
        /// <summary>It names a pack of the design, or else holds things of its own.</summary>
        internal bool HasPack => !string.IsNullOrEmpty(kit.rewardId);

        /// <summary>Where a design has both prices, clients ask for money.</summary>
        internal bool IsForMoney =>
            kit.inGamePrice is null
            || kit.price is { } price
                && (price.prices.Count > 0 || price.unifiedStorePurchasePriceId is { Length: > 0 });

        internal Ware For(PriceModelProto price, int left) =>
            new(kit.rewardId ?? "", price, left)
            {
                Holds = kit.HasPack ? null : kit.packElements,
                ForClan = kit.clanWallRewardId,
                Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SHOP_BUNDLE,
            };

        /// <summary>Sold by one event, as often as its limit allows. None when it has no price in the game.</summary>
        internal Ware? OnShelf(int bought, Action<int> sold) =>
            kit.inGamePrice is { } price ? kit.For(price, kit.purchaseLimit - bought) with { Sold = sold } : null;

        internal OfferedBundle Describe(OfferedBundle.Type type, int bought, TimeSpan left) =>
            new()
            {
                id = kit.id,
                bundleId = kit.id,
                purchaseCount = bought,
                purchaseLimit = kit.purchaseLimit,
                timeToExpire = Rules.Time.Run.Seconds(left),
                type = type,
            };
    }
}
