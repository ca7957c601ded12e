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

    /// <summary>Looks at the bar alone, as it is seen: does something only when the float has left the green.</summary>
    public static SlowHand InTheGreen(double reaction)
    {
        var pulls = true;
        return new(
            reaction,
            (FightFrame frame) =>
            {
                var off = frame.TensionOnScreen - frame.ComboCenter;
                return pulls = Math.Abs(off) > frame.ComboSize / 2 + 1e-4f ? off < 0 : pulls;
            }
        );
    }

    /// <summary>Does what the button says, as soon as it says so, and else keeps the tension by the bar.</summary>
    public static SlowHand Obeying(double reaction)
    {
        return new(
            reaction,
            frame =>
                frame.Word switch
                {
                    HandOrder.LetGo or HandOrder.HandsOff => false,
                    HandOrder.Hold or HandOrder.OnePull => true,
                    _ => frame.LineTension < 0.5f,
                }
        );
    }

    /// <summary>Looks at nothing but the word on the button.</summary>
    public static SlowHand TakingWordsFor(double reaction)
    {
        return new(reaction, frame => frame.Word is HandOrder.ReelIn or HandOrder.Hold or HandOrder.OnePull);
    }

    /// <summary>The same, and gives one pull as one presses a button: it is off the reel again at once.</summary>
    public static SlowHand Tapping(double reaction)
    {
        const float Tap = .12f;
        var (word, since) = (default(HandOrder), 0f);
        return new(
            reaction,
            frame =>
            {
                if (frame.Word != word)
                    (word, since) = (frame.Word, frame.TimeInStatus);
                return word switch
                {
                    HandOrder.OnePull => frame.TimeInStatus - since < Tap,
                    var order => order is HandOrder.ReelIn or HandOrder.Hold,
                };
            }
        );
    }

    /// <summary>Does what the button says once that has stood for so long, and begins to read anew with each other word.</summary>
    public static SlowHand Spelling(double reaction)
    {
        var (word, since, pulls) = (default(HandOrder), 0f, true);
        return new(
            0,
            (FightFrame frame) =>
            {
                if (frame.Word != word)
                    (word, since) = (frame.Word, frame.TimeInStatus);
                if (frame.TimeInStatus - since >= reaction)
                    pulls = word is HandOrder.ReelIn or HandOrder.Hold or HandOrder.OnePull;
                return pulls;
            }
        );
    }

    /// <summary>Looks at the fish and does what its moves ask for, as they begin; for the rest it keeps the tension by the bar.</summary>
    /// <param name="slips">how often it takes a move for none</param>
    public static SlowHand Reading(double reaction, SeededDice dice, double slips = 0.04)
    {
        const float Answer = 1.45f;
        var (move, isSeen, aim, since) = (FishMove.Rest, false, 0f, 0f);
        return new(
            reaction,
            frame =>
            {
                // What is shown before it comes can be met to the moment, within a little.
                var comes = frame.NextMove != FishMove.Rest;
                var next = comes ? frame.NextMove : frame.Move;
                if (next != move)
                    (move, isSeen, aim, since) = (next, !dice.Chance(slips), dice.Between(-0.08f, 0.08f), 0);
                var left = comes ? frame.NextMoveIn - (float)reaction - aim : 0;
                if (!comes)
                    since += (float)FightSimulation.StepSeconds;
                var steers = frame.LineTension < 0.5f;
                // Whoever hears the line groan looks at nothing else.
                return !isSeen || left > 0.25f || frame.LineBreakProgress > 0.1f
                    ? steers
                    : move switch
                    {
                        FishMove.Run => left <= 0 && since < Answer ? false : frame.LineTension < 0.4f,
                        FishMove.Dive => left <= 0 && since < Answer || frame.LineTension < 0.6f,
                        FishMove.Leap => left > 0 && steers,
                        FishMove.Turn => left <= 0 && (since < 0.3f || steers),
                        _ => steers,
                    };
            }
        );
    }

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

    /// <summary>Looks at nothing and rests: gives a short pull every few seconds.</summary>
    public static SlowHand Dozing(SeededDice dice)
    {
        const float Pull = .4f;
        var next = dice.Between(.5f, 3);
        return new(
            0,
            (FightFrame frame) =>
            {
                if (frame.TimeInStatus > next + Pull)
                    next += dice.Between(2, 4);
                return frame.TimeInStatus > next;
            }
        );
    }

    /// <summary>Looks at nothing and holds on: lets go for a moment every second.</summary>
    public static SlowHand Ticking(SeededDice dice)
    {
        var phase = dice.Fraction();
        return new(0, (FightFrame frame) => (frame.TimeInStatus + phase) % 1 < .9f);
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
