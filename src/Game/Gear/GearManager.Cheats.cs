using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// For makers: rods of the water where the player is.
public partial class GearManager
{
    [Cheat(CheatTab.DEBUG, 12, "ADD RODS")]
    public void AddRods(uint level = 1, uint amount = 10) =>
        SendNotification(new AddRodRequest { level = level, amount = amount });

    /// <summary>One of each kind.</summary>
    [Cheat(CheatTab.DEBUG, 13, "ADD RARITY RODS")]
    public void AddRarityRods(int level = 1) => SendNotification(new DebugAddRarityRodsRequest { level = level });
}
