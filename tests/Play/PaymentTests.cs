using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.LittleShops;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Tests.Play.Fishing;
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
        (PaymentManager.Configured, TrialStore.Answer, LiveContent.StoreFront) = (null, null, null);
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

    /// <summary>His money is gone: he has to hear something, and not after minutes.</summary>
    [Fact]
    public void Who_has_paid_is_told_when_the_server_will_not_look_at_it()
    {
        var before = Owned;
        played.Refuse<InAppPurchaseVerifyReceiptRequest>();
        var bought = Buy(TrialAnswer.Pay);
        played.UntilOpen<SimplePopupState>();
        played.Until(() => bought.IsCompleted);
        Assert.Null(bought.Result);
        // The next start brings it.
        played.Restart();
        Begin();
        played.Until(() => Owned == before + Pearls);
    }

    /// <summary>Some servers ask the store themselves, and tell only then.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_answer_that_comes_by_itself_a_little_later_will_do(bool isVerdict)
    {
        var product = ((IInAppShopItem)Heap).InAppPrice!.Id;
        if (isVerdict)
            played.Refuse<InAppPurchaseVerifyReceiptRequest>();
        else
            played.Refuse<InAppPurchaseInitRequest>();
        var bought = Buy(TrialAnswer.Pay);
        played.Engine.Run(120);
        if (!isVerdict)
            played.Server.Tell(
                new InAppPurchaseInitReply
                {
                    result = true,
                    itemId = product,
                    consumableContext = new() { txId = "17" },
                }
            );
        // Only what was begun can be paid.
        played.Until(() => FileUtils.FileExists("trialStore") || bought.IsCompleted);
        played.Server.Tell(
            new InAppPurchaseCompletedMessage
            {
                itemId = product,
                result = InAppPurchaseCompletedMessage.Result.OK,
                reward = Game.Reward(),
            }
        );
        played.Until(() => bought.IsCompleted);
        Assert.NotNull(bought.Result);
        Assert.IsNotType<SimplePopupState>(played.Window);
    }

    /// <summary>The store has a window of its own, and the game goes on behind it.</summary>
    [Theory]
    [InlineData(InAppPurchaseCompletedMessage.Result.OK)]
    [InlineData(InAppPurchaseCompletedMessage.Result.UNKNOWN_ERROR)]
    public void Whoever_has_gone_fishing_before_his_payment_has_come_through_hears_of_it_afterwards(
        InAppPurchaseCompletedMessage.Result result
    )
    {
        var isOk = result == InAppPurchaseCompletedMessage.Result.OK;
        var isBegun = false;
        Game.PaymentManager.PurchaseInitialized.Add(_ => isBegun = true);
        var bought = Buy(TrialAnswer.Silence);
        played.Until(() => isBegun);
        new Angler(played).Cast();
        played.UntilOpen<DefaultMinigameWaitForCatchState>();
        var answer = new InAppPurchaseCompletedMessage
        {
            itemId = ((IInAppShopItem)Heap).InAppPrice!.Id,
            result = result,
        };
        if (isOk)
            answer.reward = Game.Reward();
        played.Server.Tell(answer);
        played.Until(() => bought.IsCompleted);
        played.Engine.Run(30);
        Assert.False(played.Window is RewardsWindowState or SimplePopupState);
        Assert.Equal(isOk, Game.MessagesManager.HasMessage(AsynchronousMessageType.STORE_REWARDS));
        Game.FishingManager.DisposeMinigame();
        if (!isOk)
            played.UntilOpen<SimplePopupState>();
    }

    /// <summary>After five minutes nobody waits any longer, and the game can be played again.</summary>
    [Fact]
    public void A_store_that_never_answers_is_not_waited_for_for_ever()
    {
        var failed = 0;
        Game.PaymentManager.PurchaseFailed.Add(_ => failed++);
        var bought = Buy(TrialAnswer.Silence);
        // Who has closed the window of the store and presses again is told that it still waits.
        var again = Buy(TrialAnswer.Silence);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        Assert.Equal((true, false), (again.IsCompleted, bought.IsCompleted));
        played.Until(() => bought.IsCompleted);
        Assert.Null(bought.Result);
        Assert.Equal(1, failed);
        played.UntilOpen<SimplePopupState>();
    }

    /// <summary>The program ends between paying and getting.</summary>
    [Theory]
    [InlineData("pearls.small", Pearls)]
    [InlineData("starter", 200)]
    [InlineData("little shop", 250)]
    [InlineData("club.1", 0)]
    public void What_the_game_hears_of_only_after_its_next_start_comes_then_and_once(string what, int brings)
    {
        // What was won on the way to this level is out of the way then.
        played.Restart();
        Begin();
        var before = Owned;
        TrialStore.Answer = _ => TrialAnswer.PayAndTellLater;
        Pay(what);
        played.Until(() => FileUtils.FileExists("trialStore"));
        Assert.Equal((before, false), (Owned, IsTaken()));
        for (int start = 0; start < 2; start++)
        {
            played.Restart();
            // On the way to the main screen lies whatever waits.
            Begin();
            played.Until(() => Owned == before + brings && IsTaken());
            played.Engine.Run(200);
            Assert.Equal(before + brings, Owned);
        }

        bool IsTaken() =>
            what switch
            {
                "starter" => Game.ShopCategoriesManager.GetCategory("offers")?.GetShopItem(what)?.IsBuyable != true,
                "little shop" => !LittleShopPearls().CanBeBought,
                "club.1" => Club.ActiveSubscription?.Id == what,
                _ => Owned > before,
            };
    }

    /// <summary>The server says only which product it has judged: a store that forgets the other payment keeps the money.</summary>
    [Fact]
    public void Of_two_payments_for_the_same_both_come_and_the_store_forgets_both()
    {
        var before = Owned;
        for (int i = 0; i < 2; i++)
        {
            var bought = Buy(TrialAnswer.PayAndTellLater);
            played.Until(() => bought.IsCompleted);
            played.UntilOpen<SimplePopupState>();
            Game.GameStateMachine.BackToMainscreen();
            played.UntilOpen<MainScreenWindowState>();
        }
        played.Restart();
        Begin();
        played.Until(() => Owned == before + Pearls + 80);
        played.Engine.Run(200);
        Assert.Empty(FileUtils.LoadFromFile<List<object>>("trialStore")!);
    }

    void Pay(string what)
    {
        if (what == "little shop")
        {
            var pearls = LittleShopPearls();
            Game.StandaloneShopManager.PurchaseStandaloneShopItemInStore(
                pearls,
                pearls.InAppPrice!,
                static () => { },
                static () => { }
            );
        }
        else if (LiveContent.GetSubscription(what) is { } tier)
            _ = Game.SubscriptionsManager.Buy(tier.Variants[0]);
        else
            _ = Game.ShopManager.Buy(
                Game.ShopCategoriesManager.ShopCategories.Select(shelf => shelf.GetShopItem(what))
                    .First(item => item is not null)!,
                PurchaseSourceType.SHOP_DIRECT
            );
    }

    SubscriptionModel Club => Game.SubscriptionsManager.SubscriptionList.Single();

    StandaloneShopOfferModel LittleShopPearls()
    {
        var shops = Game.StandaloneShopManager.AvailableStandaloneShops;
        played.Until(() => shops.ActiveShopsCount == 1);
        return shops.ActiveShops.Single().Offers.Single(each => each.InAppPrice is not null);
    }

    /// <summary>The card follows him into the club, and out again when his month is over.</summary>
    [Theory]
    [InlineData(TrialAnswer.Pay, "club.2")]
    [InlineData(TrialAnswer.Cancel, null)]
    [InlineData(TrialAnswer.Decline, null)]
    public void Who_pays_is_in_the_club_until_it_ends(TrialAnswer answer, string? tier)
    {
        TrialStore.Answer = _ => answer;
        Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        var club = played.ShopGoods().OfType<SubscriptionShopItemModel>().Single();
        club.Tier.Value = "club.2";
        played.Engine.Tap(played.ShopCard(club).Below<SubscriptionTierView>()!.buyButton);
        if (tier is null)
        {
            played.Engine.Run(120);
            Assert.Equal(answer == TrialAnswer.Decline, played.Window is SimplePopupState);
            Assert.Null(Club.ActiveSubscription);
            return;
        }
        played.Until(() => Club.ActiveSubscription?.Id == tier);
        Club.Update(
            new()
            {
                id = Club.Id,
                activeSubscriptionVariantId = tier,
                timeToEnd = 1,
                timeToNextDailyRewards = 100,
                timeToNextWeeklyRewards = 100,
            }
        );
        played.Until(() => Club.ActiveSubscription is null);
        played.Engine.Run(30);
        Assert.Empty(played.Engine.Faults);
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
        var pearls = LittleShopPearls();
        var shops = Game.StandaloneShopManager;
        var before = Owned;
        TrialStore.Answer = _ => answer;
        shops.OpenStandaloneShop(shops.AvailableStandaloneShops.ActiveShops.Single());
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

    /// <summary>Ours costs pearls; another design may let the store sell it.</summary>
    [Theory]
    [InlineData(TrialAnswer.Pay, true)]
    [InlineData(TrialAnswer.Cancel, false)]
    public void A_gold_pass_for_money_is_there_once_it_is_paid_and_after_a_restart(TrialAnswer answer, bool isBought)
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.battlePassTable.Find(each => each.id == "season")!.goldPassPrice = new()
        {
            prices = { new() { id = "starter" } },
        };
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        Begin();
        TrialStore.Answer = _ => answer;
        Game.BattlePassManager.ShowBuyGoldPassPopup("season");
        played.UntilOpen<BattlePassBuyPremiumWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<BattlePassBuyPremiumWindowView>().buyButton);
        if (isBought)
            played.UntilOpen<BattlePassPremiumBoughtWindowState>();
        played.Engine.Run(120);
        Assert.Equal(isBought, played.Window is not BattlePassBuyPremiumWindowState);
        for (int start = 0; start < 2; start++)
        {
            Assert.Equal(isBought, Game.BattlePassManager.BattlePassModels[0].IsPremiumUnlocked);
            ContentManager.PrepareAhead(Task.FromResult(design));
            played.Restart();
            Begin();
        }
    }

    /// <summary>The server tells what is in it; the price stands in the design.</summary>
    [Fact]
    public void An_offer_that_is_put_together_for_the_player_can_cost_money_too()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.offerPackTable.Find(each => each.id == "weekend.tom")!.shopBundle!.price = new()
        {
            prices = { new() { id = "starter" } },
        };
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        Begin();
        TrialStore.Answer = _ => TrialAnswer.Pay;
        Game.Command("WeekendOffer.Show", ("pack", "weekend.tom"));
        played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is CustomOfferModel);
        var offer = (CustomOfferModel)Game.OfferedBundleManager.BestOfferModel.Value!;
        var before = Owned;
        Game.OpenOffer(offer, ChangeStateFlag.Add);
        played.UntilOpen<CustomOfferpackWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<BaseOfferPackView>().foot.Buy);
        played.UntilOpen<RewardsWindowState>();
        Assert.Equal((before, false), (Owned, offer.CanBeBought));
    }

    [Fact]
    public void The_server_hears_of_a_store_that_stays_closed()
    {
        PaymentManager.Configured = () => new ClosedStore();
        played.Restart();
        InAppPurchaseStoreUnavailableRequest? heard = null;
        played.Server.Trouble = request => heard ??= request as InAppPurchaseStoreUnavailableRequest;
        played.ReachMainScreen();
        played.Until(() => heard is not null);
        Assert.Equal(LiveContent.Settings.StoreUnavailableCheckDuration, heard!.checkDuration);
    }

    sealed class ClosedStore : IStore
    {
        public Store Kind => Store.EDITOR;

        public Task<IReadOnlyList<IProduct>> Open(IReadOnlyCollection<string> products, IStoreListener game) =>
            Task.FromException<IReadOnlyList<IProduct>>(new StoreException("closed"));

        public void Buy(string product, string payload) { }

        public void Change(string from, string to, string payload, int proration) { }

        public void Finish(string transaction) { }

        public void Restore() { }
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
