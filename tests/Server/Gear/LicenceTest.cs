using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

public sealed class LicenceTest : IDisposable
{
    const string Gear = "lake.licence";
    readonly PlayedServer played = new(typeof(LicenceTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_first_perk_is_free_once_and_stays_unless_another_one_is_chosen()
    {
        using var client = played.Enter(level: 20);
        int coins = client.Own("SOFT_CURRENCY");
        var first = Draw(client, 0, null).perkInfo.Single().info!;
        Assert.Equal(coins, client.Own("SOFT_CURRENCY"));
        Assert.Equal(first.perkId, Perk(client)!.perkId);

        // The next one costs, whether the first was looked at or not, and none comes without a price.
        Assert.False(Draw(client, 0, null).result);
        var next = Draw(client, 0, "coins").perkInfo.Single();
        Assert.Equal(coins - 330, client.Own("SOFT_CURRENCY"));
        Assert.Equal(
            first.perkEffects.Select(each => each.effect),
            Perk(client)!.perkEffects.Select(each => each.effect)
        );
        Choose(client, next.shuffledId);
        Assert.Equal(
            next.info!.perkEffects.Select(each => each.effect),
            Perk(client)!.perkEffects.Select(each => each.effect)
        );
        // What was drawn can be taken once.
        Choose(client, next.shuffledId);
        Assert.False(client.Last<ChooseShuffledExtendedGearPerkReply>().result);
    }

    [Fact]
    public void Places_open_with_what_was_caught_and_with_the_golden_licence()
    {
        using var client = played.Enter(level: 20);
        Assert.False(Draw(client, 1, null).result);
        client.Command("Licences.Practise", ("water", "lake"), ("points", "30000"));
        Assert.True(Draw(client, 1, null).result);
        Assert.False(Draw(client, 2, null).result);
        client.Send(new UpgradeExtendedGearToPremiumRequest { id = Gear, price_id = "pearls" });
        Assert.True(Draw(client, 2, null).result);
        // Nobody pays twice for it.
        int pearls = client.Own("HARD_CURRENCY");
        client.Send(new UpgradeExtendedGearToPremiumRequest { id = Gear, price_id = "pearls" });
        Assert.Equal(pearls, client.Own("HARD_CURRENCY"));
    }

    static ShuffleExtendedGearPerkReply Draw(BareClient client, int slot, string? price)
    {
        client.Send(
            new ShuffleExtendedGearPerkRequest
            {
                gearId = Gear,
                slotIndex = slot,
                shuffleId = "lake.draw.one",
                priceId = price,
            }
        );
        return client.Last<ShuffleExtendedGearPerkReply>();
    }

    static void Choose(BareClient client, string? perk) =>
        client.Send(new ConfirmShuffledExtendedGearPerkRequest { gearId = Gear, shuffledId = perk });

    static PerkInSlot? Perk(BareClient client) =>
        client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.extendedGears?.extendedGears ?? [])
            .Last(gear => gear.id == Gear)
            .unlockedSlots[0]
            .perkInfo;
}
