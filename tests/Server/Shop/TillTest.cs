using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Shop;
using Result = Tarnhook.Protocol.InAppPurchaseCompletedMessage.Result;

namespace Tarnhook.Server.Tests.Shop;

/// <summary>Only what was begun here, paid in the store and never paid out before brings anything.</summary>
public sealed class TillTest : IDisposable
{
    readonly PlayedServer played = new(typeof(TillTest).Assembly, receipts: new TrialReceipts());

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_receipt_pays_once_and_for_what_it_names()
    {
        using var client = played.Visit(30);
        var number = Begin(client, "pearls.small")!;
        Assert.Equal(Result.ERROR_RECEIPT_INVALID, Check(client, "pearls.large", Receipt("pearls.small", number, "1")));
        Assert.Equal(Result.ERROR_RECEIPT_INVALID, Check(client, "pearls.small", "nonsense"));
        Assert.Equal(Result.ERROR_RECEIPT_INVALID, Check(client, "pearls.small", new string('x', 1_000_000)));
        Assert.Equal(Result.UNKNOWN_ERROR, Check(client, "pearls.small", Receipt("pearls.small", "another", "1")));
        Assert.Equal(Result.OK, Check(client, "pearls.small", Receipt("pearls.small", number, "1")));
        Assert.Equal(
            Result.ERROR_RECEIPT_ALREADY_USED,
            Check(client, "pearls.small", Receipt("pearls.small", number, "1"))
        );
        Assert.Equal(Result.UNKNOWN_ERROR, Check(client, "pearls.small", Receipt("pearls.small", number, "2")));
    }

    [Fact]
    public void What_was_begun_before_a_restart_can_be_paid_after_it()
    {
        string number;
        using (var client = played.Visit(30))
            number = Begin(client, "starter")!;
        played.Restart();
        using var back = played.Visit();
        Assert.Equal(Result.OK, Check(back, "starter", Receipt("starter", number, "1")));
        Assert.Null(Begin(back, "starter"));
    }

