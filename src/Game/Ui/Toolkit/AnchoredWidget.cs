using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>Ties an edge of a box to a place on another element, or on the parent where none is named.</summary>
/// <param name="relative">0 is the left or lower edge of that element, 1 the other.</param>
public readonly record struct Anchor(INode? target, float relative, float offset = 0);

public enum AnchorType
{
    Left = 0,
    Right = 1,
    Top = 2,
    Bottom = 3,
}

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

    /// <summary>Edges that are tied to something else where the language runs to the left; all others are mirrored there.</summary>
    public readonly Dictionary<AnchorType, Anchor> persianAnchors = [];

    /// <summary>Other limits for such languages.</summary>
    public float? persianMinWidth;
    public float? persianMaxWidth;
    public float? persianMinHeight;
    public float? persianMaxHeight;

    public AnchorConstraint anchorConstraint;

    /// <summary>Width for each unit of height.</summary>
    public float fixedAspect = 1;

    /// <summary>Off for a box that follows elements as they move.</summary>
    public bool isStatic = true;

    /// <summary>Something moves the box by hand for a while.</summary>
    public bool suppressRevalidate;

    /// <summary>What an edge is tied to in the language of the player.</summary>
    public Anchor this[AnchorType edge]
    {
        get => Node.IsMirrored && persianAnchors.TryGetValue(edge, out var own) ? own : Mirrored(edge, Plain(edge));
        set
        {
            if (Node.IsMirrored && persianAnchors.ContainsKey(edge))
                persianAnchors[edge] = value;
            else
                Plain(edge) = Mirrored(edge, value);
        }
    }

    /// <summary>It grows around its pivot, and keeps the difference whatever it is tied to.</summary>
    public float Width
    {
        get => Node.Size.X;
        set => Grow(value - Width, Node.Pivot.X, AnchorType.Left, AnchorType.Right);
    }

    /// <inheritdoc cref="Width"/>
    public float Height
    {
        get => Node.Size.Y;
        set => Grow(value - Height, Node.Pivot.Y, AnchorType.Bottom, AnchorType.Top);
    }

    /// <summary>Moves it away from what it is tied to.</summary>
    public void Translate(Vector2 by)
    {
        Shift(AnchorType.Left, by.X);
        Shift(AnchorType.Right, by.X);
        Shift(AnchorType.Bottom, by.Y);
        Shift(AnchorType.Top, by.Y);
        Revalidate();
    }

    /// <summary>Ties an edge to the nearest edge of another element, or to its middle, and leaves it where it is.</summary>
    /// <param name="target">None for the parent.</param>
    public void SetTarget(AnchorType edge, INode? target) => Tie(edge, target, Node.RectIn(Node.Parent!));

    /// <summary>Ties all edges to another parent, and leaves them where they are.</summary>
    public void SetParent(INode parent)
    {
        var box = Node.RectIn(parent);
        Node.SetParent(parent);
        foreach (var edge in Enum.GetValues<AnchorType>())
            Tie(edge, null, box);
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

    void Grow(float by, float pivot, AnchorType first, AnchorType last)
    {
        Shift(first, -by * pivot);
        Shift(last, by * (1 - pivot));
        Revalidate();
    }

    void Shift(AnchorType edge, float by) => this[edge] = this[edge] with { offset = this[edge].offset + by };

    void Tie(AnchorType edge, INode? target, Rect box)
    {
        var parent = Node.Parent!;
        var room = target is null ? parent.Rect : target.Node.RectIn(parent);
        var (axis, place) = edge switch
        {
            AnchorType.Left => (0, box.X),
            AnchorType.Right => (0, box.XMax),
            AnchorType.Bottom => (1, box.Y),
            _ => (1, box.YMax),
        };
        var (relative, offset) = BoxSolver.Nearest(place, room.Min[axis], room.Size[axis]);
        this[edge] = new(target, relative, offset);
    }

    /// <summary>The one that is on this side of the screen.</summary>
    ref Anchor Plain(AnchorType edge)
    {
        switch (edge)
        {
            case AnchorType.Bottom:
                return ref bottomAnchor;
            case AnchorType.Top:
                return ref topAnchor;
            default:
                return ref edge == AnchorType.Left != Node.IsMirrored ? ref leftAnchor : ref rightAnchor;
        }
    }

    /// <summary>There and back again.</summary>
    Anchor Mirrored(AnchorType edge, Anchor anchor) =>
        Node.IsMirrored && edge is AnchorType.Left or AnchorType.Right
            ? anchor with
            {
                relative = 1 - anchor.relative,
                offset = -anchor.offset,
            }
            : anchor;

    Rect Solve(Node parent)
    {
        float left = Edge(this[AnchorType.Left], parent, 0),
            right = Edge(this[AnchorType.Right], parent, 0),
            bottom = Edge(this[AnchorType.Bottom], parent, 1),
            top = Edge(this[AnchorType.Top], parent, 1);
        var kept = BoxSolver.Keep(
            new(left, bottom, right - left, top - bottom),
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
        return Node.IsMirrored
            ? BoxSolver.Limit(
                kept,
                persianMinWidth ?? minWidth,
                persianMaxWidth ?? maxWidth,
                persianMinHeight ?? minHeight,
                persianMaxHeight ?? maxHeight
            )
            : BoxSolver.Limit(kept, minWidth, maxWidth, minHeight, maxHeight);
    }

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
