namespace Tarnhook.Rules.Village;

/// <summary>What a farm's work is worth.</summary>
public static class Farming
{
    /// <summary>What one gets for so many units of its time, rounded up to tens.</summary>
    /// <param name="step">What it makes at a time.</param>
    /// <param name="every">Seconds between two times.</param>
    public static int Bought(float step, float every, int minutes, int units) =>
        every > 0
            ? (int)Math.Min(int.MaxValue, MathF.Ceiling(step / every * ((long)minutes * units * 60) / 10) * 10d)
            : 0;
}
