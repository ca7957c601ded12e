using System.Diagnostics;
using System.Text;
using Tarnhook.Analytics;
using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>
/// Keeps one connection to the game server, and one session across all the connections that break: the last frames
/// sent are kept and sent again after each reconnect, and the server answers those that it has not answered yet.
/// </summary>
public sealed class VessikClient : Client
{
    /// <summary>SHA-256 digests of the public keys that real servers show. None are known yet: any valid certificate will do.</summary>
    public static readonly IReadOnlyList<byte[]>? PRODUCTION_PINS = null;
    public static readonly IReadOnlyList<byte[]>? DEVELOPMENT_PINS = null;

    const int LongestUpgradeReply = 1 << 16;
    const string Accepted = "HTTP/1.1 101 Switching Protocols";
    const string Refused = "HTTP/1.1 400 Bad Request";
    static readonly TimeSpan UpgradeTimeout = TimeSpan.FromSeconds(10);
    static readonly TimeSpan ReplyTimeout = TimeSpan.FromSeconds(30);

    readonly object locker = new();
    readonly string host;
    readonly ushort port;
    readonly bool encrypted;
    readonly IReadOnlyList<byte[]>? certificatePins;
    readonly string path;
    readonly int outputBufferSize;
    readonly int maxRetries;
    readonly int retrySleep;
    readonly TimeProvider time;
    readonly string sticky = GenerateHexString();
    readonly FrameCodec codec = new();
    readonly Queue<Frame> outputQueue = new();
    readonly Queue<Frame> inputQueue = new();
    readonly CancellationTokenSource ended = new();

    VessikState vessikState = new(ClientState.IDLE, null);
    VessikConnection? connection;

    // Fires when a reply is overdue, and so ends the current connection.
    CancellationTokenSource? watchdog;
    string? session;
    string? cookie;
    int lastSeqReceived;
    int retry;
    int sequenceNoGen;
    int inFlightRequests;

    // Connections in a row that stood, but brought no answer in time.
    int unanswered;

    public VessikClient(
        string host,
        ushort port,
        bool encrypted,
        IReadOnlyList<byte[]>? certificatePins,
        string path,
        int outputBufferSize,
        int maxRetries = 10,
        int retrySleep = 1000,
        TimeProvider? time = null
    )
    {
        (this.host, this.port, this.encrypted, this.certificatePins) = (host, port, encrypted, certificatePins);
        (this.path, this.outputBufferSize) = (path, outputBufferSize);
        (this.maxRetries, this.retrySleep) = (maxRetries, retrySleep);
        this.time = time ?? TimeProvider.System;
    }

    public ClientState GetState() => GetVessikState().State;

    public VessikState GetVessikState()
    {
        lock (locker)
            return vessikState;
    }

    public void Start()
    {
        Reporting.LogEvent("vessikClientStart");
        lock (locker)
        {
            if (vessikState.State != ClientState.IDLE)
                throw new ArgumentException("a client starts once");
            vessikState = new(ClientState.CONNECTING, null);
        }
        _ = Task.Run(KeepConnected);
    }

    public void SendRequest(int code, int requestNo, byte[] payload)
    {
        lock (locker)
        {
            // Checked here, so that a frame that nobody could send is never kept for later.
            if (payload.Length > FrameCodec.MaxPayloadLength)
                throw new ArgumentException("frame payload too long");
            var frame = new Frame(code, ++sequenceNoGen, requestNo, payload);
            if (vessikState.State == ClientState.ERROR)
                return;
            outputQueue.Enqueue(frame);
            while (outputQueue.Count > outputBufferSize)
                outputQueue.Dequeue();
            if (requestNo != 0)
                inFlightRequests++;
            if (vessikState.State != ClientState.CONNECTED)
                return;
            connection!.Send(codec.Encode(frame));
            AwaitReply();
        }
    }

    public bool AwaitsReply
    {
        get
        {
            lock (locker)
                return vessikState.State == ClientState.CONNECTED && inFlightRequests > 0;
        }
    }

    public Frame? PollNextFrame()
    {
        lock (locker)
            return inputQueue.TryDequeue(out var frame) ? frame : null;
    }

    public void Dispose() => Fail("Dispose");

