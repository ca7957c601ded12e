using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The list of rods beside everything about the selected one.</summary>
public sealed class DisplayRodsController
    : BaseController<DisplayRodsView, RodPanelModel, AvailableRodsModel, GearContext>
{
    [OfPlayer]
    const string MAU_NOTIFICATION_SHOWED_ONCE_KEY = "MAU_NOTIFICATION_SHOWED_ONCE_KEY";

    [OfPlayer]
    const string MAU_BUTTON_SHOWED_ONCE_KEY = "MAU_BUTTON_SHOWED_ONCE_KEY";

    RodScrollController scrollController = null!;
    RodDetailsController rodDetailsController = null!;
    EnhanceRodsModel enhanceRodsModel = null!;
    ScrollableRodThumbnailsElementModel scrollableModel = null!;
    RodMassAutoUpgradeModel massAutoUpgradeModel = null!;
    NextGearSteps nextSteps = null!;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        // In the large list the details have no room: whoever presses a rod wants them.
        scrollController = new(_ => View.Maximize(false));
        rodDetailsController = new();
        enhanceRodsModel = new(0);
        scrollableModel = new(
            enhanceRodsModel,
            RodThumbnailFlags.ALLOW_SELECTION,
            // Those in use hang on top.
            [rod => rod.HasAvailableLureAssigned, rod => !rod.HasAvailableLureAssigned]
        );
    }

    protected override AvailableRodsModel CreateViewModel()
    {
        ViewModel?.Dispose();
        var rods = AvailableRodsModel.SortRods(Model.Rods());
        RodModel? Among(RodModel? wanted) => rods.Find(rod => rod.InstanceId == wanted?.InstanceId);
        var available = new AvailableRodsModel(
            rods,
            Among(Model.SelectedRod.Value)
                ?? Among(Model.InitialRod)
                ?? RodComparison.InUse(rods, [.. Model.Fishery.AvailableLures])
                ?? rods.FirstOrDefault()
        );
        available.SetSortingFlags(SortingFlags.ByScore);
        return available;
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        enhanceRodsModel.Update(ViewModel);
        SetupChild(scrollController, View.rodScrollView, scrollableModel);
        SetupChild(rodDetailsController, View.rodDetailsView, ViewModel);
        massAutoUpgradeModel = Context.Game.GearManager.BuildMassAutoUpgradeModelForFishery(Model.Fishery);
        nextSteps = new(Context, Model)
        {
            UseRod = rod =>
            {
                ViewModel.UpdateSelectedRod(rod);
                rodDetailsController.Use();
            },
            CanMerge = () => massAutoUpgradeModel.UpgradableRodCount > 0,
            Merge = () => MainThread.Forget(OpenMassAutoUpgrade()),
        };
        ShowMassAutoUpgrade();
    }

    /// <summary>Something may have been done in a window above.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        FollowRods();
    }

    /// <summary>A player who has once had spare rods to merge keeps the button.</summary>
    void ShowMassAutoUpgrade()
    {
        bool isEnabled = massAutoUpgradeModel.UpgradableRodCount > 0;
        if (isEnabled && Prefs.Int(MAU_BUTTON_SHOWED_ONCE_KEY) == 0)
            Prefs.Set(MAU_BUTTON_SHOWED_ONCE_KEY, 1);
        View.ShowMassAutoUpgrade(
            Content.LiveContent.NewRodsWindowSettings.MassAutoUpgradeEnabled
                && Prefs.Int(MAU_BUTTON_SHOWED_ONCE_KEY) == 1,
            massAutoUpgradeModel.UpgradableRodCount,
            isEnabled && Prefs.Int(MAU_NOTIFICATION_SHOWED_ONCE_KEY) == 0
        );
        View.ShowNextStep(nextSteps.Find());
    }

    async Task OpenMassAutoUpgrade()
    {
        Prefs.Set(MAU_NOTIFICATION_SHOWED_ONCE_KEY, 1);
        var made = await Context
            .ChangeState<RodsAutoUpgradeState, RodMassAutoUpgradeModel>(massAutoUpgradeModel)
            .WaitForResult<RodModel>();
        if (Status == Status.Destroyed)
            return;
        UpdateDisplayRodPanel();
        if (made is not null && ViewModel.Rods.Contains(made))
            ViewModel.UpdateSelectedRod(made);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(ViewModel, () => Model.SelectedRod.Value = ViewModel.SelectedRod);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Maximized, scrollController.Rebuild);
        Dispatcher.RegisterEvent(View.SortClicked, flags => ViewModel.SetSortingFlags(flags));
        Dispatcher.RegisterEvent(rodDetailsController.OnShowRodUpgradeWindowClose, UpdateDisplayRodPanel);
        Dispatcher.RegisterEvent(View.MassAutoUpgradeClicked, OpenMassAutoUpgrade);
        Dispatcher.RegisterEvent(Context.Game.GearManager.OnSuperchargedRodsRefreshed, FollowRods);
        Dispatcher.RegisterEvent(rodDetailsController.Refreshed, RefreshMassAutoUpgrade);
    }

    /// <summary>The rods stay, and would keep all that still follows them.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        ViewModel?.Dispose();
    }

    void RefreshMassAutoUpgrade()
    {
        Context.Game.GearManager.RefreshMassAutoUpgradeModelForFishery(massAutoUpgradeModel);
        ShowMassAutoUpgrade();
    }

    /// <summary>The rods hang where they are, unless some have come or gone.</summary>
    void FollowRods()
    {
        if (Model.Rods().ToHashSet().SetEquals(ViewModel.Rods))
            RefreshMassAutoUpgrade();
        else
            UpdateDisplayRodPanel();
    }

    /// <summary>Some rods may be gone.</summary>
    void UpdateDisplayRodPanel()
    {
        RefreshMassAutoUpgrade();
        var rods = Model.Rods();
        ViewModel.SetRods(rods);
        if (!rods.Exists(rod => rod.InstanceId == ViewModel.SelectedRod?.InstanceId))
            ViewModel.UpdateSelectedRod(ViewModel.Rods.FirstOrDefault());
    }
}

