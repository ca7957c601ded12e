using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Village;

public sealed class VillageTest : IDisposable
{
    readonly PlayedServer played = new(typeof(VillageTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>Somebody for whom the village is open, with goods enough.</summary>
    BareClient Settler(int goods = 100_000, PlayedServer? on = null)
    {
        var client = (on ?? played).Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "13"));
        foreach (string resource in (string[])["timber", "rope", "iron", "SOFT_CURRENCY", "HARD_CURRENCY"])
            client.Command("Wallet.Add", ("resource", resource), ("amount", goods.ToString()));
        return client;
    }

    static HouseDetails House(BareClient client, string id) =>
        client.Ask<HouseDetailsReply>(new HouseDetailsRequest { houseId = id }).house!;

    static HouseDetails? Upgrade(BareClient client, string id) =>
        client.Ask<HouseUpgradeReply>(new HouseUpgradeRequest { houseId = id }).house;

    static long Has(BareClient client, string resource) =>
        (long)(
            client
                .Ask<MyProfileReply>(new MyProfileRequest())
                .playerInfo!.resources.Find(each => each.type!.id == resource)
                ?.value
            ?? 0
        );

    static void Set(BareClient client, string house, int level) =>
        client.Send(new DebugSetHouseLevel { houseId = house, level = (uint)level });

    [Fact]
    public void A_house_is_paid_once_takes_its_time_and_stands_after_days_away()
    {
        using (var client = Settler())
        {
            Set(client, "harbour_house", 2);
            long before = Has(client, "timber");
            var begun = Upgrade(client, "ropewalk")!;
            Assert.Equal((0u, 10u), (begun.level, begun.pendingUpgradeInSeconds));
            Assert.Equal(before - 20, Has(client, "timber"));
            Assert.Null(Upgrade(client, "ropewalk"));
            // One builder for all houses.
            Assert.Null(Upgrade(client, "workshop"));
            Assert.Equal(before - 20, Has(client, "timber"));
            played.Clock.Advance(9.9);
            Assert.Equal(
                (0u, 1u),
                (House(client, "ropewalk").level, House(client, "ropewalk").pendingUpgradeInSeconds)
            );
        }
        played.Restart();
        played.Clock.Advance(3 * 86_400);
        using var again = played.Connect();
        again.LogIn("anna");
        var ropewalk = House(again, "ropewalk");
        Assert.Equal((1u, 0u, -1), (ropewalk.level, ropewalk.pendingUpgradeInSeconds, ropewalk.timeToEnd));
        Assert.Equal((uint)ropewalk.farmDetails!.currentStats!.storageCap, ropewalk.farmDetails.producedResources);
    }

    [Theory]
    [InlineData("library", "the main house is too small for it")]
    [InlineData("forge", "the same")]
    [InlineData("castle", "nobody knows it")]
    public void What_cannot_be_built_costs_nothing(string house, string why)
    {
        using var client = Settler();
        long before = Has(client, "timber");
        Assert.True(Upgrade(client, house) is null, why);
        Assert.Equal(before, Has(client, "timber"));
    }

    [Fact]
    public void The_last_levels_of_a_farm_ask_for_what_the_library_knows()
    {
        using var client = Settler(1_000_000);
        Set(client, "harbour_house", 8);
        Set(client, "sawmill", 6);
        Assert.Null(Upgrade(client, "sawmill"));
        client.Send(new DebugSetResearchFieldLevel { researchFieldId = "sharp_saws", level = 3 });
        Assert.NotNull(Upgrade(client, "sawmill"));
    }

    [Fact]
    public void A_farm_keeps_its_rhythm_and_gives_its_goods_once()
    {
        using var client = Settler();
        Set(client, "sawmill", 1);
        played.Clock.Advance(700);
        var farm = House(client, "sawmill").farmDetails!;
        Assert.Equal((20u, 200), (farm.producedResources, farm.nextResourcesInSeconds));
        var harvest = client.Ask<ClaimAllFarmResourcesReply>(new ClaimAllFarmResourcesRequest());
        Assert.Equal(20, Assert.Single(harvest.rewards).mainPart!.resources.Single().amount);
        Assert.Empty(client.Ask<ClaimAllFarmResourcesReply>(new ClaimAllFarmResourcesRequest()).rewards);
        played.Clock.Advance(200);
        Assert.Equal(10u, House(client, "sawmill").farmDetails!.producedResources);
    }

