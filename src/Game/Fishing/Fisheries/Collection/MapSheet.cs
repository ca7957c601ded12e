using System.Numerics;
using SkiaSharp;
using Tarnhook.Rules;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The chart on which the pictures of all waters are pinned: land, sea, and the way from one to the next.</summary>
public sealed class MapSheet : Visual
{
    /// <param name="At">A share of the width, and of the height from above.</param>
    /// <param name="HasLand">Around it; there is none on the open sea.</param>
    /// <param name="IsOpen">One has been there, or could go.</param>
    public readonly record struct Place(Vector2 At, bool HasLand, bool IsOpen);

    const int Corners = 16;

    /// <summary>No tree grows where a picture hangs.</summary>
    static readonly Vector2 picture = new(168, 176);

    static readonly Colour ink = Colour.Hex("#5A4526");
    static readonly Colour pencil = Colour.Hex("#6E8C80");

    IReadOnlyList<Place> places = [];

    public MapSheet() => (Keep, CatchesPointer) = (true, false);

    public void Show(IReadOnlyList<Place> waters)
    {
        places = waters;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var all = new SKRect(0, 0, size.X, size.Y);
        c.Fill(all, 0, paint, Colour.Hex("#C6D8C2"), Colour.Hex("#A5CBBC"), Colour.Hex("#7FB2AC"));
        Vector2[] at = [.. places.Select(place => place.At * size)];
        using var land = Land(at);
        var dice = new SeededDice(11);
        PaintLand(c, land, size, paint);
        Grow(c, land, at, dice, paint);
        PaintWaves(c, land, at, size, dice, paint);
        PaintWay(c, at, paint);
        PaintCompass(c, new(size.X - 112, size.Y * .74f), paint);
        PaintFolds(c, size, paint);
    }

    /// <summary>What lies close together is one island.</summary>
    SKPath Land(Vector2[] at)
    {
        var land = new SKPath();
        for (var i = 0; i < places.Count; i++)
        {
            if (!places[i].HasLand)
                continue;
            using var island = Island(at[i], new SeededDice((ulong)(i + 3)));
            var joined = land.Op(island, SKPathOp.Union);
            if (joined is null)
                continue;
            land.Dispose();
            land = joined;
        }
        return land;
    }

    static SKPath Island(Vector2 middle, SeededDice dice)
    {
        // Each has a shape, capes and bays of its own; where two meet, they are one.
        var (wide, high) = (dice.Between(192, 268), dice.Between(168, 208));
        var (capes, turn) = (MathF.Floor(dice.Between(2, 5)), dice.Between(0, MathF.Tau));
        var coast = new SKPoint[Corners];
        for (var i = 0; i < Corners; i++)
        {
            var angle = i * MathF.Tau / Corners;
            var (up, along) = MathF.SinCos(angle);
            var far = 1 + .13f * MathF.Sin(capes * angle + turn) + dice.Between(-.09f, .09f);
            coast[i] = new(middle.X + along * wide * far, middle.Y + 34 + up * high * far);
        }
        using var line = new SKPathBuilder();
        line.MoveTo(Between(coast[^1], coast[0]));
        for (var i = 0; i < Corners; i++)
            line.QuadTo(coast[i], Between(coast[i], coast[(i + 1) % Corners]));
        line.Close();
        return line.Detach();
    }

    static SKPoint Between(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);

