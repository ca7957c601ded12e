using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Follows players of an hour and of twenty minutes a day through the game, and prints what a fish brings them on their
/// way and how many of them the next better lure takes. Their hours may be a twentieth off those that are asked; up to level
/// 24 the waters set the pace, see <see cref="FirstHours"/>.
/// </summary>
static class Stages
{
    /// <summary>After how many hours each is to be reached.</summary>
    static readonly SortedList<int, double> levels = new()
    {
        [5] = 0.25,
        [12] = 0.8,
        [20] = 1.85,
        [30] = 3.7,
        [40] = 6.4,
        [45] = 8.1,
        [60] = 14,
        [77] = 23.5,
        [99] = 39,
        [119] = 54,
    };

    /// <summary>Who has not come there by then never does.</summary>
    const int MostHours = 150;

    /// <summary>Fish before a level by which its pay is judged.</summary>
    const int Sample = 120;

    /// <param name="Minutes">A day.</param>
    /// <param name="Fish">Coins for one in the newest water, and in all others.</param>
    /// <param name="Step">The cheapest that has its cards, and the cheapest of the newest water.</param>
    /// <param name="Pearls">An hour, since the level before in this table.</param>
    /// <param name="Secret">Of these, what the fish of mysterious lures have brought.</param>
    /// <param name="Leap">The most levels that one press has brought so far.</param>
    sealed record Look(
        int Minutes,
        int Level,
        double Hours,
        double Fish,
        double Elsewhere,
        double Step,
        double NewestStep,
        double Upgrades,
        double Pearls,
        double Secret,
        int Leap
    );

    /// <param name="uncover">Whether they find out what bites on mysterious lures.</param>
    public static void Print(int players, int last, bool uncover)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var looks = (
            from player in Enumerable.Range(0, 2 * players).AsParallel().WithDegreeOfParallelism(4)
            from look in Play(content, player, player % 2 == 0 ? 60 : 20, last, uncover)
            select look
        ).ToList();
        Console.WriteLine(
            "minutes a day  level  hours  asked  coins a fish  elsewhere  next step  fish for it  newest water  fish for it  upgrades an hour  pearls an hour  of secret fish  most levels at a press"
        );
        foreach (
            var same in looks
                .GroupBy(look => (look.Minutes, look.Level))
                .OrderByDescending(each => each.Key.Minutes)
                .ThenBy(each => each.Key.Level)
        )
            Console.WriteLine(
                $"{same.Key.Minutes, 13} {same.Key.Level, 6} {same.Average(l => l.Hours), 6:0.00} {levels[same.Key.Level], 6:0.00} {same.Average(l => l.Fish), 13:0} {same.Average(l => l.Elsewhere), 10:0}"
                    + $" {same.Average(l => l.Step), 10:0} {same.Average(l => l.Step / l.Fish), 12:0} {same.Average(l => l.NewestStep), 13:0} {same.Average(l => l.NewestStep / l.Fish), 12:0} {same.Average(l => l.Upgrades), 17:0.0}"
                    + $" {same.Average(l => l.Pearls), 15:0.0} {same.Average(l => l.Secret), 15:0.0} {same.Max(l => l.Leap), 23}"
            );
    }

    static List<Look> Play(GameContent content, int seed, int minutes, int last, bool uncover)
    {
        List<Look> looks = [];
        var clock = new HandClock();
        using var server = new FreshServer(folder =>
            LocalServer.Start(folder, content, clock, new SeededDice((ulong)seed))
        );
        var angler = new Angler(server.Client, clock, content, seed) { Evening = minutes * 60, Uncovers = uncover };
        var (seconds, pearls, secret) = (0.0, 0L, 0L);
        foreach (int level in levels.Keys.Where(each => each <= last))
        {
            while (angler.Level < level && angler.Seconds < MostHours * 3600)
            {
                angler.PlayOnce();
                server.Client.Heard.Clear();
            }
            var newest = angler.Waters[^1];
            double hours = (angler.Seconds - seconds) / 3600;
            var landed = angler
                .Fish.Where(fish => fish.IsCaught)
                .TakeLast(Sample)
                .ToLookup(fish => fish.Water == newest);
            var steps = angler.Steps.ToList();
            looks.Add(
                new(
                    minutes,
                    level,
                    angler.Seconds / 3600,
                    Usual(landed[true]),
                    Usual(landed[false]),
                    steps.Select(step => step.Price).DefaultIfEmpty().Min(),
                    steps.Where(step => step.Water == newest).Select(step => step.Price).DefaultIfEmpty().Min(),
                    angler.Joys.Count(joy => joy.Kind == JoyKind.Upgrade && joy.At > angler.Seconds - 3600),
                    (angler.Pearls - pearls) / hours,
                    (angler.SecretPearls - secret) / hours,
                    angler.Leap(level)
                )
            );
            (seconds, pearls, secret) = (angler.Seconds, angler.Pearls, angler.SecretPearls);
        }
        return looks;
    }

    /// <summary>Of the one in the middle: the first of its kind brings far more.</summary>
    static int Usual(IEnumerable<Struggled> fish) =>
        fish.Select(each => each.Coins).Order().ToList() is { Count: > 0 } all ? all[all.Count / 2] : 0;
}
