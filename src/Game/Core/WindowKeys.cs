using Tarnhook.Features.Tutorials;
using Tarnhook.Ui.Shared;

namespace Tarnhook;

/// <summary>On a view whose state hears Space and Enter itself.</summary>
interface IHasOwnKeys;

/// <summary>
/// Presses the main button of the window on top: with Space and Enter, and with Escape where nothing else closes it.
/// While a lesson points at a button, that is the main one.
/// </summary>
sealed class WindowKeys
{
    /// <summary>Whoever still taps from before has not seen the window yet.</summary>
    const float SeenAfter = .4f;

    static readonly KeyCode[] keys = [KeyCode.Space, KeyCode.Return, KeyCode.KeypadEnter];

    IWindow? top;
    float seenAt;
    IWindow? pressed;

    /// <summary>In each frame; a key counts when it has gone down and up on the same window.</summary>
    public void Update(bool canPress)
    {
        var window = BaseWindow.ActiveWindow;
        if (!ReferenceEquals(window, top))
            (top, seenAt, pressed) = (window, Clock.Now + SeenAfter, null);
        if (!canPress || HasFocus || Keyboard.HoldsAlt)
        {
            pressed = null;
            return;
        }
        if (Clock.Now >= seenAt && Array.Exists(keys, Keyboard.Down))
            pressed = top;
        if (pressed is null || !Array.Exists(keys, Keyboard.Up))
            return;
        pressed = null;
        MainButton?.Press();
    }

    /// <summary>What Escape presses where it closes nothing; none before the player has seen the window.</summary>
    public TkButton? ForEscape => Clock.Now >= seenAt ? MainButton : null;

    /// <summary>Enter presses what has the focus, and no other button.</summary>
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

    TkButton? MainButton
    {
        get
        {
            if (top is not Component { Live: { } window } || window.Node.Below<IHasOwnKeys>() is not null)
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
