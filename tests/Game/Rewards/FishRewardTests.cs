using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rewards;

public sealed class FishRewardTests : IDisposable
{
    const string Hooks = "payara.gift";

    public FishRewardTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose() => LiveContent.Reset();

    /// <summary>Two fish on the same hooks tell one after another. Some servers don't name the last one any more.</summary>
    [Theory]
    [InlineData(new[] { 2, 1 }, 1)]
    [InlineData(new[] { 1, 0 }, 0)]
    [InlineData(new int[0], 0)]
    public void The_player_reads_how_many_more_a_fish_can_bring(int[] told, int left)
    {
        var rewards = new FishRewardsModel(
            told.Select(amount => new AvailableFishReward { fishRewardId = Hooks, amountAvailable = amount }),
            [Hooks]
        );
        Assert.Equal((3, left, 1), (rewards[Hooks]!.Limit, rewards[Hooks]!.Left, rewards[Hooks]!.CountGiven));
    }
}
