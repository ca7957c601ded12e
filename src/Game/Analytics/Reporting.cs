namespace Tarnhook.Analytics;

/// <summary>One line for whoever has something to tell, on any thread: the maker's service and the diary both get it.</summary>
public static class Reporting
{
    /// <summary>One value of an event: a text, a whole number or a fraction.</summary>
    public readonly record struct Parameter(
        string Name,
        string? StringValue = null,
        long? LongValue = null,
        double? DoubleValue = null
    )
    {
        internal object? Value => StringValue ?? LongValue ?? (object?)DoubleValue;
    }

    /// <summary>Called on the thread that logged the event.</summary>
    public static event Action<string, IReadOnlyList<Parameter>>? Logged;

    public static void LogEvent(string name, params IReadOnlyList<Parameter> parameters)
    {
        Logged?.Invoke(name, parameters);
        KeyValuePair<string, object?>[] values =
        [
            .. parameters
                .Where(each => each.Value is not null)
                .Select(each => new KeyValuePair<string, object?>(each.Name, each.Value)),
        ];
        Diary.Write(name, values);
        MainThread.Now(() => new KilnStatsEvent(name, values).Send());
    }
}
