using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>A large book that lies open: build what is written 60 inside its edges, and 30 beside its middle.</summary>
sealed class BookFace : Visual
{
    /// <summary>Writing in it.</summary>
    public static readonly Colour Ink = Colour.Hex("#3A2A1C"),
        Pale = Colour.Hex("#8A7C66");

    /// <summary>As old drawings are: brown, and light.</summary>
    // csharpier-ignore
    public static readonly PaintEffect Sepia = PaintEffect.Blend(
        SKBlendMode.SrcOver,
        [
            .36f, .52f, .12f, 0, .04f,
            .32f, .46f, .11f, 0, 0,
            .24f, .35f, .08f, 0, -.04f,
            0, 0, 0, 1, 0,
        ]
    );

    const float Cover = 30,
        Bow = 14;

    public BookFace() => (Keep, Spill, CatchesPointer) = (true, 40, false);

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var cover = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(cover, 16, 12, 16, .55f, paint);
        c.Fill(cover.Grown(4), 18, paint, Skin.Ink);
        c.Fill(cover, 14, paint, Colour.Hex("#B8402A"), Colour.Hex("#8E2A1A"), Colour.Hex("#6A1C12"));
        PaintCorners(c, cover, paint);
        foreach (var isRight in (ReadOnlySpan<bool>)[false, true])
        {
            c.Save();
            if (isRight)
                c.Scale(-1, 1, size.X / 2, 0);
            // Pages below the one that is read.
            for (var below = 3; below > 0; below--)
                PaintPage(c, size, paint, below * 5);
            PaintPage(c, size, paint, 0);
            c.Restore();
        }
    }

    static void PaintCorners(SKCanvas c, SKRect cover, SKPaint paint)
    {
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 13, Skin.Sun);
        c.Save();
        using (var inside = new SKRoundRect(cover, 14))
            c.ClipRoundRect(inside, SKClipOperation.Intersect, true);
        const float Far = 62;
        foreach (var x in (ReadOnlySpan<float>)[cover.Left, cover.Right])
        foreach (var y in (ReadOnlySpan<float>)[cover.Top, cover.Bottom])
            c.DrawLine(x + (x > 0 ? -Far : Far), y, x, y + (y > 0 ? -Far : Far), paint);
        c.Restore();
        paint.Style = SKPaintStyle.Fill;
    }

    /// <summary>The left one, from its outer edge to the middle of the book.</summary>
    static void PaintPage(SKCanvas c, Vector2 size, SKPaint paint, float lower)
    {
        float left = Cover + 10 - lower,
            middle = size.X / 2,
            top = 14 + lower / 3,
            bottom = size.Y - 30 + lower;
        using var outline = new SKPathBuilder();
        outline.MoveTo(left, top + Bow);
        outline.CubicTo(middle * .4f, top - Bow / 2, middle * .8f, top, middle, top + Bow);
        outline.LineTo(middle, bottom);
        outline.CubicTo(middle * .8f, bottom - Bow, middle * .4f, bottom - Bow * 1.4f, left, bottom - Bow / 2);
        outline.Close();
        using var page = outline.Detach();
        paint.Shader = SKShader.CreateLinearGradient(
            new(left, 0),
            new(middle, 0),
            [Colour.Hex("#FFFAEA"), Colour.Hex("#FBF2D9"), Colour.Hex("#E2CFA2"), Colour.Hex("#B79A67")],
            [0, .7f, .92f, 1],
            SKShaderTileMode.Clamp
        );
        paint.Color = SKColors.White;
        c.DrawPath(page, paint);
        paint.Shader = null;
        if (lower == 0)
        {
            c.Save();
            c.ClipPath(page, SKClipOperation.Intersect, true);
            c.Grain(new(left, top, middle, bottom), 0, paint);
            c.Restore();
        }
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, lower == 0 ? 3 : 2, Ink);
        c.DrawPath(page, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}

/// <summary>Drawn around something with a red pencil.</summary>
sealed class PencilRing : Visual
{
    public PencilRing() => (Keep, Spill, CatchesPointer) = (true, 16, false);

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var line = new SKPathBuilder();
        var (x, y) = (size.X, size.Y);
        line.MoveTo(x * .28f, y * .06f);
        line.CubicTo(x * .75f, -y * .05f, x * 1.04f, y * .22f, x, y * .56f);
        line.CubicTo(x * .96f, y * .92f, x * .62f, y * 1.03f, x * .4f, y * .98f);
        line.CubicTo(x * .04f, y * .94f, -x * .06f, y * .62f, x * .03f, y * .36f);
        line.CubicTo(x * .1f, y * .1f, x * .34f, y * .01f, x * .56f, y * .02f);
        using var ring = line.Detach();
        (paint.Style, paint.StrokeWidth, paint.StrokeCap) = (SKPaintStyle.Stroke, 7, SKStrokeCap.Round);
        paint.Color = Colour.Hex("#DC3A22");
        c.DrawPath(ring, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}
