using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Shop;
using Tarnhook.Server.Tests.Gear;
using Tarnhook.Server.Tests.Shop;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Offers;

/// <summary>Of each family: what was paid comes once, and what is not paid costs nothing.</summary>
public sealed class OffersTest : IDisposable
{
    const string Pearls = "HARD_CURRENCY";
    const string Tokens = "default";

    const int Day = 24 * 3600;

    readonly PlayedServer played = new(typeof(OffersTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>Four packs and five chains take turns; whoever waits sees them all.</summary>
    [Fact]
    public void Every_weekend_has_one_offer_and_each_is_what_it_says()
    {
        using var client = played.Visit(30);
        HashSet<string> seen = [];
        for (int weekend = 0; weekend < 20; weekend++)
        {
            var info = client.Told().Last();
            var id = Assert.Single(info.offerPacksInfos);
            client.Give(Pearls, 30);
            long pearls = client.Has(Pearls);
            if (Chain(client) is { } chain)
            {
                Assert.Equal(id, chain.id);
                seen.Add(id);
                Assert.NotNull(client.BuyOffer(chain.linkedOffersStates[0].id!)?.reward);
                Assert.Equal(pearls, client.Has(Pearls));
            }
            else
            {
                var offer = info.offeredBundles.Single(each => each.id == id);
                seen.Add(offer.bundleId!);
                Assert.Equal(offer.type == OfferedBundle.Type.CUSTOM_OFFER, offer.customElements.Count > 0);
                Assert.NotNull(client.BuyOffer(id)?.reward);
                Assert.Null(client.BuyOffer(id)?.reward);
            }
            played.Clock.Advance(7 * Day);
            client.Send(new RefreshRequest());
        }
        Assert.Equal(9, seen.Count);
    }

    /// <summary>Without one nobody could buy it.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 5)]
    public void What_another_design_sells_for_money_is_offered_on_weekends_where_there_is_a_store(bool isOpen, int all)
    {
        const string Left = "weekend.small";
        using var played = new PlayedServer(
            typeof(OffersTest).Assembly,
            OtherDesign.With(design =>
            {
                foreach (
                    var bundle in design
                        .offerPackTable.Where(pack => pack.id != Left)
                        .Select(pack => pack.shopBundle!)
                        .Concat(design.shopBundleTable)
                )
                    bundle.price = new() { prices = { new StorePurchasePriceProto { id = "money" } } };
            }),
            isOpen ? new TrialReceipts() : null
        );
        using var client = played.Visit(30);
        HashSet<string?> seen = [];
        for (int weekend = 0; weekend < 8; weekend++)
        {
            var info = client.Told().Last();
            Assert.All(info.offerPacksInfos, id => seen.Add(info.offeredBundles.Find(each => each.id == id)?.bundleId));
            played.Clock.Advance(7 * Day);
            client.Send(new RefreshRequest());
        }
        // All chains count as one.
        Assert.Equal(all, seen.Count);
        Assert.Contains(Left, seen);
        Assert.DoesNotContain(played.Log, line => line.StartsWith("Chains ") || line.StartsWith("WeekendOffer "));
    }

    /// <summary>Whoever has no clan buys the same, and nobody hears of it.</summary>
    [Theory]
    [InlineData("2", 1)]
    [InlineData("0", 0)]
    public void What_an_offer_has_in_it_for_the_clan_stands_on_its_wall_once(string clan, int posts)
    {
        using var client = played.Visit(30);
        client.Command("Membership.Join", ("clan", clan));
        client.Command("WeekendOffer.Show", ("pack", "weekend.box"));
        client.Give(Pearls, 60);
        var offer = client.Told().Last().offerPacksInfos.Single();
        Assert.NotNull(client.BuyOffer(offer)?.reward);
        Assert.Null(client.BuyOffer(offer)?.reward);
        var shared = client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.rewards).ToList();
        Assert.Equal(posts, shared.Count(each => each.entryId == "offer"));
    }

    [Fact]
    public void A_bundle_may_hold_things_of_its_own_and_something_for_the_clan_wherever_it_is_sold()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        foreach (var bundle in design.Root.shopBundleTable)
        {
            bundle.packElements.AddRange(design.Packs[bundle.rewardId!].packElements);
            (bundle.rewardId, bundle.clanWallRewardId) = (null, "offer");
        }
        played.Restart(design);
        using var client = played.Visit(30);
        client.Command("Membership.Join", ("clan", "2"));
        client.Command("Chains.Show", ("chain", "chain.tide"));
        client.Give(Pearls, 60);
        Assert.NotNull(client.BuyOffer("purses")?.reward);
        Assert.NotNull(client.BuyOffer(Chain(client)!.linkedOffersStates[0].id!)?.reward);
        var shared = client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.rewards);
        Assert.Equal(2, shared.Count(each => each.entryId == "offer"));
    }

    [Fact]
    public void Nobody_is_sold_the_cards_that_he_lacks_who_lacks_none()
    {
        using var client = played.Enter(level: 60);
        foreach (var water in PlayedServer.Content.Root.fisheryTable)
            client.Send(new DebugMaxAllLuresRequest { fisheryId = water.id });
        int offers = 0;
        for (int day = 0; day < 100; day++, played.Clock.Advance(24 * 3600))
            foreach (var offer in client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.offeredBundles)
            {
                Assert.NotEqual(OfferedBundle.Type.CUSTOM_OFFER, offer.type);
                offers += offer.type == OfferedBundle.Type.OFFER_PACK ? 1 : 0;
            }
        Assert.True(offers > 10);
    }

    [Fact]
    public void A_chain_is_bought_link_by_link_and_ends_with_its_weekend()
    {
        using var client = AtChain();
        var links = Chain(client)!.linkedOffersStates.ConvertAll(each => each.id!);
        Assert.Null(client.BuyOffer(links[1])?.reward);
        foreach (var (place, link) in links.Index())
        {
            Assert.Equal(
                links.Select(
                    (_, i) =>
                        i < place ? LinkedOfferState.State.BOUGHT
                        : i == place ? LinkedOfferState.State.ACTIVE
                        : LinkedOfferState.State.LOCKED
                ),
                Chain(client)!.linkedOffersStates.Select(each => each.state)
            );
            Assert.NotNull(client.BuyOffer(link)?.reward);
            Assert.Null(client.BuyOffer(link)?.reward);
        }
        played.Clock.Advance(3 * Day);
        client.Send(new RefreshRequest());
        Assert.Null(Chain(client));
        Assert.Null(client.BuyOffer(links[0])?.reward);
    }

    [Fact]
    public void Presents_of_a_chain_that_nobody_has_taken_come_at_its_end()
    {
        using var client = AtChain(chain => Design(chain).progressPointsRewards.Count > 0);
        var chain = Design(Chain(client)!.id!);
        foreach (var link in chain.offers)
            Assert.NotNull(client.BuyOffer(link.id!)?.reward);
        played.Clock.Advance(3 * Day);
        client.Send(new RefreshRequest());
        Assert.Equal(
            chain.progressPointsRewards.Count,
            client.Heard.OfType<GivenFishRewardMessage>().Count(each => each.rewards?.source == "Chains")
        );
    }

    [Fact]
    public void Points_of_a_chain_bring_each_present_once()
    {
        using var client = AtChain(chain => Design(chain).progressPointsRewards.Count > 0);
        var chain = Design(Chain(client)!.id!);
        var present = new ChainOfferClaimProgressPointsRewardRequest
        {
            chainOfferId = chain.id,
            progressPointsRewardId = chain.progressPointsRewards[0].id,
        };
        Assert.Null(Claim()?.reward);
        foreach (var link in chain.offers.Take(chain.progressPointsRewards[0].requiredPoints))
            Assert.NotNull(client.BuyOffer(link.id!)?.reward);
        Assert.NotNull(Claim()?.reward);
        Assert.Null(Claim()?.reward);

        ChainOfferClaimProgressPointsRewardReply? Claim() =>
            client.Send(present).OfType<ChainOfferClaimProgressPointsRewardReply>().SingleOrDefault();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_that_was_paid_comes_after_the_next_start(bool isChain)
    {
        string id;
        long pearls;
        using (var client = isChain ? AtChain() : AtPack())
        {
            id = isChain ? Chain(client)!.linkedOffersStates[0].id! : client.Told().Last().offerPacksInfos.Single();
            Assert.NotNull(client.BuyOffer(id)?.reward);
            pearls = client.Has(Pearls);
        }
        played.Restart();
        using (var client = played.Visit())
        {
            Assert.Equal(pearls, client.Has(Pearls));
            Assert.Null(client.BuyOffer(id)?.reward);
            var waits = client.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards;
            client.Claim(Assert.Single(waits, each => each.source == "Shop"));
        }
        played.Restart();
        using var last = played.Visit();
        Assert.DoesNotContain(
            last.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(each => each.rewards),
            each => each.source == "Shop"
        );
    }

    [Fact]
    public void Without_pearls_nothing_is_sold()
    {
        using var client = AtPack();
        client.Give(Pearls, -1_000_000);
        client.Give(Pearls, 9);
        long pearls = client.Has(Pearls);
        Assert.Null(client.BuyOffer(client.Told().Last().offerPacksInfos.Single())?.reward);
        client.Send(new RefreshRequest());
        Assert.Equal(pearls, client.Has(Pearls));
    }

    [Fact]
    public void The_little_shop_takes_tokens_once_for_each_thing_and_fills_its_bar()
    {
        using var client = played.Visit(30);
        Until(client, () => Shop(client) != null);
        var shop = Shop(client)!;
        var design = PlayedServer.Content.Root.standaloneShopTable.Find(each => each.id == shop.shopId)!;
        // What costs money is there for nobody.
        var offers = design.offers.FindAll(each => each.prices[0].inGamePrice != null);
        Assert.Equal(offers.Select(each => each.id), shop.offers.Select(each => each.offerId));
        Assert.Null(Buy(design.offers.Except(offers).Single().id!)?.reward);
        client.Give(Tokens, -1_000_000);
        Assert.Null(Buy(offers[^1].id!)?.reward);
        client.Give(Tokens, 200);
        long tokens = client.Has(Tokens);
        Assert.NotNull(Buy(offers[^1].id!)?.reward);
        Assert.Null(Buy(offers[^1].id!)?.reward);
        Assert.Equal(tokens - 30, client.Has(Tokens));
        // Thirty points: the first present for fifteen, fifteen on the way to the next.
        Assert.Single(client.Heard.OfType<StandaloneShopThresholdRewardNotification>().Single().thresholdRewards);
        Assert.Equal((1, 15), (Progress().thresholdIndex, Progress().points));
        foreach (var offer in offers.SkipLast(1))
            Assert.NotNull(Buy(offer.id!)?.reward);
        Assert.Equal(
            3,
            client.Heard.OfType<StandaloneShopThresholdRewardNotification>().Sum(each => each.thresholdRewards.Count)
        );
        Assert.False(Progress().thresholdIndexSpecified);
        played.Clock.Advance(Day);
        client.Send(new RefreshRequest());
        Assert.Null(Buy(offers[0].id!)?.reward);

        StandaloneShopThresholdRewardProgress Progress() => Shop(client)!.thresholdRewardProgress!;

        StandaloneShopOfferBuyReply? Buy(string offer) =>
            client
                .Send(
                    new StandaloneShopOfferBuyRequest
                    {
                        shopId = shop.shopId,
                        offerId = offer,
                        priceId = "tokens",
                        amount = 1,
                    }
                )
                .OfType<StandaloneShopOfferBuyReply>()
                .SingleOrDefault();
    }

    [Fact]
    public void The_little_shop_sells_no_look_that_the_player_has()
    {
        using var client = played.Visit(30);
        client.Command("Looks.AddAll");
        Until(client, () => Shop(client) != null);
        foreach (var offer in Shop(client)!.offers)
            Assert.Equal(
                offer.offerId!.EndsWith("cat") || offer.offerId.EndsWith("frame") || offer.offerId.EndsWith("heron"),
                offer.purchaseCount > 0
            );
    }

    [Fact]
    public void An_offer_opened_by_hand_ends_a_day_later()
    {
        using var client = played.Visit(30);
        client.Command("WeekendOffer.Show", ("pack", "weekend.box"));
        string shown = client.Told().Last().offerPacksInfos.Single();
        played.Clock.Advance(Day + 60);
        client.Send(new RefreshRequest());
        Assert.DoesNotContain(shown, client.Told().Last().offerPacksInfos);
    }

    [Fact]
    public void A_coupon_adds_to_what_it_is_for_while_it_runs()
    {
        using var client = played.Visit(30);
        client.Command("CouponBook.Add", ("id", "coupon.helpers"));
        Assert.Equal(2, SonarsFor(2));
        client.Send(new CouponActivatedNotification { instanceId = Coupons()[0].instanceId });
        Assert.Equal(Coupon.Status.ACTIVATED, Coupons()[0].activationStatus);
        Assert.Equal(4, SonarsFor(2));
        played.Clock.Advance(Day);
        client.Send(new RefreshRequest());
        Assert.Empty(Coupons());
        Assert.Equal(2, SonarsFor(2));

        List<Coupon> Coupons() => client.Heard.OfType<CouponsNotification>().Last().allCoupons;

        long SonarsFor(int amount)
        {
            long had = client.Buffs("sonar.buff");
            var request = new BuyRequest
            {
                packId = "sonar.buff",
                priceId = "pearls",
                amount = amount,
            };
            client.Claim(client.Ask<BuyReply>(request).reward!);
            return client.Buffs("sonar.buff") - had;
        }
    }

    [Theory]
    [InlineData(CouponProto.BonusValueTypeProto.PERCENTAGE, 50, 2)]
    [InlineData(CouponProto.BonusValueTypeProto.VALUE, 1, 3)]
    [InlineData(CouponProto.BonusValueTypeProto.VALUE, 9, 0)]
    public void A_coupon_on_the_price_takes_off_what_it_says(
        CouponProto.BonusValueTypeProto type,
        int value,
        int pearls
    )
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var coupon = content.Root.couponTable.Find(each => each.id == "coupon.helpers")!;
        (coupon.bonusType, coupon.bonusValueType, coupon.bonusValue) = (
            CouponProto.BonusTypeProto.PRICE_BONUS,
            type,
            value
        );
        played.Restart(content);
        using var client = played.Visit(30);
        Assert.Equal(4, Sonar());
        client.Command("CouponBook.Add", ("id", coupon.id!));
        var number = client.Heard.OfType<CouponsNotification>().Last().allCoupons[0].instanceId;
        client.Send(new CouponActivatedNotification { instanceId = number });
        Assert.Equal(pearls, Sonar());

        long Sonar()
        {
            long had = client.Has(Pearls);
            client.Ask<BuyReply>(
                new BuyRequest
                {
                    packId = "sonar.buff",
                    priceId = "pearls",
                    amount = 1,
                }
            );
            return had - client.Has(Pearls);
        }
    }

    [Fact]
    public void A_gift_code_works_once_however_it_is_written()
    {
        using var client = played.Visit(30);
        foreach (var (code, given, refused) in new[] { ("nothing", 0, 1), (" tarnhook ", 1, 1), ("TARNHOOK", 1, 2) })
        {
            client.Send(new GiftCodeClaimRequest { code = code });
            Assert.Equal(given, client.Heard.OfType<GivenRewardMessage>().Count());
            Assert.Equal(refused, client.Heard.OfType<GiftCodeInvalid>().Count());
        }
    }

    static ChainOfferProto Design(string chain) =>
        PlayedServer.Content.Root.chainOfferTable.Find(each => each.id == chain)!;

    static ChainOfferInfo? Chain(BareClient client) =>
        client.Heard.OfType<ChainOfferUpdateNotification>().LastOrDefault()?.offers.SingleOrDefault();

    static StandaloneShop? Shop(BareClient client) =>
        client.Heard.OfType<StandaloneShopOffersStatusNotification>().LastOrDefault()?.shops.SingleOrDefault();

    BareClient AtPack()
    {
        var client = played.Visit(30);
        Until(client, () => client.Told().Last().offerPacksInfos.Count > 0 && Chain(client) is null);
        return client;
    }

    BareClient AtChain(Predicate<string>? isIt = null)
    {
        var client = played.Visit(30);
        Until(client, () => Chain(client) is { } chain && isIt?.Invoke(chain.id!) != false);
        return client;
    }

    void Until(BareClient client, Func<bool> isSo)
    {
        for (int day = 0; !isSo(); day++)
        {
            Assert.True(day < 100);
            played.Clock.Advance(Day);
            client.Send(new RefreshRequest());
        }
    }
}
