using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Guests;

public sealed class SlotsTest : Visitor
{
    static SlotMachine Machine(BareClient client, int which = 0) =>
        client.Ask<GetSlotMachinesReply>(new GetSlotMachinesRequest()).slotMachineList[which];

    static SlotMachineDrawReply Pull(BareClient client, int bet = 1) =>
        client.Ask<SlotMachineDrawReply>(
            new SlotMachineDrawRequest
            {
                instanceId = Machine(client).instanceId,
                priceId = "tokens",
                multiplier = bet,
            }
        );

    static SlotMachineOutcomeProto Outcome(SlotMachineDrawReply reply) =>
        PlayedServer.Content.Root.slotMachinesConfigsTable[0].outcomes[reply.outcome];

    [Fact]
    public void Every_pull_fills_the_meter_and_a_bet_multiplies_all_of_it()
    {
        using var client = Enter("slots");
        Pull(client);
        client.Command("Slots.AlmostFull");
        int before = Machine(client).points;
        int tokens = (int)Tokens(client);
        var reply = Pull(client, bet: 3);
        Assert.Equal(tokens - 3, Tokens(client));
        Assert.NotEmpty(reply.scoreRewards);
        Assert.Equal(4, Machine(client).spins);
        Assert.Equal(9, before);
        Assert.Equal(
            Outcome(reply).rewardId is { Length: > 0 },
            (reply.nonResourceReward ?? reply.resourceReward) != null
        );
    }

    [Fact]
    public void A_maker_chooses_what_the_reels_show()
    {
        using var client = Enter("slots");
        int last = PlayedServer.Content.Root.slotMachinesConfigsTable[0].outcomes.Count - 1;
        client.Command("Slots.Force", ("outcome", $"{last}"));
        Assert.All(Enumerable.Range(0, 3), _ => Assert.Equal(last, Pull(client).outcome));
    }

    [Fact]
    public void Each_machine_has_its_own_meter_and_one_takes_pearls()
    {
        using var client = Enter("slots");
        int tokens = (int)Tokens(client);
        var request = new SlotMachineDrawRequest
        {
            instanceId = Machine(client, 1).instanceId,
            priceId = "pearls",
            multiplier = 1,
        };
        client.Ask<SlotMachineDrawReply>(request);
        Assert.Equal((0, 1), (Machine(client).spins, Machine(client, 1).spins));
        Assert.Equal(tokens, (int)Tokens(client));
        request.instanceId = Machine(client).instanceId;
        client.Send(request);
        Assert.Equal(0, Machine(client).spins);
    }

    [Fact]
    public void They_are_announced_on_the_day_before_and_nobody_pulls_until_they_are_there()
    {
        // A Saturday; they come on Sundays.
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "20"));
        client.Command("Wallet.Add", ("resource", "default"), ("amount", "10"));
        var announced = Machine(client);
        Assert.Equal(FeatureCommons.Status.APPROACHING, announced.status);
        client.Send(
            new SlotMachineDrawRequest
            {
                instanceId = announced.instanceId,
                priceId = "tokens",
                multiplier = 1,
            }
        );
        Assert.Equal(0, Machine(client).spins);
        played.Clock.Advance(announced.timeToRefresh);
        Assert.Equal(FeatureCommons.Status.ACTIVE, Machine(client).status);
        Pull(client);
        Assert.Equal(1, Machine(client).spins);
    }

    [Fact]
    public void What_was_won_waits_once_when_the_reels_were_killed_while_they_turned()
    {
        var won = new List<ClaimableReward>();
        using (var client = Enter("slots"))
            while (won.Count == 0)
            {
                var reply = Pull(client);
                won.AddRange(reply.scoreRewards);
                if ((reply.nonResourceReward ?? reply.resourceReward) is { } each)
                    won.Add(each);
            }
        played.Restart();
        using var again = LogIn();
        var waiting = again.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards;
        Assert.Equal(won.Select(each => each.id).Order(), waiting.Select(each => each.id).Order());
    }
}
