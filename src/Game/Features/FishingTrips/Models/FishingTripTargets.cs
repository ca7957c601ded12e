/*
 * Keeps the state of a trip's tasks and passes on what changes. FishingTripTargetsModel finds the
 * task for each id in a message and has it take over progress, completion or a lock; the bool that
 * comes back helps to decide what is counted or kept as locked. A changed task tells its own
 * listeners first, then the whole tells those of the list. Each locked task has a timer, which
 * calls refreshTimeLockedTimer and does not open the task itself.
 */
using System.Diagnostics.CodeAnalysis;
using Tarnhook.Assets;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

/// <summary>
/// A task starts as ReadyToActivate. ClearTimeLockedTarget changes the state only from TimeLocked;
/// the other updates overwrite whatever it was.
/// </summary>
public enum FishingTripTargetState
{
    TimeLocked = 0,
    ReadyToActivate = 1,
    Active = 2,
    Completed = 3,
}

/// <summary>A task of a trip.</summary>
public sealed class FishingTripTargetModel(FishingTripTargetDynamicModel record) : UpdatableModel, IStreakGoal
{
    /// <summary>
    /// Goes together with TimeToUnlock: a lock sets both, and DestroyTask drops both.
    /// </summary>
    TimerTask? timeLockTimer;
    int progress;
    int streakProgress;

    public string Id { get; } = record.id ?? "";
    public TextWithParameters Description { get; } =
        DynamicTextBuilder.CreateFromParametrizedTranslation(record.description);

    /// <summary>Where the player can do something for it.</summary>
    public ShortcutContentModel Shortcut { get; } =
        record.shortcut is { } way ? new(way) : ShortcutContentModel.Empty();
    public bool HasShortcut => !Shortcut.IsEmpty;
    public AssetBundleEntryModel? Icon { get; set; } = AssetBundleEntryModel.Create(record.icon);
    public FishingTripTargetState TargetState { get; private set; } = FishingTripTargetState.ReadyToActivate;

    /// <summary>The player has sailed there since it was done.</summary>
    public bool Seen { get; private set; }
    public bool IsMain => record.isMain;
    public bool HideProgress => record.hideProgress;

    /// <summary>None for what is open.</summary>
    public TimeModel? TimeToUnlock { get; private set; }

    public bool IsStreakTarget => record.streak > 0;
    public int MaxProgress => IsStreakTarget ? record.streak : record.limit;
    /// <summary>
    /// SetCompleted leaves the counters alone, so a task that stood at 3 of 5 when it was done is
    /// given as 5 here.
    /// </summary>
    public int CurrentProgress =>
        IsCompleted ? MaxProgress
        : IsStreakTarget ? streakProgress
        : progress;

    public bool IsTimeLocked => TargetState == FishingTripTargetState.TimeLocked;
    public bool IsTargetActive => TargetState == FishingTripTargetState.Active;
    public bool IsCompleted => TargetState == FishingTripTargetState.Completed;
    public bool IsCompletedAndSeen => IsCompleted && Seen;

    int IStreakGoal.CurrentStreak => CurrentProgress;
    int IStreakGoal.StreaksCount => record.streak;
    bool IStreakGoal.IsFinished => IsCompleted;

    /// <summary>False when all was so already.</summary>
    public bool UpdateProgress(int progress, int streak)
    {
        // The state counts, too: a task that begins at 0 has the same numbers as before, but
        // returns true.
        if (IsTargetActive && this.progress == progress && streakProgress == streak)
            return false;
        (TargetState, this.progress, streakProgress) = (FishingTripTargetState.Active, progress, streak);
        NotifyChanged();
        return true;
    }

    /// <inheritdoc cref="UpdateProgress"/>
    public bool SetCompleted(bool seen)
    {
        if (IsCompleted && Seen == seen)
            return false;
        (TargetState, Seen) = (FishingTripTargetState.Completed, seen);
        NotifyChanged();
        return true;
    }

    /// <summary>False when it is open.</summary>
    public bool UpdateTimeLockedTargets(int timeToUnlock, Action onEndTimeReached)
    {
        // 0 stands for open. The task may have been locked until now, so the lock is taken off.
        if (timeToUnlock == 0)
        {
            ClearTimeLockedTarget();
            return false;
        }
        // Each message sets the time anew; without this the timer of the last one would go on
        // beside the new one.
        DestroyTask();
        TimeToUnlock = TimeModel.FromSecondsFromNow(timeToUnlock);
        // When the time is up only the callback runs; the task stays TimeLocked until a later call
        // changes it.
        timeLockTimer = new(onEndTimeReached, this, "FishingTripTargetModelTimer", TimerTaskType.OnlyFuture);
        timeLockTimer.Schedule(TimeToUnlock);
        TargetState = FishingTripTargetState.TimeLocked;
        NotifyChanged();
        return true;
    }

    public void ClearTimeLockedTarget()
    {
        DestroyTask();
        // A task that is active or done by now keeps its state; only the timer goes.
        if (!IsTimeLocked)
            return;
        TargetState = FishingTripTargetState.ReadyToActivate;
        NotifyChanged();
    }

