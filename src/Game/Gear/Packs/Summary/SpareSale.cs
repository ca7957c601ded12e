using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>Sells what packs have given and the player needs no more, card by card or all at once: one sale at a time.</summary>
sealed class SpareSale
{
    readonly Game game;
    readonly BoosterSummaryElement view;
    readonly BoosterSummarySellAllViewModel spare;
    bool isSelling;

    /// <param name="observer">Of the window: the prices follow what the player has.</param>
    public SpareSale(Game game, BoosterSummaryElement view, BoosterSummarySellAllViewModel spare, IObserver observer)
    {
        (this.game, this.view, this.spare) = (game, view, spare);
        foreach (var item in spare.All)
            observer.Observe((UpdatableModel)item.Model, RefreshSellPrices);
        RefreshSellPrices();
    }

    /// <summary>What the design shows while there is something to sell, or else all that the player can pay with.</summary>
    public static IEnumerable<ResourceModel> GetCurrencies(ResourcesModel wallet) =>
        LiveContent.SellSettings.TopBarResources is { Count: > 0 } some
            ? some.Select(wallet.GetOrCreateResource)
            : new CurrencyPanelModel(wallet).ActiveResources;

    /// <param name="coins">They fly from the button that was pressed.</param>
    public void Sell(SellableItem item, ResourceAnimationData coins) => SellAll([item], coins);

    void RefreshSellPrices()
    {
        if (!LiveContent.SellSettings.SellInBoostersEnabled)
            return;
        view.SellAll.Show(
            BoosterSummarySellAllViewModel.GetSellAllPrice(spare.Lures.Values),
            coins => SellAll(spare.Lures.Values, coins),
            BoosterSummarySellAllViewModel.GetSellAllPrice(spare.SkillTokens.Values),
            coins => SellAll(spare.SkillTokens.Values, coins)
        );
    }

    void SellAll(IEnumerable<SellableItem> items, ResourceAnimationData coins)
    {
        if (!isSelling)
            MainThread.Forget(DoSell([.. items.Where(item => item.IsSellable)], coins));
    }

    async Task DoSell(SellableItem[] items, ResourceAnimationData coins)
    {
        isSelling = true;
        var amounts = Array.ConvertAll(items, item => item.SellableAmount);
        try
        {
            await (
                items is [{ Model: SkillTokenModel }, ..]
                    ? game.SkillTreeManager.SellSkillTokens(items)
                    : game.LureManager.SellLures(items)
            );
        }
        catch
        {
            // Nobody has bought them, so they are for sale again.
            foreach (var (item, amount) in items.Zip(amounts))
            {
                item.Add(amount);
                ((UpdatableModel)item.Model).NotifyChanged();
            }
            throw;
        }
        finally
        {
            isSelling = false;
        }
        Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        if (!view.IsDestroyed)
            await view.Flights.Run(coins, view.Node.Lifetime);
    }
}
