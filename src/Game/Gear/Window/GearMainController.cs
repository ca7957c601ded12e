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

    readonly AmountNotificationCounter newRods = new();

    FisheryModel Fishery => Model.SelectedFishery.Value!;

    List<RodModel> Rods => RodsOf(Fishery);

    List<RodModel> RodsOf(FisheryModel fishery) =>
        [.. Context.Game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(fishery.ExtendedGearModel?.Id ?? "")];

    /// <summary>Nothing is new behind a lock.</summary>
    List<RodModel> ToLookAt(FisheryModel fishery) =>
        fishery.ExtendedGearModel is { RodsFullyUnlocked: true } ? RodsOf(fishery) : [];

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        pickerController = new();
        rodPanelController = new();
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
                [.. fisheries.Select(fishery => new FisheryWrapperModel(fishery, new(ToLookAt(fishery))))],
                Fishery,
                StartFromTop: false
            )
        );
        ShowTabs();
        ShowFishery();
    }

    /// <summary>Pages that are still locked don't stand in the way, and rods alone need no tab.</summary>
    void ShowTabs()
    {
        Model.PanelType.SetDataWithoutNotify(GearPanelType.RODS);
        TabButtonModel Tab(GearPanelType type, string key, LockFeatureType feature) =>
            new TabButtonModel<GearPanelType>(type, Model.PanelType, Phrasel.GetPhrasel(key), feature);
        List<TabButtonModel> tabs =
        [
            Tab(GearPanelType.RODS, "gearWindowRodsTab", LockFeatureType.GEAR).WithNotification(newRods),
            Tab(GearPanelType.PERKS, "gearWindowPerksTab", LockFeatureType.LICENCE_LOCK),
            Tab(GearPanelType.SKILL_TREE, "ST_tab", LockFeatureType.SKILL_TREE_LOCK),
        ];
        tabs.RemoveAll(tab => tab.LockFeatureModel is { Locked: true });
        View.tabsContainer.Node.Active = tabs.Count > 1;
        View.tabsContainer.Setup(new TkUniformListAdapter<TabButtonModel>(TabButtons.Tab, tabs));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, MarkRodsAsSeen, OrderedDelegatePriority.Before);
        Dispatcher.RegisterEvent(pickerController.OnFisherySelected, ChangeFishery);
    }

    void ChangeFishery(FisheryWrapperModel wrapper)
    {
        if (wrapper.Fishery == Fishery)
            return;
        MarkRodsAsSeen();
        Model.SelectedFishery.Value = wrapper.Fishery;
        ShowFishery();
    }

    void ShowFishery()
    {
        ShowRods();
        if (Fishery.HasUpdatedRodsThisSession || !Fishery.IsUnlocked)
            return;
        var asked = Fishery;
        Context.Game.GearManager.RequestAllRodsFromFishery(
            asked.Id,
            () =>
            {
                asked.MarkAsRodsUpdatedThisSession();
                if (Status != Status.Destroyed && asked == Fishery)
                    ShowRods();
            }
        );
    }

    void ShowRods()
    {
        var rods = Rods;
        newRods.Set(ToLookAt(Fishery));
        SetupChild(
            rodPanelController,
            View.rodPanelView,
            new RodPanelModel
            {
                Fishery = Fishery,
                InitialRod = Model.InitialRod,
                Rods = () => Rods,
                SelectedRod = Model.SelectedRod,
                RodsLocked = rods.Count == 0 || Fishery.ExtendedGearModel is not { RodsFullyUnlocked: true },
            }
        );
    }

    void MarkRodsAsSeen() => Context.Game.GearManager.MarkRodsAsSeen(Rods, null);
}
