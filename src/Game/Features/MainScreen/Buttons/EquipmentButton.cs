using Tarnhook.Content;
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
    /// <summary>Free places for perks, and rods that nobody has looked at.</summary>
    public AmountNotificationCounter NotificationsAmount { get; } = new();
    public RodModel? SelectedRod { get; set; }
    public bool IsGearLocked { get; set; }

    /// <summary>Raised when practice has made the gear of this water better since the player was last here.</summary>
    public UpdatableModelSignal Improved { get; } = new();
}

public sealed class EquipmentButtonView : BaseDynamicWindowElementView<EquipmentButtonViewModel>
{
    public required TkButton equipmentButton;
    public required NotificationElement notificationElement;
    public required LoadableImage rodIcon;
    public required LoadableImage lockedGear;

    /// <summary>Behind the rod, where the design has a colour for it.</summary>
    public required PanelFace ground;
    public required Label rodName;

    static readonly ILoadEntry padlock = LoadEntry.CreateFromResource("icons/lock");

    /// <summary>How long it stays charged.</summary>
    public required TimerTextCanvas chargeTime;
    public required Node charge;

    /// <summary>Plays when the gear has become better.</summary>
    public required Sequence betterScoreAnimator;

    [States("on", "off")]
    public required TarnhookStateSwitch isGearLockedStateSwitch;

    /// <summary>The button leads to several features: it is open as soon as the first of them is.</summary>
    protected override LockFeatureType LockFeatureType =>
        ((LockFeatureType[])[LockFeatureType.SKILL_TREE_LOCK, LockFeatureType.GEAR, LockFeatureType.LICENCE_LOCK])
            .Where(type => LockFeature.GetLockModel(type).Type == type)
            .OrderBy(type => LockFeature.GetLockModel(type).UnlockValue)
            .FirstOrDefault();
    protected override IInteractable InteractableToLock => equipmentButton;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Improved, () => betterScoreAnimator.Play());
    }

    public override void OnModelUpdated()
    {
        notificationElement.Setup(Model.NotificationsAmount);
        ShowGround();
        lockedGear.Setup(
            LiveContent.GearManagerSettings.MainscreenGearLockedIcon is { IsValid: true } own
                ? own.ToDefaultEntry()
                : padlock
        );
        isGearLockedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsGearLocked));
        if (Model.SelectedRod is not { } rod)
            return;
        rodIcon.Setup(rod.Icon?.ToDefaultEntry());
        rodName.Text = Texts.Get(rod.ContentItem.TranslationId);
        charge.Active = rod.IsSupercharged && !Model.IsGearLocked;
        if (rod.SuperchargedRodModel is { } charged)
            chargeTime.Setup(charged.EndTime);
    }

    void ShowGround()
    {
        var tone = LiveContent.Settings.EquipmentButtonIcon switch
        {
            EquipmentButtonIconType.EQUIPMENT_BUTTON_GREEN => Skin.Green,
            EquipmentButtonIconType.EQUIPMENT_BUTTON_BLUE => Skin.Blue,
            _ => null,
        };
        ground.Node.Active = tone is not null;
        if (tone is not null)
            ground.Look = ground.Look with { Top = tone.Body, Bottom = tone.Deep };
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
    ILockFeatureModel? gearLock;
    (string? Gear, int Level) last;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        gearLock = LockFeature.GetLockModel(LockFeatureType.GEAR);
        if (gearLock.Locked)
            ModelObserver.Observe(gearLock, Refresh);
        // After a match the player's own lure comes back, and its rod with it.
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Equipment, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.equipmentButton.OnClick, OpenEquipmentWindow);
        // Its charge may end while the player stands there.
        Dispatcher.RegisterEvent(Context.Game.GearManager.OnSuperchargedRodsRefreshed, Refresh);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
        CheckEquipmentUpgrade();
    }

    void Refresh()
    {
        // Before there are rods to choose from it would only lead to a padlock.
        SetActiveState(
            Context.Game.PlayerManager.Player.Backpack.ExtendedGears.Any(each =>
                each is { RodsUnlockedByLevel: true, AreRodsLocked: false }
            )
        );
        ViewModel.IsGearLocked = gearLock is { Locked: true };
        ViewModel.NotificationsAmount.Set(GetNotifications());
        ViewModel.SelectedRod = Context.Game.PlayerManager.Player.Equipment.EquippedRod;
        ViewModel.NotifyChanged();
    }

    /// <summary>What is for other waters calls when he gets there.</summary>
    IEnumerable<IAmountNotification> GetNotifications()
    {
        if (Context.Game.FisheryManager.CurrentFisheryModel?.ExtendedGearModel is not { } gear)
            return [];
        bool arePerksOpen = !LockFeature.GetLockModel(LockFeatureType.LICENCE_LOCK).Locked,
            areRodsOpen = gear.RodsFullyUnlocked && !ViewModel.IsGearLocked;
        return
        [
            .. arePerksOpen ? gear.PerkSlots : [],
            .. areRodsOpen ? Context.Game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(gear.Id) : [],
        ];
    }

    /// <summary>Another water has gear of its own: going there makes nothing better.</summary>
    void CheckEquipmentUpgrade()
    {
        if (Context.Game.FisheryManager.CurrentFisheryModel?.ExtendedGearModel is not { } gear)
            return;
        if (last.Gear == gear.Id && last.Level != gear.CurrentUpgradeIndex)
            ViewModel.Improved.NotifyChanged();
        last = (gear.Id, gear.CurrentUpgradeIndex);
    }

    void OpenEquipmentWindow()
    {
        Context.ChangeState<GearWindowState, GearStateModel>(
            new()
            {
                InitialFishery = Context.Game.FisheryManager.CurrentFisheryModel,
                InitialRod = Context.Game.PlayerManager.Player.Equipment.EquippedRod,
            }
        );
        Context.Game.ConnectionManager.SendData(new NotifyGearClicked { gearType = NotifyGearClicked.GearType.GEAR });
    }
}

static class EquipmentButtonLayout
{
    public static readonly Template<EquipmentButtonView> Element = new(
        "main-screen/equipment",
        ui =>
        {
            ui.Place(Centre(220, 236));
            var (button, thing) = ui.Thing(Fill);
            var ground = thing.Panel(Centre(180, 180).Up(10), Skin.Small with { Radius = 90 });
            var rod = thing.Image(Top(220));
            var name = button.Text(Bottom(44).Wide(250), Skin.Text.Value.Sized(34).Edged());
            var locked = thing.Image(Centre(96, 96));
            // The rod leans to the same side in any language.
            At chargeAt = Spot(0, 1, 176, 48).Inset(-10, 20, 0, 0),
                tip = Spot(1, 1, 34, 34).Inset(0, 24, 20, 0);
            var charge = thing.Panel(chargeAt.InRightToLeft(chargeAt), Skin.Small).Node;
            charge.Icon(Left(44).High(44).Along(4), "energy");
            return new()
            {
                equipmentButton = button,
                rodIcon = rod,
                lockedGear = locked,
                ground = ground,
                rodName = name,
                charge = charge,
                chargeTime = charge.Put(Countdowns.Text, Fill.Inset(50, 0, 12, 0)),
                betterScoreAnimator = ui.Sequence(
                    Step.Scale(rod, 1.14f, .18f, Curve.EaseOut),
                    Step.Scale(rod, 1, .3f, Curve.OutBack)
                ),
                notificationElement = button.Notification(tip.InRightToLeft(tip)),
                isGearLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(rod, "off"),
            };
        }
    );
}
