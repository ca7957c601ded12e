using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>The game's one connection to its server. Safe to call from any thread; it never calls back.</summary>
public interface Client : IDisposable
{
    void Start();

    ClientState GetState();

    VessikState GetVessikState();

    /// <summary>Sends now, or as soon as the connection stands. A request number other than 0 awaits one reply frame.</summary>
    void SendRequest(int code, int requestNo, byte[] payload);

    /// <summary>The connection stands, and a reply has yet to come.</summary>
    bool AwaitsReply { get; }

    /// <summary>The oldest frame received and not yet taken, or none.</summary>
    Frame? PollNextFrame();
}

/// <summary>Where the connection stands. An error is final: the game starts again with a new client.</summary>
public enum ClientState
{
    IDLE,
    CONNECTING,
    CONNECTED,
    ERROR,
}

/// <summary>A client's state with the cause of its failure, if it has failed.</summary>
public readonly record struct VessikState(ClientState State, string? Message);
