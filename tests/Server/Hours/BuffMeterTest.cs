using Tarnhook.Protocol;
using Tarnhook.Server.Tests.Guests;

namespace Tarnhook.Server.Tests.Hours;

public sealed class BuffMeterTest : Visitor
{
    static BuffMeterUpdateNotification Stand(BareClient client) =>
        client.Send(new BuffMeterUpdateRequest()).OfType<BuffMeterUpdateNotification>().Last();

    void Land(BareClient client)
    {
        client.Ask<StartFishingReply>(new StartFishingRequest());
        played.Clock.Advance(60);
        var landed = client.Ask<FinishFishingReply>(
            new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS }
        );
        Assert.NotNull(landed.successInfo);
    }

    BareClient Begin()
    {
        var client = LogIn();
        client.Command("Maker.Become", ("level", "40"));
        client.Command("BuffMeter.Start");
        return client;
    }

    [Fact]
    public void Each_helper_makes_a_fish_worth_more_and_none_makes_it_worth_nothing()
    {
        using var client = Begin();
        foreach (var buff in client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.equipment!.buffs.ToList())
            client.Ask<UnequipBuffReply>(new UnequipBuffRequest { buffId = buff });
        Land(client);
        Assert.Equal(0, Stand(client).progress);
        foreach (var (buff, points) in ((string, int)[])[("sonar.buff", 1), ("lure.buff", 3), ("damage.buff", 6)])
        {
            client.Command("Helpers.Give", ("buff", buff), ("amount", "9"));
            Assert.True(client.Ask<EquipBuffReply>(new EquipBuffRequest { buffId = buff }).result);
            Land(client);
            Assert.Equal(points, Stand(client).progress);
        }
    }

    [Fact]
    public void Rewards_come_in_turn_and_once_and_each_unlocks_its_offer()
    {
        using var client = Begin();
        Assert.Null(
            client
                .Send(new BuffMeterClaimThresholdRequest())
                .OfType<BuffMeterClaimThresholdReply>()
                .SingleOrDefault()
                ?.freeReward
        );
        client.Command("BuffMeter.Fill", ("points", "80"));
        var buy = new BuffMeterThresholdOfferBuyRequest { offerId = "meter.helpers", priceId = "pearls" };
        Assert.Null(client.Send(buy).OfType<BuffMeterThresholdOfferBuyReply>().SingleOrDefault()?.reward);
        for (int left = 2; left >= 0; left--)
        {
            var taken = client.Ask<BuffMeterClaimThresholdReply>(new BuffMeterClaimThresholdRequest());
            Assert.NotNull(taken.freeReward);
            Assert.Equal(left > 0, taken.thresholdToClaim);
        }
        Assert.False(Stand(client).thresholdToClaim);

        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", "100"));
        var window = client.Ask<BuffMeterWindowReply>(new BuffMeterWindowRequest());
        Assert.Equal([true, true, true, false, false], window.thresholds.Select(each => each.showOffer));
        Assert.NotNull(client.Ask<BuffMeterThresholdOfferBuyReply>(buy).reward);
        Assert.Null(client.Send(buy).OfType<BuffMeterThresholdOfferBuyReply>().SingleOrDefault()?.reward);
        Assert.True(client.Ask<BuffMeterWindowReply>(new BuffMeterWindowRequest()).thresholds[2].offerBought);
    }

    [Fact]
    public void What_was_reached_comes_with_the_end_also_to_who_was_away()
    {
        foreach (bool isAway in (bool[])[false, true])
        {
            using var client = Begin();
            client.Command("BuffMeter.Fill", ("points", "45"));
            if (isAway)
            {
                client.Dispose();
                played.Restart();
            }
            played.Clock.Advance(24 * 3600);
            using var back = isAway ? LogIn() : client;
            back.Send(new BuffMeterUpdateRequest { buffMeterId = "helpers" });
            var end = Assert.Single(back.Heard.OfType<BuffMeterFinishedNotification>());
            Assert.Equal(2, end.claimedThresholds.Count);
            Assert.All(end.claimedThresholds, each => Assert.NotNull(each.freeReward));
        }
    }
}
