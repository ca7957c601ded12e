using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>How a world is laid on a surface of pixels, whose y runs down.</summary>
readonly struct View
{
    /// <summary>What is nearer to an eye than this is not seen.</summary>
    public const float Nearest = 0.01f;

    /// <summary>Turned by so little, a picture as wide as a window is slanting by a tenth of a pixel.</summary>
    const float Upright = 5e-5f;

    readonly float height;
    readonly bool perspective;
    readonly float focus;
    readonly Vector2 middle;
    readonly Matrix4x4 toEye;
    readonly float roll;

    /// <summary>The world's units are pixels.</summary>
    public View(float height)
    {
        this.height = height;
        focus = 1;
        toEye = Matrix4x4.Identity;
    }

    /// <summary>Any flat way from the world to the surface, whose y still runs up.</summary>
    public View(Matrix4x4 flat, float height)
        : this(height) => toEye = flat;

    public View(Eye eye, float width, float height)
    {
        this.height = height;
        var box = eye.Pixels(width, height);
        middle = box.At(0.5f, 0.5f);
        focus = eye.Focus(box.Height);
        perspective = eye.Height <= 0;
        var turn = eye.Node.WorldRotation;
        roll = Angles.Euler(turn).Z * MathF.PI / 180;
        toEye =
            Matrix4x4.CreateTranslation(-eye.Node.WorldPosition)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(turn));
    }

    public static View Of(INode seen)
    {
        for (var n = seen.NodeOrNone(); n is not null; n = n.Parent)
            if (n.Get<Canvas>() is { Eye: { IsDestroyed: false } eye })
                return eye.SeenInWindow();
        return new View(Screen.Height);
    }

    public float Depth(Vector3 world) => Vector3.Transform(world, toEye).Z;

    public Vector2 Project(Vector3 world)
    {
        var p = Vector3.Transform(world, toEye);
        float zoom = perspective ? focus / Math.Max(p.Z, Nearest) : focus;
        return new Vector2(middle.X + p.X * zoom, height - middle.Y - p.Y * zoom);
    }

    /// <summary>From the painting of a node's box, which begins in its upper left corner, to the surface. Empty for what cannot be seen.</summary>
    public Matrix3x2 Paper(Node node)
    {
        var box = node.Rect;
        var world = node.ToWorldMatrix;
        Matrix3x2 m;
        if (!perspective)
        {
            world *= toEye;
            m = new Matrix3x2(
                world.M11 * focus,
                -world.M12 * focus,
                -world.M21 * focus,
                world.M22 * focus,
                middle.X + world.M41 * focus,
                height - middle.Y - world.M42 * focus
            );
        }
        else
        {
            var p = Vector3.Transform(world.Translation, toEye);
            if (p.Z < Nearest)
                return default;
            float zoom = focus / p.Z;
            var scale = node.WorldScale * zoom;
            if (scale.X * scale.Y == 0)
                return default;
            // Upright pictures: only the turn within the picture is seen. Whatever lies the other way round turns it back,
            // and only the whole way to the world knows how often.
            var (sin, cos) = MathF.SinCos(MathF.Atan2(world.M12 / scale.X, world.M22 / scale.Y) - roll);
            // What only comes from reckoning would make its pictures slanting, and those take five times as long to paint.
            if (MathF.Abs(sin) < Upright)
                (sin, cos) = (0, MathF.Sign(cos));
            m = new Matrix3x2(
                scale.X * cos,
                -scale.X * sin,
                scale.Y * sin,
                scale.Y * cos,
                middle.X + p.X * zoom,
                height - middle.Y - p.Y * zoom
            );
        }
        // The upper left corner of the box, in the mirrored space of m.
        float left = box.X,
            top = -box.YMax;
        m.M31 += m.M11 * left + m.M21 * top;
        m.M32 += m.M12 * left + m.M22 * top;
        return m;
    }
}
