using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>What the panel of makers sends: each message does what it says, or tells why not.</summary>
public sealed class MakerTest : IDisposable
{
    readonly PlayedServer played = new(typeof(MakerTest).Assembly);
    readonly BareClient client;

    public MakerTest()
    {
        client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", 30));
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    PlayerInfo Info => client.Heard.OfType<PlayerInfo>().Last();

    long Own(string resource) =>
        client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.resources)
            .LastOrDefault(each => each.type!.id == resource)
            ?.value
        ?? 0;

    static AddResourceRequest Add(string resource, int amount) =>
        new()
        {
            resourceType = new() { id = resource },
            amount = unchecked((uint)amount),
        };

    [Fact]
    public void Each_message_for_makers_is_known()
    {
        string[] others =
        [
            nameof(AddHooksRequest),
            nameof(AddThrophiesRequest),
            nameof(AddInstantCatchRequest),
            nameof(AddRodRequest),
            nameof(AddAllLuresRequest),
            nameof(AddHooksToChest),
            nameof(AddStarPoints),
            nameof(SetLoseStreakRequest),
            nameof(SetMatchWithBotsRequest),
            nameof(SetClanPrestigePoints),
            nameof(SetForcedFish),
            nameof(ClearForcedFish),
            nameof(SetEventScoreRequest),
            nameof(SetLureLevelRequest),
            nameof(SurvivalSetLivesRequest),
            nameof(GetActiveEventsRequest),
            nameof(GetChallengesOnDayRequest),
            nameof(ForceFinishStoryQuest),
        ];
        foreach (int code in Enumerable.Range(1, MessageCodes.Count))
            if (
                MessageCodes.TypeOf(code).Name is var name
                && (others.Contains(name) || name.Contains("Debug"))
                && !name.EndsWith("Reply")
                && name is not ("DebugCommand" or "DebugCommandParameter" or "DebugCommandParameterValue")
            )
                client.Send(code, []);
        Assert.DoesNotContain(
            played.Log,
            line =>
                line.Contains("nobody answers")
                || line.Contains(" failed: ") && !line.StartsWith(nameof(Features.Clumsy))
        );
    }

    [Fact]
    public void Any_resource_can_be_added_and_taken_away_and_experience_raises_levels()
    {
        foreach (var resource in new[] { "SOFT_CURRENCY", "TICKET", "some-event-coin" })
        {
            long before = Own(resource);
            client.Send(Add(resource, 300));
            client.Send(Add(resource, -120));
            Assert.Equal(before + 180, Own(resource));
        }
        int level = client.Heard.OfType<PlayerInfo>().Last(info => info.generalInfo != null).generalInfo!.level;
        client.Send(Add("EXPERIENCE", 10_000_000));
        Assert.True(client.Heard.OfType<LevelUpMessage>().Last().currentLevel > level);
    }

    [Fact]
    public void A_forced_fish_bites_until_it_is_let_go()
    {
        var fish = PlayedServer.Content.Fish.Last();
        client.Send(
            new SetForcedFish
            {
                forcedFishData = new() { fishId = fish.id, weight = fish.maxWeight / 2 },
            }
        );
        for (int cast = 0; cast < 2; cast++)
        {
            var bite = client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!;
            Assert.Equal(fish.id, bite.id);
            Assert.Equal(fish.maxWeight / 2, bite.weight, 0.06f);
        }
        client.Send(new ClearForcedFish());
        Assert.NotEqual(fish.id, client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id);
    }

    [Fact]
    public void The_stars_of_a_water_are_filled_and_emptied()
    {
        var water = Info.fisheries.Last().fisheryId!;
        StarMeterFisheryDetails Details() =>
            client
                .Ask<StarMeterFisheryDetailsReply>(new StarMeterFisheryDetailsRequest { fisheryId = water })
                .fisheryDetails!;
        client.Command("StarBook.Add", ("water", water), ("stars", -1000));
        Assert.Equal(0, Details().fisheryInfo!.starPoints);
        client.Command("StarBook.Add", ("water", water), ("stars", 13));
        Assert.Equal(13, Details().fisheryInfo!.starPoints);
        client.Command("StarBook.Add", ("water", water), ("stars", 1000));
        Assert.Equal(Details().fisheryInfo!.maxStarPoints, Details().fisheryInfo!.starPoints);
    }

