using Tarnhook.Content;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Gear;

namespace Tarnhook.Features.Rewards;

/// <summary>Packs that take their time to open.</summary>
public sealed class ClaimableRewardTimedBoosterContentModel(
    TimedBoosterContentModel booster,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false
)
    : ClaimableRewardItemModel<TimedBoosterContentModel>(
        booster,
        ClaimableRewardItemType.TimedBooster,
        amount,
        packElement,
        isVipItem
    )
{
    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardTimedBoosterContentModel(Item, Amount, PackElement, IsVipItem);
}

/// <summary>The second row of a pass. Nobody needs two.</summary>
public sealed class ClaimableRewardGoldPassContentModel : ClaimableRewardItemModel<BattlePassContentModel>
{
    public ClaimableRewardGoldPassContentModel(
        BattlePassContentModel pass,
        PackElementContentModel? packElement,
        bool isVipItem = false
    )
        : base(pass, ClaimableRewardItemType.GoldPass, 1, packElement, isVipItem) =>
        TranslationId = pass.TitlePhraselId;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardGoldPassContentModel(Item, PackElement, IsVipItem);
}

/// <summary>Points towards the next step of a pass.</summary>
public sealed class ClaimableRewardBattlePassEnergyItemModel : ClaimableRewardItemModel<BattlePassContentModel>
{
    public ClaimableRewardBattlePassEnergyItemModel(
        BattlePassContentModel pass,
        int amount,
        PackElementContentModel? packElement
    )
        : base(pass, ClaimableRewardItemType.BattlePassEnergy, amount, packElement) =>
        TranslationId = pass.TitlePhraselId;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardBattlePassEnergyItemModel(Item, Amount, PackElement);
}

/// <summary>Tokens for the skills of one fishery.</summary>
public sealed class ClaimableRewardSkillTokenItemModel(
    SkillTokenModel token,
    int amount,
    PackElementContentModel? packElement,
    bool isExtraItem = false
) : ClaimableRewardItemModel<SkillTokenModel>(token, ClaimableRewardItemType.SkillToken, amount, packElement)
{
    public override SkillTokenModel SkillToken => Item;

    /// <summary>A skill has brought it on top.</summary>
    public override bool IsExtraItem => isExtraItem;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardSkillTokenItemModel(Item, Amount, PackElement, isExtraItem);
}

/// <summary>Coupons.</summary>
public sealed class ClaimableRewardCouponItemModel(
    CouponContentModel coupon,
    int amount,
    PackElementContentModel? packElement
) : ClaimableRewardItemModel<CouponContentModel>(coupon, ClaimableRewardItemType.Coupon, amount, packElement)
{
    public override CouponContentModel CouponItem => Item;

    public override ClaimableRewardItemModel Clone() => new ClaimableRewardCouponItemModel(Item, Amount, PackElement);
}

/// <summary>Makes a lure better that the player chooses while he claims it.</summary>
public sealed class ClaimableRewardMagicItemModel : ClaimableRewardItemModel<MagicItemContentModel>
{
    readonly int given;

    public ClaimableRewardMagicItemModel(MagicItemContentModel item, int amount, PackElementContentModel? packElement)
        : base(
            item,
            ClaimableRewardItemType.MagicItem,
            // A magic lure counts by the cards that it brings.
            item.ItemType == MagicItemType.MAGIC_LURE
                ? amount * item.LureUpgradeAmount
                : amount,
            packElement
        ) => given = amount;

    public override MagicItemContentModel MagicItem => Item;

    /// <summary>The lure that the player has picked; told with the claim.</summary>
    public string? ChosenLureId { get; set; }

    /// <summary>He takes the other thing instead.</summary>
    public bool IsGrantRecompensation { get; set; }

    public override ClaimableRewardItemModel Clone()
    {
        var clone = new ClaimableRewardMagicItemModel(Item, given, PackElement);
        clone.UpdateAmount(Amount);
        return clone;
    }
}

/// <summary>Adds rewards to the milestones of a boss hunt.</summary>
public sealed class ClaimableRewardBossPassItemModel : ClaimableRewardItemModel<BossHuntBossPassContentModel>
{
    public ClaimableRewardBossPassItemModel(
        BossHuntBossPassContentModel pass,
        int amount,
        PackElementContentModel? packElement
    )
        : base(pass, ClaimableRewardItemType.BossPass, amount, packElement) => TranslationId = pass.TitleId;

    public override ClaimableRewardItemModel Clone() => new ClaimableRewardBossPassItemModel(Item, Amount, PackElement);
}

/// <summary>Vouchers for a perk of the fishing licence.</summary>
public sealed class ClaimableRewardLicenceVoucherItemModel : ClaimableRewardItemModel<LicenceVoucherContentModel>
{
    public ClaimableRewardLicenceVoucherItemModel(
        LicenceVoucherContentModel voucher,
        int amount,
        PackElementContentModel? packElement
    )
        : base(voucher, ClaimableRewardItemType.LicenceVoucher, amount, packElement)
    {
        TranslationId = LicenceVoucherPackElementContentModel.TRANSLATION_ID;
        LargeIcon = voucher.Icon;
    }

    public override LicenceVoucherContentModel LicenceVoucher => Item;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardLicenceVoucherItemModel(Item, Amount, PackElement);
}

/// <summary>Vouchers that make a rod stronger for a while.</summary>
public sealed class ClaimableRewardSuperchargeVoucherItemModel
    : ClaimableRewardItemModel<SuperchargeVoucherContentModel>
{
    public ClaimableRewardSuperchargeVoucherItemModel(
        SuperchargeVoucherContentModel voucher,
        int amount,
        PackElementContentModel? packElement
    )
        : base(voucher, ClaimableRewardItemType.SuperchargeVoucher, amount, packElement)
    {
        TranslationId = voucher.TranslationId;
        LargeIcon = voucher.LargeIcon;
    }

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardSuperchargeVoucherItemModel(Item, Amount, PackElement);
}

/// <summary>Begins something when it is claimed.</summary>
public sealed class ClaimableRewardFeatureItemModel : ClaimableRewardItemModel<FeatureItemContentModel>
{
    /// <remarks>Feature items share the type of licence vouchers; <c>IsFeatureItem</c> tells them apart.</remarks>
    public ClaimableRewardFeatureItemModel(
        FeatureItemContentModel feature,
        int amount,
        PackElementContentModel? packElement
    )
        : base(feature, ClaimableRewardItemType.LicenceVoucher, amount, packElement)
    {
        TranslationId = feature.NamePhraselId;
        LargeIcon = feature.ItemIcon;
    }

    public override FeatureItemContentModel Feature => Item;
    public bool IsValid => Item.IsValid;

    public override ClaimableRewardItemModel Clone() => new ClaimableRewardFeatureItemModel(Item, Amount, PackElement);
}
