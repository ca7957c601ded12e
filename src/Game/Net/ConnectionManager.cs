using Tarnhook.Protocol;
using Tarnhook.States;

namespace Tarnhook.Net;

/// <summary>What a connection manager works with.</summary>
public sealed class ConnectionConfig
{
    public NetworkRequestProcessor NetworkProcessor { get; init; } = new();
    public ConnectionResponseListener Responses { get; init; } = new();
    public bool EnableStubRequests { get; init; }

    /// <summary>Asked in this order; the network always comes last.</summary>
    public List<IRequestProcessor> Processors { get; init; } = [];
}

/// <inheritdoc cref="IConnectionManager"/>
public sealed partial class ConnectionManager : BaseManager<Game>, IConnectionManager
{
    public const int ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER = -1;

    /// <summary>Seconds.</summary>
    const float LongestSettling = 2;

    static readonly TimeSpan LongRequest = TimeSpan.FromSeconds(5);

    readonly List<ProtoMessage> waitingRequests = [];
    List<IRequestProcessor> processors = [];
    NetworkRequestProcessor networkProcessor = null!;
    ConnectionResponseListener responses = null!;
    bool enableStubRequests;
    int currentMessageSerialNumber;
    float batchSentAt;

    public bool Connected { get; private set; } = true;

    public bool AwaitsReply => networkProcessor.AwaitsReply;

    public event Action<bool>? ConnectivityChanged;

    public override void OnCreated() => Setup(new ConnectionConfig());

    public IConnectionManager Setup(ConnectionConfig config)
    {
        networkProcessor = config.NetworkProcessor;
        responses = config.Responses;
        enableStubRequests = config.EnableStubRequests;
        processors = [.. config.Processors.Where(processor => processor != networkProcessor), networkProcessor];
        foreach (var processor in processors.Where(processor => processor.IsEnabled))
        {
            processor.OnResponse += OnResponse;
            processor.SetupWithGame(Game);
        }
        networkProcessor.networkClientError += OnNetworkClientError;
        networkProcessor.connectivityChanged += OnConnectivityChanged;
        networkProcessor.requestRefused += OnRequestRefused;
        networkProcessor.batchAnswered += serialNumber => responses.NotifyAnswered(serialNumber, byServer: true);
        currentMessageSerialNumber = 1;

        Register<ServerError>(
            error => Logger.Error($"Server error, type : {error.type}, message: {error.message}", Tag),
            false
        );
        Register<SessionSupersededReply>(_ => Game.GameStateMachine.ShowSessionSuperseded(), false);
        return this;
    }

    public void Add(IRequestProcessor processor)
    {
        processor.OnResponse += OnResponse;
        processor.SetupWithGame(Game);
        processors.Insert(processors.Count - 1, processor);
        enableStubRequests = true;
    }

    public override void SetupWithContentModel()
    {
        foreach (var processor in processors.Where(processor => processor.IsEnabled))
            processor.SetupWithContentModel();
    }

    /// <summary>It is settled which server the game plays on: the connection begins.</summary>
    public override void OnConfigConfirmed()
    {
        if (Game.ConfigManager.ConnectionConfigModel is not { } server)
            return;
        networkProcessor.Setup(server);
        if (Config.ProductionEnvironment)
            enableStubRequests = false;
        Connect();
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        networkProcessor.Dispose();
    }

    public override void UpdateManager()
    {
        networkProcessor.Update();
        // Stand-ins answer without a server, too.
        if (
            waitingRequests.Count > 0
            && networkProcessor.CanProcessRequest
            && (networkProcessor.HasServer || enableStubRequests)
        )
            SendBatch();
    }

    public void EnableStubRequests(bool enable) => enableStubRequests = enable;

    public void Connect(string url, int port, ServerProtocol protocol, string path, bool isProduction)
    {
        networkProcessor.Setup(url, port, protocol, path, isProduction);
        networkProcessor.Connect();
    }

    public void Connect()
    {
        foreach (var processor in processors.Where(processor => processor.IsEnabled))
            processor.Connect();
    }

    public void Disconnect()
    {
        networkProcessor.Disconnect();
        waitingRequests.Clear();
    }

    public void RestartGame(string reason) => Game.Restart(reason);

    public Task Settle()
    {
        var end = Clock.Now + LongestSettling;
        return Frames.Until(() => (waitingRequests.Count == 0 && !AwaitsReply) || Clock.Now > end);
    }

    public void SendRefreshRequest() => SendData(new RefreshRequest());

    public void SendData<TRequest>(TRequest message)
        where TRequest : ProtoMessage
    {
        if (!GameStarted)
            return;
        LogRequest(message);
        waitingRequests.Add(message);
    }

    public void SendDataAndRegister<TRequest, TResponse>(
        TRequest request,
        Action<TResponse> responseHandler,
        Action? onUnanswered = null
    )
        where TRequest : ProtoMessage
        where TResponse : ProtoMessage
    {
        SendData(request);
        responses.RegisterResponse(request, currentMessageSerialNumber, true, responseHandler, onUnanswered);
    }

