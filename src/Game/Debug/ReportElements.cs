/*
 * Builds the parts of the makers' panel: shared styles, a button, a label pair, a text field and
 * the row for one ReporterCommand. Each component has a static Create that makes its nodes and
 * attaches it to them. ReportCommandRow joins the others: AddValue ties each field or choice
 * button to a ReporterValue, and pressing the title leads through Do to Run, which runs the
 * command with those values and tells the KilnReporter the outcome. The texts live in the
 * command's values, not in the row.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>How the makers' panel looks: deep water, small type, nothing that moves.</summary>
static class ReportLook
{
    /// <summary>
    /// Static fields are set in the order in which they stand: Marked copies Plate, so it has to
    /// stay below it.
    /// </summary>
    public static readonly Colour Ground = Colour.Hex("#06202BF7");
    public static readonly Colour Bar = Colour.Hex("#0A3140");

    public static readonly TextStyle Text = Skin.Text.Label.Sized(26).In(Skin.Cream) with { MinSize = 16 };
    public static readonly TextStyle Quiet = Skin.Text.Label.Sized(25) with { MinSize = 16 };
    public static readonly TextStyle Heading = Skin.Text.Small.Sized(24).In(Skin.Sun).ToLeft;

    /// <summary>What can be pressed.</summary>
    public static readonly PanelLook Plate = new(Colour.Hex("#17556A"), Colour.Hex("#114455"))
    {
        Radius = 10,
        Rim = Colour.Hex("#8FDCE430"),
        RimBelow = Colour.Hex("#00000000"),
        Edge = 0,
        Shadow = 0,
        Nets = false,
    };

    /// <summary>The tab that is open, the row that Enter does.</summary>
    public static readonly PanelLook Marked = Plate with
    {
        Top = Colour.Hex("#2B8FAF"),
        Bottom = Colour.Hex("#1F7592"),
    };

    /// <summary>What can be typed into.</summary>
    public static readonly PanelLook Well = Skin.Well with { Radius = 10 };

    public static float WidthOf(string title) => 44 + 16 * title.Length;
}

/// <summary>A title that can be pressed.</summary>
public sealed class ReportButton : Component
{
    public required TkButton button;
    public required TileFace face;
    public required Label buttonText;

    /// <summary>
    /// The raw text is kept here and the label gets the escaped one, so ReportChooser can hand on
    /// exactly the choice it was given. The setter uses buttonText, so an initializer has to set
    /// that first.
    /// </summary>
    public required string Title
    {
        get;
        set => buttonText.Text = Label.Escape(field = value);
    }

    public bool IsMarked
    {
        set => face.Look = value ? ReportLook.Marked : ReportLook.Plate;
    }

    public static ReportButton Create(Node place, At at, string title, Action? pressed = null, bool isToLeft = false)
    {
        var button = place.Tile(at, ReportLook.Plate);
        if (pressed is not null)
            button.OnClick.AddListener(pressed);
        return button.Node.Add(
            new ReportButton
            {
                button = button,
                face = button.Node.Get<TileFace>()!,
                buttonText = button.Text(Fill.Inset(16, 0, 16, 0), isToLeft ? ReportLook.Text.ToLeft : ReportLook.Text),
                Title = title,
            }
        );
    }
}

/// <summary>A title and what it stands for.</summary>
public sealed class ReportLabel : Component
{
    public required Label label;
    public required Label labelValue;

    public string Title
    {
        get => label.Text;
        set => label.Text = Label.Escape(value);
    }

    public string Value
    {
        get => labelValue.Text;
        set => labelValue.Text = Label.Escape(value);
    }

    public static ReportLabel Create(Node place, At at, string title, float titleWidth = 260)
    {
        var node = place.Child(at, title);
        return node.Add(
            new ReportLabel
            {
                label = node.Text(Left(titleWidth), ReportLook.Quiet.ToLeft, Label.Escape(title)),
                labelValue = node.Text(Fill.Inset(titleWidth, 0, 0, 0), ReportLook.Text.ToLeft),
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

    /// <param name="isNamed">The name stays in sight beside what is typed.</param>
    public static ReportStringInputButton Create(Node place, At at, string name, bool isNamed = false)
    {
        var well = place.Panel(at, ReportLook.Well);
        var typed = well.Child(Fill.Inset(14, 0, 14, 0), name);
        var hit = typed.Child(Fill, "Hit");
        if (isNamed)
        {
            well.Text(Fill.Inset(0, 0, 12, 0), ReportLook.Quiet.Sized(20).ToRight, name).Node.AnchorMin = new(.5f, 0);
            // The field keeps the left half of the well and the name the right one. The anchor of
            // 2 below doubles the width of the press area, which takes it across the name.
            typed.AnchorMax = new(.5f, 1);
            // A press on the name is one on the field.
            hit.AnchorMax = new(2, 1);
        }
        hit.Add(new HitBox());
        typed.Add(new Label { Style = ReportLook.Text.ToLeft });
        return typed.Add(new ReportStringInputButton { inputField = typed.Add(new TextField { Placeholder = name }) });
    }
}

/// <summary>A command: pressing its title does it, with what stands in the fields beside it.</summary>
public sealed class ReportCommandRow : Component
{
    const float Height = 54,
        AboutHeight = 34,
        BetweenLines = 8,
        Share = .44f;
    const int MostBeside = 3;

    readonly List<TextField> fields = [];
    ReporterCommand command = null!;
    Game? game;

    public required ReportButton title;

    /// <summary>
    /// Up to three values share the title's line; each further three add a line of 62, and an About
    /// text together with values adds 34. None or three give 54, four give 116, four with About
    /// 150.
    /// </summary>
    public static float HeightOf(ReporterCommand command) =>
        Height
        + Math.Max(0, command.Values.Count - 1) / MostBeside * (Height + BetweenLines)
        + (command.About.Length > 0 && command.Values.Count > 0 ? AboutHeight : 0);

    internal static ReportCommandRow Create(Node place, At at, ReporterCommand command, Game? game)
    {
        var node = place.Child(at, command.Title);
        var line = node.Child(Top(Height), "Line");
        var title = ReportButton.Create(line, Fill.Inset(0, 0, 5, 0), command.Title, isToLeft: true);
        title.Node.AnchorMax = new(command.IsPlain ? 1 : Share, 1);
        var row = node.Add(
            new ReportCommandRow
            {
                title = title,
                command = command,
                game = game,
            }
        );
        title.button.OnClick.AddListener(row.Do);
        foreach (var (i, values) in command.Values.Chunk(MostBeside).Index())
        {
            // The first three values stand beside the title, each later group 62 lower than the
            // one before. A shorter group gets wider places: a fourth value alone fills the whole
            // room right of the title.
            var beside = i == 0 ? line : node.Child(Top(Height).Up(-i * (Height + BetweenLines)), "Line");
            foreach (var (j, value) in values.Index())
                row.AddValue(Beside(beside, j, values.Length), value);
        }
        // With values the text goes to the bottom, into the 34 that HeightOf adds for it, so the
        // place passed in needs that height. Without values it takes their room.
        if (command.About.Length > 0)
            if (command.Values.Count > 0)
                node.Text(Bottom(AboutHeight).Inset(16, 0, 0, 0), ReportLook.Quiet.ToLeft, Label.Escape(command.About));
            else
                Beside(line, 0, 1).Text(Fill, ReportLook.Quiet.ToLeft, Label.Escape(command.About));
        row.ShowState();
        return row;
    }

    /// <summary>Does it, or asks for its first value.</summary>
    public void Take()
    {
        // Only values that are typed are in fields; a command with nothing but choices runs at
        // once.
        if (fields.Count > 0)
            fields[0].Select(all: true);
        else
            title.button.Press();
    }

    /// <summary>One of the places to the right of the title.</summary>
    static Node Beside(Node line, int at, int of)
    {
        const float room = 1 - Share;
        var node = line.Child(Fill.Inset(5, 0, 0, 0), "Value");
        // For the second of two places: .44 + .56 * 1 / 2 = .72, up to 1.
        node.AnchorMin = new(Share + room * at / of, 0);
        node.AnchorMax = new(Share + room * (at + 1) / of, 1);
        return node;
    }

    void AddValue(Node place, ReporterValue value)
    {
        // A value with choices becomes a button that opens the chooser. It is not added to fields,
        // so Take does not stop at it. Without a game the press does nothing.
        if (value.Choices is not null)
        {
            var chosen = ReportButton.Create(place, Fill, Shown(value), isToLeft: true);
            chosen.buttonText.Node.Place(Fill.Inset(16, 0, 44, 0));
            chosen.Icon(Right(26).Inset(0, 0, 12, 0), "down");
            chosen.button.OnClick.AddListener(() =>
                game?.KilnReporter.Choose(
                    value.Name,
                    value.Choices,
                    text =>
                    {
                        value.Text = text;
                        chosen.Title = Shown(value);
                    }
                )
            );
            return;
        }
        // A text that is already there hides the placeholder, so the name then stands beside it.
        // As each change is written to value, a row built again for the same command shows what
        // was typed.
        var field = ReportStringInputButton
            .Create(place, Fill, value.Text.Length > 0 ? value.Name : value.Hint, isNamed: value.Text.Length > 0)
            .inputField;
        field.Text = value.Text;
        field.Changed += text => value.Text = text;
        field.Submitted += _ => title.button.Press();
        fields.Add(field);
    }

    /// <summary>
    /// Empty text shows the hint, or "no fish" for a value named fish whose hint is its name; one
    /// with IsNamed shows "force: True".
    /// </summary>
    static string Shown(ReporterValue value) =>
        value.Text.Length == 0 ? (value.Hint == value.Name ? $"no {value.Name}" : value.Hint)
        : value.IsNamed ? $"{value.Name}: {value.Text}"
        : value.Text;

    void Do() => MainThread.Forget(Run());

    async Task Run()
    {
        var values = string.Join(' ', command.Values.Select(value => value.Text));
        game?.KilnReporter.Tell($"{command.Title} {values}".TrimEnd());
        try
        {
            if (await command.Run(command) is { Length: > 0 } answer)
                game?.KilnReporter.Tell(answer);
        }
        catch (Exception e)
        {
            game?.KilnReporter.Tell($"{command.Title}: {e.Message}");
            // The panel shows just the message; rethrowing keeps the failure on the task that Do
            // gives to MainThread.Forget.
            throw;
        }
        // The command may take a while, and the row can be gone when it ends.
        if (!IsDestroyed)
            ShowState();
    }

    void ShowState()
    {
        // Null means that the command is no switch and keeps its title. The text is built from
        // command.Title each time, so ON and OFF do not pile up.
        if (command.IsOn is { } isOn)
            (title.Title, title.IsMarked) = ($"{command.Title}: {(isOn ? "ON" : "OFF")}", isOn);
    }
}
