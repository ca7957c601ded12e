using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>The back of a card: deep water, and the float on its rings.</summary>
public sealed class CardBackFace : Visual
{
    const float Radius = 26;

    public CardBackFace()
    {
        Keep = true;
        Spill = 30;
    }

    public Tone Tone
    {
        get;
        set => Set(ref field, value);
    } = Skin.Blue;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var card = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(card, Radius, 10, 12, .5f, paint);
        c.Fill(card, Radius, paint, Skin.Ink);
        c.Fill(card.Grown(-4), Radius - 4, paint, Tone.Light, Tone.Body, Tone.Deep);
        var water = card.Grown(-18);
        c.Fill(water, Radius - 10, paint, Tone.Body, Tone.Deep, Skin.Ink);
        c.Rim(water, Radius - 10, 3, paint, Colour.White with { A = .55f }, Colour.White with { A = .12f });

        var middle = new SKPoint(size.X / 2, size.Y * .5f);
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 4;
        for (var ring = 1; ring <= 3; ring++)
        {
            paint.Color = Tone.Light with { A = .62f - .16f * ring };
            c.DrawOval(middle.X, middle.Y + 10, 40 + 26 * ring, 13 + 9 * ring, paint);
        }
        paint.Style = SKPaintStyle.Fill;
        c.Float(middle, 38, paint, Skin.Red.Light, Skin.Red.Body);
    }
}

/// <summary>Light around a card, in the colour of its tint.</summary>
public sealed class CardGlow : Visual
{
    const float Blur = 34;

    public CardGlow()
    {
        Keep = true;
        Spill = Blur * 3;
        CatchesPointer = false;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Blur);
        paint.MaskFilter = soft;
        paint.Color = SKColors.White;
        c.DrawRoundRect(SKRect.Create(-14, -14, size.X + 28, size.Y + 28), 40, 40, paint);
        paint.MaskFilter = null;
    }
}
