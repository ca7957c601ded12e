namespace Tarnhook.Engine;

/// <summary>The time of the running frame: every reading within one frame gives the same value.</summary>
public static class Clock
{
    const float LongestFrame = 0.1f;
    const int MostSteps = 6;

    // A float alone would lose milliseconds after some hours.
    static double now;
    static double waitingForSteps;

    /// <summary>Real seconds since the start.</summary>
    public static float Now => (float)now;

    /// <summary>Seconds of game time since the last frame: scaled, and short even after a stall.</summary>
    public static float Delta { get; private set; }

    /// <summary>The same without scale and speed.</summary>
    public static float RealDelta { get; private set; }

    /// <summary>Seconds of game time between two calls of EachStep.</summary>
    public static float StepDelta => 1f / 60;

    /// <summary>Share of its speed that the game time has just now, as in slow motion; 0 stands still.</summary>
    public static float Scale
    {
        get;
        set => field = float.IsFinite(value) ? Math.Max(0, value) : 1;
    } = 1;

    /// <summary>How fast the game runs at all, for those who want to see something slowly or have it over: 0.1 to 10.</summary>
    public static float Speed
    {
        get;
        set => field = float.IsFinite(value) ? Math.Clamp(value, 0.1f, 10) : 1;
    } = 1;

    public static int Frame { get; private set; }

    internal static double PreciseNow => now;

    /// <summary>The frame loop, first of all: takes the real seconds since the last frame.</summary>
    internal static void Advance(double seconds)
    {
        Frame++;
        now += Math.Max(0, seconds);
        RealDelta = (float)Math.Clamp(seconds, 0, LongestFrame);
        Delta = RealDelta * Scale * Speed;
        waitingForSteps += Delta;
    }

    /// <summary>The frame loop, before EachStep: how many steps this frame has. What is beyond the most is dropped.</summary>
    internal static int TakeSteps()
    {
        // Frames of exactly one step must not waver between none and two.
        var steps = (int)(waitingForSteps / StepDelta + 0.001);
        waitingForSteps = Math.Max(0, waitingForSteps - steps * (double)StepDelta);
        return Math.Min(steps, MostSteps);
    }

    internal static void Restart()
    {
        now = waitingForSteps = 0;
        Delta = RealDelta = Frame = 0;
        Scale = Speed = 1;
    }
}
