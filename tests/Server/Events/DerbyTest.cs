using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Events;

namespace Tarnhook.Server.Tests.Events;

/// <summary>A derby as clients see it, from its first goal to its last prize.</summary>
public sealed class DerbyTest : IDisposable
{
    readonly PlayedServer played = new(typeof(DerbyTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(6)]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void Each_goal_can_be_reached_in_the_waters_that_are_open(int level)
    {
        using var client = played.Enter(level);
        // Two derbies take turns, and each draws anew.
        for (int week = 0; week < 4; week++, played.Clock.Advance(7 * 24 * 3600))
        {
            var design = Design(client, State(client));
            var goals = design.targetGroups.SelectMany(group => group.targets).ToList();
            Assert.True(goals.Count >= 8);
            var told = client.Heard.OfType<PlayerInfo>().ToList();
            var waters = told.SelectMany(info => info.fisheries).Select(water => water.fisheryId).ToHashSet();
            var lures = told.SelectMany(info => info.backpack?.lures ?? [])
                .Where(lure => lure.amount > 0)
                .Select(lure => PlayedServer.Content.Lures[lure.id!])
                .ToList();
            foreach (
                var condition in goals.SelectMany(goal => goal.conditions).Where(each => each.type != "MIN_STREAK")
            )
                if (condition.type == "FISHERY")
                    Assert.Contains(condition.value, waters);
                else if (condition.type == "MONSTER_ID")
                    Assert.Contains(
                        PlayedServer
                            .Content.Root.monsterTable.Find(monster => monster.id == condition.value)!
                            .fisheryId,
                        waters
                    );
                else
                    Assert.Contains(lures, lure => lure.fishId == condition.value && waters.Contains(lure.fisheryId));
        }
    }

    [Theory]
    [InlineData("derby", "SHORT_EVENTS")]
    [InlineData("championship", "CHAMPIONSHIP")]
    public void The_gift_for_a_first_try_can_be_used_in_it(string leaflet, string feature)
    {
        var design = PlayedServer.Content;
        int LevelOf(string? id) =>
            design.Root.lockFeatureTable.Find(each => each.id == id)?.lockStrategy!.unlockValue ?? 1;
        using var client = played.Enter(LevelOf(feature));
        var gift = client
            .Ask<ClaimInfoPopupWindowRewardsReply>(new ClaimInfoPopupWindowRewardsRequest { infoPopupId = leaflet })
            .rewards.Single();
        Assert.All(
            gift.mainPart!.buffs,
            helper => Assert.InRange(LevelOf(design.Buffs[helper.id!].lockId), 1, LevelOf(feature))
        );
    }

    [Fact]
    public void Points_pay_each_reward_once_and_the_place_is_settled_after_days_away()
    {
        using (var client = played.Enter(30))
        {
            var first = State(client);
            Assert.Equal(0, first.progress);
            for (int i = 0; i < 24; i++)
                client.Command("Derby.FillGoal");
            var last = State(client);
            var design = Design(client, last);
            Assert.Equal(design.thresholds.Last().id, last.achievedThreshold);
            Assert.Equal(design.thresholds.Count, Won(client));
            int all = design.targetGroups.Sum(group =>
                group.targets.Sum(goal => Math.Max(0, goal.limit) * goal.points)
            );
            // Whoever goes on fishing then rises further.
            Assert.True(last.progress > all, $"{last.progress} of {all}");

            client.Send(new GetEventRankingRequrest { eventId = last.id });
            var ranking = client.Heard.OfType<GetEventRankingReply>().Last();
            Assert.Equal(50, ranking.ranking.Count);
            Assert.Equal(last.progress, ranking.ranking[ranking.myPlace - 1].points);

            var paying = design.targetGroups[0].targets.First(goal => goal.goalRewardId is { Length: > 0 });
            var claim = new ClaimEventGoalRewardRequest
            {
                eventId = last.id,
                targetGroupId = design.targetGroups[0].id,
                goalId = paying.id,
            };
            client.Send(claim);
            client.Send(claim);
            Assert.Single(client.Heard.OfType<ClaimEventGoalRewardReply>(), reply => reply.reward != null);
        }
        played.Restart();
        played.Clock.Advance(3 * 24 * 3600);
        for (int login = 0; login < 2; login++)
        {
            using var client = played.Connect();
            client.LogIn("anna");
            var end = client.Heard.OfType<ShortEventRewardsMessage>().SelectMany(each => each.rewards).ToList();
            var rewards = client.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(each => each.rewards).ToList();
            if (login == 0)
            {
                Assert.InRange(end.Single().rankingReward!.place, 1, 3);
                Assert.NotNull(end[0].goalRewards);
            }
            else
                Assert.Empty(end);
            // Five of the bar and one claimed goal; later also what nobody has taken from the message.
            Assert.Equal(login == 0 ? 6 : 8, rewards.Count(reward => reward.source == "ShortEvent"));
        }
    }

    [Fact]
    public void The_design_says_whether_goals_of_a_closed_day_are_seen()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var days = design
            .reventTable.SelectMany(each => each.@event?.baskets ?? [])
            .SelectMany(basket => basket.targetGroups);
        foreach (var day in days.Where(day => day.id == "day2"))
            day.previewLockedTab = false;
        played.Restart(new(design));
        using var client = played.Enter(30);
        Assert.Equal([true, false], Design(client, State(client)).targetGroups.Select(day => day.previewEnabled));
    }