    [Fact]
    public void A_clock_that_was_set_back_makes_nobody_wait_longer()
    {
        using (var client = Settler())
        {
            Set(client, "harbour_house", 8);
            Set(client, "sawmill", 2);
            Upgrade(client, "sawmill");
            Set(client, "workshop", 1);
            Make(client, "ground_mix");
        }
        played.Clock.Advance(-100_000);
        played.Restart();
        using var again = played.Connect();
        again.LogIn("anna");
        Assert.Equal([120], Left(again));
        Assert.Equal(300u, House(again, "sawmill").pendingUpgradeInSeconds);
        played.Clock.Advance(300);
        Assert.Equal(3u, House(again, "sawmill").level);
        Assert.Equal(15u, House(again, "sawmill").farmDetails!.producedResources);
    }

    [Fact]
    public void Orders_follow_one_another_and_close_up_when_one_is_taken_back()
    {
        using var client = Settler();
        Set(client, "workshop", 6);
        foreach (string item in (string[])["ground_mix", "sonar_kit", "ground_mix"])
            Make(client, item);
        Assert.Equal([120, 1920, 2040], Left(client));

        played.Clock.Advance(60);
        long timber = Has(client, "timber");
        client.Send(new RemoveItemFromWorkshopQueueRequest { slotIndex = 1 });
        Assert.Equal([60, 180], Left(client));
        Assert.Equal(timber + 60, Has(client, "timber"));

        played.Clock.Advance(90);
        // The first is ready, and cannot be taken back any more.
        client.Send(new RemoveItemFromWorkshopQueueRequest { slotIndex = 0 });
        Assert.Equal([0, 90], Left(client));
        var fetched = client.Ask<ClaimWorkshopItemsReply>(new ClaimWorkshopItemsRequest()).reward!;
        Assert.Equal(
            ("plain_bait", 5),
            (fetched.mainPart!.resources[0].type!.id, fetched.mainPart.resources[0].amount)
        );
        Assert.Null(client.Ask<ClaimWorkshopItemsReply>(new ClaimWorkshopItemsRequest()).reward);
        Assert.NotNull(client.Ask<SpeedUpWorkshopItemCraftingReply>(new SpeedUpWorkshopItemCraftingRequest()).reward);
        Assert.Empty(Left(client));
    }

    [Fact]
    public void Whoever_finishes_an_order_a_moment_too_late_does_not_pay_for_the_next()
    {
        using var client = Settler();
        Set(client, "workshop", 6);
        Make(client, "ground_mix");
        Make(client, "sonar_kit");
        played.Clock.Advance(120.5);
        long pearls = Has(client, "HARD_CURRENCY");
        Assert.NotNull(client.Ask<SpeedUpWorkshopItemCraftingReply>(new SpeedUpWorkshopItemCraftingRequest()).reward);
        Assert.Equal(pearls, Has(client, "HARD_CURRENCY"));
        Assert.Equal([1800], Left(client));
    }

    [Fact]
    public void Whoever_ends_the_building_a_moment_too_late_finds_it_done_for_nothing()
    {
        using var client = Settler();
        Upgrade(client, "sawmill");
        played.Clock.Advance(10.2);
        long pearls = Has(client, "HARD_CURRENCY");
        var reply = client.Ask<SpeedUpHouseUpgradeReply>(new SpeedUpHouseUpgradeRequest { houseId = "sawmill" });
        Assert.Equal((1u, 0u), (reply.house!.level, reply.house.pendingUpgradeInSeconds));
        Assert.Equal(pearls, Has(client, "HARD_CURRENCY"));
    }

