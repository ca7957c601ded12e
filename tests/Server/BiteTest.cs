using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

public sealed class BiteTest : IDisposable
{
    private readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void ASpeciesLureBringsItsSpeciesAndNowAndThenAnother()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Send(new StartFishingRequest());
        played.Clock.Advance(20);
        var cards = client.Send(FirstHourTest.Success(0.5f)).OfType<GivenFishRewardMessage>().Single().rewards!;
        client.Send(new ClaimRewardPartRequest { rewardId = cards.id, partId = cards.mainPart!.id });
        Assert.True(client.Ask<EquipLureReply>(new EquipLureRequest { lureId = "perch.lure" }).result);

        var bitten = new List<string>();
        for (int cast = 0; cast < 200; cast++)
        {
            bitten.Add(client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id!);
            client.Send(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW }
            );
        }
        Assert.InRange(bitten.Count(fish => fish == "perch"), 120, 160);
        Assert.DoesNotContain(string.Concat(Enumerable.Repeat("perch ", 10)), string.Join(' ', bitten));
        Assert.True(bitten.Distinct().Count() > 4, string.Join(' ', bitten.Distinct()));
    }
}
