using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>How the stack of states changes.</summary>
public enum ChangeStateFlag
{
    /// <summary>The new state covers the top.</summary>
    Add = 0,

    /// <summary>The new state takes the place of the top.</summary>
    Replace = 1,

    /// <summary>States go until a condition holds.</summary>
    Clear = 2,

    /// <summary>The top goes.</summary>
    RemoveLast = 3,
}

/// <summary>How far a state or controller is in its life.</summary>
public enum Status
{
    Invalid = 0,
    Created = 1,

    /// <summary>A locked controller that runs as soon as it is unlocked.</summary>
    Pending = 2,
    Active = 3,
    Inactive = 4,
    Destroyed = 5,
}

/// <summary>How far a state is with its window and with what that needs.</summary>
public enum LoadingState
{
    None = 0,
    WaitingForLoading = 1,
    Loading = 2,
    DependenciesLoaded = 3,
    Loaded = 4,
}

/// <summary>One entry of the stack.</summary>
public interface IState : IAnimated
{
    string Name { get; }
    bool IsActive { get; }
    bool IsDestroyed { get; }

    /// <summary>Once closed it stays until the next top is active, so that no gap is seen.</summary>
    bool ShouldWaitForRelease { get; }

    /// <summary>Goes through loading even when its window is at hand.</summary>
    bool LoadingRequired { get; }
    LoadingState LoadingState { get; }
    Status StateStatus { get; }
    IEventSink EventSink { get; }
    void CreateState();
    void StartState();
    void ReleaseState();
    void PauseState();
    void ResumeState();
    void StopState();
    void UpdateState();
    void SetupWithGame(IGame game);
    void SetupStateManager(IStateMachine stateMachine);
    bool IsPopupState();
    void MarkToDestroy();
    void PrepareForLoading();
    void OnNativeBackButtonClicked();
}

/// <summary>A state with a window.</summary>
public interface IWindowState : IState
{
    void AssignWindow(IWindow window);

    /// <summary>Which variant of its window is loaded.</summary>
    int GetWindowIndex();
}

/// <summary>A state with a window and a model.</summary>
public interface IWindowState<TState, TModel> : IWindowState
{
    TState Setup(TModel model);
}

/// <summary>Shown while something loads.</summary>
public interface ILoadingState : IState
{
    void HideState();
}

/// <summary>A window over the screen while another one loads; never on the stack.</summary>
public interface ILoadingWindowState : IWindowState, ILoadingState;

/// <summary>The state that stays when the stack is cleared: the main screen.</summary>
public interface IHubState;

/// <summary>Nothing takes its place or comes over it: only a new start of the game leads on.</summary>
public interface ILastState : IState;

/// <summary>A state that clears the stack down to the hub before it opens.</summary>
public interface IClearStackState;

/// <summary>The stack of screens and popups. Each change waits until the one before it has ended.</summary>
public interface IStateMachine
{
    string Name { get; }
    IState? CurrentState { get; }
    IState? PreviousState { get; }

    /// <summary>A change is under way or waits.</summary>
    bool IsChanging { get; }

    /// <summary>From the bottom up.</summary>
    IEnumerable<IState> States { get; }
    event Action<IState?>? BeforeStateChanged;
    event Action<IState?>? AfterStateChanged;

    /// <summary>The new state; it may still wait for its turn.</summary>
    TState ChangeState<TState, TModel>(
        TModel model,
        ChangeStateFlag changeFlag = ChangeStateFlag.Add,
        string? oldStateAnimation = null,
        string? newStateAnimation = null,
        Action<TState>? onCreate = null
    )
        where TState : class, IWindowState<TState, TModel>, new();

    TState ChangeState<TState>(
        ChangeStateFlag changeFlag = ChangeStateFlag.Add,
        string? oldStateAnimation = null,
        string? newStateAnimation = null
    )
        where TState : class, IState, new();

    void RemoveLastState();

    /// <summary>
    /// Closes this one and no other, however often it is asked. What the player has opened above stays, and it goes when he is
    /// back.
    /// </summary>
    void Close(IState state);
    T OverrideLoadingState<T>()
        where T : class, ILoadingWindowState, new();
    void SetLoadingState(ILoadingWindowState? state);
    T AddState<T>()
        where T : class, IState, new();
    T AddState<T>(string? oldStateAnimation, string? newStateAnimation)
        where T : class, IState, new();
    T PopAndAddState<T>()
        where T : class, IState, new();
    T PopAndAddState<T>(string? oldStateAnimation, string? newStateAnimation)
        where T : class, IState, new();
    void PopManyStates(Func<IState, bool> stopCondition);
    bool HasState<T>();
    bool TryGetState<T>(out T? state);
    void CloseAllPopupStates();
}

/// <summary>Plays the change from one window to another. Each request ends in one call of its own callback.</summary>
public interface IStateAnimationProcessor
{
    void AnimateReturn(IAnimated? oldState, IAnimated? newState, Action onFinish);
    void Animate(
        IAnimated? oldState,
        IAnimated? newState,
        string? oldStateAnimation,
        string? newStateAnimation,
        Action onFinish
    );
}