    public void DestroyTask()
    {
        timeLockTimer?.Dispose();
        (timeLockTimer, TimeToUnlock) = (null, null);
    }

    public override void Dispose()
    {
        // Otherwise the timer could still call back for a task that is no longer used.
        DestroyTask();
        base.Dispose();
    }
}

/// <summary>All tasks of a trip. It counts those to which the boat can sail because they are done.</summary>
/// <param name="refreshTimeLockedTimer">Runs when a task opens.</param>
public sealed class FishingTripTargetsModel(
    IEnumerable<FishingTripTargetDynamicModel> records,
    Action refreshTimeLockedTimer
) : UpdatableModel, IAmountNotification
{
    // Of two with one id the first counts.
    readonly Dictionary<string, FishingTripTargetModel> targetModels = records
        .DistinctBy(record => record.id ?? "")
        .Select(record => new FishingTripTargetModel(record))
        .ToDictionary(target => target.Id);
    /// <summary>
    /// The tasks locked by the last message, kept so that the next one can open those it leaves
    /// out.
    /// </summary>
    readonly List<FishingTripTargetModel> timeLockedTargetModels = [];
    FishingTripTargetModel? counted;

    /// <summary>In the order of the design.</summary>
    public IReadOnlyCollection<FishingTripTargetModel> TargetModels => targetModels.Values;

    /// <summary>Those that have begun, then those that are done and not yet seen.</summary>
    public List<FishingTripTargetModel> ActiveTargetModels { get; } = [];

    public int GetNumberOfTargets() => targetModels.Count;

    public int GetAmountNotification() =>
        targetModels.Values.Count(target => target is { IsCompleted: true, Seen: false });

    public bool TryGetModel(string targetId, [NotNullWhen(true)] out FishingTripTargetModel? target) =>
        targetModels.TryGetValue(targetId, out target);

    public bool HasMainTargetModel => TryGetMainTargetModel(out _);

    /// <summary>The one that opens the next bay.</summary>
    public bool TryGetMainTargetModel([NotNullWhen(true)] out FishingTripTargetModel? target)
    {
        // A main task that is done stays the answer until it has been seen as well; only then does
        // the next one follow.
        target = targetModels.Values.FirstOrDefault(each => each is { IsMain: true, IsCompletedAndSeen: false });
        return target is not null;
    }

    /// <summary>What this trip does not have is left out: a newer server may say more.</summary>
    public void UpdateModel(FishingTripTargetsInfo info)
    {
        // Built anew each time. A task that neither list names keeps its state but is listed no
        // longer.
        ActiveTargetModels.Clear();
        foreach (var each in info.activeTargets)
            if (TryGetModel(each.targetId ?? "", out var target))
            {
                // The answer is not used: in a full message only a completion is counted for
                // TakeCounted, not progress.
                target.UpdateProgress(each.currentProgress, each.currentStreak);
                ActiveTargetModels.Add(target);
            }
        foreach (var each in info.completedTargets)
            if (TryGetModel(each.targetId ?? "", out var target))
            {
                var isNews = target.SetCompleted(each.seen);
                if (each.seen)
                    continue;
                ActiveTargetModels.Add(target);
                // Replaces even another done task that is still waiting, so the last one in the
                // message wins.
                if (isNews)
                    counted = target;
            }
        NotifyChanged();
    }

    public void UpdateTargetProgress(FishingTripTargetProgressNotification news)
    {
        if (!TryGetModel(news.targetId ?? "", out var target) || !target.UpdateProgress(news.progress, news.streak))
            return;
        // A done task that waits for TakeCounted is not pushed out by the progress of another.
        if (counted is not { IsCompleted: true })
            counted = target;
        NotifyChanged();
    }

    /// <summary>The task that something was done for since this was asked last; one that is done goes before the others.</summary>
    public FishingTripTargetModel? TakeCounted()
    {
        var taken = counted;
        counted = null;
        return taken;
    }

    /// <summary>
    /// This also completes a task that was not known as done. Once seen it drops out of
    /// GetAmountNotification, and a main task makes room for the next.
    /// </summary>
    public void UpdateTargetsSeen(IEnumerable<string> targetIds)
    {
        foreach (var id in targetIds)
            if (TryGetModel(id, out var target))
                target.SetCompleted(seen: true);
        NotifyChanged();
    }

    public void UpdateTimeLockedTarget(IReadOnlyCollection<FishingTripTimeLockedTargetInfo> infos)
    {
        // If A and B were locked and only B is named now, A opens here and B gets a new timer
        // below. The query reads the list while the loop runs, so the list is cleared only
        // afterwards.
        foreach (var target in timeLockedTargetModels.Where(each => infos.All(info => info.targetId != each.Id)))
            target.ClearTimeLockedTarget();
        timeLockedTargetModels.Clear();
        foreach (var info in infos)
            if (
                TryGetModel(info.targetId ?? "", out var target)
                && target.UpdateTimeLockedTargets(info.timeLeft, refreshTimeLockedTimer)
            )
                timeLockedTargetModels.Add(target);
        NotifyChanged();
    }
}
