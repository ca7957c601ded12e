using Tarnhook.Localization;

namespace Tarnhook.Features.Duels;

/// <summary>Something that turns a match, called out over the water.</summary>
/// <param name="IsGood">For the player.</param>
public sealed record MatchCall(string Text, bool IsGood);

/// <summary>
/// Notices what is worth being called out: who has taken the lead, that the end is near, and that the fish on the hook
/// counts all the same.
/// </summary>
public sealed class MatchCalls(MatchOfTwo match)
{
    const float Shown = 1.8f;

    /// <summary>There is time for one more cast.</summary>
    const float OneMoreCast = 30;

    readonly ShownInTurn<MatchCall> calls = new();
    DuelWinningStatus? lead;
    float secondsBefore;

    /// <summary>The player has a fish on the hook.</summary>
    public bool IsFighting { get; set; }

    public MatchCall? Now
    {
        get
        {
            float left = match.SecondsLeft;
            if (!match.Paused && left <= OneMoreCast && secondsBefore > OneMoreCast)
                Call(Phrasel.GetPhrasel("duel.call.oneMore"), isGood: true);
            else if (IsFighting && left <= 0 && secondsBefore > 0)
                Call(Phrasel.GetPhrasel("duel.call.lastFish"), isGood: true);
            secondsBefore = left;
            return calls.Now;
        }
    }

    /// <summary>The points may have changed. How it stood when one began to look is no news.</summary>
    public void Judge()
    {
        var now = match.Near.Status;
        if (now == lead)
            return;
        var before = lead;
        lead = now;
        if (before is null || match.IsOver)
            return;
        var name = Label.Escape(match.Far.Profile.Name);
        Call(
            now switch
            {
                DuelWinningStatus.PLAYER_WINNING => Phrasel.GetPhrasel("duel.call.lead"),
                DuelWinningStatus.OPPONENT_WINNING => Phrasel.GetPhrasel("duel.call.behind", name),
                _ => Phrasel.GetPhrasel("duel.call.even"),
            },
            now != DuelWinningStatus.OPPONENT_WINNING
        );
    }

    /// <summary>Older news than this is none.</summary>
    void Call(string text, bool isGood)
    {
        calls.Clear();
        calls.Add(new(text, isGood), Shown);
    }
}
