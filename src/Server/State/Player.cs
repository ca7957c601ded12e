using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.State;

/// <summary>
/// One account. Each feature keeps its own part and gives it a name here:
/// <c>public partial class Player { public Boats Boats => Part&lt;Boats&gt;(); }</c>
/// </summary>
public sealed partial class Player
{
    static readonly JsonSerializerOptions format = new(JsonSerializerOptions.Default)
    {
        IgnoreReadOnlyProperties = true,
    };

    static readonly Type[] partTypes =
    [
        .. typeof(Player).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(PlayerPart)) && !t.IsAbstract),
    ];

    readonly PlayerStore store;
    readonly Dictionary<string, byte[]> saved;
    readonly Dictionary<Type, PlayerPart> parts = [];

    // Those that a request has looked at, and may have changed.
    readonly HashSet<PlayerPart> touched = [];
    readonly List<ProtoMessage> outgoing = [];

    internal Player(string authId, World world, PlayerStore store)
    {
        (AuthId, World, this.store) = (authId, world, store);
        saved = store.Load(authId);
        IsNew = saved.Count == 0;
    }

    /// <summary>Opens the account: it never leaves the server but to its owner.</summary>
    public string AuthId { get; }

    public World World { get; }

    /// <summary>True until the player has been saved for the first time.</summary>
    public bool IsNew { get; private set; }

    /// <summary>The client that plays with this account now.</summary>
    public Session? Session { get; internal set; }

    /// <summary>Once the client has the whole profile, it is told of each change.</summary>
    internal bool KnowsProfile { get; set; }

    public T Part<T>()
        where T : PlayerPart => (T)Part(typeof(T));

    PlayerPart Part(Type type)
    {
        if (!parts.TryGetValue(type, out var part))
        {
            var kept = Load(type);
            part = kept ?? (PlayerPart)Activator.CreateInstance(type)!;
            part.Player = this;
            parts[type] = part;
            // Also for players who are older than the feature.
            if (kept == null)
                part.Begin();
            else
                part.Mend();
        }
        touched.Add(part);
        return part;
    }

    PlayerPart? Load(Type type)
    {
        if (saved.TryGetValue(type.Name, out var data))
        {
            try
            {
                return (PlayerPart?)JsonSerializer.Deserialize(data, type, format);
            }
            catch (JsonException e)
            {
                // One part that cannot be read must not cost the player the others. It is kept for whoever can mend it.
                World.Log($"{type.Name} of a player is unreadable and begins anew: {e.Message}");
                store.Save(AuthId, [(type.Name + ".unreadable", data)]);
            }
        }
        return null;
    }

    /// <summary>
    /// Sends a message that nobody asked for. During a request it travels before the reply and after the changes that
    /// it builds on.
    /// </summary>
    public void Send(ProtoMessage message) => outgoing.Add(message);

    /// <summary>Everything that the client sees of this player.</summary>
    internal PlayerInfo TellAll()
    {
        var info = new PlayerInfo();
        foreach (var type in partTypes)
            Part(type).Tell(info);
        return info;
    }

    /// <summary>Saves what has changed, and answers what the client has to hear before the reply.</summary>
    internal List<ProtoMessage> Commit()
    {
        var changed = new List<(string Name, byte[] Data)>();
        var info = new PlayerInfo();
        bool isTold = false;
        foreach (var part in touched)
        {
            var type = part.GetType();
            var data = JsonSerializer.SerializeToUtf8Bytes(part, type, format);
            if (saved.TryGetValue(type.Name, out var before) && data.AsSpan().SequenceEqual(before))
                continue;
            changed.Add((type.Name, data));
        }
        if (changed.Count > 0)
        {
            store.Save(AuthId, changed);
            foreach (var (name, data) in changed)
                saved[name] = data;
            IsNew = false;
            isTold = KnowsProfile;
        }

        var messages = new List<ProtoMessage>(outgoing.Count + 1);
        if (isTold)
        {
            foreach (var type in partTypes)
                if (changed.Exists(part => part.Name == type.Name) || Part(type).IsAlwaysTold)
                    Part(type).Tell(info);
            messages.Add(info);
        }
        messages.AddRange(outgoing);
        outgoing.Clear();
        touched.Clear();
        return messages;
    }

    /// <summary>Forgets everything since the last commit.</summary>
    internal void Rollback()
    {
        foreach (var part in touched)
            parts.Remove(part.GetType());
        touched.Clear();
        outgoing.Clear();
    }
}
