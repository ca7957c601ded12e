namespace Tarnhook.Debug;

/// <summary>What a maker asks for can't be done here and now; the panel says why.</summary>
public sealed class CheatException(string why) : Exception(why), IForeseen
{
    void IForeseen.Tell(bool isPressed) { }
}

/// <summary>For cheats that belong to a window.</summary>
public static class CheatWindows
{
    /// <summary>The state on top, when it is of this kind.</summary>
    /// <exception cref="CheatException">it is another one</exception>
    public static T Top<T>(this Game game)
        where T : class, IState =>
        game.GameStateMachine.CurrentState as T
        ?? throw new CheatException($"DEBUG: You must be in {typeof(T).Name.Replace("WindowState", "")} for this.");
}
