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
        // What counted before the cast is no news of this fish.
        var counted = Game
            .FishingTripManager.AvailableTrips.AllEvents.Where(trip => trip.Status.State == EventState.Active)
            .Select(trip =>
                Game.FishingTripTargetManager.GetFishingTripTargetsModel(trip.Id, out var targets)
                && targets.TakeCounted() is { } task
                    ? Describe(trip, task)
                    : null
            )
            .ToList();
        return fight is { IsCaught: true, Contest: null } ? counted.Find(news => news is not null) : null;
    }

    CatchNews Describe(FishingTripEventModel trip, FishingTripTargetModel task) =>
        task.IsCompleted
            ? new(trip.Icon?.ToDefaultEntry(), Phrasel.GetPhrasel("trip.tip"), "", Phrasel.GetPhrasel("trip.tipWhy"))
            {
                Open = () => Game.FishingTripManager.OpenFishingTrip(trip.Id),
            }
            : new(
                trip.Icon?.ToDefaultEntry(),
                trip.PlankName,
                task.HideProgress ? "" : Phrasel.GetPhrasel("trip.of", task.CurrentProgress, task.MaxProgress),
                task.Description.Text
            );
}
