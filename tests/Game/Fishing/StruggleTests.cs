using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Tests.Fishing;

/// <summary>The rules between strike and landing, at their edges.</summary>
public class StruggleTests
{
    // The fish alone makes the tension: 1.3 at full force, far beyond the end of the bar.
    static readonly FightTuning FishOnly = FightPlayer.Brisk with { ReelTensionImpact = 0 };
    static readonly AggressionPoint[] Full = [new(0, 1), new(60, 1)];

    static FightSimulation Strike(FightTerms terms, FightTuning? tuning = null)
    {
        var fight = FightPlayer.Cast(terms, tuning ?? FishOnly).Until(MinigameStatus.WAIT_FOR_ACTION);
        fight.Give(FightOrder.Reel.Press);
        fight.Step();
        return fight;
    }

    static int StepsOfFighting(FightSimulation fight)
    {
        var steps = 1;
        for (; fight.Frame.Status == MinigameStatus.FIGHTING; steps++)
            fight.Step();
        return steps;
    }

    [Fact]
    public void The_line_bears_its_time_and_not_a_step_more()
    {
        var fight = Strike(new() { Aggression = Full, LineBreakDuration = 0.5f });
        // He has struck as he was told to: the strain starts after 69 steps, and 30 later it has lasted exactly half a second.
        Assert.Equal(101, StepsOfFighting(fight));
        Assert.Equal(MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH, fight.Frame.Result);
    }

    [Fact]
    public void A_tap_that_is_over_within_a_frame_is_felt()
    {
        var fight = Strike(new() { Aggression = [new(0, 0), new(60, 0)] });
        fight.Give(FightOrder.Reel.Release);
        for (var i = 0; i < 60; i++)
            fight.Step();
        var slack = fight.Frame.ReelTension;
        fight.Give(FightOrder.Reel.Press);
        fight.Give(FightOrder.Reel.Release);
        fight.Step();
        Assert.True(fight.Frame.InputPressed);
        for (var i = 0; i < 6; i++)
            fight.Step();
        Assert.True(fight.Frame.ReelTension > slack + .2f);
        Assert.False(fight.Frame.InputPressed);
    }

    [Fact]
    public void A_moment_of_rest_mends_the_line()
    {
        AggressionPoint[] waves = [new(0, 1), new(0.4f, 1), new(0.45f, 0), new(0.5f, 1), new(0.9f, 1)];
        var fight = Strike(new() { Aggression = waves, LineBreakDuration = 0.9f });
        StepsOfFighting(fight);
        Assert.Equal(MinigameResult.SUCCESS, fight.Frame.Result);
    }

    [Fact]
    public void A_fish_beaten_as_the_line_breaks_is_caught()
    {
        var terms = new FightTerms
        {
            Aggression = Full,
            LineBreakDuration = 0.3f,
            FishHp = 30,
        };
        // 20 hit points after the strike, at 60 a second: beaten in step 20, the one that breaks the line.
        var fight = Strike(terms with { Damage = 60 });
        Assert.Equal(20, StepsOfFighting(fight));
        Assert.Equal(MinigameResult.SUCCESS, fight.Frame.Result);
    }

    [Theory]
    [InlineData(100, 10, 10)]
    [InlineData(73, 5, 7.3f)]
    [InlineData(8, 10, 10)]
    public void A_fight_lasts_as_long_as_the_server_reckons(float hp, float firstStrike, float damage)
    {
        var terms = new FightTerms { Aggression = [new(0, 0), new(9, 0)] };
        var fight = Strike(terms with { FishHp = hp, FirstStrikeDamage = firstStrike, Damage = damage });
        var seconds = StepsOfFighting(fight) * FightSimulation.StepSeconds;
        var reckoned = FightLength.Seconds(hp, firstStrike, damage);
        Assert.InRange(seconds, reckoned, reckoned + 1.01 * FightSimulation.StepSeconds);
    }

