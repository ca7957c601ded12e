using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.LittleShops;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LittleShops
{
    /// <summary>A shop that comes for a while, with goods of its own.</summary>
    public sealed class StandaloneShopContentModel
    {
        readonly StandaloneShopProto proto;

        public StandaloneShopContentModel(StandaloneShopProto proto)
        {
            this.proto = proto;
            Style = new(proto.style ?? new());
            RewardGroups = proto.rewardGroups.ConvertAll(each => new StandaloneShopRewardGroupContentModel(each));
            foreach (var offer in proto.offers)
                if (string.IsNullOrEmpty(offer.id) || !offers.TryAdd(offer.id, new(offer)))
                    Log.Error($"Shop {proto.id} has two offers \"{offer.id}\", or one without id", "StandaloneShop");
        }

        readonly OrderedDictionary<string, StandaloneShopOfferContentModel> offers = [];

        public string Id => proto.id;

        /// <summary>The main shop leads to it.</summary>
        public bool ShowAsItemInShop => proto.showAsItemInShop;
        public bool ShowOnMainscreen => proto.showOnMainscreen;
        public IReadOnlyDictionary<string, StandaloneShopOfferContentModel> Offers => offers;
        public IReadOnlyList<StandaloneShopRewardGroupContentModel> RewardGroups { get; }
        public bool RepeatLastRewardGroup => proto.repeatLastRewardGroup;
        public int Priority => (int)proto.priority;
        public StandaloneShopStyleContentModel Style { get; }

        /// <summary>What can be spent there.</summary>
        public IReadOnlyList<string> TopBarResources => proto.topBarResources;
    }

    /// <summary>Something that a small shop sells.</summary>
    public sealed class StandaloneShopOfferContentModel(StandaloneShopOfferProto proto)
    {
        public const int UNLIMITED_BUYS = -1;

        public string Id => proto.id;
        public int PurchaseLimit => proto.purchaseLimitSpecified ? proto.purchaseLimit : UNLIMITED_BUYS;
        public bool IsUnlimited => PurchaseLimit == UNLIMITED_BUYS;

        /// <summary>What it adds to the bar of the shop.</summary>
        public int PointsForPurchase => proto.pointsForPurchase;
        public int Priority => (int)proto.priority;
        public AssetBundleEntryModel OverridingIcon { get; } = AssetBundleEntryModel.Create(proto.overridingPackIcon);

        /// <summary>The first for the first purchase, and so on; the last one stays.</summary>
        public IReadOnlyList<StandaloneShopIncreasingPriceContentModel> Prices { get; } =
            proto.prices.ConvertAll(each => new StandaloneShopIncreasingPriceContentModel(each));
        public RewardContentModel? Reward => LiveContent.GetReward(proto.packId);
        public StandaloneShopTierContentModel? Tier => LiveContent.GetStandaloneShopTier(proto.tier);
    }

    /// <summary>Either in money of the game, or in that of a store.</summary>
    public sealed class StandaloneShopIncreasingPriceContentModel(StandaloneShopIncreasingPriceProto proto)
    {
        public PriceContentModel? PriceContent { get; } = proto.inGamePrice is { } price ? new(price) : null;
        public InAppPriceModel? InAppPrice { get; } = proto.inAppPrice is { } price ? new(price) : null;
    }

    public sealed class StandaloneShopRewardGroupContentModel(StandaloneShopRewardGroupProto proto)
    {
        public IReadOnlyList<StandaloneShopRewardThresholdContentModel> Thresholds { get; } =
            proto.thresholds.ConvertAll(each => new StandaloneShopRewardThresholdContentModel(each));
    }

    /// <summary>A present for points, which count from the one before it.</summary>
    public sealed class StandaloneShopRewardThresholdContentModel(StandaloneShopRewardThresholdProto proto)
    {
        public int Points => proto.points;
        public RewardContentModel? Reward => LiveContent.GetReward(proto.rewardId);
    }

    public sealed class StandaloneShopStyleContentModel(StandaloneShopStyleProto proto)
    {
        public AssetBundleEntryModel Background { get; } = AssetBundleEntryModel.Create(proto.background);
        public AssetBundleEntryModel SmallIcon { get; } = AssetBundleEntryModel.Create(proto.smallIcon);
        public AssetBundleEntryModel IconInShop { get; } = AssetBundleEntryModel.Create(proto.iconInShop);
        public string TranslationId => proto.translationId;

        /// <summary>Of its bars.</summary>
        public Tone Tone { get; } =
            proto is { color1.Length: > 0, color2.Length: > 0 }
                ? Painted(ColorHelper.FromHex(proto.color1), ColorHelper.FromHex(proto.color2))
                : Skin.Gold;

        static Tone Painted(Colour light, Colour body) => new(light, body, Colour.Mix(body, Skin.Ink, .2f));

        /// <summary>As which all that can't be bought is shown.</summary>
        public string LockedOfferTier => proto.lockedOfferTier;
    }

    /// <summary>How precious a thing is: what lies behind it.</summary>
    public sealed class StandaloneShopTierContentModel(StandaloneShopTierProto proto)
    {
        public string Id => proto.id;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, StandaloneShopProto, StandaloneShopContentModel> standaloneShops = new(
            187,
            "standaloneShops",
            c => c.StandaloneShopTable,
            r => r.id,
            r => new(r)
        );

        static readonly LazyContentTable<
            string,
            StandaloneShopTierProto,
            StandaloneShopTierContentModel
        > standaloneShopTiers = new(
            188,
            "standaloneShopTiers",
            c => c.StandaloneShopTiersTable,
            r => r.id,
            r => new(r)
        );

        public static StandaloneShopContentModel? GetStandaloneShop(string? id) =>
            standaloneShops.Get(id, canBeNull: true);

        public static StandaloneShopTierContentModel? GetStandaloneShopTier(string? id) =>
            standaloneShopTiers.Get(id, canBeNull: true);
    }
}
