using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>The edge in which a camera is pretended to be.</summary>
public enum NotchSide
{
    None,
    Left,
    Right,
    Top,
}

/// <summary>Paints red what a pretended camera covers, so that one sees what does not keep clear of it.</summary>
public static class NotchDebugDrawer
{
    /// <summary>Of the width, and of the height, at the most that displays have.</summary>
    const float Beside = .055f,
        Above = .04f;

    static Node? layer;

    public static void Pretend(NotchSide side)
    {
        // The camera itself, in the middle of its edge, and the strip that is lost to it.
        var (covered, strip) = side switch
        {
            NotchSide.Left => (new Rect(0, .2f, Beside, .6f), new Insets(Beside, 0, 0, 0)),
            NotchSide.Right => (new Rect(1 - Beside, .2f, Beside, .6f), new Insets(0, 0, Beside, 0)),
            NotchSide.Top => (new Rect(.4f, 1 - Above, .2f, Above), new Insets(0, Above, 0, 0)),
            _ => default,
        };
        Screen.Notch = strip;
        layer.Live?.Destroy();
        if (side == NotchSide.None)
            return;
        layer = DiagnosticManager.Layer("Notch");
        var box = layer.Box(Fill, new Colour(1, 0, 0, .6f)).Node;
        (box.AnchorMin, box.AnchorMax) = (covered.Min, covered.At(1, 1));
    }
}
