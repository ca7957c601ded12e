using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>A title and what it stands for.</summary>
public sealed class ReportLabel : Component
{
    public required Label label;
    public required Label labelValue;

    public string Title
    {
        get => label.Text;
        set => label.Text = value;
    }

    public string Value
    {
        get => labelValue.Text;
        set => labelValue.Text = Label.Escape(value);
    }

    public static ReportLabel Create(Node place, At at, float titleHeight = 44)
    {
        var node = place.Child(at, "Label");
        return node.Add(
            new ReportLabel
            {
                label = node.Text(Top(titleHeight), Skin.Text.Value.Sized(32).ToLeft),
                labelValue = node.Text(Fill.Inset(0, titleHeight, 0, 0), Skin.Text.Body.Sized(26).ToLeft),
            }
        );
    }
}

/// <summary>A line to type into.</summary>
public sealed class ReportStringInputButton : Component
{
    public required TextField inputField;

    public string Value
    {
        get => inputField.Text;
        set => inputField.Text = value;
    }

    public static ReportStringInputButton Create(Node place, At at)
    {
        var typed = place.Panel(at, Skin.Well).Child(Fill.Inset(20, 0, 20, 0), "Value");
        typed.Add(new HitBox());
        typed.Add(new Label { Style = Skin.Text.Value.Sized(30).ToLeft });
        return typed.Add(new ReportStringInputButton { inputField = typed.Add(new TextField()) });
    }
}

/// <summary>One of many, and a button that does something with it.</summary>
public sealed class ReportDropdownButton : Component
{
    readonly List<TkButton> options = [];
    int chosen;

    public required TkButton button;
    public required Node list;

    /// <summary>Called with the index of the one that is chosen now.</summary>
    public Action<int>? OnValueChange { get; set; }

    public int GetValue() => chosen;

    public void SetValue(int index)
    {
        chosen = index;
        foreach (var (at, option) in options.Index())
            option.Node.Below<Label>()!.Tint = at == index ? Skin.Sun : Colour.White;
        OnValueChange?.Invoke(index);
    }

    public void ClearOptions()
    {
        foreach (var option in options)
            option.Node.Destroy();
        options.Clear();
    }

    public void SetOptions(IEnumerable<string> texts)
    {
        ClearOptions();
        foreach (var (index, text) in texts.Index())
        {
            var option = list.Tile(Centre(520, 54), Skin.Small);
            option.Text(Fill.Inset(20, 0, 20, 0), Skin.Text.Value.Sized(27).ToLeft, text);
            option.OnClick.AddListener(() => SetValue(index));
            options.Add(option);
        }
    }

    public static ReportDropdownButton Create(Node place, At at, TkButton button) =>
        place.Child(at, "Options").Add(new ReportDropdownButton { button = button, list = Rows(place, at, 6) });

    /// <summary>Rows below each other, in a list that scrolls.</summary>
    public static Node Rows(Node place, At at, float spacing)
    {
        var rows = place.Scroll(at).Content;
        rows.Add(
            new VerticalGroup
            {
                Spacing = spacing,
                ControlWidth = true,
                ExpandWidth = true,
            }
        );
        rows.Add(new FitContent { Height = true });
        return rows;
    }
}
