using Tarnhook.Features.Events;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Cups;

/// <summary>What a catch has brought the clan in today's match of the cup.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class CupCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight) =>
        fight is { IsCaught: true, Contest: null }
        && Game.CupManager is { CurrentCup: { } cup, CurrentMatch: { } match }
        && match.GainIn(fight) is > 0 and var gain
            ? new(cup.Icon?.ToDefaultEntry(), cup.Title, Phrasel.GetPhrasel("events.won", gain), match.Standing)
            : null;
}
