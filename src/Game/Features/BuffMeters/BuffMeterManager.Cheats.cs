using Tarnhook.Debug;

namespace Tarnhook.Features.BuffMeters;

// For makers.
public sealed partial class BuffMeterManager
{
    [Cheat(CheatTab.DEBUG, 17, "ADD BM PROGRESS")]
    public void AddBuffMeterProgress(long amount = 100)
    {
        if (!Model.IsAvailable)
            throw new CheatException("No meter runs just now");
        SendNotification(new Protocol.DebugAddBuffMeterProgress { buffMeterId = Model.Id, amount = amount });
    }
}
