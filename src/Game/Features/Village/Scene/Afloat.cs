namespace Tarnhook.Features.Village;

/// <summary>Rises and sinks with the waves, each boat in its own time.</summary>
sealed class Afloat : Component
{
    /// <summary>Units up and down.</summary>
    public float Swell { get; init; } = 3;

    float rest,
        phase;

    protected override void WhenBuilt() => (rest, phase) = (Node.AnchoredPosition.Y, Node.AnchoredPosition.X * .01f);

    /// <summary>By whole units: what seems to lie still is not painted anew.</summary>
    protected override void EachFrame()
    {
        float swell = MathF.Round(Swell * MathF.Sin(Clock.Now * 1.3f + phase));
        Node.AnchoredPosition = Node.AnchoredPosition with { Y = rest + swell };
    }
}
