using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

/// <summary>A bundle of the design that one event sells, as often as its limit allows.</summary>
static class EventKits
{
    extension(ShopBundleProto kit)
    {
        /// <summary>None when it has no price in the game.</summary>
        internal Ware? OnShelf(int bought, Action<int> sold) =>
            kit is { rewardId: { } pack, inGamePrice: { } price }
                ? new(pack, price, kit.purchaseLimit - bought)
                {
                    Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SHOP_BUNDLE,
                    Sold = sold,
                }
                : null;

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
