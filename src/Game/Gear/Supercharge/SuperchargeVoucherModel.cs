using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>A voucher that the player has to charge a rod with. Most of them keep for ever.</summary>
public sealed class SuperchargeVoucherModel : VoucherModel
{
    /// <param name="onExpired">Hears once that it is over.</param>
    public SuperchargeVoucherModel(
        SuperchargeVoucherContentModel content,
        SuperchargeVoucher voucher,
        Action<SuperchargeVoucherModel>? onExpired = null
    )
    {
        ContentModel = content;
        SecondsToActive = TimeModel.FromSecondsFromNow(voucher.secondsToActivation);
        ExpireIn(
            voucher.secondsToExpire,
            "SuperchargeVoucherModelTimer",
            onExpired is null ? null : () => onExpired(this)
        );
    }

    /// <summary>Why it cannot be used on the rod that the player has before him.</summary>
    public enum LockedReason
    {
        None = 0,
        FisheryNotReleased = 1,
        DifferentFishery = 2,
        FisheryIsNotUnlocked = 3,
        VoucherIsNotActive = 4,
        OtherRodLevel = 5,
        DifferentRarity = 6,
    }

    public string Id => ContentModel.Id;
    public SuperchargeVoucherContentModel ContentModel { get; }
    public TimeModel SecondsToActive { get; }
    public LockedReason TemporaryLockedReason { get; set; }
    public bool IsActive => SecondsToActive.IsFinished;

    /// <summary>Time to say so.</summary>
    public bool IsExpiring =>
        SecondsToExpire?.TimeToEnd < LiveContent.SuperchargeVoucherSettings.DurationOfExpireNotification;

    /// <summary>What stands against it, in words.</summary>
    public string ReasonText =>
        TemporaryLockedReason switch
        {
            LockedReason.FisheryNotReleased => Phrasel.GetPhrasel("perk_voucher_not_released_fishery"),
            LockedReason.DifferentFishery or LockedReason.FisheryIsNotUnlocked => Phrasel
                .GetPhrasel("supercharge_voucher_not_applicable_fishery")
                .Replace("{value}", Phrasel.GetPhrasel(ContentModel.Fishery?.NoNumberTranslationId ?? "")),
            LockedReason.VoucherIsNotActive => Phrasel.GetPhrasel("voucher_perk_tooltip_activationTime"),
            LockedReason.OtherRodLevel => Phrasel.GetPhrasel(
                "voucher_supercharge_low_rod_level",
                ContentModel.RequiredRodLevel
            ),
            LockedReason.DifferentRarity => Phrasel
                .GetPhrasel("voucher_supercharge_rarity_not_match")
                .Replace("{value}", Phrasel.GetPhrasel("rarity." + ContentModel.Rarity)),
            _ => "",
        };
}

/// <summary>How strong a charge is, and how long it lasts, in words.</summary>
static class SuperchargeVoucherUtils
{
    /// <summary>In the words of the design, if it has any for this charge and wants them.</summary>
    static string? OwnText(RodSuperchargeVariantContentModel? charge) =>
        charge is { DreamFishingChanceTextID: { Length: > 0 } own }
        && LiveContent.RodSuperchargeSettings.UseDreamFishingChanceTextID
            ? Phrasel.GetPhrasel(own)
            : null;

    public static string ChanceText(RodSuperchargeVariantContentModel? charge) =>
        OwnText(charge) ?? ChanceText(charge?.DreamFishingChanceBonus ?? 0);

    static string ChanceText(float share) =>
        Phrasel.GetPhrasel("rods_dream_fishing_percentage_value", $"{share * 100:0.#}");

    /// <summary>Where it stands beside that it's about dream fish.</summary>
    public static string ShareText(RodSuperchargeVariantContentModel? charge) =>
        OwnText(charge) ?? Phrasel.Values.Share(charge?.DreamFishingChanceBonus ?? 0);

    extension(SuperchargedRodModel charge)
    {
        public string ChanceText => OwnText(charge.Variant) ?? ChanceText(charge.DreamFishingChanceBonus);
        public string ShareText => OwnText(charge.Variant) ?? Phrasel.Values.Share(charge.DreamFishingChanceBonus);
    }

    public static string DurationText(RodSuperchargeVariantContentModel? charge) =>
        Timer.RemainingTimeToStringShorten(charge?.SuperchargeTime ?? 0);
}
