using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LittleShops;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Framework.Common;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Every answer that a store can give, with the trial store in its place.</summary>
public sealed class PaymentTests : IDisposable
{
    /// <summary>The first heap of a kind is larger by half.</summary>
    const int Pearls = 80 + 40;

    readonly PlayedGame played;

    public PaymentTests()
    {
        PaymentManager.Configured = () => new TrialStore();
        played = new(new Trial(Level: 30, DayOfWeek.Thursday), new TrialReceipts());
        Begin();
    }

    public void Dispose()
    {
        (PaymentManager.Configured, TrialStore.Answer) = (null, null);
        played.Dispose();
    }

    Game Game => played.Game;
    int Owned => Game.PlayerManager.Player.Resources.HardCurrency.Amount;

    IShopItem Heap => Game.ShopCategoriesManager.GetCategory("pearls")!.GetShopItem("pearls.small")!;

    void Begin()
    {
        played.ReachMainScreen();
        played.Until(() => Game.PaymentManager.IsInitialized);
    }

    [Theory]
    [InlineData(TrialAnswer.Pay, Pearls)]
    [InlineData(TrialAnswer.PayAndTellTwice, Pearls)]
    [InlineData(TrialAnswer.Cancel, 0)]
    [InlineData(TrialAnswer.Decline, 0)]
    [InlineData(TrialAnswer.Defer, 0)]
    public void What_is_paid_comes_once_and_what_is_not_costs_nothing(TrialAnswer answer, int brings)
    {
        var before = Owned;
        var bought = Buy(answer);
        played.Until(() => bought.IsCompleted);
        Assert.Equal(brings > 0, bought.Result is not null);
        if (bought.Result is { } reward)
            Claim(reward);
        // The store goes on telling what nobody has finished.
        played.Engine.Run(200);
        Assert.Equal(before + brings, Owned);
        Assert.Equal(answer is TrialAnswer.Decline or TrialAnswer.Defer, played.Window is SimplePopupState);
    }

    [Fact]
    public void What_the_game_hears_of_only_after_its_next_start_comes_then_and_once()
    {
        // What was won on the way to this level is out of the way then.
        played.Restart();
        Begin();
        var before = Owned;
        Buy(TrialAnswer.PayAndTellLater);
        played.Until(() => FileUtils.FileExists("trialStore"));
        Assert.Equal(before, Owned);
        for (int start = 0; start < 2; start++)
        {
            // The program begins anew, and so does its store.
            PaymentManager.Configured = () => new TrialStore();
            played.Restart();
            // On the way to the main screen lies whatever waits.
            Begin();
            played.Until(() => Owned == before + Pearls);
            played.Engine.Run(200);
            Assert.Equal(before + Pearls, Owned);
        }
    }

    [Fact]
    public void The_starter_pack_is_sold_once()
    {
        var starter = Game.ShopCategoriesManager.GetCategory("offers")!.GetShopItem("starter")!;
        Assert.True(starter.IsBuyable);
        TrialStore.Answer = _ => TrialAnswer.Pay;
        var bought = Game.ShopManager.Buy(starter, PurchaseSourceType.SHOP_DIRECT);
        played.Until(() => bought.IsCompleted);
        Assert.NotNull(bought.Result);
        played.Until(() => !starter.IsBuyable);
    }

    [Theory]
    [InlineData(TrialAnswer.Pay, 250)]
    [InlineData(TrialAnswer.Cancel, 0)]
    public void A_little_shop_sells_for_money_too_and_its_bar_runs(TrialAnswer answer, int brings)
    {
        var shops = Game.StandaloneShopManager;
        played.Until(() => shops.AvailableStandaloneShops.ActiveShopsCount == 1);
        var shop = shops.AvailableStandaloneShops.ActiveShops.Single();
        var pearls = shop.Offers.Single(each => each.InAppPrice is not null);
        var before = Owned;
        TrialStore.Answer = _ => answer;
        shops.OpenStandaloneShop(shop);
        played.UntilOpen<StandaloneShopState>();
        played.Engine.Run(60);
        // It lies at the front.
        played.Engine.Tap(played.Find<StandaloneShopOfferView>().buyButton);
        if (brings > 0)
        {
            played.UntilOpen<RewardsWindowState>();
            played.Engine.Run(120);
            played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
            // Its points have filled the first stretch.
            played.UntilOpen<StandaloneShopState>();
            played.Engine.Run(60);
            played.UntilOpen<RewardsWindowState>();
        }
        played.Engine.Run(60);
        Assert.Equal((before + brings, brings == 0), (Owned, pearls.CanBeBought));
    }

    Task<ClaimableRewardModel?> Buy(TrialAnswer answer)
    {
        TrialStore.Answer = _ => answer;
        return Game.ShopManager.Buy(Heap, PurchaseSourceType.SHOP_DIRECT);
    }

    void Claim(ClaimableRewardModel reward)
    {
        Game.ClaimableRewardManager.ClaimReward(reward);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        played.UntilOpen<MainScreenWindowState>();
    }
}
