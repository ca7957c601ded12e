/*
 * Runs a callback later by handing itself to the timer manager through Timer. Schedule stores the
 * delay and normally calls Start, which gets an id from the manager; when InvokeTargetAction is
 * called, it runs the callback and closes a run that does not repeat. Cancel ends only the current
 * run, Reset also drops the callback, and Dispose makes the task unusable for good. TaskId and
 * IsRunning are the shared state that ties these steps together.
 */
using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>Whether a task whose time has already come still fires.</summary>
public enum TimerTaskType
{
    OnlyFuture = 0,
    PastAndFuture = 1,
}

/// <summary>Something that can be called off.</summary>
public interface ICancelable
{
    void Cancel();
}

/// <summary>A call at a later time, once or again and again.</summary>
public interface ITimerTask
{
    WeakReference<object>? Owner { get; }
    string TimerName { get; }
    bool IsRepeating { get; }
    bool DisposeOnFinish { get; }
    bool IsFinished { get; }
    bool IsDisposed { get; }
    bool IsRunning { get; }
    bool IsValid { get; }
    int TaskId { get; }
    float Delay { get; }
    void Schedule(float intervalTime, bool autoStart, bool isRepeating);
    void Schedule(ITimeEndSource? source, bool autoStart, bool isRepeating);
    void Start();
    void Reset();
    void InvokeTargetAction();
    Action? GetTargetAction();
    string GetWarnings();
}

/// <summary>A named call on the game clock. It belongs to a guard, held weakly: once that is gone, the task does nothing.</summary>
public sealed class TimerTask : ITimerTask, ICancelable, IDisposable
{
    readonly TimerTaskType type;

    public TimerTask(Action? onAction, object? guard, string name, TimerTaskType taskType)
    {
        OnFinished = onAction;
        type = taskType;
        TimerName = name;
        Owner = guard is null ? null : new(guard);
    }

    public WeakReference<object>? Owner { get; }
    public string TimerName { get; }
    public bool IsRepeating { get; private set; }
    public bool DisposeOnFinish { get; private set; }
    public bool IsFinished { get; private set; }
    public bool IsDisposed { get; private set; }
    public bool IsRunning { get; private set; }
    /// <summary>
    /// Set by Start and put back to -1 by Cancel. A single run that ends by itself leaves the old
    /// id here, so IsRunning tells whether the task is scheduled.
    /// </summary>
    public int TaskId { get; private set; } = Timer.UNINITIALIZED_TASK_ID;
    public Action? OnFinished { get; private set; }
    public float Delay { get; private set; }
    public bool IsValid => !IsDisposed && !LivingOwner.IsGone;

    /// <summary>
    /// Null both when no guard was given and when the guard has been collected; GetWarnings looks
    /// at Owner first to tell the two apart.
    /// </summary>
    object? LivingOwner => Owner is { } owner && owner.TryGetTarget(out var target) ? target : null;

    public static TimerTask Create(
        Action? onAction,
        string timerName,
        object? guard,
        TimerTaskType taskType = TimerTaskType.OnlyFuture
    ) => new(onAction, guard, timerName, taskType);

    public static TimerTask CreateAndSchedule(
        Action? onAction,
        float delay,
        string timerName,
        object? guard,
        TimerTaskType taskType = TimerTaskType.OnlyFuture
    )
    {
        var task = Create(onAction, timerName, guard, taskType);
        task.Schedule(delay, true, false);
        return task;
    }

    /// <summary>For a call that nobody needs to call off.</summary>
    public static void CreateScheduleAndDispose(
        Action? onAction,
        float delay,
        string timerName,
        object? guard,
        TimerTaskType taskType = TimerTaskType.OnlyFuture
    ) => CreateAndSchedule(onAction, delay, timerName, guard, taskType).DisposeOnFinish = true;

    public static void DestroyTask(TimerTask? task) => task?.Dispose();

    public void Schedule(float intervalTime, bool autoStart = true, bool isRepeating = false)
    {
        if (!IsValid)
            return;
        // The old run must go first: Start returns at once while IsRunning is set, and the new
        // delay would never reach the manager.
        Cancel();
        Delay = intervalTime;
        IsRepeating = isRepeating;
        IsFinished = false;
        if (autoStart)
            Start();
    }

    /// <summary>
    /// TimeToEnd is read once, so a source that moves its end later does not move the task; it has
    /// to be scheduled again. A null source only cancels.
    /// </summary>
    public void Schedule(ITimeEndSource? source, bool autoStart = true, bool isRepeating = false)
    {
        if (source is null)
            Cancel();
        else
            Schedule(source.TimeToEnd, autoStart, isRepeating);
    }

    /// <summary>A task that the manager refuses stays as it was.</summary>
    public void Start()
    {
        // A delay of zero or less starts only with PastAndFuture. With OnlyFuture the task stays
        // idle, its callback is not called and IsFinished stays false.
        if (IsRunning || !IsValid || (Delay <= 0 && type != TimerTaskType.PastAndFuture))
            return;
        TaskId = Timer.AddNewTask(this);
        IsRunning = TaskId != Timer.UNINITIALIZED_TASK_ID;
    }

    public void Cancel()
    {
        if (!IsRunning)
            return;
        Timer.RemoveTimerTask(TaskId);
        TaskId = Timer.UNINITIALIZED_TASK_ID;
        IsRunning = false;
    }

    /// <summary>
    /// Unlike Dispose, this leaves the task usable, but the callback is gone: OverrideAction must
    /// set a new one before the next run can do anything.
    /// </summary>
    public void Reset()
    {
        if (IsDisposed)
            return;
        Cancel();
        Clear();
    }

    public void OverrideAction(Action? newAction) => OnFinished = newAction;

    public void InvokeTargetAction()
    {
        if (!IsValid)
            return;
        // Kept to notice a restart from inside the callback. If run 7 calls Schedule, Cancel
        // clears the id and Start takes another, say 8, so the block below leaves the new run
        // alone. Being in a finally, that block also closes the run when the callback throws.
        var run = TaskId;
        try
        {
            OnFinished?.Invoke();
        }
        finally
        {
            // A callback that has scheduled the task again has given it a new run.
            if (!IsRepeating && !(IsRunning && TaskId != run))
            {
                // IsRunning is cleared before Dispose, so the Cancel in there does not ask the
                // manager to remove the task. Dispose then clears IsFinished again, so a task with
                // DisposeOnFinish ends as disposed, not as finished.
                IsFinished = true;
                IsRunning = false;
                if (DisposeOnFinish)
                    Dispose();
            }
        }
    }

    public Action? GetTargetAction() => OnFinished;

    public string GetWarnings() =>
        Owner is null ? "Owner is null"
        : LivingOwner.IsGone ? "Owner is dead"
        : LivingOwner is INode { Node.ActiveInTree: false } ? "Owner GO is disabled"
        : "No warnings";

    public void Dispose()
    {
        if (IsDisposed)
            return;
        Cancel();
        IsDisposed = true;
        Clear();
    }

    void Clear()
    {
        // Letting go of the callback also releases whatever it has captured. Delay and
        // DisposeOnFinish keep their values.
        OnFinished = null;
        IsRunning = IsFinished = IsRepeating = false;
    }
}
