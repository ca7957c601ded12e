using System.Diagnostics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Plays recorded pictures into memory, tile by tile on all cores.</summary>
sealed class CpuPainter : IDisposable
{
    // So few are painted sooner than others are woken.
    const int AloneUpTo = 2;

    /// <summary>Milliseconds after which a thread that was woken should have begun.</summary>
    const float LateAfter = .5f;

    readonly Thread[] helpers;
    readonly CoreShare cores;
    readonly SemaphoreSlim begin = new(0);
    readonly ManualResetEventSlim done = new(true);
    readonly SKSurface?[] surfaces;
    nint memory;
    int width,
        height,
        stride;
    volatile Job? job;
    bool helped;
    volatile bool over;

    /// <summary>
    /// Without a number there is a thread for three of four cores. The others show the picture, mix the sound and clear the
    /// memory meanwhile: a painter that has to wait for them holds up the frame.
    /// </summary>
    public CpuPainter(int? threads = null)
    {
        int count = Math.Max(1, threads ?? Environment.ProcessorCount * 3 / 4);
        surfaces = new SKSurface?[count];
        helpers = new Thread[count - 1];
        cores = new CoreShare(helpers.Length);
        for (int i = 0; i < helpers.Length; i++)
        {
            int own = i + 1;
            helpers[i] = new Thread(() => Help(own)) { IsBackground = true, Name = $"Paint {own}" };
            helpers[i].Start();
        }
    }

    /// <summary>The other threads are at it.</summary>
    public bool IsPainting => helped && !done.IsSet;

    /// <summary>
    /// Begins to paint the stale tiles anew. The memory holds blue, green, red and an unused byte for each pixel.
    /// </summary>
    public void Begin(Recording played, Tiles stale, nint pixels, int w, int h, int bytesInRow)
    {
        if (memory != pixels || width != w || height != h || stride != bytesInRow)
        {
            Forget();
            (memory, width, height, stride) = (pixels, w, h, bytesInRow);
        }
        var next = new Job(played, stale);
        // Whoever is still awake may have painted some before the others are woken.
        int all = next.Left;
        if (all > 0)
            done.Reset();
        job = next;
        helped = all > AloneUpTo && helpers.Length > 0;
        if (!helped)
            return;
        cores.Spread();
        begin.Release(Math.Min(helpers.Length, all - 1));
    }

    /// <summary>Helps, and returns when all is painted.</summary>
    public void End()
    {
        Work(0);
        done.Wait();
        job = null;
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
        cores.Join(own - 1);
        while (true)
        {
            begin.Wait();
            if (over)
                return;
            cores.Wake(own - 1, job is { IsLate: true });
            Work(own);
        }
    }

    /// <summary>Whoever comes when all tiles are taken, as the system may wake a thread late, has held up nobody.</summary>
    void Work(int own)
    {
        if (job is not { } now)
            return;
        while (now.Take() is { } tile)
        {
            try
            {
                Paint(own, tile, now);
            }
            catch (Exception e)
            {
                // Nobody else would catch it, and the frame waits for every tile.
                EngineLog.Exception(e);
            }
            if (now.Finish())
                done.Set();
        }
    }

    void Paint(int own, Rect tile, Job now)
    {
        var canvas = (
            surfaces[own] ??= SKSurface.Create(
                new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque),
                memory,
                stride
            )
        ).Canvas;
        canvas.Save();
        canvas.ClipRect(Painter.ToSkia(tile));
        now.Paint(canvas, tile);
        canvas.Restore();
    }

    void Forget()
    {
        for (int i = 0; i < surfaces.Length; i++)
        {
            surfaces[i]?.Dispose();
            surfaces[i] = null;
        }
    }

    /// <summary>One picture, and who paints which part of it.</summary>
    sealed class Job
    {
        readonly Recording painting;
        readonly Tiles all;
        readonly long began = Stopwatch.GetTimestamp();
        readonly List<Rect> tiles;
        int next,
            left;

        public Job(Recording painting, Tiles stale)
        {
            (this.painting, all) = (painting, stale);
            tiles = new(stale.Count);
            stale.List(tiles, joined: false);
            left = tiles.Count;
        }

        public int Left => left;

        public void Paint(SKCanvas c, Rect tile) => painting.Paint(c, tile, all.PlaceOf(tile));

        /// <summary>A thread that only now begins has waited for another one.</summary>
        public bool IsLate => Stopwatch.GetElapsedTime(began).TotalMilliseconds > LateAfter;

        public Rect? Take() => Interlocked.Increment(ref next) is var own && own <= tiles.Count ? tiles[own - 1] : null;

        /// <summary>Whether it was the last.</summary>
        public bool Finish() => Interlocked.Decrement(ref left) == 0;
    }
}
