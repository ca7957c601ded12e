namespace Tarnhook.Fishing.Fight;

/// <summary>Has the kind of fight open its windows, and leaves none behind.</summary>
sealed class FightWindows
{
    readonly Game game;

    IStateMachine Windows => game.GameStateMachine;

    public FightWindows(Game game)
    {
        this.game = game;
        var fishing = game.FishingManager;
        fishing.MinigameStarted.Add(OnStarted);
        fishing.MinigameFinished.Add(OnFinished);
        fishing.MinigameDisposed.Add(OnDisposed);
        fishing.MinigameCancelled.Add(OnCancelled);
        game.GameStateMachine.AfterStateChanged += OnStateChanged;
    }

    /// <summary>
    /// Another window has led the player from the line to the main screen: there he casts anew, and hears nothing more of
    /// the fish that he has left.
    /// </summary>
    void OnStateChanged(IState? state)
    {
        if (state is IMainscreen && !game.GameStateMachine.HasMoreToCome && game.FishingManager.IsMinigameRunning)
            game.FishingManager.DisposeMinigame();
    }

    void OnStarted(MinigameModel fight) => game.FishingManager.CurrentProtocol?.GoToWaitForCatchState();

    /// <summary>From a fight that is over only its outcome leads on: one that can't be shown ends it.</summary>
    void OnFinished(MinigameModel fight)
    {
        if (
            game.FishingManager.CurrentProtocol is { } protocol
            && !Faults.Run(protocol, static p => p.OnMinigameFinished())
        )
            game.FishingManager.OutcomeWindowClosed();
    }

    /// <summary>An outcome closes itself; a fight that ends without one leaves its window here.</summary>
    void OnDisposed()
    {
        if (Windows.CurrentState is IMinigameWindowState or IMinigameWaitForCatchState)
            Windows.PopManyStates(static state => state is not IFightWindowState or IMinigameOutcomeState);
    }

    /// <summary>Who has let the fish go himself needs no explanation, nor who has got one already.</summary>
    void OnCancelled(string? why)
    {
        if (why is { Length: > 0 })
            game.PopupsManager.OpenOkPopup("fight.over", why);
    }
}
