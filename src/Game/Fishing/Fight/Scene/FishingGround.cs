using System.Numerics;
using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Where the places of a fight lie on the painted water. Its edges are straight on the screen: x from -1 to 1 across,
/// y from 1 far out to -1 at the boat.
/// </summary>
static class FishingGround
{
    /// <summary>Distances below the waterline, in units of the painted view.</summary>
    const float Far = 118;
    const float Near = 345;

    /// <summary>Half its width there.</summary>
    const float FarReach = 400;
    const float NearReach = 500;

    /// <summary>The rod and the reel stand on the right, so the ground lies a little to the left.</summary>
    const float Middle = -170;
    const float Focus = 1660;

    /// <summary>In metres: x to the right, y up from the water, z away.</summary>
    public static Vector3 ToWater(Vector2 ground)
    {
        var near = (1 - Math.Clamp(ground.Y, -1.3f, 1)) / 2;
        var distance = Focus * FisheryScene.EyeHeight / float.Lerp(Far, Near, near);
        return new((Middle + ground.X * float.Lerp(FarReach, NearReach, near)) * distance / Focus, 0, distance);
    }
}
