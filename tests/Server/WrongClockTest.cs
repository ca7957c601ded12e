using System.Text.Json;
using Tarnhook.Protocol;
using Tarnhook.Server.State;
using Tarnhook.Server.Tests.Gear;

namespace Tarnhook.Server.Tests;

/// <summary>The battery of a clock is empty, or somebody has set it to another month: the game is started so once.</summary>
public sealed class WrongClockTest : IDisposable
{
    const int Day = 24 * 3600;

    readonly PlayedServer played = new(typeof(WrongClockTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(-3650)]
    [InlineData(-60)]
    [InlineData(60)]
    [InlineData(400)]
    public void What_runs_goes_on_when_the_clock_is_right_again(int days)
    {
        // On a Saturday nearly everything is on.
        using (var client = played.Enter(level: 30))
        {
            // What has opened with a level goes its own way for a day.
            played.Clock.Advance(7 * Day);
            Land(client, 6);
        }
        var before = Runs(played);
        Assert.Superset(
            new HashSet<string> { "SeasonPasses", "PassMissions", "Derby", "Championship", "ShopDay" },
            before.Keys.Select(each => each.Split(' ')[0]).ToHashSet()
        );
        using var other = played.Copy();
        Start(played, days);
        Start(played, -days);
        Assert.Equal(before, Runs(played));

        // And each is paid at its end, once.
        foreach (var each in (PlayedServer[])[played, other])
        {
            Start(each, 30);
            Start(each, 1);
        }
        var paid = Rewards(other);
        Assert.Contains("ShortEvent", paid);
        Assert.Equal(paid, Rewards(played));
    }

    /// <summary>The next one has begun meanwhile, and must not keep him out of the one that is on.</summary>
    [Theory]
    [InlineData(36)]
    [InlineData(50)]
    public void The_season_pass_is_there_again_after_a_start_a_month_ahead(int days)
    {
        using (var client = played.Enter(level: 30))
            Land(client, 6);
        var before = Pass();
        Start(played, days);
        Start(played, -days);
        Assert.Equal(before, Pass());

        // The one that was begun too early goes on in its time.
        Start(played, 30);
        Assert.NotEqual(before, Pass());

        string Pass() => Assert.Single(Runs(played), run => run.Key.StartsWith("SeasonPasses ")).Value;
    }

    /// <summary>What comes by itself within days, such as letters and invitations, must not wait for the time that was wrong.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_falls_silent_until_a_wrong_date_has_come(bool isInClan)
    {
        var clock = new HandClock();
        var soon = Visit(0).Where(part => !part.IsLate).Select(part => part.Name).ToList();
        Assert.True(soon.Count > 10);
        Visit(400);
        Assert.Equal([], Visit(-400).Where(part => part.IsLate).Select(part => part.Name).Intersect(soon));

        List<(string Name, bool IsLate)> Visit(int days)
        {
            clock.Advance(days * Day);
            using var world = new World(PlayedServer.Content, played.Folder + "/alone", clock, new(7), _ => { }, []);
            var player = world.PlayerOf("anna");
            if (player.IsNew)
            {
                player.Part<Developers.Maker>().Become(30);
                if (isInClan)
                    player.Membership.Join();
            }
            player.Commit();
            player.Beat();
            player.Greet();
            return
            [
                .. world
                    .Features.PartsWith(nameof(PlayerPart.Due))
                    .Where(type => player.Part(type).Due != null)
                    .Select(type => (type.Name, player.Part(type).Due > clock.GetUtcNow().AddDays(8))),
            ];
        }
    }

    [Fact]
    public void A_pack_for_hooks_that_was_taken_in_another_year_keeps_no_other_back()
    {
        using (var client = played.Enter(level: 20))
            client.Command("HookPack.Add", ("hooks", 100));
        foreach (int days in (int[])[400, -400])
        {
            Start(played, days);
            using var client = played.LogIn();
            Assert.NotNull(client.Ask<ClaimDuelBoosterReply>(new ClaimDuelBoosterRequest()).reward);
        }
    }

    static void Start(PlayedServer played, int later)
    {
        played.Server.Dispose();
        played.Clock.Advance(later * Day);
        played.Restart();
        using var client = played.Connect();
        client.LogIn("anna");
        client.Send(new GetEventsRequest());
    }

    void Land(BareClient client, int fish)
    {
        for (int i = 0; i < fish; i++)
        {
            client.Send(new StartFishingRequest());
            played.Clock.Advance(60);
            client.Send(FirstHourTest.Success(.5f));
        }
    }

    /// <summary>What is kept of each run that is on.</summary>
    static SortedDictionary<string, string> Runs(PlayedServer played)
    {
        var runs = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var (part, json) in Parts(played))
            if (json.RootElement.TryGetProperty("Runs", out var all))
                foreach (var run in all.EnumerateObject())
                    runs[$"{part} {run.Name}"] = run.Value.GetRawText();
        return runs;
    }

    static List<string?> Rewards(PlayedServer played) =>
        [
            .. Parts(played)["RewardBook"]
                .RootElement.GetProperty("Pending")
                .EnumerateArray()
                .Select(each => each.GetProperty("Source").GetString())
                // The ranking of the tests pays whoever was there, and that of the boats whoever has weaker rivals that day.
                .Where(source => source?.StartsWith("derby@") != true && source != "BoatSeason")
                .Order(),
        ];

    static Dictionary<string, JsonDocument> Parts(PlayedServer played)
    {
        played.Server.Dispose();
        using var store = new PlayerStore(played.Folder, _ => { });
        return store.Load("anna").ToDictionary(part => part.Key, part => JsonDocument.Parse(part.Value));
    }
}
