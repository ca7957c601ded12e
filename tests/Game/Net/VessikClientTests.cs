using System.Diagnostics;
using System.Text;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Net;

public sealed class VessikClientTests
{
    static VessikClient Connect(ScriptedServer server, int maxRetries = 10, int haste = 1) =>
        new("127.0.0.1", server.Port, false, null, "/", 16, maxRetries, 1000, new SwiftTime(haste));

    static bool Soon(Func<bool> test)
    {
        var watch = Stopwatch.StartNew();
        while (!test() && watch.Elapsed.TotalMinutes < 1)
            Thread.Sleep(1);
        return test();
    }

    [Fact]
    public void A_refusal_is_final()
    {
        using var server = new ScriptedServer(
            (_, stream) => ScriptedServer.Write(stream, "HTTP/1.1 400 Bad Request\r\n\r\n").AsTask()
        );
        using var client = Connect(server);
        client.Start();
        Assert.True(Soon(() => client.GetState() == ClientState.ERROR));
        Assert.Equal("HTTP/1.1 400 Bad Request", client.GetVessikState().Message);
        Assert.Single(server.Requests);
        Assert.Throws<ArgumentException>(client.Start);
    }

    [Theory]
    [InlineData("HTTP/1.1 503 Later\r\n\r\n")]
    [InlineData("HTTP/1.1 101 Switching Protocols\r\nno header\r\n\r\n")]
    [InlineData("nonsense\r\n\r\n")]
    [InlineData("")]
    public void Everything_else_is_tried_again_until_enough_is_enough(string reply)
    {
        using var server = new ScriptedServer((_, stream) => ScriptedServer.Write(stream, reply).AsTask());
        using var client = Connect(server, maxRetries: 3, haste: 300);
        client.Start();
        Assert.True(Soon(() => client.GetState() == ClientState.ERROR));
        Assert.Equal("Max retries reached.", client.GetVessikState().Message);
        // The client may give up before the server has read the last one.
        Assert.True(Soon(() => server.Requests.Count == 4));
    }

    [Fact]
    public void An_unanswered_request_is_sent_again_within_the_same_session()
    {
        var second = new List<Frame>();
        using var server = new ScriptedServer(
            async (number, stream) =>
            {
                // A reply that brings the first frame along, as a busy network may deliver it.
                byte[] both =
                [
                    .. Encoding.ASCII.GetBytes(ScriptedServer.Accepted),
                    .. new FrameCodec().Encode(new(495, number + 7, 0, [])),
                ];
                await stream.WriteAsync(both);
                var frames = new FrameReader();
                if (number == 0)
                    return;
                for (int i = 0; i < 2; i++)
                    second.Add(await ScriptedServer.Read(stream, frames));
                await ScriptedServer.Write(stream, new Frame(4, 9, 5, [1]));
            }
        );
        using var client = Connect(server, haste: 40);
        client.SendRequest(3, 5, [42]);
        client.SendRequest(8, 0, []);
        client.Start();

        var received = new List<Frame>();
        Assert.True(
            Soon(() =>
            {
                while (client.PollNextFrame() is { } frame)
                    received.Add(frame);
                return received.Exists(frame => frame.requestNo == 5);
            })
        );
        Assert.Equal([(3, 1, 5), (8, 2, 0)], second.Select(frame => (frame.code, frame.sequenceNo, frame.requestNo)));
        Assert.Equal([7, 8, 9], received.Select(frame => frame.sequenceNo));
        var requests = server.Requests.ToArray();
        Assert.DoesNotContain("vessik-session", requests[0]);
        Assert.Contains("vessik-session: a1\r\nvessik-last-seq-received: 7\r\n", requests[1]);
    }

    [Fact]
    public void A_server_that_accepts_but_never_answers_is_given_up()
    {
        using var server = new ScriptedServer(
            (_, stream) => ScriptedServer.Write(stream, ScriptedServer.Accepted).AsTask()
        );
        using var client = Connect(server, maxRetries: 3, haste: 300);
        client.SendRequest(3, 1, []);
        client.Start();
        Assert.True(Soon(() => client.GetState() == ClientState.ERROR));
        Assert.True(Soon(() => server.Requests.Count >= 4));
    }

    [Fact]
    public void A_reply_that_nobody_asked_for_and_another_session_end_the_client()
    {
        using var unasked = new ScriptedServer(
            async (_, stream) =>
            {
                await ScriptedServer.Write(stream, ScriptedServer.Accepted);
                await ScriptedServer.Write(stream, new Frame(44, 1, 3, []));
            }
        );
        using var client = Connect(unasked);
        client.Start();
        Assert.True(Soon(() => client.GetState() == ClientState.ERROR));
        Assert.Equal("inFlightRequests < 0 code: 44", client.GetVessikState().Message);
        Assert.Equal(44, client.PollNextFrame()?.code);

        using var forgetful = new ScriptedServer(
            async (number, stream) =>
            {
                await ScriptedServer.Write(stream, ScriptedServer.Accepted.Replace("a1", "a" + number));
                await stream.DisposeAsync();
            }
        );
        using var other = Connect(forgetful, haste: 40);
        other.Start();
        Assert.True(Soon(() => other.GetState() == ClientState.ERROR));
        Assert.Equal("HTTP/1.1 101 Switching Protocols", other.GetVessikState().Message);
    }
}
