using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>Shows the gear of one fishery at a time.</summary>
public sealed class GearMainController : BaseMainController<GearMainView, GearStateModel, GearContext>
{
    FisheryListController pickerController = null!;
    RodPanelController rodPanelController = null!;
    PerksPanelController perksPanelController = null!;
    SkillTreePanelController skillTreePanelController = null!;

    /// <summary>On the tile of each water.</summary>
    readonly Dictionary<FisheryModel, AmountNotificationCounter> waiting = [];
    readonly AmountNotificationCounter newRods = new();
    readonly AmountNotificationCounter emptyPlaces = new();
    HappyHourTabModel perksTab = null!;
    bool isShownOpen;

    FisheryModel Fishery => Model.SelectedFishery.Value!;

    List<RodModel> Rods => RodsOf(Fishery);

    List<RodModel> RodsOf(FisheryModel fishery) =>
        [.. Context.Game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(fishery.ExtendedGearModel?.Id ?? "")];

    /// <summary>Nothing is new behind a lock.</summary>
    List<RodModel> ToLookAt(FisheryModel fishery) =>
        fishery.ExtendedGearModel is { RodsFullyUnlocked: true }
        && !LockFeature.GetLockModel(LockFeatureType.GEAR).Locked
            ? RodsOf(fishery)
            : [];

