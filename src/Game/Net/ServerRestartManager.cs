using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>Knows when the server will go down for a while.</summary>
public sealed partial class ServerRestartManager : AbstractRequestGameManager
{
    /// <summary>Raised with each announcement; a later one counts.</summary>
    public readonly OrderedDelegate onServerRestartInfoReceived = new();

    /// <summary>None until the server has announced one.</summary>
    public TimeModel? TimeToNextRestart { get; private set; }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Register<ServerRestartInfoReply>(OnAnnounced);
    }

    void OnAnnounced(ServerRestartInfoReply announced)
    {
        TimeToNextRestart = TimeModel.FromSecondsFromNow(announced.time);
        onServerRestartInfoReceived.Invoke();
    }
}
