using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>Ties an edge of a box to a place on another element, or on the parent where none is named.</summary>
/// <param name="relative">0 is the left or lower edge of that element, 1 the other.</param>
public readonly record struct Anchor(INode? target, float relative, float offset = 0);

/// <summary>Which side of a box follows when its aspect is kept.</summary>
public enum AnchorConstraint
{
    None = 0,
    AdjustHeight = 1,
    AdjustWidth = 2,

    /// <summary>Covers the room between the anchors.</summary>
    Fill = 3,

    /// <summary>Lies within it.</summary>
    Fit = 4,
}

/// <summary>
/// A box whose edges may follow elements that are neither above nor below it. It is worked out when it appears, when
/// the window has another size and when it is asked for; between these whoever moves it is not disturbed.
/// </summary>
public sealed class AnchoredWidget : Component
{
    bool isUpdating;
    (int, int) screen;

    public Anchor leftAnchor = new(null, 0);
    public Anchor rightAnchor = new(null, 1);
    public Anchor bottomAnchor = new(null, 0);
    public Anchor topAnchor = new(null, 1);

    public float? minWidth;
    public float? maxWidth;
    public float? minHeight;
    public float? maxHeight;

    public AnchorConstraint anchorConstraint;

    /// <summary>Width for each unit of height.</summary>
    public float fixedAspect = 1;

    /// <summary>Off for a box that follows elements as they move.</summary>
    public bool isStatic = true;

    /// <summary>Something moves the box by hand for a while.</summary>
    public bool suppressRevalidate;

    /// <summary>It grows around its pivot, and keeps the difference whatever it is tied to.</summary>
    public float Width
    {
        get => Node.Size.X;
        set => Grow(value - Width, Node.IsMirrored ? 1 - Node.Pivot.X : Node.Pivot.X, ref leftAnchor, ref rightAnchor);
    }

    /// <inheritdoc cref="Width"/>
    public float Height
    {
        get => Node.Size.Y;
        set => Grow(value - Height, Node.Pivot.Y, ref bottomAnchor, ref topAnchor);
    }

    /// <summary>Moves it away from what it is tied to.</summary>
    public void Translate(Vector2 by)
    {
        var onward = Node.IsMirrored ? -by.X : by.X;
        leftAnchor = leftAnchor with { offset = leftAnchor.offset + onward };
        rightAnchor = rightAnchor with { offset = rightAnchor.offset + onward };
        bottomAnchor = bottomAnchor with { offset = bottomAnchor.offset + by.Y };
        topAnchor = topAnchor with { offset = topAnchor.offset + by.Y };
        Revalidate();
    }

    /// <summary>Works out the box at once, after those that it is tied to.</summary>
    public void Revalidate()
    {
        // Two boxes that are tied to each other take each other as they are.
        if (isUpdating || suppressRevalidate || Node.Parent is not { } parent)
            return;
        isUpdating = true;
        screen = (Screen.Width, Screen.Height);
        try
        {
            parent.Get<AnchoredWidget>()?.Revalidate();
            Node.Place(Solve(parent));
        }
        finally
        {
            isUpdating = false;
        }
    }

    protected override void WhenEnabled() => Revalidate();

    protected override void AfterFrames()
    {
        if (!isStatic || screen != (Screen.Width, Screen.Height))
            Revalidate();
    }

    void Grow(float by, float pivot, ref Anchor first, ref Anchor last)
    {
        first = first with { offset = first.offset - by * pivot };
        last = last with { offset = last.offset + by * (1 - pivot) };
        Revalidate();
    }

    Rect Solve(Node parent)
    {
        var isMirrored = Node.IsMirrored;
        float left = Edge(isMirrored ? Mirrored(rightAnchor) : leftAnchor, parent, 0),
            right = Edge(isMirrored ? Mirrored(leftAnchor) : rightAnchor, parent, 0),
            bottom = Edge(bottomAnchor, parent, 1);
        var kept = BoxSolver.Keep(
            new(left, bottom, right - left, Edge(topAnchor, parent, 1) - bottom),
            Node.Pivot,
            fixedAspect,
            anchorConstraint switch
            {
                AnchorConstraint.AdjustHeight => Aspect.HeightFollows,
                AnchorConstraint.AdjustWidth => Aspect.WidthFollows,
                AnchorConstraint.Fill => Aspect.Cover,
                AnchorConstraint.Fit => Aspect.Contain,
                _ => Aspect.None,
            }
        );
        return BoxSolver.Limit(kept, minWidth, maxWidth, minHeight, maxHeight);
    }

    static Anchor Mirrored(Anchor anchor) => anchor with { relative = 1 - anchor.relative, offset = -anchor.offset };

    float Edge(Anchor anchor, Node parent, int axis)
    {
        // A box that keeps its aspect has the whole room between its anchors.
        if (anchorConstraint is AnchorConstraint.Fill or AnchorConstraint.Fit)
            anchor = anchor with { offset = 0 };
        var from = parent.Rect;
        if (anchor.target is { Node: { IsDestroyed: false } target })
        {
            target.Get<AnchoredWidget>()?.Revalidate();
            from = target.RectIn(parent);
        }
        return from.Min[axis] + from.Size[axis] * anchor.relative + anchor.offset;
    }
}
