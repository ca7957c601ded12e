using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tutorials;

/// <summary>Which parts of the tutorial the player has behind him.</summary>
public sealed class Lessons : PlayerPart
{
    public List<string> Finished { get; set; } = [];

    public FtueStateNotification Describe()
    {
        var state = new FtueStateNotification { joined = false };
        state.finishedBlockIds.AddRange(Finished);
        return state;
    }
}
