using System.Net.Sockets;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Wire;

/// <summary>One socket from its handshake to its end. Whatever breaks it ends it alone: the session can go on.</summary>
sealed class Connection(Socket socket, FrameServer server) : IDisposable
{
    private const int SmallestFrame = 12;
    private static readonly TimeSpan HandshakeTime = TimeSpan.FromSeconds(10);

    private readonly NetworkStream stream = new(socket, ownsSocket: true);
    private readonly SemaphoreSlim somethingToSend = new(0, 1);
    private readonly FrameCodec codec = new();

    // Grows with what has arrived, never with what a frame says it will bring.
    private byte[] buffer = new byte[4096];
    private int buffered;
    private volatile bool ended;

    public async Task Run()
    {
        Session? session = null;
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
                while (TakeFrame() is { } frame)
                {
                    server.Receive(session, frame);
                    // Clients may take what follows the handshake too soon for a part of it, so they speak first.
                    writing ??= SendFrames(session, handshake!.LastReceived);
                }
                await Read();
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            // The client has gone, or another connection has taken over.
        }
        catch (InvalidDataException e)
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

    private async Task SendFrames(Session session, int sent)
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

    private async Task<Handshake?> ReadHandshake()
    {
        using var limit = new CancellationTokenSource(HandshakeTime);
        using var late = limit.Token.Register(Dispose);
        while (buffered < Handshake.LongestRequest)
        {
            await Read();
            int end = buffer.AsSpan(0, buffered).IndexOf("\r\n\r\n"u8);
            if (end < 0)
                continue;
            var handshake = Handshake.Parse(buffer.AsSpan(0, end));
            Drop(end + 4);
            return handshake;
        }
        return null;
    }

    private async Task Read()
    {
        if (buffered == buffer.Length)
            Array.Resize(ref buffer, buffer.Length * 2);
        int read = await stream.ReadAsync(buffer.AsMemory(buffered));
        if (read == 0)
            throw new EndOfStreamException();
        buffered += read;
    }

    private Frame? TakeFrame()
    {
        if (!codec.CanDecode(buffer, buffered))
            return null;
        var frame = codec.Decode(buffer, buffered, out int read);
        if (frame == null || read < SmallestFrame)
            throw new InvalidDataException("a frame shorter than its header");
        Drop(read);
        return frame;
    }

    private void Drop(int count)
    {
        buffer.AsSpan(count, buffered - count).CopyTo(buffer);
        buffered -= count;
    }

    public void Dispose()
    {
        // Whatever waits for the socket fails now, on a thread of its own.
        ended = true;
        stream.Dispose();
        Wake();
    }
}
