using System.Numerics;

namespace Tarnhook.Engine;

// The box: two anchors in the parent's box and offsets from them.
public sealed partial class Node
{
    static readonly Vector2 Middle = new(0.5f, 0.5f);
    Vector2 anchorMin = Middle,
        anchorMax = Middle,
        pivot = Middle,
        anchored,
        sizeDelta,
        size;

    /// <summary>Set by <see cref="Place(Rect)"/>: the box does not follow the parent's.</summary>
    bool isFixed;

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            isFixed = false;
            SetBox(value, anchorMax, pivot, anchored, sizeDelta);
        }
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            isFixed = false;
            SetBox(anchorMin, value, pivot, anchored, sizeDelta);
        }
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => SetBox(anchorMin, anchorMax, value, anchored, sizeDelta);
    }

    /// <summary>Where the pivot lies, seen from its place between the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchored;
        set => SetBox(anchorMin, anchorMax, pivot, value, sizeDelta);
    }

    /// <summary>How much larger the box is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => SetBox(anchorMin, anchorMax, pivot, anchored, value);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchored - sizeDelta * pivot;
        set
        {
            var shift = value - OffsetMin;
            SetBox(anchorMin, anchorMax, pivot, anchored + shift * (Vector2.One - pivot), sizeDelta - shift);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchored + sizeDelta * (Vector2.One - pivot);
        set
        {
            var shift = value - OffsetMax;
            SetBox(anchorMin, anchorMax, pivot, anchored + shift * pivot, sizeDelta + shift);
        }
    }

    /// <summary>The box in the node's own space, whose origin is the pivot.</summary>
    public Rect Rect => new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);

    public Vector2 Size => size;

    /// <summary>Gives the box a size in units, growing around the pivot; null leaves a side as it is. The anchors stay.</summary>
    public void SetSize(float? width, float? height)
    {
        var wanted = new Vector2(width ?? size.X, height ?? size.Y);
        SetBox(anchorMin, anchorMax, pivot, anchored, sizeDelta + wanted - size);
    }

    /// <summary>What is painted stays as it is where windows are read from right to left, with all below.</summary>
    public bool KeepsSides { get; set; }

    /// <summary>Its places, its lines and its texts begin at the right.</summary>
    public bool IsMirrored
    {
        get
        {
            if (!Layouts.RightToLeft)
                return false;
            for (var node = this; node is not null; node = node.Parent)
                if (node.KeepsSides)
                    return false;
            return true;
        }
    }

    /// <summary>Anchors its sides at two shares of the parent's width, in the direction in which one reads.</summary>
    public void AnchorBetween(float from, float to)
    {
        if (IsMirrored)
            (from, to) = (1 - to, 1 - from);
        (AnchorMin, AnchorMax) = (AnchorMin with { X = from }, AnchorMax with { X = to });
    }

    /// <summary>How far it stands from its anchor in the direction in which one reads.</summary>
    public float Onward
    {
        get => IsMirrored ? -AnchoredPosition.X : AnchoredPosition.X;
        set => AnchoredPosition = AnchoredPosition with { X = IsMirrored ? -value : value };
    }

    /// <summary>Degrees by which it leans back from the direction in which one reads.</summary>
    public float Lean
    {
        get => IsMirrored ? -Euler.Z : Euler.Z;
        set => Euler = Euler with { Z = IsMirrored ? -value : value };
    }

    /// <summary>Room that it leaves where a line begins: at the left for most who read.</summary>
    public float RoomBefore
    {
        get => IsMirrored ? -OffsetMax.X : OffsetMin.X;
        set
        {
            if (IsMirrored)
                OffsetMax = OffsetMax with { X = -value };
            else
                OffsetMin = OffsetMin with { X = value };
        }
    }

    /// <summary>Room that it leaves where a line ends.</summary>
    public float RoomBehind
    {
        get => IsMirrored ? OffsetMin.X : -OffsetMax.X;
        set
        {
            if (IsMirrored)
                OffsetMin = OffsetMin with { X = value };
            else
                OffsetMax = OffsetMax with { X = -value };
        }
    }

    public void Place(At at) => Place(at, IsMirrored);

    /// <param name="isMirrored">Asked of the parent by whoever has none yet.</param>
    internal void Place(At at, bool isMirrored)
    {
        isFixed = false;
        if (isMirrored)
            at = at.Mirrored;
        SetBox(at.AnchorMin, at.AnchorMax, at.Pivot, at.Position, at.SizeDelta);
    }

    /// <summary>Puts the box at a place in the parent's space, where it stays until it is placed again.</summary>
    public void Place(Rect boxInParent)
    {
        isFixed = true;
        var middle = boxInParent.At(pivot.X, pivot.Y);
        anchorMin = anchorMax = Middle;
        sizeDelta = boxInParent.Size;
        anchored = middle - (Parent?.Rect.At(0.5f, 0.5f) ?? Vector2.Zero);
        Arrive(middle, boxInParent.Size);
    }

    /// <summary>The box in another node's space, as its upright surrounding.</summary>
    public Rect RectIn(INode other)
    {
        var box = Rect;
        if (!Matrix4x4.Invert(other.Node.ToWorldMatrix, out var back))
            return default;
        var m = ToWorldMatrix * back;
        return box.Through(m);
    }

    /// <summary>Bottom left, top left, top right, bottom right.</summary>
    public void WorldCorners(Span<Vector3> four)
    {
        var box = Rect;
        four[0] = ToWorld(new Vector3(box.X, box.Y, 0));
        four[1] = ToWorld(new Vector3(box.X, box.YMax, 0));
        four[2] = ToWorld(new Vector3(box.XMax, box.YMax, 0));
        four[3] = ToWorld(new Vector3(box.XMax, box.Y, 0));
    }

    internal void SetBox(Vector2 min, Vector2 max, Vector2 newPivot, Vector2 newAnchored, Vector2 newSizeDelta)
    {
        if (
            min == anchorMin
            && max == anchorMax
            && newPivot == pivot
            && newAnchored == anchored
            && newSizeDelta == sizeDelta
        )
            return;
        bool pivotMoved = newPivot != pivot;
        (anchorMin, anchorMax, pivot, anchored, sizeDelta) = (min, max, newPivot, newAnchored, newSizeDelta);
        ResolveBox(pivotMoved);
    }

    /// <summary>Works out size and position from the parent's box; a change of size travels down at once.</summary>
    void ResolveBox(bool force = false)
    {
        if (IsDestroyed)
            return;
        var (place, newSize) = BoxSolver.Solve(
            Parent?.Rect ?? default,
            anchorMin,
            anchorMax,
            pivot,
            anchored,
            sizeDelta
        );
        Arrive(place, newSize, force);
    }

    void Arrive(Vector2 place, Vector2 newSize, bool force = false)
    {
        MoveTo(place, force);
        if (newSize == size && !force)
            return;

        // First all sizes, then the hooks: these may read any box below.
        var resized = Scratch<Node>.Rent();
        bool own = newSize != size;
        size = newSize;
        if (own)
            resized.Add(this);
        foreach (var child in Below)
            child.Follow(resized);
        Layouts.Resized(resized);
        foreach (var n in resized)
            n.CallHere(Hooks.WhenResized);
        Scratch<Node>.Return(resized);
    }

    /// <summary>The parent's box has changed.</summary>
    void Follow(List<Node> resized)
    {
        var reference = Parent!.Rect;
        if (isFixed)
        {
            anchored = new Vector2(position.X, position.Y) - reference.At(0.5f, 0.5f);
            return;
        }
        var (place, newSize) = BoxSolver.Solve(reference, anchorMin, anchorMax, pivot, anchored, sizeDelta);
        MoveTo(place, false);
        if (newSize == size)
            return;
        size = newSize;
        resized.Add(this);
        foreach (var child in Below)
            child.Follow(resized);
    }

    void MoveTo(Vector2 place, bool force)
    {
        if (place.X == position.X && place.Y == position.Y && !force)
            return;
        position = new Vector3(place, position.Z);
        MoveWorld();
    }
}
