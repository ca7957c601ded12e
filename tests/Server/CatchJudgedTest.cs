using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>What the server makes of the end of a fight.</summary>
public sealed class CatchJudgedTest : IDisposable
{
    readonly PlayedServer played = new(typeof(CatchJudgedTest).Assembly);
    readonly BareClient client;

    public CatchJudgedTest()
    {
        client = played.Connect();
        client.LogIn("angler");
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    [Fact]
    public void Eight_fish_in_a_row_save_up_a_catch_that_needs_no_fight()
    {
        Land(5);
        Cast();
        Assert.NotNull(Finish(after: 60, FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW).failureInfo);
        Land(4);
        // Who lets a fish go has not lost it.
        Cast();
        Finish(after: 5, FinishFishingRequest.FishingResult.CANCELED);
        Land(4);
        var told = client
            .Heard.OfType<PlayerInfo>()
            .Last(info => info.instantCatches.Count > 0)
            .instantCatches.Single();
        Assert.Equal(("lake", 1, 3), (told.fisheryId, told.amount, told.maxAmount));

        Assert.True(Cast().instantCatchGained);
        Assert.NotNull(Finish(after: 0, atOnce: true).successInfo);
        // None is left.
        Assert.False(Cast().instantCatchGained);
        Assert.Null(Finish(after: 0, atOnce: true).successInfo);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_a_sonar_finds_a_fish_again_for_nothing_and_only_one_that_was_let_go(bool hasSonar)
    {
        Land(1);
        client.Command("Helpers.Give", ("buff", "sonar.buff"), ("amount", "9"));
        if (hasSonar)
            client.Ask<EquipBuffReply>(new EquipBuffRequest { buffId = "sonar.buff" });

        Assert.Null(client.Refusal);
        var first = Cast().mainFish!;
        client.Send(new NextFishingRequest());
        Cast();
        var again = GoBack();
        Assert.Equal(hasSonar ? (first.id, first.minPoints) : default, (again?.id, again?.minPoints ?? 0));
        // Not to and fro.
        Assert.Null(GoBack());

        Finish(after: 60, FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW);
        Assert.Null(GoBack());
        Assert.Null(Finish(after: 60).successInfo);
        // Nor does another cast make a lost fish one that was let go.
        Cast();
        Assert.Null(GoBack());

        // Nor a client that fights with it first.
        played.Clock.Advance(20);
        client.Send(new NextFishingRequest());
        Cast();
        Assert.Null(GoBack());
    }

    [Fact]
    public void What_was_used_up_for_a_fish_helps_again_when_it_bites_once_more()
    {
        Land(1);
        foreach (var (buff, amount) in new[] { ("sonar.buff", 2), ("line.buff", 1) })
        {
            client.Command("Helpers.Give", ("buff", buff), ("amount", $"{amount}"));
            client.Ask<EquipBuffReply>(new EquipBuffRequest { buffId = buff });
        }
        var first = Cast();
        client.Send(new NextFishingRequest());
        Cast();

        var again = client.Ask<StartFishingReply>(new PreviousFishingRequest());

        Assert.Equal((first.mainFish!.minPoints, first.lineMax), (again.mainFish!.minPoints, again.lineMax));
        Assert.False(again.mainFish.useNewSonar);
        // The next one comes without.
        Finish(after: 60);
        Assert.False(Cast().mainFish!.minPointsSpecified);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fish_takes_the_bait_that_it_was_hooked_with_whatever_is_done_meanwhile(bool hasBait)
    {
        Land(1);
        client.Send(new DebugGiveBait { baitId = "worm.1", amount = 2 });
        var cards = client.Heard.OfType<GivenFishRewardMessage>().First().rewards!;
        client.Send(new ClaimRewardPartRequest { rewardId = cards.id, partId = cards.mainPart!.id });
        client.Send(new EquipLureRequest { lureId = "perch.lure" });
        if (hasBait)
            client.Send(new EquipBaitRequest { baitId = "worm.1" });
        Cast();
        client.Send(
            hasBait ? new UnequipBaitRequest { baitId = "worm.1" } : new EquipBaitRequest { baitId = "worm.1" }
        );
        Assert.NotNull(Finish(after: 60).successInfo);
        Assert.Equal(
            hasBait ? 1u : 2u,
            client.Heard.OfType<PlayerInfo>().Last(info => info.baits.Count > 0).baits.Single().amount
        );
    }

    [Fact]
    public void A_new_species_counts_also_when_its_water_closes_during_the_fight()
    {
        const double Day = 24 * 3600;
        client.Command("Maker.Become", ("level", "30"));
        // The last day of its week.
        while (!IsOpen("tarn"))
            Pass(Day);
        for (int day = 0; day < 6; day++)
            Pass(Day);
        client.Send(new ChangeFisheryRequest { fisheryId = "tarn" });
        client.Command("ForcedFish.Force", ("fish", "char"), ("weight", "1"));
        Assert.Equal("char", Cast().mainFish!.id);
        Pass(2 * Day);
        Assert.False(IsOpen("tarn"));
        Assert.NotNull(Finish(after: 1).successInfo);
        Pass(21 * Day);
        Assert.Equal(["char"], Waters.Single(water => water.fisheryId == "tarn").caughtFish);
    }

    List<Fishery> Waters => client.Heard.OfType<PlayerInfo>().Last(info => info.fisheries.Count > 0).fisheries;

    bool IsOpen(string water) => Waters.Exists(each => each.fisheryId == water);

    void Pass(double seconds)
    {
        played.Clock.Advance(seconds);
        client.Send(new GetEventsRequest());
    }

    [Fact]
    public void A_fish_that_is_tried_again_takes_its_own_lure()
    {
        Land(1);
        client.Command("Maker.Become", ("level", "30"));
        client.Send(new ChangeFisheryRequest { fisheryId = "lake" });
        var lost = Cast().mainFish!;
        Finish(after: 60, FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW);
        client.Send(new ChangeFisheryRequest { fisheryId = "reef" });
        var again = client.Ask<StartFishingReply>(new RestartFishingRequest { minigameId = "", priceId = "pearls" });
        Assert.Equal((lost.id, lost.weight), (again.mainFish!.id, again.mainFish.weight));
        Assert.Equal("lake", client.Heard.OfType<PlayerInfo>().Last(info => info.currentFishery != "").currentFishery);
    }

    [Fact]
    public void A_catch_has_its_place_among_the_others_of_its_species()
    {
        var caught = new Dictionary<string, List<int>>();
        for (int i = 0; i < 90; i++)
        {
            Cast();
            var fish = Finish(after: 60).successInfo!.mainFish!;
            if (!caught.TryGetValue(fish.fishId, out var points))
                caught[fish.fishId] = points = [];
            int place = points.Count(other => other >= fish.basePoints + fish.bonusComboPoints) + 1;
            points.Add(fish.basePoints + fish.bonusComboPoints);
            bool isLast = place == points.Count;
            Assert.Equal(points.Count >= 3 && place <= 10 && !isLast, fish.placeInRankingSpecified);
            if (fish.placeInRankingSpecified)
                Assert.Equal(place, fish.placeInRanking);
        }
        Assert.Contains(caught.Values, points => points.Count > 10);
    }

    /// <summary>The hooks that a payara carries about: three in all, and the player is told how many are left.</summary>
    [Fact]
    public void A_fish_brings_a_thing_of_its_own_but_some_only_so_many_times()
    {
        const string Gift = "payara.gift";
        Land(1);
        client.Command("ForcedFish.Force", ("fish", "payara"), ("weight", "1"));
        // He can't take one along yet.
        for (int i = 0; i < 60; i++)
        {
            Cast();
            Assert.DoesNotContain(Gift, Finish(after: 60).givenFishRewardIds);
        }
        client.Command("ForcedFish.Clear");
        client.Command("Maker.Become", ("level", "19"));
        client.Command("ForcedFish.Force", ("fish", "payara"), ("weight", "1"));
        var (given, before) = (0, Hooks());
        for (int i = 0; i < 200; i++)
        {
            Cast();
            var reply = Finish(after: 60);
            given += reply.givenFishRewardIds.Count(id => id == Gift);
            Assert.Equal(
                3 - given,
                reply.availableFishRewards.Find(each => each.fishRewardId == Gift)?.amountAvailable ?? 0
            );
        }
        Assert.Equal((3, before + 3), (given, Hooks()));

        int Hooks() =>
            client
                .Heard.OfType<PlayerInfo>()
                .SelectMany(info => info.backpack?.buffs ?? [])
                .Where(buff => buff.id == "multihook.buff")
                .Select(buff => (int)buff.amount)
                .LastOrDefault();
    }

    void Land(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Assert.False(Cast().instantCatchGained);
            Assert.NotNull(Finish(after: 60).successInfo);
        }
    }

    StartFishingFishInfo? GoBack() => client.Ask<StartFishingReply>(new PreviousFishingRequest()).mainFish;

    StartFishingReply Cast() =>
        client.Ask<StartFishingReply>(new StartFishingRequest { minigameId = "orginal.button" });

    FinishFishingReply Finish(
        double after,
        FinishFishingRequest.FishingResult result = FinishFishingRequest.FishingResult.SUCCESS,
        bool atOnce = false
    )
    {
        played.Clock.Advance(after);
        return client.Ask<FinishFishingReply>(
            new FinishFishingRequest
            {
                result = result,
                comboBonus = 0.5f,
                instantCatchUsed = atOnce,
            }
        );
    }
}
