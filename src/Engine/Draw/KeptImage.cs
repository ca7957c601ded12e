using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>What a visual has painted, as pixels of the size in which it is shown.</summary>
sealed class KeptImage : IDisposable
{
    const int Largest = 4096;
    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);
    SKImage? image;
    Content content;

    /// <summary>Paints the visual into pixels if it has changed, then these onto the canvas, which stands at its box.</summary>
    public void Draw(SKCanvas c, in DrawItem item, SKPaint paint)
    {
        var visual = item.Visual;
        var m = item.Paper;
        var scale = new Vector2(MathF.Sqrt(m.M11 * m.M11 + m.M12 * m.M12), MathF.Sqrt(m.M21 * m.M21 + m.M22 * m.M22));
        var now = new Content(item.Version, visual.Tint, item.Size, scale, item.Effect, item.EffectVersion);
        var reach = visual.Reach(item.Size);
        int w = Math.Clamp((int)MathF.Ceiling(reach.Width * scale.X), 1, Largest),
            h = Math.Clamp((int)MathF.Ceiling(reach.Height * scale.Y), 1, Largest);
        if (image is null || content != now)
        {
            image?.Dispose();
            image = Paint(visual, item, reach, scale, w, h, paint);
            content = now;
        }

        paint.Reset();
        if (item.GroupTint with { A = 1 } == Colour.White)
            paint.Color = item.GroupTint;
        else
            paint.ColorFilter = Filters.Tint(item.GroupTint);
        paint.BlendMode = item.Effect?.Mode ?? SKBlendMode.SrcOver;
        // Pixel on pixel when it stands upright, else it would be blurred by the fraction.
        bool upright = m.M12 == 0 && m.M21 == 0 && m.M11 > 0 && m.M22 > 0;
        if (upright)
        {
            var corner = Vector2.Transform(reach.Min, m);
            c.Translate((MathF.Round(corner.X) - corner.X) / scale.X, (MathF.Round(corner.Y) - corner.Y) / scale.Y);
        }
        c.DrawImage(
            image,
            SKRect.Create(reach.X, reach.Y, w / scale.X, h / scale.Y),
            upright ? SKSamplingOptions.Default : Smooth,
            paint
        );
    }

    public void Dispose()
    {
        image?.Dispose();
        image = null;
    }

    static SKImage Paint(Visual visual, in DrawItem item, Rect reach, Vector2 scale, int w, int h, SKPaint paint)
    {
        using var surface = SKSurface.Create(new SKImageInfo(w, h, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        var c = surface.Canvas;
        c.Clear(SKColors.Transparent);
        c.Scale(scale.X, scale.Y);
        c.Translate(-reach.X, -reach.Y);
        visual.GroupTint = Colour.White;
        if (item.Effect is { IsOwn: true })
            item.Effect.Draw(c, visual, item.Size, paint, visual.Tint);
        else
            visual.Render(c, item.Size, paint, visual.Tint);
        visual.GroupTint = item.GroupTint;
        return surface.Snapshot();
    }

    readonly record struct Content(
        int Version,
        Colour Tint,
        Vector2 Size,
        Vector2 Scale,
        PaintEffect? Effect,
        int EffectVersion
    );
}
