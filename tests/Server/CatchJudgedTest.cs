using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>What the server makes of the end of a fight.</summary>
public sealed class CatchJudgedTest : IDisposable
{
    readonly PlayedServer played = new();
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
    public void A_full_combo_saves_up_a_catch_that_needs_no_fight()
    {
        Assert.False(Cast().instantCatchGained);
        Assert.NotNull(Finish(after: 60, combo: 1).successInfo);
        var told = client
            .Heard.OfType<PlayerInfo>()
            .Last(info => info.instantCatches.Count > 0)
            .instantCatches.Single();
        Assert.Equal(("lake", 1, 3), (told.fisheryId, told.amount, told.maxAmount));

        Assert.True(Cast().instantCatchGained);
        Assert.NotNull(Finish(after: 0, combo: 1, atOnce: true).successInfo);

        // It brings no other one, and none is left.
        Assert.False(Cast().instantCatchGained);
        Assert.Null(Finish(after: 0, combo: 1, atOnce: true).successInfo);
    }

    [Fact]
    public void A_catch_has_its_place_among_the_others_of_its_species()
    {
        var caught = new Dictionary<string, List<int>>();
        for (int i = 0; i < 90; i++)
        {
            Cast();
            var fish = Finish(after: 60, combo: 0.5f).successInfo!.mainFish!;
            if (!caught.TryGetValue(fish.fishId, out var points))
                caught[fish.fishId] = points = [];
            int place = points.Count(other => other >= fish.basePoints + fish.bonusComboPoints) + 1;
            points.Add(fish.basePoints + fish.bonusComboPoints);
            Assert.Equal(points.Count >= 3 && place <= 10, fish.placeInRankingSpecified);
            if (fish.placeInRankingSpecified)
                Assert.Equal(place, fish.placeInRanking);
        }
        Assert.Contains(caught.Values, points => points.Count > 10);
    }

    StartFishingReply Cast() =>
        client.Ask<StartFishingReply>(new StartFishingRequest { minigameId = "orginal.button" });

    FinishFishingReply Finish(double after, float combo, bool atOnce = false)
    {
        played.Clock.Advance(after);
        return client.Ask<FinishFishingReply>(
            new FinishFishingRequest
            {
                result = FinishFishingRequest.FishingResult.SUCCESS,
                comboBonus = combo,
                instantCatchUsed = atOnce,
            }
        );
    }
}