    [Fact]
    public void The_bench_has_so_much_room_and_no_more()
    {
        using var client = Settler();
        Set(client, "workshop", 1);
        Assert.NotNull(Make(client, "ground_mix"));
        Assert.NotNull(Make(client, "ground_mix"));
        Assert.Null(Make(client, "ground_mix"));
        Assert.Null(Make(client, "squid_tin"));
    }

    static WorkshopDetails? Make(BareClient client, string item) =>
        client.Ask<AddItemToWorkshopQueueReply>(new AddItemToWorkshopQueueRequest { itemId = item }).workshopDetails;

    static IEnumerable<int> Left(BareClient client) =>
        House(client, "workshop").workshopDetails!.queue.Select(slot => slot.remainingSeconds);

    [Fact]
    public void What_the_library_finds_out_helps_at_once()
    {
        using var client = Settler();
        Set(client, "sawmill", 1);
        Set(client, "library", 1);
        var research = client.Ask<ResearchFieldUpgradeReply>(
            new ResearchFieldUpgradeRequest { fieldId = "sharp_saws" }
        );
        Assert.Equal(
            600u,
            research.libraryDetails!.fields.Find(field => field.id == "sharp_saws")!.pendingResearchInSeconds
        );
        // What builds on it has to wait.
        Assert.Null(
            client
                .Ask<ResearchFieldUpgradeReply>(new ResearchFieldUpgradeRequest { fieldId = "long_bench" })
                .libraryDetails
        );
        played.Clock.Advance(600);
        // Two steps at ten, and from now on eleven.
        Assert.Equal(20u, House(client, "sawmill").farmDetails!.producedResources);
        played.Clock.Advance(300);
        Assert.Equal(31u, House(client, "sawmill").farmDetails!.producedResources);
    }

    /// <summary>It comes each Friday at four and leaves on Monday at four.</summary>
    [Fact]
    public void The_trading_ship_comes_and_goes_and_what_is_on_board_waits()
    {
        using var client = Settler();
        Set(client, "harbour_house", 8);
        Set(client, "workshop", 1);
        ToWeekday(DayOfWeek.Thursday);
        Assert.DoesNotContain(Ship, Here(client));
        Assert.Null(Upgrade(client, Ship));
        Assert.Null(Make(client, "spiced_worm_tin"));

        ToWeekday(DayOfWeek.Saturday);
        Assert.Contains(Ship, Here(client));
        int left = (int)TimeSpan.FromHours(40).TotalSeconds;
        Assert.Equal(left, House(client, Ship).timeToEnd);
        Assert.Equal(
            left,
            House(client, "workshop")
                .workshopDetails!.availableItems.Find(item => item.itemId == "spiced_worm_tin")!
                .endsInSeconds
        );
        // It has people of its own: the builders of the village stay free.
        Assert.NotNull(Upgrade(client, Ship));
        Assert.NotNull(Upgrade(client, "sawmill"));
        Set(client, "workshop", 1);
        client.Command("Wallet.Add", ("resource", "plain_bait"), ("amount", "12"));
        Assert.NotNull(Make(client, "spiced_worm_tin"));
        played.Clock.Advance(3610);
        Assert.Equal(120u, House(client, Ship).farmDetails!.producedResources);

        ToWeekday(DayOfWeek.Tuesday);
        Assert.Equal((1u, 0), (House(client, Ship).level, House(client, Ship).timeToEnd));
        Assert.Equal(0u, House(client, Ship).farmDetails!.producedResources);
        // What was ordered in time is made; what lies on board can't be fetched from afar.
        Assert.NotNull(client.Ask<ClaimWorkshopItemsReply>(new ClaimWorkshopItemsRequest()).reward);
        Assert.DoesNotContain(
            Ship,
            client.Ask<ClaimAllFarmResourcesReply>(new ClaimAllFarmResourcesRequest()).relatedFarmIds
        );
        ToWeekday(DayOfWeek.Friday);
        Assert.Contains(
            Ship,
            client.Ask<ClaimAllFarmResourcesReply>(new ClaimAllFarmResourcesRequest()).relatedFarmIds
        );
    }

