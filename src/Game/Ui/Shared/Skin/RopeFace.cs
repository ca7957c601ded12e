using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>A taut rope from left to right, on which steps float.</summary>
public sealed class RopeFace : Visual
{
    const float Twist = 15;

    public RopeFace() => (Keep, Spill, CatchesPointer) = (true, 3, false);

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var rope = new SKRect(0, 0, size.X, size.Y);
        c.Fill(new(0, -3, size.X, size.Y + 3), 0, paint, Skin.Ink with { A = .85f });
        c.Fill(rope, 0, paint, Colour.Hex("#F4E3B6"), Colour.Hex("#C9A468"));
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 3, Colour.Hex("#8A6232"));
        for (float x = 0; x < size.X; x += Twist)
            c.DrawLine(x, size.Y, x + Twist * .55f, 0, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}
