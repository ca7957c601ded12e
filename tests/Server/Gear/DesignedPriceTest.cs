using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests.Gear;

/// <summary>The game shows what a design gives away and what it asks for; the server keeps to it.</summary>
public sealed class DesignedPriceTest : IDisposable
{
    readonly PlayedServer played = new(typeof(DesignedPriceTest).Assembly);

    public void Dispose() => played.Dispose();

    void Change(Action<GameModelProto> change)
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        change(design);
        played.Restart(new GameContent(design));
    }

    [Fact]
    public void The_first_upgrades_can_be_a_gift()
    {
        Change(design =>
            design.lureUpgradeSettings = new()
            {
                upgradeForFreeEnabled = true,
                upgradesForFree = 1,
                upgradeForFreeTillLevel = 99,
            }
        );
        using var client = played.LogIn();
        client.Command("LureBox.Give", ("lure", "lake.lure"), ("cards", 50));
        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 50_000));
        int coins = client.Own("SOFT_CURRENCY");
        client.Ask<UpgradeLureReply>(new UpgradeLureRequest { lureId = "lake.lure", priceId = "coins" });
        Assert.Equal(coins, client.Own("SOFT_CURRENCY"));
        client.Ask<UpgradeLureReply>(new UpgradeLureRequest { lureId = "lake.lure", priceId = "coins" });
        Assert.True(client.Own("SOFT_CURRENCY") < coins);
    }

    [Fact]
    public void Lures_can_share_their_upgrades()
    {
        Change(design =>
        {
            var lure = design.lureTable.Find(lure => lure.id == "lake.lure")!;
            var shared = new LureUpgradesConfigProto { id = "shared" };
            shared.upgrades.AddRange(lure.listOfUpgrades);
            design.lureUpgradesConfigTable.Add(shared);
            lure.listOfUpgrades.Clear();
            lure.lureUpgradesConfigId = shared.id;
        });
        using var client = played.LogIn();
        client.Command("LureBox.Give", ("lure", "lake.lure"), ("cards", 50));
        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 50_000));
        client.Ask<UpgradeLureReply>(new UpgradeLureRequest { lureId = "lake.lure", priceId = "coins" });
        Assert.Null(client.Refusal);
    }

    [Fact]
    public void A_voucher_can_ask_for_coins_as_well()
    {
        Change(design =>
            design.licenceVouchersTable.Find(voucher => voucher.id == "voucher.perk")!.shuffles.Add("lake.draw.one")
        );
        using var client = played.Enter(level: 20);
        client.Command("VoucherCase.Give", ("voucher", "voucher.perk"), ("amount", 1));
        int coins = client.Own("SOFT_CURRENCY");
        var draw = new LicenceVoucherShuffleRequest
        {
            voucherId = "voucher.perk",
            gearId = "lake.licence",
            slotIndex = 0,
        };
        client.Send(draw);
        Assert.NotNull(client.Refusal);
        draw.priceId = "coins";
        Assert.Single(client.Ask<LicenceVoucherShuffleReply>(draw).perks);
        Assert.Equal(coins - 330, client.Own("SOFT_CURRENCY"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_magic_item_brings_new_lures_only_where_the_design_allows_it(bool isAllowed)
    {
        Change(design =>
            design.magicItemExchangeSettings = new()
            {
                exchangeUnobtainedLuresFlags = new() { enabledInMagicItems = isAllowed },
            }
        );
        using var client = played.LogIn();
        client.Send(new MagicItemChoiceRequest { magicItemId = "magic.lure" });
        var owned = client
            .Heard.OfType<MyProfileReply>()
            .Last()
            .playerInfo!.backpack!.lures.Where(lure => lure.amount > 0)
            .Select(lure => lure.id);
        Assert.Equal(isAllowed, client.Last<MagicItemChoiceReply>().lureIds.Except(owned).Any());
    }

    [Fact]
    public void A_lure_can_be_there_for_a_time_only()
    {
        var lure = new TimeLimitedLureProto
        {
            lureId = "lake.lure",
            startDate = new() { date = $"{played.Clock.GetUtcNow().AddSeconds(-30):yyyy-MM-dd HH:mm:ss}" },
            usable = new() { start = 90, duration = 600 },
        };
        Change(design => design.timeLimitedLureTable.Add(lure));
        using var client = played.LogIn();
        TimeLimitedLureInfo Told()
        {
            client.Ask<RefreshReply>(new RefreshRequest());
            return client
                .Heard.OfType<PlayerInfo>()
                .Last(info => info.timeLimitedLureInfo.Count > 0)
                .timeLimitedLureInfo[0];
        }
        var early = Told();
        Assert.Equal((true, false, false), (early.isVisible, early.isUsable, early.visibilityChangeInSpecified));
        client.Send(new EquipLureRequest { lureId = "lake.lure" });
        Assert.NotNull(client.Refusal);

        played.Clock.Advance(early.usabilityChangeIn);
        var now = Told();
        Assert.True(now.isUsable);
        client.Ask<EquipLureReply>(new EquipLureRequest { lureId = "lake.lure" });
        played.Clock.Advance(now.usabilityChangeIn);
        Assert.Equal(
            StartFishingReply.ErrorType.LURE_EXPIRED,
            client.Ask<StartFishingReply>(new StartFishingRequest()).error
        );
        Assert.Equal((false, false), (Told().isUsable, Told().usabilityChangeInSpecified));
    }

    [Fact]
    public void A_lure_can_wait_for_a_level()
    {
        Change(design =>
            design
                .lureTable.Find(lure => lure.id == "lake.lure")!
                .locks.Add(new() { lockType = LockTypeEnumProto.LVL, value = 20 })
        );
        using var client = played.LogIn();
        List<Protocol.Lock> Locked()
        {
            client.Ask<RefreshReply>(new RefreshRequest());
            return client
                .Heard.OfType<PlayerInfo>()
                .SelectMany(info => info.activationElements)
                .Last(each => each.type == ActivationElementCollectionInfo.Type.LURE)
                .elements;
        }
        Assert.Equal((LockType.LVL, 20u), Locked().Single().locks.Select(each => (each.type, each.parameter)).Single());
        client.Send(new EquipLureRequest { lureId = "lake.lure" });
        Assert.NotNull(client.Refusal);
        client.Command("Maker.Become", ("level", 20));
        Assert.Empty(Locked());
        client.Ask<EquipLureReply>(new EquipLureRequest { lureId = "lake.lure" });
    }
}
