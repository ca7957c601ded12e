using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Tests.Shop;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

public sealed class DuelTest(ITestOutputHelper output) : IDisposable
{
    // Here developers may make somebody old.
    readonly PlayedServer played = new(typeof(DuelTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>Against people of the player's stage, at five of them.</summary>
    [Theory]
    [Trait("Speed", "Slow")]
    [InlineData(1, 52, 75)]
    [InlineData(0.5, 15, 45)]
    public void Steady_hands_win_rather_more_than_half_and_careless_ones_lose(double lands, int least, int most)
    {
        int each = int.TryParse(Environment.GetEnvironmentVariable("TARNHOOK_DUELS"), out int wanted) ? wanted : 40;
        using var client = played.Connect();
        var angler = new Angler(client, played.Clock, PlayedServer.Content, seed: 4);
        int won = 0,
            all = 0,
            trophies = 0;
        foreach (double hours in (double[])[0.15, 0.35, 0.5, 1, 2])
        {
            angler.PlayUntil(angler.Seconds + hours * 3600);
            var (wins, draws, seconds) = (0, 0, 0.0);
            int before = trophies;
            for (int i = 0; i < each; i++)
            {
                double start = angler.Seconds;
                var end = angler.FightDuel(lands);
                seconds += angler.Seconds - start;
                wins += end.result == DuelResult.WIN ? 1 : 0;
                draws += end.result == DuelResult.DRAW ? 1 : 0;
                trophies = end.finishThropies;
            }
            output.WriteLine(
                $"level {angler.Level, 3}: {100.0 * wins / each, 5:0.0} % won, {draws} drawn, {seconds / each, 4:0} s, trophies {before} -> {trophies}"
            );
            (won, all) = (won + wins, all + each);
        }
        Assert.InRange(100.0 * won / all, least, most);
        Assert.DoesNotContain(played.Log, line => line.StartsWith("Duel"));
    }

    [Fact]
    public void The_first_two_duels_are_won_but_by_little()
    {
        const int Players = 30;
        List<double> shares = [];
        for (int seed = 1; seed <= Players; seed++)
        {
            using var client = played.Connect();
            var angler = new Angler(client, played.Clock, PlayedServer.Content, seed);
            while (angler.Level < 3)
                angler.PlayOnce();
            for (int duel = 0; duel < 2; duel++)
            {
                var end = angler.FightDuel(lands: 0.8);
                shares.Add(
                    (double)end.opponentFishScores.Sum(each => each.score)
                        / Math.Max(1, end.playerFishScores.Sum(each => each.score))
                );
            }
        }
        output.WriteLine(string.Join(" ", shares.Order().Select(share => $"{share:0.00}")));
        Assert.InRange(shares.Count(share => share < 1), 0.8 * shares.Count, shares.Count);
        Assert.InRange(shares.Order().ElementAt(shares.Count / 2), 0.75, 1);
    }

    /// <summary>Ours ask for no water; others do.</summary>
    [Theory]
    [InlineData(160, false, "pond")]
    [InlineData(160, true, "brook")]
    [InlineData(400, false, "pond")]
    [InlineData(400, true, "reed")]
    public void Whoever_lacks_the_water_of_a_league_stays_below_it(int trophies, bool hasWater, string league)
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        design.leagueTable.Find(each => each.id == "brook")!.minimalFishery = "ocean";
        Assert.Equal(league, Duels.Leagues.Of(new(design), trophies, _ => hasWater).id);
    }

    /// <summary>Into a duel, up to its first second: the clock of the first one waits for a cast.</summary>
    BareClient Begin(string name = "anna", int level = 5, bool casts = true)
    {
        var client = played.Connect();
        client.LogIn(name);
        client.Command("Maker.Become", ("level", $"{level}"));
        // To the newest of his waters.
        var newest = PlayedServer
            .Content.Root.fisheryTable.Where(water => water.minimalLevel?.level <= level)
            .MaxBy(water => water.minimalLevel!.level);
        client.Send(new ChangeFisheryRequest { fisheryId = newest?.id });
        Begin(client);
        if (casts)
            LoseOne(client);
        return client;
    }

    DuelStartMessage Begin(BareClient client)
    {
        client.Heard.Clear();
        Assert.True(client.Ask<EnterToDuelReply>(new EnterToDuelRequest()).result);
        WaitFor<OpponentFoundMessage>(client);
        client.Send(new ConfirmDuelRequest());
        var fish = WaitFor<SelectDuelFishMessage>(client).fish[0].fishId;
        client.Send(new SelectDuelFishRequest { fishId = fish, fishSlotClicked = 1 });
        Assert.Equal(fish, WaitFor<ChosenDuelFishMessage>(client).fishId);
        return WaitFor<DuelStartMessage>(client);
    }

    static void LoseOne(BareClient client)
    {
        client.Ask<StartFishingReply>(new StartFishingRequest { minigameId = "orginal.button" });
        var lost = FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW;
        client.Ask<FinishFishingReply>(new FinishFishingRequest { result = lost });
    }

    T WaitFor<T>(BareClient client, int seconds = 200)
        where T : ProtoMessage
    {
        for (int second = 0; second < seconds; second++)
        {
            if (client.Heard.OfType<T>().LastOrDefault() is { } found)
                return found;
            played.Clock.Advance(1);
            client.Send(new DuelRefreshRequest());
        }
        throw new TimeoutException($"no {typeof(T).Name}");
    }

    [Fact]
    public void A_good_rod_brings_as_much_more_in_a_duel_as_it_says()
    {
        const float Told = .07f;
        using var client = Begin(level: 24);
        client.Command("Promised.Rod", ("level", 7));
        int perfect = 0;
        for (int cast = 0; cast < 100; cast++)
        {
            var bite = client.Ask<StartFishingReply>(new StartFishingRequest());
            Assert.InRange(bite.mainFish!.maxComboFraction, 1 + Told - .001f, 1 + Told + .001f);
            perfect += bite.criticalStrike ? 1 : 0;
        }
        Assert.InRange(perfect, 5, 27);
        played.Clock.Advance(60);
        client.Heard.Clear();
        var fish = client.Ask<FinishFishingReply>(FirstHourTest.Success(7)).successInfo!.mainFish!;
        Assert.Equal(fish.basePoints * (1 + Told) / 2, fish.bonusComboPoints, .6f);
        Assert.Equal(
            fish.basePoints + fish.bonusComboPoints,
            WaitFor<DuelStatusMessage>(client).playerFishScores.Max(each => each.score)
        );
    }

    [Fact]
    public async Task The_server_stays_for_a_duel_also_between_two_fish()
    {
        Task leaving;
        using (Begin())
        {
            leaving = Task.Run(() => played.Server.LetLand(), TestContext.Current.CancellationToken);
            await Task.Delay(500, TestContext.Current.CancellationToken);
            Assert.False(leaving.IsCompleted);
        }
        await leaving.WaitAsync(TimeSpan.FromSeconds(5), TestContext.Current.CancellationToken);
    }

    [Fact]
    public void Who_does_nothing_has_a_result_all_the_same()
    {
        using var client = Begin();
        var end = WaitFor<DuelFinishedMessage>(client);
        Assert.Equal(DuelResult.LOOSE, end.result);
        Assert.Equal(0, end.finishThropies);
        // Each thing that the rival did was told once, and his points never fell.
        var told = client.Heard.OfType<DuelStatusMessage>().ToList();
        Assert.Equal(
            end.opponentFishScores.Max(each => each.score),
            told.Max(status => status.caughtFish?.fishPoints ?? 0)
        );
        Assert.Equal(told.Select(Sum).Order(), told.Select(Sum));
        // And the next one can begin.
        Assert.True(client.Ask<EnterToDuelReply>(new EnterToDuelRequest()).result);

        static int Sum(DuelStatusMessage status) => status.opponentFishScores.Sum(each => each.score);
    }

    [Fact]
    public void Who_has_lost_again_and_again_meets_somebody_slow()
    {
        using var client = Begin(level: 24);
        // The first ones are slow in any case.
        WaitFor<DuelFinishedMessage>(client);
        CastsAfter(0);
        // One duel says little: he has luck, too.
        const int Duels = 15;
        int usual = Enumerable.Range(0, Duels).Sum(_ => CastsAfter(0)),
            slow = Enumerable.Range(0, Duels).Sum(_ => CastsAfter(5));
        Assert.InRange(slow, 1, usual * .9);

        int CastsAfter(uint lost)
        {
            client.Send(new SetLoseStreakRequest { loseStreak = lost });
            Begin(client);
            WaitFor<DuelFinishedMessage>(client);
            return client
                .Heard.OfType<DuelStatusMessage>()
                .Count(status => status.caughtFish != null || status.hasOpponentFailedFishing);
        }
    }

    [Fact]
    public void The_clock_of_the_first_duel_waits_for_its_first_cast_however_long()
    {
        Begin(casts: false).Dispose();
        for (int time = 0; time < 2; time++)
        {
            played.Clock.Advance(24 * 3600);
            played.Restart();
            using var client = played.Connect();
            client.LogIn("anna");
            var so = WaitFor<AfterLoginDuelStatusMessage>(client).inDuelInfo!;
            Assert.Equal((true, 120), (so.paused, so.lifeTime));
            if (time == 0)
                continue;
            LoseOne(client);
            played.Clock.Advance(20);
            client.Send(new DuelRefreshRequest());
            var status = client.Heard.OfType<DuelStatusMessage>().Last();
            Assert.Equal((false, 100), (status.paused, status.lifeTime));
        }
    }

    [Fact]
    public void Leagues_may_stand_in_any_order_in_the_design()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.leagueTable.Reverse();
        played.Restart(design);
        using var client = Begin();
        client.Command("DuelBook.Place", ("trophies", "700"));
        var end = WaitFor<DuelFinishedMessage>(client);
        Assert.Equal(("lake", "lake"), (end.previousLeague, end.finishLeague));
    }

