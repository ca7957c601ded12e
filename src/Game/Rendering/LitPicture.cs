using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>
/// A picture with a light on it that stays the same: coloured once. The processor takes several times as long for a picture
/// on a mesh when it has to colour each pixel on the way.
/// </summary>
struct LitPicture
{
    SKImage? lit;
    (SKImage? Picture, SKColorFilter? Tint, SKColorFilter? Veil) last;

    /// <summary>What is to be laid on the mesh; the paint keeps the colours that are not yet on it.</summary>
    /// <param name="veil">Lies over the tint of the paint.</param>
    public SKImage For(SKImage picture, SKPaint paint, SKColorFilter? veil)
    {
        var now = (picture, paint.ColorFilter, veil);
        var isStill = now == last;
        if (!isStill)
            Clear();
        last = now;
        if (now is (_, null, null))
            return picture;
        if (lit is null && veil is not null)
            paint.ColorFilter = paint.ColorFilter is { } tint ? SKColorFilter.CreateCompose(veil, tint) : veil;
        // While the light changes, or the size does, it would be painted for a single frame.
        if (!isStill)
            return picture;
        lit ??= Paint(picture, paint.ColorFilter);
        paint.ColorFilter = null;
        return lit;
    }

    public void Clear()
    {
        // What was recorded with it keeps its pixels.
        lit?.Dispose();
        (lit, last) = (null, default);
    }

    static SKImage Paint(SKImage picture, SKColorFilter light)
    {
        using var surface = SKSurface.Create(
            new SKImageInfo(picture.Width, picture.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul)
        );
        using var paint = new SKPaint { ColorFilter = light, BlendMode = SKBlendMode.Src };
        surface.Canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default, paint);
        return surface.Snapshot();
    }
}
