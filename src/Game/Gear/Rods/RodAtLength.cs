using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A rod at full length, with what it is best at.</summary>
public class RodAtLength : RodThumbnailElement
{
    /// <summary>Width to height of a painted rod.</summary>
    public const float Shape = 1420f / 312;

    /// <summary>Something it is good at.</summary>
    public sealed record Mark(Node Node, LoadableImage Icon, Label Value);

    /// <summary>Says that it is the one on the line, or for how many other lures it is used.</summary>
    public sealed record Use(Node OnLine, Node ForLures, Label LuresText);

    public Label? nameText;
    public List<Picture> stars = [];
    public Mark[] marks = [];
    public Node? favourite;
    public Use? use;
    public TkButton? infoButton;

    /// <summary>The player wants to know all about it.</summary>
    public Action<RodModel>? Explain { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            infoButton.Live?.OnClick,
            () =>
            {
                if (Model.RodModel is { } rod)
                    Explain?.Invoke(rod);
            }
        );
    }

    protected override void Refresh()
    {
        base.Refresh();
        if (Model.RodModel is not { } model)
            return;
        icon.Setup(model.Picture?.ToDefaultEntry());
        // Its handle lies where a line begins; in a rack it stands below.
        icon.Node.Scale = new(Node.IsMirrored && icon.Node.Euler.Z == 0 ? -1 : 1, 1, 1);
        nameText.Live?.Text = Phrasel.GetPhrasel(model.TranslationId);
        foreach (var (i, star) in stars.Index())
            star.Node.Active = i < model.Level;
        Show(marks, model);
        favourite?.Active = model.IsFavourite;
        if (use is null)
            return;
        use.OnLine.Active = model.IsOnLine;
        use.ForLures.Active = !model.IsOnLine && model.HasAvailableLureAssigned;
        use.LuresText.Text = Phrasel.GetPhrasel("gear.forLures", model.AvailableAssignedLures.Count);
    }

    /// <summary>The best first.</summary>
    public static void Show(Mark[] marks, RodModel rod)
    {
        var best = rod.Properties.OrderByDescending(each => each.RawValue).Take(marks.Length).ToList();
        foreach (var (i, mark) in marks.Index())
        {
            mark.Node.Active = i < best.Count;
            if (i >= best.Count)
                continue;
            mark.Icon.Setup(best[i].WhiteIcon?.ToDefaultEntry());
            mark.Value.Text = best[i].ValueText;
        }
    }

    public static Mark MarkAt(INode ui, At at)
    {
        var node = ui.Child(at, "Mark");
        return new(
            node,
            node.Image(Left(34).High(34)),
            node.Text(Fill.Inset(36, 0, 2, 0), Skin.Text.Value.Sized(25).ToLeft.Edged())
        );
    }

    /// <summary>Some in a line, for what it is best at.</summary>
    public static Mark[] MarksIn(Node line) =>
        [
            .. Enumerable
                .Range(0, 3)
                .Select(_ =>
                {
                    var mark = MarkAt(line, Fill);
                    mark.Node.Add(new LayoutItem { Min = new(92, 40), Preferred = new(92, 40) });
                    return mark;
                }),
        ];

    /// <summary>Stars in a line, as many as a rod can have.</summary>
    public static List<Picture> StarsIn(Node line, float size) =>
        [
            .. Enumerable
                .Range(0, 7)
                .Select(_ =>
                {
                    var star = line.Icon(Fill, "star");
                    star.Node.Add(new LayoutItem { Min = new(size, size), Preferred = new(size, size) });
                    return star;
                }),
        ];

    protected static Use UseIn(Node line, float rim = 14)
    {
        var onLine = Word(line, Skin.Red, rim);
        onLine.Phrase(Fill, Skin.Text.Small.Edged(Skin.Red.Deep), "gear.onLine");
        var forLures = Word(line, Skin.Blue, rim);
        return new(onLine, forLures, forLures.Text(Fill, Skin.Text.Small.Edged(Skin.Blue.Deep)));
    }

    protected static Node Line(Node ui, At at, float gap, float alignX)
    {
        var line = ui.Child(at, "Line");
        line.Add(
            new HorizontalGroup
            {
                Spacing = gap,
                Align = new(alignX, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return line;
    }

    /// <summary>A small plate, as wide as what stands on it.</summary>
    protected static Node Word(Node line, Tone tone, float rim = 14)
    {
        var plate = line.Panel(Fill, Skin.Small with { Top = tone.Body, Bottom = tone.Deep }).Node;
        plate.Add(
            new HorizontalGroup
            {
                Spacing = 4,
                Padding = new(rim, 0, rim, 0),
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return plate;
    }

    /// <summary>Upright in a rack, with its handle below; who fishes with it is warned.</summary>
    public static readonly Template<RodThumbnailElement> InRack = new(
        "gear/rod-in-rack",
        ui =>
        {
            const float Length = 700;
            ui.Place(Centre(134, 300));
            var light = ui.Box(Fill.Inset(6, 30, 6, 0), Colour.White);
            (light.Radius, light.CatchesPointer) = (20, false);
            light.Ramp = new((0, Colour.White with { A = .15f }), (1, Colour.White with { A = 0 }));
            light.RampAngle = 90;
            var chosen = ui.Panel(Fill.Inset(4, 10, 4, 0), Skin.Well with { Top = Colour.Hex("#FFC23C40") });
            chosen.Node.ChosenRim(24);
            // Its tip is lost in the dark above.
            var view = ui.Clip(Fill.Inset(0, 0, 0, 0));
            var rod = view.Image(Spot(.5f, 0, Length, Length / Shape).Up(Length / 2 - Length / Shape / 2).Along(16));
            rod.Node.Euler = new(0, 0, 90);
            var heart = ui.Icon(Spot(1, 1, 36, 36).Inset(0, 16, 8, 0), "heart");
            var use = Line(ui, Spot(.5f, 1, 160, 38).Up(-12), 0, alignX: .5f);
            use.Scale = new(.82f);
            var stars = ui.Text(Fill, Skin.Text.Small);
            stars.Node.Active = false;
            return new RodAtLength
            {
                icon = rod,
                starAmount = stars,
                colorableBackground = light,
                favourite = heart.Node,
                use = UseIn(use, rim: 6),
                marks = [MarkAt(ui, Spot(0, 0, 96, 38).Inset(6, 0, 0, 4))],
                selectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
                thumbnailButton = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );

    /// <summary>On the bench, where it gives itself up; without a rod it is a place for one.</summary>
    public static readonly Template<RodThumbnailElement> Given = new("gear/rod-given", ui => Lying(ui, 210, 760));

    /// <summary>One of two.</summary>
    public static readonly Template<RodThumbnailElement> GivenSmall = new(
        "gear/rod-given-small",
        ui => Lying(ui, 104, 380)
    );

    public const float LowHeight = 76;

    /// <summary>One of three or more.</summary>
    public static readonly Template<RodThumbnailElement> GivenLow = new(
        "gear/rod-given-low",
        ui => Lying(ui, LowHeight, 330)
    );

    static RodAtLength Lying(Node ui, float height, float length)
    {
        ui.Place(Centre(900, height));
        bool isLarge = length > 500;
        var hollow = ui.Panel(
            Fill.Inset(0, isLarge ? 40 : 6, 40, 6),
            Skin.Well with
            {
                Top = Colour.Hex("#0000004D"),
                Bottom = Colour.Hex("#00000026"),
            }
        );
        hollow.Phrase(Fill.Inset(30, 10, 30, 10), Skin.Text.Value.Sized(30).Edged(), "rodUpgrade.places");
        var light = ui.Box(Fill, Colour.White with { A = 0 });
        (light.CatchesPointer, light.Node.Active) = (false, false);
        var whole = ui.Child(Fill, "Rod");
        var picture = whole.Image(isLarge ? Spot(0, 0, length, length / Shape) : Spot(0, .5f, length, length / Shape));
        picture.Get<Picture>()!.Effect = PaintEffect.Raised;
        var line = whole.Child(isLarge ? Top(46) : Right(450).High(46).Up(4).Along(-54), "Line");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 8,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var name = line.Text(Fill, Skin.Text.Heading.Sized(isLarge ? 40 : 32).Edged());
        var marks = MarksIn(line);
        // Below the blank, beside the reel.
        var use = Line(
            whole,
            Spot(0, isLarge ? 0 : .5f, 300, 38).Along(length * .42f).Up(isLarge ? length / Shape * .34f : -14),
            0,
            alignX: 0
        );
        var stars = ui.Text(Fill, Skin.Text.Small);
        stars.Node.Active = false;
        var button = ui.Button(Fill.Inset(0, 0, 60, 0), Colour.White with { A = 0 });
        var info = whole.RoundButton(Spot(1, isLarge ? 1 : .5f, 46, 46).Inset(0, 0, 0, 0), "info");
        return new()
        {
            icon = picture,
            starAmount = stars,
            colorableBackground = light,
            nameText = name,
            marks = marks,
            use = UseIn(use),
            infoButton = info,
            thumbnailButton = button,
            emptyStateSwitch = ui.Switch("on", "off").Show(hollow, "on").Show(whole, "off"),
        };
    }
}
