using System.Diagnostics;
using Tarnhook.Net;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.Tests.Wire;

public class BothEndsTest
{
    [Theory]
    [InlineData(1, 0.01)]
    [InlineData(2, 0.02)]
    [InlineData(3, 0)]
    public void Each_request_is_applied_once_and_answered_once_in_order(int seed, double cutsPerPiece)
    {
        const int Requests = 200;
        const int AtOnce = 8;
        var applied = new List<int>();
        using var server = new FrameServer(
            0,
            (session, frame) =>
            {
                applied.Add(frame.requestNo);
                session.Send(frame.code, frame.requestNo, frame.payload);
                if (frame.requestNo % 7 == 0)
                    session.Send(99, 0, []);
            },
            _ => { }
        );
        using var wire = new FaultyWire(server.Port, seed, cutsPerPiece);
        using var client = new VessikClient("127.0.0.1", wire.Port, false, null, "/", 16, 100, 0);
        client.Start();

        var answered = new List<int>();
        int sent = 0,
            pushes = 0;
        var watch = Stopwatch.StartNew();
        while (answered.Count < Requests && watch.Elapsed < TimeSpan.FromMinutes(2))
        {
            while (sent < Requests && sent < answered.Count + AtOnce)
            {
                sent++;
                client.SendRequest(7, sent, new byte[sent % 100]);
            }
            while (client.PollNextFrame() is { } frame)
                if (frame.requestNo == 0)
                    pushes++;
                else
                    answered.Add(frame.payload.Length == frame.requestNo % 100 ? frame.requestNo : -1);
            Assert.NotEqual(ClientState.ERROR, client.GetState());
            Thread.Yield();
        }

        Assert.Equal(Enumerable.Range(1, Requests), applied);
        Assert.Equal(Enumerable.Range(1, Requests), answered);
        Assert.InRange(pushes, Requests / 7 - 1, Requests / 7);
        Assert.True(cutsPerPiece == 0 || wire.Cuts > 3);
    }
}
