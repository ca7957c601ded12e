using Tarnhook.Features.Arena;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Tests.Fishing;

public sealed class ArenaFightTests
{
    /// <summary>A fish that hangs still, so that the hand alone moves the line.</summary>
    static readonly ArenaFightTerms Still = new()
    {
        Aggression = [new(0, 0), new(60, 0)],
        FishHp = 800,
        MaxHp = 1000,
        Damage = 10,
        FirstStrikeDamage = 40,
        Duration = 20,
        StrikeDamage = 100,
        StrikeMultipliers = [1.5f, 2],
        StrikeChargeRate = .5f,
    };

    static FightFrame Fight(ArenaFightTerms terms, double seconds, FightOrder.Reel? hand = null)
    {
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        fight.Give(FightOrder.Reel.Press);
        fight.Step();
        fight.Give(hand ?? new FightOrder.Reel(0));
        while (fight.Frame.Status == MinigameStatus.FIGHTING && fight.Frame.TimeInStatus < seconds)
            fight.Step();
        return fight.Frame;
    }

    [Theory]
    [InlineData(1.9, 800 - 40 - 19, .95)]
    // Full after two seconds: it falls with its first strength and gathers anew.
    [InlineData(3, 800 - 40 - 30 - 150, .5)]
    public void A_strike_gathers_strength_while_the_line_is_held_well(double seconds, float hp, float charge)
    {
        var frame = Fight(Still, seconds);
        Assert.Equal(hp, frame.FishHp, 1f);
        Assert.Equal(charge, frame.StrikeCharge!.Value, .02f);
        Assert.Equal(1000, frame.FishMaxHp);
    }

    /// <summary>Runs and dives by turns, each after a breath.</summary>
    static IEnumerable<AggressionPoint> Hard()
    {
        for (var (time, force) = (0f, .8f); time < 20; time += 2.1f, force = -force)
        {
            yield return new(time, 0);
            yield return new(time + .7f, 0);
            yield return new(time + .95f, force);
            yield return new(time + 1.85f, force);
        }
    }

