using System.Buffers;
using System.Diagnostics;
using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.State;

/// <summary>
/// One account. Each feature keeps its own part and gives it a name here:
/// <c>public partial class Player { public Boats Boats => Part&lt;Boats&gt;(); }</c>
/// </summary>
public sealed partial class Player
{
    readonly PlayerStore store;

    // Each part as the last step left it, and for those that are not in the file yet what it has instead.
    readonly Dictionary<string, byte[]> saved;
    readonly Dictionary<string, byte[]?> unsaved = [];
    readonly Dictionary<Type, PlayerPart> parts = [];

    // Those that the step under way may have changed.
    readonly HashSet<PlayerPart> touched = [];
    bool onlyLooks;

    // To compare with what is saved.
    readonly ArrayBufferWriter<byte> written = new();

    // Those that have changed since the client was told of them.
    readonly HashSet<string> news = [];
    readonly List<ProtoMessage> outgoing = [];
    int keptMessages;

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
    public bool KnowsProfile { get; internal set; }

    public T Part<T>()
        where T : PlayerPart => (T)Part(typeof(T));

    internal PlayerPart Part(Type type)
    {
        if (!parts.TryGetValue(type, out var part))
        {
            var kept = Load(type);
            part = kept ?? (PlayerPart)Activator.CreateInstance(type)!;
            part.Player = this;
            parts[type] = part;
            touched.Add(part);
            // What comes of it is kept, also where somebody merely looks.
            (bool before, onlyLooks) = (onlyLooks, false);
            try
            {
                // Also for players who are older than the feature.
                if (kept == null)
                    part.Begin();
                else
                    part.Mend();
            }
            // It goes on as it is: else each step would fail that asks for it, and nobody could play on.
            catch (Exception e)
            {
                World.LogOnce($"{type.Name} failed: {e}");
            }
            onlyLooks = before;
        }
        else if (!onlyLooks)
            touched.Add(part);
        return part;
    }

    /// <summary>Reads parts for nothing: the first time takes far longer than any later one, and then somebody waits for his game.</summary>
    internal static void Practise(Type[] types, List<(string Part, byte[] Data)> samples)
    {
        foreach (var (part, data) in samples)
            try
            {
                if (Array.Find(types, type => type.Name == part) is { } type)
                    PlainJson.Write(PlainJson.Read(data, type));
            }
            catch (JsonException)
            {
                // Its owner hears of it.
            }
    }

    PlayerPart? Load(Type type)
    {
        if (saved.TryGetValue(type.Name, out var data))
        {
            try
            {
                return (PlayerPart)
                    PlainJson.Read(
                        data,
                        type,
                        name =>
                            World.WarnOnce($"A player's {type.Name} has a {name}, and nothing is called so any more")
                    );
            }
            catch (JsonException e)
            {
                // One part that cannot be read must not cost the player the others. It is kept for whoever can mend it.
                World.Warn($"{type.Name} of a player is unreadable and begins anew: {e.Message}");
                store.Save(AuthId, [(type.Name + ".unreadable", data)]);
            }
        }
        return null;
    }

    /// <summary>
    /// Sends a message that nobody asked for. During a request it travels before the reply and after the changes that
    /// it builds on; until the client has its profile it waits.
    /// </summary>
    public void Send(ProtoMessage message) => outgoing.Add(message);

    /// <summary>What all parts add together, as a share.</summary>
    public float Bonus(Bonus what, LureProto lure) =>
        Look(() => World.Features.PartsWith(nameof(Bonus)).Sum(part => Part(part).Bonus(what, lure)));

    /// <summary>The same for a fish that has bitten on this lure.</summary>
    public float Bonus(Bonus what, LureProto lure, FishProto fish) =>
        Look(() => World.Features.PartsWith(nameof(Bonus)).Sum(part => Part(part).Bonus(what, lure, fish)));

    internal IEnumerable<Gift> Extras(Gift gift) =>
        World.Features.PartsWith(nameof(Extras)).SelectMany(part => Part(part).Extras(gift));

    /// <summary>The fish that some part wants on the hook; of several the first.</summary>
    internal Bite? WantedBite() =>
        World
            .Features.PartsWith(nameof(PlayerPart.Bite))
            .Select(part => Part(part).Bite(Travels.Here))
            .FirstOrDefault(bite => bite != null);

    internal void Describe(PlayerGeneralInfo info)
    {
        foreach (var part in World.Features.PartsWith(nameof(Describe)))
            Part(part).Describe(info);
    }

