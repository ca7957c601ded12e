using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Vanity;

// For makers.
public sealed partial class VanityItemManager
{
    [Cheat(CheatTab.DEBUG, 26, "RANDOM VANITY BADGE")]
    public void GetRandomVanityBadge() => SendNotification(new DebugAddRandomBadges { count = 1 });
}
