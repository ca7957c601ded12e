namespace Tarnhook.Rendering;

/// <summary>
/// What the water moves: itself, the float and the rings around it. Where the processor paints alone, all of it moves in
/// the same few frames of a second, by a pixel or less; in the others there is nothing to paint.
/// </summary>
static class Swell
{
    const float Pause = .049f;

    static int frame;
    static float since;

    /// <summary>In this frame it goes on.</summary>
    public static bool Moves
    {
        get
        {
            if (Screen.HasCard)
                return true;
            if (frame != Clock.Frame)
            {
                since = since >= Pause ? 0 : since;
                since += Clock.RealDelta;
                frame = Clock.Frame;
            }
            return since >= Pause;
        }
    }
}
