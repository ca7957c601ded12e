using System.Net;
using System.Net.Sockets;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The line between game and server, which can be cut and mended.</summary>
sealed class Wire : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly Lock gate = new();
    readonly int server;
    List<TcpClient> ends = [];
    bool isCut;

    public Wire(int server)
    {
        this.server = server;
        listener.Start();
        _ = Accept();
    }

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
            _ = Carry(far, game);
        }
    }

    static async Task Carry(TcpClient from, TcpClient to)
    {
        try
        {
            await from.GetStream().CopyToAsync(to.GetStream());
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // Cut.
        }
        from.Dispose();
        to.Dispose();
    }
}
