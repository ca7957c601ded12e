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

    /// <summary>How much of a cross has been drawn.</summary>
    public float Drawn
    {
        get;
        set => Set(ref field, value);
    } = 1;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Stroke, SKStrokeCap.Round);
        if (isCross)
        {
            (paint.StrokeWidth, paint.Color) = (4, Colour.Hex("#3E4A50C8"));
            DrawLine(new(.16f, .17f), new(.86f, .88f), Math.Min(1, 2 * Drawn));
            DrawLine(new(.85f, .13f), new(.17f, .85f), 2 * Drawn - 1);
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

        void DrawLine(Vector2 from, Vector2 to, float share)
        {
            if (share <= 0)
                return;
            var (begin, end) = (from * size, Vector2.Lerp(from, to, share) * size);
            c.DrawLine(begin.X, begin.Y, end.X, end.Y, paint);
        }
    }
}

static class Pencils
{
    public static PencilFace Pencil(this INode day, At at, bool isCross) =>
        day.Child(at, isCross ? "Cross" : "Ring").Add(new PencilFace(isCross));
}
