using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>One edge of a box: minimum of the reference + fraction × size of the reference + offset.</summary>
public readonly record struct BoxEdge(float Fraction, float Offset);

/// <summary>How a box keeps a relation of width to height.</summary>
public enum Aspect
{
    None,
    HeightFollows,
    WidthFollows,
    Cover,
    Contain,
}

/// <summary>The arithmetic of boxes: every box of the engine and of the toolkit is worked out here.</summary>
public static class BoxSolver
{
    public static Rect Solve(Rect reference, BoxEdge left, BoxEdge bottom, BoxEdge right, BoxEdge top) =>
        Rect.Between(
            reference.X + reference.Width * left.Fraction + left.Offset,
            reference.Y + reference.Height * bottom.Fraction + bottom.Offset,
            reference.X + reference.Width * right.Fraction + right.Offset,
            reference.Y + reference.Height * top.Fraction + top.Offset
        );

    /// <summary>The same for a box given by its pivot and size; a box of fixed size gets exactly that size.</summary>
    internal static (Vector2 Pivot, Vector2 Size) Solve(
        Rect reference,
        Vector2 anchorMin,
        Vector2 anchorMax,
        Vector2 pivot,
        Vector2 anchored,
        Vector2 sizeDelta
    )
    {
        var between = anchorMin + (anchorMax - anchorMin) * pivot;
        return (
            reference.Min + reference.Size * between + anchored,
            reference.Size * (anchorMax - anchorMin) + sizeDelta
        );
    }

    /// <summary>Gives the box a width of <paramref name="aspect"/> × its height; the pivot stays where it is.</summary>
    public static Rect Keep(Rect box, Vector2 pivot, float aspect, Aspect mode)
    {
        if (mode == Aspect.None || aspect <= 0)
            return box;
        bool tall = aspect <= box.Width / box.Height;
        bool heightFollows = mode switch
        {
            Aspect.HeightFollows => true,
            Aspect.WidthFollows => false,
            Aspect.Cover => tall,
            _ => !tall,
        };
        if (heightFollows)
        {
            float height = box.Width / aspect;
            return box with { Y = box.Y + (box.Height - height) * pivot.Y, Height = height };
        }
        float width = box.Height * aspect;
        return box with { X = box.X + (box.Width - width) * pivot.X, Width = width };
    }

    /// <summary>Holds the size within limits; the lower left corner stays, and a minimum beats a maximum.</summary>
    public static Rect Limit(Rect box, float? minW, float? maxW, float? minH, float? maxH) =>
        box with
        {
            Width = Limit(box.Width, minW, maxW),
            Height = Limit(box.Height, minH, maxH),
        };

    /// <summary>Ties an edge to the nearest of start, middle and end of a reference, without moving it.</summary>
    public static BoxEdge Nearest(float edge, float refMin, float refSize)
    {
        float d = edge - refMin;
        float fraction =
            d > 0.75f * refSize ? 1
            : d > 0.25f * refSize ? 0.5f
            : 0;
        return new BoxEdge(fraction, d - fraction * refSize);
    }

    static float Limit(float size, float? min, float? max) =>
        size < min ? min.Value
        : size > max ? max.Value
        : size;
}
