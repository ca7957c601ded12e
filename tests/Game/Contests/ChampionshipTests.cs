using Tarnhook.Features.Contests;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Contests;

public sealed class ChampionshipTests
{
    /// <summary>With nothing on and nothing announced there is nothing to ask for.</summary>
    [Theory]
    [InlineData(0, 0, null)]
    [InlineData(90, 0, 91f)]
    [InlineData(0, 50, 51f)]
    [InlineData(90, 50, 51f)]
    public void It_asks_again_only_when_something_ends_or_begins(int toEnd, int toNext, float? expected) =>
        Assert.Equal(
            expected,
            ChampionshipManager.SecondsToNext(
                new()
                {
                    rankings = { new() { timeToEnd = toEnd } },
                    info = new() { timeToNext = toNext },
                }
            )
        );
}
