using Tarnhook.Content;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>What may be taken along into a cast, and where.</summary>
public sealed record TrayModel(GameModeType Mode) : IModel
{
    /// <summary>Some helpers are not allowed everywhere.</summary>
    public Func<BuffModel, bool> Offers { get; init; } = static _ => true;

    /// <summary>Hooks and baits, too.</summary>
    public bool HasTackle { get; init; } = true;

    /// <summary>What is used up can be bought here.</summary>
    public bool Sells { get; init; } = true;

    /// <summary>Leads to other windows, too. Nobody goes elsewhere while a clock runs.</summary>
    public bool LeadsOn { get; init; }
}

/// <summary>A thing in the tray: a press takes it along, or leaves it at home.</summary>
/// <param name="Press">With its place in the tray, to explain it there.</param>
public sealed record Compartment(string Name, ILoadEntry? Picture, Action<INode> Press)
{
    public string Amount { get; init; } = "";

    /// <summary>What it adds to a catch.</summary>
    public string Bonus { get; init; } = "";

    /// <summary>It comes along.</summary>
    public bool IsTaken { get; init; }

    /// <summary>How much of it one cast takes, where that is more than one.</summary>
    public string Uses { get; init; } = "";

    /// <summary>For which the next one can be had; none while there is one.</summary>
    public SinglePriceContentModel? Price { get; init; }

    /// <summary>A long press: the player wants more of it.</summary>
    public Action? Hold { get; init; }
    public bool IsLocked { get; init; }

    /// <summary>Otherwise it is pale.</summary>
    public bool IsThere { get; init; } = true;

    /// <summary>Of three; 0 where it has none.</summary>
    public int Level { get; init; }

    /// <summary>An hour brings more of it.</summary>
    public bool IsHappyHour { get; init; }
}

/// <summary>Helpers above; hooks and baits below.</summary>
public sealed class Tray : Component
{
    public const float Width = 1130,
        Height = 546;

    const float Edge = 24,
        Gap = 10,
        LowerRow = 314,
        BaitsBegin = Edge + CompartmentView.Width + 40,
        BaitsWidth = 620;

    public required Node helpers;
    public required Node hooks;
    public required Node hooksTitle;
    public required Node baits;
    public required Label nothingFits;
    public required TkButton lureButton;
    public required Label lureText;
    public required TkButton coloursButton;

    /// <summary>On it while an hour brings more of them.</summary>
    public required Node happyHours;
    public required TkButton crabButton;
    public required BuffMeterPreviewPanel hands;
    public required Node baitParts;

    readonly Dictionary<Node, List<CompartmentView>> cells = [];

    public void Show(BucketViewModel model)
    {
        Put(helpers, model.Helpers, CompartmentView.Tall, Width - 2 * Edge);
        Put(hooks, model.Hooks, CompartmentView.Hook, CompartmentView.Width);
        Put(baits, model.Baits ?? [], CompartmentView.Low, BaitsWidth);
        baitParts.Active = model.Baits is not null;
        hooksTitle.Active = model.Hooks.Count > 0;
        var hasTackle = model.Baits is not null || hooksTitle.Active;
        // Who has only helpers yet has a small box for them.
        Node.SetSize(
            hasTackle
                ? Width
                : Math.Min(Width, 2 * Edge - Gap + Math.Max(2, model.Helpers.Count) * (CompartmentView.Width + Gap)),
            hasTackle ? Height : CompartmentView.TallHeight + 56
        );
        var fitsNothing = nothingFits.Node.Active = model.Baits is { Count: 0 };
        nothingFits.Text = model.Advice is var (bait, lure)
            ? Phrasel.GetPhrasel("variants.advice", lure.NameText, GoldenPromise.Chance(bait))
            : Phrasel.GetPhrasel("variants.nothing");
        lureButton.Node.Active = model.LeadsOn && fitsNothing;
        lureText.Text = Phrasel.GetPhrasel(model.Advice is null ? "variants.choose-lure" : "variants.put-on");
        coloursButton.Node.Active = model.LeadsOn && !fitsNothing;
        happyHours.Active = model.HasHappyHours;
        crabButton.Node.Active = model.HasCrab;
    }

