using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Net;

/// <summary>Answers each connection as its script says, and keeps what the clients have sent.</summary>
sealed class ScriptedServer : IDisposable
{
    public const string Accepted =
        "HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nupgrade: vessik\r\nvessik-session: a1\r\n\r\n";

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly Func<int, Stream, Task> script;
    readonly ConcurrentBag<TcpClient> clients = [];

    /// <param name="script">Gets the number of the connection, from 0 on, once its request has been read.</param>
    public ScriptedServer(Func<int, Stream, Task> script)
    {
        this.script = script;
        listener.Start();
        _ = Accept();
    }

    public ushort Port => (ushort)((IPEndPoint)listener.LocalEndpoint).Port;

    public ConcurrentQueue<string> Requests { get; } = [];

    async Task Accept()
    {
        for (int i = 0; ; i++)
        {
            var client = await listener.AcceptTcpClientAsync();
            clients.Add(client);
            _ = Serve(i, client);
        }
    }

    async Task Serve(int number, TcpClient client)
    {
        var stream = client.GetStream();
        var request = new StringBuilder();
        var buffer = new byte[1];
        while (!request.ToString().EndsWith("\r\n\r\n") && await stream.ReadAsync(buffer) > 0)
            request.Append((char)buffer[0]);
        Requests.Enqueue(request.ToString());
        await script(number, stream);
    }

    public static async Task<Frame> Read(Stream stream, FrameReader frames) => (await frames.ReadAsync(stream))!;

    public static ValueTask Write(Stream stream, string text) => stream.WriteAsync(Encoding.ASCII.GetBytes(text));

    public static ValueTask Write(Stream stream, Frame frame) => stream.WriteAsync(new FrameCodec().Encode(frame));

    public void Dispose()
    {
        listener.Stop();
        foreach (var client in clients)
            client.Dispose();
    }
}

/// <summary>
/// Runs so many times as fast. A test that waits for time-outs takes a high factor; one in which none may pass takes a
/// low one, since a busy machine is slow.
/// </summary>
sealed class SwiftTime(int factor) : TimeProvider
{
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        new SwiftTimer(base.CreateTimer(callback, state, Short(dueTime), Short(period)), this);

    TimeSpan Short(TimeSpan time) => time < TimeSpan.Zero ? time : time / factor;

    sealed class SwiftTimer(ITimer timer, SwiftTime time) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => timer.Change(time.Short(dueTime), time.Short(period));

        public void Dispose() => timer.Dispose();

        public ValueTask DisposeAsync() => timer.DisposeAsync();
    }
}
