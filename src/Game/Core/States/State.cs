namespace Tarnhook.States;

/// <summary>A state without a window: a step of the start, or of something that runs in between windows.</summary>
/// <remarks>Overrides of the hooks call the base, which keeps status and listeners.</remarks>
public abstract class State : IState, ILoadingState
{
    bool wasResumed;

    /// <summary>Listeners that hear events only while the state is on top.</summary>
    protected EventDispatcher Dispatcher { get; } = new();

    /// <summary>Listeners that hear events as long as the state is on the stack.</summary>
    protected EventDispatcher LifetimeDispatcher { get; } = new();
    protected IStateMachine StateMachine { get; private set; } = null!;
    protected Game Game { get; private set; } = null!;

    public virtual string Name => GetType().Name;
    public Status StateStatus { get; private set; }
    public LoadingState LoadingState { get; protected set; }
    public IEventSink EventSink { get; private set; } = null!;
    public bool MarkedToDestroy { get; private set; }
    public virtual bool IsForcedToBeOnTopDuringStateAnimation { get; set; }
    public bool IsActive => StateStatus == Status.Active;
    public bool IsDestroyed => StateStatus == Status.Destroyed;
    public virtual bool ShouldWaitForRelease => true;
    public virtual bool LoadingRequired => false;

    public void SetupWithGame(IGame game) => Game = (Game)game;

    public virtual void SetupStateManager(IStateMachine stateMachine) => StateMachine = stateMachine;

    public void CreateState()
    {
        EventSink = Game.EventSink;
        OnCreateState();
    }

    public virtual void PrepareForLoading()
    {
        if (LoadingState != LoadingState.Loaded)
            LoadingState = LoadingState.Loading;
        StateMachine.SetLoadingState(null);
        LoadingState = LoadingState.DependenciesLoaded;
    }

    public void StartState() => OnStartState();

    public void ResumeState()
    {
        if (!wasResumed)
        {
            wasResumed = true;
            OnFirstResumeState();
        }
        OnResumeState();
    }

    public void UpdateState()
    {
        if (IsActive)
            OnUpdateState();
    }

    public void PauseState() => OnPauseState();

    public void StopState() => OnStopState();

    public void ReleaseState() => OnDestroyState();

    public void MarkToDestroy() => MarkedToDestroy = true;

    public virtual bool IsPopupState() => false;

    public virtual void HideState() { }

    public virtual void OnNativeBackButtonClicked() { }

    public virtual string? GetDefaultAnimationName(AnimationType type) => "";

    public virtual IStateAnimation? GetAnimation(string name) => null;

    public virtual void BeforeAnimation(AnimationType type) { }

    public virtual void AfterAnimation(AnimationType type) { }

    public virtual void AfterFullClose() { }

    protected virtual void OnCreateState()
    {
        StateStatus = Status.Created;
        LoadingState = LoadingRequired ? LoadingState.WaitingForLoading : LoadingState.Loaded;
    }

    protected virtual void OnStartState()
    {
        StateStatus = Status.Inactive;
        CreateDispatcher();
        LifetimeDispatcher.AttachToSource();
    }

    /// <summary>Register what the state listens to.</summary>
    protected virtual void CreateDispatcher() { }

    protected virtual void OnFirstResumeState() => StateStatus = Status.Active;

    protected virtual void OnResumeState()
    {
        StateStatus = Status.Active;
        Dispatcher.AttachToSource();
    }

    /// <summary>In each frame while the state is on top.</summary>
    protected virtual void OnUpdateState() { }

    protected virtual void OnPauseState()
    {
        StateStatus = Status.Inactive;
        Dispatcher.DetachFromSource();
    }

    protected virtual void OnStopState()
    {
        StateStatus = Status.Created;
        LifetimeDispatcher.DetachFromSource();
    }

    protected virtual void OnDestroyState() => StateStatus = Status.Destroyed;
}

/// <summary>A state on the game's own stack.</summary>
public abstract class GameState : State
{
    protected virtual bool CloseOnNativeBackButtonClicked => false;

    public override void OnNativeBackButtonClicked()
    {
        if (CloseOnNativeBackButtonClicked)
            GoBackToPreviousState();
    }

    protected void GoBackToPreviousState() => StateMachine.Close(this);

    protected T ChangeState<T>()
        where T : class, IState, new() => StateMachine.AddState<T>();

    /// <summary>Goes on to another state, which takes the place of this one.</summary>
    protected T ChangeStateAndRemoveMeFromHistory<T>()
        where T : class, IState, new() => StateMachine.PopAndAddState<T>();
}
