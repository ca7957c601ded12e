using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>One window on the stack: ties its controller, model, window and context together.</summary>
/// <remarks>Overrides of the hooks call the base: most have work of their own.</remarks>
public abstract partial class BaseWindowState<TState, TController, TView, TModel, TViewModel, TContext>
    : IWindowState<TState, TModel>
    where TState : class, IWindowState<TState, TModel>
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TView : class, IView<TViewModel>
    where TContext : BaseContext, new()
{
    readonly TaskCompletionSource closeCompletionSource = new();
    readonly TaskCompletionSource<object?> resultCompletionSource = new();
    readonly TaskCompletionSource<TController> openCompletionSource = new();
    protected readonly EventDispatcher EventDispatcher = new();

    protected TController Controller { get; private set; } = null!;
    protected TModel StateModel { get; private set; } = default!;
    protected IWindow? Window { get; private set; }
    protected TContext Context { get; private set; } = null!;
    protected IGame Game { get; private set; } = null!;
    protected IStateMachine StateMachine { get; private set; } = null!;

    public bool MarkedToDestroy { get; private set; }
    public LoadingState LoadingState { get; set; }
    public Status StateStatus { get; protected set; }
    public IEventSink EventSink { get; protected set; } = null!;
    public bool IsForcedToBeOnTopDuringStateAnimation
    {
        get => Window is { IsForcedToBeOnTopDuringStateAnimation: true };
        set
        {
            if (Window is { } window)
                window.IsForcedToBeOnTopDuringStateAnimation = value;
        }
    }
    public bool IsLoaded => Window is { IsLoaded: true };
    public bool IsActive => StateStatus == Status.Active;
    public bool IsDestroyed => StateStatus == Status.Destroyed;
    public bool ShouldWaitForRelease => true;
    public virtual string Name => GetType().Name;
    public virtual bool LoadingRequired => false;
    protected virtual bool CloseOnNativeBackButtonClicked => true;

    /// <summary>Ends when the window is shown; cancelled when it never will be.</summary>
    public Task<TController> WaitForOpen() => openCompletionSource.Task;

    /// <summary>Ends when the window has closed, however that came about.</summary>
    public Task WaitForClose() => closeCompletionSource.Task;

    /// <summary>What the controller has left as its result; the default when there is none.</summary>
    public async Task<T?> WaitForResult<T>()
    {
        var result = await resultCompletionSource.Task;
        if (result is T fitting)
            return fitting;
        // Whoever closes it without a choice leaves none.
        if (result is not null)
            Log.Warning($"state result not compatible expected: {typeof(T)} type: {result.GetType()}");
        return default;
    }

    public void SetupWithGame(IGame game) => Game = game;

    public void SetupStateManager(IStateMachine stateMachine) => StateMachine = stateMachine;

    public virtual void CreateState()
    {
        LoadingState = LoadingState.WaitingForLoading;
        StateStatus = Status.Invalid;
        Controller = new();
        Context = new();
        EventSink = Game.EventSink;
        Context.Serve(this);
        Context.Resolve(Game.Resolver);
        Controller.Initialize(Context);
        OnCreateState();
    }

    public virtual TState Setup(TModel model)
    {
        if (!EqualityComparer<TModel>.Default.Equals(StateModel, model))
        {
            StateModel = model;
            if (IsLoaded)
            {
                Controller.Setup(model);
                ForEachPart(static part => part.SetupWindowImplementation());
            }
        }
        return (TState)(object)this;
    }

    public virtual void PrepareForLoading()
    {
        if (LoadingState != LoadingState.Loaded)
            LoadingState = LoadingState.Loading;
        OverrideLoadingState();
        OverrideLoadingDependencies();
    }

    public void AssignWindow(IWindow window)
    {
        Window = window;
        window.SetupEventSink(EventSink);
        window.SetupWindow(Context.Phrasel, Context.Loader);
        var view = window.ControlAccess.MainView as TView;
        if (view is null)
            EngineLog.Write(
                LogKind.Error,
                $"View {window.ControlAccess.MainView} not compatible with type {typeof(TView)}"
            );
        Controller.Setup(view, StateModel);
        List<IWindowPart> parts = [];
        (view as Component)?.All(parts, inactive: true);
        foreach (var part in parts)
            Faults.Run(part, Controller, static (p, controller) => p.Setup(controller));
        Faults.Run(this, static s => s.CreateParts());
        ForEachPart(static part => part.OnCreateState());
        MainThread.Forget(window.Load());
        OnWindowLoaded();
    }

    public void StartState()
    {
        Window?.LockInput();
        OnStartState();
    }

    public virtual void ResumeState()
    {
        Window?.UnlockInput(true);
        Window?.Resume();
        OnResumeState();
    }

    public void UpdateState()
    {
        if (IsActive)
            OnUpdateState();
    }

    public void PauseState()
    {
        Window?.LockInput();
        OnPauseState();
    }

    public void StopState() => OnStopState();

    public void ReleaseState()
    {
        try
        {
            OnReleaseState();
        }
        catch
        {
            // The window goes, whatever its state failed to clean up.
            StateStatus = Status.Destroyed;
            if (Window is not null)
                Game.WindowManager.ReleaseWindow(Window);
            throw;
        }
        finally
        {
            // Whoever waits gets an end, also when the window never opened or went with many others.
            openCompletionSource.TrySetCanceled();
            resultCompletionSource.TrySetResult(Controller?.Result);
            closeCompletionSource.TrySetResult();
        }
    }

    public void MarkToDestroy() => MarkedToDestroy = true;

    public virtual bool IsPopupState() => Window is { WindowSize: WindowSize.POPUP };

    public virtual int GetWindowIndex() => 0;

    public virtual void OnNativeBackButtonClicked()
    {
        if (CloseOnNativeBackButtonClicked)
            Context.GoBackToPreviousState();
    }

    public string? GetDefaultAnimationName(AnimationType type) =>
        type switch
        {
            AnimationType.OldStateAnimation => DefaultAnimationNames.HideAnimation,
            AnimationType.NewStateAnimation => DefaultAnimationNames.ShowAnimation,
            AnimationType.PauseStateAnimation => DefaultAnimationNames.PauseAnimation,
            AnimationType.ResumeStateAnimation => DefaultAnimationNames.ResumeAnimation,
            _ => null,
        };

    public Node? WindowRoot => Window?.GetGameObject();

    public IStateAnimation? GetAnimation(string name) => Window?.GetAnimation(name);

    public void BeforeAnimation(AnimationType type)
    {
        if (Window is null)
            return;
        Window.IsDuringStateAnimation = true;
        // A second press while the window goes must not close the one below as well.
        if (type == AnimationType.OldStateAnimation)
            Window.LockInput();
    }

    public void AfterAnimation(AnimationType type)
    {
        if (Window is not null)
            Window.IsDuringStateAnimation = false;
        RunWhatWaits();
    }

    public void AfterFullClose() => OnFullClose();

    protected virtual void OnFullClose()
    {
        resultCompletionSource.TrySetResult(Controller.Result);
        closeCompletionSource.TrySetResult();
        TellResults();
    }

    protected virtual void OnCreateState()
    {
        StateStatus = Status.Created;
        LoadingState = LoadingRequired ? LoadingState.WaitingForLoading : LoadingState.Loaded;
    }

    protected virtual void OnStartState()
    {
        StateStatus = Status.Inactive;
        CreateDispatcher();
        StartParts();
    }

    protected virtual void OnResumeState()
    {
        StateStatus = Status.Active;
        BaseWindow.SetActiveWindow(Window);
        TakePartsBack();
        EventDispatcher.AttachToSource();
        Controller.ResumeState();
        ForEachPart(static part => part.OnResumeState());
        RunWhatWaits();
    }

    /// <summary>In each frame while the window is on top.</summary>
    protected virtual void OnUpdateState() { }

    protected virtual void OnPauseState()
    {
        StateStatus = Status.Inactive;
        EventDispatcher.DetachFromSource();
        Controller.PauseState();
        ForEachPart(static part => part.OnPauseState());
    }

    protected virtual void OnStopState()
    {
        Controller.StopState();
        InvokeBeforeClose();
        ForEachPart(static part => part.OnStopState());
        StateStatus = Status.Created;
    }

    protected virtual void OnReleaseState()
    {
        StateStatus = Status.Destroyed;
        if (Window is not null)
            Game.WindowManager.ReleaseWindow(Window);
        EventDispatcher.Clear();
        Controller.ReleaseState();
        destroyed.Invoke();
        DestroyParts();
    }

    protected virtual void OnWindowLoaded()
    {
        if (IsLoaded)
            OnLoadComplete();
        else
            Window!.OnLoadComplete += OnLoadComplete;
    }

    protected virtual void OnLoadComplete()
    {
        if (Window is null)
            return;
        // A kept window loads again for the next state.
        Window.OnLoadComplete -= OnLoadComplete;
        LoadingState = LoadingState.Loaded;
        Window.Show();
        openCompletionSource.TrySetResult(Controller);
    }

    /// <summary>Chooses what is shown while the window loads; the base wants nothing.</summary>
    protected virtual void OverrideLoadingState() => StateMachine.SetLoadingState(null);

    /// <summary>
    /// Gets what the window needs before it is shown, such as a reply for its model; it is asked where
    /// <see cref="LoadingRequired"/> says so. When it is false, or fails, the window does not come.
    /// </summary>
    protected virtual Task<bool> LoadDependencies() => Task.FromResult(true);

    /// <summary>Starts loading what the window needs, and calls the base when that is there.</summary>
    protected virtual void OverrideLoadingDependencies() => MainThread.Forget(Load());

    async Task Load()
    {
        var hasAll = false;
        try
        {
            hasAll = await LoadDependencies();
        }
        finally
        {
            if (hasAll)
                LoadingState = LoadingState.DependenciesLoaded;
            else
                StateStatus = Status.Destroyed;
        }
    }

    /// <summary>Register the events that the state itself listens to while it is active.</summary>
    protected virtual void CreateDispatcher() { }
}

/// <summary>A window state whose view shows the model itself.</summary>
public abstract class BaseWindowState<TState, TController, TView, TModel, TContext>
    : BaseWindowState<TState, TController, TView, TModel, TModel, TContext>
    where TState : class, IWindowState<TState, TModel>
    where TController : class, IController<TView, TModel, TModel, TContext>, new()
    where TView : class, IView<TModel>
    where TContext : BaseContext, new();
