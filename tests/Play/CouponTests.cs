using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Coupons and gift codes, from the first sight to what they bring.</summary>
public sealed class CouponTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public CouponTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    [Fact]
    public void A_coupon_says_that_it_is_there_and_once_started_doubles_what_is_bought()
    {
        Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 1);
        var coupon = Game.CouponsManager.AllCoupons[0];
        // The main screen tells of it as soon as it is back.
        Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        Game.GameStateMachine.BackToMainscreen();
        Assert.Equal(PopupCouponState.OBTAIN, Popup().State);
        played.Shoot("coupon-new");
        played.Engine.Tap(played.Find<CouponPopupMainView>().mainButton);
        played.Until(() => coupon.IsActive);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<CouponPopupMainView>().additionalButton);
        played.UntilOpen<ShopWindowState>();
        // It leads to what it is for, not to a pack that has some of it.
        var shelf = Game.ShopTabsManager.GetShopTab(ShopItemType.BUFF)!.Id;
        played.Until(() => played.Find<ShopWindow>().tabs.Selected == shelf);

        var sonar = Game.ShopCategoriesManager.GetCategory("helpers")!.GetShopItem("sonar.buff")!;
        Assert.Same(coupon, Game.CouponsManager.TryGetCouponForItem(sonar));
        var bought = Game.ShopManager.Buy(sonar, PurchaseSourceType.SHOP_DIRECT);
        played.Until(() => bought.IsCompleted);
        Assert.Equal(
            [(1, false), (1, true)],
            bought
                .Result!.Parts.SelectMany(part => part.AllItems)
                .Select(each => (each.Amount, each.IsExtraItemFromCoupon))
        );

        // Its picture only says what it does.
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Game.CouponsManager.Open(coupon.ContentModel);
        Assert.Equal(PopupCouponState.PREVIEW, Popup().State);
        played.Shoot("coupon-on");

        // Another one would end it: it is kept.
        Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 2);
        Game.GameStateMachine.BackToMainscreen();
        Assert.Equal(PopupCouponState.OBTAIN, Popup().State);
        played.Engine.Tap(played.Find<CouponPopupMainView>().mainButton);
        played.UntilOpen<ProfileWindowState>();
        Assert.True(coupon.IsActive);
        // There he finds both.
        played.Until(() => SceneTree.Top.Below<InboxCouponView>() is not null);
    }

    [Fact]
    public void A_coupon_that_runs_out_before_his_eyes_closes_nothing_but_its_own_window()
    {
        Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 1);
        var coupon = Game.CouponsManager.AllCoupons[0];
        Game.CouponsManager.Open(coupon.ContentModel);
        played.UntilOpen<CouponPopupState>();
        coupon.OnCouponExpired.Invoke(coupon);
        played.UntilOpen<SimplePopupState>();
        Game.GameStateMachine.BackToMainscreen();
        Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        Assert.IsType<ShopWindowState>(played.Window);
    }

    /// <summary>Whoever has just enough with it is not sent away.</summary>
    [Fact]
    public void A_coupon_on_the_price_is_read_on_the_card_and_counts_when_the_player_pays()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var half = design.Root.couponTable.Find(each => each.id == "coupon.helpers")!;
        (half.bonusType, half.bonusValue) = (CouponProto.BonusTypeProto.PRICE_BONUS, 50);
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        played.ReachMainScreen();
        var sonar = Game.ShopCategoriesManager.GetCategory("helpers")!.GetShopItem("sonar.buff")!;
        var full = sonar.DefaultPrice!;
        Game.Command("CouponBook.Add", ("id", half.id!));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 1);
        Game.CouponsManager.AllCoupons[0].ActivateCoupon();
        played.Until(() => Game.CouponsManager.HasActiveCoupon);
        Assert.Equal(full.Price / 2, sonar.DefaultPrice!.Price);
        sonar.ChangeMultiplePurchaseAmount(2);
        Assert.Equal(full.Price / 2 * 3, sonar.DefaultPrice!.Price);

        var pearls = Game.PlayerManager.Player.Resources.GetResource(full.ResourceType)!;
        Game.Command(
            "Wallet.Take",
            ("resource", full.ResourceType.Id),
            ("amount", pearls.Amount - sonar.DefaultPrice.Price)
        );
        played.Until(() => pearls.Amount == sonar.DefaultPrice.Price);
        var bought = Game.ShopManager.Buy(sonar, PurchaseSourceType.SHOP_DIRECT);
        played.Until(() => bought.IsCompleted);
        Assert.NotNull(bought.Result);
        Assert.Equal(0, pearls.Amount);
    }

    /// <summary>Else its price stands there as before until somebody looks away.</summary>
    [Fact]
    public void An_offer_on_a_shelf_costs_less_as_soon_as_a_coupon_counts()
    {
        MakeHalf(ShopItemTypeEnumProto.SHOP_ITEM_TYPE_OFFER_PACK);
        Game.Command("WeekendOffer.Show", ("pack", "weekend.box"));
        played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is OfferPackModel);
        var pack = (OfferPackModel)Game.OfferedBundleManager.BestOfferModel.Value!;
        Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        var card = played.ShopCard(played.ShopGoods().Single(each => each.Id == pack.Id)).Get<OfferSlot>()!;
        var full = pack.Price!.DefaultPrice!.Price;
        Assert.Equal($"{full}", card.price.amountText.Text);
        StartCoupon();
        played.Shoot("coupon-offer");
        Assert.Equal($"{full / 2}", card.price.amountText.Text);
        Assert.True(card.coupon.Node.Active);
    }

    [Fact]
    public void A_link_of_a_chain_costs_what_stands_on_it_also_with_a_coupon()
    {
        MakeHalf(ShopItemTypeEnumProto.SHOP_ITEM_TYPE_CHAIN_OFFER);
        Game.Command("Chains.Show", ("chain", "chain.tide"));
        played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is ChainOfferModel);
        var chain = (ChainOfferModel)Game.OfferedBundleManager.BestOfferModel.Value!;
        Game.ChainOfferManager.SetChainOfferState(chain);
        played.UntilOpen<ChainOfferNewPopupState>();
        played.Engine.Run(60);
        var cards = new List<LinkedChainOfferSingleElement>();
        SceneTree.Top.All(cards);
        var card = cards.Single(each => each.Model.Link == chain.LinkedOfferStates[1]);
        var full = int.Parse(card.buyButtonPriceElement.amountText.Text);
        StartCoupon();
        Assert.Equal($"{full / 2}", card.buyButtonPriceElement.amountText.Text);
    }

    /// <summary>The coupon takes half of the price of all goods of a kind, and nothing is on offer.</summary>
    void MakeHalf(ShopItemTypeEnumProto kind)
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var half = design.Root.couponTable.Find(each => each.id == "coupon.helpers")!;
        (half.bonusType, half.bonusValue) = (CouponProto.BonusTypeProto.PRICE_BONUS, 50);
        half.shopItemsMapping = new() { shopItemType = kind };
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        played.ReachMainScreen();
        Game.Command("WeekendOffer.End");
        Game.Command("Chains.End");
        played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is null);
    }

    void StartCoupon()
    {
        Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 1);
        Game.CouponsManager.AllCoupons[0].ActivateCoupon();
        played.Until(() => Game.CouponsManager.HasActiveCoupon);
        played.Engine.Run(5);
    }

    [Fact]
    public void A_coupon_that_is_over_says_so_in_its_window()
    {
        Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 1);
        Game.CouponsManager.Open(Game.CouponsManager.AllCoupons[0].ContentModel);
        Popup();
        Game.CouponsManager.AllCoupons[0].OnCouponExpired.Invoke(Game.CouponsManager.AllCoupons[0]);
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Space);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void A_wrong_word_brings_nothing_and_the_right_one_its_present()
    {
        Game.GiftCodeManager.Open();
        played.UntilOpen<GiftCodeWindowState>();
        played.Engine.Run(30);
        var view = played.Find<GiftCodeWindowMainView>();
        view.inputField.Text = "herring";
        Game.GiftCodeManager.ClaimGiftCode("herring");
        played.UntilOpen<SimplePopupState>();
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<GiftCodeWindowState>();
        Game.GiftCodeManager.ClaimGiftCode(" tarnhook ");
        played.UntilOpen<RewardsWindowState>();
    }

    /// <summary>Some codes bring several things: only the window with the code closes.</summary>
    [Fact]
    public void A_code_with_two_presents_leads_back_to_where_the_player_was()
    {
        Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        Game.GiftCodeManager.Open();
        played.UntilOpen<GiftCodeWindowState>();
        played.Engine.Run(30);
        Game.GiftCodeManager.onRewardReceived.Invoke(new(null));
        Game.GiftCodeManager.onRewardReceived.Invoke(new(null));
        played.Engine.Run(240);
        Assert.IsType<ProfileWindowState>(played.Window);
    }

    /// <summary>A link may bring one before anybody is there.</summary>
    [Fact]
    public void A_code_that_came_too_early_is_sent_after_the_start()
    {
        GiftCodeManager.QueueGiftCode("tarnhook");
        played.UntilOpen<RewardsWindowState>();
    }

    [Fact]
    public void A_code_that_the_server_took_just_before_the_program_ended_is_not_called_worthless()
    {
        played.Refuse<GiftCodeClaimRequest>();
        GiftCodeManager.QueueGiftCode("tarnhook");
        played.Until(() => played.Refusals.Any(each => each.Contains(nameof(GiftCodeClaimRequest))));
        Game.Command("Codes.Claim", ("code", "tarnhook"));
        played.UntilOpen<RewardsWindowState>();
        var before = Game;
        played.Restart();
        played.Until(() => Game != before && Game?.GiftCodeManager is not null);
        bool wasSentAgain = false;
        Game.GiftCodeManager.giftCodeInvalid.Add(_ => wasSentAgain = true);
        played.ReachMainScreen();
        played.Until(() => wasSentAgain);
        played.Engine.Run(120);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }

    CouponPopupViewModel Popup()
    {
        played.UntilOpen<CouponPopupState>();
        played.Engine.Run(40);
        return played.Find<CouponPopupMainView>().Model;
    }

    /// <summary>Else the reminder leads him to where he has pressed.</summary>
    [Fact]
    public void Whoever_starts_a_coupon_among_his_post_is_not_reminded_to_do_so()
    {
        Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => Game.CouponsManager.AllCoupons.Count == 1);
        var coupon = Game.CouponsManager.AllCoupons[0];
        coupon.Update(
            new()
            {
                id = "coupon.helpers",
                instanceId = coupon.InstanceId,
                timeToExpire = 600,
                obtainmentPopupStatus = Coupon.PopupStatus.SEEN,
                reminderPopupStatus = Coupon.PopupStatus.NOT_SEEN,
            }
        );
        Assert.True(coupon.ShowActivationReminderPopup);
        Game.InboxManager.Open(InboxTabs.Coupons);
        played.UntilOpen<ProfileWindowState>();
        played.Press(
            () => SceneTree.Top.Below<InboxCouponView>()?.activateButton,
            () => played.Window is CouponPopupState
        );
        Assert.Equal(PopupCouponState.ACTIVATE, Popup().State);
    }

    /// <summary>Else its present is gone before anybody can read what it is.</summary>
    [Fact]
    public void Whoever_mends_the_code_of_a_link_sees_what_it_brings()
    {
        GiftCodeManager.QueueGiftCode("herring");
        played.UntilOpen<GiftCodeWindowState>();
        played.Engine.Run(30);
        Game.GiftCodeManager.ClaimGiftCode("tarnhook");
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);
        Assert.IsType<RewardsWindowState>(played.Window);
        played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
        played.ReachMainScreen();
        Assert.False(Game.GameStateMachine.HasState<CheckForMessagesState>());
    }
}
