using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The rod in the player's hand. It opens the gear window.</summary>
[MainScreenElement(ElementType.EquipmentButton)]
sealed class EquipmentButtonFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        EquipmentButtonView,
        EquipmentButtonViewModel,
        EquipmentButtonController,
        MainScreenContext
    >
{
    protected override Template<EquipmentButtonView> Template => EquipmentButtonLayout.Element;
}

public sealed class EquipmentButtonViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>Rods that nobody has looked at yet.</summary>
    public AmountNotificationCounter NotificationsAmount { get; } = new();
    public RodModel? SelectedRod { get; set; }
    public bool IsGearLocked { get; set; }
}

public sealed class EquipmentButtonView : BaseDynamicWindowElementView<EquipmentButtonViewModel>
{
    public required TkButton equipmentButton;
    public required NotificationElement notificationElement;
    public required LoadableImage rodIcon;
    public required Label rodName;

    [States("on", "off")]
    public required TarnhookStateSwitch isGearLockedStateSwitch;

    protected override LockFeatureType LockFeatureType => LockFeatureType.GEAR;
    protected override IInteractable InteractableToLock => equipmentButton;

    public override void OnModelUpdated()
    {
        notificationElement.Setup(Model.NotificationsAmount);
        isGearLockedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsGearLocked));
        if (Model.SelectedRod is not { } rod)
            return;
        rodIcon.Setup(rod.CurrentLevel?.SmallIcon.ToDefaultEntry());
        rodName.Text = Texts.Get(rod.ContentItem.TranslationId);
    }
}

public sealed class EquipmentButtonController
    : BaseDynamicWindowElementController<
        EquipmentButtonView,
        MainScreenModel,
        EquipmentButtonViewModel,
        MainScreenContext
    >
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.equipmentButton.OnClick, OpenEquipmentWindow);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        ViewModel.IsGearLocked = LockFeature.GetLockModel(LockFeatureType.GEAR).Locked;
        ViewModel.NotificationsAmount.Set(GetNotifications());
        ViewModel.SelectedRod = Context.PlayerManager.Player.Equipment.EquippedRod;
        ViewModel.NotifyChanged();
    }

    IEnumerable<RodModel> GetNotifications()
    {
        var backpack = Context.PlayerManager.Player.Backpack;
        return ViewModel.IsGearLocked
            ? []
            : backpack
                .ExtendedGears.Where(gear => gear.RodsFullyUnlocked)
                .SelectMany(gear => backpack.GetRodsForExtendedGearId(gear.Id));
    }

    void OpenEquipmentWindow()
    {
        Context.ChangeState<GearWindowState, GearStateModel>(
            new()
            {
                InitialFishery = Context.FisheryManager.CurrentFisheryModel,
                InitialRod = Context.PlayerManager.Player.Equipment.EquippedRod,
            }
        );
        Context.ConnectionManager.SendData(new NotifyGearClicked { gearType = NotifyGearClicked.GearType.GEAR });
    }
}

static class EquipmentButtonLayout
{
    public static readonly Template<EquipmentButtonView> Element = new(
        "main-screen/equipment",
        ui =>
        {
            ui.Place(Centre(214, 214));
            var tile = ui.Tile(Fill, Skin.Tile);
            var rod = tile.Image(Fill.Inset(10, 10, 10, 44));
            var name = tile.Text(Bottom(40).Inset(12, 0, 12, 0).Up(8), Skin.Text.Value.Sized(30));
            var locked = tile.Icon(Centre(96, 96).Up(18), "lock");
            return new()
            {
                equipmentButton = tile,
                rodIcon = rod,
                rodName = name,
                notificationElement = tile.Notification(Spot(1, 1, 34, 34).Up(10).Along(10)),
                isGearLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(rod, "off"),
            };
        }
    );
}
