using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>What one kind of fight decides for itself: its talk with the server, its rules, and its windows.</summary>
public interface IMinigameProtocol
{
    /// <summary>
    /// Makes the fight. It may ask the server first, and show another water with <see cref="TemporaryFishery"/>; nobody
    /// can cast meanwhile.
    /// </summary>
    Task<MinigameModel> CreateMinigame(MinigameInitModel initModel, bool releaseActive, bool effectsPanelActive);
    IMinigameManager CreateMinigameManager(MinigameModel minigame, FightStaging staging);

    /// <summary>Opens the window in which the player waits for the bite.</summary>
    void GoToWaitForCatchState();

    /// <summary>The fish has bitten: opens the window in which it is fought.</summary>
    void GoToFightingState();

    /// <returns>What is on the hook.</returns>
    /// <exception cref="FishingRefusedException">The server lets nobody fish like this.</exception>
    Task<FightTerms> OnStartFishing();
    Task<FightTerms> OnNextFishing();
    Task<FightTerms> OnPreviousFishing();

    /// <returns>Whether it is a catch.</returns>
    Task<bool> OnFinishFishing();

    /// <summary>Opens the window that tells how it has ended. When that closes, the fight is over.</summary>
    void OnMinigameFinished();

    /// <summary>Gives back what was borrowed for the fight. Called once, however it ended, and also when it never began.</summary>
    void OnDisposed();
}

/// <summary>The server has refused a cast; the message is the key of the text that says why.</summary>
public sealed class FishingRefusedException(string textKey) : Exception(textKey)
{
    /// <summary>The player has been told why, by a window of the feature.</summary>
    public static FishingRefusedException Told => new("");
}

/// <summary>The usual windows and rules; a kind of fight overrides what it does otherwise.</summary>
public abstract class MinigameProtocol(Game game) : IMinigameProtocol
{
    protected Game Game => game;

    /// <summary>Set by <see cref="CreateMinigame"/>.</summary>
    protected MinigameModel Minigame { get; set; } = null!;

    public abstract Task<MinigameModel> CreateMinigame(
        MinigameInitModel initModel,
        bool releaseActive,
        bool effectsPanelActive
    );

    public virtual IMinigameManager CreateMinigameManager(MinigameModel minigame, FightStaging staging) =>
        new DefaultMinigameManager(minigame, staging, (ulong)Random.Shared.NextInt64());

    public virtual void GoToWaitForCatchState() => Show<DefaultMinigameWaitForCatchState, MinigameModel>(Minigame);

    public virtual void GoToFightingState() => Show<DefaultMinigameWindowState, MinigameModel>(Minigame);

    public abstract Task<FightTerms> OnStartFishing();

    public virtual Task<FightTerms> OnNextFishing() => OnStartFishing();

    public virtual Task<FightTerms> OnPreviousFishing() => OnStartFishing();

    public abstract Task<bool> OnFinishFishing();

    /// <summary>The server has the last word on what is a catch.</summary>
    public virtual void OnMinigameFinished()
    {
        if (Minigame.IsCaught)
            Show<MinigameOutcomeState, MinigameModel>(Minigame);
        else
            Show<MinigameOutcomeFailedState, MinigameModel>(Minigame);
    }

    public virtual void OnDisposed() { }

    /// <summary>Opens a window of the fight in place of the one before, be it that of the last fight.</summary>
    protected TState Show<TState, TModel>(TModel model)
        where TState : class, IFightWindowState, IWindowState<TState, TModel>, new() =>
        game.GameStateMachine.ChangeState<TState, TModel>(
            model,
            game.GameStateMachine.CurrentState is IFightWindowState ? ChangeStateFlag.Replace : ChangeStateFlag.Add
        );
}
