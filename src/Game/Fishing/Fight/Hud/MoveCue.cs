using System.Numerics;
using SkiaSharp;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Around the fish: a ring that closes until the move begins. Beside it stands where the fish is off to, then a button that
/// shows what the hand has to do. Its colour says it, too: orange to let go, blue to hold, gold for a single press.
/// </summary>
public sealed class MoveCue : Visual
{
    const float Ring = 84;

    /// <summary>It lies on the water.</summary>
    const float Flat = .62f;
    const float Button = 46;
    const float Large = 1.25f;
    const float BurstTime = .55f;

    static readonly SKColor ink = SKColor.Parse("#061A23");
    static readonly SKColor letGo = SKColor.Parse("#FF9A3D");
    static readonly SKColor hold = SKColor.Parse("#5FD4F6");
    static readonly SKColor press = SKColor.Parse("#FFD94A");
    static readonly SKColor wrong = SKColor.Parse("#FF5A4A");

    FishMove move;
    float coming;
    float progress;
    float seen;
    bool isOrder;
    MoveVerdict burst;
    float age = BurstTime;

    public MoveCue()
    {
        CatchesPointer = false;
        Spill = 60;
        Redraw();
    }

    /// <param name="doing">what it does, or is about to do</param>
    /// <param name="left">until it begins: 1 when it is first seen, 0 from its beginning on</param>
    /// <param name="done">how much of the answer has been given</param>
    /// <param name="isOrder">the hand has to do it now: before that nothing is said to it</param>
    public void Show(FishMove doing, float left, float done, bool isOrder)
    {
        if (doing == FishMove.Rest && seen <= 0)
            return;
        if (doing != FishMove.Rest)
            (move, coming, progress, this.isOrder) = (doing, left, done, isOrder);
        seen = Math.Clamp(seen + (doing == FishMove.Rest ? -6 : 9) * Clock.Delta, 0, 1);
        Redraw();
    }

    public void Burst(MoveVerdict how)
    {
        (burst, age, seen) = (how, 0, 0);
        Redraw();
    }

    public void Hide()
    {
        (seen, age) = (0, BurstTime);
        Redraw();
    }

    protected override void EachFrame()
    {
        if (age >= BurstTime)
            return;
        age += Clock.Delta;
        Redraw();
    }

    /// <summary>It follows the fish, also while there is nothing to see: then nothing below it is painted anew for it.</summary>
    void Redraw()
    {
        Tint = Engine.Colour.White with { A = seen > 0 || age < BurstTime ? 1 : 0 };
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        c.Translate(size.X / 2, size.Y / 2);
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        if (seen > 0)
        {
            PaintRing(c, paint);
            c.Save();
            c.Translate(Ring + 92, -30);
            if (isOrder)
                PaintButton(c, paint);
            else
            {
                c.Scale(1.5f * seen);
                c.Translate(-32, -32);
                MoveArrow.Paint(c, paint, move, (byte)(255 * seen));
            }
            c.Restore();
        }
        if (age < BurstTime)
            PaintBurst(c, paint, age / BurstTime);
    }

    SKColor Colour => ColourOf(move);

    internal static SKColor ColourOf(FishMove move) =>
        move switch
        {
            FishMove.Run or FishMove.Leap => letGo,
            FishMove.Dive => hold,
            _ => press,
        };

    void PaintRing(SKCanvas c, SKPaint paint)
    {
        // Where the closing ring arrives.
        Oval(c, paint, Ring, 13, ink, .55f * seen);
        Oval(c, paint, Ring, 6, SKColors.White, .85f * seen);
        if (coming > 0)
        {
            Oval(c, paint, Ring * (1 + 1.25f * coming), 17, ink, .4f * seen);
            Oval(c, paint, Ring * (1 + 1.25f * coming), 10, Colour, seen);
            return;
        }
        if (progress <= 0)
        {
            Oval(c, paint, Ring, 11, Colour, seen * (.75f + .25f * MathF.Sin(Clock.Now * 18)));
            return;
        }
        (paint.StrokeWidth, paint.Color) = (16, Colour.WithAlpha((byte)(255 * seen)));
        c.DrawArc(new(-Ring, -Ring * Flat, Ring, Ring * Flat), -90, 360 * progress, false, paint);
    }

