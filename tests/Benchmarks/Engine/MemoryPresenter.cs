using System.Runtime.InteropServices;
using SkiaSharp;
using Tarnhook.Engine;

namespace Tarnhook.Benchmarks.Engine;

/// <summary>Frames that the processor paints, and nobody sees.</summary>
sealed class MemoryPresenter : Presenter
{
    readonly CpuPainter painter;
    readonly nint pixels;
    readonly int width;
    readonly int height;

    /// <param name="threads">As many as the game has, if not said.</param>
    public MemoryPresenter(int width, int height, int? threads = null)
    {
        painter = new(threads);
        (this.width, this.height) = (width, height);
        pixels = Marshal.AllocHGlobal(width * height * 4);
        Take = list => Show(list, Anew);
    }

    public Action<DrawList> Take { get; }

    /// <summary>Paints everything, also what has not changed.</summary>
    public bool Anew { get; set; }
    public bool Paints { get; set; } = true;

    protected override void Begin(Recording painting, Tiles stale)
    {
        if (!Paints)
            return;
        painter.Begin(painting, stale, pixels, width, height, width * 4);
        painter.End();
    }
}
