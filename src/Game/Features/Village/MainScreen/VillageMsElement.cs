using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

public sealed class VillageMsElementViewModel : UpdatableModel
{
    public bool IsEnabled { get; set; }

    /// <summary>There is nothing to look at from here yet.</summary>
    public bool IsWorkshopInfoLocked { get; set; }
    public Adapter? FarmAdapter { get; set; }
    public WorkshopModel? WorkshopModel { get; set; }
}

/// <summary>The village at a glance, at the foot of the side menu: what waits there can be fetched without going.</summary>
public sealed class VillageMsElementController
    : BaseViewModelController<VillageMsElementView, SlidingMsMenuModel, VillageMsElementViewModel, MainScreenContext>
{
    VillageModel Village => Context.Game.VillageManager.Model;
    WorkshopModel? Workshop => Context.Game.WorkshopManager.WorkshopModel;

    public bool IsVisible =>
        !LockFeature.GetLockModel(LockFeatureType.VILLAGE_LOCK).Locked
        && LiveContent.VillageSettings is { Enabled: true, VillageMainscreenWidgetEnabled: true }
        && IsAnyFarmOrWorkshopBuilt;

    public bool IsAnyFarmOrWorkshopBuilt => Workshop is { IsBuilt: true } || FilterActiveAndBuiltFarms().Any();

    public IEnumerable<FarmModel> FilterActiveAndBuiltFarms() =>
        Context.Game.FarmManager.FarmModels.Where(farm => Village.IsHouseActive(farm.Id) && farm.IsBuilt);

    public void HideShownElements() => View.HideWorkshopInfo(instant: true);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Village, Fill);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimOrOpenWorkshop, OnWorkshopButtonClicked);
    }

    void Fill()
    {
        if (ViewModel is null)
            return;
        ViewModel.IsEnabled =
            LiveContent.VillageSettings.Enabled
            && LockFeature.GetLockModel(LockFeatureType.VILLAGE_LOCK) is not { Locked: true, HideWhenLocked: true };
        ViewModel.IsWorkshopInfoLocked = !IsVisible;
        if (ViewModel.IsEnabled)
        {
            ViewModel.FarmAdapter = new TkUniformListAdapter<FarmModel>(
                VillageFarmMsElement.Tile,
                [.. FilterActiveAndBuiltFarms()]
            ).WithAction(
                farm => ((VillageFarmMsElement)farm).OnClicked.Add(OnFarmElementClicked),
                farm => ((VillageFarmMsElement)farm).OnClicked.Remove(OnFarmElementClicked)
            );
            ViewModel.WorkshopModel = Workshop;
        }
        ViewModel.NotifyChanged();
    }

    /// <summary>One tap empties them all.</summary>
    void OnFarmElementClicked()
    {
        if (!Context.Game.FarmManager.FarmModels.Any(farm => farm.HasAnythingToClaim))
            return;
        MainThread.Forget(Context.Game.FarmManager.ClaimAllResources());
        View.PlayFarmsClaimedAnimation();
    }

    void OnWorkshopButtonClicked()
    {
        if (Workshop is not { } workshop)
            return;
        if (workshop.HasAnythingToClaim)
            MainThread.Forget(Context.Game.WorkshopManager.ClaimWorkshopItems());
        else
            Context.Game.VillageManager.Navigator.OpenHouseDetails(workshop);
    }
}

/// <inheritdoc cref="VillageMsElementController"/>
public sealed class VillageMsElementView : BaseUpdatableView<VillageMsElementViewModel>
{
    const float Head = 76;
    public const float Width = 440;

    public required TkButton openWorkshopInfoButton;
    public required ViewContainer farmContainer;
    public required VillageWorkshopMsElement workshopElement;
    public required Node info;

    [States("on", "off")]
    public required TarnhookStateSwitch showHideWorkshopStateSwitch;
    public required Sequence claimWorkshopAnimation;

