using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Features.FishingTrips;

/// <summary>During a trip the board is about it; what else is on lies below. The events bring the trip, like any other.</summary>
[MainScreenElement(ElementType.FishingTripButton)]
sealed class FishingTripButtonFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        EventsMsPanelView,
        EventsMsPanelViewModel,
        FishingTripButtonController,
        MainScreenContext
    >
{
    protected override Template<EventsMsPanelView> Template => EventsMsPanelView.Element;
}

/// <inheritdoc cref="FishingTripButtonFacadeBehaviour"/>
sealed class FishingTripButtonController : EventsMsPanelController
{
    protected override IEnumerable<EventModel> Shown =>
        Events.AllEvents.FirstOrDefault(each => each is FishingTripEventModel { Status.State: EventState.Active })
            is { } trip
            ? [trip, .. Events.EventsOnMainscreen]
            : [];
}
