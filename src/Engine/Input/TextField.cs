namespace Tarnhook.Engine;

/// <summary>Lets the player type a line. It is shown by the label on its node or below it.</summary>
public class TextField : Component, IPointerClick, ISubmit
{
    TypedText? typing;
    string text = "";

    public string Text
    {
        get => text;
        set
        {
            if (text == value)
                return;
            text = value;
            Show();
            Changed?.Invoke(value);
        }
    }

    public string Placeholder { get; set; } = "";

    /// <summary>The most characters; 0 for no limit.</summary>
    public int Limit { get; set; }
    public TypeKind Kind { get; set; }

    public event Action<string>? Changed;
    public event Action<string>? Ended;
    public event Action<string>? Submitted;
    public event Action? Selected;
    public event Action? Deselected;

    public void Select()
    {
        if (typing is { Active: true })
            return;
        typing = Keyboard.Open(text, Kind, Limit);
        Keyboard.Focus = Node;
        Selected?.Invoke();
    }

    void IPointerClick.PointerClick(PointerEvent e) => Select();

    void ISubmit.Submit(PointerEvent e) => Select();

    protected override void WhenEnabled() => Show();

    protected override void EachFrame()
    {
        if (typing is null)
            return;
        Text = typing.Text;
        if (typing.Active)
            return;
        var ended = typing;
        typing = null;
        if (ended.Done)
            Submitted?.Invoke(text);
        Ended?.Invoke(text);
        Deselected?.Invoke();
    }

    void Show()
    {
        if (this.Below<Label>() is { } label)
            label.Text =
                text.Length == 0 ? Placeholder
                : Kind == TypeKind.Password ? new string('•', text.Length)
                : Label.Escape(text);
    }
}
