using Tarnhook.Protocol;
using Tarnhook.Rules.Passes;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Passes;

/// <summary>Lets a player land what a test wants.</summary>
public sealed class WishedFish : PlayerPart
{
    [Command("Lands a fish with so many stars")]
    public void Land(int stars) =>
        Player.Did(new(DeedKind.FishCaught, "wished") { Stars = stars, Water = Player.Travels.LastOpened });

    [Command("Lands a fish there")]
    public void LandAt(string water) => Player.Did(new(DeedKind.FishCaught, "wished") { Water = water });
}

/// <summary>Passes as clients see them, from the first mission to the end of the season.</summary>
public sealed class SeasonPassTest : IDisposable
{
    const double Day = 24 * 3600;
    const string Pass = "season";
    readonly PlayedServer played = new(typeof(SeasonPassTest).Assembly);
    readonly Dictionary<long, ClaimableReward> rewards = [];

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_season_pays_each_reward_once_with_days_away_a_late_gold_pass_and_a_restart()
    {
        var client = Enter();
        double season = Info(client).basicInfos[0].timeToEnd;
        bool isGold = false;
        for (double time = 0; time < season; time += Day)
        {
            int day = (int)(time / Day);
            // A long weekend elsewhere.
            if (day is not (5 or 6 or 7))
            {
                FinishMissions(client);
                var waiting = Info(client).thresholdsInfos[0].thresholdIdsToClaim;
                if (waiting.Count > 0 && day % 3 == 0)
                {
                    var claim = new BattlePassClaimThresholdRewardRequest
                    {
                        battlePassId = Pass,
                        thresholdId = waiting[0],
                    };
                    Assert.NotNull(Claimed(client, claim));
                    if (day == 15)
                    {
                        client.Dispose();
                        played.Restart();
                        client = played.LogIn();
                    }
                    Assert.Null(Claimed(client, claim));
                }
                else if (waiting.Count > 0 && day % 5 == 1)
                {
                    var all = new BattlePassClaimAllRewardsRequest { battlePassId = Pass };
                    // One press takes it all.
                    Assert.NotNull(Claimed(client, all));
                    Assert.Empty(Info(client).thresholdsInfos[0].thresholdIdsToClaim);
                }
                if (day == 20)
                {
                    int before = Info(client).energyInfos[0].energy;
                    client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", "400"));
                    var buy = new BattlePassBuyGoldPassRequest { battlePassId = Pass, singlePriceModelId = "pearls" };
                    client.Send(buy);
                    client.Send(buy);
                    isGold = Info(client).basicInfos[0].goldPassEnabled;
                    // The gold missions of twenty days were not in vain.
                    Assert.True(Info(client).energyInfos[0].energy >= before + 100);
                }
            }
            played.Clock.Advance(Day);
        }
        Assert.True(isGold);
        client.Dispose();
        client = played.LogIn();
        Hear(client);
        var pass = PlayedServer.Content.Root.battlePassTable.Find(each => each.id == Pass)!;
        int Wanted(string resource) =>
            pass
                .freeThresholds.Concat(pass.premiumThresholds)
                .SelectMany(step => step.rewards)
                .Where(element => element.id == resource)
                .Sum(element => element.amount);
        Assert.Equal(Wanted("HARD_CURRENCY"), Won("HARD_CURRENCY"));
        Assert.Equal(Wanted("default"), Won("default"));
        Assert.Equal(0, Info(client).energyInfos[0].energy);
        client.Dispose();
    }

    [Fact]
    public void The_looks_of_a_pass_are_chests_to_who_has_them_from_another_season()
    {
        using var client = played.Enter(level: 30);
        client.Command("Looks.AddAll");
        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", "400"));
        client.Send(new BattlePassBuyGoldPassRequest { battlePassId = Pass, singlePriceModelId = "pearls" });
        client.Command("SeasonPasses.AddEnergy", ("energy", "100000"), ("pass", Pass));
        var last = PlayedServer.Content.Root.battlePassTable.Find(each => each.id == Pass)!.premiumThresholds[^1];
        var claim = new BattlePassClaimThresholdRewardRequest { battlePassId = Pass, thresholdId = last.id };
        var won = client.Ask<BattlePassClaimThresholdRewardReply>(claim).reward!;
        Assert.Empty(won.mainPart!.vanityItems);
        Assert.Equal("pack.chest", Assert.Single(won.boosters).boosterInfo!.boosterId);
    }

