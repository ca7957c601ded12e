using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>A licence voucher that the player has, for a while.</summary>
public sealed class LicenceVoucherModel : VoucherModel
{
    /// <param name="lures">Of the player.</param>
    /// <param name="onExpired">Hears once that it is over.</param>
    public LicenceVoucherModel(
        LicenceVoucherContentModel content,
        LicenceVoucher voucher,
        IEnumerable<LureModel> lures,
        Action<LicenceVoucherModel>? onExpired = null
    )
    {
        ContentModel = content;
        SecondsToActivation = TimeModel.FromSecondsFromNow(voucher.secondsToActivation);
        LureModel = ContentModel.Fish is { } fish ? lures.FirstOrDefault(lure => lure.Fish?.Id == fish.Id) : null;
        ExpireIn(voucher.secondsToExpire, "VoucherExpirationTimer", onExpired is null ? null : () => onExpired(this));
    }

    /// <summary>Why it cannot be used for what the player has before him.</summary>
    public enum LockedReason
    {
        None = 0,
        Fishery = 1,
        Fish = 2,
        Rarity = 3,
        VoucherIsNotActive = 4,
    }

    public string Id => ContentModel.Id;
    public LicenceVoucherContentModel ContentModel { get; }
    public TimeModel SecondsToActivation { get; }

    /// <summary>For its fish; none when it is for a whole water.</summary>
    public LureModel? LureModel { get; }
    public LockedReason TemporaryLockedReason { get; set; }
    public bool IsActive => SecondsToActivation.IsFinished;

    /// <summary>Time to say so.</summary>
    public bool IsExpiring =>
        SecondsToExpire?.TimeToEnd < LiveContent.LicenceVoucherSettings.DurationOfExpireNotification;
}
