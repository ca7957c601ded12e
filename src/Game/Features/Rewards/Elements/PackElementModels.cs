/*
 * Adapts the different sources of rewards and goods to the one shape that slots read: design data,
 * items granted by the server, timed packs, fixed rewards, and lures or skill tokens for sale. The
 * wrappers keep their source and work out nearly everything from it at each read, while icons are
 * fixed in the constructor. PackElementModelHandler builds the first three and then sets the
 * duplicate flag and the pack parameters. Fixed rewards come from factory methods and need no such
 * step.
 */
using System.Collections.Frozen;
using Tarnhook.Content;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Rules.Progress;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <summary>An element of a reward that the design data describes.</summary>
public sealed class PackAmountElementWrapper : BasePackElementModel
{
    /// <summary>
    /// Types whose slot offers a tooltip. Vanity types need no entry, because HasTooltip lets them
    /// in through IsVanity; any other type left out here gets none.
    /// </summary>
    static readonly FrozenSet<PackElementType> explained =
    [
        PackElementType.RESOURCE,
        PackElementType.GEAR,
        PackElementType.BUFF,
        PackElementType.PREMIUM_GEAR,
        PackElementType.LURE,
        PackElementType.SKILL_TOKEN,
        PackElementType.DUEL_HOOK,
        PackElementType.BOSS_PASS,
        PackElementType.COUPON,
        PackElementType.VIP_POINTS,
        PackElementType.BAIT_PE,
    ];

    /// <summary>
    /// Asked at each read for lures and for the player's level, so the same wrapper can show
    /// another purse sum after a level is gained.
    /// </summary>
    readonly BackpackModel backpack;

    public override MinMaxModel? AmountRange => Pack?.AmountRange;

    /// <summary>
    /// PackElement is set before IconOr, which falls back on the icon of its kind. Without an
    /// element IconModel stays null, unlike in the other wrappers, which get at least an empty
    /// entry.
    /// </summary>
    public PackAmountElementWrapper(PackAmountElementContentModel? pack, BackpackModel backpack)
    {
        Pack = pack;
        this.backpack = backpack;
        PackElement = pack?.Pack;
        if (PackElement is not null)
            IconModel = IconOr(PackElement.PackIcon);
    }

    public PackAmountElementContentModel? Pack { get; }
    public bool IsGold => Pack is { IsGold: true };
    public override string? ItemId => Pack?.PackId;
    public override bool IsEmpty => Pack is null;

    /// <summary>A purse is called after what is in it.</summary>
    public override string? TranslationId =>
        NameOr(
            (IsPurse ? LiveContent.GetResourcePackElement(ResourceType.SOFT_CURRENCY)?.TranslationId : null)
                ?? Pack?.TranslationId
        );

    /// <summary>
    /// ResourceId is null for all but resources, so an element of another type is no purse even if
    /// its id were the same.
    /// </summary>
    bool IsPurse => ResourceId == Purse.Id;
    /// <summary>
    /// The amount of a purse is already turned into coins, so it is shown as money although its own
    /// id is not that of the currency.
    /// </summary>
    public override bool IsSum => base.IsSum || IsPurse;

    /// <summary>None where only what the pack holds is shown.</summary>
    public Func<PackAmountElementContentModel, float>? BonusFor { get; init; }

    /// <summary>A small bonus is part of the sum, as it is when the reward is claimed.</summary>
    public override int Amount
    {
        // The pack's amount is worked out first, then the bonus on top of it. With 3 purses of 100
        // coins the pack holds 300; a share of 0.125 makes 37.5, cut to 37. The slot shows 337 if
        // IsTrifle accepts 37 against 300, and otherwise 300.
        get
        {
            var amount = AmountInPack;
            // Only resources get a bonus. A ResourceId also proves that Pack is not null, which
            // the call relies on. Without BonusFor the share is 0.
            var more = ResourceId is null ? 0 : (int)(amount * (BonusFor?.Invoke(Pack!) ?? 0));
            return ClaimableRewardPartModel.IsTrifle(more, amount) ? amount + more : amount;
        }
    }

