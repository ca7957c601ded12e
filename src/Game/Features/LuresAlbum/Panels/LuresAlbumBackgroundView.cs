using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Under water, in the colours of the fishery; they fade into each other.</summary>
public sealed class LuresAlbumBackgroundView : Component
{
    const float colorTransitionTime = 1;

    public required Picture Water { get; init; }
    public required Box Shade { get; init; }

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
        Water.Tint = Colour.Mix(Colour.White, colours.SkyColor, .12f);
        Shade.Tint = colours.WaterColor with { A = .12f };
    }
}