    [Fact]
    public void The_score_of_an_event_is_set_and_pays_its_bar()
    {
        client.Command("FlashEvent.BeginOne");
        var id = client.Ask<GetActiveEventsResponse>(new GetActiveEventsRequest()).eventIds.First();
        client.Heard.Clear();
        client.Send(new SetEventScoreRequest { eventId = id, score = 100_000 });
        Assert.NotEmpty(client.Heard.OfType<ShortEventRewardsMessage>().SelectMany(each => each.rewards));
    }

    [Fact]
    public void Challenges_of_any_day_are_told_and_a_word_that_is_no_day_is_not()
    {
        var month = Enumerable
            .Range(0, 30)
            .Select(day => $"{played.Clock.GetUtcNow().AddDays(day):yyyy-MM-dd}")
            .ToDictionary(
                day => day,
                day => client.Ask<GetChallengesOnDayReply>(new GetChallengesOnDayRequest { day = day }).challenges
            );
        Assert.Contains(month.Values, each => each.Count == 0);
        Assert.Contains(
            month,
            each => each.Value.Exists(challenge => string.CompareOrdinal(challenge.startTime, each.Key) <= 0)
        );
        client.Send(new GetChallengesOnDayRequest { day = "soon" });
        Assert.Contains("\"soon\" is no day", client.Refusal);
    }

    [Fact]
    public void Any_message_can_be_said_with_its_lists_and_names()
    {
        client.Command(
            "Maker.Say",
            ("message", nameof(ChallengeStatusMessage)),
            (
                "values",
                """{"challengeStatuses": [{"challengeId": "a", "sourceId": "b", "state": "VIEWER", "place": 3}]}"""
            )
        );
        var status = Assert.Single(client.Heard.OfType<ChallengeStatusMessage>().Last().challengeStatuses);
        Assert.Equal(
            ("a", ChallengeStatusMessagePart.State.VIEWER, 3),
            (status.challengeId, status.state, status.place)
        );
    }

    /// <summary>Also what the server would refuse here and now, and what it never says.</summary>
    [Theory]
    [InlineData(
        nameof(ConsiderApplicationRequest),
        nameof(ConsiderApplicationReply),
        """{"status":"ERROR_PLAYER_IN_ANOTHER_CLAN"}"""
    )]
    [InlineData(
        nameof(BattleRoyaleRoomStateRequest),
        nameof(BattleRoyaleRoomStateReply),
        """{"avgMatchmakingTime":77}"""
    )]
    [InlineData(
        nameof(BossHuntStartFightRequest),
        nameof(BossHuntStartFightReply),
        """{"hp":5,"aggressionPoints":[{"time":0,"force":0.5}],"maxLine":3}"""
    )]
    [InlineData(
        nameof(GetCaughtVariantsRequest),
        nameof(GetCaughtVariantsReply),
        """{"variants":[{"fishVariantId":"gold","caughtCount":4}]}"""
    )]
    [InlineData(
        nameof(ExternalHandleLinkRequest),
        nameof(ExternalHandleLinkReply),
        """{"redirectUrl":"https://a/b"}"""
    )]
    public void The_next_reply_of_a_kind_says_what_a_maker_wants(string request, string reply, string values)
    {
        client.Command("Maker.Answer", ("message", reply), ("values", values));
        // Nobody has to ask rightly.
        var said = client.Send(GetCode(request), []).Single(each => each.GetType().Name == reply);
        Assert.Equal(values, said.ToString());
        Assert.DoesNotContain(client.Send(GetCode(request), []), each => each.ToString() == values);

        static int GetCode(string name) =>
            Enumerable.Range(1, MessageCodes.Count).First(code => MessageCodes.TypeOf(code).Name == name);
    }

