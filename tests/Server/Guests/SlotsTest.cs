using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Guests;

public sealed class SlotsTest : Visitor
{
    static SlotMachine Machine(BareClient client) =>
        client.Ask<GetSlotMachinesReply>(new GetSlotMachinesRequest()).slotMachineList.Single();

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
        Assert.Equal(Outcome(reply).rewardId is { Length: > 0 }, reply.nonResourceReward != null);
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
                if (reply.nonResourceReward is { } each)
                    won.Add(each);
            }
        played.Restart();
        using var again = LogIn();
        var waiting = again.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards;
        Assert.Equal(won.Select(each => each.id).Order(), waiting.Select(each => each.id).Order());
    }
}
