using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Server.Tests;

/// <summary>What has piled up: who came far at once must not become rich by it.</summary>
public sealed class OnePressTest : IDisposable
{
    readonly PlayedServer played = new(typeof(OnePressTest).Assembly);
    readonly BareClient client;

    public OnePressTest()
    {
        client = played.Connect();
        client.LogIn("anna");
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    static int Coins(IEnumerable<ClaimableReward?> rewards) =>
        rewards
            .SelectMany(reward => reward!.mainPart!.resources)
            .Where(each => each.type!.id == "SOFT_CURRENCY")
            .Sum(each => each.amount);

    [Theory]
    [InlineData(8)]
    [InlineData(30)]
    public void A_few_achievements_wait_for_who_came_far_at_once_and_each_pays_a_little(int level)
    {
        client.Command("Maker.Become", ("level", level));
        var ready = client
            .Heard.OfType<PlayerInfo>()
            .SelectMany(info => info.achievements)
            .GroupBy(each => each.id)
            .Select(told => told.Last())
            .Where(each => each.readyToClaim)
            .ToList();
        Assert.InRange(ready.Count, 1, 3);
        foreach (var each in ready)
            Assert.InRange(
                Coins([
                    client.Ask<ClaimAchievementReply>(new ClaimAchievementRequest { achievementId = each.id }).reward,
                ]),
                0,
                Purse.CoinsAt(level + 1)
            );
    }

    [Fact]
    public void The_stars_of_a_whole_water_pay_with_one_press()
    {
        client.Command("Maker.Become", ("level", 20));
        client.Command("StarBook.Add", ("water", "lake"), ("stars", 90));
        var all = new StarMeterClaimAllRewardsRequest { fisheryId = "lake" };
        Assert.True(Coins(client.Ask<StarMeterClaimAllRewardsReply>(all).rewards) > 2 * Purse.CoinsAt(20));
        Assert.Empty(client.Ask<StarMeterClaimAllRewardsReply>(all).rewards);
    }
}
