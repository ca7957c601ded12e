namespace Tarnhook.Debug;

/// <summary>One view of the makers' panel. It is made once and keeps what was typed.</summary>
public abstract class KilnReporterState : Component
{
    bool wasStateInitializedOnce;

    protected Game Game { get; private set; } = null!;
    protected KilnReporter Reporter => Game.KilnReporter;

    /// <summary>The panel opens with it when it was the last one seen. What shows a single answer is no place to come back to.</summary>
    public virtual bool IsRestoreable => true;

    public virtual void Setup(Game game) => Game = game;

    /// <summary>Each time that it comes into view.</summary>
    public virtual void OnStateEnter()
    {
        if (wasStateInitializedOnce)
            return;
        wasStateInitializedOnce = true;
        OnStateFirstEnter();
    }

    public virtual void OnStateFirstEnter() { }

    public virtual void OnStateExit() { }

    /// <summary>What is typed into the search field of the panel, with each letter.</summary>
    public virtual void Search(string typed) { }

    /// <summary>Enter was pressed there.</summary>
    public virtual void TakeFirst() { }
}
