using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>
/// Clouds that drift on the wind. What leaves on one side comes in on the other, so the picture must go on there as it
/// ended.
/// </summary>
sealed class CloudView : Visual
{
    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    readonly Art clouds;
    readonly float wind;
    float way;
    float shown;

    /// <param name="wind">units a second; below zero to the left</param>
    public CloudView(Art clouds, float wind)
    {
        (this.clouds, this.wind) = (clouds, wind);
        CatchesPointer = false;
    }

    protected override void EachFrame()
    {
        way = (way + wind * Clock.Delta) % clouds.Size.X;
        var next = way;
        if (!Screen.HasCard)
        {
            // The processor moves them by whole pixels, and has nothing to paint in between.
            var pixel = 1 / Vector2.Distance(Node.ToScreen(Vector3.Zero), Node.ToScreen(Vector3.UnitX));
            next = MathF.Round(way / pixel) * pixel;
        }
        if (next == shown || Swell.Waits)
            return;
        shown = next;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var m = c.TotalMatrix;
        if (Screen.HasCard || m.ScaleX <= 0 || m.SkewX != 0)
        {
            using var endless = clouds.Pixels.ToShader(
                SKShaderTileMode.Repeat,
                SKShaderTileMode.Clamp,
                Smooth,
                SKMatrix.CreateTranslation(shown, 0)
            );
            paint.Shader = endless;
            c.DrawRect(0, 0, size.X, size.Y, paint);
            paint.Shader = null;
            return;
        }
        var picture = clouds.Fitted(m.ScaleX);
        c.Save();
        c.StandOnPixel();
        var at = (int)MathF.Round(shown * m.ScaleX) % picture.Width;
        c.DrawImage(picture, at, 0, SKSamplingOptions.Default, paint);
        c.DrawImage(picture, at > 0 ? at - picture.Width : at + picture.Width, 0, SKSamplingOptions.Default, paint);
        c.Restore();
    }
}
