/*
 * Defines what a slot can ask of anything won or bought, and the shared answers behind it. The
 * base class keeps plain settable values, and a model for one source overrides those it can work
 * out itself. Typed items, badge, tooltip, fallback name and fallback icon are derived from these
 * values. What depends on the player, the duplicate flag and BoosterParams, is pushed in after the
 * model is built, as PackElementModelHandler.Setup does.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <summary>The badge on a slot.</summary>
public enum PackElementState
{
    None = 0,
    FromSkill = 1,
    FromVip = 2,
    Duplicate = 3,
    FromCoupon = 4,
    Draft = 5,
    FromSubscription = 6,
}

/// <summary>One thing that can be won or bought, as every slot shows it.</summary>
public interface IPackElementModel : IModel
{
    string? ItemId { get; }
    bool IsEmpty { get; }

    /// <summary>The key of its name.</summary>
    string? TranslationId { get; }
    int Amount { get; }

    /// <summary>The amount is money: a sum, and no number of things.</summary>
    bool IsSum => false;

    /// <summary>Where chance decides how many it will be.</summary>
    MinMaxModel? AmountRange => null;
    IconModel? IconModel { get; }
    bool HasTooltip { get; }
    string? TooltipId { get; }
    AbstractBoosterContentModel? Booster { get; }

    /// <summary>What the pack holds for this player.</summary>
    BoosterParamsContentModel? BoosterParams { get; }
    LureModel? Lure { get; }
    RodModel? Rod { get; }
    CouponContentModel? CouponItem { get; }
    MagicItemContentModel? MagicItem { get; }
    LicenceVoucherContentModel? LicenceVoucherItem { get; }
    SuperchargeVoucherContentModel? SuperchargeVoucherItem { get; }
    FeatureItemContentModel? FeatureItem { get; }
    SkillTokenModel? SkillToken { get; }
    PackElementState Status { get; }
    bool IsVip { get; }
    bool IsBonusItemFromCoupon { get; }
    bool IsExtra { get; }

    /// <summary>The player has it already.</summary>
    bool IsDuplicate { get; }

    /// <summary>What it is given for has been reached.</summary>
    bool IsAchieved { get; }
    bool IsClanReward { get; }
    PackElementContentModel? PackElement { get; }
    bool IsPremiumRod { get; }
    bool IsLure { get; }
    bool IsRod { get; }
    bool IsVanityItem { get; }
    bool IsBadge { get; }

    /// <summary>For a resource.</summary>
    string? ResourceId { get; }
    void SetDuplicate(bool isDuplicate);
    void SetClanReward(bool isClanReward);
    /// <summary>
    /// Needs Booster to be there first, since the parameters are taken from it. A change of league,
    /// fishery or level shows only after another call.
    /// </summary>
    void SetBoosterParams(string? leagueId, string? fisheryId, int level);
    bool PointsToTheSameElement(IPackElementModel? other);
}

/// <summary>What every slot model has; a source overrides what it knows.</summary>
public abstract class BasePackElementModel : IPackElementModel
{
    /// <summary>
    /// The key that NameOr treats as no name at all.
    /// </summary>
    const string UnnamedLure = "lure.default";

    public virtual string? ItemId { get; set; }
    public virtual bool IsEmpty { get; set; }
    public virtual string? TranslationId { get; set; }
    public virtual int Amount { get; set; }
    /// <summary>
    /// Rests on ResourceId, which is null here, so a model has to override that one for its amount
    /// to count as money.
    /// </summary>
    public virtual bool IsSum => ResourceId == ResourceType.SOFT_CURRENCY.Id;
    public virtual MinMaxModel? AmountRange => null;
    public virtual IconModel? IconModel { get; set; }
    public virtual bool HasTooltip { get; set; }
    public virtual AbstractBoosterContentModel? Booster { get; set; }
    /// <summary>
    /// Null until SetBoosterParams has run on a model with a pack; before that the draft badge
    /// cannot appear.
    /// </summary>
    public BoosterParamsContentModel? BoosterParams { get; set; }
    public virtual LureModel? Lure { get; set; }
    public virtual RodModel? Rod { get; set; }
    /// <summary>
    /// This and the typed items after it are casts of PackElement: null when there is none or when
    /// it is of another kind.
    /// </summary>
    public CouponContentModel? CouponItem => (PackElement as CouponPackElementContentModel)?.Item;
    public MagicItemContentModel? MagicItem => (PackElement as MagicItemPackElementContentModel)?.Item;
    public LicenceVoucherContentModel? LicenceVoucherItem =>
        (PackElement as LicenceVoucherPackElementContentModel)?.LicenceVoucher;
    public SuperchargeVoucherContentModel? SuperchargeVoucherItem =>
        (PackElement as SuperchargeVoucherPackElementContentModel)?.SuperchargeVoucher;
    public FeatureItemContentModel? FeatureItem => (PackElement as FeaturePackElementContentModel)?.FeatureItem;
    public virtual SkillTokenModel? SkillToken => null;
    public virtual bool IsVip { get; set; }
    public virtual bool IsBonusItemFromCoupon { get; set; }
    public virtual bool IsExtra { get; set; }
    public virtual bool IsDuplicate { get; set; }
    public virtual bool IsAchieved { get; set; }
    public bool IsClanReward { get; set; }
    public virtual PackElementContentModel? PackElement { get; set; }
    public virtual bool IsPremiumRod { get; set; }
    public virtual bool IsLure { get; set; }
    public virtual bool IsRod { get; set; }
    public virtual bool IsVanityItem { get; set; }
    public virtual bool IsBadge { get; set; }
    public virtual bool IsSubscription { get; set; }
    public virtual string? ResourceId => null;
    public PackElementState Status => GetStatus();
    /// <summary>
    /// The first match wins. The test for a covered lure has to stay above the one for IsLure, or
    /// the tooltip would give its name away. A lure slot whose Lure is null has no tooltip key,
    /// even when TranslationId is set.
    /// </summary>
    public string? TooltipId =>
        IsPremiumRod ? "premiumExtendedGearTooltipText"
        : Lure is { IsUncovered: false } ? "card.secret"
        : IsLure ? Lure?.Content.RawNameText
        : TranslationId;

    public virtual void SetDuplicate(bool isDuplicate) => IsDuplicate = isDuplicate;

    public void SetClanReward(bool isClanReward) => IsClanReward = isClanReward;

    /// <summary>
    /// Without a pack this sets BoosterParams to null, and so clears what an earlier call has left.
    /// </summary>
    public void SetBoosterParams(string? leagueId, string? fisheryId, int level) =>
        BoosterParams = Booster?.GetParams(leagueId, fisheryId, level);

    /// <summary>
    /// Here not even the model itself matches; a model that is to be found again overrides this
    /// with a comparison of its source.
    /// </summary>
    public virtual bool PointsToTheSameElement(IPackElementModel? other) => false;

    /// <summary>
    /// A slot shows one badge, so the order is the rank: an extra item that is also a duplicate
    /// shows FromSkill, and a duplicate pack with a draft shows Duplicate. DraftAmount has to be 2
    /// or more, as a draft of 1 leaves nothing to choose.
    /// </summary>
    protected virtual PackElementState GetStatus() =>
        IsExtra ? PackElementState.FromSkill
        : IsVip ? PackElementState.FromVip
        : IsDuplicate ? PackElementState.Duplicate
        : IsBonusItemFromCoupon ? PackElementState.FromCoupon
        : BoosterParams is { DraftAmount: > 1 } ? PackElementState.Draft
        : IsSubscription ? PackElementState.FromSubscription
        : PackElementState.None;

    /// <summary>A lure without a name of its own is called after its fish, other things after their kind.</summary>
    protected string? NameOr(string? key) =>
        key == UnnamedLure ? Lure?.Content.RawNameText ?? key
        : string.IsNullOrEmpty(key) ? Kind?.Title ?? key
        : key;

    /// <summary>The picture of a thing, or that of its kind.</summary>
    protected IconModel IconOr(AssetBundleEntryModel? icon) =>
        new(
            (icon is { IsValid: true } ? icon : Kind?.IconEntry)?.ToDefaultEntry() ?? LoadEntry.EmptyLoadEntry,
            null,
            false
        );

    /// <summary>
    /// Looked up at each read from the type of PackElement. A constructor therefore sets
    /// PackElement before it calls IconOr; otherwise the lookup gets a null type.
    /// </summary>
    RewardKind? Kind => LiveContent.GetRewardKind(PackElement?.Type);
}
