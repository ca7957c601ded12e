using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tutorials;

/// <summary>Which parts of the tutorial the player has behind him.</summary>
public sealed class Lessons : PlayerPart
{
    public List<string> Finished { get; set; } = [];

    /// <summary>Also when there is nothing to tell: without it the client knows of no lessons.</summary>
    public override void Greet()
    {
        var state = new FtueStateNotification { joined = false };
        state.finishedBlockIds.AddRange(Finished);
        Player.Send(state);
    }
}
