using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>
/// What a maker's game tells about how it runs. It is on the same machine, where the panel shows it, so nothing is kept here.
/// </summary>
[ForDevelopers]
public sealed class RunReports : Handler
{
    public void Hear(Player player, TimingMessage message) { }

    public void Hear(Player player, ResourcesUsageReport message) { }
}
