using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>What was paid comes, whatever becomes of the program before it is unpacked; and it comes once.</summary>
[Trait("Speed", "Slow")]
public sealed class PurchaseTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 60, DayOfWeek.Thursday));

    public PurchaseTests()
    {
        played.ReachMainScreen();
        // What was won on the way to this level is out of the way then.
        played.Restart();
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    [Theory]
    [InlineData("sonar.buff", "HARD_CURRENCY")]
    [InlineData("cards", "SOFT_CURRENCY")]
    [InlineData("shop.chest", "HARD_CURRENCY")]
    [InlineData("purses", "HARD_CURRENCY")]
    [InlineData("duck", "SOFT_CURRENCY")]
    [InlineData("weekend.box", "HARD_CURRENCY")]
    [InlineData("chain.tide", "HARD_CURRENCY")]
    [InlineData("little shop", "default")]
    public void Killed_between_paying_and_getting(string what, string money)
    {
        Have("HARD_CURRENCY", 500);
        Have("SOFT_CURRENCY", 5_000_000);
        Have("default", 500);
        var begin = Ready(what);
        int before = Amount(money);
        begin();
        played.Until(() => Amount(money) < before);
        int after = Amount(money);

        played.Restart();
        Assert.Equal(1, played.ReachMainScreen());
        Assert.True(Amount(money) >= after);
        var owned = Owned();
        // Nothing waits any more, and the server has written down the same.
        played.Restart();
        Assert.Equal(0, played.ReachMainScreen());
        Assert.Equal(owned, Owned());
    }

    /// <summary>Puts it on offer.</summary>
    /// <returns>Pays for it.</returns>
    Action Ready(string what)
    {
        if (what == "little shop")
        {
            var shops = Game.StandaloneShopManager;
            played.Until(() => shops.AvailableStandaloneShops.ActiveShopsCount == 1);
            var offer = shops.AvailableStandaloneShops.ActiveShops.Single().Offers.First();
            return () => shops.PurchaseStandaloneShopItem(offer, static () => { }, static () => { });
        }
        if (what.StartsWith("weekend.", StringComparison.Ordinal))
        {
            Game.Command("WeekendOffer.Show", ("pack", what));
            played.Until(() => Game.OfferedBundleManager.BestOfferModel.Value is OfferPackModel);
            return Pay(new OfferPackShopItemModel((OfferPackModel)Game.OfferedBundleManager.BestOfferModel.Value!));
        }
        if (what.StartsWith("chain.", StringComparison.Ordinal))
        {
            Game.Command("Chains.Show", ("chain", what));
            played.Until(() => Game.ChainOfferManager.Offers.ContainsKey(what));
            var chain = Game.ChainOfferManager.Offers[what];
            // The first link is a gift.
            var gift = Game.ShopManager.Buy(chain.ActiveLinkedOfferState!.ShopBundleShopItemModel!, default);
            played.Until(() => gift.IsCompleted && chain.LinkedOfferStates[1].IsFirst);
            var claim = Game.ClaimableRewardManager.ClaimRewardAsync(gift.Result, autoClaim: true);
            played.Until(() => claim.IsCompleted);
            return Pay(chain.ActiveLinkedOfferState!.ShopBundleShopItemModel!);
        }
        return Pay(
            Game.ShopCategoriesManager.ShopCategories.SelectMany(shelf => shelf.ShopItems)
                .First(item => item.Id.StartsWith(what, StringComparison.Ordinal))
        );

        Action Pay(IShopItem item) => () => Game.ShopManager.Buy(item, PurchaseSourceType.SHOP_DIRECT);
    }

    void Have(string resource, int amount)
    {
        Game.Command("Wallet.Add", ("resource", resource), ("amount", amount - Amount(resource)));
        played.Until(() => Amount(resource) == amount);
    }

    int Amount(string resource) => Game.PlayerManager.Player.Resources.GetOrCreateResource(resource).Amount;

    string Owned()
    {
        var things = Game.PlayerManager.Player.Backpack;
        return string.Join(
            ' ',
            new[] { "HARD_CURRENCY", "SOFT_CURRENCY", "default" }
                .Select(Amount)
                .Concat(things.Buffs.Select(buff => buff.Amount))
                .Concat(things.Lures.Select(lure => lure.Amount))
        );
    }
}
