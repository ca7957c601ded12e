using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>Grows and shrinks with its own height.</summary>
/// <param name="initialHeight">The one at which it has the size of its layout.</param>
public sealed class AspectRatioScaler(float initialHeight, float minScaleFactor, float maxScaleFactor) : Component
{
    Vector3? initialScale;
    float taken;

    /// <summary>It still fills the same room from top to bottom.</summary>
    public bool adjustHeight;

    /// <summary>With the height of the window, in units of the layout.</summary>
    public bool adjustByScreenSize;

    public void ApplyScale()
    {
        initialScale ??= Node.Scale;
        var height = Node.Size.Y + taken;
        var measured = adjustByScreenSize && this.Above<Canvas>() is { } window ? window.Node.Size.Y : height;
        var factor = MathF.Min(MathF.Max(measured / initialHeight, minScaleFactor), maxScaleFactor);
        Node.Scale = initialScale.Value * factor;
        if (!adjustHeight || factor == 0)
            return;
        taken = height - height / factor;
        Node.SetSize(null, height - taken);
    }

    protected override void WhenEnabled()
    {
        ApplyScale();
        Screen.Resized += ApplyScale;
    }

    protected override void WhenDisabled() => Screen.Resized -= ApplyScale;
}

/// <summary>On a window wider than 16:9 it moves outwards, by as much as it would shrink with the width.</summary>
/// <param name="way">-1 to the left or down, 1 to the right or up.</param>
public sealed class AspectRatioMover(Vector2 way) : Component
{
    Vector2 moved;

    public void ApplyPosition()
    {
        var wider = Math.Max(1, Screen.Width / (float)Math.Max(1, Screen.Height) / (16 / 9f));
        var shift = way * Node.Size * (1 - 1 / wider);
        Node.AnchoredPosition += shift - moved;
        moved = shift;
    }

    protected override void WhenEnabled()
    {
        ApplyPosition();
        Screen.Resized += ApplyPosition;
    }

    protected override void WhenDisabled() => Screen.Resized -= ApplyPosition;
}
