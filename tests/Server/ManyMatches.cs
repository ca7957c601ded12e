using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>Somebody who fishes for 25 hours, as he was at some of them.</summary>
public sealed class Career : IDisposable
{
    const int Seed = 4;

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

    public static int Times =>
        int.TryParse(Environment.GetEnvironmentVariable("TARNHOOK_DUELS"), out int wanted) ? wanted : 10;

    /// <summary>Begins at noon on such a day, after each of so many hours of fishing.</summary>
    public IEnumerable<(BareClient, Angler)> On(string day, params int[] hours)
    {
        foreach (int each in hours)
        {
            using var played = after[each].Copy();
            using var client = played.Connect();
            var angler = new Angler(client, played.Clock, PlayedServer.Content, Seed);
            // On the day itself it may be past noon.
            client.Command("Maker.GoTo", ("day", "sun"));
            client.Command("Maker.GoTo", ("day", day));
            yield return (client, angler);
        }
    }
}

/// <summary>How far people come who play such matches again and again.</summary>
[Trait("Speed", "Slow")]
public sealed class ManySurvivalRunsTest(Career career, ITestOutputHelper output) : IClassFixture<Career>
{
    [Theory]
    [InlineData(1, 1, 5)]
    [InlineData(0.6, 0, 2.5)]
    public void Survival_leads_steady_hands_further(double lands, double least, double most)
    {
        double all = 0;
        foreach (var (client, angler) in career.On("tue", 2, 3, 6, 12, 25))
        {
            var reached = new int[6];
            for (int run = 0; run < Career.Times; run++)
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
                $"level {angler.Level, 3}: won 0 to 5 matches: {string.Join(" ", reached.Select(n => $"{100 * n / Career.Times, 3}"))} %"
            );
            all += reached.Select((n, wins) => (double)n * wins).Sum() / Career.Times / 5;
        }
        Assert.InRange(all, least, most);
    }
}

[Trait("Speed", "Slow")]
public sealed class ManyRoyalesTest(Career career, ITestOutputHelper output) : IClassFixture<Career>
{
    [Theory]
    [InlineData(1, 1, 4.5)]
    [InlineData(0.6, 4, 8)]
    public void Steady_hands_last_longer_in_a_royale(double lands, double best, double worst)
    {
        double all = 0;
        foreach (var (client, angler) in career.On("mon", 3, 5, 8, 12, 25))
        {
            var places = new int[9];
            double seconds = angler.Seconds;
            for (int match = 0; match < Career.Times; match++)
            {
                // A day is full after some hundred of them.
                if (match % 100 == 99)
                    client.Command("Maker.GoTo", ("day", "mon"));
                places[angler.FightRoyale(lands).place]++;
            }
            output.WriteLine(
                $"level {angler.Level, 3}: places 1 to 8: {string.Join(" ", places.Skip(1).Select(n => $"{100 * n / Career.Times, 3}"))} %, {(angler.Seconds - seconds) / Career.Times:0} s"
            );
            all += places.Select((n, place) => (double)n * place).Sum() / Career.Times / 5;
        }
        Assert.InRange(all, best, worst);
    }
}
