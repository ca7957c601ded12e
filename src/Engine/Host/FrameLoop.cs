namespace Tarnhook.Engine;

/// <summary>The one order in which everything happens in a frame, in a window or without one.</summary>
static class FrameLoop
{
    static DrawList shown = new(),
        next = new();

    /// <summary>What the player saw last: the pointer is looked up in it.</summary>
    public static DrawList Shown => shown;

    /// <summary>A host, before its first frame: nothing of an earlier one is left.</summary>
    public static void Start()
    {
        SceneTree.Reset();
        Passes.Reset();
        Layouts.Reset();
        InputQueue.Clear();
        Screen.Reset();
        Frames.Start();
        Desktop.Start();
        shown = new DrawList();
        next = new DrawList();
    }

    /// <summary>Runs a frame after so many real seconds.</summary>
    /// <param name="show">Paints the list that the frame has made; without it nobody sees the frame.</param>
    public static void Run(double seconds, Action<DrawList>? show)
    {
        var context = MainThread.Take();
        try
        {
            RunFrame(seconds, show);
        }
        finally
        {
            MainThread.GiveBack(context);
        }
        KeptImage.MakeWanted();
    }

    /// <summary>Between two frames, what other threads have posted meanwhile.</summary>
    public static void RunPosted()
    {
        var context = MainThread.Take();
        try
        {
            MainThread.RunPosted();
        }
        finally
        {
            MainThread.GiveBack(context);
        }
    }

    static void RunFrame(double seconds, Action<DrawList>? show)
    {
        Clock.Advance(seconds);
        MainThread.RunPosted();
        InputQueue.Run();
        Passes.Start();
        for (int steps = Clock.TakeSteps(); steps > 0; steps--)
            Passes.Step();
        Frames.Run(FramePoint.Frame);
        Passes.Frame();
        MotionLoop.Run();
        Frames.Run(FramePoint.BeforeLate);
        Passes.AfterFrames();
        Frames.Run(FramePoint.AfterLate);
        Node.DestroyMarked();
        Layouts.Run();

        if (show is not null)
        {
            next.Build(SceneTree.Top, Screen.Width, Screen.Height);
            (shown, next) = (next, shown);
            show(shown);
        }
        Frames.Run(FramePoint.End);
        PictureMemory.Tidy();
    }
}
