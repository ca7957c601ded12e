using Tarnhook.Features.Events;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.FishingTrips;

/// <summary>What a catch has done for the trip: how far its task is, or that the boat can sail on.</summary>
[FightPanel(FightPlace.Above, FightStage.Waiting | FightStage.Outcome)]
sealed class TripCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight)
    {
        if (
            Game.FishingTripManager.AvailableTrips.GetFirstActiveOrDefault() is not { } trip
            || !Game.FishingTripTargetManager.GetFishingTripTargetsModel(trip.Id, out var targets)
        )
            return null;
        // What counted before the cast is no news of this fish.
        var task = targets.TakeCounted();
        return task is not null && fight is { IsCaught: true, Contest: null } ? Describe(trip, task) : null;
    }

    static CatchNews Describe(FishingTripEventModel trip, FishingTripTargetModel task) =>
        task.IsCompleted
            ? new(trip.Icon?.ToDefaultEntry(), Phrasel.GetPhrasel("trip.tip"), "", Phrasel.GetPhrasel("trip.tipWhy"))
            : new(
                trip.Icon?.ToDefaultEntry(),
                trip.PlankName,
                task.HideProgress ? "" : Phrasel.GetPhrasel("trip.of", task.CurrentProgress, task.MaxProgress),
                task.Description.Text
            );
}
