using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>Deals the cards of a pack. Each waits for the player, who can hurry everything with a press.</summary>
public sealed class BoosterCardsController
    : BaseController<BoosterCardsWindow, ClaimableRewardPartModel, BoosterCardsWindowModel, BoosterCardsContext>,
        IHasCurrencies
{
    /// <summary>Who still presses from card to card has not seen yet that this is the list of them.</summary>
    const float SeenAfter = .6f;

    float shownAt;
    bool isOpening;
    bool isInHurry;
    SpareSale? sale;

    /// <summary>The player is only asked which cards he keeps: whoever asks shows the rest.</summary>
    public bool AsksOnly { get; set; }

    /// <summary>Told once, when the cards are the player's.</summary>
    public Action? SummaryShown { get; set; }
    public bool IsSummaryShown { get; private set; }
    public bool CanLeave => IsSummaryShown && Clock.Now - shownAt >= SeenAfter;
    public bool CanSkip => View.skipButton.Node.ActiveInTree;
    public IEnumerable<ResourceModel> Currencies =>
        SpareSale.GetCurrencies(Context.Game.PlayerManager.Player.Resources);

    protected override BoosterCardsWindowModel CreateViewModel()
    {
        MarkChampionship();
        return new(Model, Context.Game.PlayerManager.Player.Resources);
    }

    /// <summary>The server tells it only of lures to choose from.</summary>
    void MarkChampionship()
    {
        var counting = Context.Game.ChampionshipManager.CurrentFishes.ToHashSet();
        foreach (var item in Model.Lures)
            item.IsInChampionship |= item.Item.Fish is { } fish && counting.Contains(fish.Id);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.skip, Skip);
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Close);
        Dispatcher.RegisterEvent(View.upgradeClicked, new QuickUpgrade(Context.Game, View.summary).Upgrade);
        Dispatcher.RegisterEvent(View.summary.rewardClicked, Explain);
        Dispatcher.RegisterEvent(View.summary.sellClicked, (item, coins) => sale?.Sell(item, coins));
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.MainClicked, OnKey);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (isOpening)
            return;
        isOpening = true;
        Model.SetupActiveCoupon(Context.Game.CouponsManager.LastActivatedCoupon);
        MainThread.Forget(Open());
    }

    async Task Open()
    {
        if (AsksOnly)
            Skip();
        await View.OpenPack();
        var isFirst = true;
        while (!IsOver && ViewModel.Deal.Next() is { } item)
        {
            if (item is ClaimableRewardDraftItemModel draft)
            {
                if (await View.Choose(draft) is { } chosen)
                    ViewModel.Deal.Choose(draft, chosen);
            }
            else if (!isInHurry)
                await View.Deal(item, waitForPress: isFirst);
            isFirst = false;
        }
        if (AsksOnly)
            Context.GoBackToPreviousState();
        else
            ShowSummary();
    }

    bool IsOver => IsSummaryShown || Status == Status.Destroyed;

    /// <summary>For who does not want to see card after card. What he may choose is still his choice.</summary>
    public void Skip()
    {
        if (IsOver)
            return;
        isInHurry = true;
        if (Model.HasOpenChoice)
            View.HurryToChoice();
        else
            ShowSummary();
    }

    void ShowSummary()
    {
        if (IsOver)
            return;
        (IsSummaryShown, shownAt) = (true, Clock.Now);
        Model.AutoChooseDrafts();
        Model.AutoSaveGainedLureAmount();
        View.ShowSummary();
        sale = new(Context.Game, View.summary, ViewModel.Spare, ModelObserver);
        SummaryShown?.Invoke();
    }

    /// <summary>The summary has a main button of its own.</summary>
    void OnKey()
    {
        if (!IsSummaryShown && !View.Choice.OnKey())
            View.OnCardClicked();
    }

    void Close()
    {
        if (CanLeave)
            Context.GoBackToPreviousState();
    }

    void Explain(RewardData reward) => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
}
