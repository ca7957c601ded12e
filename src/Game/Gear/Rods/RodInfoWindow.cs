/*
 * Shows one rod in a popup, to be read and not changed. The template builds the parts once: the
 * rod's picture and name at the top, and below them a sheet with its level values, the perks and a
 * list of its properties. Whenever a model comes in, OnModelChanged hands the rod or the perks to
 * each part, which overwrites what it showed before.
 */
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Perks">Of the licence that it is used with, where that is known.</param>
public sealed record RodInfoWindowModel(RodModel Rod, IReadOnlyList<BasePerkModel> Perks) : IModel;

/// <summary>All that a rod can do, for whoever sees one: his own, a rival's, or one that is to be won.</summary>
public sealed class RodInfoWindowState
    : BaseWindowState<RodInfoWindowState, RodInfoMainController, RodInfoMainView, RodInfoWindowModel, TarnhookContext>;

/// <inheritdoc cref="RodInfoWindowState"/>
public sealed class RodInfoMainController : BaseMainController<RodInfoMainView, RodInfoWindowModel, TarnhookContext>;

/// <inheritdoc cref="RodInfoWindowState"/>
public sealed class RodInfoMainView : TkMainView<RodInfoWindowModel>
{
    public required RodOnShow rod;
    public required RodValues values;
    public required ViewContainer gearPanelViewContainer;
    public required ExtendedGearPerksPreviewElement perks;

    [Window(typeof(RodInfoWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<RodInfoMainView> Window = new(
        "gear/rod-info",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1100, 960), closesOutside: true, face: Ground.Wood);
            // Begins 366 down, below the head that RodOnShow builds, and is 1000 wide and 544
            // high. RodValues takes 374 by 330 at the upper left, the perks lie under it, and the
            // list of 580 at the right starts at 396 or beyond, so a wider part on one side runs
            // into the other.
            var sheet = popup.Panel(Fill.Inset(50, 366, 50, 50), Skin.Sheet);
            return new()
            {
                closeButton = popup.Close,
                rod = RodOnShow.Build(popup),
                values = RodValues.Build(sheet),
                perks = sheet.Put(ExtendedGearPerksPreviewElement.Strip, Spot(0, 0, 348, 108).Inset(30, 0, 0, 34)),
                gearPanelViewContainer = sheet.List(Right(580).Inset(0, 22, 24, 18), Flow.Down(2, new(0, 6, 0, 6))),
            };
        }
    )
    {
        // The example needs a rod in the backpack, as First throws on none, and a gear model for
        // the lake; fewer than five perks will do.
        Open = Examples.Window<RodInfoWindowState, RodInfoWindowModel>(game =>
            new(
                game.PlayerManager.Player.Backpack.Rods.First(),
                [
                    .. game
                        .FisheryManager.GetFishery("lake")!
                        .ExtendedGearModel!.AvailablePerks.Take(5)
                        .Select(BasePerkModel.Random),
                ]
            )
        ),
    };

    protected override void OnModelChanged(RodInfoWindowModel? oldModel, RodInfoWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.Rod;
        this.rod.Show(rod);
        values.Show(rod);
        perks.Setup(new(newModel.Perks));
        // Upgrading is off whoever owns the rod, since the window is opened for those of others
        // too.
        gearPanelViewContainer.Setup(
            new RodPropertiesAdapter(StrengthElement.Row, RodPropertiesAdapter.GetProperties(rod, canUpgrade: false))
        );
    }
}
