using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Vip;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Offers;

/// <summary>What lies behind the things of an offer: its picture, and a bar across its upper edge.</summary>
public sealed class OfferGround : Component
{
    const float Radius = 26;

    LoadableImage picture = null!;
    LoadableImage topBar = null!;
    TkButton press = null!;

    /// <summary>The player has pressed the offer beside its things.</summary>
    public OrderedDelegate Pressed { get; } = new();

    public void Show(OfferPackStyle? style)
    {
        picture.ShowOrHide(style?.Pack);
        topBar.ShowOrHide(style?.TopBarImage);
        press.Node.Active = style is { PackClickable: true };
        var scale = style?.ModernStyle?.BackgroundScale ?? Vector2.One;
        picture.Node.Scale = new(scale.X, scale.Y, 1);
    }

    protected override void WhenBuilt()
    {
        // A picture may be larger than its offer.
        var frame = this.Child(Fill, "Frame");
        frame.Add(new ClipArea { Radius = Radius });
        picture = Cover(frame, Fill);
        frame.Box(Fill, Skin.Shade with { A = .38f });
        topBar = Cover(frame, Top(96));
        press = frame.Button(Fill, Colour.White with { A = 0 });
        press.ClickSound = null;
        press.OnClick.AddListener(Pressed.Invoke);
        this.PictureRim(Radius);
    }

    static LoadableImage Cover(Node ui, At at)
    {
        var image = ui.Image(at);
        image.Node.Get<Picture>()!.Mode = PictureMode.Cover;
        return image;
    }
}

/// <summary>Who stands beside the things: a picture, or a fish that swims there, with light behind them.</summary>
public sealed class OfferFigure : Component
{
    Picture light = null!;
    LoadableImage hero = null!;
    ModelDisplay moving = null!;
    (Vector2 Place, Vector3 Turn, Vector3 Scale)? captured;
    (string, float) shown = ("", 0);

    /// <summary>Its light stays within the offer.</summary>
    public static OfferFigure Beside(Node offer, At at)
    {
        var stage = offer.Child(Fill, "Stage");
        stage.Add(new ClipArea());
        return stage.Child(at, "Figure").Add(new OfferFigure());
    }

    public static bool IsIn(OfferPackStyle? style) =>
        style?.HeroImage.IsValid == true || style?.StyleAnimation.AnimatedPrefab?.IsValid == true;

    /// <param name="isLit">Rays turn behind it.</param>
    public void Show(OfferPackStyle? style, bool isLit, Colour glow)
    {
        light.Node.Active = isLit;
        light.Tint = glow with { A = .5f };
        hero.ShowOrHide(style?.HeroImage);
        hero.Node.AnchoredPosition = style?.ModernStyle?.HeroOffsetPosition ?? Vector2.Zero;
        var scale = style?.ModernStyle?.HeroScale ?? Vector2.One;
        hero.Node.Scale = new(scale.X, scale.Y, 1);
        ShowMoving(style?.StyleAnimation);
    }

    void ShowMoving(OfferPackStyleAnimationModel? style)
    {
        // Every drawing begins where the layout has put it, or offsets would add up.
        var (place, turn, size) = captured ??= (moving.Node.AnchoredPosition, moving.Node.Euler, moving.Node.Scale);
        var config = style?.AnimatedPrefabConfig ?? new(default, default, Vector3.One);
        moving.Node.AnchoredPosition = place + new Vector2(config.Position.X, config.Position.Y);
        moving.Node.Euler = turn + new Vector3(config.Rotation.X, 0, config.Rotation.Z);
        moving.Node.Scale = size * config.Scale;
        var entry = style?.AnimatedPrefab is { IsValid: true } valid
            ? valid.ToDefaultEntry()
            : LoadEntry.EmptyLoadEntry;
        moving.Node.Active = entry.IsValid();
        if (shown == (entry.Path, config.Rotation.Y))
            return;
        shown = (entry.Path, config.Rotation.Y);
        MainThread.Forget(moving.Show(entry));
        moving.Yaw = config.Rotation.Y;
        moving.Play("idle");
    }

    protected override void WhenBuilt()
    {
        light = this.Rays(Centre(560, 560));
        light.Node.TurnsOnce(light);
        hero = this.Image(Fill);
        hero.Node.Get<Picture>()!.Mode = PictureMode.Contain;
        hero.Node.Get<Picture>()!.CatchesPointer = false;
        moving = this.Model(Fill);
    }
}

