using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Lets the player type a line. It is shown by the label below it, or on its node.</summary>
public class TextField : Component, IPointerDown, IPointerClick, ISubmit, IDragPossible, IDragBegin, IDrag, IDragEnd
{
    const float DoublePress = 0.4f;

    // Window pixels at density 1.
    const float SamePlace = 12;

    // The caret can stand at the very end of the label's box.
    const float CaretRoom = 4;

    TypedText? typing;
    TextCaret? caret;
    TextStyle? restingStyle;
    string text = "";
    float pressedAt = float.MinValue;
    Vector2 pressedPlace;
    bool passing;

    /// <summary>While it is typed every change shows at once.</summary>
    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (text == value)
                return;
            text = value;
            if (typing is not null && typing.Text != value)
                typing.Text = value;
            Show();
            Changed?.Invoke(value);
        }
    }

    /// <summary>Shown while there is no text.</summary>
    public string Placeholder
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = "";

    /// <summary>The most characters; 0 for no limit.</summary>
    public int Limit { get; set; }
    public TypeKind Kind { get; set; }

    /// <summary>For more than a line: what is typed is seen whole, as it will stand there.</summary>
    public bool IsMultiline { get; set; }

    public event Action<string>? Changed;

    /// <summary>Typing has ended, in whatever way.</summary>
    public event Action<string>? Ended;

    /// <summary>It has ended with Enter; comes before Ended.</summary>
    public event Action<string>? Submitted;
    public event Action? Selected;
    public event Action? Deselected;

    Label? Label => this.Below<Label>(inactive: true);

    /// <summary>Begins to type; with all of the text marked, the first letter replaces it.</summary>
    public void Select(bool all)
    {
        Select();
        if (all)
            typing?.SelectAll();
    }

    /// <summary>Begins to type.</summary>
    public void Select()
    {
        if (typing is not null || !Enabled)
            return;
        typing = Keyboard.Open(text, Kind, Limit);
        typing.Field = Node;
        BeginShowing();
        Selected?.Invoke();
    }

    void IPointerDown.PointerDown(PointerEvent e)
    {
        if (typing is null || e.Button != 0)
            return;
        if (
            Clock.Now - pressedAt < DoublePress
            && Vector2.Distance(pressedPlace, e.Screen) < SamePlace * Screen.Density
        )
            typing.SelectAll();
        else
            typing.MoveTo(At(e), Keyboard.HoldsShift);
        (pressedAt, pressedPlace) = (Clock.Now, e.Screen);
    }

    void IPointerClick.PointerClick(PointerEvent e)
    {
        if (typing is not null)
            return;
        Select();
        typing?.MoveTo(At(e), false);
        (pressedAt, pressedPlace) = (Clock.Now, e.Screen);
    }

    void ISubmit.Submit(PointerEvent e) => Select(all: true);

    // Only a field in use selects by dragging; else the list it stands in moves.
    void IDragPossible.DragPossible(PointerEvent e)
    {
        passing = typing is null;
        PassOn<IDragPossible>(e);
    }

    void IDragBegin.DragBegin(PointerEvent e) => PassOn<IDragBegin>(e);

    void IDrag.Drag(PointerEvent e)
    {
        PassOn<IDrag>(e);
        if (!passing)
            typing?.MoveTo(At(e), true);
    }

    void IDragEnd.DragEnd(PointerEvent e) => PassOn<IDragEnd>(e);

    protected override void WhenEnabled() => Show();

    protected override void EachFrame()
    {
        if (typing is null)
            return;
        Text = typing.Text;
        // Who hears of a change may have taken the field away.
        if (typing is null)
            return;
        if (!typing.Active)
        {
            End();
            return;
        }
        typing.Area = FocusMover.BoxOf(Node);
        caret?.Follow(typing, Node);
    }

    internal override void EnabledChanged()
    {
        if (!Enabled && typing is not null)
        {
            typing.End(TypingEnd.LostFocus);
            End();
        }
    }

    void End()
    {
        var ended = typing!;
        typing = null;
        StopShowing();
        if (ended.Done)
            Submitted?.Invoke(text);
        Ended?.Invoke(text);
        Deselected?.Invoke();
    }

    void PassOn<T>(PointerEvent e)
    {
        if (passing)
            Pointer.Pass<T>(this, e);
    }

    int At(PointerEvent e) => text.Length > 0 && Label is { } label ? label.Block.CaretAt(e.In(label)) : 0;

    void BeginShowing()
    {
        if (Label is not { } label)
            return;
        restingStyle = label.Style;
        // What is typed runs on in one line, of which the part around the caret is seen.
        if (!IsMultiline)
            label.Style = label.Style with { Wrap = false, End = TextEnd.Show, MinSize = 0 };
        if (!ReferenceEquals(label.Node, Node) && Node.Get<ClipArea>() is null)
        {
            Rect room = Node.Rect,
                line = label.Node.RectIn(Node);
            Node.Add(
                new ClipArea
                {
                    Padding = new Insets(line.X - room.X - CaretRoom, 0, room.XMax - line.XMax - CaretRoom, 0),
                }
            );
        }
        caret = label.Node.Add(new TextCaret(label));
        Show();
    }

    void StopShowing()
    {
        if (caret.Live is { } old)
        {
            old.Rest();
            old.Node.Remove(old);
        }
        caret = null;
        if (Label is { } label && restingStyle is not null)
            label.Style = restingStyle;
        restingStyle = null;
        Show();
    }

    void Show()
    {
        if (Owner is null || Label is not { } label)
            return;
        bool empty = typing is null ? string.IsNullOrWhiteSpace(text) : text.Length == 0;
        label.Text =
            empty ? Placeholder
            : Kind == TypeKind.Password ? new string('•', text.Length)
            : Label.Escape(text);
        label.Tint = label.Tint with { A = empty ? 0.55f : 1 };
    }
}
