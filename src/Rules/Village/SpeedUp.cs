namespace Tarnhook.Rules.Village;

/// <summary>What it costs to end a job of the village at once. Server and window reckon alike, so the price on the button holds.</summary>
public static class SpeedUp
{
    /// <summary>
    /// Falls in steps from the full price at the beginning to nothing at the end. It is rounded up: as long as something
    /// is left to wait for, it costs something.
    /// </summary>
    public static int Price(float full, float wholeTime, float left, int step)
    {
        // Without steps it follows the second.
        float every = step > 0 ? step : 1;
        float steps = MathF.Ceiling(MathF.Max(left, 0) / every),
            all = MathF.Ceiling(wholeTime / every);
        return all > 0
            ? (int)MathF.Ceiling(MathF.Min(steps / all, 1) * full)
            : (int)MathF.Ceiling(steps > 0 ? full : 0);
    }
}
