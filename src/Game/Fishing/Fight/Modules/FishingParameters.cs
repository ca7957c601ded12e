namespace Tarnhook.Fishing.Fight;

/// <summary>The meter of fights in bands.</summary>
public sealed record ComboParameters(MinMax normalRange, MinMax perfectRange);

/// <summary>How the fights of arena and monsters feel.</summary>
public sealed record FishingParameters
{
    public static FishingParameters Default { get; } = new() { delayAfterThrowRod = 1.6f };

    /// <summary>Seconds in which no fish bites yet. Then it takes as much longer as in any other fight.</summary>
    public float delayAfterThrowRod { get; init; } = 1;
    public float inertia { get; init; } = 1.52f;
    public float tensionImpact { get; init; } = .5f;

    /// <summary>Seconds to strike.</summary>
    public int waitForCatchDelay { get; init; } = 3;

    /// <summary>How much a fish still splashes, by the distance of the tension from its best.</summary>
    public Curve negativeEffectsCurve { get; init; } = new(new CurveKey(0, 1), new CurveKey(1, .4f));
    public ComboParameters combo { get; init; } = new(new(.15f, .85f), new(.38f, .62f));
    public float rodInertia { get; init; } = 1.6f;
    public float fishMaxSpeed { get; init; } = .5f;

    /// <summary>The fish stays where it is seen; else the eye goes with it.</summary>
    public bool useScreenRectTargeting { get; init; } = true;

    /// <summary>The eye comes nearer, and draws back as the fish tires.</summary>
    public bool useFovProgression { get; init; } = true;
}
