using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Plays the first hours of many players on the local server and prints where they are dull and where they are a wall.
/// To be run after every change of the design or of the server's balance.
/// </summary>
static class FirstHours
{
    const int Players = 24;

    /// <summary>By then the game is known, and levels may take as long as they like.</summary>
    const int LastLevel = 16;
    static readonly JoyKind[] kinds = Enum.GetValues<JoyKind>();

    /// <param name="usesAll">They also do what is not needed to go on.</param>
    /// <param name="uncover">Whether they find out what bites on mysterious lures.</param>
    public static void Print(int hours, bool usesAll, bool uncover)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var anglers = new Angler[Players];
        var looks = new Look[Players, hours * 2];
        Parallel.For(
            0,
            Players,
            new ParallelOptions { MaxDegreeOfParallelism = 4 },
            seed =>
            {
                var clock = new HandClock();
                using var server = new FreshServer(folder =>
                    LocalServer.Start(folder, content, clock, new SeededDice((ulong)seed))
                );
                var angler = anglers[seed] = new(server.Client, clock, content, seed)
                {
                    UsesAll = usesAll,
                    Uncovers = uncover,
                };
                for (int half = 0; half < hours * 2; half++)
                {
                    angler.PlayUntil((half + 1) * 1800);
                    server.Client.Heard.Clear();
                    looks[seed, half] = new(angler);
                }
            }
        );

        Console.WriteLine(
            "hours  level  waters  upgrades  rods  best rod  ready   coins  pearls  of secret fish   fish  caught   dullest  longest without upgrade, min"
        );
        for (int half = 0; half < hours * 2; half++)
        {
            var (from, to) = (half * 1800, (half + 1) * 1800);
            var now = Enumerable.Range(0, Players).Select(seed => looks[seed, half]).ToList();
            Console.WriteLine(
                $"{to / 3600.0, 5:0.0} {now.Average(l => l.Level), 6:0.0} {now.Average(l => l.Waters), 7:0.0} {now.Average(l => l.Upgrades), 9:0.0} {now.Average(l => l.Rods), 5:0.0} {now.Average(l => l.BestRod), 9:0.0} {now.Average(l => l.Ready), 6:0.0} {now.Average(l => l.Coins), 7:0} {now.Average(l => l.Pearls), 7:0} {now.Average(l => l.SecretPearls), 15:0} {now.Average(l => l.Fish), 6:0} {now.Average(l => l.Caught), 7:0}"
                    + $" {Longest(from, to, kinds), 18} {Longest(from, to, [JoyKind.Upgrade]), 18}"
            );
        }

        Console.WriteLine();
        Console.WriteLine("water            opens at, min (first, usual, last player)");
        for (int i = 1; i < content.Fisheries.Count; i++)
        {
            var times = anglers
                .Select(angler =>
                    angler.Joys.Where(joy => joy.Kind == JoyKind.Water).Skip(i - 1).FirstOrDefault().At / 60
                )
                .Where(at => at > 0)
                .Order()
                .ToList();
            if (times.Count > 0)
                Console.WriteLine(
                    $"{content.Fisheries.ElementAt(i).id, -16} {times[0], 5:0} {times[times.Count / 2], 5:0} {times[^1], 5:0}   {times.Count} of {Players}"
                );
        }

        Console.WriteLine();
        Console.WriteLine("level   after, min   and so many minutes   and fish since the last one");
        for (int level = 2; level <= LastLevel; level++)
        {
            var these = anglers
                .Where(angler => angler.Levels.ContainsKey(level))
                .Select(angler => (Now: angler.Levels[level], Before: angler.Levels.GetValueOrDefault(level - 1)))
                .ToList();
            if (these.Count > 0)
                Console.WriteLine(
                    $"{level, 5} {these.Average(each => each.Now.At) / 60, 12:0.0} {these.Average(each => each.Now.At - each.Before.At) / 60, 21:0.0} {these.Average(each => each.Now.Fish - each.Before.Fish), 29:0.0}"
                );
        }

        Console.WriteLine();
        Console.WriteLine($"most levels at a press: {anglers.Max(angler => angler.Leap(angler.Level))}");

        Console.WriteLine();
        Console.WriteLine("fish                 bites   landed  usual / largest   seconds  combo");
        PrintFights("the first five", anglers.SelectMany(angler => angler.Fish.Take(5)));
        PrintFights("the next fifteen", anglers.SelectMany(angler => angler.Fish.Skip(5).Take(15)));
        foreach (var rarity in anglers.SelectMany(angler => angler.Fish).Select(fish => fish.Rarity).Distinct().Order())
            PrintFights(
                rarity.ToString().ToLowerInvariant(),
                anglers.SelectMany(angler => angler.Fish.Skip(20)).Where(fish => fish.Rarity == rarity)
            );

        foreach (var water in anglers.SelectMany(angler => angler.Fish.Skip(20)).GroupBy(fish => fish.Water))
            PrintFights(water.Key, water);

        // The usual and the unluckiest player's longest wait in minutes.
        string Longest(double from, double to, JoyKind[] kinds)
        {
            var waits = anglers
                .Select(angler =>
                {
                    var times = angler.Joys.Where(joy => kinds.Contains(joy.Kind)).Select(joy => joy.At).ToList();
                    var begin = times.LastOrDefault(at => at <= from);
                    var within = times.Where(at => at > from && at <= to).Prepend(begin).Append(to).ToList();
                    return within.Zip(within.Skip(1), (a, b) => b - a).Max() / 60;
                })
                .Order()
                .ToList();
            return $"{waits[Players / 2]:0.0} / {waits[^1]:0.0}";
        }
    }

    static void PrintFights(string name, IEnumerable<Struggled> some)
    {
        var fish = some.ToList();
        var large = fish.Where(each => each.Share > 0.6).ToList();
        Console.WriteLine(
            $"{name, -18} {fish.Count, 7} {Landed(fish), 8} {Landed(fish.Except(large)), 8} {Landed(large), 8} {fish.Average(each => each.Seconds), 8:0.0} {fish.Average(each => each.Combo), 6:0.00}"
        );
    }

    static string Landed(IEnumerable<Struggled> fish) =>
        fish.Any() ? $"{100.0 * fish.Count(each => each.IsCaught) / fish.Count():0} %" : "-";

    sealed record Look(
        int Level,
        int Waters,
        int Upgrades,
        int Rods,
        int BestRod,
        int Ready,
        long Coins,
        long Pearls,
        long SecretPearls,
        int Fish,
        int Caught
    )
    {
        public Look(Angler angler)
            : this(
                angler.Level,
                angler.Waters.Count,
                angler.Joys.Count(joy => joy.Kind == JoyKind.Upgrade),
                angler.Joys.Count(joy => joy.Kind == JoyKind.Rod),
                angler.BestRod,
                angler.Ready,
                angler.Coins,
                angler.Pearls,
                angler.SecretPearls,
                angler.Fish.Count,
                angler.Fish.Count(fish => fish.IsCaught)
            ) { }
    }
}
