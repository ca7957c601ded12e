/*
 * Runs the village window: the scene with its houses, the panels for upgrading and building, the
 * quests and the story of the first visit. A small view model holds which panel is open and for
 * which house; buttons, manager events and the house controllers change it, and the hub
 * controller's observers carry each change to the view, the manager and the hint arrows. Changes
 * of the village model renew the badge and, when the set of active houses differs, the places in
 * the scene. Each resume shows at most one kind of news.
 */
using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>What the village window looks at: all of it, a house, its next level, or what can be built.</summary>
public sealed class VillageViewModel : UpdatableModel
{
    public const string MAIN_STATE = "main";
    public const string UPGRADE_STATE = "upgrade";
    public const string BUILD_STATE = "build";

    public UpdatableModel<string> State { get; } = new(MAIN_STATE);

    /// <summary>The id of a house; empty for none.</summary>
    public UpdatableModel<string> ActiveHouse { get; } = new("");

    /// <summary>
    /// The two values change one after the other, so an observer of State can still read the former
    /// house. For that reason UpdateHouseInPreview runs after either change.
    /// </summary>
    public void Show(string state, string house = "")
    {
        State.Value = state;
        ActiveHouse.Value = house;
    }
}

/// <summary>The village on its shore.</summary>
public sealed class VillageHubState
    : BaseWindowState<VillageHubState, VillageHubController, VillageHubView, VillageModel, VillageContext>
{
    protected override void OnReleaseState()
    {
        Context.Game.VillageManager.Close();
        base.OnReleaseState();
    }

    public override void OnNativeBackButtonClicked()
    {
        // The back key first closes an open panel; only when StepBack finds nothing to leave does
        // the usual handling follow.
        if (!Controller.StepBack())
            base.OnNativeBackButtonClicked();
    }
}

/// <inheritdoc cref="VillageHubState"/>
public sealed class VillageHubController : BaseMainController<VillageHubView, VillageModel, VillageContext>
{
    /// <summary>
    /// Shared with all house controllers, so that a tap on a house can change what the window
    /// shows.
    /// </summary>
    readonly VillageViewModel shown = new();
    readonly HouseUpgradeController upgradeController = new();
    readonly HouseBuildPanelController buildPanelController = new();
    readonly VillageQuestPanelController questPanelController = new();
    readonly Dictionary<HouseOverviewView, HouseOverviewController> houseControllers = [];
    /// <summary>
    /// A copy of the ids for which the places were last set up; OnVillageModelChanged compares
    /// against it to see whether they must be done again.
    /// </summary>
    readonly HashSet<string> activeHouses = [];

