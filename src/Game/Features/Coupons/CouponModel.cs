using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using PopupStatus = Tarnhook.Protocol.Coupon.PopupStatus;

namespace Tarnhook.Features.Coupons;

/// <summary>A coupon of the player, or one that he is only shown.</summary>
public sealed class CouponModel : UpdatableModel, IAmountNotification
{
    TimeModel? timeToExpire;
    TimerTask? timeToExpireTimer;
    TimerTask? reminderTimer;
    bool activationReminderPopupTimerHit;
    bool expirationReminderPopupTimerHit;

    /// <summary>For a look at what he does not have.</summary>
    public CouponModel(CouponContentModel content) => (ContentModel, IsMockForPreview) = (content, true);

    public CouponModel(CouponContentModel content, Coupon coupon)
    {
        (ContentModel, InstanceId) = (content, coupon.instanceId);
        Update(coupon);
    }

    public CouponContentModel ContentModel { get; }
    public ulong InstanceId { get; }
    public bool IsMockForPreview { get; }
    public bool Seen { get; private set; }
    public CouponActivationStatus ActivationStatus { get; private set; }
    public PopupStatus ObtainmentPopupStatus { get; private set; }

    /// <summary>Of both reminders: each state of a coupon has only one.</summary>
    public PopupStatus ReminderPopupStatus { get; private set; }

    public OrderedDelegate<CouponModel> OnCouponExpired { get; } = new();
    public OrderedDelegate<CouponModel> OnCouponActivated { get; } = new();
    public OrderedDelegate<CouponModel> OnCouponObtainmentPopupSeen { get; } = new();
    public OrderedDelegate<CouponModel> OnCouponReminderPopupSeen { get; } = new();

    public bool IsActive => ActivationStatus == CouponActivationStatus.Activated;

    public bool ShowObtainmentPopup =>
        ContentModel.ShowObtainmentPopup && ObtainmentPopupStatus == PopupStatus.NOT_SEEN && !IsActive;
    public bool ShowActivationReminderPopup =>
        ContentModel.HasActivationReminder
        && activationReminderPopupTimerHit
        && !IsActive
        && ReminderPopupStatus == PopupStatus.NOT_SEEN;
    public bool ShowExpirationReminderPopup =>
        ContentModel.HasExpirationReminder
        && expirationReminderPopupTimerHit
        && IsActive
        && ReminderPopupStatus == PopupStatus.NOT_SEEN;

    /// <summary>What stands before the countdown.</summary>
    public TextParamsContentModel TimerTextParams =>
        IsActive && ContentModel.BonusExpirationTimerTextParams.HasText
            ? ContentModel.BonusExpirationTimerTextParams
            : ContentModel.CouponActivationTimerTextParams;

    /// <summary>On the game clock; for one that nobody has yet, as long as it will keep.</summary>
    public float GetTimeToExpire() =>
        timeToExpire?.Timestamp ?? Timer.TimeFromStart + ContentModel.CouponActivationTimer.AsSeconds();

    public bool IsMatch(IShopItem item) => ContentModel.ShopItemsMapping.IsMatch(item);

    public int GetAmountNotification() => Seen ? 0 : 1;

    /// <summary>What the server says now. The object stays: a window may show it.</summary>
    public void Update(Coupon coupon)
    {
        Seen = coupon.seen;
        ActivationStatus = (CouponActivationStatus)coupon.activationStatus;
        (ObtainmentPopupStatus, ReminderPopupStatus) = (coupon.obtainmentPopupStatus, coupon.reminderPopupStatus);
        SetupTimers(coupon.timeToExpire);
        NotifyChanged();
    }

    void SetupTimers(int expirationTimeSeconds)
    {
        timeToExpire = TimeModel.FromSecondsFromNow(expirationTimeSeconds);
        TimerTask.DestroyTask(timeToExpireTimer);
        timeToExpireTimer = TimerTask.CreateAndSchedule(
            () => OnCouponExpired.Invoke(this),
            expirationTimeSeconds,
            "CouponModelTimeToExpireTimer",
            this
        );
        TimerTask.DestroyTask(reminderTimer);
        (reminderTimer, activationReminderPopupTimerHit, expirationReminderPopupTimerHit) = (null, false, false);
        if (!IsActive && ContentModel.HasActivationReminder)
            Remind(ContentModel.ReminderPopupActivationTimer, () => activationReminderPopupTimerHit = true);
        else if (IsActive && ContentModel.HasExpirationReminder)
            Remind(ContentModel.ReminderPopupExpirationTimer, () => expirationReminderPopupTimerHit = true);

        void Remind(TimestampModel before, Action hit)
        {
            var seconds = before.AsSeconds();
            if (seconds >= expirationTimeSeconds)
                hit();
            else if (seconds > 0)
                reminderTimer = TimerTask.CreateAndSchedule(
                    hit,
                    expirationTimeSeconds - seconds,
                    "CouponModelReminderTimer",
                    this
                );
        }
    }

    /// <summary>Asks for it; the next list of the server says that it is active.</summary>
    public void ActivateCoupon() => OnCouponActivated.Invoke(this);

    public void MarkCouponAsSeen()
    {
        (Seen, ObtainmentPopupStatus) = (true, PopupStatus.SEEN);
        NotifyChanged();
    }

    public void NotifyCouponObtainmentPopupSeen()
    {
        ObtainmentPopupStatus = PopupStatus.SEEN;
        OnCouponObtainmentPopupSeen.Invoke(this);
    }

    public void NotifyCouponReminderPopupSeen()
    {
        ReminderPopupStatus = PopupStatus.SEEN;
        OnCouponReminderPopupSeen.Invoke(this);
    }

    public override void Dispose()
    {
        TimerTask.DestroyTask(timeToExpireTimer);
        TimerTask.DestroyTask(reminderTimer);
        base.Dispose();
    }
}
