using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>What the player can do with one house of the shore.</summary>
public sealed class HouseOverviewController(VillageViewModel village)
    : BaseController<HouseOverviewView, HouseModel, VillageContext>
{
    VillageManager Manager => Context.Game.VillageManager;
    bool IsActive => village.ActiveHouse.Value == Model.Id;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.HouseClicked, OnHouseClicked);
        Dispatcher.RegisterEvent(View.UpgradeClicked, OnUpgradeClicked);
        Dispatcher.RegisterEvent(View.DetailsClicked, () => Manager.Navigator.OpenHouseDetails(Model));
        Dispatcher.RegisterEvent(View.ClaimClicked, () => Manager.Claim(Model.Id));
        Dispatcher.RegisterEvent(Manager.HouseBuiltAnimation, OnHouseBuilt);
        Dispatcher.RegisterEvent(Manager.ResourcesClaimed, OnResourcesClaimed);
    }

    protected override void CreateModelDispatcher()
    {
        base.CreateModelDispatcher();
        ModelDispatcher.RegisterEvent(Model.Deactivated, OnDeactivated);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnHouseUpdated);
        ModelObserver.Observe(Manager.Model, UpdateReady);
        ModelObserver.Observe(Model.AreRequirementsFulfilled, _ => UpdateReady());
        ModelObserver.Observe(village.ActiveHouse, _ => UpdateState());
        ModelObserver.Observe(village.State, _ => UpdateState());
    }

    void OnHouseUpdated()
    {
        // Also one whose time seemed to be over, and that has stayed.
        View.Node.Active = Manager.Model.IsHouseActive(Model.Id);
        View.Show(Model);
        UpdateReady();
        UpdateState();
    }

    /// <summary>Nothing but the price may be missing for the next level; then the arrow is pale.</summary>
    void UpdateReady() =>
        View.ShowReady(
            Model is { IsBuilt: true, DuringUpgrade: false, MaxLevel: false }
                && Model.AllRequirementsExceptPriceFulfilled()
                && Manager.Model.HasHandsFor(Model),
            Model.AreRequirementsFulfilled.Value
        );

    void UpdateState()
    {
        bool isOpen = IsActive && village.State.Value == VillageViewModel.MAIN_STATE;
        View.ShowButtons(isOpen, Model);
        View.IsClickable = village.State.Value != VillageViewModel.BUILD_STATE;
        if (string.IsNullOrEmpty(village.ActiveHouse.Value))
        {
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_BUTTONS_HOUSE_ID, "");
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_BUTTONS_IS_OPEN, false);
        }
        else if (IsActive)
        {
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_BUTTONS_HOUSE_ID, isOpen ? Model.Id : "");
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_BUTTONS_IS_OPEN, isOpen);
        }
    }

    /// <summary>Whoever taps a full house wants what is in it; a second tap leaves the house again.</summary>
    void OnHouseClicked()
    {
        if (Model.HasAnythingToClaim && !IsActive)
            Manager.Claim(Model.Id);
        else if (!Model.IsOwned)
            village.Show(VillageViewModel.BUILD_STATE);
        else if (IsActive)
            village.Show(VillageViewModel.MAIN_STATE);
        else
            village.Show(VillageViewModel.MAIN_STATE, Model.Id);
    }

    void OnUpgradeClicked()
    {
        MainThread.Forget(Manager.RefreshHouseDetails(Model.Id));
        village.Show(VillageViewModel.UPGRADE_STATE, Model.Id);
    }

    void OnHouseBuilt(HouseModel house)
    {
        if (house == Model)
            View.PlayHouseBuiltAnimation();
    }

    void OnResourcesClaimed(string houseId)
    {
        if (houseId != Model.Id)
            return;
        var (resource, share) = Model switch
        {
            FarmModel farm => (
                farm.ProducedResourceType.Id,
                VillageHelper.GetSafeProgress(farm.ProducedResources, farm.CurrentStats.StorageCap)
            ),
            WorkshopModel workshop => (
                workshop.QueueSlots.Find(slot => slot.IsClaimable)?.Item?.Reward?.FirstPackElement?.PackId ?? "",
                1f
            ),
            _ => ("", 0f),
        };
        if (resource.Length > 0)
            Manager.ResourcesClaimedAnimation.Invoke(
                new(resource, share, View.ClaimPlace, View.claimIcon.Component?.Art)
            );
    }

    void OnDeactivated()
    {
        if (IsActive)
            village.Show(VillageViewModel.MAIN_STATE);
        View.Node.Active = false;
    }
}

/// <summary>A house on the shore, with what hangs over it: its name, its time, what can be fetched, what can be done.</summary>
public sealed class HouseOverviewView : BaseView<HouseModel>
{
    /// <summary>Of its picture, and where the ground lies in it.</summary>
    public const int Side = 560,
        Foot = 532;

    /// <summary>So much larger than its picture it stands on the shore.</summary>
    const float Size = 1.32f;

