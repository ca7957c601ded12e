using Tarnhook.Debug;

namespace Tarnhook;

// For makers: what will happen by itself.
public sealed partial class TimerManager
{
    /// <summary>A line for each: its name, when it comes, and which method has started it for which.</summary>
    [Cheat(CheatTab.MISC, 25, "TIMERS")]
    public string ShowTimers()
    {
        List<string> lines = [];
        TimerManagerTracker.ForEachActiveTask(timer =>
            lines.Add(
                $"{TimerManagerTracker.GetFullName(timer.timerTask, timer.trackingId)} {timer.formattedType}, "
                    + $"since {timer.addTime:HH:mm:ss}: {Short(timer.stackTrace.Split('\n')[0])} → "
                    + string.Join(", ", timer.listeners.Split('\n').Select(Short))
            )
        );
        lines.Sort(StringComparer.Ordinal);
        return string.Join('\n', lines);
    }

    /// <summary>Without its namespace and what it takes.</summary>
    static string Short(string method) => string.Join('.', method.Split('(')[0].Split('.').TakeLast(2));
}
