using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using static Tarnhook.Fishing.Fight.LineTensionState;

namespace Tarnhook.Tests.Fishing;

public sealed class WarningWordTests
{
    [Theory]
    [InlineData(WARNING_TOO_LOW, 0, 0, WARNING_TOO_LOW)]
    [InlineData(WARNING_TOO_LOW, 1, 0, NORMAL)]
    // A slider that is only half way up.
    [InlineData(WARNING_TOO_LOW, .5f, 0, WARNING_TOO_LOW)]
    [InlineData(WARNING_TOO_HIGH, 1, 0, WARNING_TOO_HIGH)]
    [InlineData(WARNING_TOO_HIGH, 0, 0, NORMAL)]
    // It is about to break, although he does what he can.
    [InlineData(WARNING_TOO_HIGH, 0, .5f, WARNING_TOO_HIGH)]
    public void Nobody_is_told_to_do_what_he_does_already(
        LineTensionState danger,
        float hand,
        float strain,
        LineTensionState told
    )
    {
        var word = new WarningWord();
        word.Follow(Frame(danger, hand, strain));
        Assert.Equal(told, word.Danger);
        // Once it has been called out he obeys, and it stands until the line is well again.
        word.Follow(Frame(danger, 1 - hand, .5f));
        word.Follow(Frame(danger, hand, 0));
        Assert.Equal(danger, word.Danger);
        word.Follow(Frame(NORMAL, hand, 0));
        Assert.Equal(NORMAL, word.Danger);
    }

    static FightFrame Frame(LineTensionState danger, float hand, float strain) =>
        new()
        {
            Status = MinigameStatus.FIGHTING,
            TimeInStatus = 5,
            LineTensionState = danger,
            TargetReelTension = hand,
            LineBreakProgress = strain,
        };
}