    VillageManager Manager => Context.Game.VillageManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Gives the upgrade panel a house before any is chosen; OnActiveHouseChanged replaces it
        // later.
        if (Model.GetDefaultHouse is { } house)
            SetupChild(upgradeController, View.upgradeView, house);
        SetupChild(buildPanelController, View.buildPanel, Model);
        SetupChild(questPanelController, View.questPanel, Context.Game.VillageQuestManager.Model);
        SetupHouseControllers();
    }

    void SetupHouseControllers()
    {
        activeHouses.Clear();
        activeHouses.UnionWith(Model.ActiveHouses);
        View.villageScene.MakeRoom(Model.AllHouses);
        foreach (var view in View.villageScene.Houses)
        {
            // The view's id names a place, not a house. A place without a house is hidden and gets
            // no controller.
            bool stands = Model.TryGetHouseForPlacement(view.Id, out var house);
            view.Node.Active = stands;
            if (!stands)
            {
                Log.Info($"no house model for view of id: {view.Id}", "Village");
                continue;
            }
            // Each place keeps its controller, or one tap would be heard twice.
            if (!houseControllers.TryGetValue(view, out var controller))
                houseControllers[view] = controller = new(shown);
            // On a later run the kept controller is set up again with the house that now belongs
            // to the place.
            SetupChild(controller, view, house!);
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OpenBuildingPanel, () => shown.Show(VillageViewModel.BUILD_STATE));
        Dispatcher.RegisterEvent(View.FullScreenButtonClicked, ShowVillage);
        Dispatcher.RegisterEvent(Manager.ShowVillage, ShowVillage);
        // Goes back to the main state, which closes the build panel, yet keeps the house active
        // and brings it into view.
        Dispatcher.RegisterEvent(Manager.StartBuildingHouse, house => FocusOnHouse(house, VillageViewModel.MAIN_STATE));
        Dispatcher.RegisterEvent(Manager.FocusOnHouse, FocusOnHouse);
        Dispatcher.RegisterEvent(Manager.ResourcesClaimedAnimation, View.PlayResourcesClaimedAnimation);
        // Whoever has looked on needs no telling when he comes out of another house.
        Dispatcher.RegisterEvent(Manager.HouseBuiltAnimation, _ => Manager.News.NotifySeen());
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(shown.State, OnStateChanged);
        ModelObserver.Observe(shown.ActiveHouse, OnActiveHouseChanged);
        ModelObserver.Observe(Model, OnVillageModelChanged);
        // A house whose requirements turn changes only the number on the badge, so the places are
        // left alone here.
        foreach (var house in Model.AllHouses)
            ModelObserver.Observe(house.AreRequirementsFulfilled, _ => ShowHousesToBuild());
    }

    void ShowVillage() => shown.Show(VillageViewModel.MAIN_STATE);

    /// <summary>Closes the panel that is open. The story is left by its button, which hears the keys itself.</summary>
    public bool StepBack()
    {
        // Must be read before ShowVillage, which resets the state. While the story is open the
        // answer is true as well, so the key is used up and the window stays.
        var isInside = View.storyBoardView.Node.Active || shown.State.Value != VillageViewModel.MAIN_STATE;
        ShowVillage();
        return isInside;
    }

    void FocusOnHouse(HouseModel house, string state)
    {
        shown.Show(state, house.Id);
        // The scene is also moved by OnActiveHouseChanged, but this call does not depend on a
        // change and so works for a house that is already active.
        View.villageScene.FocusOn(house.PlacementId);
    }

    void OnStateChanged(string state)
    {
        View.Show(state);
        TellWhatIsOpen(state);
        // Opening a panel ends the pointing of the quest tutorial; returning to the main state
        // does not start it again.
        if (state != VillageViewModel.MAIN_STATE)
            Context.Game.VillageQuestManager.ClearPointAtTutorial();
    }

    /// <summary>For hints, and whoever else asks from outside.</summary>
    void TellWhatIsOpen(string state)
    {
        Arrows.SetValue(ArrowVariables.VILLAGE_BUILD_PANEL_IS_OPEN, state == VillageViewModel.BUILD_STATE);
        Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_UPGRADE_PANEL_IS_OPEN, state == VillageViewModel.UPGRADE_STATE);
        Manager.IsBuildOpen.Value = state == VillageViewModel.BUILD_STATE;
        UpdateHouseInPreview();
    }

    void UpdateHouseInPreview()
    {
        // Null outside the upgrade state, even if a house is active, as after StartBuildingHouse.
        // The arrow variable gets an empty string in place of null.
        Manager.HouseInPreview.Value =
            shown.State.Value == VillageViewModel.UPGRADE_STATE ? shown.ActiveHouse.Value : null;
        Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_UPGRADE_PANEL_HOUSE_ID, Manager.HouseInPreview.Value ?? "");
    }

    /// <summary>Without a house the panel keeps its last one, so that it does not go blank while it closes.</summary>
    void OnActiveHouseChanged(string id)
    {
        // An empty or unknown id finds no house; then panel and scene stay as they are and only
        // the preview is renewed.
        if (Model.TryGetHouse(id, out var house))
        {
            SetupChild(upgradeController, View.upgradeView, house);
            View.villageScene.FocusOn(house.PlacementId);
        }
        UpdateHouseInPreview();
    }

    /// <summary>Those that a press would begin now.</summary>
    void ShowHousesToBuild() =>
        View.ShowHousesToBuild(
            Model.AllHouses.Count(house =>
                Model.IsHouseActive(house.Id)
                && !house.IsOwned
                && house.AreRequirementsFulfilled.Value
                && Model.HasHandsFor(house)
            )
        );

    void OnVillageModelChanged()
    {
        View.buildText.Setup(Model.NameOfHouses);
        View.villageScene.HousesBuilt = Model.AllHouses.Count(house => house.IsBuilt);
        ShowHousesToBuild();
        // Compares the ids regardless of their order. Text, count and badge above are renewed on
        // every change, while the places are set up again only if a house came or went.
        if (activeHouses.SetEquals(Model.ActiveHouses))
            return;
        SetupHouseControllers();
        // It may have gone while the player was in another window.
        if (shown.ActiveHouse.Value.Length > 0 && !Model.IsHouseActive(shown.ActiveHouse.Value))
            ShowVillage();
    }

    /// <summary>One piece of news at a time: the next one when this one has been seen.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        // The order of the branches is their rank: the first visit, then houses that have grown,
        // then a new house. One branch runs per resume, so a new house waits while there is other
        // news.
        if (Manager.IsFirstVisit)
        {
            Manager.NotifyEntranceWindowShown();
            // What stands from the start is no news.
            Manager.News.NotifySeen();
            MainThread.Forget(ShowStoryBoard());
        }
        else if (Manager.News.Grown.FirstOrDefault() is { } grown)
        {
            // The scene can turn to only one house, the first, but the animation is announced for
            // each.
            View.villageScene.FocusOn(grown.PlacementId);
            // The loop needs its own copy: the handler of HouseBuiltAnimation marks the news as
            // seen, which may alter the list while it is being walked.
            foreach (var house in Manager.News.Grown.ToList())
                Manager.HouseBuiltAnimation.Invoke(house);
        }
        else if (Model.GetNewHouses().FirstOrDefault() is { } house)
        {
            // Marked as seen before the popup opens, so that the next resume does not find the
            // same house again.
            Manager.NotifyNewHouseSeen(house);
            Context.ChangeState<NewHousePopupState, HouseModel>(house, ChangeStateFlag.Add);
        }
    }

    async Task ShowStoryBoard()
    {
        await View.storyBoardView.Show(new(LiveContent.VillageSettings.StoryBoards));
        // The quest hint waits for the end of the story, as its arrow would otherwise point at
        // things the story covers.
        Context.Game.VillageQuestManager.SetupPointAtTutorial(Context.Game.VillageQuestManager.Model.MainQuest);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        shown.Show(VillageViewModel.MAIN_STATE);
        // Nobody listens to that any more.
        TellWhatIsOpen(VillageViewModel.MAIN_STATE);
        // Leaving the window counts as having seen the news.
        Manager.News.NotifySeen();
    }
}

