using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What can be done with the selected lure.</summary>
public sealed class LuresAlbumControlPanelViewModel : UpdatableModel
{
    public bool LureUpgradable { get; set; }
    public bool IsUpgradeAffordable { get; set; }

    /// <summary>What it takes to have the lure, or the next level of it.</summary>
    public string Hint { get; set; } = "";

    /// <summary>There is a popup with the ways to it.</summary>
    public bool HasNavigationPopupEnabled { get; set; }

    /// <summary>What the upgrade adds to the player's strength; 0 for what is not known.</summary>
    public double PowerScore { get; set; }
    public RodModel? Rod { get; set; }
    public int UpgradeExpReward { get; set; }

    /// <summary>How heavy its fish are, and will be; none for a lure that any fish takes.</summary>
    public string UpgradeWeights { get; set; } = "";
    public bool IsEquipButtonEnabled { get; set; }

    /// <summary>The lure is for another water: whoever fishes with it goes there.</summary>
    public bool IsElsewhere { get; set; }

    /// <summary>Of a lure in the dark: there are copies enough to see what it is.</summary>
    public bool IsMysteriousFishUncoverButtonEnabled { get; set; }

    /// <summary>Of one that has been there: what its fish brings.</summary>
    public bool IsMysteriousFishRewardsButtonEnabled { get; set; }

    /// <summary>Copies are of no use any more.</summary>
    public bool IsLureSellable { get; set; }

    /// <summary>How much of what makes its fish heavier the player has; none for a lure without a fish.</summary>
    public WeightBonusesInfoModel? WeightBonusesInfo { get; set; }

    /// <summary>By what share each of them makes its fish heavier.</summary>
    public WeightBonusesInfoModel Heavier { get; set; } = new(0, 0, 0);

    /// <summary>The player is on his way, and can do nothing else.</summary>
    public bool IsBusy { get; set; }
}

