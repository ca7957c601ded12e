using Tarnhook.Protocol;
using Tarnhook.Tests;
using Result = Tarnhook.Protocol.FinishFishingRequest.FishingResult;

namespace Tarnhook.Server.Tests;

/// <summary>A water with bosses, from the first cast to the page of the profile.</summary>
public sealed class WaterBossTest : IDisposable
{
    readonly PlayedServer played = new(typeof(WaterBossTest).Assembly, OtherDesign.Content);
    readonly BareClient client;

    public WaterBossTest()
    {
        client = played.Enter(level: 30);
        client.Send(new EquipLureRequest { lureId = "reef.lure" });
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    /// <returns>What took each of so many casts.</returns>
    List<string> Cast(int times) =>
        [
            .. Enumerable
                .Range(0, times)
                .Select(_ => client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id!),
        ];

    SuccessFinishFishingFishInfo? Finish(Result result)
    {
        played.Clock.Advance(90);
        var reply = client.Ask<FinishFishingReply>(new FinishFishingRequest { result = result, comboBonus = .5f });
        return reply.successInfo?.mainFish;
    }

    [Fact]
    public void A_boss_comes_no_later_than_promised()
    {
        while (Cast(1) is not [Bosses.Sure]) { }
        Finish(Result.FAILURE_LINE_TENSION_TOO_HIGH);
        Assert.DoesNotContain(Bosses.Sure, Cast(4));
        Assert.Equal([Bosses.Sure], Cast(1));
    }

    [Fact]
    public void One_that_asks_for_a_helper_comes_with_it_and_its_catch_is_counted_and_rewarded()
    {
        Assert.DoesNotContain(Bosses.Called, Cast(20));
        client.Command("Helpers.Give", ("buff", "chance.buff"), ("amount", 9));
        client.Send(new EquipBuffRequest { buffId = "chance.buff" });
        Assert.Equal([Bosses.Called], Cast(1));
        Finish(Result.FAILURE_LINE_TENSION_TOO_HIGH);
        Assert.DoesNotContain(Bosses.Called, Caught());

        Cast(1);
        var landed = Finish(Result.SUCCESS)!;
        Assert.Contains(SuccessFinishFishingFishInfo.Badge.BOSS_FISH, landed.badges);
        Assert.Equal((0, true), (landed.starPoints, landed.scReward > 0));
        var reward = landed.bossReward!;
        Assert.NotEmpty(
            client
                .Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.mainPart!.id })
                .OfType<PlayerInfo>()
        );
        Assert.Contains(Bosses.Called, Caught());
    }

    List<string> Caught() =>
        client.LogIn("anna").playerInfo!.fisheries.Find(water => water.fisheryId == Bosses.Water)!.caughtBosses;
}
