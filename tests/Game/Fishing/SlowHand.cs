using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Tests.Fishing;

/// <summary>A hand at the reel that acts on the tension as it was a moment ago.</summary>
/// <param name="reaction">that moment, in seconds</param>
/// <param name="wantsToPull">by the tension</param>
internal sealed class SlowHand(double reaction, Func<float, bool> wantsToPull)
{
    readonly int delay = (int)(reaction * FightSimulation.StepsPerSecond);
    readonly List<float> seen = [0.5f];
    bool pressed;

    /// <summary>Pulls when the line is slack and lets go when it is tight: all that the fight asks for.</summary>
    public static SlowHand Steering(double reaction) => new(reaction, tension => tension < 0.5f);

    public void Strike(FightSimulation fight)
    {
        fight.Give(FightOrder.Reel.Press);
        pressed = true;
    }

    /// <summary>Once before each step of the fight.</summary>
    public void Hold(FightSimulation fight)
    {
        seen.Add(fight.Frame.LineTension);
        var pull = wantsToPull(seen[Math.Max(0, seen.Count - 1 - delay)]);
        if (pull != pressed)
            fight.Give(pull ? FightOrder.Reel.Press : FightOrder.Reel.Release);
        pressed = pull;
    }
}
