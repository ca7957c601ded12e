using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>A place on the water that nobody has taken yet: a dotted ring.</summary>
public sealed class FreePlaceFace : Visual
{
    const float Dot = 7;

    public FreePlaceFace() => (Keep, Spill, CatchesPointer) = (true, Dot, false);

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var ring = new SKRect(0, 0, size.X, size.Y);
        paint.Color = Skin.Ink with { A = .16f };
        c.DrawOval(ring, paint);
        using var dots = SKPathEffect.CreateDash([0, 2.4f * Dot], 0);
        (paint.Style, paint.StrokeCap, paint.PathEffect) = (SKPaintStyle.Stroke, SKStrokeCap.Round, dots);
        foreach (var (width, colour) in new[] { (Dot + 4, Skin.Ink with { A = .5f }), (Dot, Skin.Cream) })
        {
            (paint.StrokeWidth, paint.Color) = (width, colour);
            c.DrawOval(ring, paint);
        }
        (paint.Style, paint.StrokeCap, paint.PathEffect) = (SKPaintStyle.Fill, SKStrokeCap.Butt, null);
    }
}
