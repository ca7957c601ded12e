using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vip;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Mvc;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class ShopTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 60));

    public ShopTests()
    {
        played.ReachMainScreen();
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_card_is_taken_in_hand_chosen_three_times_and_paid_once()
    {
        var player = played.Game.PlayerManager.Player;
        var sonar = player.Backpack.Buffs.Single(buff => buff.ContentItem.Id == "sonar.buff");
        var (had, pearls) = (sonar.Amount, player.Resources.HardCurrency.Amount);
        var hand = Take("sonar.buff");
        played.Engine.Tap(hand.more);
        played.Engine.Tap(hand.more);
        played.Engine.Tap(hand.buy);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        played.UntilOpen<ShopWindowState>();
        played.Until(() => sonar.Amount != had);
        Assert.Equal((had + 3, pearls - 12), (sonar.Amount, player.Resources.HardCurrency.Amount));
        // Whoever wants more has it in his hand still.
        Assert.True(hand.Node.Active);
        played.Engine.Tap(hand.close);
        played.Until(() => !hand.Node.Active);
    }

    /// <summary>The price lies where "All mine" was.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_still_means_the_prize_does_not_buy_the_same_again(bool isImpatient)
    {
        var pearls = played.Game.PlayerManager.Player.Resources.HardCurrency;
        var hand = Take("sonar.buff");
        played.Engine.Run(60);
        played.Engine.Tap(hand.buy);
        played.UntilOpen<RewardsWindowState>();
        int paid = pearls.Amount;
        played.Engine.Run(60);
        if (isImpatient)
        {
            var button = hand.buy.Node;
            var at = button.ToScreen(new(button.Rect.At(.5f, .5f), 0));
            played.Engine.Tap(at);
            played.Engine.Run(36);
            played.Engine.Tap(at);
        }
        else
        {
            played.Until(() => played.Window is ShopWindowState { IsActive: true });
            played.Engine.Run(6);
            played.Engine.Tap(hand.buy);
        }
        played.Engine.Run(90);
        played.UntilOpen<ShopWindowState>();
        Assert.Equal(paid, pearls.Amount);
    }

    [Fact]
    public void Who_was_led_away_with_three_in_his_hand_takes_one_the_next_time()
    {
        var hand = Take("sonar.buff");
        var one = hand.amount.Text;
        played.Engine.Tap(hand.more);
        played.Engine.Tap(hand.more);
        Assert.NotEqual(one, hand.amount.Text);
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        Assert.Equal(one, Take("sonar.buff").amount.Text);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_single_thing_leaves_the_window_below_it_open(bool byKey)
    {
        var sonar = played.ShopGoods().Single(each => each.Id == "sonar.buff");
        played.Game.ShopManager.OpenItem(sonar, ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopItemPopupState>();
        played.Engine.Run(60);
        if (byKey)
            played.Engine.Tap(KeyCode.Escape);
        else
            played.Engine.Tap(played.Find<ShopItemPopup>().preview.close);
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        Assert.IsType<ShopWindowState>(played.Window);
    }

    /// <summary>Also where such a bundle names another shelf.</summary>
    [Fact]
    public void Bundles_for_guests_of_honour_lie_on_a_shelf_of_their_own()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var bundle = design.Root.shopBundleTable.Find(each => each.id == "starter")!;
        bundle.isVip = true;
        design.Root.shopCategoryTable.Add(
            new()
            {
                id = "honours",
                translationId = "shop.title",
                visible = true,
                shopItemType = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_VIP_OFFER,
            }
        );
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        played.ReachMainScreen();
        var server = new StubRequestProcessor();
        played.Game.ConnectionManager.Add(server);
        var offered = new OfferedBundle
        {
            id = "for-him",
            bundleId = bundle.id,
            purchaseLimit = 1,
            timeToExpire = 1000,
            type = OfferedBundle.Type.CYCLED_SEGMENTED,
        };
        server.GenerateAsynchronousResponse(new PlayerInfo { offeredBundles = { offered } });
        var shelf = Assert.Single(
            played.Game.ShopCategoriesManager.ShopCategories,
            each => each.GetShopItem(offered.id) is not null
        );
        Assert.Equal("honours", shelf.Id);
    }

    [Fact]
    public void Who_is_led_to_a_thing_that_is_not_sold_any_more_finds_the_shop()
    {
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Game.ShortcutManager.Open(
            new ShortcutContentModel(ShortcutType.SHOP).SetParameter(ShortcutParameterType.SHOP_ITEM_ID, "gone")
        );
        played.UntilOpen<ShopWindowState>();
    }

    /// <summary>Tokens say that they are sold in the shop, and honours lead there: it must not open once more above itself.</summary>
    [Fact]
    public void Who_is_led_from_the_shop_to_the_shop_finds_one()
    {
        var game = played.Game;
        var tokens = played.ShopGoods().Single(each => each.Id == "tokens");
        Assert.True(
            game.RewardManager.OnRewardClick(
                ModelHandlers.PackModelHandlerInstance.Convert(tokens.Reward!.FirstPackElement!)!
            )
        );
        played.UntilOpen<CurrencyNavigationPopupState>();
        game.ShortcutManager.Open(ShortcutContentModel.ToShop());
        played.UntilOpen<ShopWindowState>();
        Assert.Equal(2, game.GameStateMachine.States.Count());

        game.VipTiersManager.OpenVipTiers(VipStatusType.TopBar);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<VipTierTabView>().goToShopButton);
        played.UntilOpen<ShopWindowState>();
        Assert.Equal(2, game.GameStateMachine.States.Count());
    }

    [Fact]
    public void Nobody_leaves_before_he_sees_what_he_has_bought()
    {
        played.Engine.Tap(Take("sonar.buff").buy);
        var overlay = played.Find<ShopWindow>().ControlAccess!.Overlay;
        played.Until(() => overlay is OverlayView { IsHeld: true });
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        played.UntilOpen<ShopWindowState>();
        // The card that is still in his hand goes first.
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => !played.Find<ShopWindow>().preview.Node.Active);
        Assert.IsType<ShopWindowState>(played.Window);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void Who_comes_for_a_kind_of_thing_is_led_to_it()
    {
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromSC(), ShopItemType.PLAIN_BAIT);
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        var goods = played.Find<ShopWindow>().items;
        var place = Enumerable
            .Range(0, goods.Adapter!.Count)
            .First(i => goods.Adapter.GetModel(i) is IShopItem { ShopItemType: ShopItemType.PLAIN_BAIT });
        Assert.False(goods.IsElementAbove(place, 1) || goods.IsElementBelow(place));
    }

    [Fact]
    public void A_chain_is_sold_on_its_shelf_link_by_link()
    {
        played.Game.Command("Chains.Show", ("chain", "chain.tide"));
        played.Until(() => SceneTree.Top.Below<ChainSlot>() is not null);
        var chain = played.Game.ChainOfferManager.Offers["chain.tide"];
        var (gift, next) = (chain.LinkedOfferStates[0], chain.LinkedOfferStates[1]);
        // Who comes for one of them finds the chain.
        Assert.Contains(played.ShopGoods(), each => ShopHelper.IsOrHolds(each, next.LinkedOfferContentModel.Id));
        played.Engine.Run(60);
        var cards = Cards();
        // The second says why it can't be had yet.
        played.Engine.Tap(cards[1].lockedButton);
        played.Engine.Run(20);
        Assert.False(gift.IsBought);
        played.Engine.Tap(cards[0].buyButton);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        played.UntilOpen<ShopWindowState>();
        played.Until(() => gift.IsBought && next.IsFirst && Cards()[0].Model.Link == next);
    }

    static List<LinkedChainOfferSingleElement> Cards()
    {
        var cards = new List<LinkedChainOfferSingleElement>();
        SceneTree.Top.Below<ChainSlot>()!.links.All(cards);
        return cards;
    }

    [Fact]
    public void A_long_chain_shows_on_its_shelf_where_it_leads()
    {
        played.Game.Command("Chains.Show", ("chain", "chain.voyage"));
        played.Until(() => SceneTree.Top.Below<ChainSlot>() is not null);
        played.Engine.Run(60);
        var links = played.Game.ChainOfferManager.Offers["chain.voyage"].LinkedOfferStates.ToList();
        Assert.Equal([0, 1, 2, 3, links.Count - 1], Cards().Select(card => links.IndexOf(card.Model.Link!)));
    }

    /// <summary>With its last link the chain leaves the shelf, and with it the way to its bar.</summary>
    [Theory]
    [InlineData("chain.current")]
    [InlineData("chain.voyage")]
    public void Whoever_buys_the_end_of_a_chain_on_its_shelf_is_shown_the_presents_that_it_has_earned(string id)
    {
        played.Game.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", 900));
        played.Game.Command("Chains.Show", ("chain", id));
        played.Until(() => SceneTree.Top.Below<ChainSlot>() is not null);
        var chain = played.Game.ChainOfferManager.Offers[id];
        while (chain.NotBoughtOffers is [{ ShopBundleShopItemModel: { } next }, _, ..] left)
        {
            var bought = played.Game.ShopManager.Buy(next, PurchaseSourceType.SHOP_DIRECT);
            played.Until(() => bought.IsCompleted && chain.NotBoughtOffers.Count < left.Count);
        }
        played.Engine.Run(60);
        played.Engine.Tap(Cards().Single(card => card.Model.Link!.IsFirst).buyButton);
        played.Until(() =>
        {
            if (!played.Game.WindowManager.IsBlocking && played.Window is not ShopWindowState)
                played.Engine.Tap(KeyCode.Space);
            return SceneTree.Top.Below<ChainOfferRewardProgressBarView>() is not null;
        });
        played.Engine.Run(60);
        Assert.True(chain.IsFullyBought);
        played.Engine.Tap(SceneTree.Top.Below<ChainOfferRewardProgressBarView>()!.rewardButton);
        played.UntilOpen<RewardsWindowState>();
    }

    [Fact]
    public void The_last_of_its_kind_leaves_the_shop()
    {
        var look = (ShopBundleShopItemModel)
            played.Game.ShopCategoriesManager.GetCategory("looks")!.GetShopItem("duck")!;
        played.Engine.Tap(Take(look.Id).buy);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(30);
        Assert.DoesNotContain(look, played.ShopGoods());
        Assert.False(played.Find<ShopWindow>().preview.Node.Active);
        Assert.Empty(played.Engine.Faults);
    }

    /// <summary>The game has been left open until the next day.</summary>
    [Fact]
    public void What_was_sold_out_yesterday_is_bought_at_the_first_press()
    {
        var purses = Purses;
        TellBought(purses, 2);
        purses.ChangeMultiplePurchaseAmount(0);
        Assert.False(purses.IsBuyable);
        TellBought(purses, 0);
        var bought = played.Game.ShopManager.Buy(purses, PurchaseSourceType.SHOP_DIRECT);
        played.Until(() => bought.IsCompleted);
        Assert.NotNull(bought.Result);
    }

    [Fact]
    public void Whoever_looks_for_coins_as_the_day_changes_sees_what_there_is_today()
    {
        var purses = Purses;
        played.Game.ShopManager.OpenResourcePopup(Content.ResourceType.SOFT_CURRENCY.Id);
        played.UntilOpen<SingleShopCategoryState>();
        Assert.True(IsThere());
        foreach (var times in new[] { 2, 0 })
        {
            TellBought(purses, times);
            played.Game.ShopManager.SignalCategoriesUpdated();
            Assert.Equal(times == 0, IsThere());
        }

        bool IsThere()
        {
            var goods = played.Find<SingleShopCategoryPanel>().offersContainer.Adapter!;
            return Enumerable.Range(0, goods.Count).Select(goods.GetModel).Contains(purses);
        }
    }

    ShopBundleShopItemModel Purses =>
        (ShopBundleShopItemModel)
            played
                .Game.ShopCategoriesManager.ShopCategories.SelectMany(shelf => shelf.ShopItems)
                .First(item => item.Id == "purses");

    static void TellBought(ShopBundleShopItemModel item, int times) =>
        item.Offer.Update(
            new()
            {
                id = item.Id,
                bundleId = item.Id,
                purchaseCount = times,
                purchaseLimit = 2,
                timeToExpire = 3600,
                type = OfferedBundle.Type.SHOP_BUNDLE,
            }
        );

    [Fact]
    public void Everything_costs_what_stands_on_it()
    {
        var wallet = played.Game.PlayerManager.Player.Resources;
        foreach (var currency in new[] { wallet.SoftCurrency, wallet.HardCurrency })
        {
            int had = currency.Amount;
            played.Game.Command("Wallet.Add", ("resource", currency.Id), ("amount", 10_000_000));
            played.Until(() => currency.Amount > had);
        }
        int sold = 0;
        foreach (
            var item in played.Game.ShopCategoriesManager.ShopCategories.SelectMany(shelf => shelf.ShopItems).ToList()
        )
        {
            if (item is GoldPassShopItemModel or { Money: not null } or { DefaultPrice: null } or { IsBuyable: false })
                continue;
            // As many as the player may take at once.
            item.ChangeMultiplePurchaseAmount(item.MultiplePurchase ? 100 : 0);
            var (price, amount, left) = (item.DefaultPrice, item.MultiplePurchaseAmount, item.PurchaseLeft);
            var purse = wallet.GetOrCreateResource(price.ResourceType.Id);
            int before = purse.Amount;
            var bought = played.Game.ShopManager.Buy(item, PurchaseSourceType.SHOP_DIRECT);
            played.Until(() => bought.IsCompleted);
            Assert.NotNull(bought.Result);
            played.Until(() => purse.Amount != before && (left == int.MaxValue || item.PurchaseLeft == left - amount));
            Assert.Equal((item.Id, price.Price), (item.Id, before - purse.Amount));
            sold++;
        }
        Assert.InRange(sold, 10, int.MaxValue);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Free_is_called_what_a_player_finds_there(bool isOver)
    {
        var shelf = played.Game.ShopCategoriesManager.GetCategory("helpers")!;
        shelf.Remove(shelf.ShopItems.Where(item => item.IsFree).ToList());
        shelf.Add([new Gift(isOver ? new(0) : null)]);
        var tab = played.Game.ShopTabsManager.ShopTabs.Single(tab => tab.ShopCategories.Contains(shelf));
        Assert.Equal(!isOver, tab.HasFreeOffer);
    }

    sealed class Gift(TimeModel? endTime) : UpdatableModel, IShopItem
    {
        public string Id => "gift";
        public string TranslationId => "";
        public PriceContentModel Price { get; } =
            new(new SinglePriceContentModel(Tarnhook.Content.ResourceType.HARD_CURRENCY, 0, ""));
        public ShopItemType ShopItemType => ShopItemType.BUFF;
        public RewardContentModel? Reward => null;
        public TimeModel? EndTime => endTime;
    }

    [Fact]
    public void A_second_press_buys_nothing()
    {
        var shop = played.Game.ShopManager;
        var pearls = played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        var item = played.Game.ShopCategoriesManager.GetCategory("helpers")!.GetShopItem("sonar.buff")!;
        var presses = Enumerable.Range(0, 3).Select(_ => shop.Buy(item, PurchaseSourceType.SHOP_DIRECT)).ToArray();
        played.Until(() => presses.All(press => press.IsCompleted));
        Assert.Single(presses, press => press.Result is not null);
        Assert.Equal(pearls - 4, played.Game.PlayerManager.Player.Resources.HardCurrency.Amount);
    }

    [Fact]
    public void Tomorrow_other_goods_lie_there_also_under_the_hands_of_a_player()
    {
        var cards = played.Game.ShopCategoriesManager.GetCategory(ShopItemType.LURE)!;
        var window = played.Find<ShopWindow>();
        Take(cards.ShopItems[0].Id);
        var other = played
            .Game.PlayerManager.Player.Backpack.Lures.Select(lure => lure.Id)
            .First(lure => cards.GetShopItem("cards." + lure) is null);
        var group = new ShopAdditionalItemsGroupMessage { lifetime = 3600 };
        group.items.Add(
            new()
            {
                itemId = other,
                packId = "cards." + other,
                purchasedLimit = 1,
                price = new(),
            }
        );
        Assert.True(((AdditionalItemShopCategoryModel)cards).UpdateAndCheckForNew([group]));
        played.Game.ShopManager.SignalCategoriesUpdated();
        played.Engine.Run(30);
        Assert.Equal("cards." + other, Assert.Single(cards.ShopItems).Id);
        Assert.False(window.preview.Node.Active);
    }

    /// <summary>Else it lies there as sold until something else comes.</summary>
    [Fact]
    public void A_bundle_whose_time_is_over_leaves_the_shop_also_out_of_his_hand()
    {
        var bundle = played.ShopGoods().OfType<ShopBundleShopItemModel>().First();
        var hand = Take(bundle.Id);
        bundle.Offer.Update(
            new()
            {
                id = bundle.Id,
                purchaseLimit = 1,
                timeToExpire = 1,
            }
        );
        played.Until(() => !hand.Node.Active);
        Assert.DoesNotContain(bundle, played.ShopGoods());
    }

    [Fact]
    public void What_is_too_dear_leads_to_what_brings_coins()
    {
        var coins = played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount;
        var hand = Take("sea-dragon");
        played.Engine.Tap(hand.buy);
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(60);
        var buttons = new List<TkButton>();
        played.Find<SimpleMainPopupView>().FooterView.All(buttons);
        played.Engine.Tap(buttons[^1]);
        played.UntilOpen<SingleShopCategoryState>();
        Assert.Equal(coins, played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount);
    }

    /// <summary>A button that waits for its purchase would hear no other press.</summary>
    [Fact]
    public void Who_goes_shopping_for_coins_has_not_bought_what_he_wanted_before()
    {
        var story = new List<string>();
        var much = new SinglePriceContentModel(Content.ResourceType.SOFT_CURRENCY, 100_000_000, "coins");
        played.Game.ShopManager.CheckResources(new(much), _ => story.Add("paid"), () => story.Add("not bought"), null);
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(60);
        var buttons = new List<TkButton>();
        played.Find<SimpleMainPopupView>().FooterView.All(buttons);
        played.Engine.Tap(buttons[^1]);
        played.UntilOpen<SingleShopCategoryState>();
        Assert.Equal(["not bought"], story);
    }

    [Fact]
    public void Who_lacks_the_pearls_that_he_could_pay_instead_is_not_sent_to_buy_coins()
    {
        var story = new List<string>();
        played.Game.ShopManager.CheckResources(
            new(
                HardCurrencyPrice: new(Content.ResourceType.HARD_CURRENCY, 100_000_000, "pearls"),
                SoftCurrencyPrice: new(Content.ResourceType.SOFT_CURRENCY, 100_000_000, "coins")
            ),
            _ => story.Add("paid"),
            () => story.Add("not bought"),
            null
        );
        for (var popup = 0; popup < 2; popup++)
        {
            played.UntilOpen<SimplePopupState>();
            played.Engine.Run(60);
            var buttons = new List<TkButton>();
            played.Find<SimpleMainPopupView>().FooterView.All(buttons);
            played.Engine.Tap(buttons[^1]);
            played.Engine.Run(30);
        }
        // This shop sells no pearls: all that can be said is how many are missing.
        played.UntilOpen<ShopWindowState>();
        Assert.Equal(["not bought"], story);
    }

    ShopElementPreviewView Take(string id)
    {
        var card = played.ShopCard(played.ShopGoods().Single(each => each.Id == id));
        played.Engine.Tap(card.Get<ShopItemSlotView>()!.button);
        played.Engine.Run(30);
        return played.Find<ShopWindow>().preview;
    }
}
