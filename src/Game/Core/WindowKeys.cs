using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Ui.Shared;

namespace Tarnhook;

/// <summary>On a view whose state hears Space and Enter itself.</summary>
interface IHasOwnKeys;

/// <summary>
/// Presses the main button of the window on top: with Space and Enter, and with Escape where nothing else closes it.
/// While a lesson points at a button, that is the main one. Whatever has the focus goes first.
/// </summary>
sealed class WindowKeys
{
    /// <summary>Whoever still taps from before has not seen the window yet.</summary>
    const float SeenAfter = .4f;

    static readonly KeyCode[] keys = [KeyCode.Space, KeyCode.Return, KeyCode.KeypadEnter];

    /// <summary>Enter presses what has the focus by itself.</summary>
    static readonly KeyCode[] keysForFocus = [KeyCode.Space];

    IWindow? top;
    float seenAt;
    Node? held;

    /// <summary>In a question the first arrow frames what Space says anyway: beside it may stand a loss.</summary>
    public WindowKeys() =>
        Keyboard.ArrowsBegin = () => Game.Instance.GameStateMachine.CurrentState is IPopup ? MainButton?.Node : null;

    /// <summary>In each frame; a key counts when it has gone down and up on the same button, and that reacted both times.</summary>
    public void Update(bool canPress)
    {
        var window = BaseWindow.ActiveWindow;
        if (!ReferenceEquals(window, top))
            (top, seenAt, held) = (window, Clock.Now + SeenAfter, null);
        if (!canPress || Keyboard.HoldsAlt)
        {
            held = null;
            return;
        }
        var own = HasFocus ? keysForFocus : keys;
        if (Clock.Now >= seenAt && Array.Exists(own, Keyboard.Down))
            held = Wanted;
        if (held is null || !Array.Exists(own, Keyboard.Up))
            return;
        if (held == Wanted)
            Pointer.Submit(held);
        held = null;
    }

    Node? Wanted
    {
        get
        {
            var main = MainButton;
            if (!HasFocus || Keyboard.Focus == main?.Node)
                return main is { Reacts: true } ? main.Node : null;
            if (main is null && IsTaken)
                return null;
            // Who still taps from a fight buys nothing.
            return Keyboard.Focus?.Get<TkButton>() is { HasPrice: true } or { Reacts: false } ? null : Keyboard.Focus;
        }
    }

    /// <summary>The screen has a use of its own for the space bar, such as to cast; a signpost stands before that.</summary>
    bool IsTaken =>
        HasOwnKeys
        || !Keyboard.ArrowsMoveFocus
        || !Game.Instance.KeyboardManager.MainClicked.IsEmpty && Keyboard.Focus?.Above<Signpost>() is null;

    /// <summary>What Escape presses where it closes nothing; none before the player has seen the window.</summary>
    public TkButton? ForEscape => Clock.Now >= seenAt ? MainButton : null;

    bool HasFocus
    {
        get
        {
            for (var node = Keyboard.Focus.Live; node is not null; node = node.Parent)
                if (node == (top as Component)?.Node)
                    return true;
            return false;
        }
    }

    bool HasOwnKeys => (top as Component).Live?.Node.Below<IHasOwnKeys>() is not null;

    TkButton? MainButton
    {
        get
        {
            if (HasOwnKeys || top is not Component { Live: { } window })
                return null;
            List<TkButton> buttons = [];
            window.Node.All(buttons);
            buttons.RemoveAll(button => !button.Running || !button.IsInteractable());
            if (buttons.Find(button => button.IsMain) is { } main)
                return Taught(window.Node) is { } taught && buttons.Contains(taught) ? taught : main;
            return buttons.FindAll(IsGift) is [var gift] ? gift : null;
        }
    }

    static TkButton? Taught(Node window)
    {
        List<ClickMeCanvasFtueElement> hints = [];
        window.All(hints);
        return hints.Find(hint => hint.IsShown && hint.Button is not null)?.Button;
    }

    /// <summary>Gold is for what can be taken; where there is one such button, it is what the player has come for.</summary>
    static bool IsGift(TkButton button) => button.Node.Get<ButtonFace>()?.Tone == Skin.Gold && !button.HasPrice;
}
