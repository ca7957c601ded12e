using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Tweens;

namespace Tarnhook;

/// <summary>Covers its window while it is shown.</summary>
interface ILiesAbove
{
    void PutAway();
}

/// <summary>
/// A whole window that may lie above another of its kind, as it shows something of its own: the profile of a friend who was
/// pressed in one's own, a pack that comes while another is open.
/// </summary>
interface IOneOfMany;

/// <summary>The stack of the game's screens and popups. A whole window is there once.</summary>
public partial class GameStateMachine : StateMachine<Game>
{
    readonly WindowKeys windowKeys = new();
    float hasNoticedAt;

    protected override bool UseTransactionsForLoadingWindows =>
        PerformanceControlManager.UseTransactionsForLoadingWindows;
    protected override bool UseSyncLoadingForWindows => PerformanceControlManager.UseSyncLoadingWindows;

    public override void OnCreated()
    {
        var transitions = new StateAnimationProcessor();
        foreach (var transition in WindowTransitions.All)
            transitions.AddGlobal(transition);
        Setup(new(GameWindows.States, transitions));
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Keyboard.Back += OnNativeBackButtonClicked;
    }

    public override void OnGameStopped()
    {
        Keyboard.Back -= OnNativeBackButtonClicked;
        base.OnGameStopped();
    }

    public override void UpdateManager()
    {
        base.UpdateManager();
        windowKeys.Update(IsReady);
    }

    /// <summary>Whoever is led to a window that lies below already is back there: the new one takes its place.</summary>
    public override TState ChangeState<TState, TModel>(
        TModel model,
        ChangeStateFlag changeFlag = ChangeStateFlag.Add,
        string? oldStateAnimation = null,
        string? newStateAnimation = null,
        Action<TState>? onCreate = null
    )
    {
        if (changeFlag == ChangeStateFlag.Add && LiesBelow<TState>() && IsThereOnce<TState>())
            changeFlag = BringForward<TState>();
        return base.ChangeState(model, changeFlag, oldStateAnimation, newStateAnimation, onCreate);
    }

    /// <summary>Nobody is called back from a match that he has gone to from there.</summary>
    bool LiesBelow<T>() =>
        States.Reverse().TakeWhile(static state => state is not IContestMainscreen).Any(state => state is T);

    static bool IsThereOnce<T>() =>
        !typeof(T).IsAssignableTo(typeof(IOneOfMany))
        && GameWindows.States.GetWindowEntry<T>() is { Window.Size: WindowSize.FULLSCREEN };

    /// <summary>
    /// What whole windows do by themselves, for a popup: closes what lies above one of this kind, so that another takes its
    /// place. <c>ChangeState&lt;T, M&gt;(model, BringForward&lt;T&gt;())</c>
    /// </summary>
    public ChangeStateFlag BringForward<T>()
    {
        if (!LiesBelow<T>())
            return ChangeStateFlag.Add;
        PopManyStates(static state => state is T);
        return ChangeStateFlag.Replace;
    }

    /// <summary>A window goes without being asked to, and so many seconds later everybody has noticed.</summary>
    public void LeaveByItself(float noticing) => hasNoticedAt = Clock.Now + noticing;

    /// <summary>Who presses a key now has still meant the window that has gone by itself.</summary>
    public bool HasJustLeft => Clock.Now < hasNoticedAt;

    /// <summary>The back key reaches the top window, unless something covers all windows or a change is under way.</summary>
    public void OnNativeBackButtonClicked()
    {
        if (!IsReady || HasJustLeft || CurrentState is not { } state)
            return;
        if (Unfolded() is { } fold)
        {
            fold();
            Sound.PlaySmall("back");
            return;
        }
        var main = windowKeys.ForEscape;
        Faults.Run(state, static s => s.OnNativeBackButtonClicked());
        if (IsReady && CurrentState == state)
        {
            // A button that has come only now, with all cards of a pack, has not been read yet.
            if (main == windowKeys.ForEscape)
                main?.Press();
        }
        else
            // As the button that leads back.
            Sound.PlaySmall("back");
    }

    /// <summary>How to close what lies over its window, such as a list, a menu or a card: it goes first.</summary>
    static Action? Unfolded()
    {
        if (BaseWindow.ActiveWindow?.ControlAccess.MainView is not Component window)
            return null;
        List<PickerView> lists = [];
        window.All(lists);
        return lists.Find(each => each.Model?.ExpandedState.Value == TarnhookStateSwitch.On) is { } list
                ? list.ExpandClicked.Invoke
            : window.Below<FullscreenBlendeElement>() is { } behind ? behind.clicked.Invoke
            : window.Below<ILiesAbove>() is { } above ? above.PutAway
            : null;
    }

    bool IsReady =>
        CurrentState is { IsActive: true }
        && !IsChanging
        && !Game.WindowManager.IsBlocking
        && BaseWindow.ActiveWindow?.ControlAccess.Overlay is not OverlayView { IsHeld: true };
}
