using System.Diagnostics;

namespace Tarnhook;

/// <summary>For makers: which timers run, who has started them, and who listens.</summary>
public static class TimerManagerTracker
{
    /// <param name="formattedType">Of what kind it is, and how often it comes.</param>
    /// <param name="stackTrace">Begins with whoever has started it.</param>
    public readonly record struct Data(
        ITimerTask timerTask,
        string formattedType,
        int trackingId,
        DateTime addTime,
        string stackTrace,
        string listeners
    );

    static readonly Lock gate = new();
    static readonly Dictionary<int, Data> tracking = [];
    static bool dirty;

    /// <param name="skipFrame">So many callers are left out.</param>
    public static void Track(int taskId, ITimerTask timerTask, int skipFrame)
    {
        var often = timerTask.IsRepeating ? "every" : "once in";
        var data = new Data(
            timerTask,
            $"{timerTask.GetType().Name} {often} {timerTask.Delay:0.##} s",
            taskId,
            DateTime.Now,
            new StackTrace(new StackTrace(skipFrame + 1).GetFrames().SkipWhile(IsOfTimers)).ToString().Trim(),
            GetListeners(timerTask.GetTargetAction())
        );
        lock (gate)
            (tracking[taskId], dirty) = (data, true);
    }

    static bool IsOfTimers(StackFrame frame) =>
        frame.GetMethod()?.DeclaringType is var type && (type == typeof(TimerTask) || type == typeof(Timer));

    public static void RemoveTracking(int taskId)
    {
        lock (gate)
            dirty |= tracking.Remove(taskId);
    }

    /// <summary>The list is another one than at the last question.</summary>
    public static bool CheckAndResetDirty()
    {
        lock (gate)
            return dirty && !(dirty = false);
    }

    public static void ForEachActiveTask(Action<Data> action)
    {
        List<Data> all;
        lock (gate)
            all = [.. tracking.Values];
        all.ForEach(action);
    }

    public static string GetFullName(ITimerTask task, int id) => $"{task.TimerName}(id:{id}))";

    /// <summary>A line for each method that is called.</summary>
    public static string GetListeners(Delegate? listeners) =>
        string.Join(
            '\n',
            (listeners?.GetInvocationList() ?? []).Select(static each =>
                $"{each.Method.DeclaringType?.FullName}.{each.Method.Name}"
            )
        );
}
