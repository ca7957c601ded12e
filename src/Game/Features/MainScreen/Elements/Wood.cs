using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Features.MainScreen;

/// <summary>Strokes for what is made of wood.</summary>
static class Wood
{
    /// <summary>Dark veins along the board, the same for each of this size.</summary>
    public static void Grain(SKCanvas c, Vector2 size, SKPaint paint, float apart)
    {
        var dice = new Random((int)(size.X + size.Y));
        for (var y = 6f; y < size.Y; y += apart)
        {
            using var line = new SKPathBuilder();
            var at = y + dice.NextSingle() * 4;
            line.MoveTo(0, at);
            for (var x = 40f; x < size.X + 140; x += 60 + dice.NextSingle() * 80)
                line.LineTo(x, at + (dice.NextSingle() - .5f) * 5);
            using var vein = line.Detach();
            Line(c, vein, paint, 2.2f, Colour.Hex("#46220E") with { A = .16f + dice.NextSingle() * .18f });
        }
    }

    public static void Line(SKCanvas c, SKPath path, SKPaint paint, float width, Colour colour)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.StrokeWidth = width;
        paint.Color = colour;
        c.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}
