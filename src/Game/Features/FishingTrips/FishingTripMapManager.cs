using Tarnhook.Features.FishingTrips;

namespace Tarnhook
{
    public partial class Game
    {
        public FishingTripMapManager FishingTripMapManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.FishingTrips
{
    /// <summary>Has the one map that can be open.</summary>
    public sealed partial class FishingTripMapManager : AbstractRequestGameManager
    {
        public MapDebugSettings MapDebugSettings { get; } = new();

        /// <summary>None when no map is open.</summary>
        public MapManager? CurrentMap { get; private set; }

        /// <summary>Closes the one that is open, also that of the same trip.</summary>
        /// <returns>None when it has no pictures, or was closed meanwhile.</returns>
        public async Task<(bool IsCancelled, MapManager? Map)> LoadMapAndOpen(
            FishingTripEventModel trip,
            FishingTripTargetsModel targets,
            FishingTripRewardsModel rewards
        )
        {
            CloseMap(CurrentMap);
            var map = CurrentMap = new(MapDebugSettings);
            var (isCancelled, isLoaded) = await map.LoadDependencies(trip, targets, rewards);
            return (isCancelled, isLoaded ? map : null);
        }

        /// <summary>A window that goes late does not close the map of the one that has taken its place.</summary>
        public void CloseMap(MapManager? map)
        {
            if (map is null || map != CurrentMap)
                return;
            map.Close();
            CurrentMap = null;
        }

        /// <summary>Sends the boat to a task.</summary>
        public void GoToTarget(string targetId) => CurrentMap?.Protocol.GoToTarget.Invoke(targetId);

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            CloseMap(CurrentMap);
        }

        public void DebugSetInstantTravel(bool isActive) => MapDebugSettings.SetInstantTravel(isActive);
    }
}
