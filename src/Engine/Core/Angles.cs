using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Degrees and rotations: x tilts down, y turns right, z turns anticlockwise; applied in the order z, x, y.</summary>
public static class Angles
{
    const float ToRadians = MathF.PI / 180;

    public static Quaternion Rotation(Vector3 euler)
    {
        // Of the framework's own way some parts are never precompiled, and the first throw of a rod would wait for them.
        var (sinX, cosX) = MathF.SinCos(euler.X * ToRadians / 2);
        var (sinY, cosY) = MathF.SinCos(euler.Y * ToRadians / 2);
        var (sinZ, cosZ) = MathF.SinCos(euler.Z * ToRadians / 2);
        return new Quaternion(
            cosY * sinX * cosZ + sinY * cosX * sinZ,
            sinY * cosX * cosZ - cosY * sinX * sinZ,
            cosY * cosX * sinZ - sinY * sinX * cosZ,
            cosY * cosX * cosZ + sinY * sinX * sinZ
        );
    }

    public static Vector3 Euler(Quaternion q)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, q);
        float sine = Math.Clamp(-forward.Y, -1, 1);
        float pitch = MathF.Asin(sine);
        float yaw,
            roll;
        if (MathF.Abs(sine) > 0.99999f)
        {
            // Straight up or down, turning and rolling are the same movement: all of it is given to y.
            var right = Vector3.Transform(Vector3.UnitX, q);
            yaw = MathF.Atan2(-right.Z, right.X);
            roll = 0;
        }
        else
        {
            yaw = MathF.Atan2(forward.X, forward.Z);
            float up = Vector3.Transform(Vector3.UnitY, q).Y;
            roll = MathF.Atan2(Vector3.Transform(Vector3.UnitX, q).Y, up);
        }
        return new Vector3(Degrees(pitch), Degrees(yaw), Degrees(roll));
    }

    /// <summary>The rotation whose forward direction is <paramref name="way"/>, upright.</summary>
    public static Quaternion Towards(Vector3 way)
    {
        if (way.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        way = Vector3.Normalize(way);
        return Rotation(new Vector3(MathF.Asin(Math.Clamp(-way.Y, -1, 1)), MathF.Atan2(way.X, way.Z), 0) / ToRadians);
    }

    // 0 to 360, as angles are compared in that form.
    static float Degrees(float radians)
    {
        float d = radians / ToRadians;
        return d < -0.0001f ? d + 360 : MathF.Max(d, 0);
    }
}
