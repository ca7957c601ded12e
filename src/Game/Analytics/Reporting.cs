namespace Tarnhook.Analytics;

/// <summary>Hands named events to whoever measures how the game does; nobody does until a listener is set.</summary>
public static class Reporting
{
    /// <summary>One value of an event: a text, a whole number or a fraction.</summary>
    public readonly record struct Parameter(
        string Name,
        string? StringValue = null,
        long? LongValue = null,
        double? DoubleValue = null
    );

    /// <summary>Called on the thread that logged the event.</summary>
    public static event Action<string, IReadOnlyList<Parameter>>? Logged;

    public static void LogEvent(string name, params IReadOnlyList<Parameter> parameters) =>
        Logged?.Invoke(name, parameters);
}