/// <inheritdoc cref="DisplayRodsController"/>
public sealed class DisplayRodsView : BaseView<AvailableRodsModel>
{
    public required RodScrollView rodScrollView;
    public required RodDetailsView rodDetailsView;

    /// <summary>The list with its buttons.</summary>
    public required Node rodSortView;

    /// <summary>Their number, the orders and the way to a larger list.</summary>
    public required Node sortBar;

    /// <summary>More rods at once, in place of the details.</summary>
    public required TkButton maximizeButton;
    public required TkButton massAutoUpgradeButton;
    public required CanvasGroup mergeShade;
    public required Label massAutoUpgradeText;
    public required Label rodsAmount;

    /// <summary>Where they come from, for who has only one.</summary>
    public required Node moreRods;

    /// <summary>Lies over the button while no rods can be merged, and says why.</summary>
    public required TkButton massAutoUpgradeTooltip;
    public required Node massAutoUpgradeTutorialIcon;
    public required NextGearStepElement nextStep;
    public required ToggleButton sortByNewButton;
    public required ToggleButton sortByScoreButton;
    public required ToggleButton sortByLevelButton;
    public required ToggleButton sortByRarityButton;

    const int InSight = 5;

    float usualRoom;
    bool isMaximized;

    public OrderedDelegate<SortingFlags> SortClicked { get; } = new();

    public OrderedDelegate MassAutoUpgradeClicked { get; } = new();

    /// <summary>Or made small again.</summary>
    public OrderedDelegate Maximized { get; } = new();

    IEnumerable<ToggleButton> SortButtons =>
        [sortByNewButton, sortByScoreButton, sortByLevelButton, sortByRarityButton];

    protected override void OnModelChanged(AvailableRodsModel? oldModel, AvailableRodsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        sortByNewButton.IsToggled = newModel.HasFlag(SortingFlags.ByNew);
        sortByLevelButton.IsToggled = newModel.HasFlag(SortingFlags.ByLevel);
        sortByRarityButton.IsToggled = newModel.HasFlag(SortingFlags.ByRarity);
        sortByScoreButton.IsToggled = !SortButtons.Any(each => each != sortByScoreButton && each.IsToggled);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowSortBar);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(massAutoUpgradeButton.OnClick, MassAutoUpgradeClicked.Invoke);
        Listen(
            massAutoUpgradeTooltip.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(
                        massAutoUpgradeTooltip,
                        "rods_auto_upgrade_tooltip",
                        true,
                        TooltipPosition.AboveRight
                    ),
                    true
                )
        );
        foreach (var button in SortButtons)
            Listen(button.OnClick, () => Sort(button));
        Listen(maximizeButton.OnClick, () => Maximize(!isMaximized));
    }

    /// <summary>Those that all hang in sight need none of that.</summary>
    void ShowSortBar()
    {
        rodsAmount.Text = Phrasel.GetPhrasel("gear.rods", Model.Rods.Count);
        moreRods.Active = Model.Rods.Count == 1;
        sortBar.Active = isMaximized || Model.Rods.Count > InSight;
    }

    public void Maximize(bool isLarge)
    {
        if (isLarge == isMaximized)
            return;
        isMaximized = isLarge;
        if (isLarge)
            usualRoom = rodSortView.RoomBehind;
        rodSortView.RoomBehind = isLarge ? 0 : usualRoom;
        rodDetailsView.Node.Active = !isLarge;
        rodScrollView.RodElement = isLarge ? RodOnWall.Half : RodOnWall.Row;
        Maximized.Invoke();
    }

    /// <summary>What to do next has the room of the button while there is none.</summary>
    public void ShowMassAutoUpgrade(bool isActive, int rods, bool showNotification)
    {
        massAutoUpgradeButton.Node.Active = isActive;
        massAutoUpgradeButton.Interactable = rods > 0;
        mergeShade.Tint = rods > 0 ? Colour.White : RodOnWall.InShade;
        massAutoUpgradeText.Text = Phrasel.GetPhrasel(rods > 0 ? "gear.merge" : "rods_auto_upgrade_merge", rods);
        massAutoUpgradeTooltip.Node.Active = isActive && rods == 0;
        massAutoUpgradeTutorialIcon.Active = showNotification;
        nextStep.Node.RoomBefore = isActive ? 460 : 0;
    }

    public void ShowNextStep(NextGearStep? step)
    {
        nextStep.Node.Active = step is not null;
        if (step is not null)
            nextStep.Setup(step);
    }

    /// <summary>One order at a time; among equals the best comes first.</summary>
    void Sort(ToggleButton pressed)
    {
        foreach (var other in SortButtons.Where(each => each != pressed))
            other.IsToggled = false;
        sortByScoreButton.IsToggled |= !pressed.IsToggled;
        SortClicked.Invoke(
            SortingFlags.ByScore
                | (sortByNewButton.IsToggled ? SortingFlags.ByNew : 0)
                | (sortByLevelButton.IsToggled ? SortingFlags.ByLevel : 0)
                | (sortByRarityButton.IsToggled ? SortingFlags.ByRarity : 0)
        );
    }
}
