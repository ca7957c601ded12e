using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>Whether a timed feature runs, is over or is still to come.</summary>
public enum FeatureStatus
{
    Active = 1,
    Finished = 2,
    Approaching = 3,
}

/// <summary>The status of a feature, with its end and a call when that is reached.</summary>
public class StatusTimer : UpdatableModel
{
    TimerTask? timerTask;

    public StatusTimer() { }

    public StatusTimer(float seconds, FeatureStatus status, Action? onTimerEnd)
        : this(TimeModel.FromSecondsFromNow(seconds), status, onTimerEnd) { }

    public StatusTimer(TimeModel timeModel, FeatureStatus status, Action? onTimerEnd) =>
        Start(timeModel, status, onTimerEnd);

    public TimeModel? TimeToRefresh { get; private set; }
    public FeatureStatus Status { get; private set; }
    public bool IsActive => Status == FeatureStatus.Active;

    public void Update(float seconds, FeatureStatus status, Action? onTimerEnd)
    {
        StopTimerTask();
        Start(TimeModel.FromSecondsFromNow(seconds), status, onTimerEnd);
        NotifyChanged();
    }

    public void Update(FeatureStatus status)
    {
        Status = status;
        NotifyChanged();
    }

    public void StopTimerTask()
    {
        timerTask?.Dispose();
        timerTask = null;
    }

    /// <summary>The key of what stands before the time, as a prefix takes it.</summary>
    public string GetTimerTextPhraselId() =>
        Status switch
        {
            FeatureStatus.Active => "@timeToEnd",
            FeatureStatus.Finished => "@ended",
            FeatureStatus.Approaching => "@timeToStart",
            _ => throw new NotImplementedException(
                $"[StatusTimer Exception] Status of name '{Status}' has not been implemented!"
            ),
        };

    public override void Dispose()
    {
        base.Dispose();
        StopTimerTask();
        TimeToRefresh = null;
    }

    void Start(TimeModel timeModel, FeatureStatus status, Action? onTimerEnd)
    {
        TimeToRefresh = timeModel;
        Status = status;
        timerTask = TimerTask.CreateAndSchedule(onTimerEnd, timeModel.TimeToEnd, "StatusTimer", this);
    }
}
