namespace Tarnhook.Framework.Root;

/// <summary>One change of the stack that waits for its turn.</summary>
/// <param name="Closing">None for whichever is on top by then.</param>
sealed record StateCommand(
    ChangeStateFlag ChangeFlag,
    IState? NewState = null,
    string? OldStateAnimation = null,
    string? NewStateAnimation = null,
    Func<IState, bool>? StopCondition = null,
    IState? Closing = null
);
