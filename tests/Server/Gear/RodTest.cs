using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Gear;

namespace Tarnhook.Server.Tests.Gear;

public sealed class RodTest : IDisposable
{
    const string Water = "lake";
    readonly PlayedServer played = new(typeof(RodTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Spare_rods_merge_into_better_ones_and_none_is_lost()
    {
        using var client = played.Enter(level: 30);
        client.Command("RodRack.Give", ("water", Water), ("level", "1"), ("amount", "9"));
        // An odd one is left over.
        if (Spare(client, 1).Count % 2 == 0)
            client.Command("RodRack.Give", ("water", Water), ("level", "1"), ("amount", "1"));
        var before = Spare(client, 1);
        var worth = client.Rods(Water).ToDictionary(IdOf, rod => rod.rodInstanceInfo!.bestScore);
        client.Send(new MassAutoUpgradeRequest { fisheryId = Water, rodLevels = { 1 } });
        var gone = client.Last<MassAutoUpgradeReply>().removedResourceRodsInstanceIds;
        Assert.Equal(before.Count / 2, gone.Count);
        Assert.True(gone.Max(id => worth[id]) <= before.Except(gone).Min(id => worth[id]));
        var after = client.Rods(Water);
        Assert.DoesNotContain(after, rod => gone.Contains(rod.rodInstanceInfo!.instanceId));
        Assert.Equal(gone.Count, after.Count(rod => rod.rodInstanceInfo!.level == 2 && before.Contains(IdOf(rod))));
        // Nothing is left to merge but what has lost its lures to a better rod.
        int left = Spare(client, 1).Count;
        client.Send(new MassAutoUpgradeRequest { fisheryId = Water, rodLevels = { 1 } });
        Assert.Equal(left / 2, client.Last<MassAutoUpgradeReply>().removedResourceRodsInstanceIds.Count);
    }

    /// <summary>The player has said yes to the rods that he was shown.</summary>
    [Fact]
    public void What_loses_its_lures_to_a_merged_rod_is_not_merged_along()
    {
        using var client = played.Enter(level: 30);
        for (int round = 0; round < 12; round++)
        {
            foreach (var level in new[] { "1", "2" })
                client.Command("RodRack.Give", ("water", Water), ("level", level), ("amount", "5"));
            int shown = Spare(client, 1).Count / 2 + Spare(client, 2).Count / 2;
            client.Send(new MassAutoUpgradeRequest { fisheryId = Water, rodLevels = { 1, 2 } });
            Assert.Equal(shown, client.Last<MassAutoUpgradeReply>().removedResourceRodsInstanceIds.Count);
        }
    }

    /// <summary>The player's window counts such a rod among the spare ones, too.</summary>
    [Fact]
    public void A_rod_with_nothing_but_a_lure_in_the_dark_is_merged_as_well()
    {
        using var client = played.Enter(level: 30);
        var lure = PlayedServer.Content.Root.lureTable.Find(each => each.rank == "MYSTERIOUS")!;
        client.Command("RodRack.Give", ("water", lure.fisheryId!), ("level", "1"), ("amount", "6"));
        client.Command("LureBox.Give", ("lure", lure.id!), ("cards", "1"));
        List<Rod> Idle() =>
            client
                .Rods(lure.fisheryId!)
                .FindAll(rod => rod.rodInstanceInfo is { level: 1, assignedLures: { Count: 0 } });
        // An odd one is left over without it.
        if (Idle().Count % 2 == 1)
            client.Command("RodRack.Give", ("water", lure.fisheryId!), ("level", "1"), ("amount", "1"));
        var idle = Idle();
        client.Send(
            new ForceAssignLureToRod
            {
                extendedGearId = lure.fisheryId + ".licence",
                rodInstanceId = IdOf(idle[0]),
                lureId = lure.id,
            }
        );
        int spare = Idle().Count + 1;
        client.Send(new MassAutoUpgradeRequest { fisheryId = lure.fisheryId, rodLevels = { 1 } });
        Assert.Equal(spare / 2, client.Last<MassAutoUpgradeReply>().removedResourceRodsInstanceIds.Count);
    }

    [Fact]
    public void A_property_keeps_the_best_value_and_each_draw_is_paid()
    {
        using var client = played.Enter(level: 30);
        var rod = client.Rods(Water)[0];
        var property = rod.rodInstanceInfo!.properties[0];
        int coins = client.Own("SOFT_CURRENCY"),
            pearls = client.Own("HARD_CURRENCY");
        var best = property.value;
        foreach (var (price, isMultiple) in new[] { ("coins", false), ("pearls", true) })
        {
            client.Send(
                new RedrawRodPropertyRequest
                {
                    rodInstanceId = IdOf(rod),
                    propertyId = property.id,
                    priceId = price,
                    multiplePropertyRedraw = isMultiple,
                }
            );
            var reply = client.Last<RedrawRodPropertyReply>();
            Assert.Equal(isMultiple ? 5 : 1, reply.drawnValues.Count);
            Assert.Equal(best = reply.drawnValues.Append(best).Max(), reply.redrawnValue);
        }
        Assert.Equal(coins - 1500, client.Own("SOFT_CURRENCY"));
        Assert.Equal(pearls - 25, client.Own("HARD_CURRENCY"));
        Assert.Equal(
            best,
            client.Rods(Water).Find(each => IdOf(each) == IdOf(rod))!.rodInstanceInfo!.properties[0].value
        );
    }

    [Fact]
    public void A_good_rod_is_charged_with_a_lesser_one_or_a_voucher()
    {
        using var client = played.Enter(level: 30);
        client.Command("RodRack.Give", ("water", Water), ("level", "4"), ("amount", "1"));
        client.Command("RodRack.Give", ("water", Water), ("level", "2"), ("amount", "30"));
        var rod = IdOf(client.Rods(Water).First(each => each.rodInstanceInfo!.level == 4));
        var fuel = Spare(client, 2);
        var request = new SuperchargeRodRequest { superchargingRodInstanceId = rod, resourceRodInstanceId = fuel[0] };
        client.Send(request);
        var charge = client.Last<SuperchargedRodsChangedNotification>().allSuperchargedRods.Single();
        Assert.Equal((rod, 1800), (charge.instanceId, charge.timerDuration));
        Assert.DoesNotContain(client.Rods(Water), each => IdOf(each) == fuel[0]);
        // Twice in the same second: the other rod is gone.
        client.Send(request);
        Assert.Equal(
            1800,
            client.Last<SuperchargedRodsChangedNotification>().allSuperchargedRods.Single().timerDuration
        );

        client.Command("Chargers.Give", ("voucher", "charge.hour"), ("amount", "1"));
        var voucher = new SuperchargeVoucherRequest { superchargingRodInstanceId = rod, voucherId = "charge.hour" };
        client.Send(voucher);
        Assert.Equal(
            3600,
            client.Last<SuperchargedRodsChangedNotification>().allSuperchargedRods.Single().timerDuration
        );
        Assert.Empty(client.Last<SuperchargeVouchersNotification>().vouchers!.vouchers);
        played.Clock.Advance(4000);
        client.Send(new RefreshSuperchargedRodsNotification());
        Assert.Empty(client.Last<SuperchargedRodsChangedNotification>().allSuperchargedRods);
    }

    [Fact]
    public void A_rod_of_a_higher_level_than_there_is_now_still_fishes()
    {
        using var server = new PlayedServer(typeof(RodTest).Assembly);
        using (var client = server.Enter(level: 30))
            client.Command("RodRack.Give", ("water", Water), ("level", "4"), ("amount", "1"));
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var kind in design.rodTable)
            kind.levels.RemoveRange(2, kind.levels.Count - 2);
        server.Restart(new(design));
        using var again = server.LogIn();
        Assert.Contains(again.Rods(Water), rod => rod.rodInstanceInfo!.level == 4);
        Assert.Null(again.Refusal);
    }

    [Fact]
    public void A_voucher_for_rods_of_one_rarity_charges_no_other()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var rules in design.rodPropertyTable.Select(each => each.rodModificator!))
        {
            rules.raritiesList.Clear();
            rules.raritiesList.Add(RarityEnumProto.RARE);
        }
        var voucher = design.superchargeVouchersTable[0];
        using var server = new PlayedServer(typeof(RodTest).Assembly, new(design));
        using var client = server.Enter(level: 30);
        client.Command("RodRack.Give", ("water", Water), ("level", "4"), ("amount", "1"));
        client.Command("Chargers.Give", ("voucher", voucher.id), ("amount", "1"));
        var rod = IdOf(client.Rods(Water).First(each => each.rodInstanceInfo!.level == 4));
        foreach (var rarity in new[] { RarityEnumProto.EPIC, RarityEnumProto.RARE })
        {
            voucher.requiredRarity = rarity;
            client.Send(new SuperchargeVoucherRequest { superchargingRodInstanceId = rod, voucherId = voucher.id });
            Assert.Equal(
                rarity == RarityEnumProto.RARE ? 1 : 0,
                client.Last<SuperchargedRodsChangedNotification>().allSuperchargedRods.Count
            );
        }
    }

    /// <summary>Else they keep for ever, and work from the first day on.</summary>
    [Fact]
    public void A_voucher_is_good_from_the_day_and_for_the_time_that_the_design_says()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        using var server = new PlayedServer(typeof(RodTest).Assembly, new(design));
        var voucher = design.superchargeVouchersTable[0];
        voucher.duration = new() { timestamp = "2d" };
        voucher.activationTime = new() { date = $"{server.Clock.GetUtcNow().AddDays(1):yyyy-MM-dd HH:mm:ss}" };
        using var client = server.Enter(level: 30);
        client.Command("RodRack.Give", ("water", Water), ("level", "4"), ("amount", "1"));
        client.Command("Chargers.Give", ("voucher", voucher.id), ("amount", "2"));
        var rod = IdOf(client.Rods(Water).First(each => each.rodInstanceInfo!.level == 4));
        Assert.Equal((2, false), (Vouchers().Count, Charge()));
        Assert.InRange(Vouchers()[0].secondsToActivation, 1, 24 * 3600 + 1);

        server.Clock.Advance(25 * 3600);
        Assert.True(Charge());
        Assert.InRange(Assert.Single(Vouchers()).secondsToExpire, 1, 24 * 3600);
        server.Clock.Advance(24 * 3600);
        Assert.False(Charge());
        Assert.Empty(Vouchers());

        List<SuperchargeVoucher> Vouchers() => client.Last<SuperchargeVouchersNotification>().vouchers!.vouchers;
        bool Charge()
        {
            client.Send(new SuperchargeVoucherRequest { superchargingRodInstanceId = rod, voucherId = voucher.id });
            return client.Refusal is null;
        }
    }

    /// <summary>The window promised it.</summary>
    [Fact]
    public void A_club_can_make_charges_last_longer()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var tier = design.subscriptionTable[0];
        tier.benefits!.superchargeTimeIncrease = new() { percentage = .5f };
        using var world = new World(new(design), played.Folder + "/club", new HandClock(), new(7), _ => { }, []);
        var player = world.PlayerOf("anna");
        player.RodRack.Give(Water, 4, 1);
        player.Subscriptions.Begin(tier);
        player.Chargers.Give("charge.hour", 1);
        player.Chargers.Use(player.RodRack.Rods.Find(rod => rod.Level == 4)!.Id, "charge.hour");
        Assert.Equal(5400, player.Chargers.Running.Values.Single().Seconds);
    }

    /// <summary>Else a new rod with one star takes the place of the one that the player has just made.</summary>
    [Theory]
    [InlineData(1, .14f, false)]
    [InlineData(1, .18f, true)]
    [InlineData(2, .105f, false)]
    [InlineData(2, .12f, true)]
    [InlineData(3, .085f, true)]
    public void A_new_rod_takes_lures_from_one_with_two_stars_only_when_it_is_worth_it(
        int level,
        float weight,
        bool isWorthIt
    )
    {
        using var world = new World(
            PlayedServer.Content,
            played.Folder + "/rods",
            new HandClock(),
            new(7),
            _ => { },
            []
        );
        var rack = world.PlayerOf("anna").RodRack;
        rack.Rods.Clear();
        var made = Gain(rack, 2, .1f);
        var lure = made.Lures[0];
        var better = Gain(rack, level, weight);
        Assert.Equal(isWorthIt, better.Lures.Contains(lure));
        // Who leaves it to the game gets the best.
        rack.Choose(made.Id, lure);
        rack.Release(lure);
        Assert.Contains(lure, better.Lures);
    }

    /// <summary>Else its charge runs out in the rack, while the player fishes with what the last pack has brought.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_rod_with_a_heart_or_a_charge_keeps_its_lures(bool hasHeart)
    {
        using var world = new World(
            PlayedServer.Content,
            $"{played.Folder}/{hasHeart}",
            new HandClock(),
            new(7),
            _ => { },
            []
        );
        var player = world.PlayerOf("anna");
        var rack = player.RodRack;
        rack.Rods.Clear();
        var used = Gain(rack, 4, .1f);
        var lure = used.Lures[0];
        if (hasHeart)
            used.IsFavourite = true;
        else
        {
            player.Chargers.Give("charge.hour", 1);
            player.Chargers.Use(used.Id, "charge.hour");
        }
        Gain(rack, 5, .5f);
        Assert.Contains(lure, used.Lures);
    }

    static OwnedRod Gain(RodRack rack, int stars, float heavier)
    {
        var rod = rack.Draw(PlayedServer.Content.Rods.First(kind => kind.fishery == Water));
        (rod.Level, rod.Properties) = (stars, [new("rod.weight", heavier)]);
        rack.Add(rod);
        return rod;
    }

    static ulong IdOf(Rod rod) => rod.rodInstanceInfo!.instanceId;

    static List<ulong> Spare(BareClient client, int level) =>
        [
            .. client
                .Rods(Water)
                .Where(rod =>
                    rod.rodInstanceInfo is { isFavourite: false, assignedLures: [] } info && info.level == level
                )
                .Select(IdOf),
        ];
}

