using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

/// <summary>Whatever gear costs: who has too little gets nothing, and keeps what he has.</summary>
public sealed class EmptyWalletTest : IDisposable
{
    const string Water = "lake";
    readonly PlayedServer played = new(typeof(EmptyWalletTest).Assembly);

    public void Dispose() => played.Dispose();

    public static TheoryData<string, string> Prices =>
        new()
        {
            { "new value", "SOFT_CURRENCY" },
            { "new values", "HARD_CURRENCY" },
            { "perk", "SOFT_CURRENCY" },
            { "perks", "HARD_CURRENCY" },
            { "golden licence", "HARD_CURRENCY" },
        };

    [Theory, MemberData(nameof(Prices))]
    public void Too_little_buys_nothing(string what, string resource)
    {
        using var client = played.Enter(level: 30);
        var rod = client.Rods(Water)[0].rodInstanceInfo!;
        client.Send(Draw("one", null));
        int left = client.Own(resource);
        for (int before = int.MaxValue; left < before; left = client.Own(resource))
        {
            before = left;
            // One after the other without a pause, as fast as a player can press.
            client.Send(Ask());
        }
        Assert.True(left >= 0);
        client.Send(Ask());
        Assert.Equal(left, client.Own(resource));

        ProtoMessage Ask() =>
            what switch
            {
                "new value" => Redraw("coins", false),
                "new values" => Redraw("pearls", true),
                "perk" => Draw("one", "coins"),
                "perks" => Draw("three", "pearls"),
                _ => new UpgradeExtendedGearToPremiumRequest { id = "lake.licence", price_id = "pearls" },
            };

        RedrawRodPropertyRequest Redraw(string price, bool several) =>
            new()
            {
                rodInstanceId = rod.instanceId,
                propertyId = rod.properties[0].id,
                priceId = price,
                multiplePropertyRedraw = several,
            };

        static ShuffleExtendedGearPerkRequest Draw(string way, string? price) =>
            new()
            {
                gearId = "lake.licence",
                slotIndex = 0,
                shuffleId = "lake.draw." + way,
                priceId = price,
            };
    }
}
