using Tarnhook.Features.Guests;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Guests;

/// <summary>What a wheel promises besides its fields.</summary>
public sealed class WheelTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(true, 3, 6, 9)]
    [InlineData(false, 3, 6)]
    public void What_is_sure_comes_the_first_time_it_is_due(bool loop, params int[] due)
    {
        var chain = new FortuneWheelProto
        {
            id = "chain",
            guaranteedReward = new() { spins = 3, loop = loop },
        };
        chain.guaranteedReward.rewards.AddRange(["first", "second"]);
        chain.wheels.Add(new() { id = "wheel" });
        var model = new SingleWheelOfFortuneModel(new() { chainId = "chain", wheelId = "wheel" }, new(chain));
        Assert.Equal(due, Enumerable.Range(0, 11).Where(model.IsSureAt));
    }
}
