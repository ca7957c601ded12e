using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BattlePass;

// For makers.
public sealed partial class BattlePassManager
{
    IEnumerable<string> PassIds => BattlePassModels.Select(pass => pass.Id);

    [Cheat(CheatTab.DEBUG, 43, "ADD ENERGY")]
    public void AddEnergy([From(nameof(PassIds))] string battlePassId, int energy = 1)
    {
        if (battlePassId.Length == 0)
            throw new CheatException("No pass runs just now");
        SendNotification(new DebugBattlePassAddEnergyRequest { battlePassId = battlePassId, energyAmount = energy });
    }
}