    internal void Tell(MyProfileReply profile)
    {
        foreach (var type in World.Features.PartsWith(nameof(PlayerPart.Tell)))
            Look(type, part => part.Tell(profile));
    }

    /// <summary>Everything that the client sees of this player.</summary>
    internal PlayerInfo TellAll()
    {
        foreach (var type in World.Features.Parts)
            Part(type);
        Keep();
        news.Clear();
        return Tell(World.Features.Parts);
    }

    /// <summary>What one part cannot tell does not keep the others from the client.</summary>
    PlayerInfo Tell(IEnumerable<Type> types)
    {
        var info = new PlayerInfo();
        foreach (var type in types)
            Look(type, part => part.Tell(info));
        return info;
    }

    /// <summary>
    /// Asks parts something. That changes nothing, so nobody has to find out what has changed, and it costs no more than
    /// the answer.
    /// </summary>
    internal T Look<T>(Func<T> question)
    {
        (bool before, onlyLooks) = (onlyLooks, true);
        try
        {
            return question();
        }
        finally
        {
            onlyLooks = before;
        }
    }

    bool Look(Type type, Action<PlayerPart> look)
    {
        // What was done before has nothing to do with it.
        if (touched.Count > 0)
            Keep();
        return Look(() => Try(type, look));
    }

    /// <summary>What nobody has asked for. When it fails the part has done nothing, and the others go on.</summary>
    bool Try(Type type, Action<PlayerPart> step)
    {
        try
        {
            step(Part(type));
            Keep();
            return true;
        }
        catch (Exception e)
        {
            Rollback();
            World.LogOnce($"{type.Name} failed: {e}");
            return false;
        }
    }

    /// <summary>Ends a step: what it has done stays when a later one fails.</summary>
    void Keep()
    {
        foreach (var part in touched)
            KeepPart(part);
        touched.Clear();
        (keptMessages, keptDeeds) = (outgoing.Count, deeds.Count);
    }

    void KeepPart(PlayerPart part)
    {
        var name = part.GetType().Name;
        var before = saved.GetValueOrDefault(name);
        var now = Write(part);
        if (before != null && now.SequenceEqual(before))
            return;
        unsaved.TryAdd(name, before);
        saved[name] = now.ToArray();
        news.Add(name);
    }

    ReadOnlySpan<byte> Write(PlayerPart part)
    {
        written.ResetWrittenCount();
        PlainJson.Write(part, written);
        return written.WrittenSpan;
    }

    /// <summary>Forgets everything since the last step that succeeded.</summary>
    internal void Rollback()
    {
        foreach (var part in touched)
            parts.Remove(part.GetType());
        touched.Clear();
        outgoing.RemoveRange(keptMessages, outgoing.Count - keptMessages);
        deeds.RemoveRange(keptDeeds, deeds.Count - keptDeeds);
    }

    /// <summary>Saves what has changed, all of it or nothing, and answers what the client has to hear before the reply.</summary>
    internal List<ProtoMessage> Commit()
    {
        Keep();
        HearDeeds();
        PlanBeat();
        Save();
        if (!KnowsProfile)
            return [];

        var messages = new List<ProtoMessage>(outgoing.Count + 1);
        if (news.Count > 0)
        {
            news.UnionWith(World.Features.PartsWith(nameof(PlayerPart.IsAlwaysTold)).Select(type => type.Name));
            messages.Add(Tell([.. World.Features.Parts.Where(type => news.Contains(type.Name))]));
        }
        news.Clear();
        messages.AddRange(outgoing);
        outgoing.Clear();
        keptMessages = 0;
        CheckLooks();
        return messages;
    }

    /// <summary>Who builds a part learns at once that it changes something where it should only look.</summary>
    [Conditional("DEBUG")]
    void CheckLooks()
    {
        foreach (var (type, part) in parts)
            if (!Write(part).SequenceEqual(saved.GetValueOrDefault(type.Name)))
            {
                parts.Remove(type);
                throw new InvalidOperationException($"{type.Name} has changed while somebody only looked at it");
            }
    }

    void Save()
    {
        if (unsaved.Count == 0)
            return;
        try
        {
            store.Save(AuthId, [.. unsaved.Keys.Select(name => (name, saved[name]))]);
            IsNew = false;
        }
        catch
        {
            foreach (var (name, before) in unsaved)
                if (before == null)
                    saved.Remove(name);
                else
                    saved[name] = before;
            parts.Clear();
            outgoing.Clear();
            keptMessages = 0;
            throw;
        }
        finally
        {
            unsaved.Clear();
        }
    }
}
