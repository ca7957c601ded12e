using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Plays recorded pictures into memory, in bands on all cores.</summary>
sealed class CpuPainter : IDisposable
{
    // Less than this is done faster than others are woken.
    const float SmallestBand = 40_000;
    readonly Thread[] helpers;
    readonly SemaphoreSlim begin = new(0);
    readonly CountdownEvent done = new(1);
    readonly List<SKRectI> bands = [];
    readonly SKSurface?[] surfaces;
    nint memory;
    int width,
        height,
        stride,
        next;
    SKPicture? picture;
    volatile bool over;

    /// <summary>Without a number there is a thread for each core.</summary>
    public CpuPainter(int? threads = null)
    {
        int count = Math.Max(1, threads ?? Environment.ProcessorCount);
        surfaces = new SKSurface?[count];
        helpers = new Thread[count - 1];
        for (int i = 0; i < helpers.Length; i++)
        {
            int own = i + 1;
            helpers[i] = new Thread(() => Help(own)) { IsBackground = true, Name = $"Paint {own}" };
            helpers[i].Start();
        }
    }

    /// <summary>Paints the regions of a picture anew. The memory holds blue, green, red and an unused byte for each pixel.</summary>
    public void Paint(SKPicture played, ReadOnlySpan<Rect> regions, nint pixels, int w, int h, int bytesInRow)
    {
        if (memory != pixels || width != w || height != h || stride != bytesInRow)
        {
            Forget();
            (memory, width, height, stride) = (pixels, w, h, bytesInRow);
        }
        Divide(regions);
        if (bands.Count == 0)
            return;
        picture = played;
        next = 0;
        int helping = Math.Min(helpers.Length, bands.Count - 1);
        if (helping > 0)
        {
            done.Reset(helping);
            begin.Release(helping);
        }
        Work(0);
        if (helping > 0)
            done.Wait();
        picture = null;
    }

    public void Dispose()
    {
        over = true;
        if (helpers.Length > 0)
            begin.Release(helpers.Length);
        foreach (var helper in helpers)
            helper.Join();
        Forget();
        begin.Dispose();
        done.Dispose();
    }

    void Divide(ReadOnlySpan<Rect> regions)
    {
        bands.Clear();
        float area = 0;
        foreach (var region in regions)
            area += region.Width * region.Height;
        // Twice as many as threads, so that a full band does not keep all others waiting.
        float share = Math.Max(SmallestBand, area / (2 * surfaces.Length));
        foreach (var region in regions)
        {
            int left = Math.Max(0, (int)region.X),
                right = Math.Min(width, (int)region.XMax),
                top = Math.Max(0, (int)region.Y),
                bottom = Math.Min(height, (int)region.YMax);
            if (right <= left || bottom <= top)
                continue;
            int count = Math.Max(1, (int)MathF.Round((right - left) * (float)(bottom - top) / share));
            for (int i = 0; i < count; i++)
                bands.Add(
                    new SKRectI(left, top + (bottom - top) * i / count, right, top + (bottom - top) * (i + 1) / count)
                );
        }
    }

    void Help(int own)
    {
        while (true)
        {
            begin.Wait();
            if (over)
                return;
            Work(own);
            done.Signal();
        }
    }

    void Work(int own)
    {
        var canvas = (
            surfaces[own] ??= SKSurface.Create(
                new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque),
                memory,
                stride
            )
        ).Canvas;
        for (int i; (i = Interlocked.Increment(ref next) - 1) < bands.Count; )
        {
            canvas.Save();
            canvas.ClipRect(bands[i]);
            canvas.Clear(SKColors.Black);
            canvas.DrawPicture(picture);
            canvas.Restore();
        }
    }

    void Forget()
    {
        for (int i = 0; i < surfaces.Length; i++)
        {
            surfaces[i]?.Dispose();
            surfaces[i] = null;
        }
    }
}
