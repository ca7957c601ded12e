using SkiaSharp;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>
/// Clouds that drift for ever: what leaves a strip on one side comes in on the other. It is painted a little longer than
/// it is, and its end is blended into its beginning.
/// </summary>
static class CloudStrip
{
    const int Length = Scenery.W;
    const int Blend = 256;

    /// <param name="drawing">the clouds with as much room on both sides as the strip is long</param>
    public static SKImage Unroll(SKImage drawing, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Length + Blend, height));
        for (int turn = 0; turn < 3; turn++)
            surface.Canvas.DrawImage(drawing, -turn * Length, 0, SKSamplingOptions.Default);
        return surface.Snapshot();
    }

    public static SKImage Close(SKImage longer)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Length, longer.Height));
        surface.Canvas.DrawImage(longer, 0, 0, SKSamplingOptions.Default);
        using var fade = new SKPaint { BlendMode = SKBlendMode.DstIn, Shader = Ramp(0, 255) };
        var seam = new SKRect(0, 0, Blend, longer.Height);
        surface.Canvas.DrawRect(seam, fade);

        // Both halves of the blend add up to what was there.
        using var added = new SKPaint { BlendMode = SKBlendMode.Plus };
        surface.Canvas.SaveLayer(seam, added);
        surface.Canvas.DrawImage(longer, -Length, 0, SKSamplingOptions.Default);
        fade.Shader = Ramp(255, 0);
        surface.Canvas.DrawRect(seam, fade);
        surface.Canvas.Restore();
        return surface.Snapshot();
    }

    static SKShader Ramp(byte from, byte to) =>
        SKShader.CreateLinearGradient(
            new SKPoint(0, 0),
            new SKPoint(Blend, 0),
            [SKColors.White.WithAlpha(from), SKColors.White.WithAlpha(to)],
            SKShaderTileMode.Clamp
        );
}
