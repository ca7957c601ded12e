using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>A licence voucher that the player has, for a while.</summary>
public sealed class LicenceVoucherModel : IModel
{
    TimerTask? expirationTimerTask;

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
        if (voucher.secondsToExpire <= 0)
            return;
        SecondsToExpire = TimeModel.FromSecondsFromNow(voucher.secondsToExpire);
        if (onExpired is not null)
            expirationTimerTask = TimerTask.CreateAndSchedule(
                () =>
                {
                    DisposeExpirationTask();
                    onExpired(this);
                },
                voucher.secondsToExpire,
                "VoucherExpirationTimer",
                this
            );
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

    /// <summary>None for one that keeps.</summary>
    public TimeModel? SecondsToExpire { get; }
    public TimeModel SecondsToActivation { get; }

    /// <summary>For its fish; none when it is for a whole water.</summary>
    public LureModel? LureModel { get; }
    public LockedReason TemporaryLockedReason { get; set; }
    public bool IsActive => SecondsToActivation.IsFinished;

    /// <summary>Whether the player is told in time at all.</summary>
    public bool NotificationEnabled { get; } = LiveContent.GetAbOption("vouchersNotificationEnabled", false);

    /// <summary>Time to say so.</summary>
    public bool IsExpiring =>
        SecondsToExpire?.TimeToEnd < LiveContent.LicenceVoucherSettings.DurationOfExpireNotification;

    /// <summary>Whoever drops it calls this, or its end is still told.</summary>
    public void DisposeExpirationTask()
    {
        TimerTask.DestroyTask(expirationTimerTask);
        expirationTimerTask = null;
    }
}
