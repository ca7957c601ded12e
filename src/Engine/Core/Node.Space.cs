/*
 * Holds a node's place, turn and scale relative to its parent and derives world values from them.
 * Setters change the local values and call MoveWorld, which voids the cached matrices from here
 * down; the next read of ToWorldMatrix rebuilds them through the parents. Position also keeps the
 * box's anchored offset in step, and KeepWorld and RestoreWorld carry a node's world placement
 * across a change of parent.
 */
using System.Numerics;

namespace Tarnhook.Engine;

// Position, rotation and scale, and the ways between spaces.
public sealed partial class Node
{
    Vector3 position,
        scale = Vector3.One,
        euler;
    Quaternion rotation = Quaternion.Identity;
    bool eulerKnown = true;
    Matrix4x4 toWorld;
    bool worldKnown;

    /// <summary>Where the pivot lies in the parent's space.</summary>
    public Vector3 Position
    {
        get => position;
        set
        {
            if (position == value)
                return;
            // Moving x from 10 to 25 adds 15 to the offset too; otherwise the next ResolveBox
            // would put the node back.
            anchored += new Vector2(value.X - position.X, value.Y - position.Y);
            position = value;
            MoveWorld();
        }
    }

    public Vector3 Scale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;
            scale = value;
            MoveWorld();
        }
    }

    public Vector3 Euler
    {
        get
        {
            if (!eulerKnown)
            {
                euler = Angles.Euler(rotation);
                eulerKnown = true;
            }
            return euler;
        }
        set
        {
            if (eulerKnown && euler == value)
                return;
            euler = value;
            eulerKnown = true;
            rotation = Angles.Rotation(value);
            MoveWorld();
        }
    }

    public Quaternion Rotation
    {
        get => rotation;
        set
        {
            if (rotation == value)
                return;
            rotation = value;
            // Angles are worked out again only when read. Set through Euler, -30 reads back as
            // -30; set as a rotation, it reads as 330.
            eulerKnown = false;
            MoveWorld();
        }
    }

    public Matrix4x4 ToWorldMatrix
    {
        get
        {
            if (!worldKnown)
            {
                // Vectors are rows here, so the local matrix comes first and the parent's after
                // it.
                toWorld = Parent is null ? LocalMatrix : LocalMatrix * Parent.ToWorldMatrix;
                worldKnown = true;
            }
            return toWorld;
        }
    }

    public Vector3 WorldPosition
    {
        get => ToWorldMatrix.Translation;
        set => Position = Parent?.FromWorld(value) ?? value;
    }

    public Quaternion WorldRotation
    {
        get => Parent is null ? rotation : Parent.WorldRotation * rotation;
        set => Rotation = Parent is null ? value : Quaternion.Inverse(Parent.WorldRotation) * value;
    }

    Matrix4x4 LocalMatrix
    {
        get
        {
            var m = rotation.IsIdentity ? Matrix4x4.Identity : Matrix4x4.CreateFromQuaternion(rotation);
            if (scale != Vector3.One)
                m = Matrix4x4.CreateScale(scale) * m;
            m.Translation = position;
            return m;
        }
    }

    public Vector3 ToWorld(Vector3 p) => Vector3.Transform(p, ToWorldMatrix);

    /// <summary>
    /// A scale of zero has no inverse, and the answer is then the origin.
    /// </summary>
    public Vector3 FromWorld(Vector3 p) =>
        Matrix4x4.Invert(ToWorldMatrix, out var back) ? Vector3.Transform(p, back) : Vector3.Zero;

    /// <summary>The window pixel, from the lower left corner, where a point of this node's space is seen.</summary>
    public Vector2 ToScreen(Vector3 p)
    {
        var pixel = View.Of(this).Project(ToWorld(p));
        return new Vector2(pixel.X, Screen.Height - pixel.Y);
    }

    /// <summary>The point of this node's plane behind a window pixel.</summary>
    public Vector2 FromScreen(Vector2 screen)
    {
        if (!Matrix3x2.Invert(View.Of(this).Paper(this), out var back))
            return default;
        var paper = Vector2.Transform(new Vector2(screen.X, Screen.Height - screen.Y), back);
        // Paper counts from the box's top left corner downwards: with X -50 and YMax 20, paper
        // (10, 5) becomes (-40, 15).
        return new Vector2(Rect.X + paper.X, Rect.YMax - paper.Y);
    }

    void MoveWorld()
    {
        // Reading a matrix fills those above it as well, so under an unknown one nothing is left
        // to void.
        if (!worldKnown)
            return;
        worldKnown = false;
        foreach (var child in Below)
            child.MoveWorld();
    }

    (Vector3 Position, Quaternion Rotation, Vector3 Scale, Vector2 Size) KeepWorld() =>
        (WorldPosition, WorldRotation, WorldScale, Size);

    void RestoreWorld((Vector3 Position, Quaternion Rotation, Vector3 Scale, Vector2 Size) kept)
    {
        // The box comes first because resolving it moves the node; the kept position then
        // overrides that. A kept scale of 3 under a parent's 2 becomes 1.5.
        ResolveBox(true);
        WorldPosition = kept.Position;
        WorldRotation = kept.Rotation;
        var above = Parent?.WorldScale ?? Vector3.One;
        Scale = new Vector3(Ratio(kept.Scale.X, above.X), Ratio(kept.Scale.Y, above.Y), Ratio(kept.Scale.Z, above.Z));
        SetSize(kept.Size.X, kept.Size.Y);
    }

    static float Ratio(float a, float b) => b == 0 ? 0 : a / b;

    /// <summary>
    /// Multiplied side by side without regard to rotation, so it is inexact under turned, unevenly
    /// scaled parents.
    /// </summary>
    internal Vector3 WorldScale => Parent is null ? scale : Parent.WorldScale * scale;
}
