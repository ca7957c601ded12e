using Tarnhook.Player;
using Tarnhook.Rules.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>Makes a rod better out of others like it.</summary>
public sealed class RodUpgradeWindowState
    : BaseWindowState<
        RodUpgradeWindowState,
        RodUpgradeWindowController,
        RodUpgradeWindowView,
        UpgradeRodWindowModel,
        RodUpgradeWindowViewModel,
        GearContext
    >
{
    public override void OnNativeBackButtonClicked()
    {
        if (!Controller.IsUpgrading)
            base.OnNativeBackButtonClicked();
    }
}

/// <summary>What the window shows of the choice.</summary>
public sealed class RodUpgradeWindowViewModel
{
    public RodModel RodToUpgradeModel { get; set; } = null!;

    /// <summary>Every place has a rod.</summary>
    public UpdatableModel<bool> IsConfirmButtonEnabled { get; } = new(false);

    /// <summary>There are enough rods for the places that are left.</summary>
    public UpdatableModel<bool> IsAutoSelectButtonEnabled { get; } = new(false);

    /// <summary>A place is free, and there is no rod for it.</summary>
    public UpdatableModel<bool> IsRodListEmpty { get; } = new(false);
}

/// <inheritdoc cref="RodUpgradeWindowState"/>
public sealed class RodUpgradeWindowController
    : BaseMainController<RodUpgradeWindowView, UpgradeRodWindowModel, RodUpgradeWindowViewModel, GearContext>
{
    RodScrollController rodScrollController = null!;
    List<NewRodThumbnailModel> places = [];
    bool wasOnLine;

    /// <summary>From the press on: what it has brought is left with a button of its own.</summary>
    public bool IsUpgrading { get; private set; }

    EnhanceRodsModel Rods => Model.EnhanceRodsModel;
    int FreePlaces => Rods.MaxRodsToAdd - Rods.AddedRods.Count;

    List<RodModel> Eligible => Rods.AvailableRodsModel?.Rods.FindAll(rod => !Rods.AddedRods.Contains(rod)) ?? [];

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rodScrollController = new(HandleResourceRodClicked);
    }

    protected override RodUpgradeWindowViewModel CreateViewModel() => new() { RodToUpgradeModel = Model.RodToUpgrade };

    protected override void SetupControllers()
    {
        base.SetupControllers();
        wasOnLine = Model.RodToUpgrade.IsOnLine;
        SetupChild(
            rodScrollController,
            View.rodScrollView,
            new ScrollableRodThumbnailsElementModel(
                Rods,
                RodThumbnailFlags.ALLOW_NOTHING,
                [rod => !Rods.AddedRods.Contains(rod)]
            )
        );
        places = Enumerable
            .Range(0, Rods.MaxRodsToAdd)
            .Select(_ =>
            {
                var place = new NewRodThumbnailModel(null, Rods, RodThumbnailFlags.ALLOW_ADD_BUTTONS);
                place.SetLevelOverride(Model.RodToUpgrade.Level);
                return place;
            })
            .ToList();
        View.ShowPlaces(places, HandlePlaceClicked, Explain);
        HandleOrderChanged();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Rods.OrderChanged, HandleOrderChanged);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnConfirmButtonClicked, HandleConfirmButtonClicked);
        Dispatcher.RegisterEvent(View.OnAutoSelectButtonClicked, HandleAutoSelectButtonClicked);
        Dispatcher.RegisterEvent(
            View.OnDebugFreeUpgradeButtonClicked,
            () => Context.Game.GearManager.EvolveRodForFree(Model.RodToUpgrade.InstanceId, OnEvolveRodReply)
        );
        Dispatcher.RegisterEvent(View.InfoButtonClicked, () => Explain(Model.RodToUpgrade));
        Dispatcher.RegisterEvent(View.doneButton.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        foreach (var place in places)
            place.Dispose();
    }

    void HandleOrderChanged()
    {
        for (var i = 0; i < places.Count; i++)
            places[i].UpdateRodModel(Rods.AddedRods.ElementAtOrDefault(i));
        var eligible = Eligible.Count;
        ViewModel.IsConfirmButtonEnabled.Value = Rods.MaxRodsAdded && !IsUpgrading;
        ViewModel.IsAutoSelectButtonEnabled.Value = FreePlaces > 0 && eligible >= FreePlaces && !IsUpgrading;
        ViewModel.IsRodListEmpty.Value = eligible == 0 && FreePlaces > 0;
    }

    void Explain(RodModel rod)
    {
        if (!IsUpgrading)
            Context.Game.GearManager.OpenRodInfo(rod);
    }

    void HandleResourceRodClicked(RodModel rod)
    {
        if (FreePlaces > 0 && !IsUpgrading)
            Rods.AddOrReplaceRod(rod);
    }

    void HandlePlaceClicked(NewRodThumbnailModel place)
    {
        if (place.RodModel is { } rod && !IsUpgrading)
            Rods.AddOrRemoveRod(rod);
    }

    /// <summary>Those that are missed least.</summary>
    void HandleAutoSelectButtonClicked()
    {
        if (FreePlaces < 1 || IsUpgrading)
            return;
        var chosen = Eligible
            .OrderBy(rod => !GearManager.CanRodBeUsedAsMassAutoUpgradeResource(rod))
            .ThenBy(rod => rod.BestScore)
            .Take(FreePlaces)
            .ToList();
        Context.Game.GearManager.MarkRodsAsSeen(chosen, null);
        foreach (var rod in chosen)
            Rods.AddOrReplaceRod(rod);
    }

    async Task HandleConfirmButtonClicked()
    {
        if (IsUpgrading || !Rods.MaxRodsAdded)
            return;
        SetUpgrading(true);
        var isMeant =
            FindInUse() is { } used && Rods.AddedRods.Contains(used)
                ? await IsMeant("rodUpgrade.inUse", "rodUpgrade.inUse.text")
                : !Rods.AddedRods.Exists(StaysBetter) || await IsMeant("rodUpgrade.better", "rodUpgrade.better.text");
        if (!isMeant)
        {
            OnEvolveRodFailed();
            return;
        }
        Context.Game.GearManager.EvolveRod(
            Model.RodToUpgrade,
            [.. Rods.AddedRods],
            OnEvolveRodReply,
            OnEvolveRodFailed
        );
    }

    /// <summary>The one that would be missed: of several with lures it is the one on the line.</summary>
    RodModel? FindInUse() =>
        RodComparison.InUse(
            [.. Context.Game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(Model.RodToUpgrade.ExtendedGearId)],
            [.. Context.Game.FisheryManager.GetFishery(Model.RodToUpgrade.Fishery?.Id)?.AvailableLures ?? []]
        );

    /// <summary>Than the one that it is used up for, even with the star which that gets.</summary>
    bool StaysBetter(RodModel rod) =>
        rod.BestScore - Model.RodToUpgrade.BestScore > RodWorth.ToChange(rod.Level, rod.Level + 1);

    async Task<bool> IsMeant(string title, string text)
    {
        var question = Context.Game.PopupsManager.OpenLossPopup(title, text, yesId: "rods_auto_upgrade_merge");
        return await question.WaitForResult<PopupButtonType>() == PopupButtonType.Ok && Status != Status.Destroyed;
    }

    void OnEvolveRodReply()
    {
        var rod = Model.RodToUpgrade;
        if (Status != Status.Destroyed)
            View.PlayAnimation(rod, isNewOnLine: rod.IsOnLine && !wasOnLine);
    }

    void OnEvolveRodFailed()
    {
        if (Status != Status.Destroyed)
            SetUpgrading(false);
    }

    void SetUpgrading(bool isUpgrading)
    {
        IsUpgrading = isUpgrading;
        View.CanClose = !isUpgrading;
        HandleOrderChanged();
    }
}
