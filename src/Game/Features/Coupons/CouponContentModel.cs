using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Coupons
{
    /// <summary>Makes some purchases cheaper, or larger, for a while.</summary>
    public sealed class CouponContentModel(CouponProto proto)
    {
        public string Id => proto.id;
        public string TranslationId => proto.translationId;
        public AssetBundleEntryModel CouponIconSmall { get; } = AssetBundleEntryModel.Create(proto.iconSmall);
        public AssetBundleEntryModel CouponIconLarge { get; } = AssetBundleEntryModel.Create(proto.iconLarge);
        public AssetBundleEntryModel BackgroundBig { get; } = AssetBundleEntryModel.Create(proto.backgroundBig);
        public TextParamsContentModel BonusValueTextParams { get; } = new(proto.bonusValueTextParams ?? new());
        public TextParamsContentModel BonusInfoTextParams { get; } = new(proto.bonusInfoTextParams ?? new());
        public int BonusValue => proto.bonusValue;

        public string GenerateBonusValueText() =>
            proto.bonusValueType == CouponProto.BonusValueTypeProto.PERCENTAGE ? $"{BonusValue}%" : $"{BonusValue}";
    }
}

namespace Tarnhook.Content
{
    /// <summary>A coupon, as rewards show it.</summary>
    public sealed class CouponPackElementContentModel(CouponContentModel item)
        : PackElementContentModel(item.Id, item.TranslationId, item.CouponIconSmall, item.CouponIconLarge)
    {
        public override PackElementType Type => PackElementType.COUPON;
        public CouponContentModel Item => item;
    }

    public static partial class LiveContent
    {
        static readonly ContentTable<string, CouponProto, CouponContentModel> coupons = new(
            107,
            "coupons",
            c => c.couponTable,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind couponElements = new(
            PackElementType.COUPON,
            id => GetCoupon(id, canBeNull: true) is { } coupon ? new CouponPackElementContentModel(coupon) : null
        )
        {
            Title = "rewardKind.coupon",
            Icon = "rewards/coupon",
            Read = static (part, from) =>
                from.Items(
                    part.coupons,
                    PackElementType.COUPON,
                    (id, amount, element) =>
                        GetCoupon(id, canBeNull: true) is { } coupon
                            ? new ClaimableRewardCouponItemModel(coupon, amount, element)
                            : null
                ),
        };

        public static CouponContentModel? GetCoupon(string? id, bool canBeNull = false) => coupons.Get(id, canBeNull);
    }
}