public sealed class RodStrengthTest
{
    [Theory]
    [InlineData(RodModificatorTargetProto.TypeProto.FISH, "fish", false)]
    [InlineData(RodModificatorTargetProto.TypeProto.TAG, "tag", false)]
    [InlineData(RodModificatorTargetProto.TypeProto.BUFF, "buff", true)]
    public void A_strength_can_be_for_certain_fish_or_need_a_helper(
        RodModificatorTargetProto.TypeProto kind,
        string target,
        bool countsWithOther
    )
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        var lures = design.lureTable.FindAll(lure => lure.rank == "COMMON");
        lures[0].fishId = "fish";
        design.fishTable[0].id = "fish";
        design.fishTable[0].tags = new() { tagsList = { "tag" } };
        var strength = design.rodPropertyTable.Find(each =>
            each.rodModificator!.raritiesList.Contains(RarityEnumProto.COMMON)
        )!;
        var one = new RodModificatorTargetsCandidateProto { id = "one", weight = 1 };
        one.targets.Add(new() { type = kind, value = target });
        strength.rodModificator!.possibleTargets.Add(one);
        foreach (var basket in design.rodPropertiesBasketTable)
            basket.properties.RemoveAll(each => each.element != strength.id);
        using var alone = new PlayedWorld(content: new(design));

        var rod = alone.Anna.RodRack.Draw(design.rodTable[0]);
        Assert.Equal("one", rod.Describe(0).rodInstanceInfo!.properties.Single().tagsKey);
        float With(LureProto lure, params string[] along) =>
            RodLuck.Bonus(alone.World, rod, strength.rodModificator.modificatorType, lure, along);
        Assert.True(With(lures[0], "buff") > 0);
        Assert.Equal(countsWithOther, With(lures[1], "buff") > 0);
        Assert.Equal(!countsWithOther, With(lures[0]) > 0);
    }
}
