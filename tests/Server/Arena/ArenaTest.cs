using Tarnhook.Protocol;
using Tarnhook.Server.Clans.League;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;
using Status = Tarnhook.Protocol.ArenaFinishFishingReply.Status;

namespace Tarnhook.Server.Tests.Arena;

public sealed class ArenaTest : IDisposable
{
    const string Id = "arena.1",
        Coins = "SOFT_CURRENCY";

    /// <summary>Of a cast at the first spot.</summary>
    const int Price = 700;

    readonly PlayedServer played = new(typeof(ArenaTest).Assembly);
    BareClient client;

    public ArenaTest()
    {
        client = played.Connect();
        client.LogIn("anna");
        client.Command("Wallet.Add", ("resource", Coins), ("amount", 1_000_000));
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    void Open(double hours = 1) => client.Command("Arenas.Call", ("hours", hours));

    ArenaStartFishingReply Cast(ArenaPickedFish? picked = null) =>
        client.Ask<ArenaStartFishingReply>(new ArenaStartFishingRequest { arenaId = Id, pickedFish = picked });

    ArenaFinishFishingReply? Finish(double damage, int seconds, bool lineBreak = false)
    {
        played.Clock.Advance(seconds);
        return client
            .Send(
                new ArenaFinishFishingRequest
                {
                    arenaId = Id,
                    dmgDealt = damage,
                    lineBreak = lineBreak,
                }
            )
            .OfType<ArenaFinishFishingReply>()
            .SingleOrDefault();
    }

    /// <summary>By somebody who has all the time that he needs.</summary>
    string Land()
    {
        string fish = Cast().fishId!;
        Assert.Equal(Status.SUCCESS, Finish(9999, 400)!.status);
        return fish;
    }

    Protocol.Arena Show() => client.Ask<ArenaDashboardReply>(new ArenaDashboardRequest { arenaId = Id }).arena!;

    long Money =>
        client
            .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
            .SelectMany(info => info?.resources ?? [])
            .Last(Is)
            .value;

    static bool Is(Resource resource) => resource.type!.id == Coins;

    void Return()
    {
        client.Dispose();
        played.Restart();
        client = played.Connect();
        client.LogIn("anna");
    }

    [Fact]
    public void It_is_open_for_its_time_only_and_a_fight_that_it_cuts_short_costs_nothing()
    {
        Assert.Equal(ArenaStartFishingReply.Status.ARENA_LOCKED, Cast().status);
        Open();
        long before = Money;
        Assert.Equal(ArenaStartFishingReply.Status.SUCCESS, Cast().status);
        Assert.Equal(before - Price, Money);
        Assert.Equal(Status.ARENA_TIME_HAS_ENDED, Finish(9999, 3700)!.status);
        Assert.Equal(before, Money);
        Assert.Equal(ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED, Cast().status);
        Assert.Equal(Protocol.Arena.Status.FINISHED, Show().status);
    }

    [Theory]
    [InlineData(9999, 400, false, Status.SUCCESS)]
    [InlineData(9999, 400, true, Status.FISH_ESCAPED)]
    [InlineData(9999, 2, false, Status.FISH_ESCAPED)]
    [InlineData(double.NaN, 400, false, Status.FISH_ESCAPED)]
    public void A_fish_is_caught_once_by_whoever_can_have_beaten_it(double damage, int seconds, bool broken, Status end)
    {
        Open();
        Cast();
        Assert.Equal(end, Finish(damage, seconds, broken)!.status);
        Assert.Null(Finish(damage, seconds, broken));
    }

    [Fact]
    public void A_missed_bite_costs_nothing_and_the_same_fish_comes_again()
    {
        Open();
        long before = Money;
        var fish = Cast().fishId;
        for (int i = 0; i < 5; i++)
        {
            Finish(0, 10);
            Assert.Equal(before, Money);
            Assert.Equal(fish, Cast().fishId);
        }
        Assert.Equal(before - Price, Money);
    }

    /// <summary>There it may be locked still.</summary>
    [Fact]
    public void What_was_missed_in_one_arena_does_not_bite_first_in_the_next()
    {
        const string Locked = "arena.swordfish";
        Open();
        client.Command("Arenas.Unlock");
        client.Command("Arenas.Force", ("fish", Locked));
        Assert.Equal(Locked, Cast().fishId);
        Finish(0, 10);
        played.Clock.Advance(3600);
        Open();
        Assert.NotEqual(Locked, Cast().fishId);
    }

    [Fact]
    public void A_lost_fish_keeps_its_wounds_until_it_is_caught()
    {
        Open(hours: 20);
        var first = Cast();
        Finish(300, 20, lineBreak: true);
        Assert.InRange(client.Last<ArenaUpdateNotification>().singleFishHp.Single().hpPercentage, .4f, .9f);
        ArenaStartFishingReply again;
        // Others bite in between, and go unhurt.
        while ((again = Cast()).fishId != first.fishId)
            Finish(0, 20, lineBreak: true);
        Assert.Equal(first.currentHp - 300, again.currentHp);
        Finish(again.currentHp, 400);
        Assert.Equal(1, Show().fishes.Find(fish => fish.fishId == first.fishId)!.hpPercentage);
    }

    [Fact]
    public void Locked_fish_bite_only_when_enough_others_were_landed()
    {
        const string Locked = "arena.swordfish";
        Open(hours: 40);
        for (int fish = 0; fish < 10; fish++)
        {
            Assert.True(Show().fishes.Find(each => each.fishId == Locked)!.locked);
            Assert.Empty(client.Heard.OfType<ArenaFishLockUnlockedNotification>());
            Assert.NotEqual(Locked, Land());
        }
        Assert.Single(client.Heard.OfType<ArenaFishLockUnlockedNotification>());
        var opened = Show().fishes;
        Assert.False(opened.Find(each => each.fishId == Locked)!.locked);
        // The last one asks for a duel, too.
        Assert.Equal(
            [10, 0],
            opened.Find(each => each.fishId == "arena.marlin")!.locks.Select(goal => goal.currentProgress)
        );
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_landed_is_paid_once_when_the_player_leaves_or_comes_back(bool isCutOff)
    {
        Open();
        client.Send(new EnterArenaDashboardNotification { arenaId = Id });
        Land();
        Assert.Empty(client.Heard.OfType<GivenFishRewardMessage>());
        if (isCutOff)
            Return();
        else
            client.Send(new LeaveArenaDashboardNotification { arenaId = Id });
        client.Send(new EnterArenaDashboardNotification { arenaId = Id });
        client.Send(new LeaveArenaDashboardNotification { arenaId = Id });
        Return();
        Assert.Single(
            client.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards,
            each => each.source == "Arena"
        );
    }

    /// <summary>As the window of the catch has told him.</summary>
    [Fact]
    public void Whoever_leaves_with_a_catch_is_paid_each_time()
    {
        const int Visits = 4;
        Open();
        for (int i = 0; i < Visits; i++)
        {
            client.Send(new EnterArenaDashboardNotification { arenaId = Id });
            Land();
            client.Send(new LeaveArenaDashboardNotification { arenaId = Id });
        }
        Return();
        var paid = client.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards;
        Assert.Equal(Visits, paid.Count(each => each.source == "Arena"));
    }

    [Fact]
    public void Only_a_fight_in_which_the_game_has_ended_gives_its_cast_back_and_once()
    {
        Open();
        client.Send(new EnterArenaDashboardNotification { arenaId = Id });
        Cast();
        Finish(0, 20, lineBreak: true);
        long before = Money;
        Cast();
        Return();
        Assert.Equal(before, Money);
        // Nobody lands what he has his money back for.
        Assert.Null(Finish(9999, 400));
        Return();
        Assert.Equal(before, Money);
        client.Send(new EnterArenaDashboardNotification { arenaId = Id });
        Cast();
        Finish(0, 20, lineBreak: true);
        Return();
        Assert.Equal(before - Price, Money);
    }

    /// <summary>The player reads then that it has cost him nothing.</summary>
    [Fact]
    public void A_fight_whose_end_never_reaches_the_server_has_cost_nothing()
    {
        Open();
        client.Send(new EnterArenaDashboardNotification { arenaId = Id });
        long before = Money;
        Cast();
        Cast();
        Assert.Equal(before - Price, Money);
        client.Send(new LeaveArenaDashboardNotification { arenaId = Id });
        Assert.Equal(before, Money);
        Assert.Null(Finish(9999, 400));
    }

    [Fact]
    public void Whoever_leaves_his_clan_is_out_of_the_arena_and_has_his_catch_paid()
    {
        Open();
        Assert.Single(client.Last<ArenasNotification>().arenas);
        Land();
        client.Command("Membership.Join", ("clan", 5));
        Assert.Empty(client.Last<ArenasNotification>().arenas);
        Assert.Equal(Protocol.Arena.Status.NOT_AVAILABLE, Show().status);
        Assert.Equal(ArenaStartFishingReply.Status.ARENA_LOCKED, Cast().status);
        played.Clock.Advance(3600);
        client.Heard.Clear();
        Show();
        Assert.Single(client.Heard.OfType<GivenFishRewardMessage>());
    }

    [Fact]
    public void The_prize_at_its_end_says_how_it_has_ended()
    {
        Open();
        for (int fish = 0; fish < 8; fish++)
            Land();
        client.Heard.Clear();
        played.Clock.Advance(3600);
        var results = Show().results;
        var title = client
            .Heard.OfType<GivenFishRewardMessage>()
            .Select(message => message.rewards!)
            .Single(reward => reward.source is "ArenaWon" or "ArenaLost")
            .description!;
        Assert.Equal(
            results.Select(clan => $"{clan.arenaPointsSum}"),
            title.parameters.OrderBy(number => number.key).Select(number => number.value)
        );
        Assert.Equal(
            results[0].arenaPointsSum >= results[1].arenaPointsSum ? "reward.arenaWon" : "reward.arenaLost",
            title.translationId
        );
    }

    [Fact]
    public void Drawn_bonuses_lie_there_until_one_is_chosen()
    {
        Open();
        long before = Money;
        var drawn = Draw();
        Assert.Equal(3, drawn.Count);
        Return();
        Assert.Equal(drawn, Draw());
        client.Send(new ArenaRedrawBonusRequest { arenaId = Id, multiRedraw = true });
        Assert.Equal(before - 2 * Price, Money);
        drawn = Draw();
        Assert.Equal(8, drawn.Count);

        var chosen = Choose(drawn[^1]);
        Assert.Equal((drawn[^1], 1), (chosen.bonuses.Single().id!, chosen.bonuses[0].currentLevel));
        Assert.False(chosen.nextBonusDrawAvailable);
        Choose(drawn[0]);
        Assert.NotNull(client.Refusal);
    }

    List<string> Draw() =>
        client
            .Ask<ArenaDrawBonusReply>(new ArenaDrawBonusRequest { arenaId = Id })
            .drawnBonuses.ConvertAll(each => each.bonus!.id!);

    ArenaGearPickBonusReply Choose(string bonus) =>
        client.Ask<ArenaGearPickBonusReply>(new ArenaGearPickBonusRequest { arenaId = Id, bonusId = bonus });

    [Fact]
    public void A_rod_that_begins_anew_gives_back_what_its_levels_have_cost()
    {
        Open();
        long before = Money;
        for (int level = 1; level < 10; level++)
            client.Send(new ArenaGearUpgradeRequest { arenaId = Id });
        Assert.Equal(before - 10.5 * Price, Money);
        client.Send(new ArenaGearUpgradeRequest { arenaId = Id });
        Assert.NotNull(client.Refusal);
        var rod = client.Ask<ArenaGearResetReply>(new ArenaGearResetRequest { arenaId = Id }).gear!;
        Assert.Equal((1, before - Price), (rod.currentLevel, Money));
    }

    [Fact]
    public void The_way_to_a_goal_leads_to_the_very_place_that_the_design_names()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var goal in design.arenaFishLocksTable.SelectMany(each => each.requirements))
            goal.shortcut = new()
            {
                type = "CARD_ALBUM",
                descriptionId = "arena.goal.fish",
                parameters =
                {
                    new ShortcutParameterProto { type = "FISH_ID", value = "perch" },
                },
            };
        using var server = new PlayedServer(typeof(ArenaTest).Assembly, new(design));
        using var maker = server.Connect();
        maker.LogIn("maker");
        maker.Command("Arenas.Call", ("hours", 1));
        var way = maker
            .Ask<ArenaDashboardReply>(new ArenaDashboardRequest { arenaId = Id })
            .arena!.fishes.SelectMany(fish => fish.locks)
            .First()
            .shortcut!;
        Assert.Equal(("CARD_ALBUM", "arena.goal.fish"), (way.type, way.descriptionId));
        Assert.Equal(("FISH_ID", "perch"), (way.parameters.Single().type, way.parameters[0].value));
    }

