using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Events;

/// <summary>
/// What a catch has brought in a derby or in an hour of one's own, and what to do there next. The one that opens the hour
/// says that it has begun.
/// </summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class EventCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight)
    {
        if (fight is not { IsCaught: true, Contest: null })
            return null;
        var events = Game.ShortEventManager.AllEvents.Values;
        if (events.FirstOrDefault(each => each.OpenedBy == fight) is { } begun)
            return Describe(begun, MinutesOf(begun.Status.EndTime), Phrasel.GetPhrasel("events.begun"));
        return events.MaxBy(each => each.GainIn(fight)) is { } model && model.GainIn(fight) is > 0 and var gain
            ? Describe(
                model,
                Phrasel.GetPhrasel("events.won", gain),
                model.NextAim is { } aim ? Phrasel.GetPhrasel("events.nextAim", aim) : ""
            )
            : null;
    }

    static CatchNews Describe(ShortEventModel model, string gain, string text) =>
        new(model.Icon?.ToDefaultEntry(), model.PlankName, gain, text);

    /// <summary>A few seconds have gone already.</summary>
    static string MinutesOf(TimeModel end) =>
        Timer.GetTimeStringInPeriod(end.TimeToEnd + Timer.MINUTE / 2f, Timer.MINUTE);
}
