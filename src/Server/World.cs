using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server;

/// <summary>
/// What all features share: the design, the time, the dice and the people. It handles one frame or beat at a time, so
/// features need no locks.
/// </summary>
public sealed class World : IDisposable
{
    readonly Dictionary<string, Player> players = [];
    readonly PlayerStore store;
    readonly Handlers handlers;
    readonly HashSet<string> logged = [];

    internal World(
        GameContent content,
        string folder,
        TimeProvider clock,
        SeededDice dice,
        Action<string> log,
        IEnumerable<Assembly> features,
        Action<string>? warn = null
    )
    {
        (Content, Clock, Dice, Log, Warn) = (content, new(clock), dice, log, warn ?? log);
        Days = new(clock.LocalTimeZone);
        Crowd = new(this);
        Locks = new(content);
        Features = new(features);
        // What a feature brings for its own things goes before what is there for all others.
        RewardKinds = Features
            .Make<RewardKind>()
            .OrderBy(kind => kind is BelongingReward)
            .SelectMany(kind => kind.Types, (kind, type) => KeyValuePair.Create(type, kind))
            .DistinctBy(each => each.Key)
            .ToDictionary();
        handlers = new Handlers(this);
        store = new PlayerStore(folder, log);
        var samples = store.Samples();
        foreach (var (name, _) in samples)
            if (Features.PartCalled(name) is { } part)
            {
                if (part.Name != name)
                    store.Rename(name, part.Name);
            }
            // What was set aside has a dot.
            else if (!name.Contains('.'))
                Warn($"Players have a part {name}, and nothing is called so any more");
        Task.Run(() => Player.Practise(Features.Parts, samples));
        Task.Run(() =>
        {
            foreach (var line in Features.Make<NotDone>().SelectMany(each => each.In(content.Root)))
                Warn($"The design says what this server doesn't do: {line}");
        });
    }

    public GameContent Content { get; }
    public WorldClock Clock { get; }
    public Days Days { get; }

    /// <summary>For what happens once. What has to come out the same again needs dice of its own, from a seed.</summary>
    public SeededDice Dice { get; }
    public Action<string> Log { get; }

    /// <summary>For what a player may miss: whoever builds the game sees it in his terminal.</summary>
    internal Action<string> Warn { get; }

    /// <summary>Two letters for where the machine is; empty when it does not say.</summary>
    internal string Country { get; init; } = "";

    /// <summary>Without them nothing is sold for money.</summary>
    public IReceipts? Receipts { get; internal init; }

    /// <summary>Everybody else who plays.</summary>
    public Crowd Crowd { get; }
    internal Features Features { get; }
    internal FeatureLocks Locks { get; }
    internal IReadOnlyDictionary<PackElementTypeEnumProto, RewardKind> RewardKinds { get; }

    /// <summary>Whoever plays here may ask for anything.</summary>
    public bool ObeysDevelopers { get; init; }

    /// <summary>How fast time runs in the game of whoever tries things.</summary>
    internal double Hurry { get; set; } = 1;

    /// <summary>What somebody wants to look at; none in a game that is played.</summary>
    internal Trial? Trial { get; init; }

    /// <summary>What a maker wants to hear; none in a game that is played.</summary>
    internal MadeUpReplies? MadeUp { get; set; }

    /// <summary>What goes wrong with a request before anybody handles it: in tests.</summary>
    internal Action<ProtoMessage>? Trouble { get; set; }

    /// <summary>What another server would say in place of a message: in tests.</summary>
    internal Func<ProtoMessage, ProtoMessage>? Accent { get; set; }

    public DateTimeOffset Now => Clock.GetUtcNow();

    /// <summary>For what would else be said again and again.</summary>
    internal void LogOnce(string line)
    {
        if (logged.Add(line))
            Log(line);
    }

    internal void WarnOnce(string line)
    {
        if (logged.Add(line))
            Warn(line);
    }

    /// <summary>The player with this id; a new one if there is none yet.</summary>
    internal Player PlayerOf(string authId)
    {
        if (!players.TryGetValue(authId, out var player))
            players[authId] = player = new Player(authId, this, store);
        return player;
    }

    /// <inheritdoc cref="PlayerStore.TakeLoss"/>
    internal string? TakeLoss(Player player) => store.TakeLoss(player.AuthId);

    /// <summary>Somebody who plays here, today or long ago; none for a number of the crowd.</summary>
    internal Player? PlayerWith(int number) =>
        players.Values.FirstOrDefault(each => each.Profile.Number == number)
        ?? (store.PlayerWith(number) is { } authId ? PlayerOf(authId) : null);

    /// <summary>Saves what a player has done to somebody else, who hears of it if he is there.</summary>
    internal void Keep(Player other) => Tell(other, other.Commit());

    void Tell(Player player, List<ProtoMessage> messages)
    {
        if (player.Session is { } session && messages.Count > 0)
            Send(session, 0, messages);
    }

    internal int NextNumber() => store.NextNumber();

    /// <summary>Forgets somebody for good. Whoever comes next with his key begins anew.</summary>
    internal void Erase(Player player)
    {
        // First of all he stops playing, or the end of this request would save him again.
        if (player.Session is { } session)
            (session.Owner, player.Session) = (null, null);
        players.Remove(player.AuthId);
        store.Erase(player.AuthId);
    }

