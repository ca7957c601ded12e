using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>Shrinks a part, around its own pivot, where the window has another shape than its layout was made for.</summary>
/// <param name="reference">The widest shape in which the part has its full size.</param>
public sealed class TKCanvasUiScaler(Vector2? reference = null, float smallest = .75f, float largest = 1) : Component
{
    readonly Vector2 reference = reference ?? new(2000, 900);
    Vector3? initialScale;

    /// <summary>By the shape of the part itself, not by that of the window.</summary>
    public bool UseThisTransformProportions { get; init; }

    public void ApplyScale()
    {
        var size = UseThisTransformProportions ? Node.Size : new(Screen.Width, Screen.Height);
        initialScale ??= Node.Scale;
        Node.Scale =
            initialScale.Value
            * Math.Clamp(reference.X / reference.Y / (size.X / Math.Max(1, size.Y)), smallest, largest);
    }

    protected override void WhenEnabled()
    {
        ApplyScale();
        Screen.Resized += ApplyScale;
    }

    protected override void WhenDisabled() => Screen.Resized -= ApplyScale;
}

/// <summary>Keeps a part that fills the window away from what covers the edges of the display.</summary>
public sealed class TKSafeArea : Component
{
    [Flags]
    public enum Sides
    {
        None = 0,
        Left = 1,
        Right = 2,
        Top = 4,
        Bottom = 8,
        All = 15,
    }

    /// <summary>What nothing covers, in shares of the window: for parts that measure their own room.</summary>
    public static Rect Free
    {
        get
        {
            var safe = Screen.SafeArea;
            return new(
                safe.X / Screen.Width,
                safe.Y / Screen.Height,
                safe.Width / Screen.Width,
                safe.Height / Screen.Height
            );
        }
    }

    public Sides ApplyToSides { get; init; } = Sides.All;

    /// <summary>Pixels more on each side.</summary>
    public Insets Padding { get; init; }

    /// <summary>The part keeps its shape and shrinks, in place of getting another box.</summary>
    public bool UseScale { get; init; }

    /// <summary>Where a part that has shrunk stands in the room that is left.</summary>
    public Vector2 Align { get; init; } = new(.5f);

    public void Refresh()
    {
        var safe = Screen.SafeArea;
        var window = new Vector2(Screen.Width, Screen.Height);
        var min = new Vector2(
            ApplyToSides.HasFlag(Sides.Left) ? Math.Max(0, safe.X + Padding.Left) : 0,
            ApplyToSides.HasFlag(Sides.Bottom) ? Math.Max(0, safe.Y + Padding.Bottom) : 0
        );
        var max = new Vector2(
            ApplyToSides.HasFlag(Sides.Right) ? Math.Min(window.X, safe.XMax - Padding.Right) : window.X,
            ApplyToSides.HasFlag(Sides.Top) ? Math.Min(window.Y, safe.YMax - Padding.Top) : window.Y
        );
        (min, max) = (min / window, max / window);
        if (!UseScale)
        {
            (Node.AnchorMin, Node.AnchorMax) = (min, max);
            return;
        }
        var part = Math.Min(max.X - min.X, max.Y - min.Y);
        Node.Scale = new(part, part, 1);
        var middle = (min + max) / 2 + (max - min - new Vector2(part)) * (Align - new Vector2(.5f));
        Node.AnchoredPosition = (middle - new Vector2(.5f)) * (Node.Parent?.Size ?? Node.Size);
    }

    protected override void WhenEnabled()
    {
        Refresh();
        Screen.Resized += Refresh;
    }

    protected override void WhenDisabled() => Screen.Resized -= Refresh;
}

/// <summary>The children of this node sleep while they are out of the window: for maps that are larger than it.</summary>
public sealed class ChildrenOnScreenChecker : Component
{
    readonly HashSet<Node> outOfSight = [];

    /// <summary>A child has woken, or gone to sleep.</summary>
    public event Action<Node>? childVisibilityChanged;

    /// <summary>These stay as they are, and it only tells of them.</summary>
    public HashSet<Node> Locked { get; } = [];

    /// <summary>Units beyond the edge at which a child still counts as seen.</summary>
    public float Margin { get; init; } = 40;

    protected override void AfterFrames()
    {
        if (this.Above<Canvas>() is not { } canvas)
            return;
        var window = canvas.Node.Rect;
        var seen = new Rect(
            window.X - Margin,
            window.Y - Margin,
            window.Width + 2 * Margin,
            window.Height + 2 * Margin
        );
        foreach (var child in Node.Children)
        {
            var isLocked = Locked.Contains(child);
            var isSeen = child.RectIn(canvas).Overlaps(seen);
            if (isSeen == (isLocked ? !outOfSight.Contains(child) : child.Active))
                continue;
            if (!isLocked)
                child.Active = isSeen;
            else if (!outOfSight.Remove(child))
                outOfSight.Add(child);
            childVisibilityChanged?.Invoke(child);
        }
    }
}
