using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Messages;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>Upgrades a lure, level after level, until the copies are used up.</summary>
public sealed class CardUpgradeMainController
    : BaseMainController<CardUpgradeWindowMainView, CardUpgradeWindowModel, CardUpgradeViewModel, CardUpgradeContext>
{
    readonly CardUpgradeElement cardUpgradeElement = new();
    PriceController singleUpgradePriceController = null!;
    PriceController multiUpgradePriceController = null!;

    /// <summary>Of each level that can be had at once.</summary>
    List<PriceContentModel> multiUpgradePrices = [];
    LureCardController lureCardController = null!;
    bool isSingleUpgradeForFreeForced;

    /// <summary>From the press to the end of the joy: nothing else can be pressed meanwhile.</summary>
    bool isUpgrading;
    bool isJoyful;

    /// <summary>The first one of all: there is time to look at it.</summary>
    bool isFirst;

    /// <summary>Another window has been open since the prices were shown.</summary>
    bool wasCovered;

    /// <summary>He comes back from the packs of a new level.</summary>
    bool hasCelebrated;

    /// <summary>The last step that copies and coins allow has been taken, or the last one that the player wants.</summary>
    bool isDone;

    /// <summary>Upgrades that have been enjoyed here.</summary>
    int joys;

    LureModel Lure => Model.Lure;
    bool IsUpgradeable => Lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE;

    bool IsFree => Model.CheckFreeUpgrade && Context.Game.LureManager.IsFreeLureUpgradeAvailable();

    /// <summary>Whoever has spent his coins is not asked for more.</summary>
    bool IsNextAffordable =>
        IsFree
        || Context.Game.LureManager.GetUpgradePrice(Lure) is not { } price
        || Context.Game.ShopManager.HasResources(price);

    /// <summary>Nothing more can be had here: the window will go.</summary>
    bool IsLast => !IsUpgradeable || !IsNextAffordable;

    /// <summary>An upgrade that is given away has to be taken. What it has brought is seen on the way out.</summary>
    public void OnNativeBackButtonClicked()
    {
        if (isSingleUpgradeForFreeForced || isUpgrading)
            return;
        Context.GoBackToPreviousState();
        CelebrateNewLevel();
    }

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        singleUpgradePriceController = new();
        multiUpgradePriceController = new();
        lureCardController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        lureCardController.ChangeLureWindowContext(LureWindowContext.SINGLE_LURE);
        SetupChild(lureCardController, View.cardMainView, Lure);
        lureCardController.SetIsClickable(false);
    }

    protected override CardUpgradeViewModel CreateViewModel()
    {
        KeepLevel();
        return new() { LureModel = Lure, CardUpgradeElement = cardUpgradeElement };
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Upgrade, OnSingleUpgrade);
        Dispatcher.RegisterEvent(View.MultiUpgrade, OnMultiUpgrade);
        // Who has pressed it himself may want to fish at once: only a second press of the same hand is too much.
        Dispatcher.RegisterEvent(View.Done, () => Leave(noticing: .4f));
        // It leads back by itself.
        Dispatcher.RegisterEvent(View.CloseButtonClicked, () => CelebrateNewLevel());
        Dispatcher.RegisterEvent(View.OnSimulatedScoreDepleted, RequestFishScoreData);
    }

    protected override void SetupView(CardUpgradeViewModel model)
    {
        isSingleUpgradeForFreeForced = Model.ForceSingleUpgradeAsFree;
        View.CanClose = !isSingleUpgradeForFreeForced;
        View.upgradeButton.IsMain = View.doneButton.IsMain = !Model.ComesByItself;
        View.closeButton!.IsMain = Model.ComesByItself;
        base.SetupView(model);
        EnableButtons(!isUpgrading && !PaysAtOnce);
        // Back from the question about pearls: what he has been promised for them stays.
        if (isUpgrading)
            return;
        ShowSinglePrice();
        RequestScores();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // The player could not pay, and has closed the message that told him so.
        if (isUpgrading && !isJoyful && !Context.Game.LureManager.WaitingForUpgradeReply)
            OnUpgradeFailed();
        // A window above may have done the rest.
        if (isUpgrading)
            return;
        if (isDone || !Lure.HasNextUpgrade)
            Context.GoBackToPreviousState();
        else if (wasCovered)
            ShowNow();
        wasCovered = false;
    }

    /// <summary>Copies, coins and even the level may be others than before.</summary>
    void ShowNow()
    {
        // A step that he has taken elsewhere is not the one that stands here.
        ViewModel.IsNext &= Lure.Level == cardUpgradeElement.Level;
        KeepLevel();
        ShowSinglePrice();
        EnableButtons(true);
        ViewModel.NotifyChanged();
        RequestScores();
        if (!hasCelebrated)
            return;
        hasCelebrated = false;
        MainThread.Forget(LetRead());
    }

    /// <summary>The prices lie where he has pressed "All mine", perhaps for one pack after the other: they stay grey at first.</summary>
    async Task LetRead()
    {
        EnableButtons(false);
        await Frames.Seconds(1.2f);
        if (Status != Status.Destroyed && !isUpgrading)
            EnableButtons(true);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        View.fishScorePanel.OnPause();
        wasCovered = true;
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Context.Game.FishScoreManager.DisconnectFromFishScoreEvent(OnFishScore);
        Context.Game.FishScoreManager.DisconnectFromFishScoreEvent(OnScoreTaken);
    }

    /// <summary>What the next level is worth, beside the numbers that are known.</summary>
    void RequestScores()
    {
        MainThread.Forget(RefreshPowerScore());
        if (!ViewModel.IsNext)
            RequestFishScoreData();
    }

    async Task RefreshPowerScore()
    {
        if (Lure.Fishery is not { } water || !Context.Game.PlayerManager.IsPowerScoreEnabled)
            return;
        await Context.Game.PowerScoreManager.RefreshLureUpgradePowerScoresForFishery(water.Id);
        if (Status != Status.Destroyed)
            ViewModel.PowerScore.Value = Context.Game.PowerScoreManager.GetPowerScoreForLureUpgrade(Lure);
    }

    void RequestFishScoreData() =>
        Context.Game.FishScoreManager.GetFishScoreData(Lure, FishScoreTargetWindow.LureUpgrade, OnFishScore);

    void OnFishScore(FishScoreUIData? score)
    {
        if (Status != Status.Destroyed)
            ViewModel.FishScoreData.Value = score;
    }

    void OnScoreTaken(FishScoreUIData? score)
    {
        if (Status != Status.Destroyed && score is not null)
            View.fishScorePanel.ShowTaken(score);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (PaysAtOnce)
            OnSingleUpgrade();
    }

    /// <summary>Who can't pay sees the window first, and not only what is missing.</summary>
    bool PaysAtOnce =>
        Model.UpgradeAtOnce
        && (
            IsFree
            || Lure.NextUpgrade?.UpgradePrice.DefaultPrice is { } price && Context.Game.ShopManager.HasResources(price)
        );

    void KeepLevel()
    {
        cardUpgradeElement.Setup(Lure, 0, true);
        cardUpgradeElement.TrackModelLevel = false;
    }

    void ShowSinglePrice()
    {
        if (Lure.NextUpgrade?.UpgradePrice.DefaultPrice is not { } price)
            return;
        var shown = isSingleUpgradeForFreeForced || IsFree ? price.Multiple(0) : price;
        SetupChild(singleUpgradePriceController, View.SingleUpgradePriceView, new PriceModel(shown));
        ShowMultiUpgrade();
    }

    /// <summary>Only for two levels or more.</summary>
    void ShowMultiUpgrade()
    {
        var settings = LiveContent.LureMultiUpgradeSettings;
        multiUpgradePrices =
            settings.Enabled && IsUpgradeable && !isSingleUpgradeForFreeForced && !IsFree
                ? GetMultiUpgradePrices(
                    settings.UpgradeToMaxEnabled == LureMultiUpgradeSettingsContentModel.UpgradeType.MAX_POSSIBLE
                )
                : [];
        bool hasSeveral = multiUpgradePrices.Count > 1;
        View.ShowMultiUpgrade(
            hasSeveral
                ? Phrasel
                    .GetPhrasel(settings.UpgradeButtonTextId)
                    .Replace("{LEVEL}", $"{Lure.Level + 1 + multiUpgradePrices.Count}")
                    .Replace("{X}", $"{multiUpgradePrices.Count}")
                : null
        );
        if (hasSeveral && MultiUpgradePrice.DefaultPrice is { } price)
            SetupChild(multiUpgradePriceController, View.multiUpgradePriceView, new PriceModel(price));
    }

    /// <summary>Pearls can stand for coins only where each of the levels has a price in them.</summary>
    PriceContentModel MultiUpgradePrice =>
        new(
            multiUpgradePrices.SelectMany(price =>
                multiUpgradePrices.TrueForAll(each => each.HasAlternativePrice) ? price.Prices : price.Prices.Take(1)
            )
        );

    /// <summary>One copy always stays: the lure itself.</summary>
    List<PriceContentModel> GetMultiUpgradePrices(bool alsoBeyondWallet)
    {
        List<PriceContentModel> prices = [];
        int copies = Lure.Amount,
            total = 0;
        foreach (var level in Lure.Upgrades.Skip(Lure.Level + 1))
        {
            copies -= level.FusionQuantity;
            if (copies < 1 || level.UpgradePrice.DefaultPrice is not { } price)
                break;
            total += price.Price;
            if (!alsoBeyondWallet && !Context.Game.ShopManager.HasResources(price.ResourceType, total))
                break;
            prices.Add(level.UpgradePrice);
        }
        return prices;
    }

    void OnMultiUpgrade()
    {
        if (isUpgrading || multiUpgradePrices.Count < 2)
            return;
        isUpgrading = true;
        EnableButtons(false);
        View.CanClose = false;
        Context.Game.LureManager.MultiUpgradeLure(
            Lure,
            MultiUpgradePrice,
            multiUpgradePrices,
            OnUpgraded,
            OnUpgradeFailed
        );
    }

    void OnSingleUpgrade()
    {
        if (isUpgrading || !IsUpgradeable)
            return;
        isUpgrading = true;
        isFirst = !Context.Game.PlayerManager.Player.Backpack.Lures.Any(each => each.Level > 0);
        EnableButtons(false);
        View.CanClose = false;
        if (isSingleUpgradeForFreeForced)
        {
            Lure.Update(1, Lure.Level + 1);
            OnUpgraded();
        }
        else if (IsFree)
            Context.Game.LureManager.UpgradeLureForFree(Lure, OnUpgraded, OnUpgradeFailed);
        else
            Context.Game.LureManager.UpgradeLure(Lure, OnUpgraded, OnUpgradeFailed);
    }

    void OnUpgraded()
    {
        // The window may have gone meanwhile; the lure is better all the same.
        if (Status == Status.Destroyed)
            return;
        isJoyful = true;
        Context.Game.PowerScoreManager.ShowPendingNotifications();
        isDone = IsLast;
        // The space bar goes back from now on, too.
        (ViewModel.HasTaken, View.upgradeButton.IsMain) = (true, false);
        View.ShowTaken(Lure);
        // One level brings the points that were promised.
        if (ViewModel.IsNext || Lure.Level > cardUpgradeElement.Level + 1)
            Context.Game.FishScoreManager.GetFishScoreData(Lure, FishScoreTargetWindow.LureUpgrade, OnScoreTaken);
        if (isDone)
            View.ShowDone();
        else
        {
            KeepLevel();
            ShowSinglePrice();
            ViewModel.IsNext = true;
            ViewModel.NotifyChanged();
            RequestScores();
        }
        View.PlayUpgradeAnimation(isGreat: isFirst || !Lure.HasNextUpgrade, OnUpgradeAnimationEnded);
    }

    void OnUpgradeAnimationEnded()
    {
        if (Status == Status.Destroyed)
            return;
        isUpgrading = isJoyful = false;
        // Coins that have come meanwhile change nothing: the button says already that it leads back.
        isDone |= IsLast;
        Continue();
        MainThread.Forget(LetReadAndGoOn(++joys));
    }

    /// <summary>
    /// Time to read it all, and to reach the button that leads back; whoever presses that goes at once. A new level comes
    /// only then: above what has brought it nobody would see that.
    /// </summary>
    async Task LetReadAndGoOn(int joy)
    {
        await Frames.Seconds(isDone ? 6 : 4);
        if (joy != joys || isUpgrading)
            return;
        if (isDone)
            Leave();
        else if (Status == Status.Active)
            CelebrateNewLevel();
    }

    /// <summary>Whoever presses on and on means nothing that lies below.</summary>
    void Leave(float noticing = .7f)
    {
        if (Status != Status.Active)
            return;
        // The window goes when the player comes back to it.
        isDone = true;
        if (CelebrateNewLevel())
            return;
        Context.Game.GameStateMachine.LeaveByItself(noticing);
        Context.GoBackToPreviousState();
    }

    /// <summary>One that a lure has brought elsewhere, such as beside its pack, waits for the main screen.</summary>
    bool CelebrateNewLevel()
    {
        if (!ViewModel.HasTaken || !Context.Game.LevelManager.CelebrateNow())
            return false;
        return hasCelebrated = true;
    }

    void OnUpgradeFailed()
    {
        if (Status == Status.Destroyed)
            return;
        isUpgrading = false;
        Continue();
        ViewModel.NotifyChanged();
    }

    void Continue()
    {
        isSingleUpgradeForFreeForced = false;
        View.CanClose = true;
        EnableButtons(true);
    }

    void EnableButtons(bool areReady) =>
        View.EnableButtons(canUpgrade: areReady && IsUpgradeable, canLeave: areReady && ViewModel.HasTaken);
}
