using System.Net;
using System.Net.Sockets;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The line between game and server, which can be cut and mended.</summary>
sealed class Wire : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly System.Threading.Lock gate = new();
    readonly int server;
    List<TcpClient> ends = [];
    bool isCut;
    volatile Task speaks = Task.CompletedTask;

    public Wire(int server)
    {
        this.server = server;
        listener.Start();
        _ = Accept();
    }

    /// <summary>Every handshake is answered with a no.</summary>
    public bool Refuses { get; set; }

    /// <summary>What the server says of the player is said twice.</summary>
    public bool RepeatsProfile { get; init; }

    public int Connections { get; private set; }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public void Cut()
    {
        lock (gate)
        {
            isCut = true;
            foreach (var end in ends)
                end.Dispose();
            ends = [];
        }
    }

    public void Mend()
    {
        lock (gate)
            isCut = false;
    }

    /// <summary>The line stands, and nothing comes through until this has ended.</summary>
    public void Hold(Task until) => speaks = until;

    public void Dispose()
    {
        listener.Dispose();
        Cut();
    }

    async Task Accept()
    {
        while (true)
        {
            var game = await listener.AcceptTcpClientAsync();
            Connections++;
            if (Refuses)
            {
                _ = Refuse(game);
                continue;
            }
            var far = new TcpClient();
            lock (gate)
            {
                if (isCut)
                {
                    game.Dispose();
                    continue;
                }
                far.Connect(IPAddress.Loopback, server);
                ends.AddRange([game, far]);
            }
            _ = Carry(game, far);
            _ = RepeatsProfile ? CarryTwice(far, game) : Carry(far, game);
        }
    }

    static async Task Refuse(TcpClient game)
    {
        using (game)
        {
            await game.GetStream().ReadAtLeastAsync(new byte[1024], 1);
            await game.GetStream().WriteAsync("HTTP/1.1 400 Bad Request\r\n\r\n"u8.ToArray());
        }
    }

    static async Task CarryTwice(TcpClient server, TcpClient game)
    {
        using (server)
        using (game)
            try
            {
                var (from, to) = (server.GetStream(), game.GetStream());
                // The handshake goes as it comes.
                var head = new byte[1];
                for (int line = 0; line < 4; line = head[0] is 10 or 13 ? line + 1 : 0)
                {
                    await from.ReadExactlyAsync(head);
                    await to.WriteAsync(head);
                }
                for (var frames = new FrameReader(); await frames.ReadAsync(from) is { } frame; )
                {
                    var data = new FrameCodec().Encode(frame);
                    await to.WriteAsync(data);
                    if (frame.code == MessageCodes.CodeOf(new MyProfileReply()) || frame.requestNo == 3)
                        await to.WriteAsync(data);
                }
            }
            catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
            {
                // One of them has gone.
            }
    }

    async Task Carry(TcpClient from, TcpClient to)
    {
        try
        {
            var data = new byte[1 << 16];
            for (int read; (read = await from.GetStream().ReadAsync(data)) > 0; )
            {
                await speaks;
                await to.GetStream().WriteAsync(data.AsMemory(0, read));
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // Cut.
        }
        from.Dispose();
        to.Dispose();
    }
}
