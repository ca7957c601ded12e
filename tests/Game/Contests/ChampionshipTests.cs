using Tarnhook.Features.Contests;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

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

    /// <summary>A server may name it a moment before it opens it: that must not keep it away until the next catch.</summary>
    [Fact]
    public void Whoever_may_take_part_from_now_on_finds_the_one_that_is_on()
    {
        using var played = new PlayedGame();
        var asked = played.Refuse<ChampionshipRankingRequest>();
        var info = new CurrentChampionshipInfo { visibleChampionshipCount = 1, timeToEnd = 3600 };
        played.Hear(new PlayerInfo { currentChampionshipInfo = info });
        played.Hear(new UnlockedFeatureMessage { type = LockedFeatureType.CHAMPIONSHIP });
        played.Until(() => asked() > 0, 5);
    }
}
