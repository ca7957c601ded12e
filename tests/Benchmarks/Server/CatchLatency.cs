using System.Diagnostics;
using System.Reflection;
using System.Reflection.Emit;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// How long a player waits for the local server: 10,000 fish caught over a plain socket, on a clock that is set forward
/// past each fight. A reply should take less than 1 ms at the median and 5 ms at the 99th percentile.
/// </summary>
public static class CatchLatency
{
    const int Catches = 10_000;

    /// <summary>A feature that hears everything, has something to save after each deed, and days of its own.</summary>
    public abstract class Listener : RunPart<Listener.Days>
    {
        public sealed class Days : RunState;

        protected override IEnumerable<Schedule> Schedules =>
            Calendar.For(
                Player,
                Calendar.Features.ElementAt(int.Parse(GetType().Name["Listener".Length..]) % Calendar.Features.Count)
            );

        public Dictionary<DeedKind, long> Heard { get; set; } = [];

        public override void Hear(Deed deed) => Heard[deed.Kind] = Heard.GetValueOrDefault(deed.Kind) + deed.Amount;

        public override float Bonus(Bonus what, LureProto lure) => 0.001f;
    }

    /// <param name="listeners">So many features more than the server has.</param>
    /// <param name="level">Of the player: the further he has come, the more there is to save and to tell.</param>
    public static void Measure(int listeners, int level)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var clock = new HandClock();
        using var server = new FreshServer(folder =>
            LocalServer.Start(
                folder,
                content,
                clock,
                new SeededDice(1),
                trial: new(level),
                features: listeners > 0 ? [Make(listeners)] : []
            )
        );
        var client = server.Client;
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

    static Assembly Make(int listeners)
    {
        var module = AssemblyBuilder
            .DefineDynamicAssembly(new("Listeners"), AssemblyBuilderAccess.Run)
            .DefineDynamicModule("Listeners");
        for (int number = 1; number <= listeners; number++)
            module
                .DefineType($"Listener{number}", TypeAttributes.Public | TypeAttributes.Class, typeof(Listener))
                .CreateType();
        return module.GetTypes()[0].Assembly;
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
