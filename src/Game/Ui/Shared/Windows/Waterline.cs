namespace Tarnhook.Ui.Shared;

/// <summary>Holds the water, or the deck, where the things on the stage need it, however high the screen is.</summary>
public sealed class Waterline : Component
{
    const float Usual = 1080;

    public required GroundFace Ground { get; init; }

    /// <summary>From above.</summary>
    public required float Height { get; init; }

    /// <summary>Of what a high screen has more than a wide one, so much comes above the line.</summary>
    public float Share { get; init; }

    /// <summary>Hears how much that is: for what lies on the line, or floats above it.</summary>
    public Action<float>? Raised { get; init; }

    protected override void WhenEnabled() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        if (Node.Size.Y <= 0)
            return;
        var more = Share * Math.Max(0, Node.Size.Y - Usual);
        Ground.Line = (Height + more) / Node.Size.Y;
        Raised?.Invoke(more);
    }
}