    /// <summary>New rods, and places for perks that are free.</summary>
    IEnumerable<IAmountNotification> WaitingAt(FisheryModel fishery) =>
        ToLookAt(fishery)
            .Concat<IAmountNotification>(
                LockFeature.GetLockModel(LockFeatureType.LICENCE_LOCK).Locked
                    ? []
                    : fishery.ExtendedGearModel?.PerkSlots ?? []
            );

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        pickerController = new();
        rodPanelController = new();
        perksPanelController = new();
        skillTreePanelController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var fisheries = Context
            .Game.FisheryManager.AllFisheries.Where(fishery =>
                fishery.FisheryLock is not ({ HasDateLock: true } or { HasChinaLock: true })
            )
            .OrderByDescending(fishery => fishery.IsPartOfSeason)
            .ThenBy(fishery => fishery.Order)
            .ThenBy(fishery => fishery.MinimalLevel)
            .ToList();
        Model.InitialFishery ??= Context.Game.FisheryManager.GetFishery(Model.InitialRod?.Fishery?.Id);
        Model.SelectedFishery.SetDataWithoutNotify(
            Model.InitialFishery ?? Context.Game.FisheryManager.CurrentFisheryModel ?? fisheries[0]
        );
        SetupChild(
            pickerController,
            View.picker,
            new FisheryListModel(
                [.. fisheries.Select(fishery => new FisheryWrapperModel(fishery, waiting[fishery] = new()))],
                Fishery,
                StartFromTop: false
            )
        );
        ShowTabs();
    }

    /// <summary>A page that is still locked says so on its tab; who asks for it sees the first that is open.</summary>
    void ShowTabs()
    {
        HappyHourTabModel Tab(
            GearPanelType type,
            string key,
            LockFeatureType feature,
            AmountNotificationCounter? notification = null
        )
        {
            var tab = new HappyHourTabModel(type, Model.PanelType, Phrasel.GetPhrasel(key), feature);
            tab.WithNotification(notification);
            return tab;
        }
        perksTab = Tab(GearPanelType.PERKS, "gearWindowPerksTab", LockFeatureType.LICENCE_LOCK, emptyPlaces);
        IReadOnlyList<HappyHourTabModel> tabs =
        [
            Tab(GearPanelType.RODS, "gearWindowRodsTab", LockFeatureType.GEAR, newRods),
            perksTab,
            Tab(GearPanelType.SKILL_TREE, "ST_tab", LockFeatureType.SKILL_TREE_LOCK),
        ];
        List<GearPanelType> open =
        [
            .. tabs.Where(tab => tab.LockFeatureModel is not { Locked: true }).Select(tab => tab.Value),
        ];
        if (open.Count > 0 && !open.Contains(Model.PanelType.Value))
            Model.PanelType.SetDataWithoutNotify(open[0]);
        View.tabsContainer.Setup(new TkUniformListAdapter<HappyHourTabModel>(HappyHourTabElement.Tab, tabs));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.PanelType, _ => ShowPanel());
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, MarkHappyHour);
        foreach (var fishery in waiting.Keys)
            ModelObserver.Observe(fishery, FollowLock);
    }

    void ShowPanel()
    {
        var shown = Model.PanelType.Value;
        Context.Game.LevelManager.FirstTimes.Find($"{shown}");
        View.rodPanelView.Node.Active = shown == GearPanelType.RODS;
        View.perksPanelView.Node.Active = shown == GearPanelType.PERKS;
        View.meadow.Active = shown == GearPanelType.SKILL_TREE;
        View.skillTreePanelView.Node.Active = shown == GearPanelType.SKILL_TREE;
        if (shown != GearPanelType.RODS)
            MarkRodsAsSeen();
        ShowFishery();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(pickerController.OnFisherySelected, ChangeFishery);
        Dispatcher.RegisterEvent(Context.Game.GearManager.OnSuperchargedRodsRefreshed, CountNews);
    }

    /// <summary>Rods may have come while another window was open.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        CountNews();
    }

    void CountNews()
    {
        newRods.Set(ToLookAt(Fishery));
        foreach (var (fishery, counter) in waiting)
            counter.Set(WaitingAt(fishery));
    }

    /// <summary>However he leaves: the keys are a way out, too.</summary>
    protected override void OnReleaseState()
    {
        MarkRodsAsSeen();
        base.OnReleaseState();
    }

    void ChangeFishery(FisheryWrapperModel wrapper)
    {
        if (wrapper.Fishery == Fishery)
            return;
        MarkRodsAsSeen();
        Model.SelectedFishery.Value = wrapper.Fishery;
        ShowFishery();
    }

    void MarkHappyHour() =>
        perksTab.HasHappyHourEffect.Value = Context.Game.HappyHoursManager.CheckPerkBonusForFishery(Fishery.Id);

    /// <summary>Waters open and close while one looks at them.</summary>
    void FollowLock()
    {
        if (Fishery.IsUnlocked == isShownOpen)
            return;
        perksPanelController.ForceNextSetup = View.perksPanelView.ForceNextSetup = true;
        skillTreePanelController.ForceNextSetup = View.skillTreePanelView.ForceNextSetup = true;
        ShowFishery();
    }

    void ShowFishery()
    {
        isShownOpen = Fishery.IsUnlocked;
        MarkHappyHour();
        CountNews();
        emptyPlaces.Set(Fishery.ExtendedGearModel?.PerkSlots ?? []);
        MainThread.Forget(RequestRods());
        if (Model.PanelType.Value == GearPanelType.SKILL_TREE)
        {
            ShowSkills();
            return;
        }
        if (Model.PanelType.Value == GearPanelType.PERKS)
        {
            // A few waters are fished without one.
            View.perksPanelView.Node.Active = Fishery.ExtendedGearModel is not null;
            if (Fishery.ExtendedGearModel is { } gear)
                SetupChild(
                    perksPanelController,
                    View.perksPanelView,
                    new GearPerksPanelModel(
                        gear,
                        Fishery,
                        gear.PerkSlots.FirstOrDefault() is { } first
                            && Context.Game.LicenceVouchersManager.GetAvailableVouchersCountForPerkSlot(
                                first,
                                ignoreSlotStatus: true
                            ) > 0
                    )
                );
            return;
        }
        ShowRods();
    }

    /// <summary>On every page: the tab counts the new ones.</summary>
    async Task RequestRods()
    {
        if (Fishery.HasUpdatedRodsThisSession || !Fishery.IsUnlocked)
            return;
        var asked = Fishery;
        asked.MarkAsRodsUpdatedThisSession();
        await Context.Game.GearManager.RequestAllRodsFromFishery(asked.Id);
        // A wall with rods on it follows them by itself.
        if (
            Status != Status.Destroyed
            && asked == Fishery
            && Model.PanelType.Value == GearPanelType.RODS
            && View.rodPanelView.Model is { RodsLocked: true }
        )
            ShowRods();
    }

    /// <summary>The fish of the lure from which the player comes is chosen, but only once.</summary>
    void ShowSkills()
    {
        var tree =
            Context.Game.SkillTreeManager.GetSkillTreeForFishery(Fishery.Id)
            ?? new SkillTreeModel(null, Fishery, Context.Game.PlayerManager.Player.Backpack);
        if (Model.InitialLure is { } lure)
            tree.SelectFishSkill(lure);
        Model.InitialLure = null;
        SetupChild(skillTreePanelController, View.skillTreePanelView, tree);
    }

    void ShowRods()
    {
        var (fishery, rods) = (Fishery, Rods);
        SetupChild(
            rodPanelController,
            View.rodPanelView,
            new RodPanelModel
            {
                Fishery = fishery,
                InitialRod = Model.InitialRod,
                Rods = () => RodsOf(fishery),
                SelectedRod = Model.SelectedRod,
                OpenPage = page => Model.PanelType.Value = page,
                RodsLocked = rods.Count == 0 || fishery.ExtendedGearModel is not { RodsFullyUnlocked: true },
            }
        );
    }

    void MarkRodsAsSeen() => Context.Game.GearManager.MarkRodsAsSeen(Rods, null);
}
