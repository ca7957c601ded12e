namespace Tarnhook.Debug;

/// <summary>One view of the tools for developers. It is made once and keeps what was typed.</summary>
public abstract class KilnReporterState : Component
{
    bool wasStateInitializedOnce;

    protected Game Game { get; private set; } = null!;

    public virtual void Setup(Game game) => Game = game;

    /// <summary>Each time that it comes into view.</summary>
    public virtual void OnStateEnter()
    {
        if (!wasStateInitializedOnce)
            OnStateFirstEnter();
    }

    public virtual void OnStateFirstEnter() => wasStateInitializedOnce = true;

    public virtual void OnStateExit() { }
}
