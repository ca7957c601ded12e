using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>A round stamp in ink: two rings, the inner one dotted. It is white, for the colour of whatever it is about.</summary>
public sealed class StampFace : Visual
{
    public StampFace() => (Keep, Spill, CatchesPointer) = (true, 4, false);

    /// <summary>Only a dotted ring: there is room for one.</summary>
    public bool IsFree { get; init; }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float radius = size.X / 2,
            line = MathF.Max(2.5f, size.X * .02f);
        var middle = new SKPoint(radius, radius);
        if (!IsFree)
        {
            paint.Color = Colour.White with { A = .26f };
            c.DrawCircle(middle, radius - line, paint);
        }
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, line, SKColors.White);
        if (!IsFree)
            c.DrawCircle(middle, radius - line, paint);
        paint.StrokeCap = SKStrokeCap.Round;
        using (var dots = SKPathEffect.CreateDash([line * (IsFree ? 1.6f : 1), line * (IsFree ? 2.6f : 2)], 0))
        {
            paint.PathEffect = dots;
            paint.StrokeWidth = IsFree ? line : line * .6f;
            c.DrawCircle(middle, IsFree ? radius - line : radius * .68f, paint);
            paint.PathEffect = null;
        }
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Fill, SKStrokeCap.Butt);
    }
}

/// <summary>What splashes around a stamp as it meets the paper.</summary>
public sealed class InkDrops : Visual
{
    const int Drops = 13;

    /// <summary>Each stands as far from the last one as leaves stand on a stem, so no pattern shows.</summary>
    const float Apart = 2.4f;

    public InkDrops() => (Keep, CatchesPointer) = (true, false);

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Color = SKColors.White;
        for (var i = 0; i < Drops; i++)
        {
            var (y, x) = MathF.SinCos(i * Apart);
            var away = size.X * (.44f + .04f * MathF.Sin(i * 5));
            c.DrawCircle(
                size.X / 2 + x * away,
                size.Y / 2 + y * away,
                size.X * (.008f + .011f * MathF.Abs(MathF.Sin(i * 3.7f))),
                paint
            );
        }
    }
}
