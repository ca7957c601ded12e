using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The strokes that all parts of the interface are painted with. They keep the tint of the paint they are given.</summary>
static class Brush
{
    static readonly Colour ShadowColour = Colour.Hex("#02121A");

    public static void Fill(this SKCanvas c, SKRect r, float radius, SKPaint paint, params ReadOnlySpan<Colour> down)
    {
        if (down.Length == 1)
            paint.Color = down[0];
        else
        {
            paint.Color = SKColors.White;
            var colours = new SKColor[down.Length];
            for (int i = 0; i < down.Length; i++)
                colours[i] = down[i];
            paint.Shader = SKShader.CreateLinearGradient(
                new(r.MidX, r.Top),
                new(r.MidX, r.Bottom),
                colours,
                SKShaderTileMode.Clamp
            );
        }
        Round(c, r, radius, paint);
        paint.Shader = null;
    }

    /// <summary>A lit line inside the edge, strongest at the upper left.</summary>
    public static void Rim(this SKCanvas c, SKRect r, float radius, float width, SKPaint paint, Colour top, Colour low)
    {
        r.Inflate(-width / 2, -width / 2);
        paint.Color = SKColors.White;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = width;
        paint.Shader = SKShader.CreateLinearGradient(
            new(r.Left, r.Top),
            new(r.Left + r.Height * .25f, r.Bottom),
            [top, low],
            SKShaderTileMode.Clamp
        );
        Round(c, r, radius - width / 2, paint);
        paint.Shader = null;
        paint.Style = SKPaintStyle.Fill;
    }

    public static void Shadow(
        this SKCanvas c,
        SKRect r,
        float radius,
        float down,
        float blur,
        float alpha,
        SKPaint paint
    )
    {
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        paint.Color = ShadowColour with { A = alpha };
        paint.MaskFilter = soft;
        r.Offset(0, down);
        Round(c, r, radius, paint);
        paint.MaskFilter = null;
    }

    /// <summary>The float, which is the game's sign: coloured above, cream below.</summary>
    public static void Float(this SKCanvas c, SKPoint middle, float radius, SKPaint paint, Colour light, Colour body)
    {
        var ball = SKRect.Create(middle.X - radius, middle.Y - radius, radius * 2, radius * 2);
        c.Shadow(ball, radius, 3, 3, .5f, paint);
        c.Fill(ball, radius, paint, Colour.Hex("#FFFDF2"), Colour.Hex("#D9CDB0"));
        c.Save();
        c.ClipRect(new SKRect(ball.Left, ball.Top, ball.Right, middle.Y));
        c.Fill(ball, radius, paint, light, body);
        c.Restore();
    }

    /// <summary>A board seen from the front, with the shade below it.</summary>
    public static void Board(this SKCanvas c, SKRect r, SKPaint paint)
    {
        var shade = SKRect.Create(r.Left + 10, r.Bottom, r.Width - 20, r.Height * 1.5f);
        c.Fill(shade, 0, paint, Skin.Ink with { A = .5f }, Skin.Ink with { A = 0 });
        c.Fill(r, 5, paint, Colour.Hex("#B98552"), Colour.Hex("#8A5A33"), Colour.Hex("#4E3019"));
    }

    /// <summary>The fibres of paper.</summary>
    public static void Grain(this SKCanvas c, SKRect r, float radius, SKPaint paint)
    {
        using var noise = SKShader.CreatePerlinNoiseFractalNoise(.008f, .16f, 4, 5);
        using var faint = SKColorFilter.CreateColorMatrix([
            0,
            0,
            0,
            0,
            .45f,
            0,
            0,
            0,
            0,
            .32f,
            0,
            0,
            0,
            0,
            .14f,
            .2f,
            0,
            0,
            0,
            -.04f,
        ]);
        (paint.Color, paint.Shader, paint.ColorFilter) = (SKColors.White, noise, faint);
        Round(c, r, radius, paint);
        (paint.Shader, paint.ColorFilter) = (null, null);
    }

    public static SKRect Grown(this SKRect r, float by) => SKRect.Inflate(r, by, by);

    static void Round(SKCanvas c, SKRect r, float radius, SKPaint paint)
    {
        radius = Math.Clamp(radius, 0, Math.Max(0, Math.Min(r.Width, r.Height) / 2));
        c.DrawRoundRect(r, radius, radius, paint);
    }
}
