using System.Numerics;

namespace Tarnhook.Rendering;

/// <summary>A thing looks after the finger or the pressed mouse, as far as its neck allows, and ahead again afterwards.</summary>
public sealed class Cursor3D : Component
{
    /// <summary>Radians, from where this component's own node looks.</summary>
    const float MostTurn = 1;

    public required Node root;
    public required Eye mainCamera;

    protected override void EachFrame()
    {
        if (Pointer.Touches is [var first, ..])
            LookAt(first.Position);
        if (Pointer.Down)
            Log.Debug($"Pointer at {Pointer.Position}");
        if (Pointer.Up)
            root.Rotation = Quaternion.Identity;
    }

    void LookAt(Vector2 pointer)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Node.WorldRotation);
        var there = Vector3.Normalize(mainCamera.ToWorld(pointer, 2) - mainCamera.ToWorld(pointer, 1));
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(ahead, there), -1, 1));
        var axis = Vector3.Cross(ahead, there);
        // Straight ahead or straight behind there is none.
        if (axis.LengthSquared() < 1e-9f)
            axis = Vector3.Transform(Vector3.UnitY, Node.WorldRotation);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), Math.Min(angle, MostTurn));
        root.WorldRotation = Angles.Towards(Vector3.Transform(ahead, turn));
    }
}
