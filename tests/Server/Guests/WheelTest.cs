using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Guests;

public sealed class WheelTest : Visitor
{
    static FortuneWheel Wheel(BareClient client) =>
        client.Ask<FortuneWheelReply>(new FortuneWheelRequest()).wheel.Find(wheel => wheel.chainId == "wheel.cards")!;

    static SpinWheelReply? Spin(BareClient client, FortuneWheel wheel) =>
        client
            .Send(new SpinWheelRequest { chainId = wheel.chainId, wheelId = wheel.wheelId })
            .OfType<SpinWheelReply>()
            .SingleOrDefault();

    /// <summary>Of the older form there is one number for all.</summary>
    [Theory]
    [InlineData(false, new[] { 3, 7, 12, 17 })]
    [InlineData(true, new[] { 3, 6, 9, 12, 15, 18 })]
    public void A_turn_takes_a_token_and_what_is_sure_comes_when_it_was_promised(bool isOlder, int[] promised)
    {
        if (isOlder)
            played.Restart(OtherDesign.Content);
        using var client = Enter("wheel");
        var wheel = Wheel(client);
        List<int> sure = [];
        for (int spin = 1; spin <= 20; spin++)
        {
            var reply = Spin(client, wheel)!;
            Assert.Contains(reply.spinResult!.fieldId, wheel.fields);
            Assert.Equal(spin, reply.wheel!.guaranteedRewardSpins);
            if (reply.spinResult.guaranteedReward.Count > 0)
                sure.Add(spin);
        }
        Assert.Equal(promised, sure);
        Assert.Equal(80, Tokens(client));
    }

    [Fact]
    public void Whoever_falls_out_while_it_turns_gets_what_it_brought_once()
    {
        using (var client = Enter("wheel"))
            Assert.NotNull(
                client
                    .Ask<MultiSpinWheelReply>(
                        new MultiSpinWheelRequest
                        {
                            chainId = "wheel.cards",
                            wheelId = Wheel(client).wheelId,
                            multiSpinId = "5",
                        }
                    )
                    .wheel
            );
        played.Restart();
        using (var client = LogIn())
        {
            // Five fields, and the first sure reward.
            var rewards = client.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards;
            Assert.Equal(6, rewards.Count);
            Assert.Equal(95, Tokens(client));
            foreach (var reward in rewards)
            foreach (var part in reward.boosters.Prepend(reward.mainPart!))
                client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = part.id });
        }
        played.Restart();
        using var last = LogIn();
        Assert.Empty(last.Heard.OfType<AfterLoginClaimableRewards>());
    }

    [Fact]
    public void One_that_stands_there_until_one_o_clock_goes_and_the_next_of_its_chain_comes()
    {
        // They have been there since four in the morning.
        using var client = Enter("wheel");
        var chain = PlayedServer.Content.Root.fortuneWheelTable.Find(each => each.id == "wheel.cards")!;
        played.Restart(
            OtherDesign.With(design =>
            {
                var first = design.fortuneWheelTable.Find(each => each.id == chain.id)!.wheels[0];
                first.hideAfter = new() { time = new() { timestamp = "9h" } };
            })
        );
        using var back = LogIn();
        Assert.Equal(chain.wheels[0].id, Wheel(back).wheelId);
        int left = back.Last<FortuneWheelStatusReply>().secondsToNextSchedule;
        Assert.InRange(left, 3500, 3600);
        played.Clock.Advance(left + 1);
        Assert.Equal(chain.wheels[1].id, Wheel(back).wheelId);
    }

    [Fact]
    public void Without_a_token_or_a_visit_nothing_turns_and_nothing_is_paid()
    {
        using var client = Enter("wheel");
        var wheel = Wheel(client);
        client.Command("Wallet.Take", ("resource", "default"), ("amount", "100"));
        client.Command("Wallet.Add", ("resource", "default"), ("amount", "-100"));
        Assert.Null(Spin(client, wheel));
        client.Command("Wallet.Add", ("resource", "default"), ("amount", "5"));
        Assert.Equal(SpinWheelReply.Result.WRONG_WHEEL, Spin(client, new() { chainId = "x", wheelId = "y" })!.result);
        played.Clock.Advance(26 * 3600);
        Assert.Equal(SpinWheelReply.Result.NO_WHEEL, Spin(client, wheel)!.result);
        Assert.Empty(client.Ask<FortuneWheelReply>(new FortuneWheelRequest()).wheel);
        Assert.Equal(5, Tokens(client));
    }

    [Fact]
    public void When_its_look_is_won_the_next_wheel_takes_its_place()
    {
        using var client = Enter("wheel");
        var wheel = Wheel(client);
        client.Command("Wallet.Add", ("resource", "default"), ("amount", "100000"));
        SpinWheelReply reply;
        do reply = Spin(client, wheel)!;
        while (reply.spinResult!.fieldId != "jackpot");
        Assert.NotEqual(wheel.wheelId, reply.wheel!.wheelId);
        Assert.Equal(SpinWheelReply.Result.NO_WHEEL, Spin(client, wheel)!.result);
        Assert.Equal(reply.wheel.wheelId, Wheel(client).wheelId);
    }
}
