using System.Numerics;
using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A ring with a piece for each level, filled as far as the player has come.</summary>
public sealed class SkillSectorEffect : Visual
{
    const float Width = 9;

    /// <summary>Degrees between two pieces.</summary>
    const float Gap = 9;

    public SkillSectorEffect() => (Keep, CatchesPointer, Spill) = (true, false, Width);

    public int SectorCount
    {
        get;
        set => Set(ref field, value);
    } = 2;

    public float Fill
    {
        get;
        set => Set(ref field, value);
    } = 1;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (SectorCount < 1)
            return;
        float piece = 360f / SectorCount,
            gap = SectorCount > 1 ? Gap : 0;
        (paint.Style, paint.StrokeWidth, paint.StrokeCap) = (SKPaintStyle.Stroke, Width, SKStrokeCap.Butt);
        paint.Color = Colour.White;
        for (int i = 0; i < MathF.Round(Fill * SectorCount); i++)
            c.DrawArc(new(0, 0, size.X, size.Y), i * piece - 90 + gap / 2, piece - gap, false, paint);
    }
}

/// <summary>How many of a skill's levels the player has.</summary>
public sealed class SkillLevelElement : BaseElement<SkillModel>
{
    public required SkillSectorEffect activeLevelEffect;
    public required SkillSectorEffect backgroundLevelEffect;

    [States("green", "yellow")]
    public required TarnhookStateSwitch levelStateSwitch;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void OnModelChanged(SkillModel? oldModel, SkillModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        activeLevelEffect.SectorCount = backgroundLevelEffect.SectorCount = newModel.Levels.Count;
    }

    void Show()
    {
        activeLevelEffect.Fill = Model.Levels.Count > 0 ? (float)Model.CurrentLevel / Model.Levels.Count : 0;
        levelStateSwitch.ChangeState(Model.HasMaximumLevel ? "green" : "yellow");
    }

    public static readonly Template<SkillLevelElement> Ring = new(
        "skills/ring",
        ui =>
        {
            ui.Place(Centre(100, 100));
            var all = ui.Child(Fill, "All").Add(new SkillSectorEffect { Tint = Colour.Hex("#0A2A36") });
            var active = ui.Child(Fill, "Active").Add(new SkillSectorEffect());
            return new()
            {
                backgroundLevelEffect = all,
                activeLevelEffect = active,
                levelStateSwitch = ui.Switch("green", "yellow")
                    .Change(
                        active,
                        e => e.Tint,
                        (e, v) => e.Tint = v,
                        null,
                        Skin.Sun,
                        ("green", Colour.Hex("#8FDC4A"))
                    ),
            };
        }
    );
}

/// <summary>A skill in the tree: what it is about, how far the player is, and whether he can have it.</summary>
public sealed class SkillElement : BaseElement<SkillModel>
{
    public required LoadableImage icon;
    public required SkillLevelElement levelElement;
    public required PanelFace rarityBackground;
    public required TkButton button;
    public required Node selected;
    public required Node plus;
    public required Node locked;

    int currentLevel;

    public OrderedDelegate<SkillModel> SkillClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => SkillClicked.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void OnModelChanged(SkillModel? oldModel, SkillModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon?.ToDefaultEntry());
        levelElement.Setup(newModel);
        rarityBackground.Tint = newModel is { Type: SkillType.Weight, Rarity: not RarityEnum.NONE }
            ? Colour.Mix(Colour.White, RarityColours.Of(newModel.Rarity), .55f)
            : Colour.White;
        currentLevel = newModel.CurrentLevel;
    }

    void Show()
    {
        bool isHeld = Model.IsSkillForLockedLure || Model.IsLockedByFisheryPower;
        selected.Active = Model.Selected;
        plus.Active = Model.CanGrow && !isHeld;
        locked.Active = isHeld;
        button.Node.Get<CanvasGroup>()!.Alpha = Model.IsUnlocked || Model.IsReachable ? 1 : .6f;
        if (Model.CurrentLevel == currentLevel)
            return;
        currentLevel = Model.CurrentLevel;
        Sound.PlaySmall("lure-upgrade");
        Sequence.Run(button, Step.Scale(button, 1.22f, .12f, Curve.EaseOut), Step.Scale(button, 1, .3f, Curve.OutBack));
    }

    public static readonly Template<SkillElement> Round = new(
        "skills/skill",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var selected = ui.Panel(
                Fill.Inset(-9, -9, -9, -9),
                Skin.Tile with
                {
                    Radius = 999,
                    Top = Skin.Sun,
                    Bottom = Skin.Sun,
                    Shadow = 0,
                }
            );
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            button.Node.Add(new CanvasGroup());
            var face = button.Panel(Fill.Inset(4, 4, 4, 4), Skin.Tile with { Radius = 999, Shadow = 4 });
            return new()
            {
                button = button,
                rarityBackground = face,
                icon = face.Image(Fill.Inset(15, 15, 15, 15)),
                levelElement = button.Put(SkillLevelElement.Ring, Fill.Inset(7, 7, 7, 7)),
                selected = selected.Node,
                plus = button.Icon(Spot(1, 1, 38, 38).Along(2).Up(2), "up").Node,
                locked = button.Icon(Spot(1, 1, 38, 38).Along(2).Up(2), "lock").Node,
            };
        }
    );
}

