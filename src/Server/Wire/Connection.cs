using System.Net.Sockets;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Wire;

/// <summary>One socket from its handshake to its end. Whatever breaks it ends it alone: the session can go on.</summary>
sealed class Connection(Socket socket, FrameServer server) : IDisposable
{
    static readonly TimeSpan HandshakeTime = TimeSpan.FromSeconds(10);

    readonly NetworkStream stream = new(socket, ownsSocket: true);
    readonly SemaphoreSlim somethingToSend = new(0, 1);

    // Grows with what has arrived, never with what a frame says it will bring.
    readonly FrameReader frames = new();
    readonly byte[] buffer = new byte[Handshake.LongestRequest];
    volatile bool ended;
    volatile Session? session;

    /// <summary>Somebody has logged in here.</summary>
    public bool IsKnown => session is { Owner: not null };

    public async Task Run()
    {
        Task? writing = null;
        try
        {
            var handshake = await ReadHandshake();
            session = handshake == null ? null : server.Open(handshake);
            if (session == null)
            {
                await stream.WriteAsync(Handshake.Refusal);
                return;
            }
            await stream.WriteAsync(Handshake.Acceptance(session));
            session.Attach(this);

            while (true)
            {
                while (frames.Next() is { } frame)
                {
                    server.Receive(session, frame);
                    // Clients may take what follows the handshake too soon for a part of it, so they speak first.
                    writing ??= SendFrames(session, handshake!.LastReceived);
                }
                frames.Add(buffer.AsSpan(0, await Read(0)));
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            // The client has gone, or another connection has taken over.
        }
        catch (ProtoException e)
        {
            server.Log($"A connection sent nonsense: {e.Message}");
            if (session != null)
                server.Close(session);
        }
        finally
        {
            session?.Detach(this);
            Dispose();
            if (writing != null)
                await writing;
        }
    }

    public void Wake()
    {
        // More than one frame may wait for the same waking.
        lock (somethingToSend)
            if (somethingToSend.CurrentCount == 0)
                somethingToSend.Release();
    }

    async Task SendFrames(Session session, int sent)
    {
        try
        {
            while (!ended)
            {
                while (session.FramesAfter(ref sent) is { } frames)
                    await stream.WriteAsync(frames);
                await somethingToSend.WaitAsync();
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            Dispose();
        }
    }

    async Task<Handshake?> ReadHandshake()
    {
        using var limit = new CancellationTokenSource(HandshakeTime);
        using var late = limit.Token.Register(Dispose);
        int buffered = 0;
        while (buffered < buffer.Length)
        {
            buffered += await Read(buffered);
            int end = buffer.AsSpan(0, buffered).IndexOf("\r\n\r\n"u8);
            if (end < 0)
                continue;
            frames.Add(buffer.AsSpan((end + 4)..buffered));
            return Handshake.Parse(buffer.AsSpan(0, end));
        }
        return null;
    }

    async Task<int> Read(int offset)
    {
        int read = await stream.ReadAsync(buffer.AsMemory(offset));
        return read > 0 ? read : throw new EndOfStreamException();
    }

    public void Dispose()
    {
        // Whatever waits for the socket fails now, on a thread of its own.
        ended = true;
        stream.Dispose();
        Wake();
    }
}
