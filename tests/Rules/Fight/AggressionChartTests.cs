using Tarnhook.Rules;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Tests.Rules;

public class AggressionChartTests
{
    static readonly AggressionPoint[] Points = [new(0, 0), new(1, 1), new(4, -0.5f)];

    [Theory]
    [InlineData(0.5f, false, 0.5f)]
    [InlineData(2.5f, false, 0.25f)]
    [InlineData(5f, false, 0f)] // a quarter into the way back: the force at 3
    [InlineData(7.5f, false, 0.5f)]
    [InlineData(8.5f, false, 0.5f)] // forward again
    [InlineData(5f, true, 1f)] // mirrored: the force at 1
    public void A_chart_plays_forward_and_backward_in_turn(float time, bool inverted, float force)
    {
        var chart = new DefaultMinigameAggressionChartModel(Points);
        Assert.Equal(force, chart.GetForce(time, inverted), 5);
        // In whatever order it is asked.
        chart.GetForce(3.9f, false);
        Assert.Equal(force, chart.GetForce(time, inverted), 5);
    }

    [Fact]
    public void A_chart_that_starts_late_starts_with_its_first_force()
    {
        var chart = new DefaultMinigameAggressionChartModel([new(2.5f, 0.7f), new(5, 0)]);
        Assert.Equal(0.7f, chart.GetForce(1, false), 5);
        Assert.Throws<ArgumentException>(() => new DefaultMinigameAggressionChartModel([new(0, 1)]));
    }

    [Fact]
    public void The_same_seed_draws_the_same_temper_for_good()
    {
        // These numbers may never change: recorded fights rest on them.
        var dice = new SeededDice(42);
        Assert.Equal([741, 159, 278], [dice.Below(1000), dice.Below(1000), dice.Below(1000)]);

        var temper = FishTemper.Draw(new SeededDice(42));
        Assert.Equal(temper, FishTemper.Draw(new SeededDice(42)));
        Assert.All(temper, point => Assert.InRange(point.Force, -1, 1));
    }
}
