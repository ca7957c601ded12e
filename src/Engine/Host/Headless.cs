using System.Diagnostics;
using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Runs the engine without a display and on a clock of its own: for tests and for pictures.</summary>
public sealed class Headless : IDisposable
{
    // A player's hand rests at least this many frames between pressing and releasing.
    const int PressFrames = 2;

    // Real seconds for other threads, which a busy machine may let wait.
    const float MostPatience = 60;
    static readonly Colour Backdrop = Colour.Hex("#1C3038");
    static Headless? running;

    readonly Painter painter = new();

    public Headless(int w = 1920, int h = 1080, float frame = 1f / 60)
    {
        FrameTime = frame;
        running = this;
        FrameLoop.Start();
        Screen.Become(w, h, 1);
        EngineLog.Line += Listen;
    }

    /// <summary>Exceptions that the engine has caught. A test that expects some clears them.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>Seconds from one frame to the next: more of them make a busy machine.</summary>
    public float FrameTime { get; set; }

    /// <summary>
    /// While it holds, something is on its way that takes real time, like the answer of a server: there is no next frame
    /// before it has come. So a busy machine changes nothing in what the game lives through.
    /// </summary>
    public Func<bool>? Awaits { get; set; }

    /// <summary>
    /// While it holds, what is to be pressed is only on its way, such as a window that comes: nobody presses it before it
    /// stands.
    /// </summary>
    public Func<bool>? IsComing { get; set; }

    public void Run(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
            Frame(FrameTime);
    }

    /// <summary>Runs until the test holds; false when it did not within these seconds of game time.</summary>
    public bool Until(Func<bool> test, float seconds = 10) => Until(test, seconds, MostPatience);

    /// <summary>Runs until the task is done, and throws what it threw.</summary>
    public void Await(Task t, float seconds = 10)
    {
        if (!Until(() => t.IsCompleted, seconds, MostPatience))
            throw new TimeoutException($"The task did not end within {seconds} s.");
        t.GetAwaiter().GetResult();
    }

    public void Tap(INode n)
    {
        const int LongestWay = 60;
        for (int i = 0; i < LongestWay && IsComing?.Invoke() == true; i++)
            Run();
        Tap(n.Node.ToScreen(new Vector3(n.Node.Rect.At(0.5f, 0.5f), 0)));
    }

    public void Tap(Vector2 screen)
    {
        Press(screen);
        Release();
    }

    public void Tap(KeyCode k)
    {
        Press(k);
        Release(k);
    }

    /// <summary>So quick that one frame sees the key go down and up.</summary>
    public void Flick(KeyCode k)
    {
        InputQueue.Add(new InputEvent(InputKind.KeyDown, Key: k));
        Release(k);
    }

    /// <param name="button">0 is the one that counts.</param>
    /// <param name="finger">0 is the mouse.</param>
    public void Press(Vector2 p, int button = 0, int finger = 0)
    {
        InputQueue.Add(new InputEvent(InputKind.Press, p, finger, button));
        Run(PressFrames);
    }

    public void Press(KeyCode k)
    {
        InputQueue.Add(new InputEvent(InputKind.KeyDown, Key: k));
        Run();
    }

    public void MoveTo(Vector2 p, int finger = 0)
    {
        InputQueue.Add(new InputEvent(InputKind.Move, p, finger));
        Run();
    }

    public void Release(int button = 0, int finger = 0)
    {
        InputQueue.Add(new InputEvent(InputKind.Release, Pointer.Position, finger, button));
        Run();
    }

    public void Release(KeyCode k)
    {
        InputQueue.Add(new InputEvent(InputKind.KeyUp, Key: k));
        Run();
    }

    public void Drag(Vector2 a, Vector2 b, float seconds)
    {
        Press(a);
        int steps = Math.Max(1, (int)MathF.Round(seconds / FrameTime));
        for (int i = 1; i <= steps; i++)
            MoveTo(Vector2.Lerp(a, b, i / (float)steps));
        Release();
    }

    public void Scroll(Vector2 p, float d)
    {
        InputQueue.Add(new InputEvent(InputKind.Move, p));
        InputQueue.Add(new InputEvent(InputKind.Wheel, new Vector2(0, d)));
        Run();
    }

    public void Type(string text)
    {
        InputQueue.Add(new InputEvent(InputKind.Text, Text: text));
        Run();
    }

    /// <summary>The player goes to another window, or comes back.</summary>
    public void Focus(bool has)
    {
        Desktop.TellFocus(has);
        Run();
    }

    /// <param name="safe">What no camera covers; none for all.</param>
    public void Resize(int w, int h, Rect? safe = null)
    {
        Screen.Become(w, h, 1, safe);
        Run();
    }

