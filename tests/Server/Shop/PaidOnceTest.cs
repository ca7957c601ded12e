using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Shop;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Shop;

/// <summary>The game ends between paying and getting, whatever was bought: it is there at the next start, and only once.</summary>
public sealed class PaidOnceTest : IDisposable
{
    const string Pearls = "HARD_CURRENCY",
        Coins = "SOFT_CURRENCY";

    /// <summary>Each buys one thing and answers what was handed over for it.</summary>
    static readonly Dictionary<string, Func<BareClient, ClaimableReward?>> goods = new()
    {
        ["a helper"] = client => Buy(client, "sonar.buff"),
        ["tokens"] = client => Buy(client, "tokens"),
        ["a ticket"] = client => Buy(client, "ticket"),
        ["baits"] = client => Buy(client, "bait.20"),
        ["a chest"] = client => Buy(client, "shop.chest", "price"),
        ["cards of the day"] = client =>
            Buy(client, client.Last<ShopAdditionalItemsMessage>().lures[0].items[0].packId!, "price"),
        ["purses"] = client => client.BuyOffer("purses")?.reward,
        ["a look"] = client => client.BuyOffer("duck", price: "coins")?.reward,
        ["tokens for skills"] = client => Buy(client, PlayedServer.Content.Root.skillTokenPacks[0].id!, "coins"),
        ["the offer of the weekend"] = client =>
        {
            client.Command("WeekendOffer.Show", ("pack", "weekend.box"));
            return client
                .BuyOffer(client.Told().Last(info => info.offerPacksInfos.Count > 0).offerPacksInfos[0])
                ?.reward;
        },
        ["a link of a chain"] = client =>
        {
            client.Command("Chains.Show", ("chain", "chain.tide"));
            var links = client.Last<ChainOfferUpdateNotification>().offers[0].linkedOffersStates;
            client.Claim(client.BuyOffer(links[0].id!)!.reward!);
            return client.BuyOffer(links[1].id!)?.reward;
        },
        ["pearls for money"] = client => Pay(client, "pearls.small"),
        ["a bundle for money"] = client => Pay(client, "starter"),
        ["the pass of a hunt for money"] = client =>
        {
            client.Command("BossHunts.Call");
            return Pay(client, "starter", "boss-pass");
        },
        ["tickets for money"] = client => Pay(client, "starter", Tickets),
        ["the offer of the weekend for money"] = client =>
        {
            client.Command("WeekendOffer.Show", ("pack", Choice));
            return Pay(
                client,
                "starter",
                client.Told().Last(info => info.offerPacksInfos.Count > 0).offerPacksInfos[0]
            );
        },
        ["a link of a chain for money"] = client =>
        {
            client.Command("Chains.Show", ("chain", Chain));
            return Pay(
                client,
                "starter",
                client.Last<ChainOfferUpdateNotification>().offers[0].linkedOffersStates[0].id
            );
        },
    };

    const string Tickets = "tickets.5",
        Choice = "weekend.tom",
        Chain = "chain.reef";

    /// <summary>Ours, with more for money: all of it has one price between them.</summary>
    static readonly GameContent design = OtherDesign.With(design =>
    {
        var price = new InAppPurchasePriceProto { unifiedStorePurchasePriceId = "shared" };
        design.unifiedStorePurchasePriceTable.Add(
            new()
            {
                id = "shared",
                prices =
                {
                    new StorePurchasePriceProto { id = "elsewhere", store = StoreEnumProto.APPLE_APP_STORE },
                    new StorePurchasePriceProto { id = "starter" },
                },
            }
        );
        design.bossHuntBossPassTable[0].inAppPrice = price;
        design.bossHuntOfferTable.Find(each => each.id == Tickets)!.inAppPrice = price;
        design.offerPackTable.Find(each => each.id == Choice)!.shopBundle!.price = price;
        var link = design.chainOfferTable.Find(each => each.id == Chain)!.offers[0];
        design.shopBundleTable.Find(each => each.id == link.shopBundleId)!.price = price;
    });

    public static TheoryData<string> Goods => [.. goods.Keys];

    readonly PlayedServer played = new(typeof(PaidOnceTest).Assembly, design, new TrialReceipts());

    public void Dispose() => played.Dispose();

    [Theory]
    [MemberData(nameof(Goods))]
    public void It_comes_once(string what)
    {
        ClaimableReward paid;
        (long, long) left;
        using (var client = played.Visit(60))
        {
            client.Give(Pearls, 1000);
            client.Give(Coins, 1_000_000);
            paid = goods[what](client) ?? throw new InvalidOperationException(client.Refusal);
            left = Money(client);
        }
        played.Restart();
        using (var client = played.Visit())
        {
            Assert.Equal(left, Money(client));
            var waiting = Assert.Single(Waiting(client), reward => reward.id == paid.id);
            Assert.Equal(Things(paid), Things(waiting));
            client.Claim(waiting);
        }
        played.Restart();
        using var last = played.Visit();
        Assert.DoesNotContain(Waiting(last), reward => reward.id == paid.id);
    }

    /// <summary>The gold row is nothing to unpack: it is there at once, and paid once.</summary>
    [Fact]
    public void The_gold_pass_is_on_after_the_next_start()
    {
        long left;
        using (var client = played.Visit(30))
        {
            client.Give(Pearls, 1000);
            var before = client.Has(Pearls);
            var request = new BattlePassBuyGoldPassRequest { battlePassId = "season", singlePriceModelId = "pearls" };
            client.Send(request);
            client.Send(request);
            left = client.Has(Pearls);
            Assert.Equal(before - 200, left);
        }
        played.Restart();
        using var back = played.Visit();
        Assert.Equal(left, back.Has(Pearls));
        Assert.True(
            back.Heard.OfType<BattlePassInfoNotification>()
                .SelectMany(told => told.basicInfos)
                .Last(pass => pass.id == "season")
                .goldPassEnabled
        );
    }

    static (long, long) Money(BareClient client) => (client.Has(Pearls), client.Has(Coins));

    static IEnumerable<ClaimableReward> Waiting(BareClient client) =>
        client.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(told => told.rewards);

    static byte[] Things(ClaimableReward reward)
    {
        var things = new ClaimableReward { id = 0, mainPart = reward.mainPart };
        things.boosters.AddRange(reward.boosters);
        return things.ToBytes();
    }

    static ClaimableReward? Buy(BareClient client, string id, string price = "pearls") =>
        client
            .Ask<BuyReply>(
                new BuyRequest
                {
                    packId = id,
                    priceId = price,
                    amount = 1,
                }
            )
            .reward;

    /// <summary>The store has the money, and the game ends before its receipt has brought anything.</summary>
    /// <param name="ware">Where it is not called like the product of the store.</param>
    static ClaimableReward? Pay(BareClient client, string id, string? ware = null)
    {
        var number = client
            .Ask<InAppPurchaseInitReply>(
                new InAppPurchaseInitRequest
                {
                    itemId = id,
                    productId = ware ?? id,
                    store = Store.EDITOR,
                    price = 99,
                    type = "PEARL_PACK",
                }
            )
            .consumableContext!.txId!;
        client.Verify(id, JsonSerializer.Serialize(new Receipt(id, number, "1")));
        return client.Last<InAppPurchaseCompletedMessage>().reward;
    }
}
