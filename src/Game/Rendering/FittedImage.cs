using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>
/// A picture in the size it is shown in, made when that changes. Scaling it anew in every frame would take most of the
/// frame.
/// </summary>
sealed class FittedImage : IDisposable
{
    SKImage? source,
        fitted;

    /// <param name="near">how far the size may be off, as a part of it: something that grows is not made anew each time</param>
    public SKImage Of(SKImage picture, float scale, float near = 0)
    {
        if (MathF.Abs(scale - 1) <= near || scale <= 0)
            return picture;
        int w = Math.Max(1, (int)MathF.Ceiling(picture.Width * scale)),
            h = Math.Max(1, (int)MathF.Ceiling(picture.Height * scale));
        if (fitted is not null && source == picture && MathF.Abs(fitted.Width - w) <= fitted.Width * near)
            return fitted;
        using var surface = SKSurface.Create(new SKImageInfo(w, h, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.DrawImage(
            picture,
            SKRect.Create(w, h),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        // Pictures recorded earlier hold the old one themselves.
        fitted?.Dispose();
        source = picture;
        return fitted = surface.Snapshot();
    }

    public void Dispose()
    {
        fitted?.Dispose();
        fitted = null;
    }
}
