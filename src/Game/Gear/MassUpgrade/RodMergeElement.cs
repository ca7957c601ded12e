using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// The rods that go, with every strength that is lost with them, beside the one that stays, with all that it keeps and gets.
/// </summary>
public sealed class RodMergeElement : BaseElement<RodMerge>
{
    public const float Width = 1630,
        Better = 800;

    const int MostGone = 3;
    const float Rim = 14,
        Head = 46,
        Line = 40,
        Under = 8,
        Length = 320,
        Gap = 16,
        TextWidth = 480,
        BeforeArrow = 336;

    /// <summary>A rod, and below its name a line for each thing to say of it.</summary>
    public sealed record Part(Node Node, LoadableImage Rod, Label Name, List<Picture> Stars, RodAtLength.Mark[] Lines);

    public required TkButton button;
    public required CanvasGroup whole;
    public required Part[] gone;
    public required Part stays;

    /// <summary>What comes by the new star: a strength that nobody knows yet, and what every such rod has.</summary>
    public required Label drawn;
    public required Label grown;

    /// <summary>The player takes or leaves all of its level.</summary>
    public Action<RodMassAutoUpgradeRodLevelModel>? Clicked { get; set; }

    public static float HeightOf(RodMerge merge) =>
        2 * Rim
        + Math.Max(merge.Gone.Sum(rod => HeightOf(rod.Properties.Count)), HeightOf(merge.Stays.Properties.Count + 2));

    static float HeightOf(int lines) => Head + lines * Line + Under;

    protected override void OnModelChanged(RodMerge? oldModel, RodMerge newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Node.SetSize(Width, HeightOf(newModel));
        float down = Rim;
        foreach (var (i, part) in gone.Index())
        {
            part.Node.Active = i < newModel.Gone.Count;
            if (!part.Node.Active)
                continue;
            Show(part, newModel.Gone[i], newModel.Level.LevelFrom);
            part.Node.AnchoredPosition = part.Node.AnchoredPosition with { Y = -down };
            down += HeightOf(newModel.Gone[i].Properties.Count);
        }
        Show(stays, newModel.Stays, newModel.Level.LevelTo);
        int kept = newModel.Stays.Properties.Count;
        PutInLine(drawn.Node.Parent!, kept);
        PutInLine(grown.Node.Parent!, kept + 1);
        grown.Text = string.Join(" · ", newModel.Level.Growth.Select(each => each.Gain));
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.Level));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Level, () => whole.Alpha = Model.Level.IsSelected ? 1 : .4f);
    }

    /// <summary>A line for each strength, as its tag has them.</summary>
    void Show(Part part, RodModel rod, int stars)
    {
        part.Rod.Setup(rod.Picture?.ToDefaultEntry());
        // Its handle lies where a line begins.
        part.Rod.Node.Scale = new(Node.IsMirrored ? -1 : 1, 1, 1);
        part.Name.Text = Phrasel.GetPhrasel(rod.TranslationId);
        foreach (var (i, star) in part.Stars.Index())
            star.Node.Active = i < stars;
        var strengths = RodPropertiesAdapter.GetProperties(rod).FindAll(each => each.IsValid);
        foreach (var (i, line) in part.Lines.Index())
        {
            line.Node.Active = i < strengths.Count;
            if (!line.Node.Active)
                continue;
            line.Icon.Setup(strengths[i].WhiteIcon?.ToDefaultEntry());
            line.Value.Text = $"{strengths[i].ValueText}  {strengths[i].Translation}";
        }
    }

    static void PutInLine(Node line, int number) =>
        line.AnchoredPosition = line.AnchoredPosition with { Y = -Head - number * Line };

    static Node LineAt(Node part, int number, float width = TextWidth) =>
        part.Child(Spot(0, 1, width, Line).Turn(0, 1).Inset(Length + Gap, Head + number * Line, 0, 0), "Line");

    static Label TextIn(Node line, Colour colour, string key = "") =>
        line.Says(Fill.Inset(42, 0, 0, 0), Skin.Text.Value.Sized(28).ToLeft.In(colour).Edged(), key);

    static RodAtLength.Mark Strength(Node line) => new(line, line.Image(Left(36).High(36)), TextIn(line, Skin.Cream));

    static Label Gain(Node line, string icon, string key = "")
    {
        line.Icon(Left(32).High(32).Along(2), icon);
        return TextIn(line, Skin.Green.Light, key);
    }

    static Part PartAt(Node ui, float along, float width = TextWidth)
    {
        var all = ui.Child(Spot(0, 1, Length + Gap + TextWidth, Head).Turn(0, 1).Inset(along, Rim, 0, 0), "Part");
        var rod = all.Image(Spot(0, 1, Length, Length / RodAtLength.Shape).Inset(0, 12, 0, 0));
        rod.Get<Picture>()!.Effect = PaintEffect.Raised;
        var head = all.Child(Spot(0, 1, TextWidth, Head).Inset(Length + Gap, 0, 0, 0), "Head");
        head.Add(
            new HorizontalGroup
            {
                Spacing = 3,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return new(
            all,
            rod,
            head.Text(Fill, Skin.Text.Heading.Sized(34).Edged()),
            RodAtLength.StarsIn(head, 28),
            [.. Enumerable.Range(0, GearManager.MAX_ROD_LEVEL).Select(i => Strength(LineAt(all, i, width)))]
        );
    }

    public static readonly Template<RodMergeElement> Row = new(
        "gear/merge-rod",
        ui =>
        {
            ui.Place(Centre(Width, 200));
            ui.Panel(Fill, Skin.Groove);
            var all = ui.Child(Fill, "Rods");
            all.Text(
                Spot(0, 1, 110, 100).Inset(Better - 124, 50, 0, 0),
                Skin.Text.Title.Sized(80).In(Skin.Green.Light).Edged(),
                "→"
            );
            var stays = PartAt(all, Better);
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                whole = all.Add(new CanvasGroup()),
                gone = [.. Enumerable.Range(0, MostGone).Select(_ => PartAt(all, Rim, BeforeArrow))],
                stays = stays,
                drawn = Gain(LineAt(stays.Node, 0), "plus", "rods_auto_upgrade_drawn"),
                grown = Gain(LineAt(stays.Node, 0), "up"),
            };
        }
    );
}
