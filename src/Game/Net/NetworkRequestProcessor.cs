using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>Sends each batch to the server as one frame, and delivers what comes from there once per frame of the game.</summary>
public sealed class NetworkRequestProcessor : RequestProcessor, IDisposable
{
    public const string HAPROXY_TOKEN_KEY = "haproxy-token";

    const int NoBatch = -1;
    const int FramesKeptForResending = 16;

    int currentSerialNumber = NoBatch;
    Client? client;
    ClientState state;

    /// <summary>The connection is lost for good; told once, with the cause.</summary>
    public event Action<string>? networkClientError;

    public event Action<bool>? connectivityChanged;

    /// <summary>In place of such a reply the server says why there is none.</summary>
    public event Action<int, Type, string>? requestRefused;

    /// <summary>Told after the messages of the frame that answers a batch.</summary>
    public event Action<int>? batchAnswered;

    /// <summary>It is settled which one, connected or not.</summary>
    public bool HasServer => client is not null;

    /// <summary>False while a batch is still unanswered.</summary>
    public bool CanProcessRequest => currentSerialNumber == NoBatch;

    /// <inheritdoc cref="Client.AwaitsReply"/>
    public bool AwaitsReply => client is { AwaitsReply: true };

    public void Setup(string url, int port, ServerProtocol protocol, string path, bool isProduction)
    {
        if (!Prefs.Has(HAPROXY_TOKEN_KEY))
            Prefs.Set(HAPROXY_TOKEN_KEY, Random.Shared.Next(64000));
        var pins = isProduction ? VessikClient.PRODUCTION_PINS : VessikClient.DEVELOPMENT_PINS;
        Setup(new VessikClient(url, (ushort)port, protocol == ServerProtocol.SSL, pins, path, FramesKeptForResending));
    }

    public void Setup(ConnectionConfigModel server) =>
        Setup(
            server.TcpServerUrl,
            server.TcpServerPort,
            server.TcpServerProtocol,
            server.TcpServerPath,
            server.IsProduction
        );

    /// <summary>Takes the place of the client before, whose end is nobody's concern any more.</summary>
    public void Setup(Client next)
    {
        client?.Dispose();
        client = next;
        state = ClientState.IDLE;
        currentSerialNumber = NoBatch;
    }

    public override void Connect() => client?.Start();

    /// <summary>That was meant: its end is no error.</summary>
    public override void Disconnect()
    {
        client?.Dispose();
        client = null;
    }

    public void Dispose() => client?.Dispose();

    public override AcceptRequestMode AcceptRequest(ProtoMessage request) => AcceptRequestMode.AcceptAndBlock;

    public override void ProcessRequests(int serialNumber, List<ProtoMessage> requests)
    {
        var batch = GenerateMultiMessage(requests);
        if (batch.requests.Count == 1)
            client?.SendRequest((int)batch.requests[0].code, serialNumber, batch.requests[0].data!);
        else
            client?.SendRequest(MessageCodes.CodeOf(batch), serialNumber, batch.ToBytes());
        if (serialNumber != NoBatch)
            currentSerialNumber = serialNumber;
    }

    /// <summary>Once per frame, on the main thread.</summary>
    public void Update()
    {
        if (client is not { } current || current.GetState() == ClientState.IDLE)
            return;
        var seen = current.GetVessikState();
        if (seen.State != state)
            SwitchState(seen);
        while (ReferenceEquals(client, current) && current.PollNextFrame() is { } frame)
        {
            bool answersBatch = frame.requestNo == currentSerialNumber;
            if (answersBatch)
                currentSerialNumber = NoBatch;
            Receive(frame.code, frame.requestNo, frame.payload);
            if (answersBatch)
                batchAnswered?.Invoke(frame.requestNo);
        }
    }

    void SwitchState(VessikState next)
    {
        state = next.State;
        if (state == ClientState.ERROR)
            networkClientError?.Invoke("[NetworkRequestProcessor]" + next.Message);
        else
            connectivityChanged?.Invoke(state == ClientState.CONNECTED);
    }

    void Receive(int code, int serialNumber, byte[] data)
    {
        // One message that nobody understands must not cost the others.
        ProtoMessage message;
        try
        {
            message = ProtoUtils.DecodeMessage(ProtoUtils.GetTypeForCode(code), data);
        }
        catch (Exception e) when (e is ProtoException or KeyNotFoundException)
        {
            Faults.Report(e, this);
            return;
        }
        if (message is MultiMessageReply all)
            foreach (var reply in all.replies)
                if (reply.refusalSpecified)
                    Faults.Run(() =>
                        requestRefused?.Invoke(serialNumber, ProtoUtils.GetTypeForCode((int)reply.code), reply.refusal)
                    );
                else
                    Receive((int)reply.code, serialNumber, reply.data ?? []);
        else
            OnResponse?.Invoke(this, serialNumber, message);
    }
}
