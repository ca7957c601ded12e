using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>For developers: the server of everybody else refuses all of this.</summary>
public sealed partial class BaitManager
{
    IEnumerable<string> BaitIds => model.Baits.Keys;

    [Cheat(CheatTab.FEATURES, 6, "add_bait_button")]
    public void DebugAddBait([From(nameof(BaitIds))] string baitId, int amount = 10) =>
        Game.ConnectionManager.SendData(new DebugGiveBait { baitId = baitId, amount = amount });

    [Cheat(CheatTab.FEATURES, 7, "add_all_baits_button")]
    public void DebugAddAllBaits(int amount = 1000)
    {
        foreach (var id in model.Baits.Keys)
            DebugAddBait(id, amount);
    }

    [Cheat(CheatTab.FEATURES, 8, "EMPTY THE BAITS")]
    void DebugEmptyBaits() => Game.Command("Helpers.EmptyBaits");
}
