namespace Tarnhook.Engine;

/// <summary>Moves everything that plays: sequences, animators, sounds.</summary>
internal static class MotionLoop
{
    /// <summary>The frame loop, after EachFrame.</summary>
    internal static void Run() { }

    internal static void Clear() { }
}
