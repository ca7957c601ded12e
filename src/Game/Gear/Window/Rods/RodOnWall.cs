using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// A rod at full length on its pegs. Its colours, name and stars tell it from the others; beside it hangs what it is best
/// at, and the lures that are fished with it.
/// </summary>
public sealed class RodOnWall : RodAtLength
{
    const float Lift = 7;

    public required Node rod;
    public required LoadableImage[] lures;
    public required Label moreLures;
    public required Node better;
    public required Node onLine;
    public required Node charge;
    public required TimerTextCanvas chargeTime;

    /// <summary>Above 0 when the player would catch more with it.</summary>
    public Func<RodModel, float>? GainOf { get; set; }

    bool isLifted;

    protected override void Refresh()
    {
        base.Refresh();
        if (Model.RodModel is not { } model)
            return;
        ShowLures(model.AvailableAssignedLures);
        better.Active = GainOf?.Invoke(model) > 0;
        charge.Active = model.IsSupercharged;
        if (model.SuperchargedRodModel is { } charged)
            chargeTime.Setup(charged.EndTime);
        Raise(Model.IsSelected);
    }

    void ShowLures(List<LureModel> on)
    {
        // The last place says how many there are besides.
        int shown = on.Count > lures.Length ? lures.Length - 1 : on.Count;
        foreach (var (i, lure) in lures.Index())
        {
            lure.Node.Active = i < shown;
            if (i < shown)
                lure.Setup(on[i].LargeIcon?.ToDefaultEntry());
        }
        moreLures.Text = on.Count > shown ? $"+{on.Count - shown}" : "";
        onLine.Active = on.Exists(lure => lure.IsEquipped);
    }

    /// <summary>The chosen one is lifted off its pegs.</summary>
    void Raise(bool isChosen)
    {
        if (isChosen == isLifted)
            return;
        isLifted = isChosen;
        var at = rod.AnchoredPosition;
        Sequence.Run(rod, Step.Anchored(rod, at with { Y = isChosen ? Lift : 0 }, .16f, Curve.OutBack));
    }

    /// <summary>Beside all that is known of one.</summary>
    public static readonly Template<RodThumbnailElement> Row = new(
        "gear/rod-row",
        ui => Build(ui, RowWidth, RowLength, 264)
    );

    /// <summary>Two side by side, when the whole wall is full of them.</summary>
    public static readonly Template<RodThumbnailElement> Half = new("gear/rod-half", ui => Build(ui, 908, 392, 200));

    const float Height = 124,
        RowWidth = 1168,
        RowLength = 560;

    /// <summary>As many as are seen at once: more rods cover them.</summary>
    public const int Places = 5;

    /// <summary>Pegs on which nothing hangs yet, for a list of rows that begins there.</summary>
    /// <param name="gap">Between two rows.</param>
    public static Node FreePlaces(Node wall, float top, float gap)
    {
        var all = wall.Child(Fill, "Free places");
        for (int i = 0; i < Places; i++)
            Pegs(all.Child(Top(Height).Wide(RowWidth).Up(-top - i * (Height + gap)), "Place"), RowLength);
        return all;
    }

    static void Pegs(Node ui, float length)
    {
        Peg(ui, 24 + length * .085f);
        Peg(ui, 24 + length * .8f);
    }

