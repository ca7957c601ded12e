using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>A boat on its water. It rocks a little, and turns when it is dragged.</summary>
public sealed class BoatSceneView : BaseElement<BoatModel>
{
    /// <summary>Seen from the front, a painted boat would be a line.</summary>
    const float Narrowest = .16f;

    float shownYaw;

    public required LoadableImage water;
    public required ModelDisplay boat;
    public required Label nameText;
    public required UserRotationElement rotation;

    /// <summary>Somebody holds it, or has let go.</summary>
    public OrderedDelegate<bool> OnInteraction => rotation.OnInteraction;

    public static readonly Template<BoatSceneView> Scene = new(
        "boats/scene",
        ui =>
        {
            ui.Place(Centre(1034, 400));
            var frame = ui.Panel(Fill, Skin.Tile with { Radius = 24 });
            var water = frame.Image(Top(407).Inset(8, 8, 8, 0), "Water");
            var waves = frame.Child(Bottom(274).Wide(604).Up(66), "Waves");
            var boat = waves.Model(Fill);
            ui.Add(
                new Sequence(
                    Step.Turn(waves, new(0, 0, 1.4f), 1.9f, Curve.EaseInOut),
                    Step.Turn(waves, new(0, 0, -1.2f), 1.9f, Curve.EaseInOut)
                )
                {
                    Loops = -1,
                    Auto = true,
                }
            );
            return new()
            {
                water = water,
                boat = boat,
                nameText = frame.Text(Top(44).Inset(40, 16, 40, 0), Skin.Text.Value.Edged()),
                rotation = boat.Node.Add(new UserRotationElement { display = boat, autoAngleXRotation = 0 }),
            };
        }
    );

    protected override void WhenCreated()
    {
        base.WhenCreated();
        rotation.OnInteraction.Add(ComeToRest);
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (boat.Yaw == shownYaw)
            return;
        shownYaw = boat.Yaw;
        boat.Node.Scale = new(MathF.Max(Narrowest, MathF.Abs(MathF.Cos(float.DegreesToRadians(shownYaw)))), 1, 1);
    }

    /// <summary>Whoever lets it go sees it from the side again.</summary>
    void ComeToRest(bool isHeld)
    {
        if (!isHeld)
            Sequence.Run(boat.Node, boat.TurnTo(MathF.Round(boat.Yaw / 180) * 180, .5f));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.SkinId, ShowPaint);
        ModelObserver.Observe(Model.Name, name => nameText.Text = Label.Escape(name));
    }

    protected override void OnModelChanged(BoatModel? oldModel, BoatModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.Setup(LiveContent.GetFisheryPowerSettings(newModel.FisheryId)?.BoatHubScene?.ToDefaultEntry());
    }

    void ShowPaint(string skinId)
    {
        var paint = LiveContent.GetVanityItem(VanityItemType.BoatSkin, skinId)?.Graphic ?? Model.AssetLoadEntry;
        if (paint is not null)
            MainThread.Forget(boat.Show(paint.ToDefaultEntry()));
    }
}
