using System.Net;
using System.Net.Sockets;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Wire;

/// <summary>
/// Stands between a client and its server and does what bad networks do: splits, delays and cuts the stream at random
/// places. It also sends whole frames of the client twice.
/// </summary>
sealed class FaultyWire : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly int serverPort;
    readonly Random dice;
    readonly double cutsPerPiece;
    volatile bool stopped;
    int cuts;

    public FaultyWire(int serverPort, int seed, double cutsPerPiece)
    {
        (this.serverPort, this.cutsPerPiece) = (serverPort, cutsPerPiece);
        dice = new Random(seed);
        listener.Start();
        _ = Accept();
    }

    public ushort Port => (ushort)((IPEndPoint)listener.LocalEndpoint).Port;

    public int Cuts => cuts;

    int Throw(int max)
    {
        lock (dice)
            return dice.Next(max);
    }

    bool Happens(double probability)
    {
        lock (dice)
            return dice.NextDouble() < probability;
    }

    async Task Accept()
    {
        while (!stopped)
        {
            TcpClient client;
            try
            {
                client = await listener.AcceptTcpClientAsync();
            }
            catch (Exception) when (stopped)
            {
                return;
            }
            var server = new TcpClient { NoDelay = true };
            await server.ConnectAsync(IPAddress.Loopback, serverPort);
            client.NoDelay = true;
            _ = Carry(client, server, repeats: true);
            _ = Carry(server, client, repeats: false);
        }
    }

    async Task Carry(TcpClient from, TcpClient to, bool repeats)
    {
        var codec = new FrameCodec();
        var buffer = new byte[1 << 16];
        int held = 0;
        bool inFrames = false;
        try
        {
            while (!stopped)
            {
                int read = await from.GetStream().ReadAsync(buffer.AsMemory(held));
                if (read == 0)
                    break;
                held += read;
                int end = inFrames ? 0 : buffer.AsSpan(0, held).IndexOf("\r\n\r\n"u8) + 4;
                if (end > 3)
                {
                    inFrames = true;
                    await Forward(to, buffer.AsMemory(0, end));
                }
                while (inFrames && codec.CanDecode(buffer.AsSpan(end, held - end).ToArray(), held - end))
                {
                    codec.Decode(buffer.AsSpan(end, held - end).ToArray(), held - end, out int length);
                    await Forward(to, buffer.AsMemory(end, length));
                    if (repeats && Happens(0.1))
                        await Forward(to, buffer.AsMemory(end, length));
                    end += length;
                }
                if (!inFrames)
                    continue;
                buffer.AsSpan(end, held - end).CopyTo(buffer);
                held -= end;
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // Cut.
        }
        from.Dispose();
        to.Dispose();
    }

    async Task Forward(TcpClient to, ReadOnlyMemory<byte> bytes)
    {
        while (bytes.Length > 0)
        {
            int piece = Math.Min(bytes.Length, 1 + Throw(40));
            await to.GetStream().WriteAsync(bytes[..piece]);
            bytes = bytes[piece..];
            if (Happens(0.02))
                await Task.Delay(1);
            if (Happens(cutsPerPiece))
            {
                Interlocked.Increment(ref cuts);
                throw new IOException("cut");
            }
        }
    }

    public void Dispose()
    {
        stopped = true;
        listener.Stop();
    }
}
