using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// For makers.
public partial class ExtendedGearManager
{
    [Cheat(CheatTab.DEBUG, 36, "SET LICENSE LVL")]
    public void SetLicenseLevel(uint level = 1) =>
        SendNotification(new SetCurrentLicenseLevelRequest { level = level });
}
