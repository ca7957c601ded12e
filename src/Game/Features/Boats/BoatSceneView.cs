using Tarnhook.Content;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>A boat on its water. It rocks a little, and turns when it is dragged.</summary>
public sealed class BoatSceneView : BaseElement<BoatModel>
{
    public required LoadableImage water;
    public required Boat boat;
    public required TurningBoat turning;

    /// <summary>Somebody holds it, or has let go.</summary>
    public OrderedDelegate<bool> OnInteraction => turning.OnInteraction;

    public static readonly Template<BoatSceneView> Scene = new(
        "boats/scene",
        ui =>
        {
            ui.Place(Centre(1034, 400));
            var frame = ui.Panel(Fill, Skin.Tile with { Radius = 24 });
            var water = frame.Image(Top(407).Inset(8, 8, 8, 0), "Water");
            var boat = frame.RockingBoat(Bottom(290).Wide(640).Up(58));
            return new()
            {
                water = water,
                boat = boat.boat,
                turning = boat,
            };
        }
    );

    protected override void OnModelChanged(BoatModel? oldModel, BoatModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.Setup(LiveContent.GetFisheryPowerSettings(newModel.FisheryId)?.BoatHubScene?.ToDefaultEntry());
        boat.Setup(newModel);
    }
}

/// <summary>A boat that rocks on the waves. Whoever drags it looks around it, and lets it come to rest again.</summary>
public sealed class TurningBoat : Component, IPointerDown, IPointerUp, IDragBegin, IDrag
{
    const float DegreesForUnit = .35f;

    public required Boat boat;

    bool isHeld;

    public OrderedDelegate<bool> OnInteraction { get; } = new();

    void IPointerDown.PointerDown(PointerEvent e)
    {
        isHeld = true;
        OnInteraction.Invoke(true);
    }

    void IDragBegin.DragBegin(PointerEvent e) { }

    void IDrag.Drag(PointerEvent e) => boat.Yaw -= e.Delta.X * DegreesForUnit;

    void IPointerUp.PointerUp(PointerEvent e) => LetGo();

    /// <summary>Another window has come over her: nobody will hear when the finger is lifted.</summary>
    protected override void WhenDisabled() => LetGo();

    /// <summary>One sees her from the side again, whichever is nearer.</summary>
    void LetGo()
    {
        if (!isHeld)
            return;
        isHeld = false;
        OnInteraction.Invoke(false);
        Sequence.Run(boat, Step.Value(boat.Yaw, MathF.Round(boat.Yaw / 180) * 180, .5f, yaw => boat.Yaw = yaw));
    }
}

/// <summary>Leans to one side and the other with the waves, and no oftener than these are painted.</summary>
sealed class Rocking : Component
{
    const float Furthest = 1.3f;
    const float WaveTime = 3.8f;

    /// <summary>Degrees by which bow and stern move about a pixel: the processor paints no less.</summary>
    const float Seen = .15f;

    float shown;

    protected override void EachFrame()
    {
        var lean = .1f + Furthest * MathF.Sin(Clock.Now * MathF.Tau / WaveTime);
        if (!Swell.Moves || !Screen.HasCard && MathF.Abs(lean - shown) < Seen)
            return;
        shown = lean;
        Node.Euler = new(0, 0, lean);
    }
}

static class BoatBuilder
{
    extension(TkButton tile)
    {
        /// <summary>For the chosen one of several.</summary>
        public TarnhookStateSwitch GoldenEdge(PanelLook plain) =>
            tile
                .Node.Child(Fill, "Chosen")
                .Switch("on", "off")
                .Change(
                    tile.Get<TileFace>()!,
                    face => face.Look,
                    (face, look) => face.Look = look,
                    null,
                    plain,
                    ("on", plain with { Edge = 6, EdgeColour = Skin.Sun })
                );
    }

    extension(INode ui)
    {
        /// <param name="at">For her picture as it is; she grows from the middle.</param>
        public TurningBoat RockingBoat(At at, float scale = 1)
        {
            // It catches the pointer where she is.
            var place = ui.Child(at, "Boat");
            place.Scale = new(scale);
            place.Box(Fill, Colour.White with { A = 0 });
            var waves = place.Child(Fill, "Waves");
            var boat = waves.Put(Boat.Element, Fill);
            waves.Add(new Rocking());
            return place.Add(new TurningBoat { boat = boat });
        }
    }
}