    /// <summary>The reel button from the side: up and free, or pressed down.</summary>
    void PaintButton(SKCanvas c, SKPaint paint)
    {
        var isNow = coming <= 0;
        var beat = isNow ? 1 : 1 - .12f * coming;
        c.Scale(Large * seen * beat);
        var isDown = move == FishMove.Dive || move == FishMove.Turn && coming < .12f;
        var top = isDown ? 12 : -8;
        var alpha = (byte)(255 * seen);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = ink.WithAlpha(alpha);
        c.DrawRoundRect(-Button - 5, 10, 2 * Button + 10, 34, 16, 16, paint);
        c.DrawRoundRect(-Button + 5, top - 5, 2 * Button - 10, 40 - top, 14, 14, paint);
        paint.Color = SKColor.Parse("#D8402F").WithAlpha(alpha);
        c.DrawRoundRect(-Button + 10, top, 2 * Button - 20, 32 - top, 11, 11, paint);
        paint.Color = SKColor.Parse("#E9F4F2").WithAlpha(alpha);
        c.DrawRoundRect(-Button, 17, 2 * Button, 21, 10, 10, paint);

        // Up and away from it, or down on it.
        var way = isDown || move == FishMove.Turn ? 1 : -1;
        var nudge = 5 * MathF.Sin(Clock.Now * 13) * way;
        using var arrow = new SKPathBuilder();
        var (from, to) = way > 0 ? (-62, -20) : (-18, -60);
        arrow.MoveTo(0, from + nudge);
        arrow.LineTo(0, to + nudge);
        arrow.MoveTo(-17, to - 17 * way + nudge);
        arrow.LineTo(0, to + nudge);
        arrow.LineTo(17, to - 17 * way + nudge);
        using var path = arrow.Detach();
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeJoin = SKStrokeJoin.Round;
        (paint.StrokeWidth, paint.Color) = (20, ink.WithAlpha(alpha));
        c.DrawPath(path, paint);
        (paint.StrokeWidth, paint.Color) = (11, Colour.WithAlpha(alpha));
        c.DrawPath(path, paint);
    }

    void PaintBurst(SKCanvas c, SKPaint paint, float way)
    {
        var left = 1 - way;
        paint.Style = SKPaintStyle.Stroke;
        if (burst is MoveVerdict.Wrong or MoveVerdict.Dropped)
        {
            // It breaks, and the pieces sink.
            c.Translate(10 * left * MathF.Sin(way * 34), 46 * way * way);
            for (var i = 0; i < 4; i++)
            {
                var gap = 14 + 26 * way;
                (paint.StrokeWidth, paint.Color) = (15, ink.WithAlpha((byte)(150 * left)));
                Piece();
                (paint.StrokeWidth, paint.Color) = (9, wrong.WithAlpha((byte)(255 * left)));
                Piece();

                void Piece() =>
                    c.DrawArc(new(-Ring, -Ring * Flat, Ring, Ring * Flat), i * 90 + gap / 2, 90 - gap, false, paint);
            }
            return;
        }
        var isRight = burst == MoveVerdict.Right;
        var grown = Curve.EaseOut.At(way);
        if (isRight)
        {
            // A flash, and sparks that fly off.
            paint.Style = SKPaintStyle.Fill;
            paint.Color = SKColor.Parse("#FFF6C8").WithAlpha((byte)(190 * left * left));
            c.DrawOval(0, 0, Ring * (.7f + .7f * grown), Ring * Flat * (.7f + .7f * grown), paint);
            paint.Style = SKPaintStyle.Stroke;
            for (var i = 0; i < 12; i++)
            {
                var (up, along) = MathF.SinCos(i * MathF.Tau / 12 + .2f);
                var (near, far) = (Ring * (1 + 1.1f * grown), Ring * (1.25f + 1.35f * grown));
                (paint.StrokeWidth, paint.Color) = (9 * left + 2, press.WithAlpha((byte)(255 * left)));
                c.DrawLine(near * along, near * up * Flat, far * along, far * up * Flat, paint);
            }
        }
        Oval(c, paint, Ring * (1 + (isRight ? 1.5f : .5f) * grown), 14 * left + 2, Colour, left);
    }

    static void Oval(SKCanvas c, SKPaint paint, float radius, float width, SKColor colour, float alpha)
    {
        (paint.StrokeWidth, paint.Color) = (width, colour.WithAlpha((byte)(255 * Math.Clamp(alpha, 0, 1))));
        c.DrawOval(0, 0, radius, radius * Flat, paint);
    }
}
