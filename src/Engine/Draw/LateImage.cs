using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>
/// What a visual has painted a moment ago, as pixels of the window. Another thread paints the next while these are shown, so
/// that a frame only waits for the first.
/// </summary>
sealed class LateImage : IDisposable
{
    const int Largest = 2048;

    /// <summary>Pixels up to which it is painted sooner than handed over.</summary>
    const int Few = 20_000;

    /// <summary>What is turned or resized by more from one frame to the next is painted at once.</summary>
    const float Alike = .05f;

    /// <summary>Frames after which the last one no longer tells what it looks like.</summary>
    const int Forgotten = 4;

    Task<Seen>? coming;
    Seen? seen;
    Content last;
    int taken;
    int frame;

    /// <summary>Changes when there is something new to be shown.</summary>
    public int Version => taken + (coming is { IsCompleted: true } ? 1 : 0);

    /// <summary>Shows the visual in the window; false when it has to be painted now.</summary>
    public bool Draw(SKCanvas window, in DrawItem item, SKPaint paint)
    {
        var area = item.Visual.Reach(item.Size).Through(item.Paper);
        if (Math.Max(area.Width, area.Height) > Largest || area.Width * area.Height < Few)
            return false;
        Take();
        if (Clock.Frame - frame > Forgotten)
            Dispose();
        frame = Clock.Frame;
        var now = new Content(item.Version, item.Visual.Tint, item.Size, item.EffectVersion, Turn(item.Paper));
        if (coming is null && (seen is null || now != last))
            (last, coming) = (now, Paint(item, area));
        if (seen is null || Vector4.Distance(seen.Turn, now.Turn) > Alike * now.Turn.Length())
            return false;

        paint.Reset();
        if (item.GroupTint with { A = 1 } == Colour.White)
            paint.Color = item.GroupTint;
        else
            paint.ColorFilter = Filters.Tint(item.GroupTint);
        var corner = item.Paper.Translation + seen.Corner;
        // Pixel on pixel: else it would be blurred by the fraction.
        window.DrawImage(seen.Image, MathF.Round(corner.X), MathF.Round(corner.Y), SKSamplingOptions.Default, paint);
        return true;
    }

    public void Dispose()
    {
        coming?.ContinueWith(static late => late.Result.Image.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        seen?.Image.Dispose();
        (coming, seen) = (null, null);
    }

    void Take()
    {
        if (coming is not { IsCompleted: true })
            return;
        if (coming.IsCompletedSuccessfully)
        {
            seen?.Image.Dispose();
            seen = coming.Result;
        }
        coming = null;
        taken++;
    }

    static Task<Seen> Paint(in DrawItem item, Rect area)
    {
        var turn = Turn(item.Paper);
        var corner = new Vector2(MathF.Floor(area.X), MathF.Floor(area.Y));
        int w = (int)MathF.Ceiling(area.XMax - corner.X),
            h = (int)MathF.Ceiling(area.YMax - corner.Y);
        using var recorder = new SKPictureRecorder();
        using var paint = new SKPaint { IsAntialias = true };
        var c = recorder.BeginRecording(new SKRect(0, 0, w, h));
        c.Translate(-corner.X, -corner.Y);
        c.Concat(Painter.ToSkia(item.Paper));
        KeptImage.Render(c, item, paint);
        var painting = recorder.EndRecording();
        corner -= item.Paper.Translation;
        return Task.Run(() =>
        {
            using (painting)
                return new Seen(OffScreen.Paint(painting, w, h), corner, turn);
        });
    }

    static Vector4 Turn(Matrix3x2 m) => new(m.M11, m.M12, m.M21, m.M22);

    /// <param name="Corner">from the origin of the visual, in pixels</param>
    /// <param name="Turn">how it is turned and resized</param>
    sealed record Seen(SKImage Image, Vector2 Corner, Vector4 Turn);

    readonly record struct Content(int Version, Colour Tint, Vector2 Size, int EffectVersion, Vector4 Turn);
}
