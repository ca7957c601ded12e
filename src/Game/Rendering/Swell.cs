namespace Tarnhook.Rendering;

/// <summary>
/// What the water moves: itself, the float and the rings around it, and what swims or hangs in a window. Where the processor
/// paints alone, all of it moves in the same few frames of a second; in the others there is nothing to paint.
/// </summary>
static class Swell
{
    const float Pause = .049f;

    /// <summary>One of so many of these frames is enough behind a window.</summary>
    const int Behind = 3;

    /// <summary>Seconds from one gust to the next.</summary>
    const float GustTime = 5;

    /// <summary>When the first one has its full strength: whoever opens a window sees at once that a fish is alive.</summary>
    const float Rising = 1.2f;

    static int frame;
    static int steps;
    static float since;
    static float began;
    static bool isBehind;

    /// <summary>A signpost stands on the main screen, and all behind it is dim.</summary>
    public static bool IsDim { get; set; }

    static bool IsQuiet => isBehind || IsDim;

    /// <summary>In this frame the water goes on. Behind what lies over it, it does so less often.</summary>
    public static bool Moves => Steps && (!IsQuiet || steps % Behind == 0 || Screen.HasCard);

    /// <summary>There clouds and birds wait for the water, too.</summary>
    public static bool Waits => IsQuiet && !Moves;

    /// <summary>In this frame all goes on that is looked at more closely.</summary>
    public static bool Steps
    {
        get
        {
            if (Screen.HasCard)
                return true;
            if (frame != Clock.Frame)
            {
                since = since >= Pause ? 0 : since;
                since += Clock.RealDelta;
                steps += since >= Pause ? 1 : 0;
                frame = Clock.Frame;
            }
            return since >= Pause;
        }
    }

    /// <summary>
    /// How strongly a calm fish swims, and the wind blows: 0 to 1. Between its strokes a fish glides, and all of them do so
    /// together: a window that is left open has nothing to paint then.
    /// </summary>
    public static float Gust =>
        Math.Clamp(1.6f * MathF.Cos((Clock.Now - began - Rising) * MathF.Tau / GustTime) - .2f, 0, 1);

    /// <summary>Something else is looked at.</summary>
    /// <param name="behind">A window lies over the water, which is still seen around it.</param>
    public static void Begin(bool behind) => (isBehind, began) = (behind, Clock.Now);
}
