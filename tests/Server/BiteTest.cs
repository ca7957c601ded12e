using Tarnhook.Protocol;
using Tarnhook.Server.Balance;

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

    /// <param name="casts">With each lure, before it is the other one's turn.</param>
    /// <param name="least">The share of those first casts that bring what the lure is for.</param>
    [Theory]
    [InlineData(1, .6)]
    [InlineData(2, .95)]
    [InlineData(5, .95)]
    [InlineData(4000, 0)]
    public void WhoeverChangesLuresMeetsTheirFishFirstAndNoFewerOthersInAll(int casts, double least)
    {
        using var world = new PlayedWorld();
        var anna = world.Anna;
        anna.Profile.CaughtFish = 1;
        var (firsts, firstOwn, own) = (0, 0, 0);
        for (int cast = 0; cast < 4000; cast++)
        {
            var fish = cast / casts % 2 == 0 ? "perch" : "roach";
            anna.LureBox.Add(fish + ".lure", 1);
            anna.Travels.EquipLure(fish + ".lure");
            int isOwn = Bite.Draw(anna).Fish.id == fish ? 1 : 0;
            own += isOwn;
            if (cast % casts == 0)
                (firsts, firstOwn) = (firsts + 1, firstOwn + isOwn);
        }
        Assert.InRange(own / 4000.0, .68, .72);
        Assert.InRange(firstOwn / (double)firsts, least, 1);
    }

    /// <summary>Between them he makes his lure better, and is told that it brings heavier fish.</summary>
    [Fact]
    public void TheSecondPerchIsHeavierThanTheFirst()
    {
        using var world = new PlayedWorld();
        var anna = world.Anna;
        anna.LureBox.Add("perch.lure", 1);
        anna.Travels.EquipLure("perch.lure");
        var first = Bite.Draw(anna).Weight;
        anna.Profile.CaughtFish = 1;
        anna.Catches.Fish["perch"] = new() { Weight = first, Ranking = [1] };
        for (int cast = 0; cast < 200; cast++)
            if (Bite.Draw(anna) is { Fish.id: "perch" } second)
                Assert.True(second.Weight > first);
    }
}
