using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Leads through the album: a fishery, one of its lures, and everything about that one.</summary>
public sealed class LuresAlbumMainController
    : BaseMainController<LuresAlbumMainView, LuresAlbumWindowModel, LuresAlbumContext>
{
    /// <summary>A page of the album.</summary>
    public sealed record FisheryAlbumModel(FisheryModel Fishery, List<LureModel> Lures);

    readonly List<FisheryAlbumModel> fisheries = [];
    readonly LuresAlbumCurrentSelectionModel currentSelectionModel = new();
    FisheryListController fisheryListController = null!;
    LuresListController luresListController = null!;
    LuresAlbumControlPanelController controlPanelController = null!;
    LuresAlbumFishInfoController fishInfoController = null!;
    LuresAlbumDebugPanelController debugPanelController = null!;
    LureModel? currentInitLure;
    LureModel? watched;
    FisheryModel? resumeFisheryChange;
    bool isPaused;

    PlayerModel Player => Context.Game.PlayerManager.Player;

    public void ForceChangeFisheryOnResume(FisheryModel fishery) =>
        resumeFisheryChange = fishery == currentSelectionModel.SelectedFishery ? null : fishery;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        fisheryListController = new();
        luresListController = new();
        controlPanelController = new();
        fishInfoController = new();
        debugPanelController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        FindFisheries();
        ChooseFirst();
        ShowFisheries(Model.StartFromTop);
        View.luresListView.HasOwnChoice = Model.LureModel is { } wanted && wanted == currentSelectionModel.SelectedLure;
        SetupChild(luresListController, View.luresListView, GetLuresListModel());
        SetupChild(fishInfoController, View.fishInfoView, currentSelectionModel);
        SetupChild(controlPanelController, View.controlPanelView, currentSelectionModel);
        SetupChild(
            debugPanelController,
            View.debugPanelView,
            new LuresAlbumDebugPanelModel(currentSelectionModel, () => LuresOfSelectedFishery)
        );
        View.collectionButton.Node.Active = Model.CollectionsEnabled;
        if (LiveContent.AlbumSettings.FishSpeedInAlbum is > 0 and var speed)
            View.fishView.Fish.Calm = speed;
        ShowPage();
        SelectLure(currentSelectionModel.SelectedLure);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(fisheryListController.OnFisherySelected, OnFisherySelected);
        Dispatcher.RegisterEvent(luresListController.OnLureSelected, SelectLure);
        Dispatcher.RegisterEvent(luresListController.OnStartHide, View.fishView.Hide);
        Dispatcher.RegisterEvent<Colour>(
            View.backgroundView.OnBackgroundAmbientColorChanged,
            View.fishView.SetAmbientColor
        );
        Dispatcher.RegisterEvent(debugPanelController.RefreshWindow, DebugRefreshWindow);
        Dispatcher.RegisterEvent(debugPanelController.GetBackToPreviousState, () => Context.GoBackToPreviousState());
        Dispatcher.RegisterEvent(View.collectionButton.OnClick, ShowCollection);
        Dispatcher.RegisterEvent(View.variantsButton.OnClick, ShowVariants);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, ShowHappyHour);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        isPaused = true;
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (!isPaused)
            return;
        isPaused = false;
        FollowLures();
        if (resumeFisheryChange is { } fishery)
        {
            resumeFisheryChange = null;
            fisheryListController.SelectFisheryManually(fishery);
            return;
        }
        // A window above may have changed what is shown here.
        currentSelectionModel.CurrentRod = GetRodForLure(currentSelectionModel.SelectedLure);
        View.fishView.Show(currentSelectionModel.SelectedLure);
        currentSelectionModel.NotifyChanged();
        controlPanelController.RefreshPowerScore();
    }

    /// <summary>Some may have come or gone while another window was open.</summary>
    void FollowLures()
    {
        List<FisheryAlbumModel> before = [.. fisheries];
        fisheries.Clear();
        FindFisheries();
        if (
            before.Count == fisheries.Count
            && before.Zip(fisheries).All(pair => pair.First.Lures.SequenceEqual(pair.Second.Lures))
        )
            return;
        if (!LuresOfSelectedFishery.Contains(currentSelectionModel.SelectedLure!))
            ChooseFirst();
        ShowAnew();
    }

    /// <summary>Fisheries that open first come first, and in each of them the rarest lure.</summary>
    void FindFisheries()
    {
        if (fisheries.Count > 0)
            return;
        var pages =
            from lure in Player.Backpack.Lures
            where lure.Fishery is not null
            group lure by Context.Game.FisheryManager.GetFishery(lure.Fishery!.Id) into page
            where page.Key is not null && Context.Game.FisheryManager.IsKnown(page.Key)
            orderby page.Key.MinimalLevel
            select new FisheryAlbumModel(
                page.Key,
                [
                    .. page.Where(lure => lure.IsVisibleInCardAlbum && Model.FilterLures(lure))
                        .OrderBy(lure => lure.OrderInAlbum),
                ]
            );
        fisheries.AddRange(pages.Where(page => page.Lures.Count > 0));
        // Waters of events: their lures are only looked at.
        fisheries.AddRange(
            from fishery in Context.Game.FisheryManager.DynamicFisheryModels
            where Context.Game.FisheryManager.IsForLevel(fishery)
            orderby fishery.MinimalLevel
            let lures = fishery.PlayerLures.Where(lure => Model.FilterLures(lure)).OrderBy(lure => lure.OrderInAlbum)
            where lures.Any()
            select new FisheryAlbumModel(fishery, [.. lures])
        );
    }

    void ShowCollection() =>
        Context.ChangeState<FisheryCollectionWindowState, FisheryCollectionModel>(
            new([.. fisheries.Select(page => page.Fishery)], Context.Game.FisheryManager.CurrentFisheryModel)
        );

    void ChooseFirst()
    {
        var lure = Model.LureModel is { IsVisibleInCardAlbum: true } wanted
            ? wanted
            : Player.Backpack.Lures.FirstOrDefault(each => each.IsEquipped);
        currentSelectionModel.SelectedFishery = (PageOf(lure?.Fishery?.Id) ?? fisheries.FirstOrDefault())?.Fishery;
        currentInitLure = lure is { IsLimited: true, Limit.Visible: false } ? null : lure;
        currentSelectionModel.SelectedLure = GetCurrentLureForSelectedFishery();
    }

    FisheryAlbumModel? PageOf(string? fisheryId) => fisheries.Find(page => page.Fishery.Id == fisheryId);

    List<LureModel> LuresOfSelectedFishery => PageOf(currentSelectionModel.SelectedFishery?.Id)?.Lures ?? [];

    /// <summary>The one that was asked for, the one on the line, or one that everybody has.</summary>
    LureModel? GetCurrentLureForSelectedFishery()
    {
        var lures = LuresOfSelectedFishery;
        var wanted = currentInitLure;
        currentInitLure = null;
        return lures.Find(lure => lure == wanted)
            ?? lures.Find(lure => lure.IsEquipped && (!lure.IsLimited || lure.Limit.Visible))
            ?? lures.Find(lure => lure.Rarity == LureRarity.BASIC)
            ?? lures.FindLast(lure => lure.Rarity == LureRarity.COMMON)
            ?? lures.FirstOrDefault();
    }

    LuresListModel GetLuresListModel() => new(LuresOfSelectedFishery, currentSelectionModel.SelectedLure);

    void OnFisherySelected(FisheryWrapperModel wrapper)
    {
        if (wrapper.Fishery == currentSelectionModel.SelectedFishery)
            return;
        currentSelectionModel.SelectedFishery = wrapper.Fishery;
        currentSelectionModel.SelectedLure = GetCurrentLureForSelectedFishery();
        ShowLures();
    }

    void ShowFisheries(bool startFromTop) =>
        SetupChild(
            fisheryListController,
            View.fisheryListView,
            new FisheryListModel(
                [.. fisheries.Select(page => new FisheryWrapperModel(page.Fishery))],
                currentSelectionModel.SelectedFishery,
                startFromTop
            )
        );

    void ShowLures()
    {
        ShowPage();
        luresListController.Setup(GetLuresListModel());
        SelectLure(currentSelectionModel.SelectedLure);
    }

    /// <summary>The same page with the same lure, from what the player has now.</summary>
    void DebugRefreshWindow()
    {
        fisheries.Clear();
        FindFisheries();
        ShowAnew();
    }

    void ShowAnew()
    {
        ShowFisheries(startFromTop: false);
        // The list marks the first one by itself, but no other after that.
        if (currentSelectionModel.SelectedFishery is { } fishery)
            fisheryListController.SelectFisheryManually(fishery);
        ShowLures();
    }

    void ShowPage()
    {
        if (currentSelectionModel.SelectedFishery is not { } fishery)
            return;
        View.backgroundView.Show(fishery.AlbumMaterialProperties);
        Context.Game.FishScoreManager.OnFisherySelected(fishery);
        if (fishery.StarMeter is not null)
            fishInfoController.RefreshStarMeter(fishery.Id);
        controlPanelController.RefreshPowerScore();
    }

    void SelectLure(LureModel? lure)
    {
        ModelObserver.DetachFrom(watched);
        watched = lure;
        // Cards of it may come while the player looks at it.
        ModelObserver.Observe(lure, currentSelectionModel.NotifyChanged);
        currentSelectionModel.SelectedLure = lure;
        currentSelectionModel.CurrentRod = GetRodForLure(lure);
        if (lure is { IsNew: true })
            Context.Game.LureManager.MarkLureAsSeen(lure.Id);
        View.fishView.Show(lure);
        View.colours.Show(lure?.Fish);
        ShowHappyHour();
        if (lure is not null)
            Context.Game.FtueTriggerInputManager.OnLureSelected(lure);
        currentSelectionModel.NotifyChanged();
    }

    void ShowHappyHour() =>
        View.happyHours.Active =
            currentSelectionModel.SelectedLure is { } lure
            && Context.Game.HappyHoursManager.CheckForBonus(lure, HappyHourBonusType.VARIANT);

    void ShowVariants()
    {
        if (currentSelectionModel.SelectedLure is { Fish: not null } lure)
            MainThread.Forget(Context.Game.FishVariantManager.ShowVariantsForFish(lure));
    }

    RodModel? GetRodForLure(LureModel? lure) =>
        lure is { IsAvailable: true }
        && Context.Game.FisheryManager.GetFishery(lure.Fishery?.Id)
            is { ExtendedGearModel: { AreRodsLocked: false, RodsUnlockedByLevel: true } gear }
            ? Player.Backpack.GetRodsForExtendedGearId(gear.Id).FirstOrDefault(rod => rod.IsLureAssigned(lure.Id))
            : null;
}
