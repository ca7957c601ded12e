using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Gear;
using Tarnhook.Player;

namespace Tarnhook.Features.Rewards;

/// <summary>The kinds of things that a reward can bring.</summary>
public enum ClaimableRewardItemType
{
    Booster = 0,
    ExtendedGear = 1,
    Lure = 2,
    RandomLure = 3,
    Resource = 4,
    Rod = 5,
    VanityItem = 6,
    TimedBooster = 7,
    Buff = 8,
    GoldPass = 9,
    SkillToken = 10,
    Draft = 11,
    DuelHook = 12,
    Coupon = 13,
    MagicItem = 14,
    BossPass = 15,
    LicenceVoucher = 16,
    BattlePassEnergy = 17,
    SuperchargeVoucher = 18,
    ProBait = 19,
    ArenaBait = 20,
}

/// <summary>So much of one thing that a reward brings. Icon, name and kind come from its pack element.</summary>
public abstract class ClaimableRewardItemModel(
    ClaimableRewardItemType type,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false,
    bool isExtraItemFromCoupon = false
) : UpdatableModel
{
    public ClaimableRewardItemType Type => type;
    public int Amount { get; private set; } = amount;
    public PackElementContentModel? PackElement => packElement;

    /// <summary>What the design gives no picture shows that of its kind.</summary>
    public AssetBundleEntryModel? LargeIcon
    {
        get => field is { IsValid: true } ? field : Kind?.IconEntry ?? field;
        protected init;
    } = packElement?.LargeIcon;

    /// <summary>The key of its name, or of what its kind is called.</summary>
    public string? TranslationId
    {
        get => string.IsNullOrEmpty(field) ? Kind?.Title ?? field : field;
        protected init;
    } = packElement?.TranslationId;
    public bool IsVipItem => isVipItem;
    public bool IsExtraItemFromCoupon => isExtraItemFromCoupon;
    public bool IsSubscriptionItem { get; set; }

    /// <summary>A choice of several things: which one, is told with the claim.</summary>
    public int DraftId { get; protected init; }
    public List<ClaimableRewardItemModel> DraftItems { get; protected init; } = [];

    /// <summary>What comes with the draft item at the same place for the best customers.</summary>
    public List<ClaimableRewardItemModel> VipItems { get; protected init; } = [];

    public virtual bool IsSC => false;
    public virtual bool IsHC => false;
    public virtual bool IsEC => false;
    public virtual bool IsBuff => false;
    public virtual LureModel? Lure => null;
    public virtual BoosterContentModel? Booster => null;
    public virtual RodModel? Rod => null;
    public virtual SkillTokenModel? SkillToken => null;
    public virtual CouponContentModel? CouponItem => null;
    public virtual MagicItemContentModel? MagicItem => null;
    public virtual LicenceVoucherContentModel? LicenceVoucher => null;
    public virtual FeatureItemContentModel? Feature => null;
    public virtual bool IsPremiumExtendedGear => false;
    public virtual bool IsExtraItem => false;

    /// <summary>It catches a fish that counts in the championship that is on.</summary>
    public bool IsInChampionship { get; set; }

    public bool IsPremiumRod => Is(PackElementType.GEAR, PackElementType.PREMIUM_GEAR);
    public bool IsLure => Is(PackElementType.LURE);
    public bool IsRod => Is(PackElementType.ROD);
    public bool IsBadge => Is(PackElementType.VANITY_BADGE);
    public bool IsVanityItem => packElement is { Type: var kind } && kind.IsVanity();
    public bool IsDuelHook => Is(PackElementType.DUEL_HOOK);
    public bool IsSkillToken => Is(PackElementType.SKILL_TOKEN);
    public bool IsFeatureItem => Is(PackElementType.FEATURE_PE);
    public bool IsLicenceVoucher => Is(PackElementType.LICENCE_VOUCHER);
    public bool IsSuperchargeVoucher => Is(PackElementType.SUPERCHARGE_VOUCHER);
    public bool HasTooltip =>
        Is(PackElementType.BUFF, PackElementType.RESOURCE) || IsPremiumRod || IsVanityItem || IsLure || IsDuelHook;

    public void UpdateAmount(int newAmount)
    {
        Amount = newAmount;
        NotifyChanged();
    }

    /// <summary>The same once more, with nothing chosen.</summary>
    public abstract ClaimableRewardItemModel Clone();

    RewardKind? Kind => LiveContent.GetRewardKind(packElement?.Type);

    bool Is(params ReadOnlySpan<PackElementType> kinds) => packElement is not null && kinds.Contains(packElement.Type);
}

/// <summary>An item with the thing that it stands for.</summary>
public abstract class ClaimableRewardItemModel<T>(
    T item,
    ClaimableRewardItemType type,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false,
    bool isExtraItemFromCoupon = false
) : ClaimableRewardItemModel(type, amount, packElement, isVipItem, isExtraItemFromCoupon)
{
    public T Item => item;
}
