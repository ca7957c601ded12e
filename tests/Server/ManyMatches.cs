using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>Somebody who fishes for 25 hours, as he was at some of them.</summary>
public sealed class Career : IDisposable
{
    public const int Seed = 4;

    readonly Dictionary<int, PlayedServer> after = [];

    public Career()
    {
        using var played = new PlayedServer(typeof(Career).Assembly);
        int before = 0;
        foreach (int hours in (int[])[2, 3, 5, 6, 8, 12, 25])
        {
            using (var client = played.Connect())
                new Angler(client, played.Clock, PlayedServer.Content, Seed).PlayUntil((hours - before) * 3600);
            after[hours] = played.Copy();
            before = hours;
        }
    }

    public void Dispose()
    {
        foreach (var server in after.Values)
            server.Dispose();
    }

    public PlayedServer After(int hours) => after[hours].Copy();
}

/// <summary>How far people come who play a match again and again.</summary>
public abstract class ManyMatches
{
    protected static int Times =>
        int.TryParse(Environment.GetEnvironmentVariable("TARNHOOK_DUELS"), out int wanted) ? wanted : 10;

    protected BareClient client = null!;

    /// <summary>At noon on such a day.</summary>
    protected Angler Begin(PlayedServer played, string day)
    {
        client = played.Connect();
        var angler = new Angler(client, played.Clock, PlayedServer.Content, Career.Seed);
        // On the day itself it may be past noon.
        client.Command("Maker.GoTo", ("day", "sun"));
        client.Command("Maker.GoTo", ("day", day));
        return angler;
    }
}

[Trait("Speed", "Slow")]
public sealed class ManySurvivalRunsTest(Career career, ITestOutputHelper output) : ManyMatches, IClassFixture<Career>
{
    [Theory]
    [InlineData(1, 1, 5)]
    [InlineData(0.6, 0, 2.5)]
    public void Survival_leads_steady_hands_further(double lands, double least, double most)
    {
        double all = 0;
        foreach (int hours in (int[])[2, 3, 6, 12, 25])
        {
            using var played = career.After(hours);
            var angler = Begin(played, "tue");
            var reached = new int[6];
            for (int run = 0; run < Times; run++)
            {
                int wins = 0,
                    hearts = 3;
                while (wins < 5 && hearts > 0)
                    switch (angler.FightSkirmish(lands).result)
                    {
                        case SkirmishResult.Result.WIN:
                            wins++;
                            break;
                        case SkirmishResult.Result.LOSS:
                            hearts--;
                            break;
                    }
                reached[wins]++;
                client.Command("Maker.GoTo", ("day", "mon"));
                client.Command("Maker.GoTo", ("day", "tue"));
            }
            output.WriteLine(
                $"level {angler.Level, 3}: won 0 to 5 matches: {string.Join(" ", reached.Select(n => $"{100 * n / Times, 3}"))} %"
            );
            all += reached.Select((n, wins) => (double)n * wins).Sum() / Times / 5;
            client.Dispose();
        }
        Assert.InRange(all, least, most);
    }
}

[Trait("Speed", "Slow")]
public sealed class ManyRoyalesTest(Career career, ITestOutputHelper output) : ManyMatches, IClassFixture<Career>
{
    [Theory]
    [InlineData(1, 1, 4.5)]
    [InlineData(0.6, 4, 8)]
    public void Steady_hands_last_longer_in_a_royale(double lands, double best, double worst)
    {
        double all = 0;
        foreach (int hours in (int[])[3, 5, 8, 12, 25])
        {
            using var played = career.After(hours);
            var angler = Begin(played, "mon");
            var places = new int[9];
            double seconds = angler.Seconds;
            for (int match = 0; match < Times; match++)
            {
                // A day is full after some hundred of them.
                if (match % 100 == 99)
                    client.Command("Maker.GoTo", ("day", "mon"));
                places[angler.FightRoyale(lands).place]++;
            }
            output.WriteLine(
                $"level {angler.Level, 3}: places 1 to 8: {string.Join(" ", places.Skip(1).Select(n => $"{100 * n / Times, 3}"))} %, {(angler.Seconds - seconds) / Times:0} s"
            );
            all += places.Select((n, place) => (double)n * place).Sum() / Times / 5;
            client.Dispose();
        }
        Assert.InRange(all, best, worst);
    }
}