    [Fact]
    public void A_chosen_fight_is_fought_and_won_like_any_other()
    {
        client.Command(
            "Maker.Answer",
            ("message", nameof(StartFishingReply)),
            ("values", """{"lineMax": 3, "criticalStrike": false, "mainFish": {"fishHP": 7}}""")
        );
        var fight = client.Ask<StartFishingReply>(new StartFishingRequest());
        Assert.Equal((3, 7), (fight.lineMax, fight.mainFish!.fishHP));
        Assert.NotEmpty(fight.mainFish.id);
        played.Clock.Advance(100);
        Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f)).successInfo);
    }

    [Fact]
    public void A_chosen_ranking_is_as_long_as_it_is_typed_and_has_people_in_it()
    {
        var asked = new WorldFishRankingRequest { fishId = PlayedServer.Content.Fish.First().id };
        WorldFishRankingReply Ranking(string entries)
        {
            client.Command(
                "Maker.Answer",
                ("message", nameof(WorldFishRankingReply)),
                ("values", $$"""{"entries": [{{entries}}]}""")
            );
            return client.Ask<WorldFishRankingReply>(asked);
        }
        var real = client.Ask<WorldFishRankingReply>(asked);
        var cut = Ranking("""{"place": 9}, {}""").entries;
        Assert.Equal([9, 2], cut.Select(each => each.place));
        Assert.Equal(
            real.entries.Take(2).Select(each => each.playerInfo!.name),
            cut.Select(each => each.playerInfo!.name)
        );
        var longer = Ranking(
            string.Join(',', Enumerable.Repeat("""{"place": 1, "fish": {"points": 5, "fishSizeId": "small"}}""", 130))
        );
        Assert.True(longer.entries.Select(each => each.playerInfo!.name).Distinct().Count() > 50);
    }

    [Fact]
    public void A_chosen_ranking_of_clans_has_clans_in_it()
    {
        client.Command(
            "Maker.Answer",
            ("message", nameof(GetClanPrestigeRankingReply)),
            ("values", $$"""{"entries": [{{string.Join(',', Enumerable.Repeat("""{"score": 5}""", 60))}}]}""")
        );
        var ranking = client.Ask<GetClanPrestigeRankingReply>(new GetClanPrestigeRankingRequest());
        Assert.Equal(60, ranking.entries.Count);
        Assert.All(ranking.entries, each => Assert.NotEmpty(each.info!.name!));
    }

    [Fact]
    public void What_a_chosen_reply_lacks_is_told()
    {
        client.Command(
            "Maker.Answer",
            ("message", nameof(GetClanPrestigeRankingReply)),
            ("values", """{"entries": [{"info": {"type": 0}}]}""")
        );
        client.Send(new GetClanPrestigeRankingRequest());
        Assert.Contains(nameof(ClanType), client.Refusal);
    }

    [Fact]
    public void A_chosen_prize_is_paid()
    {
        client.Command(
            "Maker.Answer",
            ("message", nameof(BonanzaRoundClaimRewardsReply)),
            ("values", """{"rewards": "free"}""")
        );
        var reward = client.Ask<BonanzaRoundClaimRewardsReply>(new BonanzaRoundClaimRewardsRequest()).rewards!;
        client.Ask<ClaimRewardPartReply>(
            new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.mainPart!.id }
        );
        Assert.Null(client.Refusal);
    }

    [Fact]
    public void A_reply_can_be_held_back()
    {
        client.Command("Maker.Answer", ("message", nameof(GetActiveEventsResponse)), ("seconds", 5));
        var reply = Task.Run(() => client.Ask<GetActiveEventsResponse>(new GetActiveEventsRequest()));
        int seconds = 0;
        for (; !reply.Wait(10); seconds++)
            played.Clock.Advance(1);
        Assert.InRange(seconds, 5, 1000);
    }

    [Fact]
    public void What_is_always_said_so_is_also_said_unasked()
    {
        client.Command(
            "Maker.Answer",
            ("message", nameof(PlayerInfo)),
            ("values", """{"generalInfo": {"name": "Testy"}}"""),
            ("always", true)
        );
        for (int time = 0; time < 2; time++)
        {
            client.Send(Add("SOFT_CURRENCY", 1));
            Assert.Equal("Testy", Info.generalInfo!.name);
        }
        client.Command("Maker.Answer", ("message", nameof(PlayerInfo)), ("values", "null"), ("always", true));
        int heard = client.Heard.Count;
        client.Send(Add("SOFT_CURRENCY", 1));
        Assert.Equal(heard, client.Heard.Count);
        client.Command("Maker.Answer", ("message", nameof(PlayerInfo)), ("always", true));
        client.Send(Add("SOFT_CURRENCY", 1));
        Assert.NotEqual("Testy", Info.generalInfo?.name);
    }

    [Fact]
    public void A_letter_of_ones_own_comes_with_its_gift_once()
    {
        client.Command("Mailbox.Write", ("title", "Hello"), ("text", "It is me"), ("pack", "free"));
        var bytes = client.Ask<InboxOpenedReply>(new InboxOpenedRequest()).additionalMessages.Single();
        var letter = ProtoMessage.Parse<InboxMessageProto>(bytes);
        Assert.Equal(("Hello", "It is me"), (letter.title, letter.text));
        var claim = new ClaimInboxRewardRequest { messageId = letter.id };
        Assert.NotNull(client.Ask<ClaimInboxRewardReply>(claim).reward);
        client.Ask<ClaimInboxRewardReply>(claim);
        Assert.NotNull(client.Refusal);
    }

    /// <summary>What has no message of its own, and what the client sees of it.</summary>
    [Fact]
    public void Single_things_are_as_a_maker_wants_them()
    {
        var water = Info.fisheries.Last().fisheryId!;
        StarMeterFisheryInfo Stars() =>
            client
                .Ask<StarMeterFisheryDetailsReply>(new StarMeterFisheryDetailsRequest { fisheryId = water })
                .fisheryDetails!.fisheryInfo!;
        var before = Stars();
        client.Command("StarBook.Value", ("points", 3));
        Assert.Equal((before.starPoints * 3, before.maxStarPoints * 3), (Stars().starPoints, Stars().maxStarPoints));

        client.Command("Membership.Join", ("clan", 3));
        client.Send(new SetClanPrestigePoints { prestigePoints = 2_000_000_000 });
        Assert.Equal(1, client.Ask<GetClanPrestigeRankingReply>(new GetClanPrestigeRankingRequest()).myClanPlace);

        client.Send(new DebugGiveBait { baitId = PlayedServer.Content.Baits.First().id, amount = 5 });
        Assert.NotEmpty(Info.baits);
        client.Command("Helpers.EmptyBaits");
        Assert.Empty(Info.baits);

        client.Command("SkirmishBook.Arrange", ("water", water), ("seconds", 20));
        client.Send(
            new SkirmishJoinMatchingRequest
            {
                skirmishEncounterId = PlayedServer.Content.Root.skirmishEncounterTable[0].id,
            }
        );
        SkirmishMatchingStatusReply Search() =>
            client.Ask<SkirmishMatchingStatusReply>(new SkirmishMatchingStatusRequest());
        played.Clock.Advance(19);
        Assert.Equal(SkirmishMatchingStatusReply.Result.WAITING, Search().result);
        played.Clock.Advance(1);
        Assert.Equal(water, Search().game!.fisheryId);
    }

    [Fact]
    public void What_a_maker_only_pretends_has_not_happened()
    {
        long coins = Own("SOFT_CURRENCY");
        client.Command("Maker.Answer", ("message", nameof(DebugGivePackReply)), ("happens", "no"));
        int before = client.Heard.Count;
        client.Ask<DebugGivePackReply>(new DebugGivePackRequest { packId = "free" });
        Assert.DoesNotContain(client.Heard[before..], each => each is PlayerInfo);
        Assert.Equal(coins, Own("SOFT_CURRENCY"));
    }

    [Theory]
    [InlineData("Maker.Say", "message", "Nonsense", "no message \"Nonsense\"")]
    [InlineData("Maker.Answer", "message", "Nonsense", "no message \"Nonsense\"")]
    [InlineData("Maker.Become", "level", "high", "level: \"high\" is not what can stand there: whole number")]
    [InlineData("Arenas.Pretend", "status", "MAYBE", "FINISHED")]
    [InlineData("Arenas.Pretend", "status", "", "FINISHED")]
    public void Whoever_types_nonsense_reads_what_can_stand_there(string id, string name, string value, string says)
    {
        client.Command(id, (name, value));
        Assert.Contains(says, played.Log.Last(line => line.Contains("refused")));
    }

    [Fact]
    public void A_list_of_commands_says_what_can_be_typed()
    {
        var all = client.Ask<GetDebugCommandListReply>(new GetDebugCommandListRequest()).commands;
        Assert.Equal(
            ["text", "whole number, else 12"],
            all.Find(each => each.id == "Maker.GoTo")!.parameters.Select(each => each.description)
        );
    }

    [Fact]
    public void A_game_at_twice_its_speed_lands_its_fish_in_half_the_time()
    {
        bool Lands(int seconds)
        {
            // Some need no fight.
            while (client.Ask<StartFishingReply>(new StartFishingRequest()).criticalStrike) { }
            played.Clock.Advance(seconds);
            return client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f)).successInfo != null;
        }
        int least = Enumerable.Range(1, 60).First(Lands);
        client.Command("Maker.Hurry", ("times", 8));
        Assert.True(Lands(Math.Max(1, least / 2)));
    }
}