    void Put(Node row, IReadOnlyList<Compartment> things, Template<CompartmentView> template, float room)
    {
        // However many a server has, none lies beyond the tray or under a button.
        var scale = Math.Min(1, (room + Gap) / (CompartmentView.Width + Gap) / Math.Max(1, things.Count));
        row.Scale = new(scale, scale, 1);
        if (!cells.TryGetValue(row, out var views))
            cells[row] = views = [];
        while (views.Count < things.Count)
            views.Add(template.Make(row));
        foreach (var (i, view) in views.Index())
        {
            view.Node.Active = i < things.Count;
            if (i < things.Count)
                view.Show(things[i]);
        }
    }

    internal static Tray Build(INode ui, At at)
    {
        var body = ui.Child(at, "Tray");
        body.Add(new TrayFace());

        Node Row(At at, string name)
        {
            var row = body.Child(at.Turn(0, 1), name);
            row.Add(new HorizontalGroup { Spacing = Gap, Align = new(0, 1) });
            return row;
        }
        PhraselText Title(INode on, At at, string key) =>
            on.Phrase(at, Skin.Text.Value.Sized(36).ToLeft.Edged(CompartmentView.Burnt), key);

        var title = Title(body, Spot(0, 1, 160, 44).Inset(Edge + 6, 258, 0, 0), "tray.hooks");
        var baits = body.Child(Fill, "Baits");
        Title(baits, Spot(0, 1, 560, 44).Inset(BaitsBegin + 6, 258, 0, 0), "variants.baits.for");
        var lure = baits.Button(Spot(1, 1, 250, 76).Inset(0, LowerRow, Edge, 0), Skin.Green);
        var colours = baits.Button(Spot(1, 1, 250, 76).Inset(0, LowerRow, Edge, 0), Skin.Blue, "tray.colours", "fish");
        return body.Add(
            new Tray
            {
                helpers = Row(Top(CompartmentView.TallHeight).Inset(Edge, 0, Edge, 0).Up(-28), "Helpers"),
                hooks = Row(
                    Spot(0, 1, CompartmentView.Width, CompartmentView.LowHeight).Inset(Edge, LowerRow, 0, 0),
                    "Hooks"
                ),
                hooksTitle = title.Node,
                baitParts = baits,
                baits = Row(
                    Spot(0, 1, BaitsWidth, CompartmentView.LowHeight).Inset(BaitsBegin, LowerRow, 0, 0),
                    "Fitting"
                ),
                nothingFits = baits.Text(
                    Spot(0, 1, 600, 178).Inset(BaitsBegin, LowerRow, 0, 0),
                    Skin.Text.Body.Edged(CompartmentView.Burnt)
                ),
                lureButton = lure,
                lureText = lure.Text(Fill.Inset(20, 0, 20, 4), Skin.Text.Button.Edged(Skin.Green.Deep)),
                coloursButton = colours,
                happyHours = colours.Icon(Spot(1, 1, 40, 40).Inset(0, -12, -8, 0), "timer").Node,
                crabButton = baits.Button(
                    Spot(1, 1, 250, 76).Inset(0, LowerRow + 102, Edge, 0),
                    Skin.Blue,
                    "tray.crab",
                    "slots"
                ),
                hands = body.Put(
                    BuffMeterPreviewPanel.Element,
                    Spot(1, 1, BuffMeterPreviewPanel.Width, BuffMeterPreviewPanel.Height).Inset(0, 236, Edge, 0)
                ),
            }
        );
    }
}

/// <inheritdoc cref="Compartment"/>
public sealed class CompartmentView : Component
{
    public const float Width = 146,
        TallHeight = 214,
        LowHeight = 204;

    internal static readonly Colour Burnt = Colour.Hex("#3E1E0C");

    public required TkButton button;
    public required LoadableImage picture;
    public required Label nameText;
    public required Label amountText;
    public required Label bonusText;
    public required Node taken;
    public required Label usesText;
    public required Node price;
    public required PriceTag priceTag;
    public required Node padlock;
    public required StarRow level;
    public required Node happyHour;
    internal CompartmentFace face = null!;

