namespace Tarnhook.Features.Village;

/// <summary>Rises and sinks with the waves, each boat in its own time.</summary>
sealed class Afloat : Component
{
    /// <summary>Units up and down.</summary>
    public float Swell { get; init; } = 3;

    float rest,
        phase;

    protected override void WhenBuilt() => (rest, phase) = (Node.AnchoredPosition.Y, Node.AnchoredPosition.X * .01f);

    protected override void EachFrame() =>
        Node.AnchoredPosition = Node.AnchoredPosition with { Y = rest + Swell * MathF.Sin(Clock.Now * 1.3f + phase) };
}