    /// <summary>Magic lures count by the cards that they bring, purses by their coins.</summary>
    int AmountInPack =>
        (Pack?.TotalAmount ?? 0)
        * (
            IsPurse ? Purse.CoinsAt(backpack.PlayerLevel)
            : MagicItem is { ItemType: MagicItemType.MAGIC_LURE } magic ? magic.LureUpgradeAmount
            : 1
        );
    public override AbstractBoosterContentModel? Booster => (PackElement as BoosterPackElementContentModel)?.Booster;
    /// <summary>
    /// IsLure is true only with a pack, so Pack can be read here. The lure is the player's own
    /// model from the backpack, not a copy of design data.
    /// </summary>
    public override LureModel? Lure => IsLure ? backpack.TryGetLure(Pack!.PackId) : null;
    /// <summary>
    /// Both gear types count as premium rods; a plain ROD is answered by IsRod instead.
    /// </summary>
    public override bool IsPremiumRod => Pack is { Type: PackElementType.GEAR or PackElementType.PREMIUM_GEAR };
    public override bool IsLure => Pack is { Type: PackElementType.LURE };
    public override bool IsRod => Pack is { Type: PackElementType.ROD };
    public override bool IsBadge => Pack is { Type: PackElementType.VANITY_BADGE };
    public override bool IsVanityItem => Pack is { Type: var type } && type.IsVanity();
    public override bool HasTooltip => Pack is { Type: var type } && (explained.Contains(type) || type.IsVanity());
    /// <summary>
    /// IsSum, IsPurse and the bonus in Amount all hang on this, so widening it to other types would
    /// change how their amounts are reckoned.
    /// </summary>
    public override string? ResourceId => Pack is { Type: PackElementType.RESOURCE } ? Pack.PackId : null;

    public void SetAchieved(bool isAchieved) => IsAchieved = isAchieved;

    /// <summary>
    /// Compares the pack object and not its contents: two packs with equal id and amount are still
    /// different elements.
    /// </summary>
    public override bool PointsToTheSameElement(IPackElementModel? other) =>
        other is PackAmountElementWrapper same && ReferenceEquals(same.Pack, Pack);
}

/// <summary>An item that the server has granted.</summary>
public sealed class ClaimableRewardItemModelWrapper : BasePackElementModel
{
    /// <summary>
    /// PackElement comes before IconOr for the sake of the kind's icon. A null item is allowed and
    /// gives an empty slot.
    /// </summary>
    public ClaimableRewardItemModelWrapper(ClaimableRewardItemModel? item)
    {
        Item = item;
        PackElement = item?.PackElement;
        IconModel = IconOr(item?.LargeIcon);
    }

    public ClaimableRewardItemModel? Item { get; }
    public override string? ItemId => PackElement?.Id;
    public override bool IsEmpty => Item is null;
    public override string? TranslationId => NameOr(Item?.TranslationId);
    public override int Amount => Item?.Amount ?? 0;
    public override AbstractBoosterContentModel? Booster => Item?.Booster;
    public override LureModel? Lure => Item?.Lure;
    /// <summary>
    /// A pack can name a rod of its own, but that is known only once SetBoosterParams has filled
    /// BoosterParams.
    /// </summary>
    public override RodModel? Rod => Item?.Rod ?? BoosterParams?.SpecifiedRodCard;
    public override SkillTokenModel? SkillToken => Item?.SkillToken;
    public override bool IsVip => Item is { IsVipItem: true };
    public override bool IsBonusItemFromCoupon => Item is { IsExtraItemFromCoupon: true };
    public override bool IsExtra => Item is { IsExtraItem: true };
    public override bool IsPremiumRod => Item is { IsPremiumExtendedGear: true };
    public override bool IsLure => Item is { Type: ClaimableRewardItemType.Lure };
    public override bool IsRod => Item is { IsRod: true };
    public override bool IsBadge => Item is { IsBadge: true };
    public override bool IsVanityItem => Item is { Type: ClaimableRewardItemType.VanityItem };
    public override bool IsSubscription => Item is { IsSubscriptionItem: true };
    /// <summary>
    /// The inherited setter still takes a value, but reading gives false whatever was set.
    /// </summary>
    public override bool IsAchieved => false;
    /// <summary>
    /// Lures and premium rods are let in by their own tests, so their types are not in the list
    /// below. A null item fails all three.
    /// </summary>
    public override bool HasTooltip =>
        IsPremiumRod
        || IsLure
        || Item
            is {
                Type: ClaimableRewardItemType.Resource
                    or ClaimableRewardItemType.Buff
                    or ClaimableRewardItemType.SkillToken
                    or ClaimableRewardItemType.DuelHook
                    or ClaimableRewardItemType.Coupon
                    or ClaimableRewardItemType.BossPass
                    or ClaimableRewardItemType.LicenceVoucher
                    or ClaimableRewardItemType.ProBait
            };
    /// <summary>
    /// The id comes from the design element, so a resource item without one has no ResourceId and
    /// its amount is not treated as a sum.
    /// </summary>
    public override string? ResourceId => Item is { Type: ClaimableRewardItemType.Resource } ? PackElement?.Id : null;

