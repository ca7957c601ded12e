using Tarnhook.Engine;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Options;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Every offer in its window: bought, too dear, and run out.</summary>
public sealed class OfferTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public OfferTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    int Pearls => Game.PlayerManager.Player.Resources.HardCurrency.Amount;

    [Theory]
    [InlineData("weekend.box")]
    [InlineData("weekend.tom")]
    [InlineData("weekend.helpers")]
    [InlineData("weekend.small")]
    public void A_pack_is_bought_in_its_window_which_closes_then(string id)
    {
        var pack = Offer<OfferPackModel>("WeekendOffer.Show", "pack", id);
        Have(100);
        OpenFromMainScreen();
        played.Until(() => SceneTree.Top.Below<BaseOfferPackView>() is not null && !Game.WindowManager.IsBlocking);
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<BaseOfferPackView>().foot.Buy);
        TakeReward();
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(100 - pack.Price!.DefaultPrice!.Price, Pearls);
        Assert.False(pack.CanBeBought);
        Assert.NotSame(pack, Game.OfferedBundleManager.BestOfferModel.Value);
    }

    [Theory]
    [InlineData("chain.sunrise")]
    [InlineData("chain.tide")]
    [InlineData("chain.reef")]
    [InlineData("chain.current")]
    [InlineData("chain.voyage")]
    public void A_chain_gives_its_gift_and_opens_the_next_link(string id)
    {
        var chain = Offer<ChainOfferModel>("Chains.Show", "chain", id);
        Have(100);
        OpenFromMainScreen();
        if (chain.Version == ChainOfferVersionType.Old)
        {
            played.UntilOpen<VisualChainOfferPopupState>();
            played.Engine.Tap(played.Find<VisualChainOfferPopupMainView>().showButton);
        }
        foreach (var price in new[] { 0, chain.LinkedOfferStates[1].ShopBundleModel!.Price!.DefaultPrice!.Price })
        {
            var before = Pearls;
            var link = chain.ActiveLinkedOfferState!;
            played.Until(() => SceneTree.Top.Below<ChainOfferView>() is not null && !Game.WindowManager.IsBlocking);
            played.Engine.Run(60);
            var cards = new List<LinkedChainOfferSingleElement>();
            SceneTree.Top.All(cards);
            played.Engine.Tap(cards.Single(card => card.Model.Link == link).buyButton);
            TakeReward();
            played.Until(() => link.IsBought);
            Assert.Equal(before - price, Pearls);
        }
        played.Until(() => !Game.WindowManager.IsBlocking);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<ChainOfferView>().closeButton);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void Nobody_is_stopped_by_an_offer()
    {
        Offer<OfferPackModel>("WeekendOffer.Show", "pack", "weekend.box");
        Game.PlayerManager.OpenPlayerSettingsWindow();
        played.UntilOpen<PlayerSettingsWindowState>();
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(120);
        Assert.IsType<MainScreenWindowState>(played.Window);
        Assert.False(Game.OfferedBundleManager.OfferPackShown);
    }

    [Fact]
    public void What_is_too_dear_says_what_is_missing_and_stays()
    {
        var pack = Offer<OfferPackModel>("WeekendOffer.Show", "pack", "weekend.box");
        Have(29);
        OpenFromMainScreen();
        played.UntilOpen<CustomOfferpackWindowState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<BaseOfferPackView>().foot.Buy);
        played.UntilOpen<SimplePopupState>();
        Assert.Equal((29, true), (Pearls, pack.CanBeBought));
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_that_runs_out_closes_its_window(bool isInShop)
    {
        var pack = Offer<OfferPackModel>("WeekendOffer.Show", "pack", "weekend.box");
        if (isInShop)
        {
            Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
            played.UntilOpen<ShopWindowState>();
            played.Engine.Run(60);
            played.Engine.Tap(played.ShopCard(played.ShopGoods().Single(IsIt)).Get<OfferSlot>()!.button);
        }
        else
            OpenFromMainScreen();
        played.UntilOpen<CustomOfferpackWindowState>();
        pack.Update(
            new()
            {
                id = pack.Id,
                bundleId = "weekend.box",
                purchaseLimit = 1,
                timeToExpire = 1,
                type = OfferedBundle.Type.OFFER_PACK,
            }
        );
        if (isInShop)
        {
            played.UntilOpen<ShopWindowState>();
            played.Engine.Run(60);
            Assert.DoesNotContain(played.ShopGoods(), IsIt);
        }
        else
            played.UntilOpen<MainScreenWindowState>();
        Assert.False(pack.CanBeBought);

        bool IsIt(IShopItem item) => item.Id == pack.Id;
    }

    [Fact]
    public void News_of_an_offer_whose_window_closes_already_close_no_other()
    {
        var pack = Offer<OfferPackModel>("WeekendOffer.Show", "pack", "weekend.box");
        Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        Game.OpenOffer(pack, Framework.Root.ChangeStateFlag.Add);
        played.UntilOpen<CustomOfferpackWindowState>();
        for (int bought = 0; bought < 2; bought++)
        {
            pack.Update(new() { purchaseLimit = 1, purchaseCount = bought });
            played.Engine.Run(3);
        }
        played.Engine.Run(90);
        Assert.IsType<ShopWindowState>(played.Window);
    }

    [Fact]
    public void An_offer_that_is_taken_back_is_gone_before_its_time()
    {
        var pack = Offer<OfferPackModel>("WeekendOffer.Show", "pack", "weekend.box");
        OpenFromMainScreen();
        played.UntilOpen<CustomOfferpackWindowState>();
        Game.Command("WeekendOffer.End");
        played.UntilOpen<MainScreenWindowState>();
        Assert.False(pack.CanBeBought);
        Assert.NotSame(pack, Game.OfferedBundleManager.BestOfferModel.Value);
    }

    /// <summary>Other servers tell only what has changed.</summary>
    [Fact]
    public void News_without_a_word_on_offers_take_none_away()
    {
        var pack = Offer<OfferPackModel>("WeekendOffer.Show", "pack", "weekend.box");
        var before = Pearls;
        played.Server.Tell(
            new PlayerInfo
            {
                resources =
                {
                    new Resource
                    {
                        type = new() { id = "HARD_CURRENCY" },
                        value = (uint)before + 1,
                    },
                },
            }
        );
        played.Until(() => Pearls == before + 1);
        Assert.True(pack.CanBeBought);
        Assert.Same(pack, Game.OfferedBundleManager.BestOfferModel.Value);
    }

    [Theory]
    [InlineData("chain.sunrise")]
    [InlineData("chain.tide")]
    [InlineData("chain.reef")]
    [InlineData("chain.current")]
    [InlineData("chain.voyage")]
    public void A_chain_that_runs_out_closes_its_window(string id)
    {
        var chain = Offer<ChainOfferModel>("Chains.Show", "chain", id);
        OpenFromMainScreen();
        played.Until(() => played.Window is not MainScreenWindowState { IsActive: true });
        played.Engine.Run(60);
        var info = new ChainOfferInfo { id = chain.Id, remainingSeconds = 1 };
        info.linkedOffersStates.AddRange(chain.LinkedOfferStates.Select(link => link.LinkedOfferState));
        chain.Update(info);
        played.Until(() => !chain.CanBeBought);
        // Some say so first.
        played.Until(() =>
        {
            if (played.Window is SimplePopupState { IsActive: true } && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(KeyCode.Space);
            return played.Window is MainScreenWindowState { IsActive: true };
        });
    }

    [Fact]
    public void A_press_on_the_picture_of_a_link_shows_all_of_it()
    {
        var chain = Offer<ChainOfferModel>("Chains.Show", "chain", "chain.reef");
        OpenFromMainScreen();
        played.Until(() => SceneTree.Top.Below<ChainOfferView>() is not null && !Game.WindowManager.IsBlocking);
        played.Engine.Run(60);
        var cards = new List<LinkedChainOfferSingleElement>();
        SceneTree.Top.All(cards);
        played.Engine.Tap(cards.Single(card => card.Model.Link == chain.ActiveLinkedOfferState).packElement);
        played.UntilOpen<LinkedChainOfferPreviewWindowState>();
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
    }

    [Theory]
    [InlineData("weekend.box")]
    [InlineData("chain.sunrise")]
    [InlineData("chain.tide")]
    public void What_runs_out_behind_another_window_is_gone_when_that_closes(string id)
    {
        IBaseBundleUpdatableOfferedModel offer = id.StartsWith("chain", StringComparison.Ordinal)
            ? Offer<ChainOfferModel>("Chains.Show", "chain", id)
            : Offer<OfferPackModel>("WeekendOffer.Show", "pack", id);
        OpenFromMainScreen();
        played.Until(() => played.Window is not MainScreenWindowState && !Game.WindowManager.IsBlocking);
        played.Engine.Run(60);
        if (offer is ChainOfferModel { Version: ChainOfferVersionType.New } chain)
        {
            Game.GameStateMachine.ChangeState<LinkedChainOfferPreviewWindowState, LinkedOfferPreviewModel>(
                new(chain.LinkedOfferStates[1], chain)
            );
            played.UntilOpen<LinkedChainOfferPreviewWindowState>();
            played.Engine.Run(30);
        }
        Game.PopupsManager.OpenOkPopup("shop.title", "shop.title");
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(30);
        Game.Command("WeekendOffer.End");
        Game.Command("Chains.End");
        played.Until(() => !offer.CanBeBought);
        played.Until(() =>
        {
            if (played.Window is SimplePopupState { IsActive: true } && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(KeyCode.Space);
            return played.Window is MainScreenWindowState { IsActive: true };
        });
        Assert.Empty(played.Engine.Faults);
    }

    /// <summary>Some servers take the chain away then.</summary>
    [Fact]
    public void Who_has_bought_the_last_link_is_not_told_that_he_came_too_late()
    {
        BuyAllOf("chain.tide");
        Game.Command("Chains.End");
        TakeReward();
        played.UntilOpen<SimplePopupState>();
        Assert.Equal(Phrasel.GetPhrasel("chains.allBought"), played.Find<SimpleMainPopupView>().Model.Description);
    }

    /// <summary>Else the window goes with the last link, and the chain is nowhere else any more.</summary>
    [Fact]
    public void Who_has_bought_a_whole_chain_can_still_take_the_presents_of_its_bar()
    {
        var chain = BuyAllOf("chain.current");
        TakeReward();
        foreach (var left in new[] { 1, 0 })
        {
            played.UntilOpen<ChainOfferMovablePopupState>();
            played.Engine.Run(60);
            played.Press(
                () => played.Find<ChainOfferRewardProgressBarView>().rewardButton,
                () => played.Window is RewardsWindowState
            );
            TakeReward();
            played.Until(() => chain.ProgressRewardsLeft == left);
        }
    }

    [Fact]
    public void A_long_strip_goes_to_its_ends_at_one_press()
    {
        Game.ChainOfferManager.SetChainOfferState(Offer<ChainOfferModel>("Chains.Show", "chain", "chain.current"));
        played.UntilOpen<ChainOfferMovablePopupState>();
        var view = played.Find<ChainOfferView>();
        var (back, on) = (view.rewindLeftButton!.Node, view.rewindRightButton!.Node);
        foreach (var (pressed, other) in new[] { (on, back), (back, on) })
        {
            played.Until(() => (pressed.Active, other.Active) == (true, false));
            played.Press(() => pressed.Get<TkButton>()!, () => !pressed.Active && other.Active);
        }
    }

    /// <summary>The last link in the window of the chain; what it brings is still to be taken.</summary>
    ChainOfferModel BuyAllOf(string id)
    {
        var chain = Offer<ChainOfferModel>("Chains.Show", "chain", id);
        Have(1000);
        while (chain.NotBoughtOffers.Count > 1)
        {
            var link = chain.ActiveLinkedOfferState!;
            var bought = Game.ShopManager.Buy(link.ShopBundleShopItemModel!, default);
            played.Until(() => bought.IsCompleted && link.IsBought);
        }
        Game.ChainOfferManager.SetChainOfferState(chain);
        played.Until(() => SceneTree.Top.Below<ChainOfferView>() is not null && !Game.WindowManager.IsBlocking);
        played.Engine.Run(60);
        var cards = new List<LinkedChainOfferSingleElement>();
        SceneTree.Top.All(cards);
        played.Engine.Tap(cards.Single(card => card.Model.Link!.IsFirst).buyButton);
        played.UntilOpen<RewardsWindowState>();
        return chain;
    }

    [Fact]
    public void The_present_of_a_chain_is_asked_for_once()
    {
        var chain = Offer<ChainOfferModel>("Chains.Show", "chain", "chain.voyage");
        OpenFromMainScreen();
        played.UntilOpen<ChainOfferSequenceWindowState>();
        played.Engine.Run(60);
        var info = new ChainOfferInfo
        {
            id = chain.Id,
            remainingSeconds = 1000,
            progressPoints = 100,
        };
        info.linkedOffersStates.AddRange(chain.LinkedOfferStates.Select(link => link.LinkedOfferState));
        chain.Update(info);
        var bar = played.Find<ChainOfferRewardProgressBarView>();
        bar.RewardClicked.Invoke();
        bar.RewardClicked.Invoke();
        played.Engine.Run(120);
        Assert.Single(played.Refusals);
    }

    [Fact]
    public void A_link_that_is_too_dear_stays_open()
    {
        var chain = Offer<ChainOfferModel>("Chains.Show", "chain", "chain.tide");
        Have(0);
        var link = chain.LinkedOfferStates[1];
        var gift = Game.ShopManager.Buy(chain.ActiveLinkedOfferState!.ShopBundleShopItemModel!, default);
        played.Until(() => gift.IsCompleted && link.IsFirst);
        var bought = Game.ShopManager.Buy(link.ShopBundleShopItemModel!, default);
        played.UntilOpen<SimplePopupState>();
        Game.GameStateMachine.BackToMainscreen();
        played.Until(() => bought.IsCompleted);
        Assert.Equal((null, 0, true), (bought.Result, Pearls, link.IsFirst));
    }

    /// <summary>The server puts it forward; what else is on offer is over.</summary>
    T Offer<T>(string command, string name, string id)
        where T : class, IBaseBundleUpdatableOfferedModel
    {
        Game.Command("WeekendOffer.End");
        Game.Command("Chains.End");
        played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is null);
        Game.Command(command, (name, id));
        played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is T);
        return (T)Game.OfferedBundleManager.BestOfferModel.Value!;
    }

    void Have(int pearls)
    {
        Game.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", pearls - Pearls));
        played.Until(() => Pearls == pearls);
    }

    void OpenFromMainScreen()
    {
        played.Engine.Run(10);
        played.Choose("offers.button");
    }

    /// <summary>One press, and packs open by themselves.</summary>
    void TakeReward()
    {
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(120);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        var frame = 0;
        played.Until(() =>
        {
            if (played.Window is not (RewardsWindowState or BoosterCardsState or BoosterSummaryState))
                return true;
            if (++frame % 40 == 0 && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(KeyCode.Space);
            return false;
        });
    }
}
