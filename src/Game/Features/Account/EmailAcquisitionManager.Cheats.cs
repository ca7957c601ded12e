using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Account;

// For makers.
public sealed partial class EmailAcquisitionManager
{
    [Cheat(CheatTab.FEATURES, 63, "Show Get Email Window")]
    public void ShowGetEmailWindow() => Game.KilnReporter.Pretend(new ShowGetEmailWindowMessage());

    [Cheat(CheatTab.FEATURES, 64, "Show Verify Window")]
    public void ShowVerifyWindow() => Game.KilnReporter.Pretend(new ShowVerifyWindowRequest());
}