    /// <summary>Ours pay nothing beside the pack.</summary>
    [Fact]
    public void A_victory_brings_what_its_league_promises_once_also_after_a_restart()
    {
        played.Restart(OtherDesign.Content);
        using (var client = Begin())
        {
            // It is fought in any of his waters.
            client.Send(new ChangeFisheryRequest { fisheryId = client.Last<SelectDuelFishMessage>().fisheryId });
            var fish = client.Last<DuelStartMessage>().fishIds[0];
            var lure = PlayedServer.Content.LureOf(PlayedServer.Content.Fish[fish]).id;
            Assert.True(client.Ask<EquipLureReply>(new EquipLureRequest { lureId = lure }).result);
            for (int cast = 0; cast < 4; cast++)
            {
                client.Ask<StartFishingReply>(new StartFishingRequest());
                played.Clock.Advance(22);
                client.Ask<FinishFishingReply>(FirstHourTest.Success(7));
            }
            // However lucky the other one is.
            client.Command("DuelBook.Score", ("points", 1_000_000));
            var end = WaitFor<DuelFinishedMessage>(client);
            Assert.Equal((DuelResult.WIN, OtherDuels.Start), (end.result, end.previousThropies));
        }
        for (int time = 0; time < 2; time++)
        {
            played.Restart();
            using var client = played.LogIn();
            var won = client.Heard.OfType<DuelFinishedMessage>().Single().reward;
            Assert.Equal(time == 0 ? OtherDuels.Pearls : null, won?.mainPart!.resources.Single().amount);
            long pearls = client.Has("HARD_CURRENCY");
            if (won is null)
                continue;
            client.Claim(won);
            Assert.Equal(pearls + OtherDuels.Pearls, client.Has("HARD_CURRENCY"));
        }
    }

