using Tarnhook.Debug;

namespace Tarnhook.Features.Vip;

// For makers.
public partial class VipTiersManager
{
    [Cheat(CheatTab.DEBUG, 7, "SET VIP POINTS")]
    public void SetVipPoints(int amount = 100) => SendNotification(new Protocol.SetVipPoints { amount = amount });
}