    public Compartment? Shown { get; private set; }

    public void Show(Compartment thing)
    {
        Shown = thing;
        picture.Setup(thing.Picture);
        picture.Color = Colour.White with { A = thing.IsThere ? 1 : .5f };
        nameText.Text = thing.Name;
        amountText.Text = thing.Price is null ? thing.Amount : "";
        bonusText.Text = thing.Bonus;
        face.IsLit = taken.Active = thing.IsTaken;
        usesText.Text = thing.Uses;
        padlock.Active = thing.IsLocked;
        level.Lit = thing.Level;
        level.Node.Active = thing.Level > 0;
        happyHour.Active = thing.IsHappyHour;
        price.Active = thing.Price is not null;
        if (thing.Price is { } single)
            priceTag.Show(single);
    }

    protected override void WhenCreated()
    {
        // The click that ends a long press is none.
        var isHeld = false;
        button.Pressed.Add(() => isHeld = false);
        button.OnLongpressOn.Add(() =>
        {
            isHeld = Shown!.Hold is not null;
            Shown.Hold?.Invoke();
        });
        button.OnClick.AddListener(() =>
        {
            if (!isHeld)
                Shown!.Press(button);
        });
    }

    internal static readonly Template<CompartmentView> Tall = new("main-screen/helper", ui => Build(ui, TallHeight)),
        Low = new("main-screen/bait", ui => Build(ui, LowHeight)),
        // With nothing to read below it.
        Hook = new("main-screen/hook", ui => Build(ui, LowHeight, down: 16));

    static CompartmentView Build(Node ui, float height, float down = 0)
    {
        var hasName = height == TallHeight;
        ui.Place(Centre(Width, height));
        var face = ui.Add(new CompartmentFace());
        var taken = ui.Panel(Spot(1, 1, 38, 38).Along(5).Up(7), Skin.Upgrade);
        taken.Icon(Fill.Inset(6, 6, 6, 6), "check");
        var price = ui.Panel(Bottom(46).Inset(18, 0, 18, 0).Up(hasName ? 40 : 8), Skin.Upgrade with { Radius = 18 });
        return new()
        {
            face = face,
            button = ui.Add(
                new TkButton
                {
                    enableLongPress = true,
                    timeToLongPress = .45f,
                    stateSwitch = ui.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "longpressed"))
                        .Change(face, f => f.Sunk, (f, v) => f.Sunk = v, null, false, ("pressed", true)),
                }
            ),
            picture = ui.Image(Top(hasName ? 112 : 96).Wide(112).Up(hasName ? -22 : -12 - down)),
            amountText = ui.Text(
                Bottom(44).Inset(8, 0, 8, 0).Up(hasName ? 42 : 58 - down),
                Skin.Text.Value.Sized(38).Edged(Burnt)
            ),
            nameText = ui.Text(
                Bottom(34).Inset(7, 0, 7, 0).Up(hasName ? 8 : 31),
                Skin.Text.Value.Sized(26).Edged(Burnt)
            ),
            bonusText = ui.Text(
                Bottom(32).Inset(7, 0, 7, 0).Up(5),
                Skin.Text.Value.Sized(23).In(Skin.Sun).Edged(Burnt)
            ),
            taken = taken.Node,
            usesText = ui.Text(
                Spot(1, 1, 56, 34).Inset(0, 0, 34, 0),
                Skin.Text.Value.Sized(28).In(Skin.Sun).Edged(Burnt)
            ),
            price = price.Node,
            priceTag = new(
                price.Image(Left(34).High(34).Along(14)),
                price.Text(Fill.Inset(46, 0, 10, 0), Skin.Text.Value.Sized(30).Edged(Skin.Green.Deep))
            ),
            level = ui.Stars(Spot(0, 1, 84, 28).Inset(8, 8, 0, 0), 28, 1, 3),
            happyHour = ui.Icon(Spot(0, 1, 44, 44).Along(-6).Up(8), "timer").Node,
            padlock = ui.Icon(Centre(64, 64).Up(20), "lock").Node,
        };
    }
}
