using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Rewards;

namespace Tarnhook.Server.State;

/// <summary>
/// What one feature knows of a player. Its public properties are kept; whatever a request has changed in them is saved
/// before the request is answered, and told to the client. By overriding a method a feature joins in what others do.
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

    /// <summary>Adds what the client hears only once, with its profile.</summary>
    public virtual void Tell(MyProfileReply profile) { }

    /// <summary>Adds what everybody sees of this player: his clan, his looks. It only looks.</summary>
    public virtual void Describe(PlayerGeneralInfo info) { }

    /// <summary>
    /// Says by <see cref="Player.Send"/> how things stand: at each login, when the client has its profile, and after each
    /// <see cref="Beat"/>. It changes nothing.
    /// </summary>
    public virtual void Greet() { }

    /// <summary>
    /// When something happens here of itself; none for never. It follows from what is kept, so a restart forgets nothing.
    /// </summary>
    [JsonIgnore]
    public virtual DateTimeOffset? Due => null;

    /// <summary>A moment that was planned; now where it lies further ahead than it ever does, as a clock that was wrong leaves it.</summary>
    /// <param name="most">What it is planned ahead.</param>
    protected DateTimeOffset Planned(DateTimeOffset at, TimeSpan most) => at - World.Now > most ? World.Now : at;

    /// <summary>
    /// Does what is due, one thing at a time, until <see cref="Due"/> lies ahead: within a second while the player is
    /// there, else when he comes back, before anything that he asks for.
    /// </summary>
    public virtual void Beat() { }

    /// <summary>The player has done something, here or in any other feature.</summary>
    public virtual void Hear(Deed deed) { }

    /// <summary>What this part adds, as a share: 0.1 is ten per cent. The shares of all parts are summed.</summary>
    public virtual float Bonus(Bonus what, LureProto lure) => 0;

    /// <summary>The same once a fish has bitten, which need not be the one that the lure is made for.</summary>
    public virtual float Bonus(Bonus what, LureProto lure, FishProto fish) => Bonus(what, lure);

    /// <summary>What this part lays on top of something that a reward holds.</summary>
    public virtual IEnumerable<Gift> Extras(Gift gift) => [];

    /// <summary>A fish that this part wants on the hook of the next cast; none leaves it to the lure.</summary>
    public virtual Bite? Bite(FisheryProto water) => null;
}
