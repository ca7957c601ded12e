using System.Globalization;

namespace Tarnhook.Engine;

enum TypingEnd
{
    Done,
    Cancelled,
    LostFocus,
}

/// <summary>A text that the player is typing, with its caret and selection.</summary>
public sealed class TypedText
{
    string before;
    readonly TypeKind kind;
    readonly int limit;
    string text;

    internal TypedText(string text, TypeKind kind, int limit)
    {
        (this.text, before, this.kind, this.limit) = (text, text, kind, limit);
        Caret = Anchor = text.Length;
    }

    public string Text
    {
        get => text;
        set
        {
            text = value;
            Caret = Anchor = text.Length;
            // Who empties the line has taken what stood there, such as a message that is sent.
            if (value.Length == 0)
                before = "";
        }
    }

    public bool Active { get; private set; } = true;

    /// <summary>Ended with Enter.</summary>
    public bool Done { get; private set; }

    /// <summary>Ended with Escape; the text is the one it began with.</summary>
    public bool Cancelled { get; private set; }

    /// <summary>Something else was pressed.</summary>
    public bool LostFocus { get; private set; }

    /// <summary>Where the text is shown, in window pixels, so that the system's aids keep clear of it.</summary>
    public Rect Area { get; set; }

    internal TypeKind Kind => kind;

    /// <summary>The field it belongs to: pressing there does not end it.</summary>
    internal Node? Field { get; set; }

    /// <summary>Where the next character goes.</summary>
    internal int Caret { get; private set; }

    /// <summary>The other end of the selection; at the caret when there is none.</summary>
    internal int Anchor { get; private set; }
    internal int From => Math.Min(Caret, Anchor);
    internal int To => Math.Max(Caret, Anchor);
    internal string Selected => text[From..To];

    internal bool IsAt(Node? target)
    {
        if (Field is null)
            return Area.Contains(Pointer.Position);
        for (var node = target; node is not null; node = node.Parent)
            if (ReferenceEquals(node, Field))
                return true;
        return false;
    }

    internal void End(TypingEnd how)
    {
        if (!Active)
            return;
        Active = false;
        Done = how == TypingEnd.Done;
        Cancelled = how == TypingEnd.Cancelled;
        LostFocus = how == TypingEnd.LostFocus;
        if (Cancelled)
            text = before;
    }

    internal void MoveTo(int caret, bool select)
    {
        Caret = Math.Clamp(caret, 0, text.Length);
        if (!select)
            Anchor = Caret;
    }

    internal void SelectAll() => (Anchor, Caret) = (0, text.Length);

    /// <summary>In place of the selection, as far as the kind of text and its limit allow.</summary>
    internal void Insert(string typed)
    {
        // Lines that were copied run on in one.
        var line = typed.Trim('\r', '\n').ReplaceLineEndings(" ").Replace('\t', ' ');
        var fitting = string.Concat(line.Select(Plain).Where(IsAllowed));
        if (limit > 0)
        {
            int room = Math.Max(0, limit - (text.Length - Selected.Length));
            if (fitting.Length > room)
            {
                // Not through the middle of a character.
                while (room > 0 && Characters.Extends(fitting, room))
                    room--;
                fitting = fitting[..room];
            }
        }
        if (fitting.Length == 0 && typed.Length > 0)
            return;
        int at = From;
        text = string.Concat(text.AsSpan(0, at), fitting, text.AsSpan(To));
        Caret = Anchor = at + fitting.Length;
    }

    /// <summary>The selection, or what lies between the caret and a place.</summary>
    internal void Erase(int upTo)
    {
        if (Caret == Anchor)
            Anchor = upTo;
        Insert("");
    }

    /// <summary>One character further, or one word.</summary>
    internal int Step(int way, bool word)
    {
        int at = Caret;
        do
        {
            at += way;
            while (at > 0 && at < text.Length && Characters.Extends(text, at))
                at += way;
        } while (word && at > 0 && at < text.Length && !(text[at - 1] == ' ' && text[at] != ' '));
        return Math.Clamp(at, 0, text.Length);
    }

    /// <summary>An Arabic keyboard has digits of its own; numbers and codes are read in the usual ones.</summary>
    char Plain(char c) =>
        kind is TypeKind.Number or TypeKind.Code && char.IsDigit(c)
            ? (char)('0' + CharUnicodeInfo.GetDecimalDigitValue(c))
            : c;

    bool IsAllowed(char c) =>
        kind switch
        {
            TypeKind.Number => char.IsAsciiDigit(c) || c is '-' or '.' or ',',
            _ => !char.IsControl(c) && c is not ('\u2028' or '\u2029'),
        };
}

/// <summary>What keys do to a text that is being typed.</summary>
static class TextKeys
{
    public static void Take(TypedText text, InputEvent e)
    {
        if (e.Kind == InputKind.Text)
        {
            text.Insert(e.Text);
            return;
        }
        bool control = Keyboard.HoldsControl,
            select = Keyboard.HoldsShift;
        // The arrow keys go where they point, also in a text that runs left.
        int right = Bidi.StartsRight(text.Text) ? -1 : 1;
        switch (e.Key)
        {
            // The press that has opened the field may still be held.
            case KeyCode.Return or KeyCode.KeypadEnter when !e.Repeat:
                text.End(TypingEnd.Done);
                break;
            case KeyCode.Escape or KeyCode.Back:
                text.End(TypingEnd.Cancelled);
                break;
            case KeyCode.Tab:
                text.End(TypingEnd.LostFocus);
                break;
            case KeyCode.Backspace:
                text.Erase(text.Step(-1, control));
                break;
            case KeyCode.Delete:
                text.Erase(text.Step(1, control));
                break;
            case KeyCode.Left or KeyCode.Right:
                int way = e.Key == KeyCode.Right ? right : -right;
                // From a selection one first comes to its end.
                if (!select && text.From != text.To)
                    text.MoveTo(way < 0 ? text.From : text.To, false);
                else
                    text.MoveTo(text.Step(way, control), select);
                break;
            case KeyCode.Home or KeyCode.Up:
                text.MoveTo(0, select);
                break;
            case KeyCode.End or KeyCode.Down:
                text.MoveTo(text.Text.Length, select);
                break;
            case KeyCode.A when control:
                text.SelectAll();
                break;
            case KeyCode.C or KeyCode.X when control && text.From != text.To && text.Kind != TypeKind.Password:
                Desktop.Clipboard = text.Selected;
                if (e.Key == KeyCode.X)
                    text.Insert("");
                break;
            case KeyCode.V when control:
                text.Insert(Desktop.Clipboard);
                break;
        }
    }
}
