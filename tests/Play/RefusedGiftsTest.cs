using Tarnhook.Engine;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>Offers, gifts and coupons that the server refuses once are neither lost nor promised.</summary>
public sealed class RefusedGiftsTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(30));

    public RefusedGiftsTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_chain_that_the_server_would_not_tell_of_goes_on()
    {
        var chains = played.Game.ChainOfferManager;
        played.Game.Command("Chains.Show", ("chain", "chain.tide"));
        played.Until(() => chains.Offers.ContainsKey("chain.tide"));
        played.Refuse<ChainOfferUpdateRequest>();
        chains.RequestUpdateOffers();
        UntilRefused();
        Assert.True(chains.Offers.GetValueOrDefault("chain.tide")?.CanBeBought);
    }

    [Fact]
    public void A_gift_of_the_day_that_was_refused_can_be_taken_again()
    {
        played.Refuse<RetentionCalendarClaimRequest>();
        played.Game.RetentionCalendarManager.SynchCalendarsAndOpen();
        played.UntilOpen<RetentionCalendarState>();
        played.Engine.Run(60);
        List<RetentionCalendarRewardElement> days = [];
        SceneTree.Top.All(days);
        var today = days.First(day => day.Model is { IsClaimable: true }).claimButton!;
        played.Engine.Tap(today);
        UntilRefused();
        Assert.IsType<RetentionCalendarState>(played.Window);
        played.Server.Trouble = null;
        int coins = played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount;
        played.Engine.Tap(today);
        played.Until(() => played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount > coins);
    }

    [Fact]
    public void A_coupon_is_started_only_when_the_server_says_so()
    {
        var coupons = played.Game.CouponsManager;
        played.Game.Command("CouponBook.Add", ("id", "coupon.helpers"));
        played.Until(() => coupons.AllCoupons.Count == 1);
        // Whoever has been told of it is asked whether to start it.
        coupons.AllCoupons[0].NotifyCouponObtainmentPopupSeen();
        coupons.Open(coupons.AllCoupons[0].ContentModel);
        played.UntilOpen<CouponPopupState>();
        played.Engine.Run(40);
        var popup = played.Find<CouponPopupMainView>();
        played.Refuse<CouponActivatedNotification>();
        played.Engine.Tap(popup.mainButton);
        UntilRefused();
        Assert.False(popup.Model.IsStarted);
        played.Server.Trouble = null;
        played.Engine.Tap(popup.mainButton);
        played.Until(() => popup.Model.IsStarted);
        Assert.True(coupons.HasActiveCoupon);
    }

    /// <summary>And the game has heard of it: answers come in their order.</summary>
    void UntilRefused()
    {
        played.Until(() => !played.Refusals.IsEmpty);
        var coins = played.Game.PlayerManager.Player.Resources.SoftCurrency;
        var before = coins.Amount;
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 1));
        played.Until(() => coins.Amount > before);
        played.Engine.Run(60);
    }
}
