using System.Diagnostics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnhook.Engine;

/// <summary>Runs the engine in a window.</summary>
public sealed class Host
{
    readonly string title;
    readonly int width,
        height,
        rate;
    readonly bool? gpu;
    readonly Painter painter = new();

    /// <summary>Without <paramref name="gpu"/> the graphics card draws if there is a real one.</summary>
    public Host(string title, int width = 1280, int height = 720, int rate = 60, bool? gpu = null) =>
        (this.title, this.width, this.height, this.rate, this.gpu) = (title, width, height, rate, gpu);

    /// <summary>Opens the window, calls <paramref name="start"/> and runs until the player closes it; 1 when there is no display.</summary>
    public int Run(Action start)
    {
        FrameLoop.Start();
        using var window = Window.Open(title, width, height, false, out string problem);
        if (window is null)
        {
            Console.Error.WriteLine($"{title} needs a display to open its window on ({problem}).");
            return 1;
        }
        window.Measure();
        Screen.FullScreenAsked = window.FullScreen;
        start();

        double last = Seconds();
        while (window.Pump() && !Desktop.QuitAsked)
        {
            double now = Seconds();
            FrameLoop.Run(now - last, list => Show(window, list));
            last = now;
            double left = 1.0 / Math.Min(rate, window.Rate) - (Seconds() - now);
            if (left > 0)
                SDL_DelayPrecise((ulong)(left * 1e9));
        }
        return 0;
    }

    static double Seconds() => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    unsafe void Show(Window window, DrawList list)
    {
        var pixels = SDL_GetWindowSurface(window.Handle);
        if (pixels is null)
            return;
        var info = new SKImageInfo(pixels->w, pixels->h, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var surface = SKSurface.Create(info, pixels->pixels, pixels->pitch);
        surface.Canvas.Clear(SKColors.Black);
        painter.Paint(surface.Canvas, list, []);
        var all = new SDL_Rect { w = pixels->w, h = pixels->h };
        SDL_UpdateWindowSurfaceRects(window.Handle, &all, 1);
    }
}