    static readonly PanelLook affordable = Skin.Upgrade with { Radius = 999 },
        tooDear = affordable with { Top = Skin.Grey.Light, Bottom = Skin.Grey.Deep };

    /// <summary>Two buttons stand so far from the middle.</summary>
    const int Aside = 64;

    public required LoadableImage image;
    public required LoadableImage scaffolding;

    /// <summary>Where nothing stands yet.</summary>
    public required Picture plot;
    public required Smoke smoke;
    public required TkButton houseButton;
    public required Label nameText;

    /// <summary>Whoever presses the name means the house.</summary>
    public required TkButton nameButton;
    public required Node timePlate;
    public required TimeCounterView upgradeTimeCounterView;

    /// <summary>How long it is still there; most houses stay.</summary>
    public required Node leavesPlate;
    public required TimeCounterView deactivationTimeCounterView;
    public required TkButton claimButton;
    public required LoadableImage claimIcon;
    public required Node fullMark;

    /// <summary>There while it can grow; a press leads on at once.</summary>
    public required TkButton readyButton;
    public required PanelFace readyMark;

    /// <summary>What is being made in there.</summary>
    public required Node workingMark;
    public required LoadableImage workingIcon;
    public required Node buttonsPanel;
    public required TkButton upgradeButton;

    /// <summary>In its place while they build, and once nothing can be built on.</summary>
    public required TkButton aboutButton;
    public required TkButton detailsButton;
    public required Sequence houseBuiltAnimation;
    public required ArrowView[] arrows;

    /// <summary>The place on the shore that it stands on.</summary>
    public string Id { get; set; } = "";
    public OrderedDelegate HouseClicked { get; } = new();
    public OrderedDelegate UpgradeClicked { get; } = new();
    public OrderedDelegate DetailsClicked { get; } = new();
    public OrderedDelegate ClaimClicked { get; } = new();

    public bool IsClickable
    {
        set => houseButton.Interactable = nameButton.Interactable = readyButton.Interactable = value;
    }

