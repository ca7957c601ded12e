using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

public sealed class FirstHourTest : IDisposable
{
    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_new_player_catches_a_fish_claims_its_cards_and_upgrades_its_lure()
    {
        using var client = played.Connect();
        var profile = client.LogIn("anna").playerInfo!;
        Assert.Equal("lake", profile.currentFishery);
        Assert.Equal("lake.lure", profile.equipment!.ending);
        Assert.Equal(1, profile.generalInfo!.level);
        Assert.Contains(client.Heard, message => message is FtueStateNotification);

        var start = client.Ask<StartFishingReply>(new StartFishingRequest());
        Assert.Equal("perch", start.mainFish!.id);
        Assert.True(start.aggressionPoints.Count >= 2 && start.aggressionPoints[0].time == 0);
        played.Clock.Advance(20);
        var answer = client.Send(Success(0.5f));
        var fish = answer.OfType<FinishFishingReply>().Single().successInfo!.mainFish!;
        Assert.Equal([SuccessFinishFishingFishInfo.Badge.NEW_FISH], fish.badges);
        Assert.Equal(fish.basePoints / 4f, fish.bonusComboPoints, 0.6f);

        // What has changed comes before the reply that builds on it.
        Assert.IsType<PlayerInfo>(answer[0]);
        Assert.IsType<FinishFishingReply>(answer[^1]);
        int coins = Amount(profile, "SOFT_CURRENCY") + fish.scReward;
        Assert.Equal(coins, Amount((PlayerInfo)answer[0], "SOFT_CURRENCY"));

        var reward = answer.OfType<GivenFishRewardMessage>().Single().rewards!;
        var claim = new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.mainPart!.id };
        var cards = Assert.Single(reward.mainPart.lures);
        Assert.Equal("perch.lure", cards.id);
        var paid = client.Send(claim).OfType<PlayerInfo>().Single();
        Assert.Equal(cards.amount, (int)paid.backpack!.lures.Single(lure => lure.id == "perch.lure").amount);
        Assert.Empty(client.Send(claim).OfType<PlayerInfo>());

        var upgraded = client.Send(new UpgradeLureRequest { lureId = "perch.lure", priceId = "coins" });
        Assert.True(upgraded.OfType<UpgradeLureReply>().Single().result);
        var better = upgraded.OfType<PlayerInfo>().Single().backpack!.lures.Single(l => l.id == "perch.lure");
        Assert.Equal((1u, false), (better.level, better.isNew));

        played.Restart();
        using var again = played.Connect();
        var later = again.LogIn("anna").playerInfo!;
        Assert.Equal(1, later.caughtFishAmount);
        Assert.Equal(1, later.lureUpgradesAmount);
        Assert.Equal("perch", Assert.Single(later.fishRecords).fishId);
    }

    /// <summary>The same for more players and hours, with figures: the benchmark "hours".</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Nobody_is_bored_or_stuck_in_the_first_hours(int seed)
    {
        using var client = played.Connect();
        var angler = new Angler(client, played.Clock, PlayedServer.Content, seed);
        angler.PlayUntil(2.25 * 3600);

        var joys = angler.Joys.Select(joy => joy.At).Prepend(0).ToList();
        Assert.True(joys.Zip(joys.Skip(1), (a, b) => b - a).Max() < 8 * 60, "nothing happened for long");
        Assert.InRange(angler.Waters.Count, 3, 5);
        // Rods come with the cards, and not before there is a window for them.
        Assert.Contains(angler.Joys, joy => joy.Kind == JoyKind.Rod);
        Assert.All(angler.Fish.Take(5), fish => Assert.True(fish.IsCaught));
        Assert.DoesNotContain(client.Heard, message => message is ServerError);
        Assert.All(played.Log, line => Assert.Contains("refused", line));
    }

    public static TheoryData<string, ProtoMessage> Cheats =>
        new()
        {
            {
                "a lure that he does not have",
                new EquipLureRequest { lureId = "marlin.lure" }
            },
            {
                "an upgrade without copies",
                new UpgradeLureRequest { lureId = "lake.lure", priceId = "coins" }
            },
            {
                "a price that does not exist",
                new UpgradeLureRequest { lureId = "lake.lure", priceId = "nothing" }
            },
            {
                "a fishery that is closed",
                new ChangeFisheryRequest { fisheryId = "ocean" }
            },
            { "a fish that he has not hooked", Success(1) },
            {
                "a reward of nobody",
                new ClaimRewardPartRequest { rewardId = 99, partId = 1 }
            },
            {
                "a sale of nothing",
                new SellLuresRequest
                {
                    luresToSell =
                    {
                        new LureToSell { lureId = "lake.lure", amount = -5 },
                    },
                }
            },
            {
                "stars that he has not earned",
                new StarMeterClaimAllRewardsRequest { fisheryId = "lake" }
            },
            {
                "a name of control characters",
                new NameChangeRequest { newName = "a\u0007bc", source = NameChangeRequest.Source.SETTINGS }
            },
        };

    [Theory]
    [MemberData(nameof(Cheats))]
    public void Who_asks_for_what_is_not_his_gets_an_answer_and_nothing_else(string what, ProtoMessage request)
    {
        using var client = played.Connect();
        client.LogIn("mallory");
        var answer = client.Send(request);
        Assert.True(answer.Count == (client.Refusal is null ? 1 : 0), what);
        Assert.All(answer, no => Assert.Equal(false, no.GetType().GetProperty("result")?.GetValue(no) ?? false));
    }

    [Fact]
    public void A_fish_is_neither_landed_too_soon_nor_twice()
    {
        using var client = played.Connect();
        client.LogIn("flash");
        client.Send(new StartFishingRequest());
        played.Clock.Advance(3);
        Assert.Null(client.Ask<FinishFishingReply>(Success(1)).successInfo);

        client.Send(new StartFishingRequest());
        played.Clock.Advance(30);
        Assert.NotNull(client.Ask<FinishFishingReply>(Success(1)).successInfo);
        Assert.Null(client.Ask<FinishFishingReply>(Success(1)).successInfo);
    }

    [Fact]
    public void A_fish_that_got_away_can_be_tried_again_and_a_landed_one_never()
    {
        using var client = played.Connect();
        int pearls = Amount(client.LogIn("anna").playerInfo!, "HARD_CURRENCY");
        var lost = client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!;
        client.Send(
            new FinishFishingRequest { result = FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW }
        );

        var paid = client.Send(new RestartFishingRequest { minigameId = "", priceId = "pearls" });
        var again = paid.OfType<StartFishingReply>().Single().mainFish!;
        Assert.Equal((lost.id, lost.weight), (again.id, again.weight));
        int left = Amount(paid.OfType<PlayerInfo>().Single(), "HARD_CURRENCY");
        Assert.True(left < pearls);

        played.Clock.Advance(60);
        Assert.NotNull(client.Ask<FinishFishingReply>(Success(1)).successInfo);
        client.Send(new RestartFishingRequest { minigameId = "", priceId = "pearls" });
        Assert.NotNull(client.Refusal);
    }

    internal static FinishFishingRequest Success(float combo) =>
        new() { result = FinishFishingRequest.FishingResult.SUCCESS, comboBonus = combo };

    static int Amount(PlayerInfo info, string resource) =>
        (int)info.resources.Single(each => each.type!.id == resource).value;
}
