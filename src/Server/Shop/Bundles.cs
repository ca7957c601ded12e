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
        internal bool IsForMoney => kit.inGamePrice is null || kit.price.IsSet;

        internal Ware For(int left) =>
            new(kit.rewardId ?? "", kit.IsForMoney ? new() : kit.inGamePrice!, left)
            {
                Money = kit.IsForMoney ? kit.price : null,
                Holds = kit.HasPack ? null : kit.packElements,
                ForClan = kit.clanWallRewardId,
                Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SHOP_BUNDLE,
            };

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
