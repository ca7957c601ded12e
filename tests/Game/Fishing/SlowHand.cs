using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Tests.Fishing;

/// <summary>A hand at the reel that acts on what it saw a moment ago.</summary>
/// <param name="reaction">that moment, in seconds</param>
internal sealed class SlowHand(double reaction, Func<FightFrame, bool> wantsToPull)
{
    readonly int delay = (int)(reaction * FightSimulation.StepsPerSecond);
    readonly List<FightFrame> seen = [new() { LineTension = 0.5f }];
    bool pressed;

    /// <param name="wantsToPull">by the tension</param>
    public SlowHand(double reaction, Func<float, bool> wantsToPull)
        : this(reaction, (FightFrame frame) => wantsToPull(frame.LineTension)) { }

    /// <summary>Looks at the bar alone: pulls when the line is slack and lets go when it is tight.</summary>
    public static SlowHand Steering(double reaction) => new(reaction, (float tension) => tension < 0.5f);

    /// <summary>Looks at the fish, gives it what its next move asks for, and mends the rest by the bar.</summary>
    public static SlowHand Reading(double reaction) =>
        new(
            reaction,
            frame =>
                // A short move is over before one can think of what comes after it.
                (frame.Move is FishMove.Leap or FishMove.Turn ? frame.Move : frame.NextMove) switch
                {
                    FishMove.Run or FishMove.Leap => frame.LineTension < 0.32f,
                    FishMove.Dive or FishMove.Turn => frame.LineTension < 0.68f,
                    _ => frame.LineTension < 0.5f,
                }
        );

    /// <summary>Keeps the tension in the good zone, wherever that goes.</summary>
    public static SlowHand Following(double reaction) => new(reaction, frame => frame.LineTension < frame.ComboCenter);

    /// <summary>The same, and lets go a little before the tension is there: the line is slow.</summary>
    public static SlowHand Foreseeing(double reaction)
    {
        var (before, centre) = (.5f, .5f);
        return new(
            reaction,
            frame =>
            {
                // Where both will be in a third of a second if they go on like this.
                var (way, drift) = ((frame.LineTension - before) * 20, (frame.ComboCenter - centre) * 20);
                (before, centre) = (frame.LineTension, frame.ComboCenter);
                return frame.LineTension + way < frame.ComboCenter + drift;
            }
        );
    }

    /// <summary>Looks at nothing: holds and lets go, again and again.</summary>
    public static SlowHand Beating(SeededDice dice)
    {
        var (left, isHeld) = (0, false);
        return new(
            0,
            (FightFrame _) =>
            {
                if (left-- > 0)
                    return isHeld;
                left = (int)(dice.Between(0.4f, 0.6f) * FightSimulation.StepsPerSecond);
                return isHeld = !isHeld;
            }
        );
    }

    public void Strike(FightSimulation fight)
    {
        fight.Give(FightOrder.Reel.Press);
        pressed = true;
    }

    /// <summary>Once before each step of the fight.</summary>
    public void Hold(FightSimulation fight)
    {
        seen.Add(fight.Frame);
        var pull = wantsToPull(seen[Math.Max(0, seen.Count - 1 - delay)]);
        if (pull != pressed)
            fight.Give(pull ? FightOrder.Reel.Press : FightOrder.Reel.Release);
        pressed = pull;
    }

    /// <summary>From the strike to the end of the fight.</summary>
    public FightFrame Play(FightSimulation fight)
    {
        Strike(fight);
        fight.Step();
        while (fight.Frame.Status == MinigameStatus.FIGHTING)
        {
            Hold(fight);
            fight.Step();
        }
        return fight.Frame;
    }
}
