using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>What the next reply of a kind says, because a maker wants to see what the game makes of it.</summary>
sealed class MadeUpReplies(World world)
{
    sealed record Wanted(string Values, int Seconds, bool Happens);

    readonly Dictionary<Type, Wanted> next = [];
    readonly List<(DateTimeOffset Until, Action Send)> late = [];

    /// <summary>By which the answer under way comes late.</summary>
    int seconds;

    /// <param name="happens">Else the server says it, and has done nothing.</param>
    public void Want(Type reply, string values, int seconds, bool happens) =>
        next[reply] = new(values, seconds, happens);

    /// <summary>Answers what the handler does, changed as it is wanted; also where the handler refuses.</summary>
    public ProtoMessage? Answer(Player? player, Type? kind, Func<ProtoMessage?> handle)
    {
        if (player is null || kind is null || !next.Remove(kind, out var wanted))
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
        // A copy: some handlers keep what they have answered.
        reply = reply?.GetType() == kind ? ProtoUtils.DecodeMessage(kind, reply.ToBytes()) : TypedMessage.Make(kind);
        new TypedMessage(player, pack => player.RewardBook.Make(pack, nameof(Maker))!).Fill(reply, wanted.Values);
        return reply;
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
