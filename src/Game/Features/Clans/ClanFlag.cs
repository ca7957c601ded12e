using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Clans;

/// <summary>The cloth of a clan, hung from the upper edge of a window; its sign is laid on it and may reach beyond.</summary>
public sealed class ClanFlag : Visual
{
    /// <summary>From one wave of its lower edge to the next.</summary>
    const float Wave = 250;
    const float Height = 11;

    readonly Tone tone;

    public ClanFlag(Tone tone)
    {
        this.tone = tone;
        Keep = true;
        Spill = 24;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var shape = new SKPathBuilder();
        shape.MoveTo(0, -20);
        shape.LineTo(size.X, -20);
        for (float x = size.X; x >= 0; x -= 8)
            shape.LineTo(x, size.Y - Height + Height * MathF.Sin(x / Wave * MathF.Tau));
        shape.Close();
        using var cloth = shape.Detach();
        using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 8))
        {
            (paint.MaskFilter, paint.Color) = (soft, Colour.Hex("#02121A80"));
            c.Save();
            c.Translate(0, 8);
            c.DrawPath(cloth, paint);
            c.Restore();
            paint.MaskFilter = null;
        }
        c.Save();
        c.ClipPath(cloth, SKClipOperation.Intersect, true);
        c.Fill(new(0, -20, size.X, size.Y + Height), 0, paint, tone.Light, tone.Body, tone.Body, tone.Deep);
        for (float x = Wave * .1f; x < size.X; x += Wave)
        {
            Fold(c, x, Wave * .26f, size.Y, paint, Skin.Ink with { A = .15f });
            Fold(c, x + Wave * .4f, Wave * .15f, size.Y, paint, Colour.White with { A = .11f });
        }
        Stroke(c, cloth, 20, paint, Colour.Hex("#FFE9B8E6"));
        Stroke(c, cloth, 9, paint, tone.Body);
        c.Restore();
        Stroke(c, cloth, 5, paint, Skin.Ink);
    }

    static void Fold(SKCanvas c, float x, float width, float height, SKPaint paint, Colour colour)
    {
        using var line = new SKPathBuilder();
        line.MoveTo(x, -20);
        line.QuadTo(x + 24, height / 2, x - 16, height + Height);
        line.LineTo(x - 16 + width, height + Height);
        line.QuadTo(x + 24 + width, height / 2, x + width * .8f, -20);
        using var fold = line.Detach();
        paint.Color = colour;
        c.DrawPath(fold, paint);
    }

    static void Stroke(SKCanvas c, SKPath cloth, float width, SKPaint paint, Colour colour)
    {
        (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeJoin.Round);
        paint.Color = colour;
        c.DrawPath(cloth, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}

public static class ClanFlags
{
    extension(INode ui)
    {
        /// <summary><c>ui.ClanFlag(Spot(0, 1, 760, 170), Skin.Red)</c>: build onto what it returns.</summary>
        public ClanFlag ClanFlag(At at, Tone tone) => ui.Child(at, "Flag").Add(new ClanFlag(tone));
    }
}
