using Tarnhook.Protocol;

namespace Tarnhook.Server;

/// <summary>
/// Answers the messages of one feature. Each public method answers the message that it takes beside the player, or
/// beside the session when nobody has logged in yet, and returns the reply; one without a result is only told.
/// </summary>
public abstract class Handler
{
    protected internal World World { get; internal set; } = null!;
}

/// <summary>For handlers, or single methods of them, that give whatever is asked for: everybody else is refused.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class ForDevelopersAttribute : Attribute;

/// <summary>The player asks for what he may not have. Nothing of the request happens, and the client's request fails.</summary>
/// <param name="reply">For a no that the client explains to him: it comes like any other reply.</param>
public sealed class RefusedException(string reason, ProtoMessage? reply = null) : Exception(reason)
{
    public ProtoMessage? Reply => reply;

    public static void Unless(bool allowed, string reason, ProtoMessage? reply = null)
    {
        if (!allowed)
            throw new RefusedException(reason, reply);
    }
}
