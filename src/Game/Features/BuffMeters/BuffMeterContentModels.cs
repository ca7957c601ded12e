using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BuffMeters
{
    /// <summary>A meter, as designed: what leads to which reward.</summary>
    public sealed class BuffMeterContentModel(BuffMeterProto proto)
    {
        public string Id => proto.id!;
        public IReadOnlyList<BuffMeterThresholdContentModel> Thresholds { get; } =
        [.. proto.thresholds.Select(each => new BuffMeterThresholdContentModel(each))];
        public bool HasCustomScoring => !string.IsNullOrEmpty(proto.buffMeterScoringSettingsId);
        public BuffMeterScoringContentModel? ScoringContent =>
            LiveContent.GetBuffMeterScoringSettings(proto.buffMeterScoringSettingsId);
    }

    /// <summary>How many points so many helpers bring.</summary>
    public sealed class BuffMeterScoringContentModel(BuffMeterScoringSettingsProto proto)
    {
        public IReadOnlyDictionary<int, int> BuffAmountToPoints { get; } =
            proto.pointsForBuffs.ToDictionarySafe(each => each.buffsAmount, each => (int)each.points);
    }

    /// <summary>So many points bring a reward; some things can be bought beside it.</summary>
    public sealed class BuffMeterThresholdContentModel(BuffMeterThresholdProto proto)
    {
        public int RequiredPoints => (int)proto.requiredPoints;
        public AssetBundleEntryModel ThresholdIcon { get; } = AssetBundleEntryModel.Create(proto.thresholdIcon);
        public RewardContentModel? FreeReward { get; } = proto.freeRewards.Count > 0 ? new(proto.freeRewards) : null;
        public bool HasFreeReward => FreeReward is not null;
        public bool HasPaidReward => PaidReward is not null;
        public BuffMeterThresholdOfferContentModel? PaidReward =>
            LiveContent.GetBuffMeterThresholdOffer(proto.thresholdOfferId);
    }

    public enum PriceTypeEnum
    {
        InApp = 0,
        InGame = 1,
    }

    /// <summary>Something that only those can buy who have come so far.</summary>
    public sealed class BuffMeterThresholdOfferContentModel(BuffMeterThresholdOfferProto proto)
    {
        public string Id => proto.id!;
        public string PackId => proto.packId ?? "";
        public string DescriptionPhraselId => proto.descriptionPhraselID ?? "";

        /// <summary>Where it has both prices, that of the game counts.</summary>
        public PriceTypeEnum PriceType => InGamePrice is null ? PriceTypeEnum.InApp : PriceTypeEnum.InGame;
        public InAppPriceModel? InAppPrice { get; } = proto.inAppPrice is { } price ? new(price) : null;
        public PriceContentModel? InGamePrice { get; } = proto.inGamePrice is { } price ? new(price) : null;
        public bool DiscountRibbonVisible => proto.discountLabelVisible;
        public string DiscountRibbonPhrasel => proto.discountTranslationId ?? "";
        public string DiscountRibbonValue => proto.discountValue ?? "";
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, BuffMeterProto, BuffMeterContentModel> buffMeters = new(
            189,
            "buffMeters",
            c => c.BuffMeterTable,
            r => r.id,
            r => new(r)
        );

        static readonly LazyContentTable<
            string,
            BuffMeterThresholdOfferProto,
            BuffMeterThresholdOfferContentModel
        > buffMeterThresholdOffers = new(
            35,
            "buffMeterThresholdOffers",
            c => c.BuffMeterThresholdOfferTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<
            string,
            BuffMeterScoringSettingsProto,
            BuffMeterScoringContentModel
        > buffMeterScoringSettings = new(
            190,
            "buffMeterScoringSettings",
            c => c.buffMeterScoringTable,
            r => r.id,
            r => new(r)
        );

        public static BuffMeterContentModel? GetBuffMeter(string? id) => buffMeters.Get(id, canBeNull: true);

        /// <summary>None for one that is no longer sold: what was won beside it still counts.</summary>
        public static BuffMeterThresholdOfferContentModel? GetBuffMeterThresholdOffer(string? id) =>
            buffMeterThresholdOffers.Get(id, canBeNull: true);

        public static BuffMeterScoringContentModel? GetBuffMeterScoringSettings(string? id) =>
            buffMeterScoringSettings.Get(id, canBeNull: true);
    }
}