    /// <summary>The second one waits for nobody.</summary>
    [Fact]
    public void The_clock_of_a_duel_runs_on_from_what_was_told_first()
    {
        using var client = Begin();
        WaitFor<DuelFinishedMessage>(client);
        double end = Begin(client).lifeTime;
        for (int second = 1; second <= 60; second++)
        {
            played.Clock.Advance(1);
            client.Send(new DuelRefreshRequest());
            if (client.Heard.OfType<DuelStatusMessage>().LastOrDefault() is not { } status)
                continue;
            Assert.InRange(status.lifeTime + second, end - 1, end + 1);
            client.Heard.Clear();
        }
    }

    [Fact]
    public void After_a_season_trophies_above_the_highest_league_become_legend()
    {
        const int Above = 120;
        int door = (int)PlayedServer.Content.Root.leagueTable[^1].pointRange!.min;
        using (var client = Begin())
        {
            WaitFor<DuelFinishedMessage>(client);
            client.Command("Membership.Join", ("clan", "2"));
            client.Command("DuelBook.Place", ("trophies", $"{door + Above}"));
            var ranking = client.Ask<GetDuelRankingReply>(new GetDuelRankingRequest { playerData = true });
            Assert.Equal(door + Above, ranking.points);
            // Whoever would fight beyond the end has to wait for it.
            played.Clock.Advance(ranking.timeToEnd - 60);
            Assert.Equal(
                DuelLockReason.TROPHIES_RESET,
                client.Ask<EnterToDuelReply>(new EnterToDuelRequest()).lockReason
            );
        }
        played.Clock.Advance(3600);
        using var later = played.Connect();
        later.LogIn("anna");
        var end = WaitFor<EndOfDuelSeasonMessage>(later);
        Assert.Equal((door + Above, door), (end.baseTrophies, end.finalTrophies));
        Assert.Equal((0, Above), (end.baseLegendaryTrophies, end.finalLegendaryTrophies));
        later.Send(new GetClanWallChunkRequest());
        Assert.Contains(
            later.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.achievements),
            deed => deed is { type: ClanMembersAchievements.Type.DUEL_RANKING, place: 1 }
        );
        // Once is enough.
        later.Heard.Clear();
        played.Clock.Advance(60);
        later.Send(new DuelRefreshRequest());
        Assert.DoesNotContain(later.Heard, message => message is EndOfDuelSeasonMessage);
        Assert.True(later.Ask<EnterToDuelReply>(new EnterToDuelRequest()).result);
    }

    [Fact]
    public void In_his_country_everybody_has_a_place_of_his_own()
    {
        using var client = Begin();
        client.Command("DuelBook.Place", ("trophies", "0"));
        var ranking = client.Ask<GetDuelRankingReply>(
            new GetDuelRankingRequest { mode = GetDuelRankingRequest.Mode.COUNTRY, playerData = true }
        );
        Assert.Equal(Enumerable.Range(1, ranking.country.Count), ranking.country.Select(each => each.place));
        Assert.Equal(0, ranking.country[ranking.myLocalPlace - 1].points);
        Assert.True(ranking.myPlace > ranking.myLocalPlace);
    }

    [Fact]
    public void Some_give_up_who_are_far_behind_but_not_against_a_new_player()
    {
        const int Most = 40,
            First = 2;
        using var client = Begin();
        for (int duel = 0; duel < Most; duel++)
        {
            if (duel > 0)
                Begin(client);
            client.Command("DuelBook.Score", ("points", "100000"));
            var end = WaitFor<DuelFinishedMessage>(client);
            Assert.Equal(DuelResult.WIN, end.result);
            Assert.NotNull(end.duelRewardByOrder);
            client.Send(new ExitDuelRequest());
            if (!end.opponentCanceled)
                continue;
            Assert.InRange(duel, First, Most);
            return;
        }
        Assert.Fail("Nobody gives up");
    }

    [Fact]
    public void A_lure_that_a_duel_asks_for_is_sold_there_and_once()
    {
        using var client = Begin(level: 4);
        var missing = WaitFor<DuelStartMessage>(client).instantBuyLureIds;
        Assert.NotEmpty(missing);
        var reward = client.Ask<LureInstantBuyReply>(new LureInstantBuyRequest { lureId = missing[0] }).reward!;
        client.Claim(reward);
        Assert.Null(client.Ask<LureInstantBuyReply>(new LureInstantBuyRequest { lureId = missing[0] }).reward);
        Assert.Null(client.Ask<LureInstantBuyReply>(new LureInstantBuyRequest { lureId = "nothing" }).reward);
    }

    [Fact]
    public void Who_wants_a_fish_finds_his_duel_in_its_water()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "12"));
        // As a task would: a fish of the first water, for somebody who is in the newest.
        var first = PlayedServer.Content.FishIn(PlayedServer.Content.Fisheries[0]).First().id!;
        client.Ask<EnterToDuelReply>(new EnterToDuelRequest { preferredFish = { first } });
        WaitFor<OpponentFoundMessage>(client);
        client.Send(new ConfirmDuelRequest());
        var choice = WaitFor<SelectDuelFishMessage>(client);
        Assert.Equal(PlayedServer.Content.Fisheries[0].id, choice.fisheryId);
        Assert.Equal([first], choice.fish.Where(each => each.isForced).Select(each => each.fishId));
    }

    /// <summary>A task may ask for a rarity; where duels keep to the player's own water it is there, too.</summary>
    [Fact]
    public void A_rarity_is_a_wish_also_where_the_water_cannot_be_chosen()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.duelSettings!.allowPrefferedFishery = false;
        played.Restart(design);
        using var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", "12"));
        const string Wanted = nameof(RarityEnumProto.EPIC);
        client.Ask<EnterToDuelReply>(new EnterToDuelRequest { preferredRarity = Wanted });
        WaitFor<OpponentFoundMessage>(client);
        client.Send(new ConfirmDuelRequest());
        var choice = WaitFor<SelectDuelFishMessage>(client).fish;
        Assert.Contains(choice, each => each.isForced);
        Assert.All(choice, each => Assert.Equal(each.isForced, design.Fish[each.fishId!].rank == Wanted));
    }

    [Fact]
    public void A_duel_goes_on_after_a_restart_and_is_settled_after_days()
    {
        using (Begin())
            played.Clock.Advance(60);
        played.Restart();
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            var so = WaitFor<AfterLoginDuelStatusMessage>(client);
            Assert.Equal(AfterLoginDuelStatusMessage.Status.IN_DUEL, so.status);
            Assert.Equal(60, so.inDuelInfo!.lifeTime);
        }
        played.Restart();
        played.Clock.Advance(3 * 24 * 3600);
        using var later = played.Connect();
        later.LogIn("anna");
        WaitFor<DuelFinishedMessage>(later, seconds: 3);
        Assert.Empty(later.Heard.OfType<AfterLoginDuelStatusMessage>());
        Assert.Single(later.Heard.OfType<DuelFinishedMessage>());
    }

    [Fact]
    public void Who_has_missed_the_end_sees_it_after_the_restart_until_he_has_closed_it()
    {
        using (var client = Begin())
            WaitFor<DuelFinishedMessage>(client);
        for (int time = 0; time < 2; time++)
        {
            played.Restart();
            using var client = played.Connect();
            client.LogIn("anna");
            Assert.Single(client.Heard.OfType<DuelFinishedMessage>());
            if (time == 1)
                client.Send(new ExitDuelRequest());
        }
        using var last = played.Connect();
        last.LogIn("anna");
        Assert.Empty(last.Heard.OfType<DuelFinishedMessage>());
    }

    /// <summary>The game ends before he has closed the window, and he has taken his prize or not.</summary>
    [Fact]
    public void What_a_duel_has_won_is_shown_in_one_place_and_until_it_is_taken()
    {
        using (var client = Begin())
        {
            client.Command("DuelBook.Score", ("points", "5000"));
            Assert.NotNull(WaitFor<DuelFinishedMessage>(client).duelRewardByOrder);
        }
        for (int time = 0; time < 2; time++)
        {
            played.Restart();
            using var client = played.LogIn();
            var won = client.Heard.OfType<DuelFinishedMessage>().Single().duelRewardByOrder;
            Assert.Equal(time == 0, won != null);
            Assert.DoesNotContain(
                client.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(all => all.rewards),
                reward => reward.source == "Duel"
            );
            if (won != null)
                client.Send(new ClaimRewardPartRequest { rewardId = won.id, partId = won.mainPart!.id });
        }
    }

    [Fact]
    public void Giving_up_loses_and_leaving_the_search_costs_nothing()
    {
        using var client = Begin();
        Assert.False(client.Ask<ExitDuelReply>(new ExitDuelRequest()).result);
        client.Send(new InstantLooseRequest());
        var end = client.Heard.OfType<DuelFinishedMessage>().Single();
        Assert.Equal((DuelResult.LOOSE, 0), (end.result, end.playerEarnedAnchors));
        Assert.Null(end.duelRewardByOrder);

        client.Ask<EnterToDuelReply>(new EnterToDuelRequest());
        Assert.True(client.Ask<ExitDuelReply>(new ExitDuelRequest()).result);
        client.Heard.Clear();
        played.Clock.Advance(60);
        client.Send(new DuelRefreshRequest());
        Assert.Empty(client.Heard.OfType<OpponentFoundMessage>());
    }

    [Fact]
    public void The_clan_is_shown_a_duel_once()
    {
        using var client = Begin();
        client.Command("Membership.Join", ("clan", "3"));
        WaitFor<DuelFinishedMessage>(client);
        var share = new SendDuelResultToClanWallRequest { message = "What a fight!" };
        Assert.True(client.Ask<SendDuelResultToClanWallReply>(share).result);
        Assert.False(client.Ask<SendDuelResultToClanWallReply>(share).result);
        var told = Assert.Single(client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(wall => wall.duels));
        Assert.Equal(("What a fight!", 2), (told.message, told.opponent!.scores.Count));
    }

    [Fact]
    public void Duels_are_closed_to_beginners()
    {
        using var client = played.Connect();
        client.LogIn("bert");
        Assert.False(client.Ask<EnterToDuelReply>(new EnterToDuelRequest()).result);
    }
}
