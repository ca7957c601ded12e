using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop
{
    /// <summary>How a store treats a product.</summary>
    public enum ProductType
    {
        CONSUMABLE = 0,
        SUBSCRIPTION = 1,
    }

    /// <summary>What a product of the store brings, and at which price point it stands there.</summary>
    public sealed class InAppPurchaseShopItemContentModel : ShopItemContentModel
    {
        public InAppPurchaseShopItemContentModel(InAppPurchasePackProto proto)
            : base(proto.id, proto.translationId, proto.modelAssetBundleEntry, proto.reward)
        {
            (BestOffer, MostPopular, AutoClaim) = (proto.bestOffer, proto.mostPopular, proto.autoClaim);
            ShopItemType = ShopItemType.IN_APP_PURCHASE;
            ProductType =
                proto.productType == InAppPurchasePackProto.InAppPurchasePackTypeEnum.SUBSCRIPTION
                    ? ProductType.SUBSCRIPTION
                    : ProductType.CONSUMABLE;
            (Store, StoreValue) = (proto.store, proto.priceValue);
            SetOrder(proto.order);
        }

        public ProductType ProductType { get; }
        public StoreEnumProto Store { get; }

        /// <summary>The price point, such as "4.99"; empty when it has none.</summary>
        public string StoreValue { get; }

        /// <summary>Shown in place of what the store says, where the design wants that.</summary>
        public string GetPriceOverride()
        {
            if (LiveContent.OfferPackPriceOverrides.GetPriceOverrideForId(StoreValue) is { } price)
                return price;
            Log.Error($"Price Override for item {Id} with store value {StoreValue} not configured correctly", "Store");
            return "";
        }
    }

    /// <summary>A heap of pearls for money.</summary>
    public sealed class PearlPackContentModel(PearlPackProto proto)
    {
        InAppPriceModel? price;

        public string Id => proto.id;

        /// <summary>The reward that it brings.</summary>
        public string PackId => proto.packId;
        public string TranslationId => proto.translationId;
        public AssetBundleEntryModel AssetBundleModel { get; } =
            AssetBundleEntryModel.Create(proto.modelAssetBundleEntry);
        public bool BestOffer => proto.bestOffer;
        public bool MostPopular => proto.mostPopular;
        public int Priority => (int)proto.priority;
        public InAppPriceModel Price => price ??= new(proto.price ?? new());
    }

    /// <summary>A price in money that several offers share.</summary>
    public sealed class InAppPurchasePriceContentModel(InAppPurchasePriceModelProto proto)
    {
        readonly InAppPurchasePriceProto model = proto.model ?? new();
        InAppPriceModel? price;

        public bool IgnorePricePointInGamePrice => model.ignorePricePointInGamePrice;
        public bool SkipVipPoints => model.skipVipPoints;
        public InAppPriceModel Price => price ??= new(model);
    }

    /// <summary>What may be paid in the game for whatever stands at a price point of the store.</summary>
    public sealed class PricePointInGamePriceContentModel(PricePointInGamePriceProto proto)
    {
        public string PriceValue => proto.priceValue;
        public PriceContentModel InGamePrice { get; } = new(proto.inGamePrice);
    }

    /// <summary>The same product in each store.</summary>
    public sealed class UnifiedStorePurchasePriceContentModel(UnifiedStorePurchasePriceProto proto)
    {
        public List<StorePurchasePriceProto> Prices => proto.prices;
    }

    /// <summary>A product that the store itself puts forward.</summary>
    public sealed class AppStorePromoItemContentModel(AppStorePromoItemProto proto)
    {
        public string Id => proto.id;
    }

    /// <summary>Prices to show in place of those of the store, by price point.</summary>
    public sealed class OfferPackPriceOverridesContentModel(OfferPackPriceOverrideProto? proto)
    {
        public bool Enabled => proto is { enabled: true };
        public IReadOnlyList<PriceOverrideProto> PriceOverrides => proto?.priceOverrides ?? [];

        public string? GetPriceOverrideForId(string id) =>
            PriceOverrides.FirstOrDefault(each => each.id == id)?.@override;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        const string Unused = "unused";

        static readonly ContentTable<
            string,
            UnifiedStorePurchasePriceProto,
            UnifiedStorePurchasePriceContentModel
        > unifiedStorePurchasePrices = new(
            2,
            "unifiedStorePurchasePrices",
            c => c.unifiedStorePurchasePriceTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<
            string,
            PricePointInGamePriceProto,
            PricePointInGamePriceContentModel
        > pricePointsInGamePrices = new(
            14,
            "pricePointsInGamePrices",
            c => c.pricePointsInGamePrices,
            r => r.priceValue,
            r => new(r)
        );

        static readonly ContentTable<
            string,
            InAppPurchasePackProto,
            InAppPurchaseShopItemContentModel
        > inAppPurchasePacks = new(
            49,
            "inAppPurchasePacks",
            c => c.inAppPurchasePackTable.FindAll(FilterInAppPurchase),
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, PearlPackProto, PearlPackContentModel> pearlPacks = new(
            52,
            "pearlPacks",
            c => c.pearlPackTable.FindAll(FilterPearlPacks),
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, AppStorePromoItemProto, AppStorePromoItemContentModel> appStorePromoItems =
            new(53, "appStorePromoItems", c => c.appStorePromoItemTable, r => r.id, r => new(r));

        static readonly ContentTable<
            string,
            InAppPurchasePriceModelProto,
            InAppPurchasePriceContentModel
        > inAppPurchasePrices = new(
            117,
            "inAppPurchasePrices",
            c => c.inAppPurchasePriceModelTable,
            r => r.id!,
            r => new(r)
        );

        static readonly ContentRecord<
            OfferPackPriceOverrideProto,
            OfferPackPriceOverridesContentModel
        > offerPackPriceOverrides = new(114, "OfferPackPriceOverrides", c => c.offerPackPriceOverrides, r => new(r));

        public static OfferPackPriceOverridesContentModel OfferPackPriceOverrides => offerPackPriceOverrides.Value;

        /// <summary>Set by the till before there is any content; without one no product of a store is in these tables.</summary>
        public static IStoreFront? StoreFront { get; set; }

        public static IReadOnlyCollection<InAppPurchaseShopItemContentModel> AllInAppPurchasePacks =>
            inAppPurchasePacks.All;
        public static IReadOnlyCollection<PearlPackContentModel> AllPearlPacks => pearlPacks.All;

        public static PearlPackContentModel? GetPearlPack(string? id) => pearlPacks.Get(id, canBeNull: true);

        public static InAppPurchaseShopItemContentModel? GetInAppPurchasePack(string? id) =>
            inAppPurchasePacks.Get(id, canBeNull: true);

        public static bool HasInAppPurchase(string id) => inAppPurchasePacks.Has(id);

        public static UnifiedStorePurchasePriceContentModel? GetUnifiedStorePurchasePrice(string id) =>
            unifiedStorePurchasePrices.Get(id, canBeNull: true);

        public static InAppPurchasePriceContentModel? GetInAppPurchasePrice(string? id) =>
            inAppPurchasePrices.Get(id, canBeNull: true);

        public static PriceContentModel? GetPricePointInGamePrice(string? storeValue) =>
            pricePointsInGamePrices.Get(storeValue, canBeNull: true)?.InGamePrice;

        /// <summary>As the store calls it; none when the price is for other stores.</summary>
        public static string? GetProductId(InAppPurchasePriceProto price) =>
            (
                price.unifiedStorePurchasePriceId is { Length: > 0 } unified
                    ? GetUnifiedStorePurchasePrice(unified)?.Prices
                    : price.prices
            )
                ?.Find(each => IsSoldHere(each.store))
                ?.id;

        /// <summary>The store for makers sells what the usual one does, too.</summary>
        static bool IsSoldHere(StoreEnumProto store) =>
            StoreFront?.Store is { } here and not StoreEnumProto.UNDEFINED
            && (store == here || (here, store) == (StoreEnumProto.EDITOR, StoreEnumProto.GOOGLE_PLAY));

        static bool FilterInAppPurchase(InAppPurchasePackProto pack) =>
            IsSoldHere(pack.store) && !pack.id.Contains(Unused, StringComparison.Ordinal);

        static bool FilterPearlPacks(PearlPackProto pack) => pack.price is { } price && GetProductId(price) is not null;
    }
}
