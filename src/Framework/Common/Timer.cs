namespace Tarnhook.Framework.Common;

/// <summary>Something that ends at some time.</summary>
public interface ITimeEndSource
{
    /// <summary>Seconds until then.</summary>
    float TimeToEnd { get; }
}

/// <summary>Keeps the schedule of timer tasks and runs those that are due.</summary>
public interface ITimerManager
{
    /// <summary>Real seconds since the start, the same all through a frame.</summary>
    float CurrentTime { get; set; }
    void SetTimeSource(Func<float> timeSource);

    /// <summary>The id of the task, or -1 when it is refused.</summary>
    int AddTask(ITimerTask task);
    void RemoveTask(int id);
}

/// <summary>The game clock, and the way to the timer manager.</summary>
public static partial class Timer
{
    public const int UNINITIALIZED_TASK_ID = -1;

    static ITimerManager? timerManager;

    public static float TimeFromStart => timerManager?.CurrentTime ?? 0;

    public static ITimerManager? GetTimerManager() => timerManager;

    public static void RegisterTimer(ITimerManager manager) => timerManager = manager;

    public static void UnregisterTimer() => timerManager = null;

    public static int AddNewTask(ITimerTask? task) =>
        task is { IsValid: true } && timerManager is { } manager ? manager.AddTask(task) : UNINITIALIZED_TASK_ID;

    public static void RemoveTimerTask(int id)
    {
        if (id != UNINITIALIZED_TASK_ID)
            timerManager?.RemoveTask(id);
    }
}