    [Fact]
    public void Nobody_is_asked_for_upgrades_whose_lures_are_as_good_as_they_get()
    {
        using var client = played.Enter(level: 60);
        foreach (var water in PlayedServer.Content.Root.fisheryTable)
        {
            client.Send(new DebugMaxAllLuresRequest { fisheryId = water.id });
            // Its stars don't bring it further.
            client.Command("LureBox.BringTo", ("lure", water.defaultLure!), ("level", 8));
        }
        // One day in three would.
        for (int day = 0; day < 12; day++)
        {
            played.Clock.Advance(Day);
            Assert.DoesNotContain(
                Info(client).missionsInfos.SelectMany(pass => pass.dailyMissions!.missions),
                mission => mission.missionId!.Contains("upgrade")
            );
        }
    }

    [Fact]
    public void No_day_asks_for_the_same_twice_with_another_number()
    {
        using var client = Enter(12);
        // The evening has one more.
        played.Clock.Advance(6 * 3600);
        for (int day = 0; day < 12; day++)
        {
            played.Clock.Advance(Day);
            client.Send(new RefreshRequest());
            var told = Info(client).missionsInfos[0];
            var asked = told.dailyMissions!.missions.Concat(told.timedMissions!.missions);
            Assert.Equal(5, asked.DistinctBy(mission => mission.translation!.translationId).Count());
        }
    }

    [Fact]
    public void Stars_count_until_the_day_is_full()
    {
        using var client = Enter();
        int Energy() => Info(client).energyInfos[1].energy;
        client.Command("Maker.GoTo", ("day", "tue"), ("hour", 23));
        for (int fish = 0; fish < 20; fish++)
            client.Command("WishedFish.Land", ("stars", "3"));
        Assert.Equal(50, Energy());
        // Four hours later the evening is still on, and six hours later it is morning.
        played.Clock.Advance(4 * 3600);
        client.Command("WishedFish.Land", ("stars", "3"));
        Assert.Equal(50, Energy());
        played.Clock.Advance(2 * 3600);
        client.Command("WishedFish.Land", ("stars", "3"));
        Assert.Equal(53, Energy());
        // Nobody jumps over a step that waits.
        client.Command("SeasonPasses.AddEnergy", ("energy", "1"));
        played.Clock.Advance(21 * 3600);
        for (int fish = 0; fish < 20; fish++)
            client.Command("WishedFish.Land", ("stars", "3"));
        var waiting = Info(client).thresholdsInfos[1].thresholdIdsToClaim;
        Assert.Equal(["star1", "star2"], waiting);
        Assert.Null(Claimed(client, Step("star2")));
        Assert.NotNull(Claimed(client, Step("star1")));
        Assert.NotNull(Claimed(client, Step("star2")));

        static ProtoMessage Step(string id) =>
            new BattlePassClaimThresholdRewardRequest { battlePassId = "stars", thresholdId = id };
    }

    [Theory]
    [InlineData(8)]
    [InlineData(25)]
    [InlineData(70)]
    public void Each_level_gets_all_its_missions(int level)
    {
        using var client = Enter(level);
        var missions = Info(client).missionsInfos[0];
        Assert.Equal(4, missions.dailyMissions!.missions.Count);
        Assert.InRange(missions.seasonMissions!.missions.Count, 3, 12);
        Assert.All(missions.dailyMissions.missions, mission => Assert.Equal(0, mission.currentProgress));
    }

    [Theory]
    [InlineData(0, 0, 1, 0, 40)]
    [InlineData(39, 0, 1, 39, 40)]
    [InlineData(40, 0, 2, 0, 40)]
    [InlineData(1199, 0, 30, 39, 40)]
    [InlineData(1230, 0, 31, 30, 40)]
    [InlineData(1310, 80, 31, 30, 40)]
    public void The_bar_tells_what_comes_next(int energy, int spent, int step, int has, int needs)
    {
        var pass = PlayedServer.Content.Root.battlePassTable.Find(each => each.id == Pass)!;
        Assert.Equal(new(step, has, needs), pass.Standing(energy, spent));
    }

