using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

/// <summary>Prices of the design that are paid in a store.</summary>
static class MoneyPrices
{
    extension(InAppPurchasePriceProto? price)
    {
        /// <summary>It names a product, or a list of products that several offers have between them.</summary>
        internal bool IsSet => price is { prices.Count: > 0 } or { unifiedStorePurchasePriceId.Length: > 0 };
    }

    extension(World world)
    {
        /// <summary>Chosen as clients do it. None where only other stores have it.</summary>
        internal string? ProductOf(InAppPurchasePriceProto? price) =>
            (
                price?.unifiedStorePurchasePriceId is { Length: > 0 } shared
                    ? world.Content.Root.unifiedStorePurchasePriceTable.Find(each => each.id == shared)?.prices
                    : price?.prices
            )
                ?.Find(each => world.IsSoldHere(each.store))
                ?.id;

        /// <summary>The store for makers sells what the usual one does, too.</summary>
        bool IsSoldHere(StoreEnumProto store) =>
            (world.Receipts?.Store ?? StoreEnumProto.EDITOR) is var here
            && (store == here || (here, store) == (StoreEnumProto.EDITOR, StoreEnumProto.GOOGLE_PLAY));

        /// <summary>Somebody takes what it costs.</summary>
        internal bool Sells(ShopBundleProto kit) =>
            !kit.IsForMoney || world.Receipts != null && world.ProductOf(kit.price) != null;
    }
}
