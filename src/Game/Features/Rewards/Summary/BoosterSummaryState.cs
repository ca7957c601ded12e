using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <param name="Parts">Claimed already.</param>
public sealed record BoosterSummaryModel(IReadOnlyList<ClaimableRewardPartModel> Parts) : IModel;

/// <summary>The services of the window that shows what several packs have brought.</summary>
public sealed class BoosterSummaryContext : RewardsContext;

/// <summary>Everything that several rewards have brought, with their packs already open.</summary>
public sealed class BoosterSummaryState
    : BaseWindowState<
        BoosterSummaryState,
        BoosterSummaryController,
        BoosterSummaryMainView,
        BoosterSummaryModel,
        BoosterSummaryContext
    >,
        IOneOfMany,
        IHandsOut;

/// <inheritdoc cref="BoosterSummaryState"/>
public sealed class BoosterSummaryController
    : BaseMainController<BoosterSummaryMainView, BoosterSummaryModel, BoosterSummaryContext>,
        IHasCurrencies
{
    /// <summary>One for all packs: whichever is looked at, a card is sold once.</summary>
    BoosterSummarySellAllViewModel spare = null!;
    SpareSale? sale;

    public IEnumerable<ResourceModel> Currencies =>
        SpareSale.GetCurrencies(Context.Game.PlayerManager.Player.Resources);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.summary.upgradeClicked, new QuickUpgrade(Context.Game, View.summary).Upgrade);
        Dispatcher.RegisterEvent(View.summary.rewardClicked, Explain);
        Dispatcher.RegisterEvent(View.summary.sellClicked, (item, coins) => sale?.Sell(item, coins));
        Dispatcher.RegisterEvent(View.IconClicked, Show);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        spare = new(Model.Parts);
        sale = new(Context.Game, View.summary, spare, ModelObserver);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Show(null);
    }

    /// <param name="pack">None for all of them together.</param>
    void Show(ClaimableRewardPartModel? pack)
    {
        Sound.PlaySoundEffect(SoundName.OPEN_BOOSTER_SUMMARY);
        View.Select(pack);
        View.summary.Show(
            new(
                pack ?? ClaimableRewardPartModel.Together(Model.Parts),
                Context.Game.PlayerManager.Player.Resources,
                spare
            )
        );
    }

    void Explain(RewardData reward) => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
}
