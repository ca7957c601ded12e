using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Tests.Gear;
using Tarnhook.Server.Tests.Shop;

namespace Tarnhook.Server.Tests;

/// <summary>Survival and battle royales: each way out ends in a result, and what it pays comes once.</summary>
public sealed class MatchTest : IDisposable
{
    readonly PlayedServer played = new(typeof(MatchTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <param name="day">Then he has just become an angler of level 20.</param>
    BareClient Come(DayOfWeek? day = null)
    {
        if (day != null)
        {
            using var before = Come();
            before.Command("Maker.Become", ("level", "20"));
            do played.Clock.Advance(24 * 3600);
            while (played.Clock.GetLocalNow().DayOfWeek != day);
        }
        var client = played.Connect();
        client.LogIn("anna");
        return client;
    }

    void StartSkirmish(BareClient client)
    {
        Assert.Equal(
            SkirmishJoinMatchingReply.Result.OK,
            client.Ask<SkirmishJoinMatchingReply>(new SkirmishJoinMatchingRequest()).result
        );
        played.Clock.Advance(5);
        var found = client.Ask<SkirmishMatchingStatusReply>(new SkirmishMatchingStatusRequest());
        Assert.Equal(SkirmishMatchingStatusReply.Result.MATCHED, found.result);
        Assert.Equal(2, found.game!.fishIds.Count);
        // It brings any fish of the match, whatever lures he has.
        client.Send(
            new EquipLureRequest { lureId = PlayedServer.Content.Fisheries[found.game.fisheryId!].defaultLure }
        );
    }

    [Fact]
    public void What_the_design_promises_is_among_the_fish_of_a_match()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var encounter = design.skirmishEncounterTable[0];
        var rules = encounter.skirmish!;
        (rules.fisheryId, rules.fishCount) = (null, 3);
        rules.guaranteedFishList.Add("perch");
        rules.guaranteedRarityList.Add("RARE");
        rules.fishList.Add("bream");
        using var server = new PlayedServer(typeof(MatchTest).Assembly, new(design));
        using var client = server.Enter(3);
        client.Send(new SkirmishJoinMatchingRequest { skirmishEncounterId = encounter.id });
        server.Clock.Advance(5);
        var found = client.Ask<SkirmishMatchingStatusReply>(new SkirmishMatchingStatusRequest()).game!.fishIds;
        Assert.Equal(["perch", found[1], "bream"], found);
        Assert.Equal("RARE", PlayedServer.Content.Fish[found[1]].rank);
    }

    /// <summary>A task sends him there, whether or not he has ever fought a duel.</summary>
    [Fact]
    public void The_clock_of_somebodys_first_encounter_waits_for_his_first_cast()
    {
        using var client = played.Enter(30);
        Assert.True(Meet() > 120);
        client.Ask<StartFishingReply>(new StartFishingRequest());
        Assert.InRange(client.Heard.OfType<SkirmishStatusReply>().Last().game!.timeToEnd, 119, 120);
        played.Clock.Advance(300);
        client.Send(new SkirmishLeaveMatchingRequest());
        Assert.InRange(Meet(), 1, 110);

        int Meet()
        {
            client.Send(new SkirmishJoinMatchingRequest { skirmishEncounterId = "ferryman" });
            played.Clock.Advance(5);
            client.Send(new SkirmishMatchingStatusRequest());
            played.Clock.Advance(25);
            return client.Ask<SkirmishStatusReply>(new SkirmishStatusRequest()).game!.timeToEnd;
        }
    }

    static SurvivalInfo Survival(BareClient client) => client.Ask<SurvivalInfoReply>(new SurvivalInfoRequest()).info!;

    [Fact]
    public void A_skirmish_goes_on_after_a_restart_and_costs_one_heart()
    {
        using (var client = Come(DayOfWeek.Tuesday))
            StartSkirmish(client);
        played.Restart();
        played.Clock.Advance(20);
        using (var client = Come())
        {
            var so = client.Heard.OfType<AfterLoginSkirmish>().Single();
            Assert.Equal(AfterLoginSkirmish.Status.GAME, so.status);
            Assert.InRange(so.game!.timeToEnd, 40, 55);
            Assert.Equal(SkirmishFinishReply.Result.NOT_FINISHED, Finish(client).result);
            // In so short a time he may catch nothing either.
            client.Command("SkirmishBook.Present", ("points", "500"));
        }
        played.Restart();
        played.Clock.Advance(300);
        // He sees how it ended until he has closed it.
        for (int time = 0; time < 2; time++)
            using (var client = Come())
            {
                Assert.Equal(
                    AfterLoginSkirmish.Status.FINISHED,
                    client.Heard.OfType<AfterLoginSkirmish>().Single().status
                );
                // Now and then the other one lands nothing either, and that costs none.
                var result = Finish(client).skirmishResult!;
                bool isLost = result.game!.opponentFishScores.Sum() > 0;
                Assert.Equal(
                    isLost ? (SkirmishResult.Result.LOSS, 2) : (SkirmishResult.Result.DRAW, 3),
                    (result.result, Survival(client).livesLeft)
                );
            }
        using var last = Come();
        last.Send(new SkirmishLeaveMatchingRequest());
        Assert.Equal(SkirmishFinishReply.Result.NOT_IN_SKIRMISH, Finish(last).result);

        static SkirmishFinishReply Finish(BareClient client) =>
            client.Ask<SkirmishFinishReply>(new SkirmishFinishRequest());
    }

    /// <summary>He has left before the end, and comes back when the next run is on.</summary>
    [Fact]
    public void A_match_of_a_past_run_is_neither_shown_nor_counted()
    {
        using (var client = Come(DayOfWeek.Tuesday))
            StartSkirmish(client);
        played.Restart();
        played.Clock.Advance(7 * 24 * 3600);
        using var later = Come();
        Assert.Empty(later.Heard.OfType<AfterLoginSkirmish>());
        Assert.Equal(3, Survival(later).livesLeft);
        StartSkirmish(later);
    }

    /// <summary>To so many seconds before the end of the day.</summary>
    void WaitUntilLate(int seconds) =>
        played.Clock.Advance((TimeSpan.FromHours(28) - played.Clock.GetLocalNow().TimeOfDay).TotalSeconds - seconds);

    [Fact]
    public void A_match_that_is_won_just_after_the_end_of_its_run_still_counts()
    {
        using var client = Come(DayOfWeek.Tuesday);
        client.Command("SurvivalBook.Win");
        client.Command("SurvivalBook.Win");
        WaitUntilLate(30);
        StartSkirmish(client);
        client.Command("SkirmishBook.Score", ("points", "9999999"));
        client.Heard.Clear();
        played.Clock.Advance(120);
        client.Send(new RefreshRequest());
        var so = client.Heard.OfType<SurvivalInfo>().Single();
        Assert.Equal(3, so.wins);
        Assert.Single(so.rewardsToClaim);
        Assert.Null(client.Ask<SurvivalInfoReply>(new SurvivalInfoRequest()).info);
    }

    [Fact]
    public void Who_comes_back_to_a_match_whose_run_has_just_ended_goes_on_with_it()
    {
        using (var client = Come(DayOfWeek.Tuesday))
        {
            WaitUntilLate(30);
            StartSkirmish(client);
        }
        played.Restart();
        played.Clock.Advance(40);
        using var later = Come();
        var so = later.Heard.OfType<AfterLoginSkirmish>().Single();
        Assert.Equal((AfterLoginSkirmish.Status.GAME, 3), (so.status, so.survivalInfo!.livesLeft));
    }

    [Fact]
    public void Survival_pays_each_step_once_and_sells_hearts_to_who_has_none()
    {
        using var client = Come(DayOfWeek.Tuesday);
        for (int win = 0; win < 3; win++)
            client.Command("SurvivalBook.Win");
        Assert.Single(client.Heard.OfType<SurvivalInfo>().SelectMany(info => info.rewardsToClaim));
        Assert.Empty(Survival(client).rewardsToClaim);
        Assert.Empty(Buy(1));
        for (int heart = 0; heart < 3; heart++)
            client.Command("SurvivalBook.Lose");
        Assert.Equal(
            SkirmishJoinMatchingReply.Result.WRONG_SKIRMISH,
            client.Ask<SkirmishJoinMatchingReply>(new SkirmishJoinMatchingRequest()).result
        );
        Assert.Empty(Buy(-1));
        Assert.Equal(2, Buy(2).Single().livesLeft);
        client.Command("SurvivalBook.Lose");
        client.Command("SurvivalBook.Lose");
        Assert.Empty(Buy(2));
        var anew = client.Ask<SurvivalResetProgressReply>(new SurvivalResetProgressRequest()).info!;
        Assert.Equal((3, 0, 0), (anew.livesLeft, anew.wins, anew.progressResetsLeft));
        Assert.Single(anew.reachedThresholds);
        client.Heard.Clear();
        for (int win = 0; win < 3; win++)
            client.Command("SurvivalBook.Win");
        Assert.Empty(client.Heard.OfType<SurvivalInfo>().SelectMany(info => info.rewardsToClaim));

        IEnumerable<SurvivalInfo> Buy(int amount) =>
            client
                .Send(new SurvivalBuyLifeRequest { lifePriceId = "pearls", amount = amount })
                .OfType<SurvivalBuyLifeReply>()
                .Select(reply => reply.info)
                .OfType<SurvivalInfo>();
    }

    [Fact]
    public void A_step_can_make_hearts_dearer_and_a_design_need_not_limit_them()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var run = design.Root.survivalSkirmishTable[0];
        run.lifePurchasesLimit = -1;
        var usual = run.lifePrices[0];
        run.thresholds[0]
            .lifePrices.Add(
                new()
                {
                    id = "dearer",
                    resource = usual.resource,
                    price = 3 * usual.price,
                }
            );
        played.Restart(design);
        using var client = Come(DayOfWeek.Tuesday);
        client.Command("SurvivalBook.Live", ("hearts", "0"));
        Assert.Equal((usual.id, ""), (Survival(client).lifePriceId, Survival(client).currentThresholdId));
        for (int win = 0; win < 3; win++)
            client.Command("SurvivalBook.Win");
        for (int time = 0; time < 3; time++)
        {
            var so = Survival(client);
            Assert.Equal(
                ("dearer", run.thresholds[0].id, -1),
                (so.lifePriceId, so.currentThresholdId, so.lifePurchasesLeft)
            );
            var request = new SurvivalBuyLifeRequest { lifePriceId = so.lifePriceId, amount = 2 };
            Assert.Equal(2, client.Ask<SurvivalBuyLifeReply>(request).info!.livesLeft);
            client.Command("SurvivalBook.Live", ("hearts", "0"));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Hearts_are_paid_back_at_the_end_of_a_run_to_who_had_no_time_for_a_match(bool hasFought)
    {
        using var client = Come(DayOfWeek.Tuesday);
        client.Command("SurvivalBook.Live", ("hearts", "0"));
        int before = client.Own("HARD_CURRENCY");
        client.Ask<SurvivalBuyLifeReply>(new SurvivalBuyLifeRequest { lifePriceId = "pearls", amount = 2 });
        Assert.Equal(before - 10, client.Own("HARD_CURRENCY"));
        if (hasFought)
            client.Command("SurvivalBook.Lose");
        played.Clock.Advance(2 * 24 * 3600);
        client.Send(new RefreshRequest());
        Assert.Equal(hasFought ? before - 10 : before, client.Own("HARD_CURRENCY"));
    }

    [Fact]
    public void A_run_sells_its_kit_once_and_only_while_it_is_on()
    {
        using var client = Come(DayOfWeek.Tuesday);
        Assert.NotNull(client.BuyOffer("survival.kit", 1)?.reward);
        Assert.Null(client.BuyOffer("survival.kit", 1)?.reward);
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new RefreshRequest());
        Assert.Null(client.BuyOffer("survival.kit", 1)?.reward);
    }

    void StartRoyale(BareClient client)
    {
        client.Ask<BattleRoyaleJoinRoomReply>(new BattleRoyaleJoinRoomRequest());
        var lobby = client.Ask<BattleRoyaleRoomStateReply>(new BattleRoyaleRoomStateRequest());
        Assert.Equal((BattleRoyaleRoomStateReply.State.LOBBY, 1), (lobby.state, lobby.playersNumber));
        played.Clock.Advance(7);
        var room = client.Ask<BattleRoyaleRoomStateReply>(new BattleRoyaleRoomStateRequest());
        Assert.Equal(BattleRoyaleRoomStateReply.State.GAME, room.state);
        Assert.Equal(8, room.gameInfo!.players.Count);
        Assert.Distinct(room.playersCards.Select(card => card.vanityItemsPublicInfo!.avatarId));
    }

    [Fact]
    public void Makers_choose_which_royale_it_is_its_fish_and_how_long_its_room_fills()
    {
        using var client = Come(DayOfWeek.Monday);
        var design = PlayedServer.Content.Root.battleRoyaleTable[^1];
        client.Command("RoyaleDays.Choose", ("id", design.id!));
        Assert.Equal(design.id, client.Heard.OfType<CurrentBattleRoyale>().Last().id);
        var fish = PlayedServer.Content.FishIn(PlayedServer.Content.Fisheries["lake"]).Last().id!;
        client.Command("RoyaleBook.Arrange", ("fish", fish), ("seconds", 30));
        client.Ask<BattleRoyaleJoinRoomReply>(new BattleRoyaleJoinRoomRequest());
        played.Clock.Advance(29);
        var room = client.Ask<BattleRoyaleRoomStateReply>(new BattleRoyaleRoomStateRequest());
        Assert.Equal((BattleRoyaleRoomStateReply.State.LOBBY, 30), (room.state, room.avgMatchmakingTime));
        played.Clock.Advance(1);
        room = client.Ask<BattleRoyaleRoomStateReply>(new BattleRoyaleRoomStateRequest());
        Assert.Equal(fish, room.gameInfo!.fishId);
    }

    [Fact]
    public void A_royale_drops_the_last_ones_of_each_round_until_one_is_left()
    {
        using var client = Come(DayOfWeek.Monday);
        StartRoyale(client);
        int alive = 8;
        for (int round = 1; round <= 4; round++)
        {
            client.Command("RoyaleBook.Score", ("points", "9999999"));
            var so = client.Heard.OfType<BattleRoyaleGameInfo>().Last();
            Assert.Equal(round, so.round);
            Assert.True(round == 1 || so.players.Count(player => player.alive) < alive);
            alive = so.players.Count(player => player.alive);
            played.Clock.Advance(85);
            client.Send(new BattleRoyaleGameInfoRequest());
            if (client.Heard.OfType<BattleRoyaleGameEndedMessage>().Any())
                break;
        }
        var end = client.Ask<BattleRoyaleRewardReply>(new BattleRoyaleRewardRequest());
        Assert.Equal(1, end.place);
        Assert.NotEmpty(end.reward!.boosters);
        Assert.Equal(8, end.playersResults.Count);
        Assert.Single(end.playersResults, result => result.place == 1);
    }

    [Fact]
    public void What_a_royale_pays_once_a_day_does_not_come_again_when_the_next_one_ends_after_the_day()
    {
        using var client = Come(DayOfWeek.Monday);
        int first = Win();
        WaitUntilLate(30);
        Assert.True(Win() < first);

        int Win()
        {
            StartRoyale(client);
            client.Heard.Clear();
            while (!client.Heard.OfType<BattleRoyaleGameEndedMessage>().Any())
            {
                client.Command("RoyaleBook.Score", ("points", "9999999"));
                played.Clock.Advance(85);
                client.Send(new BattleRoyaleGameInfoRequest());
            }
            var end = client.Ask<BattleRoyaleRewardReply>(new BattleRoyaleRewardRequest());
            Assert.Equal(1, end.place);
            return end.reward!.ToBytes().Length;
        }
    }

    [Fact]
    public void Who_leaves_a_royale_has_his_place_at_once_and_the_reward_once()
    {
        using (var client = Come(DayOfWeek.Monday))
            StartRoyale(client);
        played.Restart();
        long reward;
        using (var client = Come())
        {
            var end = client.Heard.OfType<BattleRoyaleRewardReply>().Single();
            Assert.InRange(end.place, 2, 8);
            reward = end.reward!.id;
            foreach (var part in end.reward.boosters.Prepend(end.reward.mainPart!))
                client.Send(new ClaimRewardPartRequest { rewardId = reward, partId = part.id });
        }
        using var later = Come();
        Assert.Empty(later.Heard.OfType<BattleRoyaleRewardReply>());
        Assert.DoesNotContain(
            later.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(all => all.rewards),
            each => each.id == reward
        );
        // The next one can begin.
        StartRoyale(later);
    }

    [Fact]
    public void A_fish_that_got_away_in_a_match_cannot_be_bought_back()
    {
        using var client = Come(DayOfWeek.Tuesday);
        StartSkirmish(client);
        played.Clock.Advance(10);
        client.Ask<StartFishingReply>(new StartFishingRequest());
        client.Send(
            new FinishFishingRequest { result = FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW }
        );
        var price = PlayedServer.Content.Settings.restartFishingPrice!.prices[0].id;
        Assert.DoesNotContain(
            client.Send(new RestartFishingRequest { priceId = price }).OfType<StartFishingReply>(),
            reply => reply.mainFish != null
        );
    }

    /// <summary>It brings rare fish, and here everybody knows which ones come.</summary>
    [Fact]
    public void A_match_uses_up_no_ground_bait()
    {
        using var client = Come(DayOfWeek.Tuesday);
        foreach (var buff in new[] { "chance.buff", "lure.buff" })
        {
            client.Command("Helpers.Give", ("buff", buff), ("amount", 1));
            client.Send(new EquipBuffRequest { buffId = buff });
        }
        var (bait, scent) = (client.Buffs("chance.buff"), client.Buffs("lure.buff"));
        StartSkirmish(client);
        played.Clock.Advance(10);
        client.Ask<StartFishingReply>(new StartFishingRequest());
        Assert.Equal((bait, scent - 1), (client.Buffs("chance.buff"), client.Buffs("lure.buff")));
    }
}