    [Fact]
    public void One_fish_is_no_part_in_it_so_nobody_says_how_it_ended()
    {
        using var client = played.Enter(30);
        client.Send(new SetEventScoreRequest { eventId = State(client).id, score = 10 });
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new GetEventsRequest());
        Assert.Empty(client.Heard.OfType<ShortEventRewardsMessage>());
    }

    [Fact]
    public void Whoever_wins_no_prize_for_his_place_hears_it_and_what_he_has_won_on_the_way()
    {
        using var client = played.Enter(30);
        var derby = State(client);
        uint second = (uint)Design(client, derby).thresholds[1].goal;
        client.Send(new SetEventScoreRequest { eventId = derby.id, score = second });
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new GetEventsRequest());
        var end = client.Last<ShortEventRewardsMessage>().rewards.Single();
        Assert.InRange(end.rankingReward!.place, 26, 50);
        Assert.Null(end.rankingReward.reward);
        Assert.Equal([null, null], end.guaranteedReward.Select(each => each.reward));
        // Whoever still looks into it sees who has won.
        client.Send(new GetEventRankingRequrest { eventId = derby.id });
        Assert.Equal(end.rankingReward.place, client.Heard.OfType<GetEventRankingReply>().Last().myPlace);
    }

    /// <summary>Also where a goal before it is left out for him.</summary>
    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    public void Whatever_has_a_price_to_be_skipped_can_be(int level)
    {
        using var client = played.Enter(level);
        for (int week = 0; week < 4; week++, played.Clock.Advance(6 * 24 * 3600))
        {
            client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", "1000"));
            // The second day is open by then.
            played.Clock.Advance(24 * 3600);
            var derby = State(client);
            foreach (var day in Design(client, derby).targetGroups)
            foreach (var (index, goal) in day.targets.Index().Where(each => each.Item.skipPrice != null))
            {
                client.Send(
                    new SkipEventTargetRequest
                    {
                        eventId = derby.id,
                        targetGroupId = day.id,
                        targetIndex = (uint)index,
                        priceId = goal.skipPrice!.prices[0].id,
                    }
                );
                Assert.Null(client.Refusal);
            }
        }
    }

    [Fact]
    public void The_second_day_can_be_had_today_once_and_for_its_price()
    {
        using var client = played.Enter(30);
        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", "100"));
        var derby = State(client);
        var day = Design(client, derby).targetGroups[1];
        var buy = new EventBuyTabUnlockRequest
        {
            eventId = derby.id,
            tabId = day.id,
            priceId = PlayedServer
                .Content.Root.shopBundleTable.Find(each => each.id == day.payToUnlockBundleId)!
                .inGamePrice!.prices[0]
                .id,
        };
        Assert.False(derby.targetsGroupProgress[1].active);
        Assert.NotNull(client.Ask<EventBuyTabUnlockReply>(buy).reward);
        Assert.True(State(client).targetsGroupProgress[1].active);
        client.Send(buy);
        Assert.Single(client.Heard.OfType<EventBuyTabUnlockReply>(), reply => reply.reward != null);
    }

    /// <summary>Also money, and where some goals bring nothing but points.</summary>
    [Fact]
    public void All_that_goals_have_brought_is_claimed_with_one_press()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var derbies = design.Root.reventTable.Find(each => each.id == "derby")!.@event!.baskets;
        foreach (var goal in derbies.SelectMany(derby => derby.targetGroups).SelectMany(day => day.targets))
            if (!string.IsNullOrEmpty(goal.rewardId))
                // A purse.
                goal.rewardId = "derby.many.early";
        played.Restart(design);
        using var client = played.Enter(30);
        for (int i = 0; i < 24; i++)
            client.Command("Derby.FillGoal");
        var all = new ClaimAllEventGoalsRewardsRequest { eventId = State(client).id };
        Assert.InRange(client.Ask<ClaimAllEventGoalsRewardsReply>(all).rewards.Count, 2, 9);
        Assert.Empty(client.Ask<ClaimAllEventGoalsRewardsReply>(all).rewards);
    }

    /// <summary>A hundred fish on each day, for the goals first, and what comes up in the boat besides.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void An_hour_a_day_leads_near_the_top_but_seldom_to_it(int level)
    {
        var places = new List<int>();
        for (int seed = 0; seed < 12; seed++)
        {
            using var alone = new PlayedWorld(new(PlayedWorld.Monday.AddDays(5 + 7 * seed)), seed);
            var player = alone.Anna;
            player.Profile.CaughtFish = 100;
            player.Part<Developers.Maker>().Become(level);
            player.Commit();
            player.Beat();
            var derby = player.Part<Derby>();
            for (int day = 0; day < 2; day++, alone.Clock.Advance(8 * 3600))
            {
                alone.Clock.Advance(8 * 3600);
                for (int i = 0; i < 100; i++)
                    derby.Hear(Wanted(derby, i));
                for (int i = 0; i < Math.Min(10, Stage.BetterLuresAnHour(level)); i++)
                    derby.Hear(new(DeedKind.LureUpgraded));
                for (int i = 0; i < 3; i++)
                    derby.Hear(new(DeedKind.DuelEnded) { Won = i < 2 });
            }
            var state = derby.Runs.Values.Single();
            places.Add(derby.Ranking(state.Run.Id).myPlace);
            Assert.All(
                state.Goals.Where(goal => goal.Limit > 0).GroupBy(goal => goal.Group ?? goal.Id),
                joined => Assert.Contains(joined, goal => goal.Done == goal.Limit)
            );
        }
        places.Sort();
        Assert.True(places[1] >= 3 && places[10] <= 20, string.Join(' ', places));
    }

    /// <summary>A fish that a goal asks for, as long as there is one.</summary>
    static Deed Wanted(Derby derby, int i)
    {
        var wanted = derby
            .Runs.Values.SelectMany(state => state.Goals)
            .Where(goal => goal.Done < goal.Limit && goal.Conditions.Keys.Any(key => key is "FISH_ID" or "FISHERY"))
            .Select(goal => goal.Conditions)
            .ToList();
        var next = wanted.Count > 0 ? wanted[i % wanted.Count] : [];
        return new(DeedKind.FishCaught, next.GetValueOrDefault("FISH_ID", ""))
        {
            Water = next.GetValueOrDefault("FISHERY"),
        };
    }

    int Won(BareClient client) =>
        client
            .Heard.OfType<ShortEventRewardsMessage>()
            .Sum(message => message.rewards.Sum(each => each.guaranteedReward.Count));

    static SingleEventInfo State(BareClient client)
    {
        client.Send(new GetEventsRequest());
        return client.Heard.OfType<GetEventReply>().Last().info!.infos.Single(info => info.id!.StartsWith("derby"));
    }

    static EventDynamicModel Design(BareClient client, SingleEventInfo state)
    {
        var request = new EventDynamicModelRequest();
        request.eventIds.Add(state.id!);
        client.Send(request);
        return client.Heard.OfType<EventDynamicModelReply>().Last().eventModels.Single();
    }
}
