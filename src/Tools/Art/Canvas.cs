using SkiaSharp;

namespace Tarnhook.Tools.Art;

/// <summary>Strokes that several recipes share, and a sheet to paint on.</summary>
static class Canvas
{
    /// <summary>A picture whose drawing counts in units, of which each has <paramref name="scale"/> pixels.</summary>
    public static SKImage Paint(float width, float height, float scale, Action<SKCanvas> draw)
    {
        var size = new SKImageInfo((int)MathF.Ceiling(width * scale), (int)MathF.Ceiling(height * scale));
        using var surface = SKSurface.Create(size);
        surface.Canvas.Scale(scale);
        draw(surface.Canvas);
        return surface.Snapshot();
    }

    public static void Fill(this SKCanvas c, SKRect r, float radius, params SKColor[] down)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = down[0] };
        if (down.Length > 1)
            paint.Shader = SKShader.CreateLinearGradient(
                new(r.MidX, r.Top),
                new(r.MidX, r.Bottom),
                down,
                SKShaderTileMode.Clamp
            );
        c.DrawRoundRect(r, radius, radius, paint);
    }

    /// <summary>A lit line inside the edge, strongest at the upper left.</summary>
    public static void Rim(this SKCanvas c, SKRect r, float radius, float width, SKColor top, SKColor bottom)
    {
        r.Inflate(-width / 2, -width / 2);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            Shader = SKShader.CreateLinearGradient(
                new(r.Left, r.Top),
                new(r.Left + r.Height * .25f, r.Bottom),
                [top, bottom],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawRoundRect(r, radius - width / 2, radius - width / 2, paint);
    }

    public static void Shadow(this SKCanvas c, SKRect r, float radius, float down, float blur, float alpha)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = Paints.Colour("#02121A", alpha),
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur),
        };
        r.Offset(0, down);
        c.DrawRoundRect(r, radius, radius, paint);
    }

    /// <summary>Fills a box through a shader that counts from its corner.</summary>
    public static void Shade(this SKCanvas c, SKRect r, SKRuntimeEffectUniforms uniforms, SKRuntimeEffect effect)
    {
        using var shader = effect.ToShader(uniforms);
        using var paint = new SKPaint { Shader = shader };
        c.DrawRect(r, paint);
    }

    public static SKPath Line(Action<SKPathBuilder> draw)
    {
        using var line = new SKPathBuilder();
        draw(line);
        return line.Detach();
    }

    /// <summary>Draws along a line, or a little beside it.</summary>
    public static void Stroke(
        this SKCanvas c,
        SKPath line,
        float width,
        SKColor colour,
        float dx = 0,
        float dy = 0,
        SKStrokeCap end = SKStrokeCap.Round
    )
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeCap = end,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeWidth = width,
            Color = colour,
        };
        c.Save();
        c.Translate(dx, dy);
        c.DrawPath(line, paint);
        c.Restore();
    }

    public static void Fill(this SKCanvas c, SKPath shape, SKColor colour)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = colour };
        c.DrawPath(shape, paint);
    }
}
