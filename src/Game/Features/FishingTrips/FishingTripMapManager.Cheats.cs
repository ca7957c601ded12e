using Tarnhook.Debug;

namespace Tarnhook.Features.FishingTrips;

// For makers: most of it is for the trip that is open.
public sealed partial class FishingTripMapManager
{
    FishingTripWindowState Trip => Game.Top<FishingTripWindowState>();

    [Cheat(CheatTab.FEATURES, 31, "TOGGLE LABELS")]
    public bool DebugToggleLabels() =>
        CurrentMap?.Scene?.DebugToggleLabels() ?? throw new CheatException("No trip is open");

    [Cheat(CheatTab.FEATURES, 37, "ACTIVATE_TARGET")]
    public void DebugActivateTarget() => Trip.DebugActivateTarget();

    [Cheat(CheatTab.FEATURES, 38, "COMPLETE_TARGET")]
    public void DebugCompleteTarget() => Trip.DebugCompleteTarget();

    [Cheat(CheatTab.FEATURES, 39, "ACTIVATE_MAIN_TARGET")]
    public void DebugActivateMainTarget() => Trip.DebugActivateMainTarget();

    [Cheat(CheatTab.FEATURES, 40, "COMPLETE_MAIN_TARGET")]
    public void DebugCompleteMainTarget() => Trip.DebugCompleteMainTarget();

    [Cheat(CheatTab.FEATURES, 41, "COMPLETE_MAP")]
    public void DebugCompleteAll()
    {
        Trip.DebugCompleteAll();
        Game.KilnReporter.Show(false);
    }

    [Cheat(CheatTab.FEATURES, 42, "INSTANT_TRAVEL")]
    public bool DebugToggleInstantTravel()
    {
        MapDebugSettings.SetInstantTravel(!MapDebugSettings.InstantTravel);
        return MapDebugSettings.InstantTravel;
    }
}
