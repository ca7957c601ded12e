namespace Tarnhook.Fishing.Fight;

/// <summary>Opens the window that belongs to each stage of a fight, and leaves none behind.</summary>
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
    }

    /// <summary>Another try takes the place of the outcome that offered it.</summary>
    void OnStarted(MinigameModel fight) =>
        Windows.ChangeState<DefaultMinigameWaitForCatchState, MinigameModel>(fight, InPlaceOfTheLast);

    void OnFinished(MinigameModel fight)
    {
        // The server has the last word on what is a catch.
        if (fight.FinishedModel is DefaultFishingMinigameFinishedModel { FailureFishInfo: null })
            Windows.ChangeState<MinigameOutcomeState, MinigameModel>(fight, InPlaceOfTheLast);
        else
            Windows.ChangeState<MinigameOutcomeFailedState, MinigameModel>(fight, InPlaceOfTheLast);
    }

    /// <summary>An outcome closes itself; a fight that ends without one leaves its window here.</summary>
    void OnDisposed()
    {
        if (Windows.CurrentState is IMinigameWindowState or IMinigameWaitForCatchState)
            Windows.PopManyStates(static state => state is not IFightWindowState or IMinigameOutcomeState);
    }

    /// <summary>Who has let the fish go himself needs no explanation.</summary>
    void OnCancelled(string? why)
    {
        if (why is not null)
            game.PopupsManager.OpenOkPopup("fight.over", why);
    }

    ChangeStateFlag InPlaceOfTheLast =>
        Windows.CurrentState is IFightWindowState ? ChangeStateFlag.Replace : ChangeStateFlag.Add;
}
