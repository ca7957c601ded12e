using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

/// <summary>What uses something up can be done once with it, however fast the player presses.</summary>
public sealed class TwiceTest : IDisposable
{
    const string Water = "lake";
    const string Voucher = "voucher.perk";
    readonly PlayedServer played = new(typeof(TwiceTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("evolve a rod")]
    [InlineData("upgrade a lure")]
    [InlineData("upgrade a lure by levels")]
    [InlineData("sell copies")]
    [InlineData("sell tokens")]
    [InlineData("draw with a voucher")]
    public void The_second_press_changes_nothing(string what)
    {
        using var client = played.Enter(level: 30);
        var lure = Ask(client).playerInfo!.backpack!.lures.Find(each => each.id!.StartsWith(Water + "."))!;
        var request = Prepare(client, what, lure);
        var before = State(client);
        client.Send(request);
        var after = State(client);
        Assert.NotEqual(before, after);
        client.Send(request);
        Assert.Equal(after, State(client));
    }

    static ProtoMessage Prepare(BareClient client, string what, Lure lure)
    {
        switch (what)
        {
            case "evolve a rod":
                // Some may turn out good enough to get lures at once.
                client.Command("RodRack.Give", ("water", Water), ("level", "1"), ("amount", "8"));
                var rods = client.Rods(Water).ConvertAll(rod => rod.rodInstanceInfo!);
                var spare = rods.FindAll(rod => rod.level == 1 && rod.assignedLures.Count == 0);
                return new EvolveRodRequest
                {
                    mainRodInstanceId = spare[0].instanceId,
                    resourceRodInstanceIds = { spare[1].instanceId },
                };
            case "upgrade a lure" or "upgrade a lure by levels":
                var content = PlayedServer.Content;
                var step = content.StepOf(content.Lures[lure.id!], (int)lure.level + 1)!;
                client.Send(
                    new DebugAddLureRequest { lureId = lure.id, amount = step.fusionQuantity + 1 - (int)lure.amount }
                );
                return what == "upgrade a lure"
                    ? new UpgradeLureRequest { lureId = lure.id, priceId = "coins" }
                    : new LureMultiUpgradeRequest { lureId = lure.id, priceId = { "coins" } };
            case "sell copies":
                client.Send(new DebugMaxLureRequest { fisheryId = Water, lureId = lure.id });
                client.Send(new DebugAddLureRequest { lureId = lure.id, amount = 20 });
                int copies = (int)Ask(client).playerInfo!.backpack!.lures.Find(each => each.id == lure.id)!.amount - 1;
                return new SellLuresRequest
                {
                    luresToSell =
                    {
                        new LureToSell { lureId = lure.id, amount = copies },
                    },
                };
            case "sell tokens":
                client.Command("SkillBook.Complete", ("water", Water));
                client.Command("SkillBook.Give", ("water", Water), ("amount", "12"));
                return new SellSkillTokensRequest
                {
                    skillTokensToSell =
                    {
                        new SkillTokenToSell { fisheryId = Water, amount = 12 },
                    },
                };
            default:
                var draw = new LicenceVoucherShuffleRequest
                {
                    gearId = Water + ".licence",
                    slotIndex = 0,
                    voucherId = Voucher,
                };
                // Whoever has come so far has some. One is left then.
                while (client.Last<LicenceVouchersNotification>().vouchers!.vouchers.Count > 1)
                    client.Send(draw);
                return draw;
        }
    }

    static MyProfileReply Ask(BareClient client) => client.Ask<MyProfileReply>(new MyProfileRequest());

    /// <summary>All that the server tells of the player.</summary>
    static string State(BareClient client) =>
        Convert.ToHexString(Ask(client).ToBytes())
        + string.Concat(client.Rods(Water).Select(rod => Convert.ToHexString(rod.ToBytes())))
        // A perk that is drawn waits for an answer.
        + client.Heard.OfType<LicenceVoucherShuffleReply>().Sum(reply => reply.perks.Count);
}
