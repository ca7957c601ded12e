using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>
/// What a game tells about how it runs, if the design asks for that. It is on the same machine, so nothing is kept here.
/// </summary>
public sealed class RunReports : Handler
{
    public void Hear(Player player, TimingMessage message) { }

    public void Hear(Player player, ResourcesUsageReport message) { }
}
