using System.Numerics;
using Tarnhook.Rendering;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>
/// What the player has before him at a fishery: the bow of the boat, the rod in his hand, and the float on its line. At
/// rest the float lies out on the water; a fight moves all of it.
/// </summary>
public sealed class Tackle : Component
{
    /// <summary>Where the float lies while nobody fishes, in metres.</summary>
    public static readonly Vector3 RestingPlace = new(3.7f, .12f, 23);

    public required FisheryScene Scene { get; init; }
    public BoatView Boat { get; private set; } = null!;
    public RodView Rod { get; private set; } = null!;
    public FloatView Float { get; private set; } = null!;
    public RingsView Rings { get; private set; } = null!;
    public LineView Line { get; private set; } = null!;

    /// <summary>What the line leads to while it is not the float, in window pixels.</summary>
    public Func<Vector2?>? LineEnd { get; set; }

    /// <summary>Everything as it is while nobody fishes.</summary>
    public void Rest()
    {
        (Rod.Grip, Rod.Lean, Rod.Size, Rod.Bend) = (new(370, -540), -8, .64f, .06f);
        Float.Pulled = 0;
        Line.Slack = .35f;
        PlaceFloat(RestingPlace);
    }

    /// <summary>Rings go with the float.</summary>
    public void PlaceFloat(Vector3 place)
    {
        Float.Node.Position = place;
        Rings.Node.Position = place with { Y = 0, Z = place.Z + .1f };
    }

    protected override void WhenBuilt()
    {
        Boat = Scene.Held.Boat();
        Rod = Scene.Held.Child("Rod").Add(new RodView());
        Rings = Scene.World.Child(Centre(2.6f, .62f), "Rings").Add(new RingsView());
        Float = Scene.World.Child(Centre(.34f, .74f).Turn(.5f, .3f), "Float").Add(new FloatView());
        Line = Scene
            .Held.Child("Line")
            .Add(
                new LineView
                {
                    From = () => Rod.TipOnScreen,
                    To = () => LineEnd?.Invoke() ?? Float.Node.ToScreen(new Vector3(0, .4f, 0)),
                }
            );
        Rest();
    }
}
