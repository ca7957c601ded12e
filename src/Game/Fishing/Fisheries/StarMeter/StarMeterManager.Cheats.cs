using Tarnhook.Debug;

namespace Tarnhook.Fishing.Fisheries;

// For makers.
public partial class StarMeterManager
{
    /// <summary>At the water where the player is; below 0 it loses some.</summary>
    [Cheat(CheatTab.DEBUG, 8, "ADD STAR POINTS")]
    public void AddStarPoints(int points = 100) => SendNotification(new Protocol.AddStarPoints { points = points });
}
