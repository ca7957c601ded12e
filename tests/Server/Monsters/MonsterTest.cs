using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Status = Tarnhook.Protocol.MonsterFinishFishingReply.Status;

namespace Tarnhook.Server.Tests.Monsters;

/// <summary>A hunt for monsters as clients see it, from the ticket to the last place.</summary>
public sealed class MonsterTest : IDisposable
{
    const string Tickets = "TICKET",
        Water = "jungle";
    const int Day = 24 * 3600;

    readonly PlayedServer played = new(typeof(MonsterTest).Assembly);
    readonly BareClient client;

    /// <summary>On a Wednesday.</summary>
    public MonsterTest()
    {
        played.Clock.Advance(4 * Day);
        client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", 30));
        // What opens with a level is on at once, until the next day.
        played.Clock.Advance(7 * Day);
        client.Send(new GetEventsRequest());
        client.Command("Wallet.Add", ("resource", Tickets), ("amount", 100 - Own));
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    int Own =>
        (int)(
            client
                .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
                .SelectMany(info => info?.resources ?? [])
                .LastOrDefault(each => each.type!.id == Tickets)
                ?.value
            ?? 0
        );

    MonsterSpotStateReply State => client.Ask<MonsterSpotStateReply>(new MonsterSpotStateRequest { id = Water });

    MonsterStartFishingReply Start(int tickets = 1) =>
        client.Ask<MonsterStartFishingReply>(
            new MonsterStartFishingRequest
            {
                fisheryId = Water,
                voucherId = Tickets,
                voucherAmount = tickets,
            }
        );

    MonsterFinishFishingReply Finish(double damage = 2000, int after = 60, int above = 50, bool lineBreak = false)
    {
        played.Clock.Advance(after);
        return client.Ask<MonsterFinishFishingReply>(
            new MonsterFinishFishingRequest
            {
                fisheryId = Water,
                dmgDealt = damage,
                lineBreak = lineBreak,
                timeInPerfectMs = 1000 * above,
                timeInNormalMs = 1000 * (100 - above),
            }
        );
    }

    /// <returns>The monster that has got away.</returns>
    string Lose()
    {
        var monster = Start().monsterId!;
        Finish(after: 1, lineBreak: true);
        return monster;
    }

    [Fact]
    public void A_catch_counts_as_often_as_tickets_were_bet_and_its_first_one_brings_a_trophy()
    {
        var monster = Start(tickets: 3).monsterId;
        Assert.Equal(97, Own);
        var caught = Finish().caughtMonster!;
        Assert.Equal((monster, true, 2), (caught.monsterId, caught.isFirstCatch, caught.stars));
        Assert.Equal($"trophy-{monster}", caught.newMonsterTrophyId);
        var state = State;
        Assert.Equal(6, state.starMeterStatus!.currentProgress);
        Assert.Equal(3, state.voucherCashbackStatus!.currentProgress);
        Assert.Equal(caught.points, state.monsters.Find(each => each.monsterId == monster)!.maxPoints);
        var looks = client.Ask<GetVanityItemsReply>(
            new GetVanityItemsRequest { type = VanityItemType.BOAT_MONSTER_TROPHY }
        );
        Assert.Contains(looks.items, item => item.id == caught.newMonsterTrophyId);

        Finish();
        Assert.NotNull(client.Refusal);
    }

    [Theory]
    [InlineData(2000, 60, false, Status.SUCCESS)]
    [InlineData(2000, 60, true, Status.FISH_ESCAPED)]
    [InlineData(2000, 3, false, Status.FISH_ESCAPED)]
    [InlineData(500, 60, false, Status.FISH_ESCAPED)]
    public void Only_who_can_have_beaten_it_has_caught_it(double damage, int after, bool lineBreak, Status end)
    {
        Start();
        Assert.Equal(end, Finish(damage, after, lineBreak: lineBreak).status);
    }

    [Fact]
    public void What_has_got_away_can_be_followed_once_for_a_ticket()
    {
        var monster = Start(tickets: 2).monsterId;
        var lost = Finish(lineBreak: true);
        Assert.Equal((Tickets, 1), (lost.retryPrice!.resource!.id, lost.retryPrice.price));
        var retry = new MonsterRetryFishingRequest { fisheryId = Water };
        Assert.Equal(monster, client.Ask<MonsterStartFishingReply>(retry).monsterId);
        Assert.Equal(97, Own);
        client.Send(retry);
        Assert.NotNull(client.Refusal);
        Assert.Equal(4, 2 * Finish().caughtMonster!.stars);
        Assert.Equal(4, State.starMeterStatus!.currentProgress);
        Assert.Equal(3, State.voucherCashbackStatus!.currentProgress);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_one_on_the_hook_when_the_hunt_ends_has_his_tickets_again(bool followsIt)
    {
        Start(tickets: 3);
        if (followsIt)
        {
            Finish(lineBreak: true);
            client.Ask<MonsterStartFishingReply>(new MonsterRetryFishingRequest { fisheryId = Water });
        }
        Assert.Equal((Status.SPOT_HAS_ENDED, 100), (Finish(after: 2 * Day).status, Own));
    }

    /// <summary>Whoever does not like the monster gains nothing by closing the game, and who loses his connection nothing is taken from.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void A_fight_that_is_cut_short_has_cost_nothing_and_its_monster_comes_again(bool isHunt, bool closesGame)
    {
        HashSet<string> met = [];
        for (int i = 0; i < 12; i++)
        {
            met.Add(
                isHunt
                    ? Start(tickets: 2).monsterId!
                    : client
                        .Ask<MonsterStandaloneMinigameStartReply>(
                            new MonsterStandaloneMinigameStartRequest { minigameId = "seek-jungle", voucherAmount = 2 }
                        )
                        .monsterId!
            );
            if (closesGame)
                client.LogIn("anna");
        }
        Assert.Single(met);
        int underWay = closesGame ? 0 : 2;
        Assert.Equal(100 - underWay, Own);
        Assert.Equal(isHunt ? underWay : 0, State.voucherCashbackStatus!.currentProgress);
    }

    [Fact]
    public void The_epic_one_comes_on_the_second_day_and_the_legend_after_the_other_three()
    {
        Assert.Equal(["knotback", "vine-mother"], Met(60).Order());
        Assert.InRange(State.monsters.Find(each => each.monsterId == "the-log")!.secondsToActivation, 1, Day);
        played.Clock.Advance(Day);
        client.Send(new GetEventsRequest());
        Assert.Equal(["knotback", "the-log", "vine-mother"], Met(60).Order());
        foreach (var monster in (string[])["knotback", "vine-mother", "the-log"])
            client.Command("MonsterBook.Catch", ("monster", monster));
        // There were enough hunts for it to come at once.
        Assert.Equal("grandmother-gill", Start().monsterId);

        IEnumerable<string> Met(int hunts)
        {
            client.Command("Wallet.Add", ("resource", Tickets), ("amount", hunts));
            return Enumerable.Range(0, hunts).Select(_ => Lose()).Distinct().ToList();
        }
    }

    [Fact]
    public void Stars_sets_and_tickets_pay_once_for_each_step()
    {
        client.Command("MonsterBook.Catch", ("monster", "knotback"));
        var set = new MonsterContractClaimRewardRequest { contractId = "set.jungle" };
        var stars = new MonsterStarMeterClaimThresholdRewardRequest { fisheryId = Water, thresholdId = "3" };
        var tickets = new MonsterVoucherCashbackClaimThresholdRewardRequest
        {
            fisheryId = Water,
            thresholdId = "tickets",
        };
        foreach (var request in (ProtoMessage[])[set, stars, tickets])
            AssertRefused(request);

        client.Command("MonsterBook.Catch", ("monster", "vine-mother"));
        for (int i = 0; i < 4; i++)
            Lose();
        foreach (var request in (ProtoMessage[])[set, stars, tickets])
        {
            client.Send(request);
            Assert.Null(client.Refusal);
            AssertRefused(request);
        }
        Assert.Equal(["3"], State.starMeterStatus!.claimedThresholdIds);
        Assert.True(
            client
                .Ask<MonsterContractStatusReply>(new MonsterContractStatusRequest())
                .contracts.Find(each => each.id == "set.jungle")!
                .isClaimed
        );

        void AssertRefused(ProtoMessage request)
        {
            client.Send(request);
            Assert.NotNull(client.Refusal);
        }
    }

    /// <summary>A design may have several steps, and need not have stars.</summary>
    [Theory]
    [InlineData(true, "a b b b", "a", 3)]
    [InlineData(false, "a b", "a b", 0)]
    public void What_was_bet_comes_back_step_by_step(bool loops, string came, string once, int again)
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        design.monsterStarMeterTable.Clear();
        var haunt = design.monsterSpotTable.Find(each => each.id == Water)!;
        haunt.loopLastCashbackThreshold = loops;
        haunt.voucherCashbackThresholds.Clear();
        foreach (var (id, tickets) in new[] { ("a", 1), ("b", 2) })
            haunt.voucherCashbackThresholds.Add(
                new()
                {
                    id = id,
                    requiredPoints = tickets,
                    rewardId = "monsters.cashback",
                }
            );
        using var server = new PlayedServer(typeof(MonsterTest).Assembly, new(design));
        using var hunter = server.Enter(level: 30);
        hunter.Command("MonsterBook.CountTickets", ("water", Water), ("tickets", 7));
        List<string> taken = [];
        for (int i = 0; i < 5; i++)
            foreach (var id in (string[])["b", "a"])
            {
                hunter.Send(
                    new MonsterVoucherCashbackClaimThresholdRewardRequest { fisheryId = Water, thresholdId = id }
                );
                if (hunter.Refusal is null)
                    taken.Add(id);
            }
        Assert.Equal(came, string.Join(' ', taken));
        var state = hunter.Ask<MonsterSpotStateReply>(new MonsterSpotStateRequest { id = Water });
        Assert.Equal(once, string.Join(' ', state.voucherCashbackStatus!.claimedThresholdIds));
        Assert.Equal(again, state.voucherCashbackStatus.claimedLoopingThresholdCount);
        Assert.Null(state.starMeterStatus);
    }

    [Fact]
    public void On_any_day_three_tickets_bring_the_monster_that_is_looked_for()
    {
        client.Command("MonsterHunts.End");
        var own = Own;
        var search = new MonsterStandaloneMinigameStartRequest { minigameId = "seek-jungle", voucherAmount = 3 };
        Assert.Equal("the-log", client.Ask<MonsterStandaloneMinigameStartReply>(search).monsterId);
        Assert.Equal(own - 3, Own);
        Assert.Equal(MonsterStandaloneMinigameFinishReply.Status.FISH_ESCAPED, End(lineBreak: true));
        Assert.DoesNotContain(State.monsters, monster => monster.maxPoints > 0);

        client.Send(search);
        // Nobody is so quick.
        Assert.Equal(MonsterStandaloneMinigameFinishReply.Status.FISH_ESCAPED, End(after: 1));
        client.Send(search);
        Assert.Equal(MonsterStandaloneMinigameFinishReply.Status.SUCCESS, End());
        Assert.Equal(
            ["the-log"],
            State.monsters.FindAll(monster => monster.maxPoints > 0).ConvertAll(each => each.monsterId)
        );
        client.Send(new MonsterStandaloneMinigameFinishRequest { minigameId = "seek-jungle" });
        Assert.NotNull(client.Refusal);

        search.voucherAmount = 1;
        var met = Enumerable
            .Range(0, 40)
            .Select(_ =>
            {
                var monster = client.Ask<MonsterStandaloneMinigameStartReply>(search).monsterId;
                End(lineBreak: true);
                return monster;
            });
        Assert.InRange(met.Count(monster => monster == "the-log"), 8, 24);

        MonsterStandaloneMinigameFinishReply.Status End(int after = 60, bool lineBreak = false)
        {
            played.Clock.Advance(after);
            return client
                .Ask<MonsterStandaloneMinigameFinishReply>(
                    new MonsterStandaloneMinigameFinishRequest { minigameId = "seek-jungle", lineBreak = lineBreak }
                )
                .status;
        }
    }

    [Fact]
    public void At_its_end_a_hunt_tells_the_places_and_the_next_one_begins_anew()
    {
        Start();
        Finish();
        var ranking = client.Ask<MonsterRankingReply>(new MonsterRankingRequest { fisheryId = Water });
        Assert.InRange(ranking.myPlace, 1, ranking.ranking.Count);
        Assert.True(ranking.timeToEnd > 0);
        played.Clock.Advance(2 * Day);
        client.Send(new GetEventsRequest());
        var end = Assert.Single(client.Last<MonsterSpotsEndNotification>().spots);
        Assert.Equal((Water, ranking.myScore), (end.fisheryId, end.myScore));
        Assert.Contains(end.ranking, each => each.place == end.myPlace && each.points == end.myScore);
        Assert.Equal(end.myPlace > 10, end.reward == null);
        Start();
        Assert.NotNull(client.Refusal);
        // One may still look.
        Assert.Equal(2, State.starMeterStatus!.currentProgress);

        played.Clock.Advance(5 * Day);
        client.Send(new GetEventsRequest());
        Assert.Equal(0, State.starMeterStatus!.currentProgress);
        Assert.True(client.Last<MonstersNotification>().spots.Exists(spot => spot is { id: Water, secondsEnd: > 0 }));
    }

    /// <summary>On the second day the last boss is forgotten, and the next one is not announced yet.</summary>
    [Fact]
    public void Tickets_are_for_sale_on_each_day_of_a_hunt()
    {
        for (int day = 0; day < 2; day++)
        {
            client.Heard.Clear();
            client.LogIn("anna");
            Assert.NotEmpty(client.Last<BossHuntTicketOffersStatusNotification>().offers);
            played.Clock.Advance(Day);
        }
    }

    [Fact]
    public void A_hunt_ends_also_where_a_new_design_has_no_monsters_any_more()
    {
        Start();
        Finish();
        client.Dispose();
        var bytes = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var without = ProtoMessage.Parse<GameModelProto>(bytes);
        var gone = without.monsterTable.FindAll(monster => monster.fisheryId == Water).ConvertAll(each => each.id);
        without.monsterTable.RemoveAll(monster => gone.Contains(monster.id));
        without.monsterContractTable.RemoveAll(set => set.entries.Exists(each => gone.Contains(each.monsterId)));
        without.monsterSpotTable.RemoveAll(spot => spot.id == Water);
        played.Restart(new GameContent(without));
        played.Clock.Advance(7 * Day);
        using var again = played.Connect();
        again.LogIn("anna");
        again.Send(new GetEventsRequest());
        Assert.True(again.Last<MonstersNotification>().spots.Exists(spot => spot is { secondsEnd: > 0 }));
    }

    [Fact]
    public void A_water_that_opens_during_a_hunt_has_its_monsters_at_once()
    {
        using var late = played.Connect();
        late.LogIn("ben");
        late.Command("Maker.Become", ("level", 23));
        late.Command("MonsterHunts.Call");
        late.Heard.Clear();
        late.Command("Profile.Rise");
        late.Send(new GetEventsRequest());
        Assert.Contains(late.Last<MonstersNotification>().spots, spot => spot is { id: "ocean", secondsEnd: > 0 });
    }

    /// <summary>Also on the last day of one that is on.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void Makers_have_a_hunt_of_two_days_on_any_day(int later)
    {
        played.Clock.Advance(later * Day);
        client.Command("MonsterHunts.Call");
        Assert.All(
            client.Last<MonstersNotification>().spots,
            spot => Assert.InRange(spot.secondsEnd, 2 * Day - 60, 2 * Day)
        );
    }
}
