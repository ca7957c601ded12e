using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Wire;

/// <summary>
/// Listens on the loopback address and hands over each frame exactly once, one at a time, in the order of its session.
/// </summary>
public sealed class FrameServer : IDisposable
{
    const int MostConnections = 64;
    const int MostSessions = 64;

    readonly TcpListener listener;
    readonly Action<Session, Frame> handle;
    readonly object world = new();

    // Oldest first.
    readonly List<Connection> connections = [];
    readonly OrderedDictionary<string, Session> sessions = [];
    volatile bool stopped;

    /// <param name="port">0 takes any free one.</param>
    /// <param name="handle">Answers a frame by <see cref="Session.Send"/>. A <see cref="ProtoException"/> ends the session.</param>
    public FrameServer(int port, Action<Session, Frame> handle, Action<string> log)
    {
        this.handle = handle;
        Log = log;
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    internal Action<string> Log { get; }

    async Task Accept()
    {
        while (!stopped)
        {
            try
            {
                var socket = await listener.AcceptSocketAsync();
                socket.NoDelay = true;
                _ = Serve(new Connection(socket, this));
            }
            catch (Exception e)
            {
                if (stopped)
                    return;
                Log($"A connection failed before it began: {e.Message}");
                await Task.Delay(100);
            }
        }
    }

    async Task Serve(Connection connection)
    {
        lock (connections)
        {
            // Whoever comes late may be the player: those make room who have never said who they are.
            if (connections.Count == MostConnections && connections.Find(each => !each.IsKnown) is { } silent)
            {
                connections.Remove(silent);
                silent.Dispose();
            }
            if (stopped || connections.Count == MostConnections)
            {
                connection.Dispose();
                return;
            }
            connections.Add(connection);
        }
        try
        {
            await connection.Run();
        }
        catch (Exception e)
        {
            Log($"A connection ended: {e}");
        }
        finally
        {
            lock (connections)
                connections.Remove(connection);
        }
    }

    /// <summary>None when the session is unknown, or the client has missed more than is kept.</summary>
    internal Session? Open(Handshake handshake)
    {
        lock (sessions)
        {
            if (handshake.Session != null)
                return
                    sessions.GetValueOrDefault(handshake.Session) is { } known
                    && known.CanResume(handshake.LastReceived)
                    ? known
                    : null;

            var session = new Session(RandomNumberGenerator.GetHexString(32, lowercase: true));
            if (sessions.Count == MostSessions)
                sessions.Remove(
                    (
                        sessions.Values.FirstOrDefault(old => old.Owner == null)
                        ?? sessions.Values.FirstOrDefault(old => !old.IsConnected)
                        ?? sessions.GetAt(0).Value
                    ).Token
                );
            sessions.Add(session.Token, session);
            return session;
        }
    }

    internal void Close(Session session)
    {
        lock (sessions)
            sessions.Remove(session.Token);
    }

    internal void Receive(Session session, Frame frame)
    {
        lock (world)
            if (!stopped && session.IsNew(frame))
                handle(session, frame);
    }

    /// <summary>Does something between two frames.</summary>
    internal void Do(Action action)
    {
        lock (world)
            if (!stopped)
                action();
    }

    public void Dispose()
    {
        // What is being answered is answered first.
        lock (world)
            stopped = true;
        listener.Stop();
        Connection[] open;
        lock (connections)
            open = [.. connections];
        foreach (var connection in open)
            connection.Dispose();
    }
}
