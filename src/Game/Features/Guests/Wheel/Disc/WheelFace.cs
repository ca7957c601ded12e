using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>The fields of a wheel as one picture. It is painted anew only for other fields or another size: a turn just turns it.</summary>
public sealed class WheelFace : Visual
{
    /// <summary>It may be shown so much smaller than it was painted.</summary>
    const float Smallest = .8f;
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);

    Tone[] fields = [];
    SKImage? picture;
    float scale;

    public WheelFace() => CatchesPointer = false;

    /// <param name="tones">Of the fields, clockwise from the upper end on.</param>
    public void Show(Tone[] tones)
    {
        if (fields.SequenceEqual(tones))
            return;
        fields = tones;
        Drop();
        Changed();
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        Drop();
    }

    void Drop()
    {
        picture?.Dispose();
        picture = null;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (fields.Length == 0)
            return;
        var m = c.TotalMatrix;
        // A turn changes it by a rounding error.
        float wanted = MathF.Round(new Vector2(m.ScaleX, m.SkewY).Length(), 3);
        if (wanted <= 0)
            return;
        if (picture is null || wanted > scale || wanted < scale * Smallest)
        {
            Drop();
            (picture, scale) = (Draw(size.X, wanted), wanted);
        }
        c.DrawImage(picture, SKRect.Create(picture!.Width / scale, picture.Height / scale), smooth, paint);
    }

    SKImage Draw(float width, float scale)
    {
        int pixels = (int)MathF.Ceiling(width * scale);
        using var surface = SKSurface.Create(
            new SKImageInfo(pixels, pixels, SKImageInfo.PlatformColorType, SKAlphaType.Premul)
        );
        var c = surface.Canvas;
        c.Clear(SKColors.Transparent);
        c.Scale(scale);
        float r = width / 2,
            angle = 360f / fields.Length,
            edge = r * .012f;
        using var paint = new SKPaint { IsAntialias = true };
        using var piece = Sector.Shape(new(r, r), r - edge, angle);
        foreach (var tone in fields)
        {
            using var shine = SKShader.CreateRadialGradient(
                new(r, r),
                r,
                [Colour.Mix(tone.Body, tone.Deep, .55f), tone.Body, tone.Light, tone.Body],
                [.1f, .55f, .9f, 1],
                SKShaderTileMode.Clamp
            );
            (paint.Style, paint.Color, paint.Shader) = (SKPaintStyle.Fill, SKColors.White, shine);
            c.DrawPath(piece, paint);
            (paint.Style, paint.Color, paint.Shader) = (SKPaintStyle.Stroke, Skin.Ink, null);
            paint.StrokeWidth = edge;
            c.DrawPath(piece, paint);
            c.RotateDegrees(angle, r, r);
        }
        return surface.Snapshot();
    }
}
