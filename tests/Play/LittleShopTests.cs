using Tarnhook.Engine;
using Tarnhook.Features.LittleShops;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>The shop that comes on Thursdays.</summary>
public sealed class LittleShopTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30, DayOfWeek.Thursday));

    public LittleShopTests()
    {
        played.ReachMainScreen();
        played.Until(() => Shops.AvailableStandaloneShops.ActiveShopsCount == 1);
        Have(100);
        Assert.True(Shops.OpenStandaloneShop());
        played.UntilOpen<StandaloneShopState>();
        played.Engine.Run(60);
    }

    public void Dispose() => played.Dispose();

    Game Game => played.Game;
    StandaloneShopManager Shops => Game.StandaloneShopManager;
    StandaloneShopModel Shop => Shops.AvailableStandaloneShops.ActiveShops.Single();
    int Tokens => Game.PlayerManager.Player.Resources.GetOrCreateResource("default").Amount;

    [Fact]
    public void What_is_bought_comes_first_then_the_bar_runs_and_brings_its_present()
    {
        var dearest = Shop.Offers.MaxBy(each => each.PointsForPurchase)!;
        var bar = Shop.ProgressBarModel!;
        Press(dearest);
        played.UntilOpen<RewardsWindowState>();
        // It waits until the player looks at it.
        Assert.Equal("0/15", played.Find<StandaloneShopProgressBarView>().amountText.Text);
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        // 30 points: one present at 15, and 15 of the 25 for the next.
        played.UntilOpen<StandaloneShopState>();
        Assert.False(played.Find<StandaloneShopOfferView>().buyButton.IsInteractable());
        played.Engine.Run(60);
        played.UntilOpen<RewardsWindowState>();
        Assert.Equal((100 - 30, 1, 15), (Tokens, bar.ThresholdIndex, bar.Points));
        Assert.False(dearest.CanBeBought);
        Assert.Equal("15/25", played.Find<StandaloneShopProgressBarView>().amountText.Text);
    }

    /// <summary>Else it comes with the next purchase, or with the next start.</summary>
    [Fact]
    public void Who_is_led_elsewhere_by_what_he_has_bought_takes_the_present_along()
    {
        Press(Shop.Offers.MaxBy(each => each.PointsForPurchase)!);
        played.UntilOpen<RewardsWindowState>();
        var bought = played.Window;
        Game.GameStateMachine.BackToMainscreen();
        played.Until(() => played.Window is RewardsWindowState present && present != bought);
    }

    [Fact]
    public void What_is_too_dear_stays_and_so_does_the_bar()
    {
        Have(4);
        Press(Shop.Offers.MinBy(each => each.PointsForPurchase)!);
        // It names the ways to more tokens.
        played.UntilOpen<CurrencyNavigationPopupState>();
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<StandaloneShopState>();
        Assert.Equal((4, 0), (Tokens, Shop.ProgressBarModel!.Points));
        Assert.True(Shop.Offers.All(each => each.CanBeBought));
    }

    [Fact]
    public void From_a_popup_above_it_the_way_leads_back_to_the_same_shop()
    {
        Have(4);
        Press(Shop.Offers.MinBy(each => each.PointsForPurchase)!);
        played.UntilOpen<CurrencyNavigationPopupState>();
        Game.ShortcutManager.Open(new(ShortcutType.STANDALONE_SHOP));
        played.UntilOpen<StandaloneShopState>();
        Assert.Single(Game.GameStateMachine.States.OfType<StandaloneShopState>());
    }

    /// <summary>Else what has told him where to get them still lies above it.</summary>
    [Fact]
    public void Who_has_fetched_the_tokens_that_he_lacked_is_back_at_what_he_wanted()
    {
        Have(4);
        Press(Shop.Offers.MinBy(each => each.PointsForPurchase)!);
        played.UntilOpen<CurrencyNavigationPopupState>();
        Game.ShopManager.OpenShop(ShopEnterModel.FromEventGoal());
        played.UntilOpen<ShopWindowState>();
        Have(30);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<StandaloneShopState>();
    }

    [Fact]
    public void The_way_back_from_it_leads_to_the_large_shop_it_was_found_in()
    {
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        Assert.True(Shops.OpenStandaloneShop());
        played.UntilOpen<StandaloneShopState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<StandaloneShopMainView>().closeButton);
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        Assert.IsType<ShopWindowState>(played.Window);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void With_the_shop_its_window_goes(bool isCovered)
    {
        if (isCovered)
        {
            played.Engine.Tap(played.Find<StandaloneShopProgressBarView>().detailButton);
            played.UntilOpen<StandaloneShopThresholdsWindowState>();
            played.Engine.Run(30);
        }
        Shops.AvailableStandaloneShops.Update(
            new()
            {
                shops =
                {
                    new Protocol.StandaloneShop
                    {
                        shopId = Shop.Id,
                        status = Protocol.FeatureCommons.Status.ACTIVE,
                        timeToRefresh = 1,
                    },
                },
            }
        );
        if (isCovered)
        {
            played.Until(() => Shops.AvailableStandaloneShops.ActiveShopsCount == 0);
            Game.GameStateMachine.RemoveLastState();
        }
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(0, Shops.AvailableStandaloneShops.ActiveShopsCount);
    }

    void Press(StandaloneShopOfferModel offer)
    {
        var cards = new List<StandaloneShopOfferView>();
        SceneTree.Top.All(cards);
        var card = cards.Single(each =>
            each.Model.PointsText == $"+{offer.PointsForPurchase}" && each.Model.State == "active"
        );
        played.Engine.Tap(card.buyButton);
    }

    void Have(int tokens)
    {
        Game.Command("Wallet.Add", ("resource", "default"), ("amount", tokens - Tokens));
        played.Until(() => Tokens == tokens);
    }
}
