namespace Tarnhook.Rules.Catches;

/// <summary>
/// How heavy a fish is, as a share of the heaviest of its species. The shares of one lure step are spread
/// log-normally: most fish are near the usual one, a few are far heavier.
/// </summary>
public static class FishWeight
{
    /// <summary>The share that a step gives on average.</summary>
    public static float Mean(float mean, float deviation, float least, float added) =>
        MathF.Exp(mean + deviation * deviation * 0.5f) / 10 + least + added;

    /// <summary>The share of one fish; <paramref name="normal"/> is drawn from the standard normal distribution.</summary>
    public static float Draw(float mean, float deviation, float least, float added, float normal) =>
        Near(Unbounded(mean, deviation, least, added, normal));

    /// <summary>The same before <see cref="Near"/>, for whoever has more to add to it.</summary>
    public static float Unbounded(float mean, float deviation, float least, float added, float normal) =>
        MathF.Max(least, MathF.Exp(mean + deviation * normal) / 10 + least + added);

    /// <summary>
    /// Nothing is heavier than the heaviest of its kind, and hardly anything as heavy: what would be comes the nearer to it
    /// the greater it is. So even the best catch can be beaten by another.
    /// </summary>
    public static float Near(float share) =>
        share < Large ? share : 1 - (1 - Large) * MathF.Exp((Large - share) / (1 - Large));

    const float Large = 0.85f;

    /// <summary>The parameter that makes <see cref="Mean"/> give <paramref name="share"/>.</summary>
    public static float ParameterFor(float share, float deviation, float least, float added) =>
        MathF.Log(10 * (share - least - added)) - deviation * deviation * 0.5f;
}
