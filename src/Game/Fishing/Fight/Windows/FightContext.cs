using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the windows of a fight need.</summary>
public class FightContext : TarnhookContext;

/// <summary>Any window of a fight, from the cast to its outcome.</summary>
public interface IFightWindowState : IState;

/// <summary>A window in which a fish is fought.</summary>
public interface IMinigameWindowState : IFightWindowState;

/// <summary>A window in which the player waits for the bite.</summary>
public interface IMinigameWaitForCatchState : IFightWindowState;

/// <summary>A window that tells how a fight has ended.</summary>
public interface IMinigameOutcomeState : IFightWindowState
{
    /// <summary>Seconds before it can be left: a tap that is left over from the fight costs nobody the sight of his catch.</summary>
    const float Standing = .8f;
}

/// <summary>
/// Tells who wants to go on from who still taps for the fight: the latter has to see how it has ended, too. He may go on all
/// the same, if he never stops.
/// </summary>
/// <param name="last">When he has last pressed.</param>
/// <param name="isMatch">Against others every second counts: there only hammering has to wait.</param>
public sealed class LastTaps(float last, bool isMatch = false)
{
    /// <summary>Seconds between two taps for the fight: who pauses for longer has seen that it is over.</summary>
    const float Pause = .8f;

    /// <summary>Whoever presses so quickly doesn't read, whenever he has begun.</summary>
    const float Hammering = .45f;

    /// <summary>Seconds for which they see it.</summary>
    const float Standing = 2.2f;

    bool goOn = !isMatch;

    /// <summary>To be asked at each press.</summary>
    /// <param name="seen">seconds for which there has been something to read</param>
    /// <param name="standing">after so many a press that stands alone is meant</param>
    public bool IsMeant(float seen, float standing)
    {
        var pause = Clock.Now - last;
        last = Clock.Now;
        goOn &= pause < Pause;
        return seen >= (goOn || pause < Hammering ? Standing : standing);
    }
}
