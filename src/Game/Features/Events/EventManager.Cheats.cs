using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

// For makers.
public sealed partial class EventManager
{
    async Task<IEnumerable<string>> ActiveEvents() =>
        (await SendRequest<GetActiveEventsResponse>(new GetActiveEventsRequest())).eventIds;

    [Cheat(CheatTab.DEBUG, 14, "SET EVENT POINTS")]
    public void SetEventPoints([From(nameof(ActiveEvents))] string eventId, uint score = 1000)
    {
        if (eventId.Length == 0)
            throw new CheatException("Choose one of the events that are on");
        SendNotification(new SetEventScoreRequest { eventId = eventId, score = score });
    }
}