    /// <summary>Where casts and levels cost pearls, these come back; what has no price is free.</summary>
    [Fact]
    public void What_comes_back_comes_as_it_was_paid()
    {
        const string Pearls = "HARD_CURRENCY";
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var level in design.arenaGearTable.SelectMany(rod => rod.levels))
        {
            (level.resetPrice, level.bonusRedrawPrice, level.bonusMultiRedrawPrice) = (null, null, null);
            level.upgradePrice?.resource = Pearls;
        }
        foreach (var spot in design.arenaTable.SelectMany(arena => arena.fishingSpots))
            spot.fishingPrice!.resource = Pearls;
        using var server = new PlayedServer(typeof(ArenaTest).Assembly, new(design));
        using var maker = server.Connect();
        maker.LogIn("maker");
        maker.Command("Wallet.Add", ("resource", Pearls), ("amount", 50_000));
        maker.Command("Arenas.Call", ("hours", 1));
        long pearls = Has(Pearls),
            coins = Has(Coins);

        maker.Send(new ArenaGearUpgradeRequest { arenaId = Id });
        Assert.True(Has(Pearls) < pearls);
        var rod = maker.Ask<ArenaGearResetReply>(new ArenaGearResetRequest { arenaId = Id }).gear!;
        Assert.Equal((1, pearls, coins), (rod.currentLevel, Has(Pearls), Has(Coins)));
        Assert.Null(rod.bonusMultiRedrawPrice);

