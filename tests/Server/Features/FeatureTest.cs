using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests.Features;

/// <summary>Three small features, each in a folder of its own, join a server that knows nothing of them.</summary>
public sealed class FeatureTest : IDisposable
{
    readonly PlayedServer played = new(typeof(FeatureTest).Assembly, WithMissions());

    public void Dispose() => played.Dispose();

    internal static GameContent WithMissions()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        var pool = new BattlePassMissionsPoolProto { id = "daily" };
        pool.missions.Add(
            new()
            {
                id = "catch",
                limit = 3,
                target = new() { type = TargetProto.TargetTypeEnumProto.FISH_CAUGHT },
            }
        );
        design.battlePassMissionsPoolTable.Insert(0, pool);
        return new(design);
    }

    [Fact]
    public void A_mission_counts_deeds_pays_once_and_begins_anew_each_day()
    {
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            Assert.Equal(0, Told(client).Last().progress);
            Land(client, 2);
            Assert.Equal(2, Told(client).Last().progress);
        }
        played.Restart();
        using var again = played.Connect();
        again.LogIn("anna");
        Assert.Equal(2, Told(again).Last().progress);
        Land(again, 3);
        Assert.Equal(3, Told(again).Last().progress);
        Assert.Single(Rewards(again, "DailyMission"));

        // The next one comes by itself, while nobody asks for anything.
        played.Clock.Advance(24 * 3600);
        var pushed = again.Listen();
        Assert.Contains(pushed, message => message is BattlePassMissionProgressNotification { progress: 0 });
    }

    [Fact]
    public void A_week_is_settled_once_though_nobody_was_there_at_its_end()
    {
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            client.Command("Profile.Rise", ("levels", "5"));
            Land(client, 5);
            var ranking = client.Heard.OfType<GetEventRankingReply>().Last().ranking;
            Assert.Equal(25, ranking.Count);
            Assert.Equal(ranking.Select(each => each.points).OrderDescending(), ranking.Select(each => each.points));
            Assert.All(ranking, each => Assert.InRange(each.playerInfo!.level, 3, 10));
        }
        played.Restart();
        played.Clock.Advance(17 * 24 * 3600);
        for (int login = 0; login < 2; login++)
        {
            using var client = played.Connect();
            client.LogIn("anna");
            Assert.Single(Rewards(client, "derby@"));
        }
    }

    [Fact]
    public void A_boss_bites_for_an_hour_until_it_is_landed()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        Land(client, 1);
        Assert.NotEqual("catfish", Cast(client));
        played.Clock.Advance(8 * 3600);
        Assert.Equal("catfish", Cast(client));
        client.Send(
            new FinishFishingRequest { result = FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_LOW }
        );
        Assert.Equal("catfish", Cast(client));
        played.Clock.Advance(60);
        client.Send(FirstHourTest.Success(0.5f));
        Assert.Single(Rewards(client, "EveningBoss"));
        Assert.NotEqual("catfish", Cast(client));
    }

    [Fact]
    public void A_part_that_fails_has_done_nothing_and_stops_no_other()
    {
        using var client = played.Connect();
        var before = client.LogIn("anna").playerInfo!;
        Land(client, 3);
        Assert.Single(Rewards(client, "DailyMission"));
        var now = client.Send(new RefreshRequest()).OfType<PlayerInfo>().Last();
        Assert.Equal(Pearls(before), Pearls(now));
        Assert.InRange(played.Log.Count(line => line.Contains("clumsy")), 1, 10);

        static uint Pearls(PlayerInfo info) => info.resources.Single(each => each.type!.id == "HARD_CURRENCY").value;
    }

    [Fact]
    public void A_part_that_cannot_begin_or_mend_itself_keeps_nobody_out()
    {
        for (int time = 0; time < 2; time++)
        {
            using (var client = played.Connect())
            {
                Assert.NotNull(client.LogIn(Stiff.Owner).playerInfo);
                Land(client, 2);
            }
            Assert.Contains(played.Log, line => line.StartsWith(nameof(Stiff)));
            played.Log.Clear();
            played.Restart();
        }
    }

    [Fact]
    public void A_clock_that_goes_wrong_pays_nothing_twice_and_locks_nobody_out()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        Land(client, 3);
        foreach (var (days, paid) in new[] { (1, 2), (-1, 2), (1, 2), (1, 3), (5000, 4), (-5000, 4), (2, 5) })
        {
            played.Clock.Advance(days * 24 * 3600);
            Land(client, 3);
            Assert.Equal(paid, Rewards(client, "DailyMission").Count);
        }
    }

    static string Cast(BareClient client) => client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id!;

    void Land(BareClient client, int fish)
    {
        for (int i = 0; i < fish; i++)
        {
            Cast(client);
            played.Clock.Advance(60);
            Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f)).successInfo);
        }
    }

    static IEnumerable<BattlePassMissionProgressNotification> Told(BareClient client) =>
        client.Heard.OfType<BattlePassMissionProgressNotification>();

    static List<ClaimableReward> Rewards(BareClient client, string source) =>
        [
            .. client
                .Heard.SelectMany(message =>
                    message switch
                    {
                        GivenFishRewardMessage { rewards: { } one } => [one],
                        AfterLoginClaimableRewards waiting => waiting.rewards,
                        _ => (IEnumerable<ClaimableReward>)[],
                    }
                )
                .Where(reward => reward.source!.StartsWith(source)),
        ];
}
