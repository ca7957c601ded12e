using Tarnhook.Content;

namespace Tarnhook;

/// <summary>The game clock and the schedule of all timer tasks.</summary>
public sealed partial class TimerManager : AbstractGameManager, ITimerManager
{
    sealed class TimeEventTask
    {
        public int Id;
        public float TimeOfRun;
        public float Delay;
        public bool Repeat;
        public ITimerTask? TaskOwner;
        public string? CreationStackTrace;
    }

    static readonly Comparison<TimeEventTask> byTime = static (a, b) => a.TimeOfRun.CompareTo(b.TimeOfRun);
    static int count;

    readonly Lock lockObject = new();
    readonly Stack<TimeEventTask> freeTasks = new(20);
    readonly List<TimeEventTask> sortedTasks = new(20);
    readonly List<TimeEventTask> toAdd = new(20);
    readonly List<int> toRemove = new(20);
    Func<float> timeSource = static () => Clock.Now;
    bool taskCreationStackTraceEnabled;

    public float CurrentTime { get; set; } = Clock.Now;

    public void SetTimeSource(Func<float> timeSource) => this.timeSource = timeSource;

    public override void OnCreated()
    {
        base.OnCreated();
        Timer.RegisterTimer(this);
        Desktop.Resumed += OnResumed;
    }

    public override void SetupWithContentModel()
    {
        base.SetupWithContentModel();
        taskCreationStackTraceEnabled = LiveContent.GetAbOption("taskCreationStackTraceEnabled", false);
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        Desktop.Resumed -= OnResumed;
        lock (lockObject)
        {
            foreach (var record in sortedTasks.Concat(toAdd))
                Free(record);
            sortedTasks.Clear();
            toAdd.Clear();
            toRemove.Clear();
        }
        if (ReferenceEquals(Timer.GetTimerManager(), this))
            Timer.UnregisterTimer();
    }

    public int AddTask(ITimerTask task)
    {
        lock (lockObject)
        {
            if (!GameStarted)
                return Timer.UNINITIALIZED_TASK_ID;
            var record = freeTasks.TryPop(out var free) ? free : new();
            record.Id = ++count;
            record.Delay = task.Delay;
            record.Repeat = task.IsRepeating;
            record.TimeOfRun = CurrentTime + task.Delay;
            record.TaskOwner = task;
            record.CreationStackTrace = taskCreationStackTraceEnabled ? Environment.StackTrace : null;
            toAdd.Add(record);
            if (Config.DebugControlsEnabled)
                TimerManagerTracker.Track(record.Id, task, skipFrame: 1);
            return record.Id;
        }
    }

    public void RemoveTask(int id)
    {
        lock (lockObject)
            if (id != Timer.UNINITIALIZED_TASK_ID && GameStarted)
                toRemove.Add(id);
    }

    public override void UpdateManager()
    {
        base.UpdateManager();
        lock (lockObject)
        {
            CurrentTime = timeSource();
            foreach (var id in toRemove)
                if (!Drop(sortedTasks, id))
                    Drop(toAdd, id);
            toRemove.Clear();
            if (toAdd.Count > 0)
            {
                sortedTasks.AddRange(toAdd);
                toAdd.Clear();
                sortedTasks.Sort(byTime);
            }
            if (RunDueTasks())
                sortedTasks.Sort(byTime);
        }
    }

    bool RunDueTasks()
    {
        var hasMoved = false;
        // A callback that stops the game empties the list.
        for (var i = 0; i < sortedTasks.Count && sortedTasks[i].TimeOfRun <= CurrentTime; i++)
        {
            var record = sortedTasks[i];
            // An earlier one of this frame has called it off.
            if (toRemove.Contains(record.Id))
                continue;
            var task = record.TaskOwner!;
            if (record.Repeat)
            {
                record.TimeOfRun += record.Delay;
                hasMoved = true;
            }
            if (!task.IsValid)
            {
                Logger.Error(
                    $"Timer task {task.TimerName}{record.Id} failed to invoke. Will be removed from the list.",
                    LogTags.TIMER_MANAGER_TAG
                );
                toRemove.Add(record.Id);
                continue;
            }
            try
            {
                task.InvokeTargetAction();
                if (!record.Repeat)
                    toRemove.Add(record.Id);
            }
            catch (Exception e)
            {
                toRemove.Add(record.Id);
                Faults.Report(e, Describe(task, record));
            }
        }
        return hasMoved;
    }

    static string Describe(ITimerTask task, TimeEventTask record)
    {
        object? owner = null;
        task.Owner?.TryGetTarget(out owner);
        var text =
            $"An Exception was thrown by a Task with name: {task.TimerName} id:{record.Id} Owner: {owner ?? "null"}";
        return record.CreationStackTrace is { } created
            ? $"{text}\n\nTask creation Stack Trace (AddTask invocation):\n{created}"
            : text;
    }

    bool Drop(List<TimeEventTask> from, int id)
    {
        for (var i = from.Count - 1; i >= 0; i--)
            if (from[i].Id == id)
            {
                Free(from[i]);
                from.RemoveAt(i);
                return true;
            }
        return false;
    }

    void Free(TimeEventTask record)
    {
        TimerManagerTracker.RemoveTracking(record.Id);
        record.TaskOwner = null;
        record.CreationStackTrace = null;
        record.Id = Timer.UNINITIALIZED_TASK_ID;
        freeTasks.Push(record);
    }

    /// <summary>The machine has slept. After a long sleep nothing on the screen is true any more, so the game starts anew.</summary>
    internal void OnResumed(float seconds)
    {
        if (
            LiveContent.IsInitialized
            && LiveContent.Settings.AppInactivityTimeoutSeconds is > 0 and var limit
            && seconds >= limit
        )
            MainThread.Forget(RestartSoon(seconds));
    }

    async Task RestartSoon(float seconds)
    {
        await Frames.Seconds(0.5f);
        // A new start would take the account from whoever plays with it now.
        if (Game.GameStateMachine.IsSuperseded)
            return;
        CrashReportsManager.AddSimpleTag("longPause");
        Game.Restart("Application has been paused for: " + seconds);
    }
}
