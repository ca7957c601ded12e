namespace Tarnhook.Server;

/// <summary>
/// Answers the messages of one feature. Each public method answers the message that it takes beside the player, or
/// beside the session when nobody has logged in yet, and returns the reply; one without a result is only told.
/// </summary>
public abstract class Handler
{
    protected internal World World { get; internal set; } = null!;
}

/// <summary>
/// The player asks for what he may not have. Nothing of the request happens, and the reply stays empty, which means no.
/// </summary>
public sealed class RefusedException(string reason) : Exception(reason)
{
    public static void Unless(bool allowed, string reason)
    {
        if (!allowed)
            throw new RefusedException(reason);
    }
}
