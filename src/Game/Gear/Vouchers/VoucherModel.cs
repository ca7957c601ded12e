using Tarnhook.Content;

namespace Tarnhook.Gear;

/// <summary>A voucher that the player has, for a while or for ever.</summary>
public abstract class VoucherModel : IModel
{
    TimerTask? expiration;

    /// <summary>None for one that keeps.</summary>
    public TimeModel? SecondsToExpire { get; private set; }

    /// <summary>Whether the player is told in time at all.</summary>
    public bool NotificationEnabled { get; } = LiveContent.GetAbOption("vouchersNotificationEnabled", false);

    /// <param name="seconds">0 for one that keeps.</param>
    /// <param name="onExpired">Hears once that it is over.</param>
    protected void ExpireIn(int seconds, string timer, Action? onExpired)
    {
        if (seconds <= 0)
            return;
        SecondsToExpire = TimeModel.FromSecondsFromNow(seconds);
        if (onExpired is not null)
            expiration = TimerTask.CreateAndSchedule(
                () =>
                {
                    DisposeExpirationTask();
                    onExpired();
                },
                seconds,
                timer,
                this
            );
    }

    /// <summary>Whoever drops it calls this, or its end is still told.</summary>
    public void DisposeExpirationTask()
    {
        TimerTask.DestroyTask(expiration);
        expiration = null;
    }
}
