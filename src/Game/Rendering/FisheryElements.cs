using System.Numerics;
using System.Text.Json;

namespace Tarnhook.Rendering;

/// <summary>
/// The ground of a water on which fish are fought, and how one looks at it. Its edges are straight on the screen: x from
/// −1 to 1 across, y from 1 far out to −1 at the boat.
/// </summary>
public sealed record FisheryElements
{
    const float Focus = 1660;

    /// <summary>No land is near.</summary>
    public bool IsOpenSea { get; init; }

    /// <summary>Distances of its far and its near edge below the waterline, in units of the painted view.</summary>
    public float Far { get; init; } = 118;
    public float Near { get; init; } = 345;

    /// <summary>Half its width there.</summary>
    public float FarReach { get; init; } = 400;
    public float NearReach { get; init; } = 500;

    /// <summary>The rod and the reel stand on the right, so the ground lies a little to the left.</summary>
    public float CenterX { get; init; } = -170;

    /// <summary>Where a fish comes from.</summary>
    public Vector2 InitPosition { get; init; } = new(0, .9f);

    /// <summary>How far one looks after a fish at a side, of all that one could.</summary>
    public float CameraRotationAngelReduction { get; init; } = .4f;
    public float CameraMaxYRotation { get; init; } = .75f;
    public float CameraMinYRotation { get; init; } = -.75f;

    /// <summary>
    /// As "ground" in the water's light.json says: where no shore is in the way there is more room, between cliffs less.
    /// </summary>
    /// <param name="bundle">That of the water's pictures.</param>
    public static FisheryElements Of(string bundle)
    {
        var usual = new FisheryElements();
        if (AssetFiles.FileOf($"{bundle}/light") is null || AssetFiles.Load<string>($"{bundle}/light") is not { } json)
            return usual;
        using var all = JsonDocument.Parse(json);
        if (!all.RootElement.TryGetProperty("ground", out var ground))
            return usual;
        return usual with
        {
            IsOpenSea = ground.TryGetProperty("openSea", out var isOpen) && isOpen.GetBoolean(),
            Far = Number("far", usual.Far),
            Near = Number("near", usual.Near),
            FarReach = Number("farReach", usual.FarReach),
            NearReach = Number("nearReach", usual.NearReach),
            CenterX = Number("centerX", usual.CenterX),
        };

        float Number(string name, float otherwise) =>
            ground.TryGetProperty(name, out var value) ? value.GetSingle() : otherwise;
    }

    /// <summary>
    /// The same in a window that is narrower than the painted view: no fish leaves it. There is room for the ring around one.
    /// </summary>
    /// <param name="width">How much of the view is seen.</param>
    public FisheryElements Within(float width)
    {
        const float Ring = 90;
        float room = width / 2 - Ring;
        var (left, right) = (Math.Max(CenterX - NearReach, -room), Math.Min(CenterX + NearReach, room));
        float share = (right - left) / (2 * NearReach);
        return share >= 1
            ? this
            : this with
            {
                CenterX = (left + right) / 2,
                FarReach = FarReach * share,
                NearReach = NearReach * share,
            };
    }

    /// <summary>In metres: x to the right, y up from the water, z away.</summary>
    public Vector3 PointFromFishToWorld(Vector2 place)
    {
        var near = (1 - Math.Clamp(place.Y, -1.3f, 1)) / 2;
        var distance = Focus * FisheryScene.EyeHeight / float.Lerp(Far, Near, near);
        return new((CenterX + place.X * float.Lerp(FarReach, NearReach, near)) * distance / Focus, 0, distance);
    }

    /// <summary>In units of the painted view, from its middle, while one looks straight ahead at the whole of it.</summary>
    public Vector2 PointFromFishToView(Vector2 place)
    {
        var near = (1 - Math.Clamp(place.Y, -1.3f, 1)) / 2;
        return new(
            CenterX + place.X * float.Lerp(FarReach, NearReach, near),
            FisheryScene.Height / 2f - FisheryScene.Horizon - float.Lerp(Far, Near, near)
        );
    }

    public Vector2 PointFromWorldToFish(Vector3 place)
    {
        var near = (Focus * FisheryScene.EyeHeight / place.Z - Far) / (Near - Far);
        return new((place.X * Focus / place.Z - CenterX) / float.Lerp(FarReach, NearReach, near), 1 - 2 * near);
    }

    /// <summary>Where one looks while a fish is there, as <see cref="FisheryScene.Look"/> takes it.</summary>
    public float LookAfter(float fish) =>
        Math.Clamp(fish * CameraRotationAngelReduction - .1f, CameraMinYRotation, CameraMaxYRotation);
}