    [Fact]
    public void Nothing_sails_away_while_somebody_builds_on_it()
    {
        using var client = Settler(1_000_000);
        Set(client, "harbour_house", 8);
        ToWeekday(DayOfWeek.Sunday);
        Set(client, Ship, 6);
        Assert.Equal(28_800u, Upgrade(client, Ship)!.pendingUpgradeInSeconds);
        Assert.Equal(TimeSpan.FromHours(16).TotalSeconds, House(client, Ship).timeToEnd);
        played.Clock.Advance(15.5 * 3600);
        Assert.NotNull(Upgrade(client, Ship));
        played.Clock.Advance(3600);
        Assert.Contains(Ship, Here(client));
        Assert.True(House(client, Ship).timeToEnd > 3600);
        played.Clock.Advance(16 * 3600);
        Assert.DoesNotContain(Ship, Here(client));
        Assert.Equal(8u, House(client, Ship).level);
    }

    const string Ship = "trading_ship";

    static List<string> Here(BareClient client) =>
        client.Ask<VillageOverviewReply>(new VillageOverviewRequest()).availableHouses;

    /// <summary>To noon of the next such day.</summary>
    void ToWeekday(DayOfWeek day)
    {
        var now = TimeZoneInfo.ConvertTime(played.Clock.GetUtcNow(), played.Clock.LocalTimeZone).DateTime;
        var noon = now.Date.AddHours(12);
        while (noon <= now || noon.DayOfWeek != day)
            noon = noon.AddDays(1);
        played.Clock.Advance((noon - now).TotalSeconds);
    }

    [Fact]
    public void Quests_lead_on_and_each_pays_once()
    {
        using var client = Settler();
        var first = Quests(client).Single();
        Assert.Equal(("settle.1", 0), (first.questId, first.progress));
        Assert.Null(Claim(client, first).reward?.mainPart);
        Set(client, "sawmill", 1);
        Assert.NotNull(Claim(client, first).reward?.mainPart);
        Assert.Null(Claim(client, first).reward?.mainPart);
        Assert.Equal("settle.2", Quests(client).Single().questId);
    }

