using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>
/// Which danger of the line is called out. Whoever does already what helps against it is not told to: before he had read that,
/// the line might want the opposite of him.
/// </summary>
public struct WarningWord
{
    /// <summary>From then on he has to know, whatever he does.</summary>
    const float Strained = .35f;

    public LineTensionState Danger { get; private set; }

    public void Follow(in FightFrame now)
    {
        var danger = now.Warning;
        // The word on the button waits then, too, and both say the same. What the fish does is told in the same place.
        if (now.AsksSoon && (danger != LineTensionState.NORMAL || now.Told == FishMove.Rest))
            return;
        var isHelping =
            danger == LineTensionState.WARNING_TOO_LOW ? now.TargetReelTension >= 1 : now.TargetReelTension <= 0;
        // What has been called out stands until it is over. While the time waits for him he has to know why.
        var canWait = danger != Danger && now is { LineBreakProgress: < Strained, IsHeld: false };
        Danger = isHelping && canWait ? LineTensionState.NORMAL : danger;
    }
}
