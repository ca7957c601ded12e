using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Fishing.Fight;

/// <summary>Bubbles that come up from something far below, and burst.</summary>
sealed class BubblesView : Visual
{
    const int Bubbles = 22;

    /// <summary>Seconds from the surface to the burst.</summary>
    const float Life = .8f;

    float age;

    public BubblesView() => CatchesPointer = false;

    /// <summary>0 for still water.</summary>
    public float Strength
    {
        get;
        set
        {
            var isSeen = Math.Max(field, value) > .02f;
            field = value;
            if (isSeen)
                Changed();
        }
    }

    protected override void EachFrame() => age += Clock.Delta;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (Strength <= .02f)
            return;
        for (var i = 0; i < Bubbles; i++)
        {
            var turn = age / Life + i * .37f;
            var life = turn % 1;
            // Each comes up somewhere else than the one before it.
            var born = MathF.Floor(turn);
            var (sin, cos) = MathF.SinCos(2.4f * i + 1.7f * born);
            var away = MathF.Sqrt((.618f * i + .37f * born) % 1);
            var at = new SKPoint(size.X * (.5f + .44f * away * cos), size.Y * (.5f + .4f * away * sin));
            var radius = size.X * (.02f + .04f * (i % 4) / 3) * MathF.Sqrt(life);
            var seen = Strength * Math.Min(1, 4 * (1 - life));
            paint.Style = SKPaintStyle.Fill;
            paint.Color = Colour.White with { A = .35f * seen };
            c.DrawOval(at.X, at.Y, radius, radius * .7f, paint);
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = size.X * .009f;
            paint.Color = Colour.White with { A = .95f * seen };
            c.DrawOval(at.X, at.Y, radius, radius * .7f, paint);
        }
    }
}