    /// <summary>Else the store takes the money, and the till knows of no such thing.</summary>
    [Fact]
    public void What_lies_beside_the_helper_meter_can_cost_money()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var offer = design.buffMeterThresholdOfferTable[0];
        offer.inGamePrice = null;
        offer.inAppPrice = new() { prices = { new() { id = "starter" } } };
        using var server = new PlayedServer(typeof(TillTest).Assembly, new(design), new TrialReceipts());
        using var client = server.Visit(40);
        client.Command("BuffMeter.Start");
        client.Command("BuffMeter.Fill", ("points", "1000"));
        Assert.Null(Begin(client, "starter", offer.id));
        while (client.Ask<BuffMeterClaimThresholdReply>(new BuffMeterClaimThresholdRequest()).thresholdToClaim) { }
        var number = Begin(client, "starter", offer.id)!;
        Assert.Equal(Result.OK, Check(client, "starter", Receipt("starter", number, "1")));
        Assert.Null(Begin(client, "starter", offer.id));
    }

    [Fact]
    public void A_bundle_with_nothing_in_it_is_refused_before_anybody_pays()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        design.shopBundleTable.Find(each => each.id == "starter")!.rewardId = null;
        using var server = new PlayedServer(typeof(TillTest).Assembly, new(design), new TrialReceipts());
        using var client = server.Visit(30);
        Assert.Null(Begin(client, "starter"));
    }

    [Fact]
    public void Without_a_store_nothing_is_sold_for_money()
    {
        using var without = new PlayedServer(typeof(TillTest).Assembly);
        using var client = without.Visit(30);
        Assert.Null(Begin(client, "pearls.small"));
        Assert.DoesNotContain(client.Told().SelectMany(info => info.offeredBundles), each => each.id == "starter");
    }

    [Fact]
    public void A_month_in_the_club_brings_a_gift_each_day_and_ends()
    {
        using var client = played.Visit(30);
        var begun = client
            .Send(
                new InAppPurchaseInitRequest
                {
                    itemId = "club.1",
                    productId = "club.1",
                    store = Store.EDITOR,
                    price = 299,
                    type = "SUBSCRIPTION",
                }
            )
            .OfType<InAppPurchaseInitReply>()
            .Single();
        var number = begun.subscriptionContext!.txId!;
        Assert.Equal(Result.OK, Check(client, "club.1", Receipt("club.1", number, "1")));
        Assert.Equal("club.1", Active());
        int before = Gifts();
        for (int day = 0; day < 40; day++)
        {
            played.Clock.Advance(24 * 3600);
            client.Send(new RefreshRequest());
        }
        Assert.Equal("", Active());
        // Thirty days, and four weeks of them.
        Assert.Equal(34, Gifts() - before);

        string Active() =>
            client.Heard.OfType<SubscriptionsStatusNotification>().Last().groups[0].activeSubscriptionVariantId;
        int Gifts() =>
            client
                .Heard.OfType<GivenFishRewardMessage>()
                .Count(message => message.rewards?.source == Subscriptions.Source);
    }

    [Fact]
    public void What_the_club_lends_is_worn_as_long_as_he_is_in_it()
    {
        var clock = new HandClock();
        using var world = new World(
            PlayedServer.Content,
            Path.Combine(played.Folder, "lent"),
            clock,
            new(1),
            _ => { },
            []
        );
        var anna = world.PlayerOf("anna");
        var tier = world.Content.Root.subscriptionTable[0];
        var frame = tier.benefits!.vanities!.vanities[0].id!;
        Assert.Throws<RefusedException>(() => anna.Looks.Wear(VanityItemType.AVATAR_FRAME, frame));
        anna.Subscriptions.Begin(tier);
        anna.Looks.Wear(VanityItemType.AVATAR_FRAME, frame);
        Assert.Equal(frame, anna.Profile.Describe().avatarFrameId);

        clock.Advance(31 * 24 * 3600);
        while (anna.Subscriptions.Due <= world.Now)
            anna.Subscriptions.Beat();
        Assert.NotEqual(frame, anna.Profile.Describe().avatarFrameId);
    }

    [Fact]
    public void Who_pays_for_another_month_does_not_wait_for_his_weekly_gift_anew()
    {
        var clock = new HandClock();
        using var world = new World(
            PlayedServer.Content,
            Path.Combine(played.Folder, "club"),
            clock,
            new(1),
            _ => { },
            []
        );
        var anna = world.PlayerOf("anna");
        Begin();
        Pass(6);
        Begin();
        Pass(1);
        Assert.Equal(8, anna.RewardBook.Pending.Count(reward => reward.Source == Subscriptions.Source));

        void Begin()
        {
            anna.Subscriptions.Begin(world.Content.Root.subscriptionTable[0]);
            anna.Commit();
        }

        void Pass(int days)
        {
            for (int day = 0; day < days; day++)
            {
                clock.Advance(24 * 3600);
                anna.Beat();
            }
        }
    }

    [Fact]
    public void What_is_for_money_is_not_for_pearls()
    {
        using var client = played.Visit(30);
        Assert.Null(client.BuyOffer("starter")?.reward);
        Assert.NotNull(Begin(client, "starter"));
    }

    [Fact]
    public void A_pack_of_a_hunt_is_bought_once_and_for_the_whole_clan()
    {
        const string pack = "hunt.clanPack";
        using var client = played.Visit(30);
        client.Command("BossHunts.Call");
        Assert.Null(Begin(client, pack));
        client.Command("Membership.Join", ("clan", "1"));
        string number = Begin(client, pack)!,
            late = Begin(client, pack)!;
        Assert.Equal(Result.OK, Check(client, pack, Receipt(pack, number, "1")));
        Assert.Equal(
            1,
            client.Heard.OfType<BossHuntTicketOffersStatusNotification>().Last().iapOffers.Single().purchaseCount
        );
        Assert.Null(Begin(client, pack));

        // Also when it is paid only after the hunt.
        played.Clock.Advance(5 * 24 * 3600);
        client.Send(new RefreshRequest());
        var before = client.Heard.Count;
        Assert.Equal(Result.OK, Check(client, pack, Receipt(pack, late, "2")));
        Assert.Contains(client.Heard.Skip(before), message => message is ClanWallUpdateMessage);
    }

    [Fact]
    public void Money_brings_points_for_guests_of_honour_as_well()
    {
        using var client = played.Visit(30);
        var before = Points();
        Assert.Equal(
            Result.OK,
            Check(client, "pearls.medium", Receipt("pearls.medium", Begin(client, "pearls.medium")!, "1"))
        );
        Assert.Equal(before + 50, Points());

        long Points() => client.Told().Last(info => info.vipTier is not null).vipTier!.points;
    }

    [Theory]
    [InlineData(ShopItemTypeEnumProto.SHOP_ITEM_TYPE_IN_APP_PURCHASE, "pearls.large")]
    [InlineData(ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SHOP_BUNDLE, "starter")]
    public void A_coupon_counts_for_what_is_paid_with_money(ShopItemTypeEnumProto kind, string product)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        content.Root.couponTable[0].shopItemsMapping = new() { shopItemType = kind, shopItemIds = { product } };
        played.Restart(content);
        using var client = played.Visit(30);
        client.Command("CouponBook.Add", ("id", content.Root.couponTable[0].id!));
        var coupon = client.Heard.OfType<CouponsNotification>().Last().allCoupons[0];
        client.Send(new CouponActivatedNotification { instanceId = coupon.instanceId });
        Assert.Equal(Result.OK, Check(client, product, Receipt(product, Begin(client, product)!, "1")));
        var things = client.Heard.OfType<InAppPurchaseCompletedMessage>().Last().reward!.mainPart!;
        Assert.NotEmpty(things.couponResources);
    }

    [Fact]
    public void Where_the_design_allows_it_pearls_pay_for_what_a_store_sells()
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        content.Root.settings!.usePricePointInGamePrices = true;
        content.Root.pearlPackTable.Find(each => each.id == "pearls.medium")!.price!.ignorePricePointInGamePrice = true;
        foreach (var (value, pearls) in new[] { ("2.99", 60), ("0.99", 20), ("4.99", 1) })
            content.Root.pricePointsInGamePrices.Add(
                new()
                {
                    priceValue = value,
                    inGamePrice = new()
                    {
                        prices =
                        {
                            new SinglePriceModelProto
                            {
                                id = "pearls",
                                resource = "HARD_CURRENCY",
                                price = pearls,
                            },
                        },
                    },
                }
            );
        played.Restart(content);
        using var client = played.Visit(30);
        client.Give("HARD_CURRENCY", 100);
        var had = client.Has("HARD_CURRENCY");
        Assert.NotNull(client.BuyOffer("starter")?.reward);
        Assert.Null(client.BuyOffer("starter")?.reward);
        Assert.Equal(had - 60, client.Has("HARD_CURRENCY"));
        Assert.Equal(80 + 40, Heap("pearls.small"));
        Assert.Equal(80, Heap("pearls.small"));
        Assert.Null(Heap("pearls.medium"));
        Assert.Null(Heap("pearls.large"));

        int? Heap(string id) =>
            client
                .Send(new BuyPearlPackRequest { pearlPackId = id, priceId = "pearls" })
                .OfType<BuyPearlPackReply>()
                .SingleOrDefault()
                ?.reward?.mainPart!.resources.Sum(each => each.amount);
    }

    [Fact]
    public void Who_begins_in_time_to_pay_for_a_larger_first_heap_gets_it()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var bonus in design.pearlPackFirstPurchaseSettings!.bonuses)
            bonus.bonusDuration = 3600;
        played.Restart(new(design));
        // Nobody misses it while the shop is still closed.
        played.LogIn().Dispose();
        played.Clock.Advance(3601);
        string inTime;
        using (var client = played.Visit(30))
        {
            Assert.All(Offers(client), offer => Assert.Equal(3600, offer!.duration));
            inTime = Begin(client, "pearls.small")!;
        }
        played.Clock.Advance(3601);
        using var back = played.Visit();
        Assert.All(Offers(back), Assert.Null);
        Assert.Equal(80 + 40, Pay("pearls.small", inTime, "1"));
        Assert.Equal(500, Pay("pearls.medium", Begin(back, "pearls.medium")!, "2"));

        int Pay(string heap, string number, string transaction)
        {
            Assert.Equal(Result.OK, Check(back, heap, Receipt(heap, number, transaction)));
            var paid = back.Heard.OfType<InAppPurchaseCompletedMessage>().Last();
            return paid.reward!.mainPart!.resources.Sum(each => each.amount);
        }
        static IEnumerable<PearlPackFirstPurchaseBonus?> Offers(BareClient client) =>
            client
                .Heard.OfType<PearlPacksStatusNotification>()
                .Last()
                .pearlPacks.Select(each => each.firstPurchaseBonus);
    }

    [Fact]
    public void A_gold_pass_for_money_is_there_once_it_is_paid_and_a_second_one_waits_for_the_next_season()
    {
        const string pass = "season",
            product = "starter";
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        design.battlePassTable.Find(each => each.id == pass)!.goldPassPrice = new()
        {
            prices = { new() { id = product } },
        };
        played.Restart(new(design));
        using (var client = played.Visit(30))
        {
            client.Give("HARD_CURRENCY", 1000);
            client.Send(new BattlePassBuyGoldPassRequest { battlePassId = pass, singlePriceModelId = "pearls" });
            Assert.Null(Begin(client, "pearls.small", pass));
            // He has closed the window of the store, and comes back on two ways at once.
            string first = Begin(client, product, pass)!,
                second = Begin(client, product, pass)!;
            Assert.False(IsGold(client));
            Pay(first, "1");
            Assert.True(IsGold(client));
            Assert.Null(Begin(client, product, pass));
            Pay(second, "2");

            void Pay(string number, string transaction)
            {
                Assert.Equal(Result.OK, Check(client, product, Receipt(product, number, transaction)));
                client.Claim(client.Heard.OfType<InAppPurchaseCompletedMessage>().Last().reward!);
            }
        }
        played.Restart();
        using (var back = played.Visit())
            Assert.True(IsGold(back));
        foreach (var isGold in (bool[])[true, false])
        {
            played.Clock.Advance(28 * 24 * 3600);
            using var later = played.Visit();
            Assert.Equal(isGold, IsGold(later));
        }

        static bool IsGold(BareClient client) =>
            client
                .Send(new BattlePassRefreshRequest { battlePassId = pass })
                .OfType<BattlePassInfoNotification>()
                .Last()
                .basicInfos.Find(each => each.id == pass)!
                .goldPassEnabled;
    }

    /// <returns>The number of the payment; none when it is refused.</returns>
    /// <param name="ware">Where it is not called like the product of the store.</param>
    static string? Begin(BareClient client, string id, string? ware = null) =>
        client
            .Send(
                new InAppPurchaseInitRequest
                {
                    itemId = id,
                    productId = ware ?? id,
                    store = Store.EDITOR,
                    price = 99,
                    type = "PEARL_PACK",
                }
            )
            .OfType<InAppPurchaseInitReply>()
            .Single()
            .consumableContext?.txId;

    static string Receipt(string product, string number, string transaction) =>
        JsonSerializer.Serialize(new Receipt(product, number, transaction));

    static Result Check(BareClient client, string product, string receipt)
    {
        client.Verify(product, receipt, receipt.Contains("\"2\"") ? "2" : "1");
        return client.Heard.OfType<InAppPurchaseCompletedMessage>().Last().result;
    }
}
