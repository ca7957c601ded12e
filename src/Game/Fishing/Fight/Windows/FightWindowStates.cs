using Tarnhook.Framework.Root;

namespace Tarnhook.Fishing.Fight;

/// <summary>A window in which the line is out, from the throw on: the keys are the fight's, and it closes with it.</summary>
public abstract class LineWindowState<TState, TController, TView, TModel, TViewModel, TContext>
    : BaseWindowState<TState, TController, TView, TModel, TViewModel, TContext>,
        IFightWindowState
    where TState : class, IWindowState<TState, TModel>
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TView : class, IView<TViewModel>
    where TContext : FightContext, new()
{
    MinigameModel? fight;

    /// <summary>A key hit by mistake must not cost a fish.</summary>
    protected override bool CloseOnNativeBackButtonClicked => false;

    protected override void OnCreateState()
    {
        base.OnCreateState();
        fight = Context.Game.FishingManager.CurrentMinigame;
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // The arrow keys have a use of their own, and the space bar must not press what has the focus.
        Keyboard.ArrowsMoveFocus = false;
        Keyboard.Focus = null;
        // The fight has ended behind another window, or before this one was open.
        if (fight is null || Context.Game.FishingManager.CurrentMinigame != fight)
            Context.PopManyStates(state => state != this);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Keyboard.ArrowsMoveFocus = true;
    }
}

/// <summary>A window that tells how a fight has ended: with it the fight is over.</summary>
public abstract class OutcomeWindowState<TState, TController, TView, TModel, TContext>
    : BaseWindowState<TState, TController, TView, TModel, TContext>,
        IMinigameOutcomeState
    where TState : class, IWindowState<TState, TModel>
    where TController : class, IController<TView, TModel, TModel, TContext>, new()
    where TView : class, IView<TModel>
    where TContext : FightContext, new()
{
    MinigameModel? fight;

    protected override void OnCreateState()
    {
        base.OnCreateState();
        fight = Context.Game.FishingManager.CurrentMinigame;
    }

    protected override void OnStopState()
    {
        base.OnStopState();
        // Another cast may have begun meanwhile; that one is not over.
        if (fight is not null && Context.Game.FishingManager.CurrentMinigame == fight)
            Context.Game.FishingManager.OutcomeWindowClosed();
    }
}
