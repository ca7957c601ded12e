using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Events;

/// <summary>What a catch has brought in a derby or in an hour of one's own, and what to do there next.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class EventCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight) =>
        fight is { IsCaught: true, Contest: null }
        && Game.ShortEventManager.AllEvents.Values.MaxBy(each => each.GainIn(fight)) is { } model
        && model.GainIn(fight) is > 0 and var gain
            ? new(
                model.Icon?.ToDefaultEntry(),
                model.PlankName,
                Phrasel.GetPhrasel("events.won", gain),
                model.NextAim ?? ""
            )
            : null;
}
