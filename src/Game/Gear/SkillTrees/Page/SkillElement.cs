using System.Numerics;
using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A dot for each level, filled as far as the player has come.</summary>
public sealed class SkillDots : Visual
{
    const float Size = 17;

    /// <summary>For what is about fish of every rarity.</summary>
    static readonly Colour plain = Colour.Hex("#5E7F88");

    Colour ring = plain;

    public SkillDots() => (Keep, CatchesPointer, Spill) = (true, false, 4);

    public int Levels
    {
        get;
        set => Set(ref field, value);
    } = 3;

    public int Learnt
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Colours the rings.</summary>
    public RarityEnum Rarity
    {
        get;
        set
        {
            field = value;
            ring = value == RarityEnum.NONE ? plain : RarityColours.Of(value);
            Changed();
        }
    } = RarityEnum.NONE;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float left = (size.X - Levels * (Size + 4) + 4) / 2 + Size / 2;
        for (int i = 0; i < Levels; i++)
        {
            var at = new SKPoint(left + i * (Size + 4), size.Y / 2);
            paint.Color = Skin.Ink;
            c.DrawCircle(at, Size / 2 + 2, paint);
            paint.Color = ring;
            c.DrawCircle(at, Size / 2, paint);
            paint.Color = i < Learnt ? Skin.Sun : Colour.Hex("#123442");
            c.DrawCircle(at, Size / 2 - 3, paint);
        }
    }
}

/// <summary>A skill in the river: what it is about, how far the player is, and whether he can have it.</summary>
public sealed class SkillElement : BaseElement<SkillModel>
{
    public const float Width = 216,
        Height = 168;
    public const float RiverWidth = 1240;

    static readonly PaintEffect deep = PaintEffect.Silhouette(Colour.Hex("#0B3348"));

    public required LoadableImage icon;
    public required SkillDots levels;

    /// <summary>A fish has none.</summary>
    public Picture? stone;
    public Picture? learntStone;
    public required TkButton button;
    public required Node selected;

    /// <summary>It opens the one that the player looks at.</summary>
    public required Node opener;
    public required Node plus;
    public required Node locked;
    public required CanvasGroup look;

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
        icon.Setup((newModel.Fish?.AssetModel ?? newModel.Icon)?.ToDefaultEntry());
        levels.Levels = newModel.Levels.Count;
        levels.Rarity = newModel.Rarity;
        currentLevel = newModel.CurrentLevel;
    }

    void Show()
    {
        bool isDeep = !Model.IsUnlocked && !Model.IsReachable;
        selected.Active = Model.Selected;
        opener.Active = Model.Children.Any(each => each is { Selected: true, IsReachable: false });
        plus.Active = Model.CanGrow;
        locked.Active = Model.IsHeld;
        levels.Learnt = Model.CurrentLevel;
        // Under water until another one is learnt.
        look.Alpha = isDeep ? .58f : 1;
        if (stone is { } grey && learntStone is { } dry)
            (grey.Node.Active, dry.Node.Active) = (!Model.IsUnlocked, Model.IsUnlocked);
        else if (icon.Get<Picture>() is { } fish)
            fish.Effect = isDeep ? deep : null;
        if (Model.CurrentLevel == currentLevel)
            return;
        var isFirst = currentLevel == 0;
        currentLevel = Model.CurrentLevel;
        Sound.PlaySmall("lure-upgrade");
        if (isFirst && learntStone is not null)
            // It rises out of the water, and dries.
            Sequence.Run(
                look,
                Step.Anchored(look, new(0, -26), 0),
                Step.Fade(look, .45f, 0),
                Step.Anchored(look, default, .42f, Curve.OutBack),
                Step.Join(Step.Fade(look, 1, .6f))
            );
        else
            Sequence.Run(look, Step.Scale(look, 1.22f, .12f, Curve.EaseOut), Step.Scale(look, 1, .3f, Curve.OutBack));
    }

    public static readonly Template<SkillElement> Stone = new("skills/stone", ui => Build(ui, isFish: false));

    public static readonly Template<SkillElement> Fish = new("skills/fish", ui => Build(ui, isFish: true));

    static SkillElement Build(Node ui, bool isFish)
    {
        ui.Place(Centre(Width, Height));
        var opener = ui.Rays(Centre(230, 230), Skin.Sun with { A = .8f }).Node;
        var selected = ui.Box(Centre(isFish ? 196 : 156, isFish ? 140 : 156).Up(4), Colour.Hex("#FFC23C33"));
        (selected.Radius, selected.Border, selected.BorderColour, selected.CatchesPointer) = (78, 6, Skin.Sun, false);
        var look = ui.Child(Fill, "Look");
        Picture? Ground(string art)
        {
            if (isFish)
                return null;
            var picture = look.Picture(Centre(146, 146).Up(4), art);
            (picture.Mode, picture.CatchesPointer) = (PictureMode.Contain, false);
            return picture;
        }
        var (stone, learnt) = (Ground("gear/stone"), Ground("gear/stone-learnt"));
        var badge = Spot(.5f, 1, 46, 46).Inset(0, 4, 0, 0).Along(isFish ? 74 : 56);
        var plus = look.Panel(badge, Skin.Upgrade);
        plus.Icon(Fill.Inset(8, 8, 8, 8), "up");
        return new()
        {
            opener = opener,
            selected = selected.Node,
            look = look.Add(new CanvasGroup()),
            stone = stone,
            learntStone = learnt,
            icon = look.Image(isFish ? Centre(186, 104).Up(14) : Centre(66, 66).Up(16)),
            levels = look.Child(Bottom(24).Up(isFish ? 28 : 31), "Levels").Add(new SkillDots()),
            plus = plus.Node,
            locked = look.Icon(badge, "lock").Node,
            button = ui.Button(Fill.Inset(10, 4, 10, 4), Colour.White with { A = 0 }),
        };
    }
}

/// <summary>Colours of rarities, for what has no fish of its own.</summary>
static class RarityColours
{
    public static Colour Of(RarityEnum rarity) =>
        rarity == RarityEnum.NONE ? Colour.White : LiveContent.GetRarityColors(rarity.ToString()).SkillColor;
}
