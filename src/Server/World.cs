using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.State;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server;

/// <summary>
/// What all features share: the design, the time, the dice and the players. It handles one frame at a time, so
/// handlers need no locks.
/// </summary>
public sealed class World : IDisposable
{
    readonly Dictionary<string, Player> players = [];
    readonly PlayerStore store;
    readonly Handlers handlers;
    readonly HashSet<Type> unanswered = [];

    internal World(GameContent content, string folder, TimeProvider clock, SeededDice dice, Action<string> log)
    {
        (Content, Clock, Dice, Log) = (content, clock, dice, log);
        store = new PlayerStore(folder, log);
        handlers = new Handlers(this);
    }

    public GameContent Content { get; }
    public TimeProvider Clock { get; }
    public SeededDice Dice { get; }
    public Action<string> Log { get; }

    /// <summary>Whoever plays here may ask for anything.</summary>
    public bool ObeysDevelopers { get; init; }

    public DateTimeOffset Now => Clock.GetUtcNow();

    /// <summary>The player with this id; a new one if there is none yet.</summary>
    internal Player PlayerOf(string authId)
    {
        if (!players.TryGetValue(authId, out var player))
            players[authId] = player = new Player(authId, this, store);
        return player;
    }

    internal long CountPlayers() => store.CountPlayers();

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
        if (replies.Count > 0 || frame.requestNo != 0)
            Send(session, frame.requestNo, replies);
    }

    /// <summary>Sends a player something of the server's own accord.</summary>
    internal static void Push(Session session, ProtoMessage message) => Send(session, 0, [message]);

    static void Send(Session session, int requestNo, List<ProtoMessage> messages)
    {
        if (messages.Count == 1)
        {
            session.Send(MessageCodes.CodeOf(messages[0]), requestNo, messages[0].ToBytes());
            return;
        }
        var all = new MultiMessageReply();
        foreach (var message in messages)
            all.replies.Add(new() { code = (uint)MessageCodes.CodeOf(message), data = message.ToBytes() });
        session.Send(MessageCodes.CodeOf(all), requestNo, all.ToBytes());
    }

    void Answer(Session session, ProtoMessage request, List<ProtoMessage> replies)
    {
        var name = request.GetType().Name;
        ProtoMessage? reply;
        try
        {
            if (!handlers.Knows(request) && unanswered.Add(request.GetType()))
                Log($"{name}: nobody answers this yet");
            reply = handlers.Knows(request) ? handlers.Handle(session, request) : handlers.EmptyReply(request);
            if (session.Owner is Player player)
                replies.AddRange(player.Commit());
        }
        catch (Exception e)
        {
            (session.Owner as Player)?.Rollback();
            reply = handlers.EmptyReply(request);
            if (e is RefusedException)
                Log($"{name} refused: {e.Message}");
            else
            {
                Log($"{name} failed: {e}");
                replies.Add(new ServerError { type = e.GetType().Name, message = $"{name} failed" });
            }
        }
        if (reply != null)
            replies.Add(reply);
    }

    static ProtoMessage Decode(int code, byte[] data)
    {
        if (code < 1 || code > MessageCodes.Count)
            throw new ProtoException($"No message has the wire code {code}.");
        return ProtoUtils.DecodeMessage(MessageCodes.TypeOf(code), data);
    }

    public void Dispose() => store.Dispose();
}
