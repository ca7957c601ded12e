using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>The stack of screens and popups. Its changes run one after another, each to its end.</summary>
/// <remarks>
/// Nothing stops the queue for good: a hook that fails is logged and the change goes on; a transition or load that
/// does not end in time counts as ended. A change asked for from inside a hook runs after the present one.
/// </remarks>
public abstract partial class StateMachine<TGame>
    : BaseManager<TGame>,
        IStateMachine,
        ISetupable<StateMachine<TGame>, BaseStateManagerModel>
    where TGame : IGame
{
    static readonly Func<IState, bool> isNoPopup = static s => !s.IsPopupState();

    readonly List<IState> states = [];
    readonly List<IState> releaseStateWaitList = [];
    readonly Queue<StateCommand> statesQueue = new();

    /// <summary>They close as soon as nothing lies above them.</summary>
    readonly HashSet<IState> closingLater = [];
    BaseStateManagerModel? statesModel;

    /// <summary>No longer on the stack, but seen until its successor is there.</summary>
    IState? replaced;
    bool isRunning;

    public event Action<IState?>? BeforeStateChanged;
    public event Action<IState?>? AfterStateChanged;

    /// <summary>Seconds of real time after which a transition counts as ended.</summary>
    public float LongestTransition { get; set; } = 8;

    public virtual string Name => GetType().Name;
    public IState? CurrentState => states.Count > 0 ? states[^1] : null;
    public IState? PreviousState => states.Count > 1 ? states[^2] : null;
    public IEnumerable<IState> States => states;

    /// <summary>A change is under way or waits.</summary>
    public bool IsChanging => isRunning;

    /// <summary>Another change waits for the end of the present one.</summary>
    public bool HasMoreToCome => statesQueue.Count > 0;

    protected IStateAnimationProcessor? AnimationProcessor => statesModel?.AnimationProcessor;

    public StateMachine<TGame> Setup(BaseStateManagerModel model)
    {
        statesModel = model;
        return this;
    }

    public virtual TState ChangeState<TState, TModel>(
        TModel model,
        ChangeStateFlag changeFlag = ChangeStateFlag.Add,
        string? oldStateAnimation = null,
        string? newStateAnimation = null,
        Action<TState>? onCreate = null
    )
        where TState : class, IWindowState<TState, TModel>, new()
    {
        var state = CreateState<TState>(changeFlag);
        Faults.Run(state, model, static (s, m) => s.Setup(m));
        if (onCreate is not null)
            Faults.Run(state, onCreate);
        Enqueue(new(changeFlag, state, oldStateAnimation, newStateAnimation));
        return state;
    }

    public virtual TState ChangeState<TState>(
        ChangeStateFlag changeFlag = ChangeStateFlag.Add,
        string? oldStateAnimation = null,
        string? newStateAnimation = null
    )
        where TState : class, IState, new()
    {
        var state = CreateState<TState>(changeFlag);
        Enqueue(new(changeFlag, state, oldStateAnimation, newStateAnimation));
        return state;
    }

    public virtual T AddState<T>()
        where T : class, IState, new() => AddState<T>(null, null);

    public virtual T AddState<T>(string? oldStateAnimation, string? newStateAnimation)
        where T : class, IState, new() => ChangeState<T>(ChangeStateFlag.Add, oldStateAnimation, newStateAnimation);

    public virtual T PopAndAddState<T>()
        where T : class, IState, new() => PopAndAddState<T>(null, null);

    public virtual T PopAndAddState<T>(string? oldStateAnimation, string? newStateAnimation)
        where T : class, IState, new() => ChangeState<T>(ChangeStateFlag.Replace, oldStateAnimation, newStateAnimation);

    public virtual void RemoveLastState() => Enqueue(new(ChangeStateFlag.RemoveLast));

    public void Close(IState state) => Enqueue(new(ChangeStateFlag.RemoveLast, Closing: state));

    public void PopManyStates(Func<IState, bool> stopCondition) =>
        Enqueue(new(ChangeStateFlag.Clear, StopCondition: stopCondition));

    public void CloseAllPopupStates() => PopManyStates(isNoPopup);

    public virtual bool HasState<T>() => TryGetState<T>(out _);

    public bool TryGetState<T>(out T? state)
    {
        foreach (var each in states)
            if (each is T found)
            {
                state = found;
                return true;
            }
        state = default;
        return false;
    }

    public override void UpdateManager()
    {
        base.UpdateManager();
        for (var i = states.Count - 1; i >= 0 && i < states.Count; i--)
            Faults.Run(states[i], static s => s.UpdateState());
        if (CurrentState is { IsActive: true })
            ReleaseWaitingStates();
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        IState?[] left = [.. states, .. releaseStateWaitList, replaced, .. statesQueue.Select(c => c.NewState)];
        foreach (var state in left)
            if (state is not null)
                Faults.Run(state, static s => s.ReleaseState());
        replaced = null;
        states.Clear();
        releaseStateWaitList.Clear();
        statesQueue.Clear();
    }

    protected virtual void BeforeChangeStateAnimation() => Game.WindowManager.Refresh(WindowLayer.WINDOW);

    protected virtual void AfterChangeStateAnimation() => Game.WindowManager.Refresh(WindowLayer.WINDOW);

    T CreateState<T>(ChangeStateFlag changeFlag)
        where T : class, IState, new()
    {
        if (changeFlag is not (ChangeStateFlag.Add or ChangeStateFlag.Replace))
            throw new ArgumentException("A new state is added or replaces another.", nameof(changeFlag));
        return CreateState<T>();
    }

    T CreateState<T>()
        where T : class, IState, new()
    {
        var state = new T();
        state.SetupWithGame(Game);
        state.SetupStateManager(this);
        Faults.Run(state, static s => s.CreateState());
        return state;
    }

    void Enqueue(StateCommand command)
    {
        if (IsReleased)
        {
            // Asked for by something that ends with the game.
            Drop(command);
            return;
        }
        statesQueue.Enqueue(command);
        if (!isRunning)
            MainThread.Forget(ProcessCommandQueue());
    }

    async Task ProcessCommandQueue()
    {
        isRunning = true;
        // Whoever closes a window from inside it goes on with what it still has to do there.
        if (statesQueue.Peek().ChangeFlag != ChangeStateFlag.Add)
            await Frames.Next(FramePoint.AfterLate);
        while (!IsReleased && statesQueue.TryDequeue(out var command))
            try
            {
                if (CurrentState is ILastState)
                    Drop(command);
                else
                    await Process(command);
            }
            catch (Exception e)
            {
                // Not even the machine's own mistakes leave the player without a window that answers.
                Faults.Report(e, this);
                LoadTopState();
            }
        isRunning = false;
        // The window until which they were to be seen may have failed.
        ReleaseWaitingStates();
    }

    static void Drop(StateCommand command)
    {
        if (command.NewState is { } unseen)
            Faults.Run(unseen, static s => s.ReleaseState());
    }

    async Task Process(StateCommand command)
    {
        switch (command.ChangeFlag)
        {
            case ChangeStateFlag.Clear:
                Clear(command.StopCondition!);
                break;
            case ChangeStateFlag.RemoveLast when command.Closing is { } state && state != CurrentState:
                if (states.Contains(state))
                    closingLater.Add(state);
                break;
            case ChangeStateFlag.RemoveLast:
                await ProcessRemoveLastState();
                break;
            default:
                await Push(command);
                break;
        }
    }

    async Task Push(StateCommand command)
    {
        var state = command.NewState!;
        Tell(BeforeStateChanged, state);
        var place = command.ChangeFlag == ChangeStateFlag.Add ? FindPlace(state) : null;
        if (place is not null)
            PopUntil(each => each == place);
        var old = CurrentState;
        // What every window returns to gives its place to no other: nothing would be left to return to.
        if (
            (place is not null || command.ChangeFlag == ChangeStateFlag.Replace)
            && old is not null
            && (old is not IHubState || state is IHubState)
        )
        {
            Faults.Run(old, static s => s.MarkToDestroy());
            states.Remove(old);
            closingLater.Remove(old);
            replaced = old;
        }
        if (state is IClearStackState)
            PopUntil(static s => s is IHubState);
        states.Add(state);
        if (old is { IsActive: true })
            Faults.Run(old, static s => s.PauseState());
        if (state is IWindowState windowState)
            await Open(windowState, old, command);
        else
        {
            Start(state, old);
            await Animate(old, state, command.OldStateAnimation, command.NewStateAnimation);
        }
    }

    /// <summary>
    /// Whose place a new state takes, when it isn't to come above all others: what lies above that one goes. None for most.
    /// </summary>
    protected virtual IState? FindPlace(IState state) => null;

    void Start(IState state, IState? old)
    {
        Faults.Run(state, static s => s.StartState());
        OnChangeState(old, state);
    }

    /// <summary>Plays the way from one state to the next, and resumes that.</summary>
    async Task Animate(IState? old, IState state, string? oldAnimation, string? newAnimation)
    {
        Faults.Run(this, static m => m.BeforeChangeStateAnimation());
        if (old is { IsDestroyed: false })
            Faults.Run(
                old,
                old.MarkedToDestroy ? AnimationType.OldStateAnimation : AnimationType.PauseStateAnimation,
                static (s, t) => s.BeforeAnimation(t)
            );
        Faults.Run(state, static s => s.BeforeAnimation(AnimationType.NewStateAnimation));
        if (AnimationProcessor is { } processor)
            await Play(state, done => processor.Animate(old, state, oldAnimation, newAnimation, done));
        if (IsReleased)
            return;
        if (old is { IsDestroyed: false })
        {
            Faults.Run(old, static s => s.AfterAnimation(AnimationType.OldStateAnimation));
            if (old.MarkedToDestroy)
                StopAndRelease(old);
        }
        Faults.Run(state, static s => s.AfterAnimation(AnimationType.NewStateAnimation));
        Faults.Run(this, static m => m.AfterChangeStateAnimation());
        Faults.Run(state, static s => s.ResumeState());
        ReleaseWaitingStates();
        if (old is { IsDestroyed: true })
            Faults.Run(old, static s => s.AfterFullClose());
    }

    /// <summary>One request has one end of its own: when the animation reports it, or when it has taken too long.</summary>
    async Task Play(IState state, Action<Action> request)
    {
        var end = new TaskCompletionSource();
        if (!Faults.Run(request, r => r(() => end.TrySetResult())))
            end.TrySetResult();
        if (!await InTime(end.Task, LongestTransition))
            Logger.Error($"The transition to {state.Name} did not end in time");
    }

    static async Task<bool> InTime(Task task, float seconds)
    {
        if (task.IsCompleted)
            return true;
        using var limit = new CancellationTokenSource();
        var first = await Task.WhenAny(task, Frames.Seconds(seconds, real: true, limit.Token));
        limit.Cancel();
        return first == task;
    }

    /// <summary>Closes the top; the last state of all stays.</summary>
    protected virtual Task ProcessRemoveLastState() => states.Count < 2 ? Task.CompletedTask : CloseTop();

    protected async Task CloseTop()
    {
        if (CurrentState is not { } closing)
            return;
        Faults.Run(closing, static s => s.BeforeAnimation(AnimationType.OldStateAnimation));
        if (AnimationProcessor is { } processor)
            await Play(closing, done => processor.AnimateReturn(closing, PreviousState, done));
        if (IsReleased)
            return;
        Pop(closing);
        Tell(BeforeStateChanged, CurrentState);
        LoadTopState();
        OnChangeState(closing, CurrentState);
        Faults.Run(closing, static s => s.AfterFullClose());
        // When another window opens right away, the old one is seen until that is there.
        if (
            closing.ShouldWaitForRelease
            && statesQueue.TryPeek(out var next)
            && next.ChangeFlag is ChangeStateFlag.Add or ChangeStateFlag.Replace
        )
            releaseStateWaitList.Add(closing);
        else
        {
            Faults.Run(closing, static s => s.ReleaseState());
            Game.WindowManager.ForceRefresh();
        }
    }

    void Clear(Func<IState, bool> stopCondition)
    {
        var old = CurrentState;
        // What the player was to be called back to may have gone meanwhile.
        if (!PopUntil(state => state is IHubState || stopCondition(state)))
            return;
        Tell(BeforeStateChanged, CurrentState);
        LoadTopState();
        OnChangeState(old, CurrentState);
    }

    bool PopUntil(Func<IState, bool> stopCondition)
    {
        var any = false;
        while (CurrentState is { } top && !stopCondition(top))
        {
            Pop(top);
            Faults.Run(top, static s => s.ReleaseState());
            any = true;
        }
        return any;
    }

    void Pop(IState state)
    {
        states.Remove(state);
        closingLater.Remove(state);
        Faults.Run(state, static s => s.PauseState());
        Faults.Run(state, static s => s.StopState());
    }

    void LoadTopState()
    {
        if (CurrentState is not { IsActive: false, IsDestroyed: false } top)
            return;
        Faults.Run(top, static s => s.ResumeState());
        ReleaseWaitingStates();
        if (closingLater.Remove(top))
            Close(top);
    }

    void ReleaseWaitingStates()
    {
        if (releaseStateWaitList.Count == 0)
            return;
        var waiting = releaseStateWaitList.ToArray();
        releaseStateWaitList.Clear();
        foreach (var state in waiting)
            Faults.Run(state, static s => s.ReleaseState());
    }

    void StopAndRelease(IState state)
    {
        if (state == replaced)
            replaced = null;
        Faults.Run(state, static s => s.StopState());
        Faults.Run(state, static s => s.ReleaseState());
    }

    void OnChangeState(IState? from, IState? to)
    {
        Logger.Info($"State machine {Name} state changed from {from?.Name ?? "null"} to {to?.Name ?? "null"}");
        Tell(AfterStateChanged, to);
    }

    static void Tell(Action<IState?>? listeners, IState? state)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Faults.Run(state, listener);
    }
}
