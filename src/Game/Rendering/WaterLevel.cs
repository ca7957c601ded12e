namespace Tarnhook.Rendering;

/// <summary>How the water of a fishery is painted.</summary>
public enum WaterLevel
{
    /// <summary>A painted water that moves, for machines without a graphics card.</summary>
    Plain,

    /// <summary>The living water at half its size.</summary>
    Half,
    Full,
}

/// <summary>Finds the water that this machine can paint, by the first seconds in which it is seen.</summary>
static class WaterTrial
{
    const int Frames = 45;

    /// <summary>Slower than 50 frames a second is too slow.</summary>
    const float Slowest = 1 / 50f;

    // Loading goes on during the first frames.
    const int Skipped = 15;
    static int seen;
    static float time;

    public static WaterLevel Level { get; private set; } = WaterLevel.Full;

    /// <summary>Called once a frame while the water is seen; true when the level has changed.</summary>
    public static bool Watch(float frameTime)
    {
        if (!Screen.HasCard)
        {
            bool changes = Level != WaterLevel.Plain;
            Level = WaterLevel.Plain;
            return changes;
        }
        if (Level == WaterLevel.Plain || seen > Skipped + Frames)
            return false;
        if (++seen <= Skipped)
            return false;
        time += frameTime;
        if (seen < Skipped + Frames || time / Frames <= Slowest)
            return false;
        Level--;
        (seen, time) = (0, 0);
        return true;
    }
}
