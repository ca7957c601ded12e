using Tarnhook.Features.Duels;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Duels;

public sealed class DuelModelTests
{
    static (DuelPlayerModel Player, DuelPlayerModel Opponent) Sides()
    {
        string[] fish = ["perch", "pike"];
        var sides = (new DuelPlayerModel(true, null, new(), fish), new DuelPlayerModel(false, null, new(), fish));
        DuelPlayerModel.Link(sides.Item1, sides.Item2);
        return sides;
    }

    [Fact]
    public void The_sum_decides_and_fish_that_do_not_belong_to_it_count_for_nothing()
    {
        var (player, opponent) = Sides();
        int told = 0;
        player.Register(() => told++);
        Assert.Equal(DuelWinningStatus.DRAW, player.Status);
        player.Update([new() { fishId = "pike", score = 90 }, new() { fishId = "shark", score = 999 }]);
        opponent.Update([new() { fishId = "perch", score = 50 }, new() { fishId = "pike", score = 30 }]);
        Assert.Equal((90, 80, 1), (player.SumOfPoint, opponent.SumOfPoint, told));
        // Each side sees it its own way.
        Assert.Equal(DuelWinningStatus.PLAYER_WINNING, player.Status);
        Assert.Equal(DuelWinningStatus.OPPONENT_WINNING, opponent.Status);
        Assert.Equal(DuelWinningStatus.OPPONENT_WINNING, player.GetFishStatus("perch"));
    }

    [Fact]
    public void A_beginner_is_shown_the_lures_and_then_the_cast_once()
    {
        var hand = new DuelLureHandModel(true);
        hand.NotifyLureChanged();
        Assert.False(hand.ShouldShowCastButtonHand);
        hand.NotifyFinishedFishing();
        hand.NotifyFinishedFishing();
        Assert.True(hand.ShouldShowLureHand);
        hand.NotifyLureChanged();
        Assert.Equal((false, true), (hand.ShouldShowLureHand, hand.ShouldShowCastButtonHand));
        hand.NotifyFinishedFishing();
        hand.NotifyFinishedFishing();
        Assert.Equal((false, false), (hand.ShouldShowLureHand, hand.ShouldShowCastButtonHand));
    }

    [Theory]
    [InlineData(DuelResult.WIN, DuelWinningStatus.PLAYER_WINNING)]
    [InlineData(DuelResult.LOOSE, DuelWinningStatus.OPPONENT_WINNING)]
    [InlineData((DuelResult)7, DuelWinningStatus.DRAW)]
    public void An_unknown_result_is_nobodys_victory(DuelResult result, DuelWinningStatus expected) =>
        Assert.Equal(expected, DuelFinishModel.Convert(result));
}
