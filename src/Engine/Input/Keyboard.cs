using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Keys, the focus they move, and typed text.</summary>
public static class Keyboard
{
    static readonly HashSet<KeyCode> Pressing = [],
        Released = [],
        Reported = [],
        Holding = [];

    /// <summary>Escape or a back key.</summary>
    public static event Action? Back;

    /// <summary>The element that Enter presses; a frame is drawn around it. A press of the pointer takes it away.</summary>
    public static Node? Focus
    {
        get => FocusMover.Focus;
        set => FocusMover.Focus = value;
    }

    /// <summary>Off while a screen has a use of its own for the arrow keys. Tab always moves the focus.</summary>
    public static bool ArrowsMoveFocus { get; set; } = true;

    /// <summary>Where the arrow keys begin in a window that the focus has not been in; without an answer at its first element.</summary>
    public static Func<Node?>? ArrowsBegin { get; set; }

    /// <summary>
    /// Whoever lies over everything else takes the keyboard: he hears each key first, also while something is typed, and
    /// answers whether it was meant for him. What is left types and moves the focus; nobody else hears a key, or Escape.
    /// </summary>
    public static Func<KeyCode, bool>? Captor
    {
        get;
        set
        {
            field = value;
            Pressing.Clear();
            Reported.Clear();
        }
    }

    /// <summary>The text that is being typed; its keys are not reported.</summary>
    internal static TypedText? Typing { get; private set; }

    public static bool IsTyping => Typing is { Active: true };

    internal static bool HoldsShift => Holding.Contains(KeyCode.LeftShift) || Holding.Contains(KeyCode.RightShift);

    /// <summary>For shortcuts: control, or the command key. Windows adds a control to AltGr, which only writes letters.</summary>
    internal static bool HoldsControl =>
        Holding.Contains(KeyCode.LeftControl) && !Holding.Contains(KeyCode.RightAlt)
        || Holding.Contains(KeyCode.RightControl)
        || Holding.Contains(KeyCode.LeftSystem);

    /// <summary>For shortcuts: what is pressed with it means something else.</summary>
    public static bool HoldsAlt => Holding.Contains(KeyCode.LeftAlt) || Holding.Contains(KeyCode.RightAlt);

    /// <summary>Pressed in this frame.</summary>
    public static bool Down(KeyCode k) => Pressing.Contains(k);

    public static bool Held(KeyCode k) => Reported.Contains(k);

    public static bool Up(KeyCode k) => Released.Contains(k);

    /// <summary>Moves the focus to the nearest element in a direction; the first time to where the arrows begin.</summary>
    public static void MoveFocus(Vector2 way) => FocusMover.Move(way);

    /// <summary>Leads a player who uses keys to an element, with the frame around it.</summary>
    public static void LeadFocus(Node to) => FocusMover.Lead(to);

    /// <summary>Begins to collect typed text, until it is done, cancelled or another text begins.</summary>
    public static TypedText Open(string text, TypeKind kind, int limit)
    {
        Typing?.End(TypingEnd.LostFocus);
        return Typing = new TypedText(text, kind, limit);
    }

    internal static void Clear()
    {
        Pressing.Clear();
        Released.Clear();
        LetGo();
        Typing = null;
        Back = null;
        Captor = null;
        ArrowsMoveFocus = true;
        ArrowsBegin = null;
        FocusMover.Clear();
    }

    internal static void BeginFrame()
    {
        Pressing.Clear();
        Released.Clear();
        if (Typing is { Active: false })
            Typing = null;
    }

    /// <summary>The window has lost the keyboard: no key will be seen going up.</summary>
    internal static void LetGo()
    {
        Reported.Clear();
        Holding.Clear();
    }

    /// <summary>The pointer was pressed there: who types elsewhere has finished.</summary>
    internal static void PointerPressed(Node? target)
    {
        if (Typing is { Active: true } text && !text.IsAt(target))
            text.End(TypingEnd.LostFocus);
        FocusMover.Leave(target);
    }

    internal static void Take(InputEvent e)
    {
        if (e.Kind == InputKind.KeyUp)
        {
            Holding.Remove(e.Key);
            // One that was typed was never reported as pressed.
            if (Reported.Remove(e.Key))
                Released.Add(e.Key);
            return;
        }
        if (e.Kind == InputKind.KeyDown)
            Holding.Add(e.Key);
        if (e.Kind == InputKind.KeyDown && !e.Repeat && CaptorTakes(e.Key))
            return;
        if (Typing is { Active: true } text)
        {
            TextKeys.Take(text, e);
            // Tab ends the text and goes on to the next element.
            if (e.Key != KeyCode.Tab)
                return;
        }
        if (e.Kind == InputKind.KeyDown)
            Press(e);
    }

    static void Press(InputEvent e)
    {
        if (!e.Repeat && Captor is null)
        {
            Pressing.Add(e.Key);
            Reported.Add(e.Key);
        }
        switch (e.Key)
        {
            case KeyCode.Tab:
                FocusMover.Next(HoldsShift ? -1 : 1);
                break;
            case KeyCode.Left when ArrowsMove:
                MoveFocus(-Vector2.UnitX);
                break;
            case KeyCode.Right when ArrowsMove:
                MoveFocus(Vector2.UnitX);
                break;
            case KeyCode.Up when ArrowsMove:
                MoveFocus(Vector2.UnitY);
                break;
            case KeyCode.Down when ArrowsMove:
                MoveFocus(-Vector2.UnitY);
                break;
            case KeyCode.Return or KeyCode.KeypadEnter when !e.Repeat && !HoldsAlt && Focus.Live is { } focus:
                if (CanvasGroup.InteractableAbove(focus))
                    Pointer.Submit(focus);
                break;
            case KeyCode.Escape or KeyCode.Back when !e.Repeat && Captor is null:
                TellBack();
                break;
        }
    }

    static bool ArrowsMove => ArrowsMoveFocus || Captor is not null;

    static bool CaptorTakes(KeyCode key)
    {
        try
        {
            return Captor?.Invoke(key) == true;
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
            return true;
        }
    }

    static void TellBack()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Back))
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }
}
