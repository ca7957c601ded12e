using Tarnhook.Design.Fisheries;
using Tarnhook.Rules.Content;

namespace Tarnhook.Design.Bench;

/// <summary>Plays the first hours many times and prints where they are dull and where they are a wall.</summary>
static class FirstHours
{
    const int Players = 200;

    public static void Print(GameContent content, int hours)
    {
        var players = Enumerable.Range(0, Players).Select(seed => new Player(content, seed)).ToList();
        Console.WriteLine(" min  level  waters  caught  upgrades  ready   coins  pearls");
        for (var minutes = 10; minutes <= hours * 60; minutes += 10)
        {
            foreach (var player in players)
                player.Play(minutes * 60);
            Console.WriteLine(
                $"{minutes, 4} {Mean(p => p.Level), 6:0.0} {Mean(p => p.Fisheries), 7:0.0} {Mean(p => p.Caught), 7:0} {Mean(p => p.Upgrades.Count), 9:0.0} {Mean(p => p.Ready), 6:0.0} {Mean(p => p.Coins), 7:0} {Mean(p => p.Pearls), 7:0}"
            );
        }

        Console.WriteLine();
        Console.WriteLine("water            opens at, min (first, usual, last player)");
        for (var i = 0; i < World.Fisheries.Count; i++)
        {
            var times = players.Where(p => p.Openings.Count > i).Select(p => p.Openings[i] / 60).Order().ToList();
            if (times.Count > 0)
                Console.WriteLine(
                    $"{World.Fisheries[i].Name, -16} {times[0], 5:0} {times[times.Count / 2], 5:0} {times[^1], 5:0}"
                );
        }

        Console.WriteLine();
        Console.WriteLine(
            "hour  minutes between upgrades: usual, longest of an hour (half of the players, nine of ten)"
        );
        for (var hour = 0; hour < hours; hour++)
        {
            var gaps = players.Select(p => Gaps(p.Upgrades, hour)).ToList();
            var longest = gaps.Select(g => g.DefaultIfEmpty(60).Max()).Order().ToList();
            var usual = gaps.SelectMany(g => g).Order().ToList();
            Console.WriteLine(
                $"{hour + 1, 4}  {usual[usual.Count / 2], 5:0.0}  {longest[Players / 2], 5:0.0} {longest[Players * 9 / 10], 5:0.0}"
            );
        }

        double Mean(Func<Player, double> of) => players.Average(of);
    }

    static List<double> Gaps(List<double> times, int hour) =>
        times
            .Prepend(0)
            .Zip(times, (a, b) => (At: b, Gap: (b - a) / 60))
            .Where(g => (int)(g.At / 3600) == hour)
            .Select(g => g.Gap)
            .ToList();
}
