/*
 * Opens one TCP connection, wrapped in TLS if asked, and writes to it from a queue. Connect takes
 * the addresses from Resolve, gives them to TryConnect one after another, and has Keep store the
 * first stream that comes through. Send only queues; a single WriteQueued loop empties the queue
 * and ends when nothing is left. The lock guards the flags, the queue and each change of the
 * stream, but is never held during network work. Bytes sent before the stream is kept wait until a
 * later Send starts the loop.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Tarnhook.Analytics;

namespace Tarnhook.Net;

/// <summary>
/// One connection to the game server: finds its addresses, tries them in turn, and runs TLS where it is asked for.
/// The client makes a new one for each attempt.
/// </summary>
sealed class VessikConnection : IDisposable
{
    /// <summary>
    /// DNS is limited once, TCP and TLS anew for each address. With two addresses that stay silent
    /// in the TLS step, Connect can take up to 10 + 2 × (20 + 20) = 90 seconds.
    /// </summary>
    static readonly TimeSpan DnsTimeout = TimeSpan.FromSeconds(10);
    static readonly TimeSpan TcpTimeout = TimeSpan.FromSeconds(20);
    static readonly TimeSpan TlsTimeout = TimeSpan.FromSeconds(20);

    readonly object locker = new();
    readonly string host;
    readonly ushort port;
    readonly bool encrypted;
    readonly IReadOnlyList<byte[]>? certificatePins;
    readonly TimeProvider time;
    readonly List<byte[]> writeQueue = [];
    bool begun;
    bool writeInProgress;
    bool disposed;
    Stream? stream;

    public VessikConnection(
        string host,
        ushort port,
        bool encrypted,
        IReadOnlyList<byte[]>? certificatePins,
        TimeProvider time
    )
    {
        ArgumentNullException.ThrowIfNull(host);
        // A pin is compared with a whole SHA-256 digest, so one that is not 32 bytes long could
        // never match. No list at all is allowed and turns pinning off.
        if (certificatePins?.Any(pin => pin.Length != SHA256.HashSizeInBytes) == true)
            throw new ArgumentException("invalid certificate pin size");
        (this.host, this.port, this.encrypted, this.certificatePins, this.time) = (
            host,
            port,
            encrypted,
            certificatePins,
            time
        );
    }

    /// <summary>Ends when the stream is ready; fails when no address could be reached.</summary>
    public async Task Connect(CancellationToken stop)
    {
        // Check and set share one lock, so of two callers at once only one gets through. The flag
        // is not reset, so a failed connection is spent too.
        lock (locker)
        {
            if (begun)
                throw new ArgumentException("a connection connects once");
            begun = true;
        }
        Reporting.LogEvent("vessikConnectionBegin");
        try
        {
            // Addresses are tried one at a time in the order the lookup gave them. A failure in
            // TCP or in TLS moves on to the next; an empty list goes straight to the exception
            // below.
            foreach (var address in await Resolve(stop))
            {
                var ip = new Reporting.Parameter("ip", address.ToString());
                Reporting.LogEvent("vessikConnectionAttempt", ip);
                if (await TryConnect(address, stop) is { } ready)
                {
                    Keep(ready);
                    Reporting.LogEvent("vessikConnectionOK", ip);
                    return;
                }
                Reporting.LogEvent("vessikConnectionAttemptError", ip);
            }
            throw new IOException("unable to connect to any address");
        }
        catch (Exception)
        {
            // Cancellation and the DNS timeout come through here too, so each begin event is
            // followed by either an OK or an error event.
            Reporting.LogEvent("vessikConnectionError");
            throw;
        }
    }

    async Task<IPAddress[]> Resolve(CancellationToken stop)
    {
        using var limit = new Limit(DnsTimeout, time, stop);
        try
        {
            // WaitAsync ends the waiting at the limit even if the lookup itself is slow to heed
            // the token.
            return await Dns.GetHostAddressesAsync(host, limit.Token).WaitAsync(limit.Token);
        }
        catch (OperationCanceledException) when (!stop.IsCancellationRequested)
        {
            // The filter leaves a cancellation by the caller as it is, so here it was the time
            // limit that fired.
            Reporting.LogEvent("vessikConnectionDnsTimeout");
            throw new TimeoutException("DNS timeout");
        }
        catch (SocketException)
        {
            Reporting.LogEvent("vessikConnectionDnsError");
            throw;
        }
    }

    /// <summary>None when this address fails: the next one may do.</summary>
    async Task<Stream?> TryConnect(IPAddress address, CancellationToken stop)
    {
        // Declared outside the try so that the catch can release it. It is still null there when
        // the constructor itself threw.
        Socket? socket = null;
        try
        {
            // A system may know addresses of a kind that it cannot speak to.
            socket = new(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            using var limit = new Limit(TcpTimeout, time, stop);
            await socket.ConnectAsync(new IPEndPoint(address, port), limit.Token);
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException)
        {
            socket?.Dispose();
            // The caller's stop must end the whole Connect, not just this address. Only a socket
            // error or the time limit gets past this line and yields null.
            stop.ThrowIfCancellationRequested();
            Reporting.LogEvent("vessikConnectionTcpError");
            return null;
        }
        // From here the stream owns the socket, and the TLS stream below owns this one, so
        // disposing the outermost closes them all.
        var plain = new NetworkStream(socket, ownsSocket: true);
        if (!encrypted)
            return plain;

        var tls = new SslStream(plain, leaveInnerStreamOpen: false);
        try
        {
            using var limit = new Limit(TlsTimeout, time, stop);
            var options = new SslClientAuthenticationOptions
            {
                TargetHost = host,
                EnabledSslProtocols = SslProtocols.Tls12 | SslProtocols.Tls13,
                RemoteCertificateValidationCallback = (_, certificate, chain, errors) =>
                    errors == SslPolicyErrors.None && MatchesPin(certificate, chain),
            };
            // When the callback returns false this throws an AuthenticationException, so a
            // certificate without a matching pin counts as a failed address.
            await tls.AuthenticateAsClientAsync(options, limit.Token);
            return tls;
        }
        catch (Exception e) when (e is AuthenticationException or IOException or OperationCanceledException)
        {
            await tls.DisposeAsync();
            stop.ThrowIfCancellationRequested();
            Reporting.LogEvent("vessikConnectionTlsError");
            return null;
        }
    }

    /// <summary>
    /// Pins are SHA-256 digests of the bytes from GetPublicKey, which are the key alone without its
    /// algorithm header; a digest over the full key info would not match. One match anywhere in the
    /// chain is enough. Null pins accept, while an empty list refuses every certificate.
    /// </summary>
    bool MatchesPin(X509Certificate? certificate, X509Chain? chain)
    {
        if (certificatePins == null)
            return true;
        var certificates = chain?.ChainElements.Select(element => (X509Certificate)element.Certificate) ?? [];
        foreach (var candidate in certificates.Prepend(certificate))
        {
            if (candidate == null)
                continue;
            var digest = SHA256.HashData(candidate.GetPublicKey());
            if (certificatePins.Any(pin => pin.AsSpan().SequenceEqual(digest)))
                return true;
            // Logged for each certificate that fits no pin, not for each refusal: with a pin on an
            // issuer, the server's own certificate is logged first and the connection still
            // succeeds.
            Reporting.LogEvent("vessikConnectionPinMismatch");
        }
        return false;
    }

    void Keep(Stream ready)
    {
        lock (locker)
        {
            // Dispose may have run while Connect was waiting. It found no stream to close then, so
            // the late one has to be closed here.
            if (disposed)
            {
                ready.Dispose();
                throw new ObjectDisposedException(nameof(VessikConnection));
            }
            stream = ready;
        }
    }

    /// <summary>For reading, and for writing what must go out before any frame.</summary>
    public Stream Stream => stream ?? throw new IOException("not connected");

    /// <summary>
    /// Queues the bytes. One write is under way at a time, and what piled up meanwhile leaves as one.
    /// A failed write is not reported: reading notices the broken connection.
    /// </summary>
    public void Send(byte[] bytes)
    {
        lock (locker)
        {
            writeQueue.Add(bytes);
            if (writeInProgress || stream == null)
                return;
            // Whoever sets this starts the loop; a Send that finds it set only leaves its bytes
            // for that loop.
            writeInProgress = true;
        }
        _ = WriteQueued();
    }

    async Task WriteQueued()
    {
        while (true)
        {
            byte[] bytes;
            lock (locker)
            {
                // The look at the queue and the reset of the flag must share one lock. Otherwise a
                // Send could add bytes in between, still see a write under way, and leave them
                // lying.
                if (writeQueue.Count == 0 || disposed)
                {
                    writeInProgress = false;
                    return;
                }
                // Waiting parts [1, 2] and [3] leave as [1, 2, 3]. A single part is written
                // without a copy, so the caller must not change the array after Send.
                bytes = writeQueue.Count == 1 ? writeQueue[0] : [.. writeQueue.SelectMany(part => part)];
                writeQueue.Clear();
            }
            try
            {
                // Written outside the lock, so Send never waits for the network. After Dispose the
                // property throws an IOException, which the catch below takes as the end of the
                // loop.
                await Stream.WriteAsync(bytes);
            }
            catch (Exception e) when (e is IOException or ObjectDisposedException)
            {
                // Without this reset no later Send would start a loop again.
                lock (locker)
                    writeInProgress = false;
                return;
            }
        }
    }

    public void Dispose()
    {
        Stream? old;
        lock (locker)
        {
            // Set together with taking the stream, so Keep either stored it before and it is
            // closed here, or sees the flag and closes it itself. A second call finds null and
            // does nothing.
            disposed = true;
            (old, stream) = (stream, null);
        }
        old?.Dispose();
    }

    /// <summary>A token that fires after a time, or when the whole attempt is stopped.</summary>
    sealed class Limit : IDisposable
    {
        readonly CancellationTokenSource source;
        readonly CancellationTokenRegistration stopped;

        public Limit(TimeSpan length, TimeProvider time, CancellationToken stop)
        {
            source = new CancellationTokenSource(length, time);
            // If the caller has already stopped, Register cancels the source at once.
            stopped = stop.Register(source.Cancel);
        }

        public CancellationToken Token => source.Token;

        public void Dispose()
        {
            // The registration goes first: its Dispose waits for a running callback, so the
            // caller's stop cannot cancel a source that is already disposed.
            stopped.Dispose();
            source.Dispose();
        }
    }
}