    TooltipModel? tooltipModel;
    bool workshopInfoVisible;

    public OrderedDelegate ClaimOrOpenWorkshop { get; } = new();

    public float Height => Node.Active ? Head : 0;

    public override void OnModelUpdated()
    {
        Node.Active = Model.IsEnabled;
        if (!Model.IsEnabled || Model.IsWorkshopInfoLocked)
            return;
        farmContainer.Setup(Model.FarmAdapter);
        workshopElement.Node.Active = Model.WorkshopModel is not null;
        if (Model.WorkshopModel is { } workshop)
            workshopElement.Setup(workshop);
    }

    public void ShowWorkshopInfo() => Fold(true);

    public void HideWorkshopInfo(bool instant)
    {
        Fold(false, instant);
        claimWorkshopAnimation.Complete();
    }

    public void PlayFarmsClaimedAnimation() => claimWorkshopAnimation.Play();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(openWorkshopInfoButton.OnClick, OnOpenWorkshopInfoButtonClicked);
        workshopElement.OnClicked.Add(ClaimOrOpenWorkshop.Invoke);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        workshopElement.OnClicked.Remove(ClaimOrOpenWorkshop.Invoke);
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Fold(false, instant: true);
    }

    void OnOpenWorkshopInfoButtonClicked()
    {
        if (Model.IsWorkshopInfoLocked)
            ControlAccess?.Overlay?.ShowTooltip(
                tooltipModel ??= TooltipModel.CreateWithText(
                    openWorkshopInfoButton,
                    "village_disable_workshop_tooltip",
                    isPhraselText: true,
                    position: TooltipPosition.AboveMiddle
                ),
                nonBlocking: false
            );
        else if (workshopInfoVisible)
            HideWorkshopInfo(instant: false);
        else
            ShowWorkshopInfo();
    }

    void Fold(bool isOut, bool instant = false)
    {
        workshopInfoVisible = isOut;
        if (instant)
            showHideWorkshopStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Get(isOut));
        else
            showHideWorkshopStateSwitch.ChangeState(TarnhookStateSwitch.Get(isOut));
    }

    public static readonly Template<VillageMsElementView> Element = new(
        "main-screen/village",
        ui =>
        {
            ui.Place(Centre(Width, Head));
            var head = ui.Tile(Top(64), Skin.Tile);
            head.Icon(Left(40).High(40).Along(24), "timer");
            head.Phrase(Fill.Inset(92, 0, 70, 0), Skin.Text.Value.Sized(30).ToLeft, "village.glance");
            var arrow = head.Icon(Right(36).High(36).Along(-22), "back");
            // Beside the menu: its rows may take the whole height.
            var info = ui.Panel(Spot(0, 0, 490, 290).Along(-540), Skin.Panel).Node;
            var farms = info.List(Top(116).Inset(20, 0, 20, 0).Up(-24), Flow.Right(12).InMiddle());
            return new()
            {
                openWorkshopInfoButton = head,
                info = info,
                farmContainer = farms,
                workshopElement = info.Put(VillageWorkshopMsElement.Element, Top(110).Inset(24, 0, 24, 0).Up(-154)),
                showHideWorkshopStateSwitch = ui.Switch("on", "off").Show(info, "on").Show(arrow, "off"),
                claimWorkshopAnimation = ui.Sequence(Step.Punch(farms, .12f, .3f)),
            };
        }
    );
}

/// <summary>A farm with what lies in it.</summary>
public sealed class VillageFarmMsElement : BaseElement<FarmModel>
{
    const string NotReady = "notReady",
        ReadyToClaim = "readyToClaim",
        Full = "full";

    public required TkButton button;
    public required Label value;
    public required LoadableImage producedIcon;
    public required Bar progressBar;

    [States(NotReady, ReadyToClaim, Full)]
    public required TarnhookStateSwitch farmStateSwitch;

