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

/// <summary>A popup that is there once, as whole windows are.</summary>
interface IOneAtATime;

/// <summary>
/// A window whose things the player has not taken yet. As from a match, nobody is called back from there to what lies below:
/// that would take them from him.
/// </summary>
interface IHandsOut;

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

    /// <summary>What the player can be called back to.</summary>
    IEnumerable<IState> WithinReach =>
        States.Reverse().TakeWhile(static state => state is not (IContestMainscreen or IHandsOut));

    /// <summary>Whoever is led to a window that lies below already is back there: the new one takes its place.</summary>
    protected override IState? FindPlace(IState state) =>
        state is IWindowState && IsThereOnce(state)
            ? WithinReach.FirstOrDefault(each => each.GetType() == state.GetType())
            : null;

    static bool IsThereOnce(IState state) =>
        state is IOneAtATime
        || state is not IOneOfMany
            && GameWindows.States.GetWindowEntry(state.GetType()) is { Window.Size: WindowSize.FULLSCREEN };

    /// <summary>Closes what lies above the last window of this kind, if the player can be called back there.</summary>
    /// <returns>None where it has to be opened.</returns>
    public T? GoBackTo<T>(Func<T, bool>? fits = null)
        where T : class, IState
    {
        var open = WithinReach.OfType<T>().FirstOrDefault(fits ?? (static _ => true));
        if (open is not null)
            PopManyStates(state => state == open);
        return open;
    }

    /// <summary>A window goes without being asked to, and so many seconds later everybody has noticed.</summary>
    public void LeaveByItself(float noticing) => hasNoticedAt = Clock.Now + noticing;

    /// <summary>Who presses now has still meant the window that has gone by itself.</summary>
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
