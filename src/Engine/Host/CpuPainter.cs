using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Plays recorded pictures into memory, tile by tile on all cores.</summary>
sealed class CpuPainter : IDisposable
{
    // So few are painted sooner than others are woken.
    const int AloneUpTo = 2;
    readonly Thread[] helpers;
    readonly SemaphoreSlim begin = new(0);
    readonly CountdownEvent done = new(1);
    readonly List<Rect> tiles = [];
    readonly SKSurface?[] surfaces;
    nint memory;
    int width,
        height,
        stride,
        next,
        helping;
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

    /// <summary>The other threads are at it.</summary>
    public bool IsPainting => helping > 0 && !done.IsSet;

    /// <summary>
    /// Begins to paint the stale tiles anew. The memory holds blue, green, red and an unused byte for each pixel.
    /// </summary>
    public void Begin(SKPicture played, Tiles stale, nint pixels, int w, int h, int bytesInRow)
    {
        if (memory != pixels || width != w || height != h || stride != bytesInRow)
        {
            Forget();
            (memory, width, height, stride) = (pixels, w, h, bytesInRow);
        }
        tiles.Clear();
        stale.List(tiles, joined: false);
        picture = played;
        next = 0;
        helping = tiles.Count <= AloneUpTo ? 0 : Math.Min(helpers.Length, tiles.Count - 1);
        if (helping > 0)
        {
            done.Reset(helping);
            begin.Release(helping);
        }
    }

    /// <summary>Helps, and returns when all is painted.</summary>
    public void End()
    {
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
        for (int i; (i = Interlocked.Increment(ref next) - 1) < tiles.Count; )
        {
            canvas.Save();
            canvas.ClipRect(Painter.ToSkia(tiles[i]));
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
