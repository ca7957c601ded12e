using System.Numerics;
using SkiaSharp;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>The back of a card: the scales of a fish, and the float in a golden ring.</summary>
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

    /// <summary>Lures, rods and all else have backs of their own; a choice has that of its cards.</summary>
    public void Show(ClaimableRewardItemModel item)
    {
        var card = item is ClaimableRewardDraftItemModel { DraftItems: [var first, ..] } ? first : item;
        Tone =
            card.Lure is not null ? Skin.Blue
            : card.Rod is not null ? Skin.Green
            : Skin.Gold;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var card = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(card, Radius, 10, 12, .5f, paint);
        c.Fill(card, Radius, paint, Skin.Ink);
        c.Fill(card.Grown(-4), Radius - 4, paint, Skin.Cream, Colour.Hex("#E4DCC4"));
        var water = card.Grown(-16);
        c.Fill(water, Radius - 12, paint, Tone.Body, Tone.Deep);
        Scales(c, water, paint);

        var middle = new SKPoint(size.X / 2, size.Y * .5f);
        var ring = size.X * .25f;
        paint.Color = Tone.Deep with { A = .8f };
        c.DrawCircle(middle, ring, paint);
        paint.Style = SKPaintStyle.Stroke;
        foreach (var (width, colour) in new[] { (15f, Skin.Ink), (8f, Skin.Sun) })
        {
            (paint.StrokeWidth, paint.Color) = (width, colour);
            c.DrawCircle(middle, ring, paint);
        }
        paint.Style = SKPaintStyle.Fill;
        c.Float(middle, ring * .62f, paint, Skin.Red.Light, Skin.Red.Body);
    }

    /// <summary>Row upon row, as on a fish.</summary>
    void Scales(SKCanvas c, SKRect water, SKPaint paint)
    {
        const float Scale = 34;
        c.Save();
        using var edge = new SKRoundRect(water, Radius - 12);
        c.ClipRoundRect(edge, SKClipOperation.Intersect, true);
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 3, Tone.Light with { A = .28f });
        for (int row = 0; row * Scale / 2 < water.Height + Scale; row++)
        for (float x = water.Left - row % 2 * Scale / 2; x < water.Right; x += Scale)
            c.DrawArc(SKRect.Create(x, water.Top + (row - 2) * Scale / 2, Scale, Scale), 0, 180, false, paint);
        paint.Style = SKPaintStyle.Fill;
        c.Restore();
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
