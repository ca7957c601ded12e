using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Shop;

namespace Tarnhook.Features.Coupons
{
    public enum CouponActivationStatus
    {
        NotActivated = 0,
        Activated = 1,
    }

    public enum CouponBonusType
    {
        QuantityBonus = 0,
        PriceBonus = 1,
    }

    public enum CouponBonusValueType
    {
        Percentage = 0,
        Value = 1,
    }

    /// <summary>Makes some purchases cheaper, or larger, for a while.</summary>
    public sealed class CouponContentModel(CouponProto proto)
    {
        public string Id => proto.id;
        public string TranslationId => proto.translationId;
        public int BonusValue => proto.bonusValue;
        public CouponBonusValueType BonusValueType => (CouponBonusValueType)proto.bonusValueType;
        public CouponBonusType BonusType => (CouponBonusType)proto.bonusType;

        public AssetBundleEntryModel CouponIconSmall { get; } = AssetBundleEntryModel.Create(proto.iconSmall);
        public AssetBundleEntryModel CouponIconLarge { get; } = AssetBundleEntryModel.Create(proto.iconLarge);

        /// <summary>The part of the ticket with the texts.</summary>
        public AssetBundleEntryModel BackgroundBig { get; } = AssetBundleEntryModel.Create(proto.backgroundBig);

        /// <summary>On goods that it fits.</summary>
        public AssetBundleEntryModel BackgroundSmall { get; } = AssetBundleEntryModel.Create(proto.backgroundSmall);

        /// <summary>What it is good for, on the part of the ticket that is torn off.</summary>
        public AssetBundleEntryModel ItemAsset { get; } = AssetBundleEntryModel.Create(proto.itemAsset);
        public AssetBundleEntryModel ItemAssetBackground { get; } =
            AssetBundleEntryModel.Create(proto.itemAssetBackground);

        public TextParamsContentModel ItemNameTextParams { get; } = new(proto.itemNameTextParams ?? new());
        public TextParamsContentModel BonusValueTextParams { get; } = new(proto.bonusValueTextParams ?? new());
        public TextParamsContentModel BonusInfoTextParams { get; } = new(proto.bonusInfoTextParams ?? new());
        public TextParamsContentModel CouponActivationTimerTextParams { get; } =
            new(proto.couponActivationTimerTextParams ?? new());
        public TextParamsContentModel BonusExpirationTimerTextParams { get; } =
            new(proto.bonusExpirationTimerTextParams ?? new());

        /// <summary>How long it keeps before it is activated.</summary>
        public TimestampModel CouponActivationTimer { get; } = new(proto.couponActivationTimer ?? new());

        /// <summary>How long it works then.</summary>
        public TimestampModel BonusExpirationTimer { get; } =
            new(proto.bonusExpirationTimer ?? proto.couponActivationTimer ?? new());

        public string CouponActivationText => proto.couponActivationText;
        public string CouponTooltipText => proto.couponTooltipText;

        /// <summary>Why it works for one thing at a time; empty when it works for any number.</summary>
        public string CouponTooltipMultiPurchaseDisabledText => proto.couponMultiPurchaseDisabledTooltipText;
        public bool ShowObtainmentPopup => proto.showObtainmentPopup;
        public string ObtainmentPopupTitle => proto.obtainmentPopupTitle;
        public string ObtainmentPopupDescription => proto.obtainmentPopupDescription;
        public string ReminderPopupTitle => proto.reminderPopupTitle;

        public bool HasActivationReminder =>
            proto is { reminderPopupActivationTimer: not null, reminderPopupActivationText.Length: > 0 };
        public string ReminderPopupActivationText => proto.reminderPopupActivationText;
        public TimestampModel ReminderPopupActivationTimer { get; } = new(proto.reminderPopupActivationTimer ?? new());

        public bool HasExpirationReminder =>
            proto is { reminderPopupExpirationTimer: not null, reminderPopupExpirationText.Length: > 0 };
        public string ReminderPopupExpirationText => proto.reminderPopupExpirationText;
        public TimestampModel ReminderPopupExpirationTimer { get; } = new(proto.reminderPopupExpirationTimer ?? new());

        /// <summary>It counts in a shop outside the game.</summary>
        public bool HvnStoreInGameCoupon => proto.hvnStoreInGameCoupon;
        public bool HasShortcut => Shortcut is not null;
        public ShortcutContentModel? Shortcut { get; } = proto.shortcut is { } to ? new(to) : null;
        public ShopItemsMappingContentModel ShopItemsMapping { get; } = new(proto.shopItemsMapping ?? new());

        /// <summary>What remains of a price.</summary>
        public int TakenOff(int price) => BonusType == CouponBonusType.PriceBonus ? proto.TakenOff(price) : price;

        /// <summary>On a ticket: "+50%" of a thing, "−50%" of its price.</summary>
        public string BonusSign => BonusType == CouponBonusType.PriceBonus ? "−" : "+";

        public string GenerateBonusValueText() =>
            BonusValueType == CouponBonusValueType.Percentage
                ? Phrasel.Values.PercentConverter.Convert(BonusValue)
                : $"{BonusValue}";
    }

    /// <summary>Which goods a coupon is for.</summary>
    public sealed class ShopItemsMappingContentModel(ShopItemsMappingProto proto)
    {
        public ShopItemType ShopItemType { get; } = ShopHelper.TypeOf(proto.shopItemType);

        /// <summary>None for all of the kind.</summary>
        public IReadOnlyList<string> ShopItemIds => proto.shopItemIds;

        /// <summary>Heaps of pearls are named by their product in the store, or by their own id.</summary>
        public bool IsMatch(IShopItem? item) =>
            item is not null
            && IsTypeMatch(item.ShopItemType)
            && (
                IsIdMatch(item.Id)
                || (item is InAppPurchaseShopItemModel { InAppPrice.Id: var product } && IsIdMatch(product))
            );

        public bool IsIdMatch(string id) => ShopItemIds.Count == 0 || ShopItemIds.Contains(id);

        public bool IsTypeMatch(ShopItemType type) => ShopItemType == type;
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
            Tap = static (game, reward) =>
            {
                if (reward.CouponItem is not { } coupon)
                    return false;
                game.CouponsManager.Open(coupon);
                return true;
            },
        };

        public static CouponContentModel? GetCoupon(string? id, bool canBeNull = false) => coupons.Get(id, canBeNull);
    }
}
