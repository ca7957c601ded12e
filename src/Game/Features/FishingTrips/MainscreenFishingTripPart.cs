using Tarnhook.Features.MainScreen;

namespace Tarnhook.Features.FishingTrips;

/// <summary>
/// Keeps the panel of the trip in a window that stands in for the main screen:
/// <c>RegisterPart(new MainscreenFishingTripPart(panel))</c> in its <c>CreateParts</c>.
/// </summary>
public sealed class MainscreenFishingTripPart(MainscreenFishingTripPanel panel) : WindowStatePart
{
    string shown = "";

    FishingTripManager Trips => ((Game)Game).FishingTripManager;

    public override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(panel.Clicked, () => Trips.OpenFishingTrip(shown));
        Dispatcher.RegisterEvent(Trips.EventListChanged, Refresh);
    }

    public override void OnStartState()
    {
        base.OnStartState();
        panel.Disable();
    }

    public override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
    }

    void Refresh()
    {
        var trip = Trips.AvailableTrips.GetFirstActiveOrDefault();
        if (trip is null)
            panel.Disable();
        else if (trip.Id != shown)
            panel.Setup(trip);
        shown = trip?.Id ?? "";
    }
}