    /// <summary>The button knows where the line goes, and that a hand comes later than the word.</summary>
    [Theory]
    [InlineData(false, 7)]
    // Who looks at the bar alone wins none against it.
    [InlineData(true, 4)]
    public void Who_does_what_the_button_says_gathers_strength(bool isHard, int atLeast)
    {
        const int Fights = 12;
        var strikes = 0;
        for (ulong chart = 1; chart <= Fights; chart++)
        {
            var pulls = isHard ? [.. Hard()] : FightPlayer.Terms(chart).Aggression;
            var fight = FightPlayer
                .Cast(Still with { Aggression = pulls, FishHp = 5000 })
                .Until(MinigameStatus.WAIT_FOR_ACTION);
            fight.Happened += happened => strikes += happened.Kind == FightEventKind.CriticalStrike ? 1 : 0;
            SlowHand.TakingWordsFor(.25 + .005 * chart).Play(fight);
        }
        Assert.InRange(strikes, atLeast * Fights, 10 * Fights);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Words_beside_the_fish_never_ask_for_the_opposite_of_the_button(bool inArena)
    {
        for (ulong chart = 1; chart <= 40; chart++)
        {
            var fight = FightPlayer
                .Cast(inArena ? Still with { Aggression = [.. Hard()] } : FightPlayer.Terms(chart))
                .Until(MinigameStatus.WAIT_FOR_ACTION);
            var hand = SlowHand.TakingWordsFor(.2 + .005 * chart);
            var isTold = false;
            hand.Strike(fight);
            for (fight.Step(); fight.Frame.Status == MinigameStatus.FIGHTING; fight.Step())
            {
                var now = fight.Frame;
                // In the arena the fish itself does neither. Before a turn one lets go, and then pulls.
                foreach (var move in inArena ? new[] { now.Told, now.Move } : [now.Told])
                    if (move is not (FishMove.Rest or FishMove.Turn))
                    {
                        isTold = true;
                        Assert.Equal(move != FishMove.Dive, now.Word is HandOrder.LetGo or HandOrder.HandsOff);
                    }
                hand.Hold(fight);
            }
            Assert.True(isTold);
        }
    }

    /// <summary>A hand that is called back while the fish is in the air would have been told two things.</summary>
    [Fact]
    public void One_lets_go_while_the_fish_is_in_the_air()
    {
        const float InTheAir = .95f;
        AggressionPoint[] leap = [new(0, 0), new(1, 0), new(1.1f, .94f), new(1.6f, .94f), new(2, 0)];
        var pulls = Enumerable
            .Range(0, 9)
            .SelectMany(round => leap.Select(pull => pull with { Time = pull.Time + 2 * round }));
        var fight = FightPlayer
            .Cast(Still with { Aggression = [.. pulls], FishHp = 5000 })
            .Until(MinigameStatus.WAIT_FOR_ACTION);
        var hand = SlowHand.TakingWordsFor(.3);
        var (left, all, pulled) = (0f, 0, 0);
        fight.Happened += happened => left = happened.Kind == FightEventKind.Leap ? InTheAir : left;
        hand.Strike(fight);
        for (fight.Step(); fight.Frame.Status == MinigameStatus.FIGHTING; fight.Step())
        {
            if ((left -= (float)FightSimulation.StepSeconds) > 0)
                (all, pulled) = (all + 1, pulled + (fight.Frame.Word == HandOrder.LetGo ? 0 : 1));
            hand.Hold(fight);
        }
        Assert.InRange(all, 400, 600);
        Assert.InRange(pulled / (float)all, 0, .3f);
    }

    [Fact]
    public void A_server_need_tell_neither_of_strikes_nor_of_an_end()
    {
        var frame = Fight(Still with { StrikeMultipliers = [], Duration = 0 }, 3);
        Assert.Equal((MinigameStatus.FIGHTING, null, null), (frame.Status, frame.StrikeCharge, frame.TimeLeft));
    }

    [Theory]
    [InlineData(5000, 0f, 1f, MinigameEndReason.TIME, MinigameResult.FAILURE)]
    [InlineData(300, 0f, 1f, MinigameEndReason.FISH_DEAD, MinigameResult.SUCCESS)]
    [InlineData(5000, 1f, 1f, MinigameEndReason.LINE_BREAK, MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH)]
    [InlineData(5000, -1f, -1f, MinigameEndReason.LINE_BREAK, MinigameResult.FAILURE_LINE_TENSION_TOO_LOW)]
    public void It_ends_by_time_strength_or_line(
        float hp,
        float pull,
        float force,
        string reason,
        MinigameResult result
    )
    {
        var terms = Still with { FishHp = hp, MaxHp = hp };
        if (pull != 0)
            terms = terms with { Aggression = [new(0, force), new(60, force)] };
        var frame = Fight(terms, 30, new(pull));
        Assert.Equal((reason, result), (frame.EndReason, frame.Result));
        var stats = Assert.IsType<ArenaStats>(frame.Own);
        Assert.Equal(reason == MinigameEndReason.LINE_BREAK, stats.LineBreak);
        Assert.Equal(hp - frame.FishHp, stats.TotalDamage, .01f);
        Assert.Equal(reason == MinigameEndReason.TIME ? 20_000 : stats.Duration, stats.Duration);

        var model = new SimpleMinigameModel(new(), new()).SetFish(new("fish", default, hp, hp, 1, null));
        model.Follow(frame);
        Assert.Equal(reason, model.EndReason);
    }

    [Fact]
    public void Whoever_misses_the_bite_is_told_so()
    {
        var fight = FightPlayer.Cast(Still).Until(MinigameStatus.FINISHED);
        var model = new SimpleMinigameModel(new(), new());
        model.Follow(fight.Frame);
        Assert.Equal(MinigameEndReason.FAILED_TO_HOOK, model.EndReason);
    }
}
