using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Net;

/// <summary>
/// The game's way to its server. What is sent in one frame travels together, and only one such batch is under way at a
/// time. Before the game has started and after it has stopped, everything is dropped.
/// </summary>
public interface IConnectionManager : IManager
{
    /// <summary>False while the connection is being made anew.</summary>
    bool Connected { get; }

    event Action<bool>? ConnectivityChanged;

    /// <inheritdoc cref="Client.AwaitsReply"/>
    bool AwaitsReply { get; }

    /// <summary>Lets local processors answer requests before the server does; never in production.</summary>
    void EnableStubRequests(bool enable);

    /// <summary>Puts a stand-in before the network, which answers some requests itself or changes what the server says.</summary>
    void Add(IRequestProcessor processor);

    void Connect(string url, int port, ServerProtocol protocol, string path, bool isProduction);

    void Connect();

    void Disconnect();

    void RestartGame(string reason);

    /// <summary>Ends when the server has all that was sent up to now, or after a moment if it does not answer.</summary>
    Task Settle();

    /// <summary>Asks the server for whatever has changed about the player.</summary>
    void SendRefreshRequest();

    /// <param name="onUnanswered">Called when the server has answered, but not with such a reply: none will come.</param>
    void SendDataAndRegister<TRequest, TResponse>(
        TRequest request,
        Action<TResponse> responseHandler,
        Action? onUnanswered = null
    )
        where TRequest : ProtoMessage
        where TResponse : ProtoMessage;

    /// <exception cref="UnansweredException">The server has answered, but not with such a reply.</exception>
    Task<TResponse> SendDataAndRegister<TResponse>(ProtoMessage request, CancellationToken cancellationToken = default)
        where TResponse : ProtoMessage;

    /// <summary>For a reply that comes later and of its own: the next one of its type counts.</summary>
    void SendDataAndRegisterForAsynchronousReply<TRequest, TResponse>(
        TRequest request,
        Action<TResponse> responseHandler
    )
        where TRequest : ProtoMessage
        where TResponse : ProtoMessage;

    Task<TResponse> SendDataAndRegisterForAsynchronousReply<TResponse>(
        ProtoMessage request,
        CancellationToken cancellationToken = default
    )
        where TResponse : ProtoMessage;

    /// <summary>For a message that needs no reply.</summary>
    void SendData<TRequest>(TRequest message)
        where TRequest : ProtoMessage;

    /// <summary>Hears every message of this type, replies too, until it is unregistered.</summary>
    void Register<TResponse>(Action<TResponse> responseHandler, bool forOnce)
        where TResponse : class;

    void Unregister<TResponse>(Action<TResponse> responseHandler)
        where TResponse : class;
}

/// <summary>
/// The server has refused: nothing of the request has happened. Whoever has more to do about it than to tell the player
/// catches it; all others let it go.
/// </summary>
public sealed class UnansweredException(Type reply) : Exception($"the server sent no {reply.Name}"), IForeseen
{
    /// <summary>How the log begins where something is missing that will not come by itself, and nobody knows why.</summary>
    public const string NotHeard = "The player has not heard that ";

    /// <summary>The player could do nothing but wait.</summary>
    public bool HasBlockedInput { get; set; }

    public void Tell(bool isPressed)
    {
        if (isPressed || HasBlockedInput)
            Game.Instance.ToastManager.ShowToast(Toasts.Text, new TextToastModel("refused") { ForceShow = true });
        else
            Log.Warning(NotHeard + Message, LogTags.CONNECTION_TAG);
    }
}