    public Task<TResponse> SendDataAndRegister<TResponse>(ProtoMessage request, CancellationToken cancellationToken)
        where TResponse : ProtoMessage
    {
        // Whoever awaits goes on in the next frame, when every listener has heard of the reply.
        var reply = new TaskCompletionSource<TResponse>(TaskCreationOptions.RunContinuationsAsynchronously);
        SendDataAndRegister<ProtoMessage, TResponse>(
            request,
            reply.SetResult,
            () => reply.SetException(new UnansweredException(typeof(TResponse)))
        );
        return reply.Task.WaitAsync(cancellationToken);
    }

    public void SendDataAndRegisterForAsynchronousReply<TRequest, TResponse>(
        TRequest request,
        Action<TResponse> responseHandler
    )
        where TRequest : ProtoMessage
        where TResponse : ProtoMessage
    {
        SendData(request);
        responses.RegisterResponse(request, ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER, true, responseHandler);
    }

    public Task<TResponse> SendDataAndRegisterForAsynchronousReply<TResponse>(
        ProtoMessage request,
        CancellationToken cancellationToken
    )
        where TResponse : ProtoMessage
    {
        var reply = new TaskCompletionSource<TResponse>(TaskCreationOptions.RunContinuationsAsynchronously);
        SendDataAndRegisterForAsynchronousReply<ProtoMessage, TResponse>(request, reply.SetResult);
        return reply.Task.WaitAsync(cancellationToken);
    }

    public void Register<TResponse>(Action<TResponse> responseHandler, bool forOnce)
        where TResponse : class =>
        responses.RegisterResponse(null, ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER, false, responseHandler);

    public void Unregister<TResponse>(Action<TResponse> responseHandler)
        where TResponse : class => responses.UnregisterResponse(responseHandler);

    void SendBatch()
    {
        int serialNumber = currentMessageSerialNumber++;
        // What is queued from here on belongs to the next batch.
        List<ProtoMessage> batch = [.. waitingRequests];
        waitingRequests.Clear();
        batchSentAt = Clock.Now;
        TkProfiler.RequestsProfilerProcessor.OnRequestActionStarted(serialNumber, batch);
        if (!enableStubRequests)
        {
            networkProcessor.ProcessRequests(serialNumber, batch);
            return;
        }

        var shares = new OrderedDictionary<IRequestProcessor, List<ProtoMessage>>();
        foreach (var message in batch)
        foreach (var processor in processors.Where(processor => processor.IsEnabled))
        {
            var mode = processor.AcceptRequest(message);
            if (mode == AcceptRequestMode.NoAccept)
                continue;
            if (!shares.TryGetValue(processor, out var share))
                shares.Add(processor, share = []);
            share.Add(message);
            if (mode != AcceptRequestMode.AcceptAndBlock)
                continue;
            if (processor != networkProcessor)
                responses.NotifyAnsweredApart(serialNumber, message);
            break;
        }
        foreach (var (processor, share) in shares)
            processor.ProcessRequests(serialNumber, share);
    }

    internal void OnResponse(IRequestProcessor from, int serialNumber, ProtoMessage message)
    {
        var elapsed = TimeSpan.FromSeconds(Clock.Now - batchSentAt);
        if (serialNumber == currentMessageSerialNumber - 1 && elapsed > LongRequest)
            Logger.Warning($"REQUEST {serialNumber} is long ({elapsed.TotalMilliseconds:0} ms)", Tag);
        if (!GameStarted)
            return;
        LogResponse(from, serialNumber, message);
        var measured = TkProfiler.RequestsProfilerProcessor;
        var took = measured.OnRequestActionFinished(serialNumber);
        if (took > 0)
            Game.AnalyticsManager.LogResponseReceive(message.GetType().Name, took / 1000);
        var handling = "";
        if (measured.LastRequestName is { Length: > 0 } noted)
        {
            Game.AnalyticsManager.LogRequest(noted, took / 1000);
            Game.GameplayProfiler.OnActionStarted(handling = "Handling-" + noted, addTransaction: true);
        }
        bool isForListeners = true;
        foreach (var processor in processors)
            if (
                processor != from
                && processor.IsEnabled
                && processor.AcceptResponse(message) == AcceptResponseMode.Accept
            )
                isForListeners &= processor.ProcessResponse(message);
        if (isForListeners)
            responses.NotifyReply(serialNumber, message);
        if (handling.Length > 0)
            Game.GameplayProfiler.OnActionFinished(handling);
    }

    void OnRequestRefused(int serialNumber, Type reply, string why)
    {
        Logger.Warning($"No {reply.Name}: {why}", Tag);
        responses.NotifyRefused(serialNumber, reply);
    }

    void OnNetworkClientError(string cause)
    {
        Logger.Error("Restart because of connection error. Cause: " + cause, Tag);
        StartTrouble.TryAgain("Connection error");
    }

    void OnConnectivityChanged(bool isConnected)
    {
        if (Connected == isConnected)
            return;
        Connected = isConnected;
        Game.LegacyWindowManager.ShowConnectivity(isConnected);
        ConnectivityChanged?.Invoke(isConnected);
    }
}