    public OrderedDelegate OnClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                farmStateSwitch.ChangeState(
                    !Model.HasAnythingToClaim ? NotReady
                    : Model.IsStorageFull ? Full
                    : ReadyToClaim
                );
                value.Text = TextFormatUtils.GetRoundedFormat(Model.ProducedResources, 3);
                progressBar.Value = (float)Model.ProducedResources / Math.Max(1, Model.CurrentStats.StorageCap);
                producedIcon.Setup(Model.ProducedResourceIconAsset?.ToDefaultEntry());
            }
        );
    }

    public static readonly Template<VillageFarmMsElement> Tile = new(
        "main-screen/village-farm",
        ui =>
        {
            ui.Place(Centre(100, 110));
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 20, Shadow = 4 });
            var ring = tile.ChosenRim(20);
            var icon = tile.Image(Top(52).Wide(52).Up(-8));
            return new()
            {
                button = tile,
                producedIcon = icon,
                value = tile.Text(Bottom(30).Up(22), Skin.Text.Small.Edged()),
                progressBar = tile.Bar(Bottom(14).Inset(10, 0, 10, 0).Up(8), Skin.Green),
                farmStateSwitch = ui.Switch(NotReady, ReadyToClaim, Full).Show(ring, Full),
            };
        }
    );
}

/// <summary>The workshop: what it makes now, and how much of it lies ready.</summary>
public sealed class VillageWorkshopMsElement : BaseElement<WorkshopModel>
{
    public required TkButton button;
    public required Label titleText;
    public required Label producedText;
    public required Label claimText;
    public required TimeCounterView timer;
    public required LoadableImage producedIcon;

    [States("on", "off")]
    public required TarnhookStateSwitch readyToClaimState,
        isProducingState;

    public OrderedDelegate OnClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
    }

    void Refresh()
    {
        Node.Active = Model.IsBuilt;
        if (!Model.IsBuilt)
            return;
        readyToClaimState.ChangeState(TarnhookStateSwitch.Get(Model.HasAnythingToClaim));
        producedText.Text = $"{Model.QueueSlots.Count(slot => slot.IsClaimable)}";
        claimText.Text = Phrasel.GetPhrasel("claim") + ":";
        titleText.Text = $"{Phrasel.GetPhrasel(Model.TitleId)} {Model.CurrentQueueSize}/{Model.CurrentStats.QueueSize}";
        isProducingState.ChangeState(TarnhookStateSwitch.Get(Model.CurrentlyCraftedItem is not null));
        if (Model.CurrentlyCraftedItem is not { } crafted)
            return;
        producedIcon.Setup(crafted.Item?.IconAsset?.ToDefaultEntry());
        timer.Setup(crafted.TimeToCraft);
    }

    public static readonly Template<VillageWorkshopMsElement> Element = new(
        "main-screen/village-workshop",
        ui =>
        {
            ui.Place(Centre(440, 110));
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 20, Shadow = 4 });
            var making = tile.Child(Fill, "Making");
            var idle = tile.Icon(Left(60).High(60).Along(20), "gear");
            var ready = tile.Child(Right(150), "Ready");
            return new()
            {
                button = tile,
                titleText = tile.Text(Top(40).Inset(98, 12, 20, 0), Skin.Text.Value.Sized(28).ToLeft),
                producedIcon = making.Image(Left(70).High(70).Along(16)),
                timer = making.Put(TimeCounterView.Text, Bottom(40).Inset(98, 0, 160, 0).Up(12)),
                claimText = ready.Text(Bottom(40).Inset(0, 0, 60, 0).Up(12), Skin.Text.Label.ToRight),
                producedText = ready.Text(Spot(1, 0, 44, 40).Inset(0, 0, 10, 12), Skin.Text.Value.In(Skin.Sun)),
                readyToClaimState = ready.Switch("on", "off").Show(ready, "on"),
                isProducingState = tile.Switch("on", "off").Show(making, "on").Show(idle, "off"),
            };
        }
    );
}