    /// <summary>Writes what the window would show, or one tree alone, at the size it has on the screen.</summary>
    public void Png(string file, INode? only = null)
    {
        if (only is not null)
        {
            var corners = new Vector3[4];
            only.Node.WorldCorners(corners);
            using var art = OffScreen.Draw(
                only,
                (int)MathF.Ceiling(Vector3.Distance(corners[0], corners[3])),
                (int)MathF.Ceiling(Vector3.Distance(corners[0], corners[1]))
            );
            Write(file, art.ToPng());
            return;
        }
        var info = new SKImageInfo(Screen.Width, Screen.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear(Screen.Background);
        painter.Paint(surface.Canvas, FrameLoop.Shown);
        Write(file, Png(surface));
    }

    /// <summary>Of the canvas on which a template is drawn: above all that the host shows, with room for what it lifts.</summary>
    public const int PictureOrder = int.MaxValue / 2;

    /// <summary>Writes a picture of what a template makes, on a plain ground, in the running host or in one of its own.</summary>
    public static void Png<T>(Template<T> t, string file, Action<T>? setUp = null)
        where T : Component => Png(parent => t.Make(parent, setUp), file);

    /// <summary>The same for a template whose view is not known by type.</summary>
    public static void Png(ITemplate t, string file) => Png(t.MakeExample, file);

    static void Png(Func<INode, Component> make, string file)
    {
        if (running is not null)
        {
            running.Draw(make, file);
            return;
        }
        using var own = new Headless();
        own.Draw(make, file);
    }

    public void Dispose()
    {
        if (running != this)
            return;
        running = null;
        EngineLog.Line -= Listen;
        SceneTree.Reset();
        if (Faults.Count > 0)
            throw new InvalidOperationException(
                $"The engine caught {Faults.Count} exceptions:\n{string.Join("\n", Faults)}"
            );
    }

    void Draw(Func<INode, Component> make, string file)
    {
        var canvas = SceneTree.Top.Child("Picture");
        try
        {
            canvas.Add(new CanvasScaler());
            canvas.Add(new Canvas { Order = PictureOrder });
            canvas.Add(new Box { Tint = Backdrop });
            var view = make(canvas);
            // Layout and sizes settle, and what opens with a movement has arrived.
            Run(60);
            // On a busy machine its pictures come later, and what is read has yet to reach whoever asked for it.
            int calm = 0;
            Until(() =>
            {
                Thread.Sleep(1);
                return (calm = AssetFiles.IsReading ? 0 : calm + 1) > 10;
            });
            Write(file, Picture(canvas, view.Node.RectIn(canvas)));
        }
        finally
        {
            canvas.DestroyNow();
        }
    }

    /// <summary>The part of the window around a box in the units of a canvas.</summary>
    byte[] Picture(Node canvas, Rect box)
    {
        const float Margin = 24;
        var seen = new Rect(box.X - Margin, box.Y - Margin, box.Width + 2 * Margin, box.Height + 2 * Margin).Common(
            canvas.Rect
        );
        float unit = canvas.Scale.X;
        using var surface = SKSurface.Create(
            new SKImageInfo(Math.Max(1, (int)(seen.Width * unit)), Math.Max(1, (int)(seen.Height * unit)))
        );
        surface.Canvas.Translate((canvas.Rect.X - seen.X) * unit, (seen.YMax - canvas.Rect.YMax) * unit);
        painter.Paint(surface.Canvas, FrameLoop.Shown);
        return Png(surface);
    }

    /// <summary>Packed in a fifth of the time that the smallest file would take, and a sixth larger than that.</summary>
    static byte[] Png(SKSurface surface)
    {
        using var pixels = surface.PeekPixels();
        using var data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 1))!;
        return data.ToArray();
    }

    bool Until(Func<bool> test, float seconds, float patience)
    {
        for (float t = 0; t < seconds; t += FrameTime)
        {
            if (test())
                return true;
            Frame(FrameTime);
        }
        // Game time is over, but other threads may need a moment of real time: the clock stands still for them.
        var waited = Stopwatch.StartNew();
        while (!test())
        {
            if (waited.Elapsed.TotalSeconds >= patience)
                return false;
            Thread.Sleep(1);
            Frame(0);
        }
        return true;
    }

    void Frame(float seconds)
    {
        // However long a busy machine reads, in game time a window comes no later for it.
        AssetFiles.PicturesReady().Wait();
        for (var rest = new SpinWait(); Awaits?.Invoke() == true; rest.SpinOnce())
            // Whoever answers may need this thread for it.
            FrameLoop.RunPosted();
        FrameLoop.Run(seconds, static _ => { });
    }

    void Listen(LogKind kind, string text, string from)
    {
        if (kind is LogKind.Exception or LogKind.Assert)
            lock (Faults)
                Faults.Add($"{text}\n{from}");
    }

    static void Write(string file, byte[] data)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            Directory.CreateDirectory(folder);
        File.WriteAllBytes(file, data);
    }
}
