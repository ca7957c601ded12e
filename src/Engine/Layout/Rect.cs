using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>A box: its lower left corner and its size. y runs up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float XMax => X + Width;
    public float YMax => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Size => new(Width, Height);

    /// <summary>The point at a fraction of the width and height.</summary>
    public Vector2 At(float fx, float fy) => new(X + Width * fx, Y + Height * fy);

    public bool Contains(Vector2 p) => p.X >= X && p.X < XMax && p.Y >= Y && p.Y < YMax;

    public bool Overlaps(Rect r) => r.X < XMax && r.XMax > X && r.Y < YMax && r.YMax > Y;

    /// <summary>What lies in both; without size when they do not meet.</summary>
    internal Rect Common(Rect r)
    {
        float left = Math.Max(X, r.X),
            low = Math.Max(Y, r.Y);
        return Between(left, low, Math.Max(left, Math.Min(XMax, r.XMax)), Math.Max(low, Math.Min(YMax, r.YMax)));
    }

    internal static Rect Between(float left, float bottom, float right, float top) =>
        new(left, bottom, right - left, top - bottom);

    /// <summary>The upright surrounding of this box seen through a matrix.</summary>
    internal Rect Through(in Matrix4x4 m) => Through(new Matrix3x2(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42));

    internal Rect Through(in Matrix3x2 m)
    {
        if (m.M12 == 0 && m.M21 == 0 && m.M11 >= 0 && m.M22 >= 0)
            return new Rect(X * m.M11 + m.M31, Y * m.M22 + m.M32, Width * m.M11, Height * m.M22);
        Vector2 a = Vector2.Transform(Min, m),
            b = Vector2.Transform(new Vector2(XMax, Y), m),
            c = Vector2.Transform(new Vector2(X, YMax), m),
            d = Vector2.Transform(new Vector2(XMax, YMax), m);
        Vector2 min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)),
            max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return Between(min.X, min.Y, max.X, max.Y);
    }
}

/// <summary>Distances from the four edges of a box, inwards.</summary>
public readonly record struct Insets(float Left, float Top, float Right, float Bottom);
