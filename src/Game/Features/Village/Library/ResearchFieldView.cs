using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>A field on the plan of all that can be learned.</summary>
public sealed class ResearchFieldView : BaseElement<ResearchFieldModel>
{
    public const float Wide = 208,
        High = 206;
    const string LOCKED_STATE = "locked",
        UNLOCKED_STATE = "unlocked",
        RESEARCHED_STATE = "researched";

    public required LoadableImage icon;
    public required Label titleText;
    public required Label levelText;
    public required TkButton selectButton;
    public required Node frame;
    public required RingBar researchProgress;
    public required ArrowView arrow;
    public required UILines lines;

    /// <summary>Where lines from the fields before it end, and those to the fields behind it begin.</summary>
    public required FieldConnector incoming,
        outgoing;

    /// <summary>The same for fields that stand below each other.</summary>
    public required FieldConnector above,
        below;

    [States(LOCKED_STATE, UNLOCKED_STATE, RESEARCHED_STATE)]
    public required TarnhookStateSwitch stateSwitch;

    public Action<ResearchFieldModel>? Select { get; set; }

    public bool IsSelected
    {
        set => frame.Active = value;
    }

    /// <summary>A line from a field that it builds on.</summary>
    public void Join(ResearchFieldView parent)
    {
        var away = incoming.Position - parent.incoming.Position;
        var (start, end) =
            MathF.Abs(away.X) > 1 ? (parent.outgoing, incoming)
            : away.Y > 0 ? (parent.above, below)
            : (parent.below, above);
        incoming.AddLine(start.Position, end.Position);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(selectButton.OnClick, () => Select?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    protected override void EachFrame()
    {
        if (Model is { DuringResearch: true })
            researchProgress.Value = Model.TimeToResearch.Progress;
    }

    void UpdateElement()
    {
        icon.Setup(Model.Icon);
        titleText.Text = Phrasel.GetPhrasel(Model.TitleId);
        levelText.Text = Phrasel.GetPhrasel("village.known-of", Model.Level, Model.Levels.Count);
        stateSwitch.ChangeState(
            !Model.IsUnlocked ? LOCKED_STATE
            : Model.Level > 0 ? RESEARCHED_STATE
            : UNLOCKED_STATE
        );
        // What can't be read yet stays readable, only pale.
        var strength = Model.IsUnlocked ? 1 : .5f;
        icon.Color = titleText.Tint = levelText.Tint = Colour.White with { A = strength };
        lines.IsDotted = !Model.IsUnlocked;
        lines.Tint = BookFace.Ink with { A = strength };
        researchProgress.Node.Active = Model.DuringResearch;
        arrow.ModifyAndCommitParameter("research_field_id", Model.Id);
    }

    static FieldConnector Connector(UILines lines, At at, string name)
    {
        var place = lines.Node.Child(at, name);
        return place.Add(new FieldConnector { Connector = place, Lines = lines });
    }

    static readonly PanelLook circle = Skin.Paper with
    {
        Radius = 999,
        Edge = 4,
        EdgeColour = BookFace.Ink,
        Shadow = 0,
    };

    public static readonly Template<ResearchFieldView> Element = new(
        "village/field",
        ui =>
        {
            const float Ring = 120;
            ui.Place(Centre(Wide, High));
            // The first, so that it lies below the field.
            var lines = ui.Child(Top(Ring).Wide(Ring).Up(-6), "Lines")
                .Add(
                    new UILines
                    {
                        Shape = UILines.Mode.Bezier,
                        Thickness = 4,
                        CatchesPointer = false,
                    }
                );
            ui.Add(new HitBox());
            var button = ui.Add(new TkButton());
            var face = ui.Child(Top(Ring).Wide(Ring).Up(-6), "Face");
            var pale = face.Panel(Fill, circle with { EdgeColour = BookFace.Pale with { A = .6f }, Edge = 3 });
            var strong = face.Panel(Fill, circle);
            var progress = face.Ring(Fill.Inset(-12, -12, -12, -12), Skin.Gold, thickness: 10);
            var frame = face.Child(Fill.Inset(-20, -16, -20, -16), "Chosen");
            frame.Add(new PencilRing());
            var done = face.Panel(Spot(1, 1, 50, 50).Inset(0, -8, -8, 0), Skin.Upgrade);
            pale.CatchesPointer = strong.CatchesPointer = progress.CatchesPointer = done.CatchesPointer = false;
            done.Icon(Fill.Inset(9, 9, 9, 9), "check");
            return new()
            {
                lines = lines,
                incoming = Connector(lines, Left(0), "In"),
                outgoing = Connector(lines, Right(0), "Out"),
                above = Connector(lines, Top(0), "Above"),
                below = Connector(lines, Bottom(0).Up(-80), "Below"),
                frame = frame,
                selectButton = button,
                icon = face.Image(Fill.Inset(26, 26, 26, 26)),
                titleText = ui.Text(Bottom(38).Inset(2, 0, 2, 0).Up(34), Skin.Text.Value.Sized(27).In(BookFace.Ink)),
                levelText = ui.Text(Bottom(32).Up(2), Skin.Text.Label.Sized(24).In(BookFace.Ink)),
                researchProgress = progress,
                arrow = ui.HintArrow("village-field", Top(60).Wide(60).Up(54), button),
                stateSwitch = ui.Switch(LOCKED_STATE, UNLOCKED_STATE, RESEARCHED_STATE)
                    .Show(pale, LOCKED_STATE)
                    .Show(strong, UNLOCKED_STATE, RESEARCHED_STATE)
                    .Show(done, RESEARCHED_STATE),
            };
        }
    );
}