    /// <summary>Lets happen what is due for those who play now. For all others it waits until they come back.</summary>
    internal void Beat()
    {
        // Whoever is asked for meanwhile comes to them.
        foreach (var player in players.Values.ToList())
            if (player is { KnowsProfile: true, Session.IsConnected: true })
                Calmly(() => Tell(player, player.Beat()));
        MadeUp?.Beat();
    }

    /// <summary>For what nobody has asked for, so nobody can be told that it failed.</summary>
    void Calmly(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            LogOnce($"Not done: {e}");
        }
    }

    /// <summary>Answers a frame with exactly one frame, whatever it asks.</summary>
    /// <exception cref="ProtoException">The frame holds no message.</exception>
    internal void Answer(Session session, Frame frame)
    {
        var message = Decode(frame.code, frame.payload);
        // All of them are read before the first one is handled: a frame is right as a whole or not at all.
        List<ProtoMessage> requests = message is MultiMessageRequest batch
            ? [.. batch.requests.Select(each => Decode((int)each.code, each.data ?? []))]
            : [message];
        var replies = new List<ProtoMessage>();
        foreach (var request in requests)
            Answer(session, request, replies);
        if (replies.Count == 0 && frame.requestNo == 0)
            return;
        if (MadeUp is { } madeUp)
            madeUp.Send(() => Send(session, frame.requestNo, replies));
        else
            Send(session, frame.requestNo, replies);
    }

    /// <summary>Nobody plays here now.</summary>
    internal bool IsEmpty => !players.Values.Any(each => each.Session is { IsConnected: true });

    /// <summary>Somebody who plays here has a fish on the hook, or is in a match.</summary>
    internal bool HasFights =>
        players.Values.Any(each =>
            each.Session is { IsConnected: true } && (each.Fight.Hooked is not null || each.IsInMatch)
        );

    /// <summary>Sends a player something of the server's own accord.</summary>
    internal void TellAll(ProtoMessage message)
    {
        foreach (var player in players.Values)
            if (player.Session is { IsConnected: true } session)
                Push(session, message);
    }

    internal void Push(Session session, ProtoMessage message) => Send(session, 0, [message]);

    void Send(Session session, int requestNo, List<ProtoMessage> messages)
    {
        var all = new MultiMessageReply();
        if (MadeUp is { } madeUp && session.Owner is Player player)
            messages = [.. messages.Select(each => madeUp.Change(player, each)).OfType<ProtoMessage>()];
        foreach (var message in Accent is { } accent ? messages.ConvertAll(each => accent(each)) : messages)
            try
            {
                all.replies.Add(
                    message as SerializedMessage
                        ?? new() { code = (uint)MessageCodes.CodeOf(message), data = message.ToBytes() }
                );
            }
            catch (ProtoException e)
            {
                // One that lacks what its schema demands must not cost the player the others.
                LogOnce($"{message.GetType().Name} cannot be sent: {e.Message}");
            }
        if (all.replies is [{ data: { } data, refusalSpecified: false } only])
            session.Send((int)only.code, requestNo, data);
        else
            session.Send(MessageCodes.CodeOf(all), requestNo, all.ToBytes());
    }

    void Answer(Session session, ProtoMessage request, List<ProtoMessage> replies)
    {
        var name = request.GetType().Name;
        ProtoMessage? reply;
        try
        {
            // What was due before the player asked has happened before he did.
            if (session.Owner is Player before)
                replies.AddRange(before.Beat());
            Trouble?.Invoke(request);
            reply = MadeUp is { } madeUp
                ? madeUp.Answer(session.Owner as Player, handlers.ReplyTo(request), () => Handle(session, request))
                : Handle(session, request);
            // One that cannot be written is a failure while it can still be undone.
            reply?.ToBytes();
            if (session.Owner is Player player)
                replies.AddRange(player.Commit());
        }
        catch (Exception e)
        {
            (session.Owner as Player)?.Rollback();
            if (e is RefusedException refused)
            {
                reply = refused.Reply ?? handlers.Refusal(request, e.Message);
                Log($"{name} refused: {e.Message}");
            }
            else
            {
                reply = handlers.Refusal(request, "it failed");
                Log($"{name} failed: {e}");
                replies.Add(new ServerError { type = e.GetType().Name, message = $"{name} failed" });
            }
        }
        if (reply != null)
            replies.Add(reply);
        // From here on the client can make something of what it hears.
        if (reply is MyProfileReply { playerInfo: not null } && session.Owner is Player newcomer)
            Calmly(() => replies.AddRange(newcomer.Greet()));
    }

    ProtoMessage? Handle(Session session, ProtoMessage request)
    {
        if (handlers.Knows(request))
            return handlers.Handle(session, request);
        LogOnce($"{request.GetType().Name}: nobody answers this yet");
        return handlers.Refusal(request, "nobody answers this yet");
    }

    static ProtoMessage Decode(int code, byte[] data)
    {
        if (code < 1 || code > MessageCodes.Count)
            throw new ProtoException($"No message has the wire code {code}.");
        return ProtoUtils.DecodeMessage(MessageCodes.TypeOf(code), data);
    }

    public void Dispose() => store.Dispose();
}