/// <summary>Upgrades the selected lure, or goes fishing with it.</summary>
public sealed class LuresAlbumControlPanelController
    : BaseController<
        LuresAlbumControlPanelView,
        LuresAlbumCurrentSelectionModel,
        LuresAlbumControlPanelViewModel,
        LuresAlbumContext
    >
{
    PriceController upgradePriceController = null!;
    PriceController sellPriceController = null!;

    LureModel? Lure => Model.SelectedLure;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        upgradePriceController = new();
        sellPriceController = new();
    }

    protected override LuresAlbumControlPanelViewModel CreateViewModel() => new();

    /// <summary>Asks what the upgrades of this water would add.</summary>
    public void RefreshPowerScore()
    {
        if (Context.Game.PlayerManager.IsPowerScoreEnabled && Model.SelectedFishery is { } fishery)
            MainThread.Forget(RefreshPowerScore(fishery.Id));
    }

    async Task RefreshPowerScore(string fisheryId)
    {
        await Context.Game.PowerScoreManager.RefreshLureUpgradePowerScoresForFishery(fisheryId);
        if (Status == Status.Destroyed || ViewModel is null || Lure is not { } lure)
            return;
        ViewModel.PowerScore = Context.Game.PowerScoreManager.GetPowerScoreForLureUpgrade(lure);
        ViewModel.NotifyChanged();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnCurrentSelectionChanged);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnUpgradeLureButtonClick, OnUpgradeLureButtonClick);
        Dispatcher.RegisterEvent(View.OnEquipButtonClick, OnEquipButtonClick);
        Dispatcher.RegisterEvent(View.OnTutorialButtonClick, OnTutorialButtonClick);
        Dispatcher.RegisterEvent(View.OnRodButtonClick, OnRodButtonClick);
        Dispatcher.RegisterEvent(View.OnLicenceButtonClick, () => OpenGear(GearPanelType.PERKS));
        Dispatcher.RegisterEvent(View.OnSkillTreeButtonClick, () => OpenGear(GearPanelType.SKILL_TREE));
        Dispatcher.RegisterEvent(View.OnSellLureButtonClick, OnSellLureButtonClick);
        Dispatcher.RegisterEvent(View.OnFindButtonClick, OnFindButtonClick);
        Dispatcher.RegisterEvent(View.OnMysteriousFishUncoverButtonClick, OnMysteriousFishUncoverButtonClick);
        Dispatcher.RegisterEvent(View.OnMysteriousFishRewardsButtonClick, OnMysteriousFishRewardsButtonClick);
    }

    protected override void SetupView(LuresAlbumControlPanelViewModel model)
    {
        base.SetupView(model);
        OnCurrentSelectionChanged();
    }

    void OnCurrentSelectionChanged()
    {
        if (Lure is not { } lure || ViewModel is null)
            return;
        var next = lure.NextUpgrade;
        var offer = Context.Game.LureManager.GetOffer(lure);
        ViewModel.LureUpgradable = offer is not null;
        ViewModel.Hint = GetHint(lure);
        ViewModel.HasNavigationPopupEnabled =
            ViewModel.Hint.Length > 0 && lure.IsNavigationPopupEnabled && Model.SelectedFishery is { IsUnlocked: true };
        ViewModel.PowerScore = Context.Game.PlayerManager.IsPowerScoreEnabled
            ? Context.Game.PowerScoreManager.GetPowerScoreForLureUpgrade(lure)
            : 0;
        ViewModel.Rod = Model.CurrentRod;
        ViewModel.UpgradeExpReward = ViewModel.LureUpgradable ? next!.FusionExpReward : 0;
        ViewModel.UpgradeWeights =
            ViewModel.LureUpgradable && lure.Fish is not null
                ? $"{CardUpgradeElement.WeightFormatYEET(lure.Upgrades[lure.Level].Weight, false)} → {CardUpgradeElement.WeightFormatYEET(next!.Weight, false)}"
                : "";
        ViewModel.IsEquipButtonEnabled = lure.IsAvailable && Model.SelectedFishery is { IsUnlocked: true };
        ViewModel.IsElsewhere = Model.SelectedFishery != Context.Game.FisheryManager.CurrentFisheryModel;
        ViewModel.IsMysteriousFishUncoverButtonEnabled = lure is { IsUncovered: false, IsReadyToUncover: true };
        ViewModel.IsMysteriousFishRewardsButtonEnabled = lure is { IsMysteriousLure: true, IsUncovered: true };
        ViewModel.IsUpgradeAffordable = true;
        if (offer is not null)
        {
            ShowPrice(offer);
            ViewModel.IsUpgradeAffordable = Context.Game.ShopManager.HasResources(offer);
        }
        ViewModel.IsLureSellable = lure.IsSellable;
        if (lure is { IsSellable: true, SellPrice: { } paid })
            SetupChild(sellPriceController, View.sellLurePriceView, new PriceModel(paid));
        ViewModel.WeightBonusesInfo = null;
        ViewModel.NotifyChanged();
        Context.Game.FishScoreManager.GetFishScoreData(lure, FishScoreTargetWindow.FishAlbum, OnFishScoreDataReceived);
    }

    /// <summary>The player may be at another lure by now.</summary>
    void OnFishScoreDataReceived(FishScoreUIData? data)
    {
        if (Status == Status.Destroyed || data is null || data.LureId != Lure?.Id)
            return;
        ViewModel.WeightBonusesInfo = LiveContent.GearManagerSettings.WeightBonusSettingsEnabled
            ? data.WeightBonuses
            : null;
        ViewModel.Heavier = GetHeavier(Lure);
        ViewModel.NotifyChanged();
    }

    WeightBonusesInfoModel GetHeavier(LureModel lure)
    {
        var (water, helpers) = (Model.SelectedFishery, Context.Game.PlayerManager.Player.Equipment.GetUsedBuffsIds());
        return new(
            Model.CurrentRod?.Properties.Sum(each => each.GetWeightBonus(lure, helpers)) ?? 0,
            (water?.ExtendedGearModel?.Perks ?? [])
                .Where(perk => perk.PerkModel?.Fish == lure.Fish)
                .Sum(perk => perk.GetEffect(ExtendedGearPerkEffectType.GPE_FISH_WEIGHT)?.Value ?? 0) / 100,
            (Context.Game.SkillTreeManager.GetSkillTreeForFishery(water?.Id ?? "")?.AllSkills ?? [])
                .Where(skill => skill.Type == SkillType.Weight && skill.IsActive(lure, inCompetition: false))
                .Sum(skill => skill.CurrentLevelModel?.Value ?? 0)
        );
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Context.Game.FishScoreManager.DisconnectFromFishScoreEvent(OnFishScoreDataReceived);
    }

    void OpenGear(GearPanelType page) =>
        Context.ChangeState<GearWindowState, GearStateModel>(
            new(page)
            {
                InitialFishery = Model.SelectedFishery,
                InitialRod = Model.CurrentRod,
                InitialLure = Lure,
            }
        );

    void OnSellLureButtonClick()
    {
        if (Lure is { IsSellable: true } lure)
            Context.ChangeState<SellPopupState, BasePackElementModel>(new LurePackElementModel(lure));
    }

    string GetHint(LureModel lure)
    {
        if (lure.IsMysteriousLure)
            return "";
        if (!lure.IsAvailable)
            return lure.Rarity == LureRarity.BASIC ? ""
                : Model.SelectedFishery is { IsUnlocked: false } fishery ? fishery.WhenItOpens()
                : Phrasel.GetPhrasel("album.inPacks");
        var missing = (lure.NextUpgrade?.FusionQuantity ?? 0) - lure.RedundantLuresAmount;
        return missing > 0 ? Phrasel.GetPhrasel("album.missingCopies", missing) : "";
    }

    void ShowPrice(SinglePriceContentModel price) =>
        SetupChild(upgradePriceController, View.upgradeLurePriceView, new PriceModel(price));

    void OnUpgradeLureButtonClick()
    {
        if (Lure is not { } lure || !ViewModel.LureUpgradable)
            return;
        Context.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
            new(lure, CheckFreeUpgrade: true, UpgradeAtOnce: true)
        );
    }

    void OnMysteriousFishUncoverButtonClick()
    {
        if (Lure is { IsUncovered: false } lure)
            Context.ChangeState<MysteriousFishUncoverWindowState, LureModel>(lure);
    }

    void OnMysteriousFishRewardsButtonClick()
    {
        if (Lure is { } lure)
            MysteriousFishRewardsPreviewWindowState.Open(Context.Game, lure);
    }

    void OnFindButtonClick()
    {
        if (Lure is { NavigationPopup: { } ways } lure)
            Context.ChangeState<NavigationPopupState, NavigationPopupModel>(new(ways, new LurePackElementModel(lure)));
    }

    void OnEquipButtonClick()
    {
        // Whoever still presses for a better lure, whose window has gone by itself, does not want to leave the album.
        if (Lure is not { } lure || ViewModel.IsBusy || Context.Game.GameStateMachine.HasJustLeft)
            return;
        SetBusy(true);
        Context.Game.LureManager.GoFishing(lure, () => SetBusy(false));
    }

    void OnRodButtonClick(RodModel rod)
    {
        if (LiveContent.GearManagerSettings.WeightBonusSettingsEnabled)
            Context.ChangeState<GearWindowState, GearStateModel>(
                new() { InitialFishery = Context.Game.FisheryManager.GetFishery(rod.Fishery?.Id), InitialRod = rod }
            );
        else
            Context.Game.GearManager.OpenRodInfo(rod);
    }

    void OnTutorialButtonClick()
    {
        if (LiveContent.GetFeatureTutorialWindowContentModel("fishing_gear_manager_feature") is { } help)
            Context.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help);
    }

    void SetBusy(bool isBusy)
    {
        if (ViewModel is null)
            return;
        ViewModel.IsBusy = isBusy;
        ViewModel.NotifyChanged();
    }
}
