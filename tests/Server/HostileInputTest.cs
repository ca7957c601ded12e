using System.Net;
using System.Net.Sockets;
using System.Text;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

public sealed class HostileInputTest : IDisposable
{
    const string Hello = "GET / HTTP/1.1\r\nupgrade: vessik\r\n\r\n";

    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    public static TheoryData<string, byte[]> Nonsense =>
        new()
        {
            { "no handshake", "GET /index.html HTTP/1.1\r\nhost: x\r\n\r\n"u8.ToArray() },
            { "a header without a colon", "GET / HTTP/1.1\r\nupgrade vessik\r\n\r\n"u8.ToArray() },
            { "a session of nobody", "GET / HTTP/1.1\r\nupgrade: vessik\r\nvessik-session: 00\r\n\r\n"u8.ToArray() },
            { "a handshake without end", Encoding.ASCII.GetBytes(new string('a', 100_000)) },
            { "a frame shorter than its header", Framed([0, 0, 0x10, 3, 0, 0, 0, 1, 0, 0, 0, 1]) },
            { "a message of no kind", Framed([0, 0, 0xCF, 0xFF, 0, 0, 0, 1, 0, 0, 0, 1]) },
            { "a message that breaks off", Framed([0, 0, 0xE0, 3, 0, 0, 0, 1, 0, 0, 0, 1, 0x1A, 0x70]) },
            {
                "a wrong message behind a right one",
                Framed([0, 1, 0x60, 98, 0, 0, 0, 1, 0, 0, 0, 1, 0x0A, 2, 8, 76, 0x0A, 4, 8, 76, 0x12, 9])
            },
        };

    static byte[] Framed(byte[] frame) => [.. Encoding.ASCII.GetBytes(Hello), .. frame];

    [Theory]
    [MemberData(nameof(Nonsense))]
    public void Nonsense_ends_its_own_connection_only(string what, byte[] bytes)
    {
        using var honest = played.Connect();
        honest.LogIn("anna");
        using var hostile = Open();
        Assert.True(HangsUpAfter(hostile, bytes), what);
        Assert.NotNull(honest.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
    }

    [Fact]
    public void Nobody_keeps_the_player_out_by_saying_nothing()
    {
        using var first = played.Connect();
        first.LogIn("anna");
        var silent = Enumerable.Range(0, 80).Select(_ => played.Connect()).ToList();
        using var late = played.Connect();
        late.LogIn("bea");
        Assert.NotNull(first.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
        Assert.NotNull(late.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
        silent.ForEach(each => each.Dispose());
    }

    /// <summary>Also what nobody handles yet, and where an empty reply cannot be written.</summary>
    [Fact]
    public void Whatever_is_asked_gets_an_answer()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        for (int code = 1; code <= MessageCodes.Count; code++)
            if (
                Activator.CreateInstance(MessageCodes.TypeOf(code))
                is ProtoMessage message
                    and not (LoginRequest or DeleteAccountNotification)
            )
                try
                {
                    message.ToBytes();
                    client.Send(message);
                }
                catch (ProtoException)
                {
                    // No client can ask this without saying more.
                }
        Assert.NotNull(client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
        Assert.DoesNotContain(played.Log, line => line.Contains("cannot be sent"));
    }

    [Fact]
    public void Random_bytes_never_reach_another_player()
    {
        var dice = new Random(5);
        using var honest = played.Connect();
        honest.LogIn("anna");
        for (int i = 0; i < 200; i++)
        {
            using var hostile = Open();
            var noise = new byte[dice.Next(2000)];
            dice.NextBytes(noise);
            try
            {
                hostile.Send(dice.Next(4) == 0 ? noise : Framed(noise));
            }
            catch (SocketException)
            {
                // The server has hung up already.
            }
        }
        Assert.NotNull(honest.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
        Assert.DoesNotContain(played.Log, line => line.Contains("Exception"));
    }

    [Fact]
    public void A_frame_that_claims_a_megabyte_costs_no_more_than_it_sends()
    {
        const int Claims = 40;
        // What the first player costs is not the claims' doing.
        using (var first = played.Connect())
            first.LogIn("anna");
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var open = new List<Socket>();
        for (int i = 0; i < Claims; i++)
        {
            var socket = Open();
            socket.Send(Framed([0xFF, 0xFF, 0xF0, 3, 0, 0, 0, 1, 0, 0, 0, 1]));
            open.Add(socket);
        }
        using (var honest = played.Connect())
            honest.LogIn("anna");
        var grown = GC.GetTotalMemory(forceFullCollection: true) - before;
        open.ForEach(socket => socket.Dispose());
        Assert.True(grown < Claims * 100_000, $"{grown} bytes for {Claims} claims");
    }

    Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.ReceiveTimeout = 5000;
        socket.Connect(IPAddress.Loopback, played.Server.Port);
        return socket;
    }

    static bool HangsUpAfter(Socket socket, byte[] bytes)
    {
        try
        {
            socket.Send(bytes);
            var answer = new byte[1000];
            while (socket.Receive(answer) > 0) { }
            return true;
        }
        catch (SocketException e)
        {
            return e.SocketErrorCode == SocketError.ConnectionReset;
        }
    }
}
