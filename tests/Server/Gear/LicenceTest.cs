using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Balance;

namespace Tarnhook.Server.Tests.Gear;

public sealed class LicenceTest : IDisposable
{
    const string Gear = "lake.licence";

    /// <summary>Behind the three of the licence.</summary>
    const int DerbyPlace = 3;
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

        // Who keeps the old one has paid all the same.
        Draw(client, 0, "coins");
        int left = client.Own("SOFT_CURRENCY");
        Choose(client, null);
        Assert.True(client.Last<ChooseShuffledExtendedGearPerkReply>().result);
        Assert.Equal(next.info!.perkId, Perk(client)!.perkId);
        Assert.Equal(left, client.Own("SOFT_CURRENCY"));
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

    [Fact]
    public void A_draw_can_be_for_some_rarities_alone()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        using var server = new PlayedServer(typeof(LicenceTest).Assembly, new GameContent(design));
        design.extendedGearShuffleTable.Find(each => each.id == "lake.draw.one")!.rarities.Add("EPIC");
        using var client = server.Enter(level: 20);
        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 100_000));
        for (int i = 0; i < 12; i++)
        {
            var drawn = Draw(client, 0, i == 0 ? null : "coins").perkInfo.Single().info!;
            Assert.Equal(
                "EPIC_PERK",
                design.extendedGearPerkTable.Find(each => each.id == drawn.perkId)!.rarity.ToString()
            );
            Choose(client, null);
        }
    }

    /// <summary>Ours has no such places.</summary>
    [Fact]
    public void A_design_can_keep_a_place_closed_until_a_day()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        using var server = new PlayedServer(typeof(LicenceTest).Assembly, new GameContent(design));
        var first = design.extendedGearTable.Find(each => each.id == Gear)!.upgrades[0];
        var opens = server.Clock.GetUtcNow().AddHours(30);
        first.availableFrom = new() { date = opens.UtcDateTime.ToString("yyyy-MM-dd HH:mm:ss", null) };
        using var client = server.Enter(level: 20);
        Assert.False(Draw(client, 0, null).result);
        var told = client
            .Heard.OfType<PlayerInfo>()
            .Last(info => info.extendedGears is not null)
            .extendedGears!.extendedGears.Find(each => each.id == Gear)!;
        Assert.InRange(told.timeLockedSlotLevels.Single().secondsToUnlock, 29 * 3600, 30 * 3600);
        Assert.DoesNotContain(told.unlockedSlots, slot => slot.slotIndex == 0);

        server.Clock.Advance(30 * 3600);
        Assert.True(Draw(client, 0, null).result);
    }

    [Fact]
    public void A_derby_lends_a_place_whose_perk_sleeps_until_the_next_one()
    {
        // A Saturday.
        var clock = new HandClock();
        using var world = new World(
            PlayedServer.Content,
            played.Folder + "/derby",
            clock,
            new SeededDice(7),
            _ => { },
            []
        );
        var player = world.PlayerOf("anna");
        player.Part<Developers.Maker>().Become(20);
        player.Commit();
        player.Beat();
        var licences = player.Licences;
        var perk = licences.Draw(Gear, DerbyPlace, "lake.draw.one", null).Perks.Single();
        var lure = PlayedServer.Content.Lures[perk.Id.Replace(".perk", ".lure")];
        float helped = licences.Bonus(Bonus.Damage, lure);
        Assert.True(helped > 0);
        Assert.Equal(perk.Id, Assert.Single(SeenByOthers()).perkId);
        player.VoucherCase.Give("voucher.perk", 1);
        Assert.Throws<RefusedException>(() => licences.DrawFor("voucher.perk", Gear, DerbyPlace, null));

        Wait(2);
        Assert.Empty(SeenByOthers());
        Assert.Equal(0, licences.Bonus(Bonus.Damage, lure));
        Assert.Throws<RefusedException>(() => licences.Draw(Gear, DerbyPlace, "lake.draw.one", "coins"));

        Wait(5);
        Assert.Equal(helped, licences.Bonus(Bonus.Damage, lure));

        List<PerkInSlot> SeenByOthers() =>
            Duels.Rival.DescribeGear(player, PlayedServer.Content.Fisheries["lake"]).perkInfo;

        void Wait(int days)
        {
            clock.Advance(days * 24 * 3600);
            player.Beat();
        }
    }

    [Theory]
    [InlineData(ExtendedGearPerkConditionTypeEnumProto.GPC_IN_DUEL)]
    [InlineData(ExtendedGearPerkConditionTypeEnumProto.GPC_IN_CHAMPIONSHIP)]
    public void A_perk_can_be_for_contests(ExtendedGearPerkConditionTypeEnumProto where)
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        foreach (var each in design.extendedGearPerkTable)
        {
            each.conditions.Clear();
            each.conditions.Add(new() { conditionType = where });
        }
        var clock = new HandClock();
        using var world = new World(new(design), played.Folder + "/contests", clock, new(7), _ => { }, []);
        var player = world.PlayerOf("anna");
        player.Part<Developers.Maker>().Become(20);
        var lure = design.lureTable.Find(each => each.fisheryId == "lake")!;
        float Help(FishProto fish) =>
            player.Licences.Bonus(Bonus.Weight, lure, fish)
            + player.Licences.Bonus(Bonus.Damage, lure, fish)
            + player.Licences.CallOf(fish.id, "lake");
        float before = Help(design.fishTable[0]);
        player.Licences.Draw(Gear, 0, "lake.draw.one", null);
        Assert.Equal(before, Help(design.fishTable[0]));

        bool isForMatches = where == ExtendedGearPerkConditionTypeEnumProto.GPC_IN_DUEL;
        player.SkirmishBook.Now = new() { HasBegun = true };
        Assert.Equal(isForMatches, Help(design.fishTable[0]) > before);
        player.SkirmishBook.Now = null;
        var contest = player.Part<Server.Contests.Championship>();
        for (int day = 0; day < 7 && !design.fishTable.Exists(fish => contest.Counts(fish.id)); day++)
        {
            clock.Advance(24 * 3600);
            player.Beat();
        }
        Assert.Equal(!isForMatches, Help(design.fishTable.Find(fish => contest.Counts(fish.id))!) > before);
    }

    [Fact]
    public void What_was_paid_for_goes_to_any_open_place_and_what_was_free_stays()
    {
        using var client = played.Enter(level: 20);
        client.Command("Licences.Practise", ("water", "lake"), ("points", "30000"));
        var free = Draw(client, 0, null).perkInfo.Single();
        Choose(client, free.shuffledId, place: 1);
        Assert.False(client.Last<ChooseShuffledExtendedGearPerkReply>().result);
        var own = Perk(client)!;

        var paid = Draw(client, 0, "coins").perkInfo.Single();
        // The golden licence has that one.
        Choose(client, paid.shuffledId, place: 2);
        Assert.False(client.Last<ChooseShuffledExtendedGearPerkReply>().result);
        Choose(client, paid.shuffledId, place: 1);
        Assert.Equal(paid.info!.perkId, Perk(client, 1)!.perkId);
        Assert.Equal(own.perkId, Perk(client)!.perkId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_never_got_to_choose_has_the_best_one_or_his_price_again(bool withServer)
    {
        const string Three = "lake.draw.three";
        using (var client = played.Enter(level: 20))
        {
            // The place is empty: what was paid for goes there.
            Assert.Equal(3, Draw(client, 0, "pearls", Three).perkInfo.Count);
            Assert.Null(Perk(client));
        }
        Drawn? best;
        string seen;
        int vouchers;
        using (var client = Return())
        {
            best = Owned(client);
            Assert.NotNull(best);
            int pearls = client.Own("HARD_CURRENCY");
            seen = Names(Draw(client, 0, "pearls", Three));
            Assert.Equal(pearls - 15, client.Own("HARD_CURRENCY"));
        }
        // Now there is one, which nobody has given up.
        using (var client = Return())
        {
            Assert.Equal(best, Owned(client));
            int pearls = client.Own("HARD_CURRENCY");
            client.Command("VoucherCase.Give", ("voucher", "voucher.perk"), ("amount", 1));
            client.Send(
                new LicenceVoucherShuffleRequest
                {
                    voucherId = "voucher.perk",
                    gearId = Gear,
                    slotIndex = 0,
                }
            );
            Assert.Null(client.Refusal);
            vouchers = Vouchers(client);
            Assert.Equal(pearls, client.Own("HARD_CURRENCY"));
        }
        using (var client = Return())
        {
            Assert.Equal(best, Owned(client));
            Assert.Equal(vouchers + 1, Vouchers(client));
            // Nobody draws anew for nothing until he likes what he sees.
            Assert.Equal(seen, Names(Draw(client, 0, "pearls", Three)));
        }

        static string Names(ShuffleExtendedGearPerkReply drawn) =>
            string.Join(
                '|',
                drawn.perkInfo.Select(perk =>
                    $"{perk.info!.perkId} {string.Join(' ', perk.info.perkEffects.Select(each => each.effect))}"
                )
            );

        static int Vouchers(BareClient client) => client.Last<LicenceVouchersNotification>().vouchers!.vouchers.Count;

        BareClient Return()
        {
            if (withServer)
                played.Restart();
            var client = played.Connect();
            client.LogIn("anna");
            client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 1));
            return client;
        }

        static Drawn? Owned(BareClient client) =>
            client
                .Heard.OfType<MyProfileReply>()
                .Single()
                .playerInfo!.extendedGears!.extendedGears.Find(gear => gear.id == Gear)!
                .unlockedSlots.Find(slot => slot.slotIndex == 0)
                ?.perkInfo
                is { } perk
                ? new(perk.perkId!, string.Join(' ', perk.perkEffects.Select(each => each.effect)))
                : null;
    }

    record Drawn(string Id, string Effects);

    static ShuffleExtendedGearPerkReply Draw(BareClient client, int slot, string? price, string draw = "lake.draw.one")
    {
        client.Send(
            new ShuffleExtendedGearPerkRequest
            {
                gearId = Gear,
                slotIndex = slot,
                shuffleId = draw,
                priceId = price,
            }
        );
        return client.Last<ShuffleExtendedGearPerkReply>();
    }

    static void Choose(BareClient client, string? perk, int? place = null)
    {
        var request = new ConfirmShuffledExtendedGearPerkRequest { gearId = Gear, shuffledId = perk };
        if (place is { } number)
            request.slotnumber = number;
        client.Send(request);
    }

    static PerkInSlot? Perk(BareClient client, int place = 0) =>
        client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.extendedGears?.extendedGears ?? [])
            .Last(gear => gear.id == Gear)
            .unlockedSlots.Find(slot => slot.slotIndex == place)
            ?.perkInfo;
}
