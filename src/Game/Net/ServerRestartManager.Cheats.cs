using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Net;

// For makers.
public sealed partial class ServerRestartManager
{
    [Cheat(CheatTab.FEATURES, 60, "WARN OF A RESTART")]
    public void Announce(int seconds = 300) => Game.KilnReporter.Pretend(new ServerRestartInfoReply { time = seconds });
}
