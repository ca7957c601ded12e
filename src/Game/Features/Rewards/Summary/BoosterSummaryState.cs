using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Net;
using Tarnhook.Player;

namespace Tarnhook.Features.Rewards;

/// <param name="Parts">Claimed already.</param>
public sealed record BoosterSummaryModel(IReadOnlyList<ClaimableRewardPartModel> Parts) : IModel;

/// <summary>The services of the window that shows what several packs have brought.</summary>
public sealed class BoosterSummaryContext : RewardsContext
{
    [Inject]
    public LureManager LureManager { get; private set; } = null!;
}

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
    bool isSelling;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.summary.upgradeClicked, Upgrade);
        Dispatcher.RegisterEvent(View.summary.sellClicked, (lure, amount) => MainThread.Forget(Sell(lure, amount)));
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.OPEN_BOOSTER_SUMMARY);
        View.summary.Show(new(ClaimableRewardPartModel.Together(Model.Parts)));
    }

    void Upgrade(LureModel lure) =>
        Context.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure, CheckFreeUpgrade: true));

    /// <summary>One sale at a time. The card follows the lure, so the button goes with the copies.</summary>
    async Task Sell(LureModel lure, int amount)
    {
        if (isSelling)
            return;
        isSelling = true;
        try
        {
            await Context.LureManager.SellLure(lure, amount);
            Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        }
        catch (UnansweredException e)
        {
            Log.Error($"Lure {lure.Id} was not sold: {e.Message}");
        }
        finally
        {
            isSelling = false;
        }
    }
}
