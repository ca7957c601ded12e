using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnhook.Engine;

/// <summary>Paints with the processor, straight into the pixels of the window.</summary>
sealed unsafe class CpuPresenter(Window window) : Presenter
{
    readonly CpuPainter painter = new();
    readonly List<Rect> areas = [];
    SDL_Surface* pixels;
    (nint, int, int) known;
    bool reported;

    protected override bool LosesPicture()
    {
        // The system may give other memory after any change of the window.
        pixels = SDL_GetWindowSurface(window.Handle);
        if (pixels is null && !reported)
        {
            // Some systems give no pixels of their own; there it has to go through a texture.
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "1"u8);
            pixels = SDL_GetWindowSurface(window.Handle);
            reported = pixels is null;
            if (reported)
                EngineLog.Write(LogKind.Error, $"The window cannot be painted on: {SDL_GetError()}");
        }
        var now = pixels is null ? default : (pixels->pixels, pixels->w, pixels->h);
        if (now == known)
            return false;
        known = now;
        return true;
    }

    public override bool IsPainting => painter.IsPainting;

    protected override void Begin(Recording painting, Tiles stale)
    {
        if (pixels is not null)
            painter.Begin(painting, stale, pixels->pixels, pixels->w, pixels->h, pixels->pitch);
    }

    protected override void End(Tiles stale)
    {
        if (pixels is null)
            return;
        painter.End();
        areas.Clear();
        stale.List(areas, joined: true);
        var changed = stackalloc SDL_Rect[areas.Count];
        for (int i = 0; i < areas.Count; i++)
            changed[i] = new SDL_Rect
            {
                x = (int)areas[i].X,
                y = (int)areas[i].Y,
                w = (int)areas[i].Width,
                h = (int)areas[i].Height,
            };
        SDL_UpdateWindowSurfaceRects(window.Handle, changed, areas.Count);
    }

    public override void Dispose()
    {
        painter.Dispose();
        base.Dispose();
    }
}

/// <summary>Lets the graphics card paint.</summary>
sealed unsafe class GpuPresenter : Presenter
{
    static readonly string[] Imitations = ["llvmpipe", "softpipe", "swiftshader", "software"];
    readonly Window window;
    readonly SDL_GLContextState* context;
    readonly GRGlInterface gl;
    readonly GRContext skia;
    readonly CardTrial trial;

    /// <summary>What the card has given for each pixel, which may be other than was asked for.</summary>
    readonly int samples,
        stencil;
    SKSurface? surface;
    (int, int) size;

    GpuPresenter(Window window, SDL_GLContextState* context, GRGlInterface gl, GRContext skia, CardTrial trial)
    {
        this.context = context;
        (this.window, this.gl, this.skia, this.trial) = (window, gl, skia, trial);
        (samples, stencil) = (Given(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES), Given(SDL_GLAttr.SDL_GL_STENCIL_SIZE));
    }

    static int Given(SDL_GLAttr what)
    {
        int value;
        return SDL_GL_GetAttribute(what, &value) ? value : 0;
    }

    /// <summary>Linux names its cards among the devices; without one, asking OpenGL takes half a second and 50 MB.</summary>
    public static bool MayHaveCard =>
        !OperatingSystem.IsLinux()
        || File.Exists("/dev/dxg")
        || File.Exists("/dev/nvidiactl")
        || Directory.Exists("/dev/dri");

    /// <summary>Null when there is no graphics card behind OpenGL; with <paramref name="force"/> an imitation will do.</summary>
    public static GpuPresenter? Create(Window window, CardTrial trial, bool force)
    {
        var context = SDL_GL_CreateContext(window.Handle);
        if (context is null)
            return null;
        GRGlInterface? gl = null;
        if ((force || !IsImitation()) && (gl = GRGlInterface.Create(Function)) is not null)
            if (GRContext.CreateGl(gl) is { } skia)
            {
                Machine.Card = ReadFigures();
                SDL_GL_SetSwapInterval(1);
                return new GpuPresenter(window, context, gl, skia, trial);
            }
        gl?.Dispose();
        SDL_GL_DestroyContext(context);
        return null;
    }

    public override double Patience => 0.002;

    // After a swap the hidden picture is an old one.
    protected override bool PaintsAll => true;

    protected override void Begin(Recording painting, Tiles stale)
    {
        int w,
            h;
        SDL_GetWindowSizeInPixels(window.Handle, &w, &h);
        if (surface is null || size != (w, h))
        {
            surface?.Dispose();
            size = (w, h);
            using var target = new GRBackendRenderTarget(w, h, samples, stencil, new GRGlFramebufferInfo(0, 0x8058));
            surface = SKSurface.Create(skia, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        }
        if (surface is null)
            return;
        painting.Paint(surface.Canvas);
        skia.Flush();
        SDL_GL_SwapWindow(window.Handle);
        trial.Pass();
    }

    public override void Dispose()
    {
        surface?.Dispose();
        skia.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(context);
        trial.Dispose();
        base.Dispose();
    }

    // GLX gives an address for any name, also for functions of EGL, and to call these ends the program.
    static nint Function(string name) =>
        name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name);

    static bool IsImitation()
    {
        const uint Renderer = 0x1F01;
        string name = Text(Renderer);
        Screen.Card = name;
        return name.Length == 0 || Imitations.Any(i => name.Contains(i, StringComparison.OrdinalIgnoreCase));
    }

    static CardFigures ReadFigures()
    {
        const uint Version = 0x1F02,
            ShadingLanguage = 0x8B8C,
            Kilobytes = 0x9047,
            LargestPicture = 0x0D33;
        return CardFigures.Of(
            Text(Version),
            Text(ShadingLanguage),
            SDL_GL_ExtensionSupported("GL_NVX_gpu_memory_info"u8) ? Number(Kilobytes) : 0
        ) with
        {
            LargestPicture = Number(LargestPicture),
        };
    }

    static int Number(uint what)
    {
        var ask = (delegate* unmanaged<uint, int*, void>)SDL_GL_GetProcAddress("glGetIntegerv"u8);
        int number = 0;
        if (ask is not null)
            ask(what, &number);
        return number;
    }

    static string Text(uint what)
    {
        var ask = (delegate* unmanaged<uint, byte*>)SDL_GL_GetProcAddress("glGetString"u8);
        return ask is null ? "" : System.Runtime.InteropServices.Marshal.PtrToStringUTF8((nint)ask(what)) ?? "";
    }
}