    static void PaintLand(SKCanvas c, SKPath land, Vector2 size, SKPaint paint)
    {
        // Shallow water around it.
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeJoin = SKStrokeJoin.Round;
        foreach (var width in (float[])[92, 54])
        {
            (paint.StrokeWidth, paint.Color) = (width, Colour.Hex("#F3F6DC3C"));
            c.DrawPath(land, paint);
        }
        paint.Style = SKPaintStyle.Fill;
        paint.Color = Colour.Hex("#EFE3B4");
        c.DrawPath(land, paint);
        // It is greener away from the beach.
        c.Save();
        c.ClipPath(land, SKClipOperation.Intersect, true);
        using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 46))
        {
            paint.MaskFilter = soft;
            (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 84, Colour.Hex("#EFE3B4"));
            using var green = new SKPaint { Color = Colour.Hex("#A9C588") };
            c.DrawRect(0, 0, size.X, size.Y, green);
            c.DrawPath(land, paint);
            paint.MaskFilter = null;
        }
        c.Restore();
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 3.5f, ink);
        c.DrawPath(land, paint);
        paint.Style = SKPaintStyle.Fill;
    }

    /// <summary>Trees and mountains, as one draws them on charts.</summary>
    static void Grow(SKCanvas c, SKPath land, Vector2[] at, SeededDice dice, SKPaint paint)
    {
        var box = land.Bounds;
        for (var i = 0; i < 420; i++)
        {
            Vector2 spot = new(dice.Between(box.Left, box.Right), dice.Between(box.Top, box.Bottom));
            if (!IsFree(spot, at) || !land.Contains(spot.X, spot.Y) || !land.Contains(spot.X, spot.Y + 26))
                continue;
            using var line = new SKPathBuilder();
            if (i % 9 == 0)
            {
                line.MoveTo(spot.X - 34, spot.Y + 24);
                line.LineTo(spot.X, spot.Y - 26);
                line.LineTo(spot.X + 34, spot.Y + 24);
                line.MoveTo(spot.X + 2, spot.Y - 22);
                line.LineTo(spot.X - 4, spot.Y + 2);
                line.LineTo(spot.X + 8, spot.Y + 12);
            }
            else
            {
                line.MoveTo(spot.X - 9, spot.Y + 12);
                line.LineTo(spot.X, spot.Y - 13);
                line.LineTo(spot.X + 9, spot.Y + 12);
                line.Close();
            }
            using var path = line.Detach();
            if (i % 9 != 0)
            {
                (paint.Style, paint.Color) = (SKPaintStyle.Fill, Colour.Hex("#7FA277"));
                c.DrawPath(path, paint);
            }
            (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 2.5f, ink with { A = .7f });
            c.DrawPath(path, paint);
        }
        paint.Style = SKPaintStyle.Fill;
    }

    static bool IsFree(Vector2 spot, Vector2[] at) =>
        !Array.Exists(at, each => Math.Abs(spot.X - each.X) < picture.X && Math.Abs(spot.Y - 46 - each.Y) < picture.Y);

    static void PaintWaves(SKCanvas c, SKPath land, Vector2[] at, Vector2 size, SeededDice dice, SKPaint paint)
    {
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 2.5f, Colour.Hex("#4D837F90"));
        for (var i = 0; i < 90; i++)
        {
            Vector2 spot = new(dice.Between(20, size.X - 60), dice.Between(130, size.Y - 30));
            if (!IsFree(spot, at) || land.Contains(spot.X, spot.Y) || land.Contains(spot.X + 34, spot.Y))
                continue;
            using var line = new SKPathBuilder();
            line.MoveTo(spot.X, spot.Y);
            line.QuadTo(spot.X + 9, spot.Y - 10, spot.X + 18, spot.Y);
            line.QuadTo(spot.X + 27, spot.Y - 10, spot.X + 36, spot.Y);
            using var path = line.Detach();
            c.DrawPath(path, paint);
        }
        paint.Style = SKPaintStyle.Fill;
    }

    /// <summary>In the order in which the waters open; where nobody has been it is only pencilled in.</summary>
    void PaintWay(SKCanvas c, Vector2[] at, SKPaint paint)
    {
        (paint.Style, paint.StrokeWidth, paint.StrokeCap) = (SKPaintStyle.Stroke, 8, SKStrokeCap.Round);
        using var dashes = SKPathEffect.CreateDash([24, 20], 0);
        paint.PathEffect = dashes;
        for (var i = 1; i < at.Length; i++)
        {
            paint.Color = places[i].IsOpen ? Colour.Hex("#CF3B22") : pencil;
            var aside = new Vector2(at[i].Y - at[i - 1].Y, at[i - 1].X - at[i].X) * .1f;
            var bend = (at[i] + at[i - 1]) / 2 + aside;
            using var line = new SKPathBuilder();
            line.MoveTo(at[i - 1].X, at[i - 1].Y);
            line.QuadTo(bend.X, bend.Y, at[i].X, at[i].Y);
            using var path = line.Detach();
            c.DrawPath(path, paint);
        }
        (paint.PathEffect, paint.Style, paint.StrokeCap) = (null, SKPaintStyle.Fill, SKStrokeCap.Butt);
    }

    static void PaintCompass(SKCanvas c, Vector2 middle, SKPaint paint)
    {
        for (var i = 0; i < 8; i++)
        {
            var isMain = i % 2 == 0;
            var (far, near) = isMain ? (82f, 17f) : (44f, 17f);
            for (var half = -1; half <= 1; half += 2)
            {
                var way = i * MathF.Tau / 8;
                using var line = new SKPathBuilder();
                line.MoveTo(middle.X, middle.Y);
                Add(far, way);
                Add(near, way + half * MathF.Tau / 16);
                line.Close();
                using var path = line.Detach();
                (paint.Style, paint.Color) = (SKPaintStyle.Fill, half < 0 ? Colour.Hex("#F6EED0") : Skin.OnPaper);
                c.DrawPath(path, paint);
                (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 2, Skin.OnPaper);
                c.DrawPath(path, paint);

                void Add(float far, float way) =>
                    line.LineTo(middle.X + far * MathF.Sin(way), middle.Y - far * MathF.Cos(way));
            }
        }
        paint.Style = SKPaintStyle.Fill;
    }

    /// <summary>It has been in many a pocket.</summary>
    static void PaintFolds(SKCanvas c, Vector2 size, SKPaint paint)
    {
        const int Folds = 4;
        for (var i = 1; i < Folds; i++)
        {
            var x = size.X * i / Folds;
            paint.Shader = SKShader.CreateLinearGradient(
                new(x - 60, 0),
                new(x + 60, 0),
                [Colour.Hex("#2B3A2A00"), Colour.Hex("#2B3A2A1C"), Colour.Hex("#FFFFF02E"), Colour.Hex("#FFFFF000")],
                [0, .49f, .51f, 1],
                SKShaderTileMode.Clamp
            );
            c.DrawRect(x - 60, 0, 120, size.Y, paint);
        }
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, size.Y),
            [Colour.Hex("#4A3E2270"), Colour.Hex("#4A3E2200"), Colour.Hex("#4A3E2200"), Colour.Hex("#4A3E224A")],
            [0, .14f, .9f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawRect(0, 0, size.X, size.Y, paint);
        paint.Shader = null;
    }
}
