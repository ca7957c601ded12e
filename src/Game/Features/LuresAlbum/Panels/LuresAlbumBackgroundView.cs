using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Under water, in the colours of the fishery; they fade into each other.</summary>
public sealed class LuresAlbumBackgroundView : Component
{
    const float colorTransitionTime = 1;

    /// <summary>Painted in the colours of waters that have none of their own.</summary>
    public required Picture Water { get; init; }

    AlbumMaterialProperties? currentProperties;
    Sequence? fade;

    public void Show(AlbumMaterialProperties colours)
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

    void Paint(AlbumMaterialProperties colours)
    {
        currentProperties = colours;
        Water.Tint = Colour.Mix(Colour.White, Shift(colours), .7f);
    }

    static Colour Shift(AlbumMaterialProperties colours)
    {
        var (own, usual) = (colours.SkyColor, AlbumMaterialPropContentModel.DEFAULT_PROPERTIES.SkyColor);
        return new(Part(own.R, usual.R), Part(own.G, usual.G), Part(own.B, usual.B));
    }

    static float Part(float own, float usual) => Math.Min(1, own / Math.Max(usual, .01f));
}
