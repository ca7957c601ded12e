using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tarnhook.Engine;

/// <summary>
/// Where a box lies in its parent: a place to begin with, then what differs. <c>Bottom(92).Wide(360).Up(30)</c>
/// is a strip at the bottom edge, 92 high, 360 wide in the middle, moved up by 30.
/// </summary>
public readonly record struct At
{
    Vector2 OffsetMin { get; init; }
    Vector2 OffsetMax { get; init; }
    Vector2? Turning { get; init; }
    StrongBox<At>? Other { get; init; }

    internal Vector2 AnchorMin { get; private init; }
    internal Vector2 AnchorMax { get; private init; }
    internal Vector2 Pivot => Turning ?? new Vector2(0.5f, 0.5f);
    internal Vector2 SizeDelta => OffsetMax - OffsetMin;
    internal Vector2 Position => OffsetMin + SizeDelta * Pivot;

    public static At Fill { get; } = new() { AnchorMax = Vector2.One };

    public static At Centre(float w, float h) => Spot(0.5f, 0.5f, w, h);

    public static At Top(float h) => Fill.Hold(1, 1, h);

    public static At Bottom(float h) => Fill.Hold(1, 0, h);

    public static At Left(float w) => Fill.Hold(0, 0, w);

    public static At Right(float w) => Fill.Hold(0, 1, w);

    /// <summary>A box of fixed size inside the parent, at a fraction of its width and height: (1, 0) is the lower right corner.</summary>
    public static At Spot(float fx, float fy, float w, float h) => Fill.Hold(0, fx, w).Hold(1, fy, h);

    /// <summary>Smaller by these distances; where the size is fixed, the box moves inwards instead.</summary>
    public At Inset(float left, float top, float right, float bottom)
    {
        Vector2 low = new(left, bottom),
            high = new(right, top);
        float lowX = FixedX ? left - right : left,
            lowY = FixedY ? bottom - top : bottom;
        return this with
        {
            OffsetMin = OffsetMin + new Vector2(lowX, lowY),
            OffsetMax = OffsetMax + new Vector2(FixedX ? lowX : -high.X, FixedY ? lowY : -high.Y),
        };
    }

    /// <summary>With this width, at the edge where it was, else in the middle.</summary>
    public At Wide(float w) => Hold(0, FixedX ? AnchorMin.X : 0.5f, w);

    /// <summary>With this height, at the edge where it was, else in the middle.</summary>
    public At High(float h) => Hold(1, FixedY ? AnchorMin.Y : 0.5f, h);

    public At Up(float d) => Move(new Vector2(0, d));

    public At Along(float d) => Move(new Vector2(d, 0));

    /// <summary>From one fraction of the parent's width to another.</summary>
    public At Between(float from, float to) =>
        this with
        {
            AnchorMin = AnchorMin with { X = from },
            AnchorMax = AnchorMax with { X = to },
        };

    /// <summary>Turns and grows around this point of the box, given as fractions; without it, around the centre.</summary>
    public At Turn(float fx, float fy) => this with { Turning = new Vector2(fx, fy) };

    /// <summary>With a place of its own in windows that are read from right to left, where others are mirrored.</summary>
    public At InRightToLeft(At other) => this with { Other = new(other) };

    /// <summary>The same place in a window that is read from right to left.</summary>
    internal At Mirrored =>
        Other?.Value
        ?? new()
        {
            AnchorMin = new(1 - AnchorMax.X, AnchorMin.Y),
            AnchorMax = new(1 - AnchorMin.X, AnchorMax.Y),
            OffsetMin = new(-OffsetMax.X, OffsetMin.Y),
            OffsetMax = new(-OffsetMin.X, OffsetMax.Y),
            Turning = Turning is { } turning ? new Vector2(1 - turning.X, turning.Y) : null,
        };

    bool FixedX => AnchorMin.X == AnchorMax.X;
    bool FixedY => AnchorMin.Y == AnchorMax.Y;

    At Move(Vector2 by) => this with { OffsetMin = OffsetMin + by, OffsetMax = OffsetMax + by };

    /// <summary>Fixes the size on one axis, held at the fraction <paramref name="f"/> of the parent and of itself.</summary>
    At Hold(int axis, float f, float size)
    {
        Vector2 min = OffsetMin,
            max = OffsetMax,
            anchorMin = AnchorMin,
            anchorMax = AnchorMax;
        float at = min[axis] + (max[axis] - min[axis]) * f;
        anchorMin[axis] = anchorMax[axis] = f;
        min[axis] = at - size * f;
        max[axis] = min[axis] + size;
        return this with { AnchorMin = anchorMin, AnchorMax = anchorMax, OffsetMin = min, OffsetMax = max };
    }
}
