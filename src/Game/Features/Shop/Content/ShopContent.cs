using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop
{
    /// <summary>What kind of goods it is: each has a shelf, a look and a way to be bought.</summary>
    public enum ShopItemType
    {
        LURE = 0,
        BUFF = 1,
        BOOSTER = 2,
        GEAR = 3,
        IN_APP_PURCHASE = 4,
        SOFT_CURRENCY = 5,
        PREMIUM_BOOSTER = 6,
        SHOP_BUNDLE = 7,
        OFFER_PACK = 8,
        GIFT_CODE = 9,
        VIP_OFFER = 10,
        SKILL_TOKEN = 11,
        CHAIN_OFFER = 12,
        GENERIC = 13,
        PLAIN_BAIT = 14,
        PRO_BAIT = 15,
        RETENTION_CALENDAR = 16,
        FISH_BUCKS = 17,
        STANDALONE_SHOP = 18,
        GOLD_PASS = 19,
        SUBSCRIPTION = 20,
    }

    public static class ShopHelper
    {
        const string Prefix = "SHOP_ITEM_TYPE_";

        /// <summary>The design data numbers the kinds in its own way.</summary>
        public static ShopItemType TypeOf(ShopItemTypeEnumProto type) =>
            Enum.Parse<ShopItemType>(type.ToString()[Prefix.Length..]);

        /// <summary>Offers are bought with a request of their own.</summary>
        public static bool IsOffer(ShopItemType type) =>
            type
                is ShopItemType.SHOP_BUNDLE
                    or ShopItemType.OFFER_PACK
                    or ShopItemType.VIP_OFFER
                    or ShopItemType.CHAIN_OFFER;

        /// <summary>What was bought goes straight to the player's things, without a window.</summary>
        public static bool ClaimsItself(AutoClaimEnumProto how, bool inDuel) =>
            how == AutoClaimEnumProto.SKIP_CLAIM_EVERYWHERE
            || how == (inDuel ? AutoClaimEnumProto.SKIP_CLAIM_IN_DUEL : AutoClaimEnumProto.SKIP_CLAIM_ON_MAINSCREEN);

        /// <summary>Looks and the like: nobody pays for what he has.</summary>
        public static bool IsOwned(IShopItem item) =>
            item.Reward?.UnsortedPackElementModels is { Count: > 0 } things
            && things.TrueForAll(thing => ModelHandlers.PackModelHandlerInstance.IsOwned(thing.PackId));

        /// <summary>A chain holds its links, too.</summary>
        public static bool IsOrHolds(IShopItem item, string id) =>
            item.Id == id
            || item.Reward?.HasRewardWithId(id) == true
            || (
                item is ChainOfferShopItemModel { ChainOffer.LinkedOfferStates: var links }
                && links.Any(link => link.LinkedOfferContentModel.Id == id)
            );

        /// <summary>The player can see it in the shop now. Offers and packs of the day go with the last one.</summary>
        public static bool IsOnSale(IShopItem item) =>
            item.IsValid
            && (item.IsBuyable || !(IsOffer(item.ShopItemType) || item.ShopItemType == ShopItemType.PREMIUM_BOOSTER))
            && item.EndTime is not { IsFinished: true }
            && !IsLocked(item.LockId);

        /// <summary>The feature that takes the thing isn't open yet.</summary>
        public static bool IsLocked(string? lockId) =>
            lockId is { Length: > 0 } && LockFeature.GetLockModel(LockFeatureManager.GetLockType(lockId)).Locked;
    }

    /// <summary>A shelf of the shop, with what always lies on it.</summary>
    public sealed class ShopCategoryContentModel(ShopCategoryProto proto)
        : TranslatableItemContentModel(proto.id, proto.translationId),
            IComparable<ShopCategoryContentModel>
    {
        List<ShopItemContentModel>? shopItems;

        public ShopItemType ShopItemType { get; } =
            proto.shopItemTypeSpecified ? ShopHelper.TypeOf(proto.shopItemType) : ShopItemType.GENERIC;
        public int Order => proto.order;
        public bool Visible => proto.visible;

        /// <summary>In their order, without those that are kept back.</summary>
        public IReadOnlyList<ShopItemContentModel> ShopItems => shopItems ??= [.. Find().OrderBy(item => item.Order)];

        public int CompareTo(ShopCategoryContentModel? other) => Order.CompareTo(other?.Order);

        IEnumerable<ShopItemContentModel> Find()
        {
            foreach (var reference in proto.shopItems.Where(each => each.visible))
            {
                if (LiveContent.GetShopItem(reference.id) is not { } item)
                {
                    Log.Error($"Shelf {Id} has no \"{reference.id}\": nothing is called so", "Store");
                    continue;
                }
                item.SetOrder(reference.order);
                item.ShopItemType = ShopItemType;
                yield return item;
            }
        }
    }

    /// <summary>Something that is always sold.</summary>
    public abstract class ShopItemContentModel(
        string id,
        string translationId,
        AssetBundleEntryProto? icon,
        string? rewardId
    ) : IconItemContentModel(id, translationId, icon, icon), IComparable<ShopItemContentModel>
    {
        public int Order { get; private set; }
        public ShopItemType ShopItemType { get; set; }
        public bool BestOffer { get; protected init; }
        public bool MostPopular { get; protected init; }
        public string LockId { get; protected init; } = "";
        public AutoClaimEnumProto AutoClaim { get; protected init; }
        public bool HasInfoIcon { get; protected init; }
        public string Description { get; protected init; } = "";
        public bool HideVipLabel { get; protected init; }
        public bool MultiplePurchase { get; protected init; }
        public RewardContentModel? Reward => LiveContent.GetReward(rewardId);

        /// <summary>None for what has no price in the game.</summary>
        public virtual PriceContentModel? GetPrice(string? fisheryId, int level) => null;

        public void SetOrder(int order) => Order = order;

        public int CompareTo(ShopItemContentModel? other) => Order.CompareTo(other?.Order);
    }

    /// <inheritdoc/>
    public sealed class StandardShopItemContentModel : ShopItemContentModel
    {
        readonly PriceContentModel price;

        public StandardShopItemContentModel(ShopItemProto proto)
            : base(proto.id, proto.translationId, proto.smallIconAssetBundleEntry, proto.reward)
        {
            (MostPopular, BestOffer, AutoClaim) = (proto.mostPopular, proto.bestOffer, proto.autoClaim);
            (HasInfoIcon, Description) = (proto.hasInfoIcon, proto.description ?? "");
            (LockId, MultiplePurchase) = (proto.lockId ?? "", proto.multiplePurchase);
            price = new(proto.defaultPrice);
        }

        public override PriceContentModel GetPrice(string? fisheryId, int level) => price;
    }

    /// <summary>A pack of cards. What it costs depends on where the player fishes, or on how far he has come.</summary>
    public sealed class BoosterShopItemContentModel : ShopItemContentModel
    {
        readonly Dictionary<string, PriceContentModel> itemsForFishery;
        readonly List<(int Min, int Max, PriceContentModel Price)> itemsForLevel;

        public BoosterShopItemContentModel(BoosterShopItemProto proto)
            : base(proto.id, proto.translationId, proto.smallIconAssetBundleEntry, proto.reward)
        {
            (MostPopular, BestOffer, AutoClaim) = (proto.mostPopular, proto.bestOffer, proto.autoClaim);
            (HideVipLabel, MultiplePurchase) = (proto.hideVipLabel, proto.multiplePurchase);
            BoosterType = proto.boosterType ?? "";
            FrameColor = proto.frameColorSpecified ? ColorHelper.FromHex(proto.frameColor) : null;
            TextColor = proto.textColorSpecified ? ColorHelper.FromHex(proto.textColor) : null;
            itemsForFishery = proto
                .shopItemsForFishery.DistinctBy(each => each.id)
                .ToDictionary(each => each.id, each => new PriceContentModel(each.priceModel));
            itemsForLevel =
            [
                .. proto.shopItemsForLevel.Select(each =>
                    (each.levels?.min ?? 0, each.levels?.max ?? 0, new PriceContentModel(each.priceModel))
                ),
            ];
        }

        public string BoosterType { get; }

        // None for the usual colours.
        public Colour? FrameColor { get; }
        public Colour? TextColor { get; }

        public override PriceContentModel? GetPrice(string? fisheryId, int level) =>
            fisheryId is not null && itemsForFishery.TryGetValue(fisheryId, out var price)
                ? price
                : itemsForLevel.Find(each => each.Min <= level && level <= each.Max).Price;
    }

    /// <summary>Some shelves under one heading.</summary>
    public sealed class ShopTabContentModel(ShopTabProto proto)
    {
        public string Id => proto.id;
        public string TranslationId => proto.translationId;
        public int Order => proto.order;
        public IReadOnlyList<string> ShopCategoriesIds => proto.shopCategoriesIds;
    }

    /// <summary>Which ways to buy are open.</summary>
    public sealed class PaymentGlobalSettingsContentModel(PaymentGlobalSettingsProto proto)
    {
        public bool ShopPriorityEnabled => proto.shopPriorityEnabled;

        /// <summary>Offers can name the shelf on which they want to lie.</summary>
        public bool CustomShopTabsEnabled => proto.customShopTabsEnabled;
        public bool StoreThrobberEnabled => proto.storeThrobberEnabled;
        public bool HideChallengeOffersInShop => proto.hideChallengeOffersInShop;
        public bool HideSurvivalOffersInShop => proto.hideSurvivalOffersInShop;
        public bool PurchaseSurvivalBundleDirectlyEnabled => proto.enablePurchaseSurvivalBundleDirectly;
        public bool PurchaseChallengeBundleDirectlyEnabled => proto.enablePurchaseChallengeBundleDirectly;

        /// <summary>Where helpers are sold beside those that the player takes along.</summary>
        public FastBuffBuySettingsContentModel FastBuffBuySettings { get; } =
            new(proto.fastBuffBuyingSettings ?? new());

        /// <summary>In which matches a lure can be made better between two casts.</summary>
        public FastLureUpgradeSettingsContentModel FastLureUpgradeSettings { get; } =
            new(proto.fastLureUpgradeSettings ?? new());
    }

    /// <inheritdoc cref="PaymentGlobalSettingsContentModel.FastLureUpgradeSettings"/>
    public sealed class FastLureUpgradeSettingsContentModel(FastLureUpgradeSettingsProto proto)
    {
        public bool DuelEnabled => proto.enableForDuel;
        public bool BattleRoyalEnabled => proto.enableForBattleRoyal;
        public bool SkirmishEnabled => proto.enableForSkirmish;
    }

    /// <inheritdoc cref="PaymentGlobalSettingsContentModel.FastBuffBuySettings"/>
    public sealed class FastBuffBuySettingsContentModel(FastBuffBuyingSettingsProto proto)
    {
        public bool MainscreenEnabled => proto.enableForMainscreen;
        public bool DuelEnabled => proto.enableForDuel;
        public bool BattleRoyalEnabled => proto.enableForBattleRoyal;
        public bool SkirmishEnabled => proto.enableForSkirmish;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, ShopItemProto, ShopItemContentModel> shopItems = new(
            57,
            "shopItems",
            c => c.shopItemTable,
            r => r.id,
            r => new StandardShopItemContentModel(r)
        );

        static readonly ContentTable<string, BoosterShopItemProto, BoosterShopItemContentModel> boostersInShop = new(
            58,
            "boostersInShop",
            c => c.boosterShopItemTable,
            r => r.id,
            r =>
            {
                var item = new BoosterShopItemContentModel(r) { ShopItemType = ShopItemType.BOOSTER };
                shopItems.Put(r.id, item);
                return item;
            }
        );

        static readonly ContentTable<string, ShopCategoryProto, ShopCategoryContentModel> shopCategories = new(
            60,
            "shopCategories",
            c => c.shopCategoryTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, ShopTabProto, ShopTabContentModel> shopTabs = new(
            61,
            "shopTabs",
            c => c.shopTabsTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentRecord<PaymentGlobalSettingsProto, PaymentGlobalSettingsContentModel> paymentSettings =
            new(1, "paymentGlobalSettings", c => c.settings?.paymentGlobalSetting, r => new(r ?? new()));

        public static IEnumerable<ShopCategoryContentModel> AllShopCategories => shopCategories.All.Order();
        public static IReadOnlyCollection<ShopTabContentModel> AllShopTabs => shopTabs.All;
        public static IReadOnlyCollection<BoosterShopItemContentModel> AllBoostersInShop => boostersInShop.All;
        public static PaymentGlobalSettingsContentModel PaymentGlobalSettings => paymentSettings.Value;

        public static ShopItemContentModel? GetShopItem(string? id) => shopItems.Get(id, canBeNull: true);
    }
}
