using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>Others fish on while the player is away, and he hears who has beaten his records.</summary>
public sealed class AbsenceTest : IDisposable
{
    readonly PlayedServer played = new(typeof(AbsenceTest).Assembly);

    public void Dispose() => played.Dispose();

    static List<WorldFishRecordEntry> News(BareClient client) =>
        client.Ask<WorldFishRecordReply>(new WorldFishRecordRequest()).entries;

    [Fact]
    public void Who_comes_back_after_weeks_hears_who_has_beaten_him_until_he_fishes()
    {
        int number;
        using (var client = played.Connect())
        {
            number = client.LogIn("anna").playerInfo!.generalInfo!.playerId;
            client.Command("Maker.Become", ("level", 20));
            Assert.Empty(News(client));
        }
        played.Clock.Advance(21 * 24 * 3600);
        using var back = played.Connect();
        back.LogIn("anna");
        var news = News(back);
        // The last one is still his.
        Assert.Equal(number, news[^1].worldRecord!.player!.playerId);
        Assert.InRange(news.Count, 2, 4);
        foreach (var taken in news.SkipLast(1))
        {
            var ranking = back.Ask<WorldFishRankingReply>(new WorldFishRankingRequest { fishId = taken.fishId });
            Assert.True(taken.worldRecord!.fish!.stats!.points > ranking.myRecord!.points);
            Assert.True(taken.worldRecord.fish.stats.weight > ranking.myRecord.weight);
            // He meets the other one there, too.
            Assert.Contains(
                ranking.entries,
                each => each.playerInfo!.playerId == taken.worldRecord.player!.playerId && each.place < ranking.place
            );
        }
        back.Send(new StartFishingRequest());
        Assert.Empty(News(back));
    }

    [Fact]
    public void Nobody_is_welcomed_each_morning()
    {
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            client.Command("Maker.Become", ("level", 12));
        }
        for (int day = 0; day < 5; day++)
        {
            played.Clock.Advance(24 * 3600);
            using var client = played.Connect();
            client.LogIn("anna");
            Assert.Empty(News(client));
        }
    }
}
