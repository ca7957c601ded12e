using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The water of a fishery from below. The next one fades in over it, with its colours.</summary>
public sealed class LuresAlbumBackgroundView : Component
{
    const float colorTransitionTime = 1;

    /// <summary>A little darker than it was painted: titles and money stand before its surface.</summary>
    static readonly Colour shade = Colour.Hex("#C4D2DA");

    /// <summary>Seen where a water has no picture, in the colours of that water.</summary>
    public required GroundFace Water { get; init; }

    /// <summary>The light of this water, in each frame in which it changes.</summary>
    public OrderedDelegate<Colour> OnBackgroundAmbientColorChanged { get; } = new();

    AlbumMaterialProperties? currentProperties;
    ILoadEntry? ground;
    Sequence? fade;

    public void Show(AlbumMaterialPropContentModel fishery)
    {
        ChangeColours(fishery.MaterialProperties);
        var entry = LiveContent.Settings.AlbumMultipleBackgrounds ? fishery.BackgroundTexture?.ToDefaultEntry() : null;
        if (Water.Node.Children.Count == 0 || !Equals(entry, ground))
            ChangeGround(ground = entry);
    }

    void ChangeColours(AlbumMaterialProperties colours)
    {
        fade.Live?.Kill();
        if (currentProperties is { } old)
            fade = Sequence.Run(
                this,
                Step.Value(0, 1, colorTransitionTime, t => Paint(AlbumMaterialProperties.Lerp(old, colours, t)))
            );
        else
            Paint(colours);
    }

    /// <summary>Whoever turns pages fast sees each of them begin: what lies below goes when the last one is there.</summary>
    void ChangeGround(ILoadEntry? entry)
    {
        var below = Water.Node.Children.ToList();
        var image = Water.Image(At.Fill, "Ground");
        // Painted once: fish swim before it.
        (image.Component!.Mode, image.Component.Keep) = (PictureMode.Cover, true);
        image.Color = shade;
        image.Node.Add(new CanvasGroup { Alpha = below.Count == 0 ? 1 : 0 });
        if (entry is null)
        {
            Change();
            return;
        }
        image.OnLoadComplete += Change;
        image.Setup(entry);

        void Change()
        {
            if (entry is not null && image.Sprite is null)
                Log.Warning($"Album background can't be loaded {entry.Path}", "AssetBundle");
            if (below.Count == 0)
                return;
            Sequence.Run(
                image,
                image.Sprite is null
                    ? Step.Value(1, 0, colorTransitionTime, a => below.ForEach(each => Fade(each, a)))
                    : Step.Value(0, 1, colorTransitionTime, a => Fade(image.Node, a)),
                Step.Call(() => below.ForEach(each => each.Destroy()))
            );
        }
    }

    static void Fade(Node layer, float alpha) => layer.Get<CanvasGroup>()?.Alpha = alpha;

    void Paint(AlbumMaterialProperties colours)
    {
        currentProperties = colours;
        Water.Tint = Colour.Mix(Colour.White, Shift(colours), .7f);
        OnBackgroundAmbientColorChanged.Invoke(colours.Ambient);
    }

    static Colour Shift(AlbumMaterialProperties colours)
    {
        var (own, usual) = (colours.SkyColor, AlbumMaterialPropContentModel.DEFAULT_PROPERTIES.SkyColor);
        return new(Part(own.R, usual.R), Part(own.G, usual.G), Part(own.B, usual.B));
    }

    static float Part(float own, float usual) => Math.Min(1, own / Math.Max(usual, .01f));
}