/// <summary>What stands out above the things: labels at the corners, and the points that the offer brings.</summary>
public sealed class OfferMarks : Component
{
    static readonly (OfferPackLabelType Type, At Place)[] corners =
    [
        (OfferPackLabelType.LabelA, Spot(0, 1, 150, 80).Inset(-18, -24, 0, 0)),
        (OfferPackLabelType.LabelB, Spot(1, 1, 150, 80).Inset(0, -24, -18, 0)),
        (OfferPackLabelType.LabelC, Spot(0, 0, 150, 80).Inset(-18, 0, 0, -24)),
        (OfferPackLabelType.LabelD, Spot(1, 0, 150, 80).Inset(0, 0, -18, -24)),
        (OfferPackLabelType.LabelCustom, Spot(0, 1, 190, 190).Inset(-28, -36, 0, 0)),
    ];

    readonly List<OfferLabel> labels = [];
    VipPointsElement points = null!;

    public void Show(OfferPackModel offer, IEnumerable<OfferPackLabelParamsModel> shown)
    {
        foreach (var label in labels)
            label.Show(shown.LastOrDefault(each => label.Type == TypeOf(each)), offer);
        var amount = VipTiersManager.EnabledAndUnlocked ? offer.VipPoints : 0;
        points.Node.Parent!.Active = amount > 0;
        points.SetText($"+{amount}");
    }

    static OfferPackLabelType TypeOf(OfferPackLabelParamsModel label) =>
        label.LabelImage is null ? label.LabelType : OfferPackLabelType.LabelCustom;

    protected override void WhenBuilt()
    {
        foreach (var (type, place) in corners)
        {
            var root = this.Child(place, type.ToString());
            var plate = root.Panel(Fill, Skin.Label);
            var image = root.Image(Fill);
            labels.Add(new(type, root, plate, image, root.Text(Fill.Inset(10, 4, 10, 4), Skin.Text.Heading.Edged())));
        }
        points = this.Panel(Spot(1, 0, 220, 56).Inset(0, 0, 16, 14), Skin.Small)
            .Put(VipPointsElement.Element, Fill.Inset(16, 4, 8, 4));
    }

    sealed class OfferLabel(OfferPackLabelType type, Node root, PanelFace plate, LoadableImage image, Label text)
    {
        readonly Vector2 place = root.AnchoredPosition;

        public OfferPackLabelType Type => type;

        public void Show(OfferPackLabelParamsModel? label, OfferPackModel offer)
        {
            var words = label?.TextFor(offer.ValueMultiplier).Trim() ?? "";
            root.Active = words.Length > 0 || label?.LabelImage is not null;
            if (label is null)
                return;
            text.Text = words;
            root.AnchoredPosition = label.LabelPosition ?? place;
            var scale = label.LabelScale ?? Vector2.One;
            root.Scale = new(scale.X, scale.Y, 1);
            text.Node.Euler = new(0, 0, label.TextRotation ?? 0);
            plate.Node.Active = label.LabelImage is null;
            plate.Look = Skin.Label.In(offer.Recoloured(design => design.Label));
            image.ShowOrHide(label.LabelImage);
        }
    }
}

/// <summary>The colours that an offer has of its own, and a picture that it may have.</summary>
static class OfferLooks
{
    extension(OfferDesign design)
    {
        public Colour? Frame => design.frameColorSpecified ? design.frameColor : null;
        public Colour? Glow => design.frameGlowColorSpecified ? design.frameGlowColor : null;
        public Colour? Label => design.labelColorSpecified ? design.labelColor : null;
        public Colour? Text => design.textColorSpecified ? design.textColor : null;
        public Colour? Spacer => design.spacerColorSpecified ? design.spacerColor : null;
    }

    /// <summary>None where the usual colour stays.</summary>
    public static Colour? Recoloured(this OfferPackModel offer, Func<OfferDesign, Colour?> part) =>
        offer.RecolorStarterPack ? part(offer.OfferDesign) : null;

    /// <summary>The same panel in another colour.</summary>
    public static PanelLook In(this PanelLook look, Colour? colour) =>
        colour is { } own
            ? look with
            {
                Top = Colour.Mix(own, Colour.White, .2f),
                Bottom = Colour.Mix(own, Skin.Ink, .25f),
            }
            : look;

    public static void ShowOrHide(this LoadableImage image, AssetBundleEntryModel? entry)
    {
        image.Node.Active = entry is { IsValid: true };
        if (entry is { IsValid: true })
            image.Setup(entry.ToDefaultEntry());
    }
}
