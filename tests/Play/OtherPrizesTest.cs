/*
 * Follows goods, a survival run and a guest's card round from OtherDesign through the windows
 * where a player meets them. Each test starts on the main screen of a game begun on a Tuesday. The
 * shop tests tap through to a purchase, while the other two compare names and counts in the
 * windows with the design's own constants.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What another design sells, promises and names is seen and arrives.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherPrizesTest : IDisposable
{
    readonly PlayedGame played;

    public OtherPrizesTest()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        played = new(new Trial(30, DayOfWeek.Tuesday), design: OtherDesign.Content);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void Cards_and_hooks_can_be_had()
    {
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        // Single fails both when the bag is not on sale and when it is offered twice.
        var bag = played.ShopGoods().Single(each => each.Id == OtherRewards.Bag);
        Assert.Equal(2, bag.DefaultPrice!.Price);
        var card = played.ShopCard(bag);
        played.Shoot("shop-other-cards");
        played.Engine.Tap(card.Get<ShopItemSlotView>()!.button);
        played.Engine.Run(30);
        // The tap on the card only brings the goods into the preview; buying takes this second
        // button.
        played.Engine.Tap(played.Find<ShopWindow>().preview.buy);
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);
        played.Shoot("shop-other-cards-bought");
    }

    [Fact]
    public void A_helper_that_the_shop_sells_one_by_one_can_be_had_in_numbers_where_it_is_used()
    {
        var sonar = played.Game.PlayerManager.Player.Backpack.Buffs.Single(buff =>
            buff.ContentItem.Id == OtherRewards.Helper
        );
        // Kept as a number because the model's amount changes with the purchase.
        int had = sonar.Amount;
        played.Game.BuffManager.Restock(sonar, inDuel: true);
        played.UntilOpen<ShopItemPopupState>();
        played.Engine.Run(30);
        var hand = played.Find<ShopItemPopup>().preview;
        played.Engine.Tap(hand.more);
        played.Shoot("helpers-in-match");
        played.Engine.Tap(hand.buy);
        // The amount starts at one and "more" was tapped once, so two arrive: whoever had 3 must
        // now have 5.
        played.Until(() => sonar.Amount == had + 2);

        played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        var card = played.ShopCard(played.ShopGoods().Single(each => each.Id == OtherRewards.Helper));
        played.Engine.Tap(card.Get<ShopItemSlotView>()!.button);
        played.Engine.Run(30);
        // The same helper, opened from the main shop, must offer no choice of amount, unlike the
        // popup above.
        Assert.False(played.Find<ShopWindow>().preview.amountRow.Active);
    }

    [Fact]
    public void A_run_has_its_own_name_and_as_many_fish_as_it_says()
    {
        played.Until(() => played.Game.SurvivalManager.Availability.IsAvailable);
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
        played.UntilOpen<SurvivalWindowState>();
        played.Engine.Run(60);
        played.Shoot("survival-other");
        var window = played.Find<SurvivalWindow>();
        Assert.Equal(Phrasel.GetPhrasel(OtherDuels.Run), window.title.Text);
        played.Engine.Tap(window.playButton);
        played.Until(() => played.Window is SkirmishFishPresentationWindowState);
        played.Engine.Run(100);
        played.Shoot("skirmish-four-fish");
        // The window may hold more elements than it shows, so only the active ones are counted.
        var fish = played.Find<SkirmishFishPresentationWindow>().fishElements.Where(each => each.Node.ActiveInTree);
        Assert.Equal(4, fish.Count());
    }

    [Fact]
    public void The_next_card_of_a_long_round_lies_on_the_table()
    {
        played.Game.Command("Welcome.Call", ("guest", "bonanza"));
        var bonanza = played.Game.BonanzaManager;
        played.Until(() => bonanza.Visit.IsOn);
        bonanza.OnBonanzaClicked();
        played.UntilOpen<ConfirmBuyPopupState>();
        // The round is there only once the price has been accepted, and the steps below read
        // CurrentRound without checking it for null.
        played.Press(() => played.Find<ConfirmBuyPopup>().priceButton, () => bonanza.CurrentRound is not null);
        played.UntilOpen<BonanzaRoundWindowState>();
        // Starts at 1 and so lands one card fewer than the round has. With ten cards nine are
        // used, and the next unused one has index 9, the last.
        for (int card = 1; card < OtherGuests.Cards; card++)
            played.Game.Command("Bonanza.Land", ("points", 100));
        played.Until(() => bonanza.CurrentRound!.GetUnusedLureIndex() == OtherGuests.Cards - 1);
        played.Engine.Run(60);
        played.Shoot("bonanza-ten-cards");
        var cards = played.Find<BonanzaRoundWindow>().cards;
        // Compares the last card on the table with the fish the round expects now, so a table with
        // too few places would fail here.
        Assert.Equal(bonanza.CurrentRound!.GetCurrentBonanzaRoundFish(), cards[^1].Model);
    }
}
