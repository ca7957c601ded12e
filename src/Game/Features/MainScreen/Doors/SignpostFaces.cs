using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>A board that ends in a point, at the left or at the right, and hangs on two nails at its other end.</summary>
sealed class PlankFace : Floating
{
    static readonly Tone wood = new("#C98A52", "#9A5E30", "#74411F"),
        grey = new("#8C8078", "#6A605A", "#4A423E");

    readonly bool toLeft;

    public PlankFace(bool toLeft)
    {
        this.toLeft = toLeft;
        Keep = true;
        Spill = 40;
    }

    /// <summary>Old wood, for what is not open yet.</summary>
    public bool IsGrey
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Changed();
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var (light, body, deep) = IsGrey ? grey : wood;
        if (Sunk)
            (light, body) = (body, deep);
        // Where one reads from the right the planks have changed sides.
        if (toLeft != Node.IsMirrored)
            c.Scale(-1, 1, size.X / 2, 0);
        using var board = Board(size);
        using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Sunk ? 4 : 9))
        {
            paint.MaskFilter = soft;
            paint.Color = Skin.Ink with { A = .5f };
            c.Translate(0, Sunk ? 4 : 9);
            c.DrawPath(board, paint);
            c.Translate(0, Sunk ? -4 : -9);
            paint.MaskFilter = null;
        }
        Wood.Line(c, board, paint, 8, Skin.Ink);
        Down(paint, size.Y, light, body, deep);
        c.DrawPath(board, paint);
        paint.Shader = null;
        c.Save();
        c.ClipPath(board, SKClipOperation.Intersect, true);
        Wood.Grain(c, size, paint, 9);
        Down(paint, size.Y, Lit, Lit with { A = 0 }, Shaded);
        Wood.Line(c, board, paint, 7, Colour.White);
        paint.Shader = null;
        c.Restore();
        foreach (var y in (float[])[18, size.Y - 18])
        {
            paint.Color = Colour.Hex("#3A2A20");
            c.DrawCircle(20, y, 5, paint);
            paint.Color = Colour.Hex("#D8C8B0");
            c.DrawCircle(18.5f, y - 1.5f, 2, paint);
        }
    }

    static readonly Colour Lit = Colour.Hex("#FFE2AABF"),
        Shaded = Colour.Hex("#28100666");

    static SKPath Board(Vector2 size)
    {
        const float Corner = 8;
        var point = size.Y * .42f;
        using var line = new SKPathBuilder();
        line.MoveTo(size.X, size.Y / 2);
        line.LineTo(size.X - point, 0);
        line.LineTo(Corner, 0);
        line.QuadTo(0, 0, 0, Corner);
        line.LineTo(0, size.Y - Corner);
        line.QuadTo(0, size.Y, Corner, size.Y);
        line.LineTo(size.X - point, size.Y);
        line.Close();
        return line.Detach();
    }

    static void Down(SKPaint paint, float height, params Colour[] colours)
    {
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateLinearGradient(
            default,
            new(0, height),
            [.. colours.Select(each => (SKColor)each)],
            SKShaderTileMode.Clamp
        );
    }
}

/// <summary>A round post that stands in the water up to its lower edge.</summary>
sealed class PostFace : Visual
{
    public PostFace()
    {
        Keep = true;
        Spill = 5;
        CatchesPointer = false;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var post = new SKRect(0, 0, size.X, size.Y);
        c.Fill(post.Grown(5), 14, paint, Skin.Ink);
        c.Fill(post, 11, paint, Colour.Hex("#8A5630"));
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateLinearGradient(
            default,
            new(size.X, 0),
            [Colour.Hex("#FFD6968C"), Colour.Hex("#FFD69600"), Colour.Hex("#2810068C")],
            SKShaderTileMode.Clamp
        );
        c.DrawRoundRect(post, 11, 11, paint);
        paint.Shader = null;
        // Wet where the water reaches.
        c.Fill(post with { Top = size.Y - 90 }, 0, paint, Colour.Hex("#08283200"), Colour.Hex("#082832B3"));
    }
}

/// <summary>The rings that the water draws around what stands in it.</summary>
sealed class RingsFace : Visual
{
    public RingsFace()
    {
        Keep = true;
        Spill = 4;
        CatchesPointer = false;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        for (var i = 1; i <= 3; i++)
        {
            paint.StrokeWidth = 8 - i * 2;
            paint.Color = Colour.White with { A = .6f - i * .14f };
            c.DrawOval(size.X / 2, size.Y / 2, size.X * (.18f + i * .1f), size.Y * (.15f + i * .1f), paint);
        }
        paint.Style = SKPaintStyle.Fill;
    }
}
