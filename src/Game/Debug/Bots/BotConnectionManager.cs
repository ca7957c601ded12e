/*
 * Sends one bot's messages to the server in batches and brings the replies back to whoever asked.
 * SendData and Ask only queue; Update, called once per frame, drives the processor and sends the
 * whole queue under one serial number when the processor can take it. Ask registers its listener
 * under that same number, which ties request, batch and reply together. Replies, refusals and
 * finished batches return as events of the processor and go on to the response listener.
 */
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>A bot's own connection, beside that of the game: it neither waits for a player nor starts anything anew.</summary>
public sealed class BotConnectionManager : IDisposable
{
    const string Tag = LogTags.CONNECTION_TAG;

    readonly NetworkRequestProcessor networkProcessor = new();
    readonly ConnectionResponseListener responses = new();
    readonly List<ProtoMessage> waitingRequests = [];
    /// <summary>
    /// The number the next batch will carry. It rises only when a batch leaves, so requests queued
    /// together share it: two before the first batch both wait under 1, one asked after it under 2.
    /// </summary>
    int currentMessageSerialNumber = 1;

    public BotConnectionManager()
    {
        networkProcessor.OnResponse += OnResponse;
        networkProcessor.connectivityChanged += OnConnectivityChanged;
        networkProcessor.networkClientError += cause => Log.Error("[Bot] Connection error: " + cause, Tag);
        networkProcessor.requestRefused += (serialNumber, reply, why) =>
        {
            Log.Warning($"[Bot] No {reply.Name}: {why}", Tag);
            // The listener holds the callback with which Ask fails its task, so a refusal has to
            // be passed on and not just logged.
            responses.NotifyRefused(serialNumber, reply);
        };
        networkProcessor.batchAnswered += serialNumber => responses.NotifyAnswered(serialNumber, byServer: true);
        Register<ServerError>(error => Log.Error($"Server error, type : {error.type}, message: {error.message}", Tag));
        Register<ServerShutdownReply>(_ => Log.Error("[Bot] Server closed connection", Tag));
        Register<SessionSupersededReply>(_ => Log.Error("[Bot] Session superseded", Tag));
    }

    public bool Connected { get; private set; }

    /// <summary>Told once for each change.</summary>
    public event Action<bool>? ConnectivityChanged;

    public void Connect(ConnectionConfigModel server)
    {
        networkProcessor.Setup(server);
        networkProcessor.Connect();
    }

    /// <summary>Once per frame: what was asked since the last batch goes out when that is answered.</summary>
    public void Update()
    {
        networkProcessor.Update();
        // While the processor is busy the queue stays and the number stands still, so later
        // requests join the same batch.
        if (waitingRequests.Count == 0 || !networkProcessor.CanProcessRequest)
            return;
        // The batch is a list of its own, because the queue is emptied before the batch is handed
        // over.
        List<ProtoMessage> batch = [.. waitingRequests];
        waitingRequests.Clear();
        networkProcessor.ProcessRequests(currentMessageSerialNumber++, batch);
    }

    public void SendData(ProtoMessage message) => waitingRequests.Add(message);

    /// <exception cref="UnansweredException">The server refuses.</exception>
    public Task<TReply> Ask<TReply>(ProtoMessage request, CancellationToken cancel)
        where TReply : ProtoMessage
    {
        // Code that awaits the reply runs apart from SetResult, not in the middle of the
        // listener's round.
        var reply = new TaskCompletionSource<TReply>(TaskCreationOptions.RunContinuationsAsynchronously);
        SendData(request);
        responses.RegisterResponse<TReply>(
            request,
            currentMessageSerialNumber,
            true,
            reply.SetResult,
            () => reply.SetException(new UnansweredException(typeof(TReply)))
        );
        // Cancelling ends only the wait: the request stays queued or sent, and its listener stays
        // registered.
        return reply.Task.WaitAsync(cancel);
    }

    /// <summary>Hears every message of this type.</summary>
    public void Register<TMessage>(Action<TMessage> heard)
        where TMessage : ProtoMessage =>
        responses.RegisterResponse(null, ConnectionManager.ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER, false, heard);

    public void Dispose() => networkProcessor.Dispose();

    void OnResponse(IRequestProcessor from, int serialNumber, ProtoMessage message)
    {
        Log.Info($"[Bot] Receive for {from.GetName()}: {message.GetType().Name}({serialNumber})", Tag);
        responses.NotifyReply(serialNumber, message);
    }

    void OnConnectivityChanged(bool isConnected)
    {
        if (Connected == isConnected)
            return;
        Connected = isConnected;
        ConnectivityChanged?.Invoke(isConnected);
    }
}
