using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

public enum MonsterSpotStatus
{
    APPROACHING = 0,
    ACTIVE = 1,

    /// <summary>Nobody hunts any more, and one may still look.</summary>
    FINISHED = 2,
    UNAVAILABLE = 3,
}

/// <summary>When a monster can be hunted. It follows the game clock by itself.</summary>
public sealed class MonsterSpotAvailabilityModel : UpdatableModel
{
    readonly TimerTask nextStatusRefreshTimerTask;

    public MonsterSpotAvailabilityModel() =>
        nextStatusRefreshTimerTask = new(SetupStatus, this, "MonsterSpotStatusTimer", TimerTaskType.OnlyFuture);

    public TimeModel SecondsToStart { get; } = new(0);
    public TimeModel SecondsToEnd { get; } = new(0);
    public TimeModel SecondsToHide { get; } = new(0);

    /// <summary>The end of what is on now.</summary>
    public UpdatableModel<TimeModel?> CurrentTimer { get; } = new(null);
    public UpdatableModel<MonsterSpotStatus> Status { get; } = new(MonsterSpotStatus.APPROACHING);

    public void SetupStatusAndTimer(MonsterSpotBrief brief)
    {
        SecondsToStart.Update(brief.secondsToActivation);
        SecondsToEnd.Update(brief.secondsEnd);
        SecondsToHide.Update(brief.secondsToEndShowTime);
        SetupStatus();
    }

    public void SetupStatus()
    {
        nextStatusRefreshTimerTask.Cancel();
        (Status.Value, CurrentTimer.Value) =
            !SecondsToStart.IsFinished ? (MonsterSpotStatus.APPROACHING, SecondsToStart)
            : !SecondsToEnd.IsFinished ? (MonsterSpotStatus.ACTIVE, SecondsToEnd)
            : !SecondsToHide.IsFinished ? (MonsterSpotStatus.FINISHED, SecondsToHide)
            : (MonsterSpotStatus.UNAVAILABLE, null);
        if (CurrentTimer.Value is { } next)
            nextStatusRefreshTimerTask.Schedule(next.TimeToEnd, autoStart: true, isRepeating: false);
        NotifyChanged();
    }

    public override void Dispose()
    {
        nextStatusRefreshTimerTask.Dispose();
        base.Dispose();
    }
}

/// <summary>A monster that can be hunted in one water for a time.</summary>
public sealed class MonsterSpotModel : UpdatableModel
{
    public MonsterSpotModel(MonsterSpotBrief brief)
    {
        Id = brief.id ?? "";
        UpdateModel(brief);
    }

    /// <summary>That of its water.</summary>
    public string Id { get; }
    public MonsterSpotAvailabilityModel AvailabilityModel { get; } = new();
    public AmountNotificationCounter Notifications { get; } = new();

    public void UpdateModel(MonsterSpotBrief brief)
    {
        AvailabilityModel.SetupStatusAndTimer(brief);
        NotifyChanged();
    }

    public override void Dispose()
    {
        AvailabilityModel.Dispose();
        base.Dispose();
    }
}
