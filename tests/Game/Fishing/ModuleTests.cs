using Tarnhook.Fishing.Fight;

namespace Tarnhook.Tests.Fishing;

/// <summary>The pieces that fights with bands, timers and hit points are made of.</summary>
public sealed class ModuleTests
{
    [Fact]
    public void A_key_of_the_blackboard_holds_a_value_of_each_type()
    {
        var board = new Blackboard();
        board.Set("line_break", true);
        board.Set("line_break", 3f);
        Assert.True(board.TryGet("line_break", out bool broken) && broken);
        Assert.False(board.TryGet("line_break", out string _));
        Assert.Throws<KeyNotFoundException>(() => board.Set("line_break", 3));
        board.Remove("line_break");
        Assert.False(board.Contains("line_break"));
    }

    [Theory]
    [InlineData(.38f, ComboState.Perfect)]
    [InlineData(.62f, ComboState.Perfect)]
    [InlineData(.15f, ComboState.Normal)]
    [InlineData(.14f, ComboState.TooLow)]
    [InlineData(.86f, ComboState.TooHigh)]
    public void The_end_of_a_band_belongs_to_it(float reading, ComboState state)
    {
        var combo = new SimpleComboModel(.38f, .62f, .15f, .85f, .5f);
        combo.Update(reading, .5f);
        Assert.Equal(state, combo.State.Value);
        Assert.Equal(.5f, combo.TimeInPerfect + combo.TimeInNormal + combo.TimeInTooLow + combo.TimeInTooHigh);
    }

    [Fact]
    public void A_pendulum_turns_at_its_ends_however_long_a_frame_takes()
    {
        var needle = new BasePendulumController { isMoving = true };
        var seen = new List<float>();
        foreach (var seconds in (float[])[.5f, .5f, .5f, 1, .5f, 5])
        {
            needle.Update(seconds);
            seen.Add(MathF.Round(needle.Position, 3));
        }
        Assert.Equal([.5f, 1, .5f, -.5f, -1, 0], seen);
    }
}