    /// <summary>From where things fly to the wallet.</summary>
    public System.Numerics.Vector2 ClaimPlace =>
        new(claimButton.Node.WorldPosition.X, claimButton.Node.WorldPosition.Y);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(houseButton.OnClick, HouseClicked.Invoke);
        Listen(nameButton.OnClick, HouseClicked.Invoke);
        foreach (var button in new[] { readyButton, upgradeButton, aboutButton })
            Listen(button.OnClick, UpgradeClicked.Invoke);
        Listen(detailsButton.OnClick, DetailsClicked.Invoke);
        Listen(claimButton.OnClick, ClaimClicked.Invoke);
    }

    public void Show(HouseModel house)
    {
        foreach (var arrow in arrows)
            arrow.ModifyAndCommitParameter("house_id", house.Id);
        // A guest has come as he is, and nobody builds around him.
        bool isGuest = house is { IsTimeRestricted: true, TimeToDeactivate.IsAchieved: false },
            stands = house.IsBuilt || isGuest;
        image.Node.Active = stands;
        if (stands)
            image.Setup(house.CurrentStatsLevel.Preview);
        scaffolding.Node.Active = house.DuringUpgrade && !isGuest;
        if (scaffolding.Node.Active)
            scaffolding.Setup(LiveContent.VillageSettings.ScaffoldingLoadEntry);
        plot.Node.Active = !stands && !house.DuringUpgrade;
        var making = house switch
        {
            { DuringUpgrade: true } => null,
            FarmModel { IsBuilt: true, IsStorageFull: false } farm => farm.ProducedResourceIcon,
            WorkshopModel workshop => workshop.CurrentlyCraftedItem?.Item?.IconAsset?.ToDefaultEntry(),
            _ => null,
        };
        workingMark.Active = making is not null;
        workingIcon.Setup(making);
        smoke.RiseFrom(
            house is { IsBuilt: true, DuringUpgrade: false } ? house.CurrentStatsLevel.Preview.AssetName : null
        );
        nameText.Text = house.IsBuilt ? house.GetNameWithLevel() : Phrasel.GetPhrasel(house.TitleId);
        timePlate.Active = house.DuringUpgrade;
        if (house.DuringUpgrade)
            upgradeTimeCounterView.Setup(house.TimeToUpgrade);
        leavesPlate.Active = isGuest;
        if (isGuest)
            deactivationTimeCounterView.Setup(house.TimeToDeactivate);
        claimButton.Node.Active = house.HasAnythingToClaim;
        fullMark.Active = house is FarmModel { IsStorageFull: true };
        claimIcon.Setup(
            house switch
            {
                FarmModel farm => farm.ProducedResourceIcon,
                WorkshopModel workshop => workshop
                    .QueueSlots.Find(slot => slot.IsClaimable)
                    ?.Item?.IconAsset?.ToDefaultEntry(),
                _ => null,
            }
        );
    }

    public void ShowReady(bool isReady, bool isAffordable)
    {
        readyButton.Node.Active = isReady;
        readyMark.Look = isAffordable ? affordable : tooDear;
    }

    public void ShowButtons(bool isOpen, HouseModel house)
    {
        buttonsPanel.Active = isOpen;
        detailsButton.Node.Active =
            house is WorkshopModel or LibraryModel
            && house.IsBuilt
            && (!house.DuringUpgrade || house.AccessibleDuringUpgrade);
        upgradeButton.Node.Active = house is { MaxLevel: false, DuringUpgrade: false };
        aboutButton.Node.Active = !upgradeButton.Node.Active;
        upgradeButton.Node.Onward = aboutButton.Node.Onward = detailsButton.Node.Active ? -Aside : 0;
        // The shore keeps its sides in each language, which the template did not know when it placed this.
        detailsButton.Node.Onward = Aside;
    }

    public void PlayHouseBuiltAnimation()
    {
        Sound.PlaySmall("house-finished");
        houseBuiltAnimation.Play();
    }

    public static readonly Template<HouseOverviewView> House = new(
        "village/house",
        ui =>
        {
            ui.Place(Centre(Side, Side));
            var button = ui.Button(Fill.Inset(30, 150, 40, 20), Colour.White with { A = 0 }).Once();
            var ground = ui.Child(Fill.Turn(.5f, (Side - Foot) / (float)Side), "Ground");
            ground.Scale = new(Size);
            var plot = ground.Picture(Bottom(118).Wide(364).Up(-4), "village/plot");
            (plot.Keep, plot.CatchesPointer) = (true, false);
            var body = ground.Child(Fill.Turn(.5f, 0), "Body");
            var smoke = body.Child(Spot(0, 1, Smoke.Wide, Smoke.High), "Smoke").Add(new Smoke());
            var image = body.Image(Fill);
            var scaffolding = body.Image(Fill);
            image.Component!.Keep = scaffolding.Component!.Keep = true;
            scaffolding.Component.CatchesPointer = false;
            var plate = ui.Panel(Bottom(52).Wide(330).Up(-46), Skin.Small);
            var name = plate.Button(Fill.Inset(0, -10, 0, -10), Colour.White with { A = 0 }).Once();
            // A finger finds it, too.
            var ready = plate.Button(Spot(1, .5f, 84, 84).Inset(0, 0, -36, 0), Colour.White with { A = 0 });
            var mark = ready.Panel(Centre(54, 54), affordable);
            mark.Icon(Fill.Inset(9, 9, 9, 9), "up");
            var working = plate.Panel(Spot(0, .5f, 60, 60).Along(-18), Skin.Paper with { Radius = 999, Shadow = 4 });
            var time = ui.Panel(Bottom(52).Wide(230).Up(226), Skin.Small);
            var leaves = ui.Panel(Bottom(46).Wide(190).Up(-96), Skin.Small);
            var claim = ui.Tile(Bottom(104).Wide(104).Up(330), Skin.Paper with { Radius = 999 });
            var full = claim.Badge(Spot(1, 1, 40, 34).Inset(0, -8, -8, 0));
            full.Text = "!";
            // Over the heads of those who walk by.
            var panel = ui.Child(Bottom(96).Wide(320).Up(96), "Buttons");
            var upgrade = panel.RoundButton(Centre(92, 92), "up", "village.upgrade").AsMain();
            var about = panel.RoundButton(Centre(92, 92), "info", "village.about").AsMain();
            var enter = panel.RoundButton(Centre(92, 92).Along(Aside), "exit", "village.enter");
            return new()
            {
                image = image,
                scaffolding = scaffolding,
                plot = plot,
                workingMark = working.Node,
                workingIcon = working.Image(Fill.Inset(9, 9, 9, 9)),
                smoke = smoke,
                houseButton = button,
                nameText = plate.Text(Fill.Inset(40, 0, 30, 0), Skin.Text.Value.Sized(30)),
                nameButton = name,
                timePlate = time,
                upgradeTimeCounterView = time.Put(TimeCounterView.Text, Fill.Inset(10, 4, 10, 4)),
                leavesPlate = leaves,
                deactivationTimeCounterView = leaves.Put(TimeCounterView.Text, Fill.Inset(10, 4, 10, 4)),
                claimButton = claim,
                claimIcon = claim.Image(Fill.Inset(18, 18, 18, 18)),
                fullMark = full.Node.Parent!,
                readyButton = ready,
                readyMark = mark,
                buttonsPanel = panel,
                upgradeButton = upgrade,
                aboutButton = about,
                detailsButton = enter,
                houseBuiltAnimation = ui.Sequence(
                    Step.Scale(body, .82f, 0),
                    Step.Scale(body, 1.06f, .22f, Curve.EaseOut),
                    Step.Scale(body, 1, .3f, Curve.OutBack)
                ),
                arrows =
                [
                    ui.HintArrow("village-house", Bottom(70).Wide(70).Up(420), button),
                    upgrade.HintArrow("village-house-upgrade", Top(60).Wide(60).Up(64), upgrade),
                    enter.HintArrow("village-house-enter", Top(60).Wide(60).Up(64), enter),
                ],
            };
        }
    );
}