    async Task KeepConnected()
    {
        while (true)
        {
            try
            {
                await Converse();
            }
            catch (ServerRefused refused)
            {
                Fail(refused.Message);
                return;
            }
            catch (TimeoutException) when (++unanswered > maxRetries)
            {
                Fail("Max retries reached.");
                return;
            }
            catch (Exception e)
            {
                // Whatever broke this connection, the next one may stand.
                if (!ended.IsCancellationRequested)
                    Log.Warning($"Connection lost: {e.Message}", LogTags.CONNECTION_TAG);
            }

            if (ended.IsCancellationRequested)
                return;
            if (++retry > maxRetries)
            {
                Fail("Max retries reached.");
                return;
            }
            Reporting.LogEvent("vessikClientRetry");
            var pause = TimeSpan.FromMilliseconds((double)retrySleep * retry);
            await Task.Delay(pause, time, ended.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>One connection from its first to its last byte. It ends only by an error.</summary>
    async Task Converse()
    {
        long began = time.GetTimestamp();
        using var limit = new CancellationTokenSource(Timeout.InfiniteTimeSpan, time);
        using var stop = ended.Token.Register(limit.Cancel);
        using var current = new VessikConnection(host, port, encrypted, certificatePins, time);
        try
        {
            await current.Connect(limit.Token);

            limit.CancelAfter(UpgradeTimeout);
            await current.Stream.WriteAsync(Encoding.UTF8.GetBytes(UpgradeRequest()), limit.Token);
            var frames = new FrameReader();
            frames.Add(await ReadUpgradeReply(current, limit.Token));

            var elapsed = (long)time.GetElapsedTime(began).TotalMilliseconds;
            Reporting.LogEvent("vessikClientConnected", new Reporting.Parameter("time", LongValue: elapsed));
            Resume(current, limit);
            while (await frames.ReadAsync(current.Stream, limit.Token) is { } frame)
                Receive(frame);
        }
        catch (OperationCanceledException) when (!ended.IsCancellationRequested)
        {
            Reporting.LogEvent("vessikClientTimeout");
            throw new TimeoutException();
        }
        finally
        {
            lock (locker)
            {
                (connection, watchdog) = (null, null);
                if (vessikState.State == ClientState.CONNECTED)
                    vessikState = new(ClientState.CONNECTING, null);
            }
        }
    }

    string UpgradeRequest()
    {
        var request = new HttpRequest("GET", path);
        request.SetHeader("host", host);
        request.SetHeader("connection", "upgrade");
        request.SetHeader("upgrade", "vessik");
        request.SetHeader("vessik-sticky", sticky);
        lock (locker)
        {
            if (session != null)
            {
                request.SetHeader("vessik-session", session);
                if (cookie != null)
                    request.SetHeader("cookie", cookie);
                request.SetHeader("vessik-last-seq-received", lastSeqReceived.ToString());
            }
        }
        return request.ToString();
    }

    /// <summary>Returns the bytes that came behind the reply: they belong to frames.</summary>
    async Task<byte[]> ReadUpgradeReply(VessikConnection current, CancellationToken stop)
    {
        var buffer = new byte[LongestUpgradeReply];
        int buffered = 0;
        while (buffered < buffer.Length)
        {
            int read = await current.Stream.ReadAsync(buffer.AsMemory(buffered), stop);
            if (read == 0)
                throw new EndOfStreamException();
            buffered += read;
            int end = buffer.AsSpan(0, buffered).IndexOf("\r\n\r\n"u8);
            if (end < 0)
                continue;

            var reply =
                HttpResponse.Parse(Encoding.UTF8.GetString(buffer, 0, end))
                ?? throw new InvalidDataException("no HTTP reply");
            if (Accept(reply))
                return buffer[(end + 4)..buffered];
            // Any other status is waited out: a server that is just starting up is asked again no sooner than this.
            await Task.Delay(Timeout.InfiniteTimeSpan, stop);
        }
        throw new InvalidDataException("upgrade reply too long");
    }

    bool Accept(HttpResponse reply)
    {
        if (reply.ResponseLine == Refused)
            throw new ServerRefused(Refused);
        if (
            reply.ResponseLine != Accepted
            || reply.GetHeader("connection") != "upgrade"
            || reply.GetHeader("upgrade") != "vessik"
        )
            return false;
        lock (locker)
        {
            var given = reply.GetHeader("vessik-session");
            // Another session knows nothing of the frames that are still unanswered.
            if (session != null && given != session)
                throw new ServerRefused(reply.ResponseLine);
            session = given;
            cookie = reply.GetHeader("set-cookie") ?? cookie;
        }
        return true;
    }

    void Resume(VessikConnection current, CancellationTokenSource limit)
    {
        lock (locker)
        {
            ended.Token.ThrowIfCancellationRequested();
            limit.CancelAfter(Timeout.InfiniteTimeSpan);
            (connection, watchdog) = (current, limit);
            retry = 0;
            vessikState = new(ClientState.CONNECTED, null);
            foreach (var frame in outputQueue)
                current.Send(codec.Encode(frame));
            AwaitReply();
        }
    }

    void AwaitReply()
    {
        if (inFlightRequests > 0)
            watchdog!.CancelAfter(ReplyTimeout);
    }

    void Receive(Frame frame)
    {
        bool unasked = false;
        lock (locker)
        {
            if (frame.sequenceNo != 0)
                lastSeqReceived = frame.sequenceNo;
            if (frame.requestNo != 0)
            {
                unanswered = 0;
                inFlightRequests--;
                unasked = inFlightRequests < 0;
                if (inFlightRequests == 0)
                    watchdog?.CancelAfter(Timeout.InfiniteTimeSpan);
            }
            inputQueue.Enqueue(frame);
        }
        if (unasked)
            throw new ServerRefused($"inFlightRequests < 0 code: {frame.code}");
    }

    void Fail(string cause)
    {
        Reporting.LogEvent("vessikClientFail");
        lock (locker)
        {
            (connection, watchdog) = (null, null);
            vessikState = new(ClientState.ERROR, cause);
            lastSeqReceived = 0;
            inFlightRequests = 0;
            outputQueue.Clear();
        }
        ended.Cancel();
    }

    static string GenerateHexString()
    {
        Span<byte> bytes = stackalloc byte[16];
        Random.Shared.NextBytes(bytes);
        return Convert.ToHexStringLower(bytes);
    }

    /// <summary>The server will not go on with this client, now or later.</summary>
    sealed class ServerRefused(string cause) : Exception(cause);
}
