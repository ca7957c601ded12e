namespace Tarnhook.Server.Events;

/// <summary>Two days of goals, and a place among fifty anglers.</summary>
public sealed class Derby : ShortEvent
{
    protected override string Name => "derby";

    /// <summary>Each day has its own goals. A derby of one day has them all at once.</summary>
    protected override DateTimeOffset OpensAt(State state, int group) =>
        state.Run.Start.AddDays(group) is var start && start < state.Run.End ? start : state.Run.Start;
}
