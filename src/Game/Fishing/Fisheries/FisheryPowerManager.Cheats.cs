using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

// For makers.
public sealed partial class FisheryPowerManager
{
    [Cheat(CheatTab.FEATURES, 18, "FACTOR NUMBER")]
    public void SetFisheryScoreFactor(
        FisheryPowerFactorScore.Factor factor = FisheryPowerFactorScore.Factor.LURES,
        long score = 100_000
    ) =>
        SendNotification(
            new SetMaxFisheryPowerFactorDebugRequest
            {
                factor = new() { factor = factor, score = score },
            }
        );
}
