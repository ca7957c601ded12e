using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Calendar;

/// <summary>What somebody has marked by hand: a red ring around a day, or a grey cross over it.</summary>
sealed class PencilFace : Visual
{
    readonly bool isCross;

    public PencilFace(bool isCross)
    {
        this.isCross = isCross;
        (Keep, Spill, CatchesPointer) = (true, 8, false);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Stroke, SKStrokeCap.Round);
        if (isCross)
        {
            (paint.StrokeWidth, paint.Color) = (4, Colour.Hex("#3E4A50C8"));
            c.DrawLine(size.X * .16f, size.Y * .17f, size.X * .86f, size.Y * .88f, paint);
            c.DrawLine(size.X * .85f, size.Y * .13f, size.X * .17f, size.Y * .85f, paint);
        }
        else
        {
            // Drawn in one go: it does not quite meet itself.
            (paint.StrokeWidth, paint.Color) = (5.5f, Skin.Red.Body);
            using var line = new SKPathBuilder();
            line.MoveTo(size.X * .62f, size.Y * .05f);
            line.CubicTo(size.X * .1f, -size.Y * .06f, -size.X * .06f, size.Y * .94f, size.X * .5f, size.Y * .96f);
            line.CubicTo(size.X * 1.12f, size.Y * .98f, size.X * 1.06f, size.Y * .02f, size.X * .36f, size.Y * .06f);
            using var ring = line.Detach();
            c.DrawPath(ring, paint);
        }
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Fill, SKStrokeCap.Butt);
    }
}

static class Pencils
{
    public static PencilFace Pencil(this INode day, At at, bool isCross) =>
        day.Child(at, isCross ? "Cross" : "Ring").Add(new PencilFace(isCross));
}
