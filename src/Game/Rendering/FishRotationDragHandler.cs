using System.Numerics;

namespace Tarnhook.Rendering;

public enum RotationAxis
{
    X = 0,
    Y = 1,
    Z = 2,
}

/// <summary>A place on which a drag turns something else: the fish that has been caught.</summary>
public sealed class FishRotationDragHandler : Component, IDragBegin, IDrag
{
    Action<Vector2>? turn;

    /// <summary>Degrees for each unit of the drag.</summary>
    public float rotationSpeed { get; init; } = .35f;
    public RotationAxis rotationAxis { get; init; } = RotationAxis.X;
    public bool isInteractable { get; set; } = true;

    /// <summary>A painted thing shows its other side, whatever the axis; only the third one tilts it.</summary>
    public void Setup(ModelDisplay target) =>
        turn = moved =>
        {
            if (rotationAxis == RotationAxis.Z)
                Tilt(target.Node, moved);
            else
                target.Yaw -= rotationSpeed * (rotationAxis == RotationAxis.X ? moved.X : moved.Y);
        };

    /// <summary>Anything else turns about itself.</summary>
    public void Setup(Node target) => turn = moved => Tilt(target, moved);

    /// <summary>For the fish that hangs in the scene of a fight.</summary>
    public void Setup(Action<float> turnBy) => turn = moved => turnBy(-rotationSpeed * moved.X);

    public void DragBegin(PointerEvent e) { }

    public void Drag(PointerEvent e)
    {
        if (isInteractable)
            turn?.Invoke(e.Delta);
    }

    void Tilt(Node target, Vector2 moved) =>
        target.Euler = target.Euler with { Z = target.Euler.Z - rotationSpeed * moved.X };
}
