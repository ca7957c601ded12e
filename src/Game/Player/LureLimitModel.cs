using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Until when, and how often, a lure can be used.</summary>
public sealed class LureLimitModel : UpdatableModel
{
    readonly TimerTask timerTask;
    TimeModel? timeToChangeUsability;
    bool timeUsabilityEnabled;

    public LureLimitModel(bool hasTimeLimit, bool hasUseAmountLimit)
    {
        HasTimeLimit = hasTimeLimit;
        HasUseAmountLimit = hasUseAmountLimit;
        timerTask = TimerTask.Create(OnUsabilityChanged, "LureLimitModelTimer", this);
    }

    /// <summary>The time in which the lure can be used is over: the server knows what comes next.</summary>
    public event Action? RequestRefresh;

    public bool HasTimeLimit { get; }
    public bool HasUseAmountLimit { get; }
    public int UseAmount { get; set; }
    public bool IsLimited => HasTimeLimit || HasUseAmountLimit;
    public bool TimeVisibilityEnabled { get; private set; }
    public bool Visible => !HasTimeLimit || TimeVisibilityEnabled;
    public bool Usable => !UsabilityDisabledBecauseOfTimeLimit && !UsabilityDisabledBecauseOfUseAmountLimit;
    public bool UsabilityDisabledBecauseOfTimeLimit => HasTimeLimit && !timeUsabilityEnabled;
    public bool UsabilityDisabledBecauseOfUseAmountLimit => HasUseAmountLimit && UseAmount < 1;
    public TimeModel? TimeToChangeUsability => timeToChangeUsability is { IsFinished: false } time ? time : null;

    /// <summary>The text key that says why the lure cannot be used, or nothing.</summary>
    public string UsabilityDisableReasonTextId =>
        UsabilityDisabledBecauseOfTimeLimit
            ? TimeToChangeUsability is null
                ? "specialLureInactive_timeHasEnded"
                : "specialLureInactive_inactiveYet"
            : UsabilityDisabledBecauseOfUseAmountLimit
                ? "specialLureInactive_lackOfUses"
                : "";

    public void Update(TimeLimitedLureInfo info)
    {
        TimeVisibilityEnabled = info.isVisible;
        timeUsabilityEnabled = info.isUsable;
        timeToChangeUsability = info.usabilityChangeInSpecified
            ? TimeModel.FromSecondsFromNow(info.usabilityChangeIn)
            : null;
        ArmTimer();
        NotifyChanged();
    }

    public void UpdateUses(int uses)
    {
        UseAmount = uses;
        ArmTimer();
    }

    public override void Dispose()
    {
        timerTask.Dispose();
        base.Dispose();
    }

    void ArmTimer()
    {
        timerTask.Cancel();
        if (TimeToChangeUsability is { } time)
            timerTask.Schedule(time.TimeToEnd, true, false);
    }

    void OnUsabilityChanged()
    {
        if (timeUsabilityEnabled)
        {
            timeUsabilityEnabled = false;
            NotifyChanged();
        }
        RequestRefresh?.Invoke();
    }
}