/// <inheritdoc cref="VillageHubState"/>
public sealed class VillageHubView : TkMainView<VillageModel>
{
    public required VillageScene villageScene;
    public required HouseUpgradeView upgradeView;
    public required HouseBuildPanel buildPanel;
    public required VillageQuestPanelView questPanel;
    public required StoryBoardView storyBoardView;
    public required TkButton buildButton;
    public required PhraselText buildText;
    public required Label buildBadge;
    public required ResourceParticleAnimation resourceAnimation;

    [States(VillageViewModel.MAIN_STATE, VillageViewModel.UPGRADE_STATE, VillageViewModel.BUILD_STATE)]
    public required TarnhookStateSwitch mainStateSwitch;

    public OrderedDelegate OpenBuildingPanel { get; } = new();
    public OrderedDelegate FullScreenButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buildButton.OnClick, OpenBuildingPanel.Invoke);
        Listen(villageScene.FullScreenButton.OnClick, FullScreenButtonClicked.Invoke);
    }

    public void Show(string state)
    {
        mainStateSwitch.ChangeState(state);
        // The scene is locked only under the build panel; beside the upgrade panel it stays free.
        villageScene.IsLocked = state == VillageViewModel.BUILD_STATE;
    }

    public void ShowHousesToBuild(int count)
    {
        // The label's parent is switched, so that the plate of the badge vanishes together with
        // its number at zero.
        buildBadge.Node.Parent!.Active = count > 0;
        buildBadge.Text = count.ToString();
    }

    /// <summary>Half of what fits into the air at least, so that one sees it.</summary>
    public void PlayResourcesClaimedAnimation(ResourceAnimationData claimed)
    {
        // A claim without a resource id plays nothing. Otherwise the share is rounded to two
        // steps: .3 becomes .5, while .5 and .7 become 1. The run is bound to the lifetime of this
        // node.
        if (claimed.resourceId.Length > 0)
            MainThread.Forget(
                resourceAnimation.Run(
                    claimed with
                    {
                        percentClaimed = claimed.percentClaimed >= .5f ? 1 : .5f,
                    },
                    Node.Lifetime
                )
            );
    }

    [Window(typeof(VillageHubState), ShowVillage = true)]
    public static readonly Template<VillageHubView> Window = new(
        "village/hub",
        ui =>
        {
            var shore = ui.Child(Fill, "Scene");
            shore.KeepsSides = true;
            var scene = VillageScene.Make(shore);
            var stage = ui.Stage();
            var quests = stage.Put(VillageQuestPanelView.Panel, Spot(0, 0, 1500, 136).Inset(36, 0, 0, 28));
            var build = stage.RoundButton(Spot(1, 0, 120, 120).Inset(0, 0, 48, 62), "home", "village.build");
            var badge = build.Badge(Spot(1, 1, 40, 34));
            build.HintArrow("village-open-build", Top(70).Wide(70).Up(70), build);
            var upgrade = stage.Put(HouseUpgradeView.Panel, Spot(1, .5f, 660, 930).Inset(0, 0, 40, 0).Up(-46));
            var builds = stage.Put(HouseBuildPanel.Panel, Spot(.5f, 0, 1840, 690).Up(24));
            var close = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back");
            stage.Says(Spot(0, 1, 700, 80).Inset(134, 26, 0, 0), Skin.Text.Title.ToLeft.Edged(), "village.title");
            stage.Wallet(
                Spot(1, 1, 800, 56).Inset(0, 38, 46, 0),
                game => new VillageDropDownModel(game.VillageManager.Model)
            );
            var flights = ui.ResourceFlights();
            var story = ui.Put(StoryBoardView.Element, Fill);
            // Show makes it active; until then it must be off, because StepBack takes an active
            // story for something to be closed first.
            story.Node.Active = false;
            // Quests and build button belong to the main state, and each panel to its own. Scene,
            // back button, title and wallet are not in the switch, so a change of state leaves
            // them visible.
            return new()
            {
                closeButton = close,
                villageScene = scene,
                upgradeView = upgrade,
                buildPanel = builds,
                questPanel = quests,
                storyBoardView = story,
                buildButton = build,
                buildText = build.Node.Below<PhraselText>()!,
                buildBadge = badge,
                resourceAnimation = flights,
                mainStateSwitch = ui.Switch(
                        VillageViewModel.MAIN_STATE,
                        VillageViewModel.UPGRADE_STATE,
                        VillageViewModel.BUILD_STATE
                    )
                    .Show(quests, VillageViewModel.MAIN_STATE)
                    .Show(build, VillageViewModel.MAIN_STATE)
                    .Show(upgrade, VillageViewModel.UPGRADE_STATE)
                    .Show(builds, VillageViewModel.BUILD_STATE),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            // Who has been there has heard its story.
            game.VillageManager.NotifyEntranceWindowShown();
            MainThread.Forget(game.VillageManager.Open());
        }),
    };
}
