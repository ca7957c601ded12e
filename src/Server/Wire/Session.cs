using Tarnhook.Protocol;

namespace Tarnhook.Server.Wire;

/// <summary>
/// One client's conversation, across all the connections that break. It knows which frames it has handled, since the
/// client sends its last ones again after each reconnect, and keeps its own last frames for the same purpose.
/// </summary>
public sealed class Session(string token)
{
    /// <summary>Far more than a client can miss: it waits for each answer before it asks again.</summary>
    const int FramesKept = 64;

    readonly object locker = new();
    readonly FrameCodec codec = new();
    readonly Queue<byte[]> kept = new();
    int lastHandled;
    int lastSent;
    Connection? connection;

    public string Token { get; } = token;

    /// <summary>Whoever the client has logged in as; the wire doesn't look at it.</summary>
    public object? Owner { get; set; }

    internal bool IsConnected => connection != null;

    /// <summary>True when the client can go on after the last frame that it received.</summary>
    internal bool CanResume(int lastReceived)
    {
        lock (locker)
            return lastReceived <= lastSent && lastReceived >= lastSent - kept.Count;
    }

    /// <summary>Takes the place of the connection before, whose client has gone or will notice.</summary>
    internal void Attach(Connection next)
    {
        Connection? before;
        lock (locker)
            (before, connection) = (connection, next);
        before?.Dispose();
    }

    internal void Detach(Connection last)
    {
        lock (locker)
            if (connection == last)
                connection = null;
    }

    /// <summary>False for a frame that has come before. The world handles one frame at a time, so order is kept.</summary>
    internal bool IsNew(Frame frame)
    {
        lock (locker)
        {
            if (frame.sequenceNo <= lastHandled)
                return false;
            lastHandled = frame.sequenceNo;
            return true;
        }
    }

    /// <summary>Sends a frame now, or with the next connection. Request number 0 is a message that nobody asked for.</summary>
    public void Send(int code, int requestNo, byte[] payload)
    {
        lock (locker)
        {
            kept.Enqueue(codec.Encode(new Frame(code, lastSent + 1, requestNo, payload)));
            lastSent++;
            if (kept.Count > FramesKept)
                kept.Dequeue();
            connection?.Wake();
        }
    }

    /// <summary>All frames after the one with this number, in one piece; none when there are none yet.</summary>
    /// <exception cref="IOException">The client reads so slowly that some are gone.</exception>
    internal byte[]? FramesAfter(ref int sent)
    {
        lock (locker)
        {
            int missing = lastSent - sent;
            if (missing == 0)
                return null;
            if (missing > kept.Count)
                throw new IOException("the client does not read");
            sent = lastSent;
            return missing == 1 ? kept.Last() : [.. kept.Skip(kept.Count - missing).SelectMany(frame => frame)];
        }
    }
}
