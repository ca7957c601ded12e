using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Keys, the focus they move, and typed text.</summary>
public static class Keyboard
{
    static readonly HashSet<KeyCode> Pressed = [],
        Holding = [],
        Released = [];
    static TypedText? typing;

    /// <summary>Escape or a back key.</summary>
    public static event Action? Back;

    public static Node? Focus { get; set; }

    public static bool Down(KeyCode k) => Pressed.Contains(k);

    public static bool Held(KeyCode k) => Holding.Contains(k);

    public static bool Up(KeyCode k) => Released.Contains(k);

    /// <summary>Moves the focus to the nearest element in a direction.</summary>
    public static void MoveFocus(Vector2 way) { }

    /// <summary>Begins to collect typed text, until it is done, cancelled or another text begins.</summary>
    public static TypedText Open(string text, TypeKind kind, int limit)
    {
        typing?.End(lost: true);
        return typing = new TypedText(text, limit);
    }

    internal static void Clear()
    {
        Pressed.Clear();
        Holding.Clear();
        Released.Clear();
        typing = null;
        Focus = null;
        Back = null;
    }

    internal static void BeginFrame()
    {
        Pressed.Clear();
        Released.Clear();
    }

    internal static void Take(InputEvent e)
    {
        if (typing is { Active: true } text)
        {
            text.Take(e);
            return;
        }
        switch (e.Kind)
        {
            case InputKind.KeyDown:
                if (e.Repeat)
                    return;
                Pressed.Add(e.Key);
                Holding.Add(e.Key);
                if (e.Key is KeyCode.Escape or KeyCode.Back)
                    TellBack();
                else if (e.Key is KeyCode.Return or KeyCode.Space && Focus.Live is { } focus)
                    Pointer.Submit(focus);
                break;
            case InputKind.KeyUp:
                Holding.Remove(e.Key);
                Released.Add(e.Key);
                break;
        }
    }

    static void TellBack()
    {
        try
        {
            Back?.Invoke();
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }
    }
}

/// <summary>A text that the player is typing.</summary>
public sealed class TypedText
{
    readonly int limit;

    internal TypedText(string text, int limit) => (Text, this.limit) = (text, limit);

    public string Text { get; set; }
    public bool Active { get; private set; } = true;
    public bool Done { get; private set; }
    public bool Cancelled { get; private set; }
    public bool LostFocus { get; private set; }

    /// <summary>Where the text is shown, so that the system's aids keep clear of it.</summary>
    public Rect Area { get; set; }

    internal void End(bool lost = false, bool cancelled = false)
    {
        Active = false;
        Done = !lost && !cancelled;
        Cancelled = cancelled;
        LostFocus = lost;
    }

    internal void Take(InputEvent e)
    {
        if (e.Kind == InputKind.Text)
            Text = limit > 0 && Text.Length + e.Text.Length > limit ? Text : Text + e.Text;
        else if (e.Kind == InputKind.KeyDown && e.Key == KeyCode.Backspace && Text.Length > 0)
            Text = Text[..^1];
        else if (e.Kind == InputKind.KeyDown && e.Key is KeyCode.Return or KeyCode.KeypadEnter)
            End();
        else if (e.Kind == InputKind.KeyDown && e.Key == KeyCode.Escape)
            End(cancelled: true);
    }
}
