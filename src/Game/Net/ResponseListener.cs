using Tarnhook.Player;

namespace Tarnhook.Net;

/// <summary>Holds messages back until the player is known, and hands them over then, oldest first.</summary>
public sealed class ResponseListener<T>
    where T : class
{
    readonly IConnectionManager connectionManager;
    readonly Action<T> onResponse;
    readonly List<object> response = [];

    ResponseListener(Action<T> onResponse, IConnectionManager connectionManager) =>
        (this.onResponse, this.connectionManager) = (onResponse, connectionManager);

    /// <param name="priority">The place among those who wait for the player; lower ones come first.</param>
    public static void ResponseAfterPlayerInit(
        Action<T> onResponse,
        PlayerManager playerManager,
        IConnectionManager connectionManager,
        int priority
    )
    {
        if (playerManager.IsInitialized)
        {
            connectionManager.Register(onResponse, false);
            return;
        }
        var listener = new ResponseListener<T>(onResponse, connectionManager);
        playerManager.initialized.Add(listener.HandOver, priority);
        connectionManager.Register<T>(listener.Collect, false);
    }

    void Collect(T message) => response.Add(message);

    void HandOver()
    {
        connectionManager.Register(onResponse, false);
        connectionManager.Unregister<T>(Collect);
        foreach (var message in response)
            Faults.Run(onResponse, message, static (listener, held) => listener((T)held));
    }
}
