using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Shop;

/// <summary>Wallet and goods agree, whatever comes between.</summary>
public sealed class ShopTest : IDisposable
{
    readonly PlayedServer played = new(typeof(ShopTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void What_was_paid_comes_once_though_the_server_ends_before_it_is_taken()
    {
        long before;
        using (var client = Enter(10))
        {
            before = Sonars(client);
            long pearls = Has(client, "HARD_CURRENCY");
            Assert.True(Buy(client, "sonar.buff", 3).result);
            Assert.Equal(pearls - 12, Has(client, "HARD_CURRENCY"));
            Assert.Equal(before, Sonars(client));
        }
        played.Restart();
        using (var client = Enter())
        {
            var reward = client.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards.Single();
            for (int i = 0; i < 2; i++)
                client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = 1 });
            Assert.Equal(before + 3, Sonars(client));
        }
        played.Restart();
        using var last = Enter();
        Assert.Equal(before + 3, Sonars(last));
        Assert.Empty(last.Heard.OfType<AfterLoginClaimableRewards>());
    }

    /// <summary>Level, what is asked for, and how many.</summary>
    [Theory]
    [InlineData(4, "sonar.buff", 1)]
    [InlineData(5, "line.buff", 1)]
    [InlineData(5, "nothing", 1)]
    [InlineData(5, "sonar.buff", 0)]
    [InlineData(5, "sonar.buff", -1)]
    [InlineData(5, "sonar.buff", 101)]
    [InlineData(5, "sonar.buff", int.MaxValue)]
    [InlineData(5, "purses", 3)]
    [InlineData(5, "duck", 1)]
    [InlineData(5, "cards.minnow-of-nowhere", 1)]
    public void What_is_not_sold_costs_nothing(int level, string id, int amount)
    {
        using var client = Enter(level);
        long pearls = Has(client, "HARD_CURRENCY");
        Assert.False(Buy(client, id, amount).result);
        Assert.Null(Offered(client, id, amount)?.reward);
        client.Send(new RefreshRequest());
        Assert.Equal(pearls, Has(client, "HARD_CURRENCY"));
    }

    [Fact]
    public void What_is_too_dear_costs_nothing()
    {
        using var client = Enter(5);
        Assert.True(Buy(client, "sonar.buff", 100).result);
        long pearls = Has(client, "HARD_CURRENCY");
        Assert.False(Buy(client, "sonar.buff", 100).result);
        client.Send(new RefreshRequest());
        Assert.Equal(pearls, Has(client, "HARD_CURRENCY"));
        Assert.Equal(1, client.Heard.OfType<BuyReply>().Count(reply => reply.reward != null));
    }

    [Fact]
    public void Goods_of_the_day_run_out_and_come_again_tomorrow()
    {
        using var client = Enter(30);
        Assert.NotNull(Offered(client, "purses", 2)?.reward);
        Assert.Null(Offered(client, "purses", 1)?.reward);
        Assert.Equal(2, Bundle(client, "purses").purchaseCount);

        var cards = client.Heard.OfType<ShopAdditionalItemsMessage>().Last().lures.Single().items;
        Assert.Equal(3, cards.Count);
        Assert.True(Buy(client, cards[0].packId!, 3, "price").result);
        Assert.False(Buy(client, cards[0].packId!, 1, "price").result);
        var told = client.Heard.OfType<ShopAdditionalItemsMessage>().Last().lures.Single().items;
        Assert.Equal([3, 0, 0], told.Select(each => each.alreadyBoughtAmount));

        played.Clock.Advance(24 * 3600);
        client.Send(new RefreshRequest());
        Assert.Equal(0, Bundle(client, "purses").purchaseCount);
        Assert.NotNull(Offered(client, "purses", 1)?.reward);
    }

