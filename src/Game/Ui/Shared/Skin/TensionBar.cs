using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// The tension of the line, 62 high: cold on the left where it is slack, hot on the right where it is too tight, and
/// green where the fish tires.
/// </summary>
public sealed class TensionBar : Visual
{
    public TensionBar()
    {
        Keep = true;
        Spill = 50;
    }

    /// <summary>The width of the good zone, as a share of the bar.</summary>
    public float Zone
    {
        get;
        set => Set(ref field, value);
    } = .34f;

    /// <summary>The middle of the good zone.</summary>
    public float Centre
    {
        get;
        set => Set(ref field, value);
    } = .5f;

    /// <summary>How much of its low and of its high end breaks the line, as shares of the bar; mostly none of it.</summary>
    public Vector2 FailZones
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Cracks across the good zone: the line won't bear much more.</summary>
    public int Cracks
    {
        get;
        set => Set(ref field, value);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var bar = new SKRect(0, 0, size.X, size.Y);
        float r = size.Y / 2;
        c.Shadow(bar, r, 10, 14, .6f, paint);
        c.Fill(bar.Grown(7), r + 7, paint, Skin.Ink);
        c.Fill(bar.Grown(4), r + 4, paint, Colour.Hex("#3C7688"), Colour.Hex("#0C2E3C"));
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(size.X, 0),
            [
                Skin.Cold,
                Colour.Hex("#1C6E9C"),
                Colour.Hex("#123E56"),
                Colour.Hex("#4A3A3E"),
                Colour.Hex("#B8401E"),
                Skin.Hot,
            ],
            [0, .2f, .4f, .6f, .8f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawRoundRect(bar, r, r, paint);
        paint.Shader = null;
        for (int i = 1; i < 20; i++)
        {
            float high = i % 5 == 0 ? 14 : 7;
            c.Fill(
                SKRect.Create(size.X * i / 20 - 1, size.Y - high - 5, 2.5f, high),
                1,
                paint,
                Colour.White with
                {
                    A = .35f,
                }
            );
        }
        c.Fill(SKRect.Create(24, 6, size.X - 48, 7), 4, paint, Colour.White with { A = .28f });
        if (FailZones != Vector2.Zero)
            PaintFailZones(c, bar, paint);
        PaintZone(c, size, paint);
    }

    void PaintFailZones(SKCanvas c, SKRect bar, SKPaint paint)
    {
        c.Save();
        using var round = new SKRoundRect(bar, bar.Height / 2);
        c.ClipRoundRect(round, antialias: true);
        foreach (var (from, to) in ((float, float)[])[(0, FailZones.X), (1 - FailZones.Y, 1)])
        {
            var end = new SKRect(bar.Width * from, 0, bar.Width * to, bar.Height);
            c.Fill(end, 0, paint, Colour.Hex("#5A0A12E0"));
            c.Save();
            c.ClipRect(end);
            for (float x = end.Left - bar.Height; x < end.Right; x += 26)
            {
                (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 9, Colour.Hex("#FF4A1EB0"));
                c.DrawLine(x, bar.Height, x + bar.Height, 0, paint);
            }
            paint.Style = SKPaintStyle.Fill;
            c.Restore();
        }
        c.Restore();
    }

    void PaintZone(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var zone = SKRect.Create(size.X * (Centre - Zone / 2), -8, size.X * Zone, size.Y + 16);
        using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 14))
        {
            paint.MaskFilter = soft;
            c.Fill(zone, 16, paint, Colour.Hex("#A6F25AA6"));
            paint.MaskFilter = null;
        }
        c.Fill(zone.Grown(3), 19, paint, Skin.Ink);
        c.Fill(zone, 16, paint, Colour.Hex("#D9F78A"), Colour.Hex("#7CC93A"), Colour.Hex("#3E8A20"));
        c.Rim(zone, 16, 3.5f, paint, Colour.White with { A = .95f }, Colour.Hex("#E9FFB080"));
        c.Fill(
            SKRect.Create(zone.MidX - 2, zone.Top + 10, 4, zone.Height - 20),
            2,
            paint,
            Colour.White with
            {
                A = .5f,
            }
        );
        for (int i = 0; i < Cracks; i++)
            PaintCrack(c, zone, i, paint);
    }

    /// <summary>By turns from above in its left and from below in its right half.</summary>
    static void PaintCrack(SKCanvas c, SKRect zone, int which, SKPaint paint)
    {
        bool isLeft = which % 2 == 0;
        c.Save();
        c.Translate(zone.MidX, zone.MidY);
        if (!isLeft)
            c.RotateDegrees(180);
        c.Translate(-zone.Width * (.27f - .08f * (which / 2)), 0);
        float half = zone.Height / 2 + 4;
        using var way = new SKPathBuilder();
        way.MoveTo(-14, -half);
        way.LineTo(6, -half * .45f);
        way.LineTo(-12, -half * .05f);
        way.LineTo(12, half * .4f);
        way.LineTo(2, half);
        // A branch.
        way.MoveTo(-12, -half * .05f);
        way.LineTo(-34, half * .3f);
        way.LineTo(-40, half * .62f);
        using var crack = way.Detach();
        paint.Style = SKPaintStyle.Stroke;
        (paint.StrokeCap, paint.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Miter);
        c.Translate(isLeft ? 3 : -3, isLeft ? 2 : -2);
        (paint.StrokeWidth, paint.Color) = (8, Colour.Hex("#F4FFC8C0"));
        c.DrawPath(crack, paint);
        c.Translate(isLeft ? -3 : 3, isLeft ? -2 : 2);
        (paint.StrokeWidth, paint.Color) = (7, Skin.Ink);
        c.DrawPath(crack, paint);
        paint.Style = SKPaintStyle.Fill;
        c.Restore();
    }
}

/// <summary>The pointer on a tension bar: a float on its stem, 62 × 125, its foot at the foot of the bar.</summary>
public sealed class TensionFloat : Visual
{
    public TensionFloat()
    {
        Keep = true;
        Spill = 30;
        CatchesPointer = false;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float x = size.X / 2;
        c.Shadow(SKRect.Create(x - 20, 10, 40, size.Y - 20), 20, 6, 8, .5f, paint);
        c.Fill(SKRect.Create(x - 9, 29, 18, size.Y - 29), 9, paint, Skin.Ink);
        c.Fill(SKRect.Create(x - 5, 33, 10, size.Y - 37), 5, paint, Colour.Hex("#FFFDF2"), Colour.Hex("#D9CDB0"));
        c.Fill(SKRect.Create(x - 31, 0, 62, 62), 31, paint, Skin.Ink);
        c.Float(new SKPoint(x, 31), 26, paint, Skin.Red.Light, Colour.Hex("#E0401C"));
        c.Fill(SKRect.Create(x - 15, 11, 16, 8), 4, paint, Colour.White with { A = .85f });
    }
}
