using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>What a visual has painted, as pixels of the size in which it is shown.</summary>
/// <remarks>
/// Another thread makes them once the visual has stayed the same for two frames. Until then its painting itself is shown,
/// by all threads that paint: so nothing that comes into view holds up a frame. What only grows or shrinks is shown from
/// the pixels that it has, and gets its own when it stands still.
/// </remarks>
sealed class KeptImage : IDisposable
{
    const int Largest = 4096;

    /// <summary>Of a pixel: no row is begun for what only comes from reckoning.</summary>
    const float Nothing = .01f;

    /// <summary>In a size below this nobody sees anything of it.</summary>
    const float Unseen = .005f;

    /// <summary>So many times as large as its pixels it would be blurred, also while it moves.</summary>
    const float Blurred = 1.1f;

    /// <summary>What only turns has not quite the same size in each frame, as it is reckoned.</summary>
    const float Hair = .0001f;
    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);
    static readonly List<Task> wanted = [];
    Pixels? shown,
        next;
    Content content;
    Vector2 last;

    /// <summary>The pixels are there.</summary>
    public bool IsReady => shown is not null || next is { IsReady: true };

    /// <summary>It stands in another size than its pixels, which will soon be made anew.</summary>
    public bool IsRough => shown is not null && shown.Scale != last;

    /// <summary>Called when a frame has been shown: the threads that are woken now take no core from those that paint.</summary>
    public static void MakeWanted()
    {
        foreach (var image in wanted)
            image.Start(Backroom.One);
        wanted.Clear();
    }

    /// <summary>Shows the visual on the canvas, which stands at its box.</summary>
    public void Draw(SKCanvas c, in DrawItem item, SKPaint paint)
    {
        var visual = item.Visual;
        var m = item.Paper;
        var scale = new Vector2(MathF.Sqrt(m.M11 * m.M11 + m.M12 * m.M12), MathF.Sqrt(m.M21 * m.M21 + m.M22 * m.M22));
        var now = new Content(item.Version, visual.Tint, item.Size, item.Effect, item.EffectVersion);
        if (Vector2.Distance(scale, last) < Hair * scale.Length())
            scale = last;
        var reach = visual.Reach(item.Size);
        if (content != now)
            Dispose();
        (content, var stands, last) = (now, scale == last, scale);
        // Pixels made of what waits there to grow would be seen all over its place when it does.
        if (Math.Min(scale.X, scale.Y) < Unseen)
        {
            last = shown?.Scale ?? scale;
            return;
        }
        if (next is { IsReady: true })
        {
            shown?.Dispose();
            (shown, next) = (next, null);
        }
        if (next is { IsWanted: false } && !stands && FullSize(visual.Node, scale) is var full && full.X > next.Scale.X)
        {
            next.Dispose();
            next = new Pixels(item, reach, full, paint);
        }
        if (next is not null)
            next.Want(wanted);
        else if (shown is null || shown.Scale != scale && (stands || scale.X > shown.Scale.X * Blurred))
            next = new Pixels(item, reach, scale, paint);

        paint.Reset();
        if (item.GroupTint with { A = 1 } == Colour.White)
            paint.Color = item.GroupTint;
        else
            paint.ColorFilter = Filters.Tint(item.GroupTint);
        paint.BlendMode = item.Effect?.Mode ?? SKBlendMode.SrcOver;
        var pixels = shown ?? next!;
        c.Translate(reach.X, reach.Y);
        c.Scale(1 / pixels.Scale.X, 1 / pixels.Scale.Y);
        // Pixel on pixel when it stands upright, else it would be blurred by the fraction. What lies in a picture of its own
        // may be shown in another size.
        bool upright =
            c.TotalMatrix is { SkewX: 0, SkewY: 0, ScaleX: > .999f and < 1.001f, ScaleY: > .999f and < 1.001f };
        if (upright)
            c.StandOnPixel();
        pixels.Draw(c, upright ? SKSamplingOptions.Default : Smooth, paint);
    }

    public void Dispose()
    {
        shown?.Dispose();
        next?.Dispose();
        shown = next = null;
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

    /// <summary>What grows until it has its own size needs no pixels for those on the way.</summary>
    static Vector2 FullSize(Node node, Vector2 now)
    {
        float grown = 1;
        for (var n = node; n is not null; n = n.Parent)
        {
            if (n.Get<Canvas>() is { Own: false } canvas)
                return canvas.Eye is null && grown is > .2f and < 1 ? now / grown : now;
            grown *= n.Scale.X;
        }
        return now;
    }

    readonly record struct Content(int Version, Colour Tint, Vector2 Size, PaintEffect? Effect, int EffectVersion);

    /// <summary>The painting in one size, and the pixels that are made of it.</summary>
    sealed class Pixels : IDisposable
    {
        readonly int width,
            height;
        SKPicture? painting;
        Task<SKImage>? image;

        public Pixels(in DrawItem item, Rect reach, Vector2 scale, SKPaint paint)
        {
            Scale = scale;
            width = Math.Clamp((int)MathF.Ceiling(reach.Width * scale.X - Nothing), 1, Largest);
            height = Math.Clamp((int)MathF.Ceiling(reach.Height * scale.Y - Nothing), 1, Largest);
            using var recorder = new SKPictureRecorder();
            var c = recorder.BeginRecording(new SKRect(0, 0, width, height), useRTree: true);
            c.Scale(scale.X, scale.Y);
            c.Translate(-reach.X, -reach.Y);
            Render(c, item, paint);
            painting = recorder.EndRecording();
        }

        /// <summary>Pixels to a unit of the visual.</summary>
        public Vector2 Scale { get; }

        public bool IsWanted => image is not null;
        public bool IsReady => image is { IsCompletedSuccessfully: true };

        public void Want(List<Task> wanted)
        {
            if (IsWanted)
                return;
            var still = painting!;
            wanted.Add(image = new Task<SKImage>(() => OffScreen.Paint(still, width, height)));
        }

        public void Draw(SKCanvas c, SKSamplingOptions sampling, SKPaint paint)
        {
            if (IsReady)
            {
                painting?.Dispose();
                painting = null;
                c.DrawImage(image!.Result, 0, 0, sampling, paint);
                return;
            }
            c.SaveLayer(new SKRect(0, 0, width, height), paint);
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
    }
}
