namespace Tarnhook.Rules.Progress;

/// <summary>What it costs to have at once what takes its time: less, the less time is left.</summary>
public static class EarlyOpening
{
    /// <param name="full">For the whole time.</param>
    /// <param name="step">Seconds between two prices: 0 for never, -1 for always.</param>
    public static int Price(int full, int wholeTime, int step, int left)
    {
        float price = (left + SinceStep(wholeTime, step, left)) * (float)full / wholeTime;
        return float.IsFinite(price) ? Math.Max(1, (int)MathF.Ceiling(price)) : 1;
    }

    /// <summary>Seconds since the price has fallen last.</summary>
    public static int SinceStep(int wholeTime, int step, int left)
    {
        int gone = wholeTime - left;
        return step switch
        {
            0 => gone,
            -1 => 0,
            _ => gone % step,
        };
    }
}
