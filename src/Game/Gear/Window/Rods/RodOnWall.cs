using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// A rod at full length on its pegs, with its name, its stars and what it is best at: there are many of one name.
/// </summary>
public sealed class RodOnWall : RodAtLength
{
    const float Lift = 7;

    public static readonly Colour InShade = Colour.Hex("#94A3A6");

    public required Node rod;
    public required Node better;

    /// <summary>Spare rods hang in the shade; none do where they are compared.</summary>
    public required CanvasGroup[] shaded;
    public required Node charge;
    public required TimerTextCanvas chargeTime;

    /// <summary>The player would catch more with it.</summary>
    public Predicate<RodModel>? IsBetter { get; set; }

    bool isLifted;

    protected override void Refresh()
    {
        base.Refresh();
        if (Model.RodModel is not { } model)
            return;
        better.Active = IsBetter?.Invoke(model) == true;
        bool isSpare =
            model is { HasAvailableLureAssigned: false, IsNew: false, IsFavourite: false, IsSupercharged: false }
            && !better.Active
            && !Model.IsSelected;
        foreach (var part in shaded)
            part.Tint = isSpare ? InShade : Colour.White;
        charge.Active = model.IsSupercharged;
        // Its time takes the room of the last one.
        marks[^1].Node.Active &= !model.IsSupercharged;
        if (model.SuperchargedRodModel is { } charged)
            chargeTime.Setup(charged.EndTime);
        Raise(Model.IsSelected);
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
        ui => Build(ui, RowWidth, RowLength, about: 0)
    );

    /// <summary>Two side by side, when the whole wall is full of them.</summary>
    public static readonly Template<RodThumbnailElement> Half = new(
        "gear/rod-half",
        ui => Build(ui, 908, 392, about: 200)
    );

    const float Height = 124,
        RowWidth = 1168,
        RowLength = 750;

    /// <summary>How high the blank lies over the middle of its place; the reel of a long one hangs below the place.</summary>
    const float Blank = 28;

    /// <summary>Pegs on which nothing hangs yet, for a list of rows that begins there.</summary>
    /// <param name="at">Where the list is.</param>
    /// <param name="gap">Between two rows.</param>
    public static Node FreePlaces(Node wall, At at, float gap)
    {
        // More than the highest window shows.
        const int Most = 9;
        var all = wall.Clip(at);
        for (int i = 0; i < Most; i++)
            Pegs(all.Child(Top(Height).Wide(RowWidth).Up(-i * (Height + gap)), "Place"), RowLength);
        return all.Node;
    }

    /// <summary>So many rods cover all free places.</summary>
    public static int PlacesIn(Node freePlaces) => (int)(freePlaces.Size.Y / Height);

    static void Pegs(Node ui, float length)
    {
        Peg(ui, 24 + length * .085f);
        Peg(ui, 24 + length * .8f);
    }

    /// <param name="about">The room for what it is good at between rod and name; without it that stands beside the stars.</param>
    static RodOnWall Build(Node ui, float width, float length, float about)
    {
        ui.Place(Centre(width, Height));
        // Its rarity lies as light on the wall behind its name.
        var light = ui.Box(Right(width * .62f).Inset(0, 8, 0, 8), Colour.White);
        (light.Radius, light.CatchesPointer) = (24, false);
        light.Ramp = new((0, Colour.White with { A = 0 }), (1, Colour.White with { A = .36f }));
        light.RampAngle = ui.IsMirrored ? 180 : 0;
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
        var high = length / Shape;
        var picture = rod.Image(Centre(length, high).Up(Blank - .3f * high));
        picture.Get<Picture>()!.Effect = PaintEffect.Raised;

        float end = 24 + length + 8;
        var better = ui.Panel(Left(54).High(54).Along(end).Up(about == 0 ? 26 : 4), Skin.Upgrade);
        better.Icon(Fill.Inset(9, 9, 9, 9), "up");

        var right = ui.Child(Right(width - end - about - 80).Inset(0, 0, 20, 0), "Name");
        var head = Line(right, Top(58).Up(-12), 12, alignX: 1);
        var name = head.Text(Fill, Skin.Text.Heading.Sized(46).Edged().ToRight);
        // The tip of a long one is thin, and leaves room below it.
        var line = Line(right, Bottom(40).Inset(about == 0 ? -240 : 0, 0, 0, 0).Up(18), 3, alignX: 1);
        var marks = about == 0 ? MarksIn(line) : MarksIn(ui.Child(Left(about).Along(end + 54), "About"), about / 3);
        // Below the blank, beside the reel: the best rods have stars all along their names.
        var states = Line(
            ui,
            Left(Math.Max(length * .55f, 290)).High(38).Along(24 + length * .4f).Up(-34),
            8,
            alignX: 0
        );
        // There is room for it at the name, or none.
        var fresh = Word(about == 0 ? head : states, Skin.Green);
        fresh.Phrase(Fill, Skin.Text.Small.Edged(Skin.Green.Deep), "card.new");
        // Beside a long name it keeps its size.
        fresh.Add(new LayoutItem { Min = new(84, 36), Preferred = new(84, 36) });
        if (about == 0)
            fresh.SiblingIndex = 0;
        var use = UseIn(states);
        var charge = Word(states, Skin.Gold);
        charge.Icon(Fill, "energy").Node.Add(new LayoutItem { Min = new(28, 28), Preferred = new(28, 28) });
        var time = charge.Text(Fill, Skin.Text.Small.Edged(Skin.Gold.Deep));
        var hearts =
            about == 0 ? states.Icon(Fill, "heart") : ui.Icon(Left(38).High(38).Along(end - 44).Up(-20), "heart");
        hearts.Node.Add(new LayoutItem { Min = new(38, 38), Preferred = new(38, 38) });
        var amount = right.Text(Fill, Skin.Text.Small);
        amount.Node.Active = false;
        return new()
        {
            icon = picture,
            starAmount = amount,
            colorableBackground = light,
            thumbnailButton = ui.Button(Fill, Colour.White with { A = 0 }),
            supercharged = glow.Node,
            isNewStateSwitch = ui.Switch("on", "off").Show(fresh, "on"),
            selectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
            rod = rod,
            nameText = name,
            stars = StarsIn(line, 30),
            marks = marks,
            better = better.Node,
            favourite = hearts.Node,
            use = use,
            shaded = about == 0 ? [rod.Add(new CanvasGroup()), right.Add(new CanvasGroup())] : [],
            charge = charge,
            chargeTime = charge.Add(new TimerTextCanvas { TextComponent = time }),
        };
    }

    static Mark[] MarksIn(Node place, float width) =>
        [.. Enumerable.Range(0, 3).Select(i => MarkAt(place, Spot(0, .5f, width, 40).Along(i * width)))];

    static void Peg(Node ui, float at)
    {
        var peg = ui.Panel(
            Left(28).High(46).Along(at).Up(Blank),
            Skin.Timber with
            {
                Radius = 9,
                Shadow = 5,
                Edge = 2,
            }
        );
        peg.CatchesPointer = false;
    }
}