/// <summary>Colours of rarities, for what has no fish of its own.</summary>
static class RarityColours
{
    public static Colour Of(RarityEnum rarity) =>
        rarity == RarityEnum.NONE ? Colour.White : LiveContent.GetRarityColors(rarity.ToString()).SkillColor;
}

/// <summary>A cell beside the tree. Only those with a skill are made today.</summary>
public sealed class HexSkillElementModel(SkillModel? skill, HexSkillElementModel.Type type) : IModel
{
    public enum Type
    {
        Skill = 0,
        Background = 1,
        Border = 2,
    }

    public HexSkillElementModel(SkillModel skill)
        : this(skill, Type.Skill) { }

    public HexSkillElementModel(Type type)
        : this(null, type) { }

    public SkillModel? Skill => skill;
    public Type HexType => type;
}

/// <inheritdoc cref="HexSkillElementModel"/>
public sealed class HexSkillElement : BaseElement<HexSkillElementModel>
{
    public required SkillElement skill;
    public required HexFace rarityFrame;

    [States("skill", "empty", "border")]
    public required TarnhookStateSwitch hexStateSwitch;

    public OrderedDelegate<SkillModel> SkillClicked => skill.SkillClicked;

    protected override void OnModelChanged(HexSkillElementModel? oldModel, HexSkillElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Skill is { } shown)
        {
            skill.Setup(shown);
            rarityFrame.Frame = RarityColours.Of(shown.Rarity);
        }
        hexStateSwitch.ChangeState(
            newModel.HexType switch
            {
                HexSkillElementModel.Type.Skill => "skill",
                HexSkillElementModel.Type.Background => "empty",
                _ => "border",
            }
        );
    }

    public static readonly Template<HexSkillElement> Cell = new(
        "skills/cell",
        ui =>
        {
            ui.Place(Centre(112, 126));
            var frame = ui.Child(Fill, "Hexagon").Add(new HexFace());
            var skill = ui.Put(SkillElement.Round, Centre(96, 96));
            skill.Node.Scale = new(.84f, .84f, 1);
            return new()
            {
                rarityFrame = frame,
                skill = skill,
                hexStateSwitch = ui.Switch("skill", "empty", "border")
                    .Show(skill, "skill")
                    .Show(frame, "skill", "empty"),
            };
        }
    );
}

/// <summary>A dark hexagon in a frame.</summary>
public sealed class HexFace : Visual
{
    public HexFace() => (Keep, CatchesPointer) = (true, false);

    public Colour Frame
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Colour.Hex("#5E7F88");

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var (middle, reach) = (size / 2, size / 2 - new Vector2(4));
        using var line = new SKPathBuilder();
        for (int i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI / 3 * i - MathF.PI / 2);
            // As wide as the box, whatever its shape is.
            var at = new SKPoint(middle.X + cos / .866f * reach.X, middle.Y + sin * reach.Y);
            if (i == 0)
                line.MoveTo(at);
            else
                line.LineTo(at);
        }
        line.Close();
        using var path = line.Detach();
        (paint.Style, paint.Color) = (SKPaintStyle.Fill, Colour.Hex("#0A2A36E0"));
        c.DrawPath(path, paint);
        (paint.Style, paint.Color, paint.StrokeWidth, paint.StrokeJoin) = (
            SKPaintStyle.Stroke,
            Frame,
            4,
            SKStrokeJoin.Round
        );
        c.DrawPath(path, paint);
    }
}
