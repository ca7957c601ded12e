using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>When a player was last seen. Readers add the time that has passed since <see cref="ReferenceTime"/>.</summary>
public sealed class PlayerLastActivityModel
{
    public PlayerLastActivityModel() { }

    public PlayerLastActivityModel(PlayerLastActivityInfo message)
    {
        State = message.state ?? "";
        SecondsAgo = (int)message.secondsAgo;
    }

    public string State { get; set; } = "ONLINE";
    public int SecondsAgo { get; set; }
    public float ReferenceTime { get; set; } = Timer.TimeFromStart;
}
