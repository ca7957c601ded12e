using System.Runtime.CompilerServices;

namespace Tarnhook.Engine;

/// <summary>A place in the frame where code can go on after a wait.</summary>
public enum FramePoint
{
    /// <summary>Before EachFrame.</summary>
    Frame,

    /// <summary>After sequences and animators, before AfterFrames.</summary>
    BeforeLate,

    /// <summary>After AfterFrames, before destroyed nodes go and boxes are placed.</summary>
    AfterLate,

    /// <summary>After the picture has been shown.</summary>
    End,
}

/// <summary>The next time the frame comes to a point; awaiting it makes no garbage.</summary>
public readonly struct FrameWait
{
    readonly FramePoint point;

    internal FrameWait(FramePoint point) => this.point = point;

    public FrameWaiter GetAwaiter() => Frames.At(point);
}

/// <summary>Everybody who waits for one point of the frame.</summary>
public sealed class FrameWaiter : ICriticalNotifyCompletion
{
    List<Action> waiting = [];
    List<Action> running = [];
    bool ending;

    internal FrameWaiter() { }

    public bool IsCompleted => false;

    /// <summary>For the work of a routine that was stopped meanwhile this is the end.</summary>
    public void GetResult()
    {
        if (!ending)
            return;
        ending = false;
        throw new OperationCanceledException();
    }

    public void OnCompleted(Action continuation) => UnsafeOnCompleted(continuation);

    public void UnsafeOnCompleted(Action continuation)
    {
        if (MainThread.IsCurrent)
            waiting.Add(continuation);
        else
            AddLater(continuation);
    }

    // On its own, as the closure would be made for every wait.
    void AddLater(Action continuation) => MainThread.Post(() => waiting.Add(continuation));

    internal void Clear() => waiting.Clear();

    internal void Run()
    {
        if (waiting.Count == 0)
            return;
        Routine.StopOrphans();
        (waiting, running) = (running, waiting);
        foreach (var next in running)
        {
            ending = Routine.HasEnded(next);
            try
            {
                next();
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
        running.Clear();
    }
}

/// <summary>Waits that follow the frames, the time scale and the clock of a test.</summary>
public static class Frames
{
    static readonly FrameWaiter[] Points = [new(), new(), new(), new()];
    static readonly List<Pending> Waits = [];

    public static FrameWait Next(FramePoint p = FramePoint.Frame) => new(p);

    /// <summary>Ends when nobody waits for the game to load: for what needs much of the processor and may come later.</summary>
    public static async Task Calm()
    {
        while (Screen.Hurries)
            await Next();
    }

    /// <summary>Ends after that much game time, or real time.</summary>
    public static Task Seconds(float s, bool real = false, CancellationToken ct = default) =>
        ct.IsCancellationRequested ? Task.FromCanceled(ct)
        : s <= 0 ? Task.CompletedTask
        : Wait(new Pending(ct) { Left = s, Due = real ? Clock.PreciseNow + s : null });

    /// <summary>Ends in the first frame in which the test holds; at once if it holds already.</summary>
    public static Task Until(Func<bool> test, CancellationToken ct = default) =>
        ct.IsCancellationRequested ? Task.FromCanceled(ct)
        : test() ? Task.CompletedTask
        : Wait(new Pending(ct) { Test = test });

    /// <summary>A host, before its first frame: this thread becomes the main one, all clocks and waits begin anew.</summary>
    internal static void Start()
    {
        MainThread.Enter();
        Clock.Restart();
        foreach (var point in Points)
            point.Clear();
        Waits.Clear();
        Routine.Clear();
        MotionLoop.Clear();
    }

    /// <summary>The frame loop, at each point: whoever waits for it goes on.</summary>
    internal static void Run(FramePoint p)
    {
        Points[(int)p].Run();
        if (p == FramePoint.Frame)
            RunWaits();
    }

    internal static FrameWaiter At(FramePoint p) => Points[(int)p];

    static Task Wait(Pending wait)
    {
        if (MainThread.IsCurrent)
            Waits.Add(wait);
        else
            MainThread.Post(() => Waits.Add(wait));
        return wait.Task;
    }

    static void RunWaits()
    {
        // Those that begin meanwhile stand behind and get their first look in the next frame.
        var count = Waits.Count;
        for (var i = 0; i < count && i < Waits.Count; i++)
            Waits[i].Look();
        Waits.RemoveAll(static w => w.Task.IsCompleted);
    }

    sealed class Pending(CancellationToken ct) : TaskCompletionSource
    {
        public float Left { get; set; }

        /// <summary>Of a wait in real time: that goes on while the machine sleeps.</summary>
        public double? Due { get; init; }
        public Func<bool>? Test { get; init; }

        public void Look()
        {
            if (Task.IsCompleted)
                return;
            if (ct.IsCancellationRequested)
            {
                TrySetCanceled(ct);
                return;
            }
            try
            {
                if (IsOver())
                    TrySetResult();
            }
            catch (Exception e)
            {
                TrySetException(e);
            }
        }

        bool IsOver() =>
            Test is { } test ? test()
            : Due is { } due ? Clock.PreciseNow >= due - Hair
            : (Left -= Clock.Delta) <= Hair;

        // Sixty sixtieths of a second are one second.
        const float Hair = 0.00001f;
    }
}
