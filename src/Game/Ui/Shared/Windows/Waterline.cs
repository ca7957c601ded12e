namespace Tarnhook.Ui.Shared;

/// <summary>Holds the water, or the deck, where the things on the stage need it, however high the screen is.</summary>
public sealed class Waterline : Component
{
    public required GroundFace Ground { get; init; }

    /// <summary>From above.</summary>
    public required float Height { get; init; }

    protected override void WhenEnabled() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        if (Node.Size.Y > 0)
            Ground.Line = Height / Node.Size.Y;
    }
}
