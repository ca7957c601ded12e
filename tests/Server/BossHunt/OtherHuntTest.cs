using Tarnhook.Protocol;
using Tarnhook.Tests;
using Result = Tarnhook.Protocol.BossHuntFinishFishingRequest.BossHuntFishingResult;

namespace Tarnhook.Server.Tests.BossHunt;

/// <summary>A hunt of a design that has paths for several groups of players, and several rankings.</summary>
public sealed class OtherHuntTest : IDisposable
{
    const int Day = 24 * 3600;
    readonly PlayedServer played = new(typeof(OtherHuntTest).Assembly, OtherDesign.Content);

    public void Dispose() => played.Dispose();

    static BossHuntInfo Hunt(BareClient client) => client.Last<BossHuntInfoNotification>().infos.Single();

    [Fact]
    public void Whoever_is_a_master_keeps_his_path_and_has_a_prize_of_each_ranking_that_is_on()
    {
        using var client = played.Enter(level: 45);
        client.Command("BossHunts.Call");
        var hunt = Hunt(client);
        Assert.EndsWith(Hunts.Masters, hunt.segmentId);
        Assert.Equal(2, hunt.sections.Count);
        client.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 9));

        int best = 0;
        for (int fight = 0; fight < 3; fight++)
        {
            var start = client.Ask<BossHuntStartFightReply>(
                new BossHuntStartFightRequest { bossHuntId = hunt.bossHuntId, betId = "bet.1" }
            );
            client.Send(new BossHuntStartFishingRequest { bossHuntId = hunt.bossHuntId, fightId = start.fightId });
            played.Clock.Advance(60);
            var end = client.Ask<BossHuntFinishFishingReply>(
                new BossHuntFinishFishingRequest
                {
                    bossHuntId = hunt.bossHuntId,
                    fightId = start.fightId,
                    result = Result.SUCCESS,
                    comboBonusFraction = fight / 2f,
                }
            );
            best = Math.Max(best, (int)end.progressionScore);
        }
        var all = Hunt(client).points;
        Assert.InRange(best, 1, all - 1);
        Assert.Equal((int)all, MyPoints("hunters"));
        Assert.Equal(best, MyPoints(Hunts.Greatest));
        MyPoints(Hunts.Off);
        Assert.NotNull(client.Refusal);

        played.Clock.Advance(3 * Day);
        client.Send(new GetEventsRequest());
        var prizes = client.Heard.OfType<BossHuntRankingRewardNotification>().ToList();
        Assert.Equal([best, (int)all], prizes.Select(each => each.score));
        Assert.NotNull(prizes[0].reward);
        Assert.All(prizes, each => Assert.NotNull(each.message));

        int? MyPoints(string ranking) =>
            client
                .Ask<BossHuntRankingReply>(
                    new BossHuntRankingRequest { bossHuntId = hunt.bossHuntId, bossHuntRankingId = ranking }
                )
                .me?.points;
    }

    [Fact]
    public void A_path_that_was_announced_stays()
    {
        using var client = played.Enter(level: 30);
        played.Clock.Advance(7 * Day);
        client.Command("Maker.GoTo", ("day", "sun"), ("hour", 12));
        client.LogIn("anna");
        var next = Hunt(client);
        Assert.True(next.timeToStart > 0);
        client.Send(new BossHuntDynamicModelRequest { bossHuntIds = { next.bossHuntId! } });
        client.Command("Maker.Become", ("level", 45));
        played.Clock.Advance(Day);
        client.Send(new GetEventsRequest());
        Assert.Equal((next.bossHuntId, next.segmentId, 0L), Now(Hunt(client)));

        static (string?, string?, long) Now(BossHuntInfo hunt) => (hunt.bossHuntId, hunt.segmentId, hunt.timeToStart);
    }

    [Fact]
    public void All_others_have_the_usual_path()
    {
        using var client = played.Enter(level: 30);
        client.Command("BossHunts.Call");
        Assert.DoesNotContain(Hunts.Masters, Hunt(client).segmentId);
        Assert.Equal(4, Hunt(client).sections.Count);
        // Also when he becomes one meanwhile.
        client.Command("Maker.Become", ("level", 45));
        client.Command("BossHunts.GivePoints", ("points", 10));
        Assert.Equal(4, Hunt(client).sections.Count);
    }
}