    static RodOnWall Build(Node ui, float width, float length, float middle)
    {
        ui.Place(Centre(width, Height));
        // Its rarity lies as light on the wall behind it.
        var light = ui.Box(Fill.Inset(0, 8, 0, 8), Colour.White);
        (light.Radius, light.CatchesPointer) = (24, false);
        light.Ramp = new(
            (0, Colour.White with { A = .42f }),
            (.55f, Colour.White with { A = .13f }),
            (1, Colour.White with { A = .03f })
        );
        var chosen = ui.Panel(
            Fill.Inset(2, 4, 2, 4),
            Skin.Well with
            {
                Top = Colour.Hex("#FFC23C40"),
                Bottom = Colour.Hex("#FFC23C26"),
                Edge = 0,
                Rim = Colour.Hex("#00000000"),
                RimBelow = Colour.Hex("#00000000"),
            }
        );
        chosen.Node.ChosenRim(24);
        Pegs(ui, length);
        var rod = ui.Child(Left(length).Along(24), "Rod");
        var glow = rod.Rays(Centre(length * 1.05f, 190), Colour.Hex("#FFC23C99"));
        glow.Mode = PictureMode.Stretch;
        var picture = rod.Image(Fill.Inset(0, 0, 0, 0));
        picture.Get<Picture>()!.Effect = PaintEffect.Raised;
        var better = ui.Panel(Left(50).High(50).Along(24 + length - 10).Up(30), Skin.Upgrade);
        better.Icon(Fill.Inset(9, 9, 9, 9), "up");
        var hearts = ui.Icon(Left(38).High(38).Along(26 + length - 52).Up(34), "heart");

        var about = ui.Child(Left(middle).Along(34 + length + 34), "About");
        var marks = Enumerable
            .Range(0, 3)
            .Select(i => MarkAt(about, Spot(0, .5f, middle / 3, 40).Along(i * middle / 3).Up(26)))
            .ToArray();
        float lureWidth = middle / 4;
        var lures = Enumerable
            .Range(0, 4)
            .Select(i => about.Image(Spot(0, .5f, lureWidth - 2, 48).Along(i * lureWidth).Up(-28)))
            .ToArray();

        var right = ui.Child(Right(width - length - middle - 100).Inset(0, 0, 20, 0), "Name");
        var line = right.Child(Bottom(40).Up(22), "Line");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 3,
                Align = new(1, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var stars = StarsIn(line, 30);
        var states = ui.Child(Left(400).High(38).Along(24 + length * .32f).Up(-38), "States");
        states.Add(
            new HorizontalGroup
            {
                Spacing = 8,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var onLine = Word(states, Skin.Red);
        onLine.Phrase(Fill, Skin.Text.Small.Edged(Skin.Red.Deep), "gear.onLine");
        var charge = Word(states, Skin.Gold);
        charge.Icon(Fill, "energy").Node.Add(new LayoutItem { Min = new(28, 28), Preferred = new(28, 28) });
        var time = charge.Text(Fill, Skin.Text.Small.Edged(Skin.Gold.Deep));
        var fresh = ui.Chip(Spot(0, 1, 84, 36).Inset(10, 6, 0, 0), Skin.Green, "card.new");
        fresh.Node.Parent!.Euler = new(0, 0, 6);
        var button = ui.Button(Fill, Colour.White with { A = 0 });
        var amount = right.Text(Fill, Skin.Text.Small);
        amount.Node.Active = false;
        return new()
        {
            icon = picture,
            starAmount = amount,
            colorableBackground = light,
            thumbnailButton = button,
            supercharged = glow.Node,
            isNewStateSwitch = ui.Switch("on", "off").Show(fresh.Node.Parent!, "on"),
            selectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
            rod = rod,
            nameText = right.Text(Top(58).Up(-20), Skin.Text.Heading.Sized(46).Edged().ToRight),
            stars = stars,
            marks = marks,
            lures = lures,
            moreLures = about.Text(
                Spot(0, .5f, lureWidth, 48).Along(3 * lureWidth).Up(-28),
                Skin.Text.Value.Sized(28).Edged()
            ),
            better = better.Node,
            favourite = hearts.Node,
            onLine = onLine,
            charge = charge,
            chargeTime = charge.Add(new TimerTextCanvas { TextComponent = time }),
        };
    }

    static void Peg(Node ui, float at)
    {
        var peg = ui.Panel(Left(28).High(46).Along(at).Up(37), Skin.Timber with { Radius = 9, Shadow = 5, Edge = 2 });
        peg.CatchesPointer = false;
    }

    /// <summary>A small plate, as wide as what stands on it.</summary>
    static Node Word(Node line, Tone tone)
    {
        var plate = line.Panel(Fill, Skin.Small with { Top = tone.Body, Bottom = tone.Deep }).Node;
        plate.Add(
            new HorizontalGroup
            {
                Spacing = 4,
                Padding = new(14, 0, 14, 0),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return plate;
    }
}
