using Tarnhook.Content;
using Tarnhook.Localization;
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
    public required RodCardElement rodCard;
    public required LoadableImage critChanceIcon;
    public required Label critChanceValue;
    public required LoadableImage skillComboIcon;
    public required Label skillComboValue;
    public required ViewContainer gearPanelViewContainer;
    public required ExtendedGearPerksPreviewElement perks;

    [Window(typeof(RodInfoWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<RodInfoMainView> Window = new(
        "gear/rod-info",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1200, 800), "gear.rodInfo");
            var (critIcon, crit) = Value(popup, 120, "criticalStrikeChanceDescription");
            var (comboIcon, combo) = Value(popup, 30, "comboBonusDescription");
            return new()
            {
                closeButton = popup.Close,
                rodCard = popup.Put(RodCards.Normal, Spot(0, 1, 260, 310).Inset(84, 110, 0, 0)),
                critChanceIcon = critIcon,
                critChanceValue = crit,
                skillComboIcon = comboIcon,
                skillComboValue = combo,
                perks = popup.Put(ExtendedGearPerksPreviewElement.Strip, Spot(0, 1, 348, 108).Inset(40, 448, 0, 0)),
                gearPanelViewContainer = popup.List(Fill.Inset(430, 104, 40, 30), Flow.Down(10, new(0, 6, 0, 6))),
            };
        }
    )
    {
        Open = Examples.In(game => game.GearManager.OpenRodInfo(game.PlayerManager.Player.Backpack.Rods.First())),
    };

    static (LoadableImage Icon, Label Value) Value(PopupPanel popup, float up, string key)
    {
        var well = popup.Panel(Spot(0, 0, 348, 80).Inset(40, 0, 0, up), Skin.Well);
        well.Phrase(Top(30).Inset(84, 10, 10, 0), Skin.Text.Label.Sized(24).ToLeft, key);
        return (
            well.Image(Left(52).High(52).Along(16)),
            well.Text(Bottom(40).Inset(84, 0, 10, 0).Up(6), Skin.Text.Value.Sized(34).ToLeft)
        );
    }

    protected override void OnModelChanged(RodInfoWindowModel? oldModel, RodInfoWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.Rod;
        rodCard.Setup(rod);
        critChanceIcon.Setup(LiveContent.Settings.RodCriticalStrikeChanceIcon.ToDefaultEntry());
        critChanceValue.Text = Share(rod.CurrentLevel?.CriticalStrikeChance);
        skillComboIcon.Setup(LiveContent.Settings.RodComboBonusIcon.ToDefaultEntry());
        skillComboValue.Text = Share(rod.CurrentLevel?.ComboBonus);
        perks.Setup(new(newModel.Perks));
        gearPanelViewContainer.Setup(
            new RodPropertiesAdapter(RodProperties.PlainRow, RodPropertiesAdapter.GetProperties(rod, canUpgrade: false))
        );
    }

    static string Share(float? value) => "+" + Phrasel.Values.Share(value ?? 0);
}
