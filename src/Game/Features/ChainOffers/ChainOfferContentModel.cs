using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.ChainOffers
{
    /// <summary>Which window shows a chain.</summary>
    public enum ChainOfferVersionType
    {
        Old = 1,
        New = 2,
        Carousel = 3,
        Movable = 4,
        Sequence = 5,
    }

    /// <summary>Bundles that are bought one after another, each making room for the next.</summary>
    public sealed class ChainOfferContentModel
    {
        public ChainOfferContentModel(ChainOfferProto proto)
        {
            (Id, Duration, Priority, ShopPriority) = (proto.id, proto.duration, proto.priority, proto.shopPriority);
            (Enabled, DiscountLabel, ShopCategoryId) = (proto.enabled, proto.discountLabel, proto.shopCategoryId);
            Offers = proto.offers.ConvertAll(each => new LinkedOfferContentModel(this, each));
            Style = new(proto.style ?? new());
            ValueMultiplier = new(proto.valueMultiplier, proto.valuePercent);
            Version = GetVersionType((int)proto.versionType);
            ProgressPointsRewards = proto.progressPointsRewards.ConvertAll(
                each => new ChainOfferProgressPointsRewardModel(each)
            );
        }

        public string Id { get; }
        public int Duration { get; }

        /// <summary>In the order in which they are bought.</summary>
        public List<LinkedOfferContentModel> Offers { get; }
        public ChainOfferStyleContentModel Style { get; }
        public int Priority { get; }
        public int ShopPriority { get; }
        public bool Enabled { get; }
        public string DiscountLabel { get; }
        public OfferValueMultiplier ValueMultiplier { get; }
        public string? ShopCategoryId { get; }
        public ChainOfferVersionType Version { get; }
        public List<ChainOfferProgressPointsRewardModel> ProgressPointsRewards { get; }

        public LinkedOfferContentModel? GetOffer(string? id) => Offers.Find(each => each.Id == id);

        /// <summary>Whatever is none of them is the oldest.</summary>
        public static ChainOfferVersionType GetVersionType(int version) =>
            Enum.IsDefined((ChainOfferVersionType)version) ? (ChainOfferVersionType)version : ChainOfferVersionType.Old;
    }

    /// <summary>The looks of a chain.</summary>
    public sealed class ChainOfferStyleContentModel(ChainOfferStyleProto proto)
    {
        readonly TextWithParameters title = DynamicTextBuilder.CreateFromTranslationProto(
            proto.parametrizedTitleTranslation,
            proto.titleTranslationId
        );

        public bool ShowResult => proto.showResult;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
        public AssetBundleEntryModel Background { get; } = AssetBundleEntryModel.Create(proto.background);
        public AssetBundleEntryModel ShopItem { get; } = AssetBundleEntryModel.Create(proto.shopItem);

        /// <summary>When all of it is bought.</summary>
        public AssetBundleEntryModel ResultIcon { get; } = AssetBundleEntryModel.Create(proto.resultIcon);
        public AssetBundleEntryModel EventBackground { get; } = AssetBundleEntryModel.Create(proto.eventBackground);
        public string DescriptionTranslationId => proto.descriptionTranslationId;
        public string LockedTooltipTranslationId => proto.lockedTooltipTranslationId;
        public string BuyButtonLockedTooltipTranslationId => proto.buyButtonLockedTooltipTranslationId;
        public string DiscountTranslationId => proto.discountTranslationId;
        public bool DiscountLabelVisible => proto.discountLabelVisible;
        public string Title => GetTitle();

        public string GetTitle() => title.Text;
    }

    /// <summary>One link of a chain; what it doesn't say itself its chain says.</summary>
    public sealed class LinkedOfferContentModel(ChainOfferContentModel context, LinkedOfferProto proto)
    {
        /// <summary>How much of a link can be seen before its turn.</summary>
        public enum HiddenState
        {
            Visible = 1,
            ContentHidden = 2,
            FullyHidden = 3,
        }

        public enum BackgroundColorState
        {
            Golden = 1,
            Blue = 2,
        }

        public ChainOfferContentModel Context => context;
        public string Id => proto.id;
        public string ShopBundleId => proto.shopBundleId;
        public HiddenState ContentVisibility { get; } =
            proto.contentVisibilitySpecified ? (HiddenState)proto.contentVisibility : HiddenState.Visible;
        public string LockedTooltipTranslationId =>
            proto.lockedTooltipTranslationIdSpecified
                ? proto.lockedTooltipTranslationId
                : context.Style.LockedTooltipTranslationId;
        public string BuyButtonLockedTooltipTranslationId =>
            proto.buyButtonLockedTooltipTranslationIdSpecified
                ? proto.buyButtonLockedTooltipTranslationId
                : context.Style.BuyButtonLockedTooltipTranslationId;
        public string DiscountTranslationId =>
            proto.discountTranslationIdSpecified ? proto.discountTranslationId : context.Style.DiscountTranslationId;
        public bool DiscountLabelVisible =>
            proto.discountLabelVisibleSpecified ? proto.discountLabelVisible : context.Style.DiscountLabelVisible;
        public bool FeaturedOffer => proto.featuredOffer;
        public bool OverrideFirstPackElementIcon => proto.overrideFirstPackElementIcon;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
        public AssetBundleEntryModel? BackgroundIcon { get; } =
            proto.backgroundIcon is { } icon ? AssetBundleEntryModel.Create(icon) : null;
        public BackgroundColorState BackgroundColor { get; } =
            proto.backgroundColorSpecified ? (BackgroundColorState)proto.backgroundColor : BackgroundColorState.Blue;

        /// <summary>What it adds to the bar of the chain.</summary>
        public int ProgressBarPoints => proto.progressPoints;
    }

    /// <summary>A reward for points, which come with the links.</summary>
    public sealed class ChainOfferProgressPointsRewardModel(ChainOfferProgressPointsRewardProto proto) : UpdatableModel
    {
        public string Id => proto.id;
        public string RewardId => proto.rewardId;

        /// <summary>Counted from the beginning of the chain.</summary>
        public int RequiredPoints => proto.requiredPoints;
        public RewardContentModel? Reward => LiveContent.GetReward(RewardId);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, ChainOfferProto, ChainOfferContentModel> chainOffers = new(
            115,
            "chainOffers",
            c => c.ChainOfferTable,
            r => r.id,
            r => new(r)
        );

        public static ChainOfferContentModel? GetChainOffer(string? id) => chainOffers.Get(id, canBeNull: true);
    }
}