    [Fact]
    public void An_evening_asks_for_something_of_its_own_until_it_is_over()
    {
        using var client = Enter();
        Assert.Empty(Asked());
        played.Clock.Advance(6 * 3600);
        client.Send(new RefreshRequest());
        var mission = Assert.Single(Asked());
        int before = Info(client).energyInfos[0].energy;
        for (int i = 0; i < 2; i++)
            client.Send(new DebugBattlePassCompleteGoalRequest { battlePassId = Pass, missionId = mission.missionId });
        Assert.Equal(before + 5, Info(client).energyInfos[0].energy);
        played.Clock.Advance(6 * 3600);
        client.Send(new RefreshRequest());
        Assert.Empty(Asked());

        List<BattlePassMissionInfo> Asked() => Info(client).missionsInfos[0].timedMissions!.missions;
    }

    [Fact]
    public void A_pass_without_an_end_goes_on_until_all_of_it_has_been_taken_and_does_not_come_again()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var pass = design.battlePassTable.Find(each => each.id == Pass)!;
        (pass.trigger, pass.bonusReward) = (new(), null);
        int half = pass.freeThresholds[pass.freeThresholds.Count / 2].pointsRequired;
        played.Restart(new(design));
        using (var client = Enter())
        {
            Assert.False(Told(client)!.timeToEndSpecified);
            client.Command("SeasonPasses.AddEnergy", ("energy", $"{half}"), ("pass", Pass));
        }
        played.Clock.Advance(40 * Day);
        using (var client = played.LogIn())
        {
            Assert.Equal(half, Info(client).energyInfos.Find(each => each.id == Pass)!.energy);
            client.Command("SeasonPasses.AddEnergy", ("energy", "100000"), ("pass", Pass));
            client.Ask<BattlePassClaimAllRewardsReply>(new BattlePassClaimAllRewardsRequest { battlePassId = Pass });
            // The client takes it away once it hears that nothing waits.
            var last = client.Heard.OfType<BattlePassInfoNotification>().Last(info => info.thresholdsInfos.Count > 1);
            Assert.Empty(last.thresholdsInfos.Find(each => each.id == Pass)!.thresholdIdsToClaim);
            Assert.Null(Told(client));
        }
        played.Clock.Advance(40 * Day);
        using var later = played.LogIn();
        Assert.Null(Told(later));

        static BattlePassBasicInfo? Told(BareClient client) => Info(client).basicInfos.Find(each => each.id == Pass);
    }

    void FinishMissions(BareClient client)
    {
        var missions = Info(client).missionsInfos[0];
        foreach (var mission in missions.dailyMissions!.missions.Concat(missions.seasonMissions!.missions))
        {
            // Where it names a water, its arrow leads there.
            Assert.Equal(
                mission.translation!.parameters.Find(each => each.key == "water")?.value,
                mission.shortcut!.parameters.Find(each => each.type == "FISHERY_ID")?.value
            );
            client.Send(new DebugBattlePassCompleteGoalRequest { battlePassId = Pass, missionId = mission.missionId });
        }
    }

    ClaimableReward? Claimed(BareClient client, ProtoMessage request)
    {
        var reply = client.Send(request);
        Hear(client);
        return reply.OfType<BattlePassClaimThresholdRewardReply>().SingleOrDefault()?.reward
            ?? reply.OfType<BattlePassClaimAllRewardsReply>().SingleOrDefault()?.rewards.SingleOrDefault();
    }

    /// <summary>Each reward has a number, so that one that is told twice counts once.</summary>
    void Hear(BareClient client)
    {
        var heard = client
            .Heard.OfType<BattlePassClaimThresholdRewardReply>()
            .Select(reply => reply.reward)
            .Concat(client.Heard.OfType<BattlePassClaimAllRewardsReply>().SelectMany(reply => reply.rewards))
            .Concat(client.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(all => all.rewards))
            .Concat(client.Heard.OfType<GivenFishRewardMessage>().Select(message => message.rewards));
        foreach (var reward in heard)
            if (reward?.source == "BattlePass")
                rewards[reward.id] = reward;
    }

    int Won(string resource) =>
        rewards
            .Values.SelectMany(reward => reward.mainPart!.resources)
            .Where(each => each.type!.id == resource)
            .Sum(each => each.amount);

    static BattlePassInfoNotification Info(BareClient client) =>
        client.Send(new BattlePassRefreshRequest { battlePassId = Pass }).OfType<BattlePassInfoNotification>().Last();

    BareClient Enter(int level = 30) => played.Enter(level);
}