        maker.Ask<ArenaDrawBonusReply>(new ArenaDrawBonusRequest { arenaId = Id });
        Assert.Equal(
            3,
            maker.Ask<ArenaRedrawBonusReply>(new ArenaRedrawBonusRequest { arenaId = Id }).drawnBonuses.Count
        );

        maker.Ask<ArenaStartFishingReply>(new ArenaStartFishingRequest { arenaId = Id });
        Assert.True(Has(Pearls) < pearls);
        server.Clock.Advance(2 * 3600);
        maker.Send(new ArenaFinishFishingRequest { arenaId = Id });
        Assert.Equal(pearls, Has(Pearls));

        long Has(string resource) =>
            maker
                .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
                .SelectMany(info => info?.resources ?? [])
                .Last(each => each.type!.id == resource)
                .value;
    }

    /// <summary>No other bonus than one with one level, and nothing that gathers strength.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_rod_of_the_plainest_design_grows_to_its_last_level(int levels)
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        foreach (var rod in design.arenaGearTable)
        {
            rod.levels.RemoveRange(levels, rod.levels.Count - levels);
            rod.levels[^1].upgradePrice = null;
            foreach (var level in rod.levels)
            {
                level.critCharges.Clear();
                level.bonusesToDraw.RemoveRange(1, level.bonusesToDraw.Count - 1);
            }
        }
        design.arenaGearBonusTable[0].levelBonuses.RemoveRange(1, 2);
        using var server = new PlayedServer(typeof(ArenaTest).Assembly, new(design));
        using var maker = server.Connect();
        maker.LogIn("maker");
        maker.Command("Wallet.Add", ("resource", Coins), ("amount", 1_000_000));
        maker.Command("Arenas.Call", ("hours", 1));

        var gear = maker.Ask<ArenaDashboardReply>(new ArenaDashboardRequest { arenaId = Id }).gear!;
        Assert.True(gear.bonusDrawAvailable);
        var drawn = maker.Ask<ArenaDrawBonusReply>(new ArenaDrawBonusRequest { arenaId = Id }).drawnBonuses.Single();
        maker.Send(new ArenaGearPickBonusRequest { arenaId = Id, bonusId = drawn.bonus!.id });
        while (gear.hasNextLevel)
        {
            gear = maker.Ask<ArenaGearUpgradeReply>(new ArenaGearUpgradeRequest { arenaId = Id }).gear!;
            // A choice among nothing would stand in the way of the next level.
            Assert.False(gear.bonusDrawAvailable);
            Assert.Empty(maker.Ask<ArenaDrawBonusReply>(new ArenaDrawBonusRequest { arenaId = Id }).drawnBonuses);
        }
        Assert.Equal(levels, gear.currentLevel);
        Assert.Equal(
            ArenaStartFishingReply.Status.SUCCESS,
            maker.Ask<ArenaStartFishingReply>(new ArenaStartFishingRequest { arenaId = Id }).status
        );
    }

    [Fact]
    public void The_sonar_shows_what_can_be_fought_and_each_only_once()
    {
        Open();
        var seen = client
            .Ask<ArenaSonarUseReply>(new ArenaSonarUseRequest { arenaId = Id, resourceId = Coins })
            .fishChoices;
        Assert.Equal(2, seen.DistinctBy(fish => fish.fishId).Count());
        var picked = new ArenaPickedFish { fishId = seen[1].fishId, instanceId = seen[1].instanceId };
        Assert.Equal(picked.fishId, Cast(picked).fishId);
        Finish(0, 1);
        Cast(picked);
        Assert.NotNull(client.Refusal);
    }

    /// <summary>Three kinds bite at first, and two are shown.</summary>
    [Fact]
    public void Whoever_pays_for_another_look_sees_somebody_else()
    {
        Open();
        var seen = Look();
        for (int look = 0; look < 20; look++)
        {
            var next = Look();
            Assert.Equal(2, next.Distinct().Count());
            Assert.Single(next.Except(seen));
            seen = next;
        }

        List<string> Look() =>
            client
                .Ask<ArenaSonarUseReply>(new ArenaSonarUseRequest { arenaId = Id, resourceId = Coins })
                .fishChoices.ConvertAll(fish => fish.fishId!);
    }

    [Fact]
    public void A_weekend_is_won_by_four_casts_a_day_as_often_as_not()
    {
        const int Weekends = 60;
        var won = new int[3];
        for (int weekend = 0; weekend < Weekends; weekend++)
        {
            Open(hours: 1);
            played.Clock.Advance(3599);
            int[] points = [.. Show().results.Select(clan => clan.arenaPointsSum)];
            foreach (var (way, own) in ((int[])[0, 420, 900]).Index())
                won[way] += points[0] + own >= points[1] ? 1 : 0;
            played.Clock.Advance(24 * 3600);
        }
        Assert.InRange(won[0], 1, Weekends / 3);
        Assert.InRange(won[1], Weekends / 3, Weekends * 3 / 4);
        Assert.InRange(won[2], Weekends * 4 / 5, Weekends);
    }

    [Fact]
    public void It_comes_every_other_weekend_to_whoever_has_a_clan()
    {
        client.Command("Maker.Become", ("level", 22));
        client.Command("Membership.Join", ("clan", 2));
        // The level has opened one at once.
        played.Clock.Advance(3 * 24 * 3600);
        var days = new List<bool>();
        for (int day = 0; day < 28; day++)
        {
            played.Clock.Advance(24 * 3600);
            client.Heard.Clear();
            days.Add(Show().status == Protocol.Arena.Status.ACTIVE);
        }
        Assert.Equal(2 * 3, days.Count(isOn => isOn));
    }

    [Theory]
    [InlineData("GET_ARENA_POINTS", 25)]
    [InlineData("FINISH_ARENA", 1)]
    public void A_match_of_clans_can_ask_for_the_arena(string goal, int count)
    {
        var judge = ClanGoal.Judge(new ClanPackProto { goalType = goal }, PlayedServer.Content)!;
        Deed[] deeds = [new(DeedKind.ArenaFishCaught) { Points = 25 }, new(DeedKind.ArenaEnded)];
        Assert.Equal(count, deeds.Sum(judge.Count));
    }
}
