using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>Sells everything at once that packs have given and that the player needs no more.</summary>
sealed class SpareSale
{
    readonly Game game;
    readonly BoosterSummarySellAllView view;
    readonly BoosterSummarySellAllViewModel spare;
    bool isSelling;

    /// <param name="observer">Of the window: the prices follow what the player has.</param>
    public SpareSale(
        Game game,
        BoosterSummarySellAllView view,
        IEnumerable<ClaimableRewardPartModel> parts,
        IObserver observer
    )
    {
        (this.game, this.view, spare) = (game, view, new(parts));
        foreach (var item in spare.Lures.Values)
            observer.Observe((LureModel)item.Model, RefreshSellPrices);
        foreach (var item in spare.SkillTokens.Values)
            observer.Observe((SkillTokenModel)item.Model, RefreshSellPrices);
        RefreshSellPrices();
    }

    void RefreshSellPrices()
    {
        if (!LiveContent.SellSettings.SellInBoostersEnabled)
            return;
        view.Show(
            BoosterSummarySellAllViewModel.GetSellAllPrice(spare.Lures.Values),
            () => MainThread.Forget(Sell(() => game.LureManager.SellLures(spare.Lures.Values.Where(IsForSale)))),
            BoosterSummarySellAllViewModel.GetSellAllPrice(spare.SkillTokens.Values),
            () =>
                MainThread.Forget(
                    Sell(() => game.SkillTreeManager.SellSkillTokens(spare.SkillTokens.Values.Where(IsForSale)))
                )
        );
    }

    static bool IsForSale(SellableItem item) => item.IsSellable;

    async Task Sell(Func<Task> sale)
    {
        if (isSelling)
            return;
        isSelling = true;
        try
        {
            await sale();
            Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        }
        finally
        {
            isSelling = false;
            RefreshSellPrices();
        }
    }
}
