using Tarnhook.Rules.Fight;
using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Tests.Rules;

public sealed class FishMovesTests
{
    [Fact]
    public void Side_and_length_of_a_pull_tell_the_moves_apart()
    {
        AggressionPoint[] chart =
        [
            new(0, 0),
            new(1, 0),
            new(1.1f, 1),
            new(2.9f, 1),
            new(3, 0),
            new(4, 0),
            new(4.1f, 1),
            new(4.7f, 1),
            new(4.8f, 0),
            new(5.8f, 0),
            new(5.9f, -1),
            new(6.5f, -1),
            // Straight from one side to the other: no rest between them.
            new(6.7f, 1),
            new(8.5f, 1),
            new(8.6f, 0),
            new(9.6f, 0),
            new(9.7f, -1),
            new(12, -1),
        ];
        var moves = new FishMoves(chart);
        (float Time, FishMove Move)[] expected =
        [
            (0.5f, Rest),
            (2, Run),
            (3.5f, Rest),
            (4.4f, Leap),
            (6.2f, Turn),
            (7.5f, Run),
            (11, Dive),
            // Played back.
            (13, Dive),
            (16.5f, Run),
            (19.6f, Leap),
            (24.5f, Rest),
        ];
        Assert.Equal(expected, expected.Select(each => (each.Time, moves.At(each.Time))));
    }

    [Fact]
    public void A_fight_with_moves_of_its_own_has_none_to_read() => Assert.Equal(Rest, new FishMoves([]).At(3));
}