    [Fact]
    public void A_beginner_has_all_the_time_to_mend_the_tension()
    {
        var terms = new FightTerms { Aggression = [new(0, 0), new(1, 1), new(9, 1)], IsWarningTutorial = true };
        var fight = Strike(terms, FightPlayer.Brisk);
        while (!fight.Frame.IsHeld)
            fight.Step();
        var (hp, time) = (fight.Frame.FishHp, fight.Frame.TimeInStatus);
        for (var i = 0; i < 1000; i++)
            fight.Step();
        Assert.Equal((hp, time, true), (fight.Frame.FishHp, fight.Frame.TimeInStatus, fight.Frame.IsHeld));
        Assert.Equal(1, fight.Frame.WarningsTooHigh);

        fight.Give(FightOrder.Reel.Release);
        for (var i = 0; i < 60; i++)
            fight.Step();
        Assert.False(fight.Frame.IsHeld);
        Assert.True(fight.Frame.FishHp < hp);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void A_fish_that_waits_is_neither_landed_nor_lost_by_a_hand_that_rests(float force)
    {
        AggressionPoint[] moves = [new(0, 0), new(1, 0), new(1.2f, force), new(2.8f, force), new(3.2f, 0), new(4, 0)];
        var fight = Strike(
            new()
            {
                Aggression = moves,
                LineMax = 63,
                WaitsForPull = true,
            },
            FightPlayer.Brisk
        );
        for (var pulls = 0; pulls < 2; pulls++)
        {
            fight.Give(FightOrder.Reel.Release);
            for (var i = 0; i < 1000; i++)
                fight.Step();
            var hp = fight.Frame.FishHp;
            Assert.Equal((true, HandOrder.ReelIn), (fight.Frame.IsHeld, fight.Frame.Order));
            fight.Give(FightOrder.Reel.Press);
            for (var i = 0; i < 25; i++)
                fight.Step();
            Assert.False(fight.Frame.IsHeld);
            Assert.True(fight.Frame.FishHp < hp);
        }
    }

    [Fact]
    public void Nobody_is_warned_of_a_line_that_has_broken()
    {
        var fight = Strike(new() { Aggression = Full, LineBreakDuration = 0.5f });
        var isWarned = false;
        while (fight.Frame.Status == MinigameStatus.FIGHTING)
        {
            isWarned = fight.Frame.WarnedOf != LineTensionState.NORMAL;
            fight.Step();
        }
        Assert.True(isWarned);
        Assert.Equal(LineTensionState.NORMAL, fight.Frame.WarnedOf);
    }

    /// <summary>It makes every line tight for a moment.</summary>
    [Fact]
    public void Nobody_is_warned_of_his_own_strike()
    {
        var fight = Strike(FightPlayer.Terms(1), new());
        List<FightEventKind> heard = [];
        fight.Happened += happened => heard.Add(happened.Kind);
        while (fight.Frame.TimeInStatus < .9f)
            fight.Step();
        Assert.True(fight.Frame.LineTension > .9f);
        Assert.DoesNotContain(FightEventKind.TensionTooHigh, heard);
    }

    [Fact]
    public void Whoever_reels_in_for_a_fish_that_waits_has_not_missed_its_turn()
    {
        AggressionPoint[] turn =
        [
            new(0, 0),
            new(1.2f, 0),
            new(1.35f, -.62f),
            new(1.9f, -.62f),
            new(2.25f, 0),
            new(9, 0),
        ];
        var fight = Strike(
            new()
            {
                Aggression = turn,
                LineMax = 63,
                WaitsForPull = true,
            },
            FightPlayer.Brisk
        );
        List<FightEventKind> heard = [];
        fight.Happened += happened => heard.Add(happened.Kind);
        fight.Give(FightOrder.Reel.Release);
        for (var i = 0; i < 300; i++)
            fight.Step();
        Assert.Equal((true, HandOrder.ReelIn), (fight.Frame.IsHeld, fight.Frame.Order));
        fight.Give(FightOrder.Reel.Press);
        for (var i = 0; i < 90; i++)
            fight.Step();
        Assert.Contains(FightEventKind.MoveAnswered, heard);
        Assert.DoesNotContain(FightEventKind.MoveMissed, heard);
    }

    /// <summary>He has missed the pull that it wanted, and is at it again already.</summary>
    [Fact]
    public void A_fish_that_waits_does_not_wait_for_a_hand_that_holds_on()
    {
        AggressionPoint[] moves = [new(0, 0), new(1, 0), new(1.05f, -1), new(1.9f, -1), new(2, 0), new(6, 0)];
        var fight = Strike(new() { Aggression = moves, WaitsForPull = true }, FightPlayer.Brisk);
        var isSlack = false;
        for (var i = 0; i < 200 && fight.Frame.Status == MinigameStatus.FIGHTING; i++)
        {
            fight.Step();
            isSlack |= fight.Frame.LineTension < 0;
            Assert.False(fight.Frame.IsHeld);
        }
        Assert.True(isSlack);
    }

    [Fact]
    public void A_beginner_lands_a_fish_that_is_beaten_as_the_line_comes_into_danger()
    {
        var terms = new FightTerms { Aggression = [new(0, 0), new(1, 1), new(9, 1)], IsWarningTutorial = true };
        var fight = Strike(terms, FightPlayer.Brisk);
        var steps = 1;
        for (; !fight.Frame.IsHeld; steps++)
            fight.Step();
        // The last of its strength goes in that step.
        var hp = terms.FirstStrikeDamage + terms.Damage * steps / FightSimulation.StepsPerSecond;
        Strike(terms with { FishHp = hp - 0.01f }, FightPlayer.Brisk).Until(MinigameStatus.PULL_OUT);
    }

    [Fact]
    public void The_combo_never_exceeds_what_the_server_allows()
    {
        var terms = new FightTerms { Aggression = [new(0, 0), new(9, 0)], MaxComboFraction = 0.4f };
        var fight = Strike(terms);
        var events = new List<FightEvent>();
        fight.Happened += events.Add;
        StepsOfFighting(fight);
        Assert.Equal(0.4f, fight.Frame.ComboProgressFraction, 5);
        Assert.Single(events, e => e.Kind == FightEventKind.ComboFull);
        var praised = events.Where(e => e.Kind == FightEventKind.ComboGrew).Select(e => (int)e.Value);
        Assert.Equal(Enumerable.Range(1, fight.Frame.RecordCombo), praised);
    }
}
