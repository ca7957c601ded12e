using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Plays for somebody who wants to open the game as it is after many hours. Every card and coin was earned on the
/// server, none is written by hand.
/// </summary>
static class LongPlayer
{
    const string Id = "angler-0";

    /// <param name="data">The folder that the game keeps its files in; its players are replaced.</param>
    public static void Play(int hours, string data)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var players = Path.Combine(data, "private", "server");
        if (Directory.Exists(players))
            Directory.Delete(players, recursive: true);
        // An evening is an hour, so that the last one is today.
        var clock = new HandClock(DateTimeOffset.UtcNow.AddDays(-hours));
        using (var server = LocalServer.Start(players, content, clock, new SeededDice(0)))
        using (var client = new BareClient(server.Port))
        {
            var angler = new Angler(client, clock, content, seed: 0);
            client.Send(new NameChangeRequest { newName = "Old Salt", source = NameChangeRequest.Source.SETTINGS });
            foreach (var lesson in content.Root.ftueBlocksTable)
                client.Send(new FtueBlockFinishedNotification { blockId = lesson.id });
            Console.WriteLine(
                "hours  level  waters  upgrades  ready    coins   fish  best rod  longest without joy, min"
            );
            for (int hour = 1; hour <= hours; hour++)
            {
                if (hour == hours)
                {
                    // What the end brings waits to be spent by hand.
                    angler.PlayUntil(hour * 3600 - 1200);
                    angler.Saves = true;
                }
                angler.PlayUntil(hour * 3600);
                client.Heard.Clear();
                if (hour == hours || hour % 5 == 0)
                    Look(angler, hour);
            }
        }
        var settings = Path.Combine(data, "data");
        Directory.CreateDirectory(settings);
        File.WriteAllText(
            Path.Combine(settings, "prefs.json"),
            JsonSerializer.Serialize(new Dictionary<string, string> { ["_AuthId_"] = Id })
        );
    }

    static void Look(Angler angler, int hour)
    {
        var from = Math.Max(0, hour - 5) * 3600;
        var joys = angler
            .Joys.Select(joy => joy.At)
            .Where(at => at > from)
            .Prepend(from)
            .Append(angler.Seconds)
            .ToList();
        Console.WriteLine(
            $"{hour, 5} {angler.Level, 6} {angler.Waters.Count, 7} {angler.Joys.Count(joy => joy.Kind == JoyKind.Upgrade), 9} {angler.Ready, 6} {angler.Coins, 8} {angler.Fish.Count, 6} {angler.BestRod, 9} {joys.Zip(joys.Skip(1), (a, b) => b - a).Max() / 60, 8:0}"
        );
    }
}
