using System.Text.Json.Serialization;
using Tarnhook.Protocol;

namespace Tarnhook.Server.State;

/// <summary>
/// What one feature knows of a player. Its public properties are kept; whatever a request has changed in them is saved
/// before the request is answered, and told to the client.
/// </summary>
public abstract class PlayerPart
{
    [JsonIgnore]
    public Player Player { get; internal set; } = null!;

    [JsonIgnore]
    protected World World => Player.World;

    /// <summary>The client takes what is missing for changed, so this part travels with every change of another.</summary>
    [JsonIgnore]
    public virtual bool IsAlwaysTold => false;

    /// <summary>Gives the player what he begins with, when there is nothing of this part yet.</summary>
    public virtual void Begin() { }

    /// <summary>Lets go of what the design no longer knows; called when the part has been read.</summary>
    public virtual void Mend() { }

    /// <summary>Writes what the client sees of this part.</summary>
    public virtual void Tell(PlayerInfo info) { }
}
