using Tarnhook.Features.Monsters;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules;

namespace Tarnhook.Tests.Fishing;

public sealed class MonsterFightTests
{
    const float Strength = 1000;

    /// <summary>From the left to the right in two seconds, a second's rest, and back.</summary>
    static readonly FishMovementPoint[] way = [new(0, 0, 1), new(2, 1, 1), new(3, 1, 0), new(5, 0, 1)];

    static readonly MonsterFightTerms terms = new()
    {
        MaxHp = Strength,
        FishHp = Strength / 2,
        Damage = 20,
        FirstStrikeDamage = 0,
        LineBreakDuration = 3,
        Movement = way,
        StrikeDamage = 50,
        StrikeMultipliers = [1],
        StrikeChargeRate = 1 / 3f,
    };

    static (MinigameResult Result, MonsterStats Stats, float Seconds) Fight(
        MonsterFightTerms terms,
        Func<MonsterMoment, float> hand
    )
    {
        var rules = terms.Begin(new(new(), default, new SeededDice(1), _ => { }));
        for (int step = 1; step < 600 * FightSimulation.StepsPerSecond; step++)
        {
            var aim = hand((MonsterMoment)rules.Show(new()).Own!);
            if (rules.Step(new(2 * aim - 1), HandOrder.ReelIn) is not MinigameResult.NONE and var result)
                return (result, ((MonsterMoment)rules.Show(new()).Own!).Stats!, step / 60f);
        }
        throw new TimeoutException("it never ends");
    }

    [Theory]
    [InlineData(.5f, .25f, 1)]
    [InlineData(2.5f, 1, 0)]
    [InlineData(4, .5f, 1)]
    [InlineData(5.5f, .25f, 1)]
    public void A_way_to_swim_goes_round(float time, float position, float force)
    {
        var movement = new FishMovementModel(way);
        Assert.Equal(position, movement.GetPosition(time), 3);
        Assert.Equal(force, movement.GetForce(time));
    }

    /// <param name="lineHolds">A design need not say how long.</param>
    [Theory]
    [InlineData(3)]
    [InlineData(0)]
    public void Who_stays_above_it_wins_and_each_strike_takes_as_much_as_it_says(float lineHolds)
    {
        var (result, stats, seconds) = Fight(terms with { LineBreakDuration = lineHolds }, moment => moment.Fish);
        Assert.Equal(MinigameResult.SUCCESS, result);
        Assert.Equal(Strength / 2, stats.TotalDamage, 1);
        Assert.InRange(seconds, 12, 20);
        Assert.InRange(stats.TimeInPerfect, 1, stats.Duration - 1000);
        Assert.Equal(0, stats.TimeInTooHigh + stats.TimeInTooLow);
        Assert.Equal(Strength / 2, 50 * stats.CriticalStrikes.Count + 20 * stats.TimeInPerfect / 1000f, 50f);
    }

    [Fact]
    public void Beside_it_the_line_breaks_after_its_time_and_a_strong_one_lets_the_monster_recover()
    {
        var still = terms with { Movement = [new(0, .9f, 1), new(1, .9f, 1)] };
        var broken = Fight(still, _ => .1f);
        Assert.Equal((MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH, true), (broken.Result, broken.Stats.LineBreak));
        Assert.Equal(3, broken.Seconds, 1);

        var gone = Fight(still with { LineBreakDuration = 60, HpIncrease = .1f }, _ => .1f);
        Assert.Equal(MinigameResult.FAILURE, gone.Result);
        Assert.Equal(5, gone.Seconds, 1);
        Assert.Equal(-Strength / 2, gone.Stats.TotalDamage, 1);
    }

    [Fact]
    public void While_it_rests_nothing_is_lost()
    {
        var resting = terms with { Movement = [new(0, .9f, 0), new(1, .9f, 0)] };
        var (result, stats, _) = Fight(resting, _ => .1f);
        Assert.Equal(MinigameResult.SUCCESS, result);
        Assert.Equal(0, stats.TimeInPerfect);
        Assert.Equal(10, stats.CriticalStrikes.Count);
    }

    [Fact]
    public void While_it_rests_the_line_recovers()
    {
        // Two seconds of pull each time, where the line holds three.
        var restless = terms with
        {
            Movement = [new(0, .9f, 1), new(2, .9f, 1), new(3, .9f, 0)],
            HpIncrease = .1f,
        };
        Assert.Equal(MinigameResult.FAILURE, Fight(restless, _ => .1f).Result);
    }

    [Fact]
    public void A_hunt_in_which_neither_gains_is_won_soon_after_the_monster_has_tired()
    {
        const float Part = .25f;
        var even = terms with
        {
            Movement = [new(0, .5f, 1), new(1, .5f, 1)],
            StrikeMultipliers = [],
            HpIncrease = terms.Damage * (1 - Part) / Part / Strength,
        };
        int step = 0;
        // Beside it for a part of each second.
        var (result, _, seconds) = Fight(
            even,
            _ => step++ % FightSimulation.StepsPerSecond < Part * FightSimulation.StepsPerSecond ? .1f : .5f
        );
        Assert.Equal(MinigameResult.SUCCESS, result);
        Assert.InRange(seconds, 40, 60);
    }
}
