using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Children on a ring, like the numbers of a clock, which can be turned by hand. It begins at the right and goes clockwise.</summary>
public class ClockLayoutGroup : LayoutGroup, IDragPossible, IDragBegin, IDrag, IDragEnd
{
    const float Standstill = 0.001f;

    float velocity;
    float grabbedAt;
    float grabbedRotation;
    float previous;
    bool isDragging;

    /// <summary>In degrees.</summary>
    public float Rotation
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The children stand between these angles only.</summary>
    public (float Min, float Max)? RestrictAngles
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Of half the width and height.</summary>
    public float RadiusScale
    {
        get;
        set => Change(ref field, value);
    } = 1;
    public float RadiusDelta
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The point of a child that lies on the ring.</summary>
    public Vector2 ElementPivot
    {
        get;
        set => Change(ref field, value);
    } = new(.5f);
    public Vector2 ElementShift
    {
        get;
        set => Change(ref field, value);
    }
    public bool Interactable { get; set; } = true;

    /// <summary>It turns on when it is let go in motion.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The part of the speed that is left after a second.</summary>
    public float DecelerationRate { get; set; } = .1f;

    protected override void Measure(int axis) => Wants(axis, Node.Size[axis], Node.Size[axis], Node.Size[axis]);

    protected override void Place(int axis)
    {
        for (var i = 0; i < Cells.Count; i++)
            Cell(Cells[i], axis, PlaceOf(i)[axis], null);
    }

    protected override void AfterFrames()
    {
        var seconds = Clock.RealDelta;
        if (!Interactable || seconds <= 0)
            return;
        if (isDragging && Inertia)
        {
            // The short way round.
            var turned = MathF.IEEERemainder(Rotation - previous, 360);
            velocity += Math.Min(1, seconds * 10) * (turned / seconds - velocity);
            previous = Rotation;
        }
        else if (!isDragging && Inertia && MathF.Abs(velocity) > Standstill)
        {
            velocity *= MathF.Pow(DecelerationRate, seconds);
            Rotation += seconds * velocity;
        }
        else
            velocity = 0;
    }

    void IDragPossible.DragPossible(PointerEvent e) => velocity = 0;

    void IDragBegin.DragBegin(PointerEvent e)
    {
        isDragging = true;
        grabbedRotation = previous = Rotation;
        grabbedAt = AngleOf(e.PressedAt);
    }

    void IDrag.Drag(PointerEvent e)
    {
        if (Interactable)
            Rotation = grabbedRotation - (AngleOf(e.Screen) - grabbedAt);
    }

    void IDragEnd.DragEnd(PointerEvent e) => isDragging = false;

    protected override void WhenDisabled() => isDragging = false;

    /// <summary>The upper left corner of a child: x to the right, y down.</summary>
    Vector2 PlaceOf(int i)
    {
        var (start, step) = RestrictAngles is var (min, max)
            ? (min, (max - min) / Math.Max(1, Cells.Count - 1))
            : (0, 360f / Math.Max(1, Cells.Count));
        var (sin, cos) = MathF.SinCos((start + step * i + Rotation) * MathF.PI / 180);
        var half = Node.Size / 2;
        var size = Cells[i].Size;
        return half
            + (half * RadiusScale + new Vector2(RadiusDelta)) * new Vector2(cos, sin)
            + size * (ElementPivot - Vector2.One)
            + ElementShift;
    }

    float AngleOf(Vector2 screen)
    {
        var from = Node.FromScreen(screen) - Node.Rect.At(.5f, .5f);
        return MathF.Atan2(from.Y, Node.IsMirrored ? -from.X : from.X) * 180 / MathF.PI;
    }
}