    /// <summary>Whoever designs a village may switch a quest off, and need not say up to which workshop a thing is made.</summary>
    [Fact]
    public void A_quest_that_is_off_holds_nobody_up_and_a_thing_without_a_last_level_is_made_in_each_workshop()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var settle = design.villageQuestGroupTable.Find(each => each.id == "settle")!;
        design.villageQuestGroupTable.Add(
            new()
            {
                id = "then",
                unlockedBy = new() { questGroupId = settle.id, questId = settle.quests[0].id },
                quests = { settle.quests[1] },
            }
        );
        settle.quests.Insert(0, new() { id = "off", enabled = false });
        var bait = design.workshopItemTable.Find(item => item.enabled && item.trigger is null)!;
        bait.workshopLevelRange = new() { min = 1 };
        using var made = new PlayedServer(typeof(VillageTest).Assembly, new(design));
        using var client = Settler(on: made);
        var first = Quests(client).Single();
        Set(client, "sawmill", 1);
        Claim(client, first);
        Assert.Equal(["settle", "then"], Quests(client).Select(quest => quest.groupId).Order());
        Set(client, "workshop", 2);
        Assert.Contains(House(client, "workshop").workshopDetails!.availableItems, item => item.itemId == bait.id);
    }

    /// <summary>Else a village that has come further than the new design goes answers nobody any more.</summary>
    [Fact]
    public void Who_has_built_and_read_more_than_there_is_now_keeps_his_village()
    {
        using (var client = Settler())
        {
            foreach (var house in (string[])["harbour_house", "sawmill", "library", "workshop"])
                Set(client, house, 5);
            foreach (var field in PlayedServer.Content.Root.researchFieldTable)
                client.Send(new DebugSetResearchFieldLevel { researchFieldId = field.id, level = 1 });
            client.Send(new DebugSetResearchFieldLevel { researchFieldId = "sharp_saws", level = 3 });
            Upgrade(client, "sawmill");
            client.Send(new ResearchFieldUpgradeRequest { fieldId = "sharp_saws" });
        }
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var house in design.houseTable)
            house.levels.RemoveRange(2, house.levels.Count - 2);
        foreach (var field in design.researchFieldTable)
            field.levels.RemoveRange(1, field.levels.Count - 1);
        played.Restart(new(design));
        using var again = played.Connect();
        again.LogIn("anna");
        Assert.NotEmpty(again.Ask<VillageOverviewReply>(new VillageOverviewRequest()).houses);
        Assert.True(again.Ask<GetHouseBonusesReply>(new GetHouseBonusesRequest()).parallelUpgrades > 0);
        played.Clock.Advance(86_400);
        Assert.True(House(again, "sawmill").farmDetails!.producedResources > 0);
    }

    /// <summary>Fishing brings coins again and again, but goods come from nowhere but the village.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Whoever_spends_all_that_the_village_gives_him_on_whatever_he_sees_can_still_build_it_all(int seed)
    {
        using var client = played.Enter(13);
        var design = PlayedServer.Content.Root;
        ProtoMessage[] steps =
        [
            new ClaimAllFarmResourcesRequest(),
            new ClaimWorkshopItemsRequest(),
            .. design.houseTable.Select(house => new HouseUpgradeRequest { houseId = house.id }),
            .. design.researchFieldTable.Select(field => new ResearchFieldUpgradeRequest { fieldId = field.id }),
        ];
        ProtoMessage[] presses =
        [
            .. steps,
            .. design.workshopItemTable.Select(item => new AddItemToWorkshopQueueRequest { itemId = item.id }),
        ];
        var dice = new Random(seed);
        int rewards = 0;
        for (int i = 0; i < 100; i++)
        {
            Press(presses[dice.Next(presses.Length)]);
            foreach (var quest in Quests(client))
                Press(new ClaimVillageQuestRequest { groupId = quest.groupId, questId = quest.questId });
            played.Clock.Advance(dice.Next(1800));
        }

        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 100_000_000));
        for (int day = 0; day < 80; day++)
        {
            played.Clock.Advance(86_400);
            Array.ForEach(steps, Press);
        }
        Assert.Equal(
            design.houseTable.Select(house => $"{house.id} {house.levels.Count}"),
            client
                .Ask<VillageOverviewReply>(new VillageOverviewRequest())
                .houses.Select(house => $"{house.id} {house.level}")
        );

        // And takes what it has brought.
        void Press(ProtoMessage request)
        {
            client.Send(request);
            while (client.Refusal is null)
            {
                client.Send(new ClaimRewardPartRequest { rewardId = rewards + 1, partId = 1 });
                rewards += client.Refusal is null ? 1 : 0;
            }
        }
    }

    static List<VillageQuest> Quests(BareClient client) =>
        client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.activeVillageQuests;

    static ClaimVillageQuestReply Claim(BareClient client, VillageQuest quest) =>
        client.Ask<ClaimVillageQuestReply>(
            new ClaimVillageQuestRequest { groupId = quest.groupId, questId = quest.questId }
        );

    /// <summary>Whoever looks at the game of somebody who has come far finds a village of such a player.</summary>
    [Fact]
    public void A_village_grows_with_a_player_who_is_made_and_leaves_him_something_to_build()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "40"));
        var houses = client.Ask<VillageOverviewReply>(new VillageOverviewRequest()).houses;
        Assert.All(houses.Where(house => house.id != "trading_ship"), house => Assert.InRange(house.level, 4u, 7u));
        var quests = client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.activeVillageQuests;
        Assert.Equal("flourish", Assert.Single(quests).groupId);
        Assert.NotNull(Upgrade(client, "sawmill"));
    }
}
