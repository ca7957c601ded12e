using System.Numerics;
using Tarnhook.Rendering;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>Takes a boat over the water, from one place to the next: she turns slowly, and comes to rest before she arrives.</summary>
public sealed class FreeSailing : Component
{
    /// <summary>Metres: of a boat, and around its first place.</summary>
    const float Length = 5.6f;
    public float radius = 4;

    /// <summary>The fastest that it sails, in metres a second; over so many metres it comes to rest.</summary>
    public float maxAcc = 2;
    public float maxTorque = .5f;

    /// <summary>Seconds between two looks of the others: nobody sees so far out whether it is more often.</summary>
    const float Pause = .12f;

    public required Boat boat;

    /// <summary>Where it goes next; by itself somewhere around.</summary>
    public required Func<Vector2> next;

    Vector2 target,
        forward;
    float since;

    /// <summary>Puts a boat on the water of the fishery that is shown.</summary>
    /// <param name="at">Metres to the right, and away from us.</param>
    public static FreeSailing Launch(FisheryScene scene, BoatModel model, Vector2 at, Func<Vector2>? next = null)
    {
        var place = scene.World.Child(Centre(Length, Length * Boat.Height / Boat.Width).Turn(.5f, .1f), "Boat");
        place.Position = new(at.X, 0, at.Y);
        var boat = Boat.Element.Make(place, made => made.Setup(model));
        boat.Node.Scale = new(Length / Boat.Width);
        var sailing = place.Add(new FreeSailing { boat = boat, next = next! });
        sailing.next ??= () =>
            at
            + sailing.radius
                * Vector2.Transform(
                    new(MathF.Sqrt(Dice.Common.Range(0f, 1)), 0),
                    Matrix3x2.CreateRotation(Dice.Common.Range(0f, MathF.Tau))
                );
        (sailing.target, sailing.forward) = (at, new(-1, 0));
        return sailing;
    }

    protected override void EachFrame()
    {
        if ((since += Clock.Delta) < Pause)
            return;
        float time = since;
        since = 0;
        Vector2 at = new(Node.Position.X, Node.Position.Z);
        if (Vector2.Distance(at, target) < 1)
            target = next();
        float haste = maxAcc > 0 ? Math.Clamp(Vector2.Distance(at, target) / maxAcc, 0, 1) : 0;
        if (target != at)
            forward = Turned(forward, Vector2.Normalize(target - at), float.Lerp(.2f, maxTorque, haste) * time);
        at += forward * haste * maxAcc * time;
        Node.Position = new(at.X, 0, at.Y);
        boat.Yaw = float.RadiansToDegrees(MathF.Atan2(forward.Y, -forward.X));
        // Her bow rises while she makes way.
        boat.Node.Euler = new(0, 0, -1.5f * haste * MathF.Sign(forward.X) * -1);
    }

    /// <summary>By no more than this angle.</summary>
    static Vector2 Turned(Vector2 from, Vector2 to, float most)
    {
        float angle = MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to));
        return Vector2.Transform(from, Matrix3x2.CreateRotation(Math.Clamp(angle, -most, most)));
    }
}
