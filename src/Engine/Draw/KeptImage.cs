using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>What a visual has painted, as pixels of the size in which it is shown.</summary>
/// <remarks>
/// Another thread makes them once the visual has stayed the same for two frames. Until then its painting itself is shown,
/// by all threads that paint: so nothing that comes into view holds up a frame.
/// </remarks>
sealed class KeptImage : IDisposable
{
    const int Largest = 4096;

    /// <summary>Of a pixel: no row is begun for what only comes from reckoning.</summary>
    const float Nothing = .01f;
    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);
    SKPicture? painting;
    Task<SKImage>? image;
    Content content;

    /// <summary>The pixels are there.</summary>
    public bool IsReady => image is { IsCompletedSuccessfully: true };

    /// <summary>Shows the visual on the canvas, which stands at its box.</summary>
    public void Draw(SKCanvas c, in DrawItem item, SKPaint paint)
    {
        var visual = item.Visual;
        var m = item.Paper;
        var scale = new Vector2(MathF.Sqrt(m.M11 * m.M11 + m.M12 * m.M12), MathF.Sqrt(m.M21 * m.M21 + m.M22 * m.M22));
        var now = new Content(item.Version, visual.Tint, item.Size, scale, item.Effect, item.EffectVersion);
        var reach = visual.Reach(item.Size);
        int w = Math.Clamp((int)MathF.Ceiling(reach.Width * scale.X - Nothing), 1, Largest),
            h = Math.Clamp((int)MathF.Ceiling(reach.Height * scale.Y - Nothing), 1, Largest);
        if (painting is null && image is null || content != now)
        {
            Dispose();
            painting = Record(item, reach, scale, w, h, paint);
            content = now;
        }
        else if (image is null)
        {
            var still = painting!;
            image = Task.Run(() => OffScreen.Paint(still, w, h));
        }

        paint.Reset();
        if (item.GroupTint with { A = 1 } == Colour.White)
            paint.Color = item.GroupTint;
        else
            paint.ColorFilter = Filters.Tint(item.GroupTint);
        paint.BlendMode = item.Effect?.Mode ?? SKBlendMode.SrcOver;
        c.Translate(reach.X, reach.Y);
        c.Scale(1 / scale.X, 1 / scale.Y);
        // Pixel on pixel when it stands upright, else it would be blurred by the fraction. What lies in a picture of its own
        // may be shown in another size.
        bool upright =
            c.TotalMatrix is { SkewX: 0, SkewY: 0, ScaleX: > .999f and < 1.001f, ScaleY: > .999f and < 1.001f };
        if (upright)
            c.StandOnPixel();
        if (IsReady)
        {
            painting?.Dispose();
            painting = null;
            c.DrawImage(image!.Result, 0, 0, upright ? SKSamplingOptions.Default : Smooth, paint);
            return;
        }
        c.SaveLayer(new SKRect(0, 0, w, h), paint);
        c.DrawPicture(painting);
        c.Restore();
    }

    public void Dispose()
    {
        // Whoever still paints it does so to the end.
        if (image is null)
            painting?.Dispose();
        else
            image.ContinueWith(Forget, painting, TaskScheduler.Default);
        (painting, image) = (null, null);
    }

    static void Forget(Task<SKImage> image, object? painting)
    {
        (painting as SKPicture)?.Dispose();
        if (image.IsCompletedSuccessfully)
            image.Result.Dispose();
    }

    static SKPicture Record(in DrawItem item, Rect reach, Vector2 scale, int w, int h, SKPaint paint)
    {
        using var recorder = new SKPictureRecorder();
        var c = recorder.BeginRecording(new SKRect(0, 0, w, h), useRTree: true);
        c.Scale(scale.X, scale.Y);
        c.Translate(-reach.X, -reach.Y);
        Render(c, item, paint);
        return recorder.EndRecording();
    }

    /// <summary>Paints a visual as if no group above it changed its colours.</summary>
    public static void Render(SKCanvas c, in DrawItem item, SKPaint paint)
    {
        var visual = item.Visual;
        visual.GroupTint = Colour.White;
        if (item.Effect is { IsOwn: true })
            item.Effect.Draw(c, visual, item.Size, paint, visual.Tint);
        else
            visual.Render(c, item.Size, paint, visual.Tint);
        visual.GroupTint = item.GroupTint;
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
