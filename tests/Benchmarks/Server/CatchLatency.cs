using System.Diagnostics;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// How long a player waits for the local server: 10,000 fish caught over a plain socket, on a clock that is set forward
/// past each fight. A reply should take less than 1 ms at the median and 5 ms at the 99th percentile.
/// </summary>
static class CatchLatency
{
    const int Catches = 10_000;

    public static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("tarnhook-latency-").FullName;
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var clock = new HandClock();
        using (var server = LocalServer.Start(folder, content, clock, new SeededDice(1)))
        using (var client = new BareClient(server.Port))
        {
            client.LogIn("benchmark");
            var casts = new List<double>();
            var landings = new List<double>();
            for (int i = 0; i < Catches; i++)
            {
                casts.Add(Time(client, new StartFishingRequest()));
                clock.Advance(60);
                var landed = new FinishFishingRequest { comboBonus = 0.5f };
                landings.Add(Time(client, landed));
                client.Heard.Clear();
            }
            Print("cast", casts);
            Print("catch", landings);
        }
        Directory.Delete(folder, recursive: true);
    }

    static double Time(BareClient client, ProtoMessage request)
    {
        long began = Stopwatch.GetTimestamp();
        client.Send(request);
        return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
    }

    static void Print(string what, List<double> times)
    {
        times.Sort();
        Console.WriteLine(
            $"{what}: median {times[times.Count / 2]:0.000} ms, 99th percentile {times[times.Count * 99 / 100]:0.000} ms, "
                + $"longest {times[^1]:0.0} ms"
        );
    }
}
