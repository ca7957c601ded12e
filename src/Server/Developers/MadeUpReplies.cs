using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>What the next message of a kind says, or each one, because a maker wants to see what the game makes of it.</summary>
sealed class MadeUpReplies(World world)
{
    sealed record Wanted(string Values, int Seconds, bool Happens, bool IsAlways);

    /// <summary>In place of values: the client does not hear of it.</summary>
    public const string Nothing = "null";

    readonly Dictionary<Type, Wanted> next = [];
    readonly List<(DateTimeOffset Until, Action Send)> late = [];

    /// <summary>By which the answer under way comes late.</summary>
    int seconds;

    /// <summary>The last reply that says what it should.</summary>
    ProtoMessage? changed;

    /// <param name="happens">Else the server says it, and has done nothing.</param>
    /// <param name="isAlways">Until something else is wanted.</param>
    public void Want(Type message, string values, int seconds, bool happens, bool isAlways) =>
        next[message] = new(values, seconds, happens, isAlways);

    /// <summary>Of this kind, if it is wanted otherwise.</summary>
    Wanted? Take(Type kind)
    {
        if (next.TryGetValue(kind, out var wanted) && !wanted.IsAlways)
            next.Remove(kind);
        return wanted;
    }

    /// <summary>What the server tells of its own accord.</summary>
    public ProtoMessage? Change(Player player, ProtoMessage message) =>
        message == changed || Take(message.GetType()) is not { Values: not "" } wanted ? message
        : wanted.Values == Nothing ? null
        : Fill(player, Copy(message), wanted);

    /// <summary>Some parts keep what they have said.</summary>
    static ProtoMessage Copy(ProtoMessage message) => ProtoUtils.DecodeMessage(message.GetType(), message.ToBytes());

    static ProtoMessage Fill(Player player, ProtoMessage message, Wanted wanted)
    {
        new TypedMessage(player, pack => player.RewardBook.Make(pack, nameof(Maker))!).Complete(message, wanted.Values);
        return message;
    }

    /// <summary>Answers what the handler does, changed as it is wanted; also where the handler refuses.</summary>
    public ProtoMessage? Answer(Player? player, Type? kind, Func<ProtoMessage?> handle)
    {
        if (player is null || kind is null || Take(kind) is not { } wanted)
            return handle();
        seconds = Math.Max(seconds, wanted.Seconds);
        if (wanted.Values is "" && wanted.Happens)
            return handle();
        ProtoMessage? reply;
        var hasHappened = wanted.Happens;
        try
        {
            reply = handle();
        }
        catch (RefusedException refused)
        {
            (reply, hasHappened) = (refused.Reply, false);
        }
        if (!hasHappened)
            player.Rollback();
        if (wanted.Values == Nothing)
            return null;
        return changed = Fill(player, reply?.GetType() == kind ? Copy(reply) : TypedMessage.Make(kind), wanted);
    }

    /// <summary>Sends an answer now, or when its time has come.</summary>
    public void Send(Action send)
    {
        if (seconds == 0)
            send();
        else
            late.Add((world.Now.AddSeconds(seconds), send));
        seconds = 0;
    }

    public void Beat()
    {
        foreach (var due in late.Where(each => each.Until <= world.Now).ToList())
        {
            late.Remove(due);
            due.Send();
        }
    }
}
