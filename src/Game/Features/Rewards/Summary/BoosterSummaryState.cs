using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;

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
    >;

/// <inheritdoc cref="BoosterSummaryState"/>
public sealed class BoosterSummaryController
    : BaseMainController<BoosterSummaryMainView, BoosterSummaryModel, BoosterSummaryContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.summary.upgradeClicked, Upgrade);
        Dispatcher.RegisterEvent(View.summary.sellClicked, new SpareCards(Context.Game).Sell);
        Dispatcher.RegisterEvent(View.IconClicked, Show);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        _ = new SpareSale(Context.Game, View.sellAll, Model.Parts, ModelObserver);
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
            new(pack ?? ClaimableRewardPartModel.Together(Model.Parts), Context.Game.PlayerManager.Player.Resources)
        );
    }

    void Upgrade(LureModel lure) =>
        Context.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
            new(lure, CheckFreeUpgrade: true, UpgradeAtOnce: true)
        );
}
