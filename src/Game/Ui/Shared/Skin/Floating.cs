using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>The face of something that sinks when it is pressed, with all that stands on its node.</summary>
public abstract class Floating : Visual
{
    const float PressTime = 0.06f;
    const float ReleaseTime = 0.14f;

    float sunk;
    float progress = 1;
    float from;
    Vector2 placed;

    /// <summary>How far it sinks, in units.</summary>
    public float Depth { get; init; } = 6;

    /// <summary>Pressed, or not; the motion follows by itself.</summary>
    public bool Sunk
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            from = sunk;
            progress = 0;
            Changed();
        }
    }

    public bool Disabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Changed();
            WhenLookChanged();
        }
    }

    /// <summary>What is painted of it below its box while it is up, in units.</summary>
    protected virtual float Lip => 0;

    /// <summary>Where it was pressed it is let go, too, however far it has sunk.</summary>
    protected sealed override (float Above, float Below) CatchesBeyond =>
        (MathF.Max(0, sunk), MathF.Max(0, Lip - sunk));

    /// <summary>What stands on it follows.</summary>
    protected virtual void WhenLookChanged() { }

    protected override void EachFrame()
    {
        if (progress >= 1)
            return;
        progress = Math.Min(1, progress + Clock.RealDelta / (Sunk ? PressTime : ReleaseTime));
        float eased = (Sunk ? Curve.EaseOut : Curve.OutBack).At(progress);
        MoveTo(from + ((Sunk ? Depth : 0) - from) * eased);
    }

    protected override void WhenDisabled()
    {
        progress = 1;
        MoveTo(0);
    }

    void MoveTo(float depth)
    {
        // Whoever has placed the node anew meanwhile has the last word.
        if (sunk != 0 && Node.AnchoredPosition != placed)
            sunk = 0;
        Node.AnchoredPosition -= new Vector2(0, depth - sunk);
        sunk = depth;
        placed = Node.AnchoredPosition;
    }
}