    [Fact]
    public void Who_has_just_found_the_shop_can_buy_a_few_cards_at_the_price_of_many()
    {
        using var client = Enter(5);
        client.Give("SOFT_CURRENCY", 10_000);
        var first = Cards();
        Assert.Equal([3, 10, 10], first.Select(each => each.contentAmount).Order());
        var few = first.MinBy(each => each.contentAmount)!;
        long coins = Has(client, "SOFT_CURRENCY"),
            price = few.price!.prices[0].price;
        Assert.True(Buy(client, few.packId!, 1, "price").result);
        Assert.Equal(coins - price, Has(client, "SOFT_CURRENCY"));

        client.Command("Profile.Rise", ("levels", 1));
        played.Clock.Advance(24 * 3600);
        client.Send(new RefreshRequest());
        Assert.All(Cards(), each => Assert.Equal(10, each.contentAmount));
        Assert.InRange(price * 10, 1, 3 * Cards().Min(each => each.price!.prices[0].price));

        List<ShopItem> Cards() => client.Heard.OfType<ShopAdditionalItemsMessage>().Last().lures.Single().items;
    }

    [Fact]
    public void The_lure_of_a_water_is_sold_once_its_stars_bring_no_more_of_it()
    {
        using var client = Enter(60);
        foreach (var water in PlayedServer.Content.Root.fisheryTable)
        {
            client.Send(new DebugMaxAllLuresRequest { fisheryId = water.id });
            client.Command("LureBox.BringTo", ("lure", water.defaultLure!), ("level", 8));
        }
        // Nor is what can still be uncovered.
        foreach (var secret in PlayedServer.Content.Root.lureTable.FindAll(lure => lure.rank == "MYSTERIOUS"))
            client.Command("LureBox.BringTo", ("lure", secret.id!), ("level", 0));
        Assert.Empty(Tomorrow());
        client.Command("StarBook.Add", ("water", "lake"), ("stars", 1000));
        var claim = new StarMeterClaimAllRewardsRequest { fisheryId = "lake" };
        while (client.Ask<StarMeterClaimAllRewardsReply>(claim).rewards.Count > 0) { }
        Assert.Equal(["lake.lure"], Tomorrow());

        IEnumerable<string?> Tomorrow()
        {
            played.Clock.Advance(24 * 3600);
            client.Send(new RefreshRequest());
            return client
                .Heard.OfType<ShopAdditionalItemsMessage>()
                .Last()
                .lures.SelectMany(group => group.items)
                .Select(item => item.itemId);
        }
    }

    [Fact]
    public void Cards_cost_what_the_player_reads_also_when_he_has_just_risen()
    {
        using var client = Enter(10);
        client.Give("SOFT_CURRENCY", 1_000_000);
        var before = Cards();
        client.Command("Profile.Rise", ("levels", 30));
        var after = Cards();
        Assert.NotEqual(before.price!.prices[0].price, after.price!.prices[0].price);
        long coins = Has(client, "SOFT_CURRENCY");
        Assert.True(Buy(client, after.packId!, 1, "price").result);
        Assert.Equal(coins - after.price.prices[0].price, Has(client, "SOFT_CURRENCY"));

        // A rare lure may be dearer than an hour of any of these levels.
        ShopItem Cards() =>
            client
                .Heard.OfType<ShopAdditionalItemsMessage>()
                .Last()
                .lures.Single()
                .items.MinBy(item => item.price!.prices[0].price)!;
    }

    [Fact]
    public void A_look_is_sold_once_even_if_it_is_never_unpacked()
    {
        using var client = Enter(60);
        Assert.NotNull(Offered(client, "duck", 1, "coins")?.reward);
        played.Clock.Advance(24 * 3600);
        client.Send(new RefreshRequest());
        Assert.Null(Offered(client, "duck", 1, "coins")?.reward);
    }

    BareClient Enter(int level = 0) => played.Visit(level);

    static BuyReply Buy(BareClient client, string id, int amount, string price = "pearls") =>
        client.Ask<BuyReply>(
            new BuyRequest
            {
                packId = id,
                priceId = price,
                amount = amount,
            }
        );

    static PurchaseOfferedBundleReply? Offered(BareClient client, string id, int amount, string price = "pearls") =>
        client.BuyOffer(id, amount, price);

    static long Has(BareClient client, string resource) => client.Has(resource);

    static OfferedBundle Bundle(BareClient client, string id) =>
        client.Told().SelectMany(info => info.offeredBundles).Last(each => each.id == id);

    static long Sonars(BareClient client) => client.Buffs("sonar.buff");
}
