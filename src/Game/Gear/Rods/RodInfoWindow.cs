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
    public required RodOnShow rod;
    public required LoadableImage critChanceIcon;
    public required Label critChanceValue;
    public required LoadableImage skillComboIcon;
    public required Label skillComboValue;
    public required LoadableImage dreamFishIcon;
    public required Label dreamFishValue;
    public required HintBubbleElement dreamFishHint;
    public required ViewContainer gearPanelViewContainer;
    public required ExtendedGearPerksPreviewElement perks;

    [Window(typeof(RodInfoWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<RodInfoMainView> Window = new(
        "gear/rod-info",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1100, 960), closesOutside: true, face: Ground.Wood);
            var sheet = popup.Panel(Fill.Inset(50, 366, 50, 50), Skin.Sheet);
            var (critIcon, crit, _) = Value(sheet, 0, "criticalStrikeChanceDescription", "criticalStrikeChance.about");
            var (comboIcon, combo, _) = Value(sheet, 1, "comboBonusDescription", "comboBonus.about");
            var (dreamIcon, dream, dreamHint) = Value(sheet, 2, "supercharge.chance", "");
            return new()
            {
                closeButton = popup.Close,
                rod = RodOnShow.Build(popup),
                critChanceIcon = critIcon,
                critChanceValue = crit,
                skillComboIcon = comboIcon,
                skillComboValue = combo,
                dreamFishIcon = dreamIcon,
                dreamFishValue = dream,
                dreamFishHint = dreamHint,
                perks = sheet.Put(ExtendedGearPerksPreviewElement.Strip, Spot(0, 0, 348, 108).Inset(30, 0, 0, 34)),
                gearPanelViewContainer = sheet.List(Right(580).Inset(0, 22, 24, 18), Flow.Down(2, new(0, 6, 0, 6))),
            };
        }
    )
    {
        Open = Examples.In(game => game.GearManager.OpenRodInfo(game.PlayerManager.Player.Backpack.Rods.First())),
    };

    static (LoadableImage Icon, Label Value, HintBubbleElement Hint) Value(
        PanelFace sheet,
        int number,
        string key,
        string aboutKey
    )
    {
        var place = sheet.Child(Spot(0, 1, 340, 84).Inset(34, 30 + 100 * number, 0, 0), "Value");
        place.Phrase(Top(34).Inset(76, 4, 0, 0), Skin.Text.Label.Sized(26).ToLeft.In(Skin.Pencil), key);
        return (
            place.Image(Left(60).High(60)),
            place.Text(Bottom(46).Inset(76, 0, 0, 0), Skin.Text.Value.Sized(38).ToLeft.In(Skin.OnPaper)),
            place.Button(Fill, Colour.White with { A = 0 }).Explains(aboutKey)
        );
    }

    protected override void OnModelChanged(RodInfoWindowModel? oldModel, RodInfoWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.Rod;
        this.rod.Show(rod);
        critChanceIcon.Setup(LiveContent.Settings.RodCriticalStrikeChanceIcon.ToDefaultEntry());
        critChanceValue.Text = Share(rod.CurrentLevel?.CriticalStrikeChance);
        skillComboIcon.Setup(LiveContent.Settings.RodComboBonusIcon.ToDefaultEntry());
        skillComboValue.Text = Share(rod.CurrentLevel?.ComboBonus);
        dreamFishIcon.Setup(LiveContent.Settings.DreamFishingChanceIcon.ToDefaultEntry());
        dreamFishValue.Node.Parent!.Active = LiveContent.RodSuperchargeSettings.Enabled;
        dreamFishValue.Text = rod.DreamFishText;
        dreamFishHint.TextId = rod.DreamFishHint;
        perks.Setup(new(newModel.Perks));
        gearPanelViewContainer.Setup(
            new RodPropertiesAdapter(StrengthElement.Row, RodPropertiesAdapter.GetProperties(rod, canUpgrade: false))
        );
    }

    static string Share(float? value) => "+" + Phrasel.Values.Share(value ?? 0);
}