    public override bool PointsToTheSameElement(IPackElementModel? other) =>
        other is ClaimableRewardItemModelWrapper same && ReferenceEquals(same.Item, Item);
}

/// <summary>A pack that takes its time to open.</summary>
public sealed class TimedBoosterContentModelWrapper : BasePackElementModel
{
    readonly TimedBoosterContentModel? booster;

    /// <summary>
    /// PackElement and ItemId stay unset. Setup therefore never marks such a pack as a duplicate,
    /// since it asks for ownership only when there is an id.
    /// </summary>
    public TimedBoosterContentModelWrapper(TimedBoosterContentModel? booster)
    {
        this.booster = booster;
        IconModel = IconOr(booster?.LargeIcon);
    }

    public override bool IsEmpty => booster is null;
    public override string? TranslationId => booster?.TranslationId;
    public override int Amount => 1;
    /// <summary>
    /// SetBoosterParams reads this override, which is how a timed pack gets its contents for the
    /// player.
    /// </summary>
    public override AbstractBoosterContentModel? Booster => booster;

    public override bool PointsToTheSameElement(IPackElementModel? other) =>
        other is TimedBoosterContentModelWrapper same && ReferenceEquals(same.booster, booster);
}

/// <summary>A reward that is no item: points, or something that opens for good.</summary>
public sealed class FixedRewardModel : BasePackElementModel
{
    /// <summary>
    /// Private, so that icon and text are paired only in the factory methods below. No pack or lure
    /// is set, so the tooltip falls through to translationId and one key serves as both name and
    /// tooltip.
    /// </summary>
    FixedRewardModel(string icon, string translationId, int amount = 1)
    {
        IconModel = new(LoadEntry.CreateFromResource(icon), null, false);
        TranslationId = translationId;
        Amount = amount;
        HasTooltip = true;
    }

    public static FixedRewardModel PrestigePoints(int amount) =>
        new("icons/trophy", "prestigePointsRewardItem", amount);

    public static FixedRewardModel ClanEventPoints(int amount, string tooltipId) =>
        new("icons/medal", tooltipId, amount);

    // What a fishery gives when its power grows.
    public static FixedRewardModel LicenceSlotUnlock() =>
        new("rewards/licence", "fishery_power_licence_slot_unlock_tooltip");

    public static FixedRewardModel InstantCatchCapIncrease() =>
        new("icons/cast", "fishery_power_instant_catch_cap_increase_tooltip");

    public static FixedRewardModel BoatSkillLevelUnlock() =>
        new("icons/boat", "fishery_power_boat_skill_level_unlock_tooltip");

    /// <summary>
    /// Shares its icon with the unlock above; only the text tells the two apart.
    /// </summary>
    public static FixedRewardModel BoatSkillLevelUpgrade() =>
        new("icons/boat", "fishery_power_boat_skill_level_upgrade_tooltip");
}

/// <summary>Spare cards of a lure that are for sale.</summary>
public sealed class LurePackElementModel(LureModel lure) : BasePackElementModel, ISellable
{
    /// <summary>
    /// Name and icon are not filled in here, and Amount is not taken from the lure: a slot reads
    /// the lure itself, and a sale goes by SellableAmount.
    /// </summary>
    public override LureModel Lure => lure;
    public override bool IsLure => true;
    public string Id => lure.Id;
    public bool IsSellable => lure.IsSellable;
    public SinglePriceContentModel? SellPrice => lure.SellPrice;
    /// <summary>
    /// Only the spare cards, whereas skill tokens below can be sold down to the last one.
    /// </summary>
    public int SellableAmount => lure.RedundantLuresAmount;
}

/// <summary>Skill tokens that are for sale.</summary>
public sealed class SkillTokenPackElementModel : BasePackElementModel, ISellable
{
    readonly SkillTokenModel token;

    public SkillTokenPackElementModel(SkillTokenModel token)
    {
        this.token = token;
        IconModel = IconOr(token.Icon);
    }

    /// <summary>
    /// The token's tooltip key doubles as its name, and TooltipId ends at the same key because a
    /// token is neither lure nor rod.
    /// </summary>
    public override string TranslationId => token.TooltipId;
    public override int Amount => token.Amount;
    public override SkillTokenModel SkillToken => token;
    public string Id => token.Id;
    public bool IsSellable => token.IsSellable;
    public SinglePriceContentModel? SellPrice => token.SellPrice;
    public int SellableAmount => token.Amount;
}
