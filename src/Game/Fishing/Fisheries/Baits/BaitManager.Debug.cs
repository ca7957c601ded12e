using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>For developers: the server of everybody else refuses all of this.</summary>
public sealed partial class BaitManager
{
    public void DebugAddBait(string baitId, int amount) =>
        Game.ConnectionManager.SendData(new DebugGiveBait { baitId = baitId, amount = amount });

    public void DebugAddAllBaits(int amount)
    {
        foreach (var id in model.Baits.Keys)
            DebugAddBait(id, amount);
    }
}
