using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Contests;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Tests.Contests;

/// <summary>Championships and challenges: the best catches count, and the others fish by the same rules.</summary>
public sealed class ContestTest : IDisposable
{
    readonly PlayedServer played = new(typeof(ContestTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_joins_on_the_last_evening_and_wins_is_paid_once_when_he_comes_back()
    {
        using (var client = played.Enter(30))
        {
            // Tuesday, ten in the evening: the championship has begun on Monday.
            played.Clock.Advance(Until(DayOfWeek.Tuesday, hour: 22));
            client.Send(new ChampionshipRankingRequest());
            var before = client.Heard.OfType<ChampionshipRankingReply>().Last().rankings[0];
            Assert.Equal(0, before.myPlace);
            Assert.Equal(4, before.fish.Count);
            Assert.InRange(before.ranking.Count, 30, 49);
            client.Command("Championship.Shine");
            client.Send(new ChampionshipRankingRequest());
            var after = client.Heard.OfType<ChampionshipRankingReply>().Last().rankings[0];
            Assert.Equal(1, after.myPlace);
            Assert.Equal(after.myFish.Sum(fish => fish.score), after.score);
            Assert.Equal(after.score, after.ranking[0].points);
        }
        played.Restart();
        played.Clock.Advance(3 * 24 * 3600);
        int paid = 0;
        for (int login = 0; login < 2; login++)
        {
            using var client = played.Connect();
            client.LogIn("anna");
            var won = client.Heard.OfType<ChampionshipRewardMessage>().ToList();
            Assert.All(won, each => Assert.Equal(1, each.place));
            paid += won.Count;
        }
        Assert.Equal(1, paid);
    }

    [Fact]
    public void A_maker_puts_championships_of_his_own_beside_the_one_that_is_on()
    {
        using var client = played.Enter(30);
        client.Command(
            "Championship.Plan",
            ("fish", "pike perch"),
            ("points", "500"),
            ("begins", "-1"),
            ("lasts", "3")
        );
        client.Command("Championship.Plan", ("fish", "roach"), ("begins", "5"));
        var reply = client.Ask<ChampionshipRankingReply>(new ChampionshipRankingRequest());
        Assert.Equal((3, 5 * 3600), (reply.info!.visibleChampionshipCount, reply.info.timeToNext));
        var (now, later) = (reply.rankings[1], reply.rankings[2]);
        Assert.Equal(["pike", "perch"], now.fish);
        Assert.Equal((1000, 0, 2 * 3600), (now.score, now.timeToStart, now.timeToEnd));
        Assert.Equal((0, 5 * 3600), (later.score, later.timeToStart));
    }

    /// <summary>No place wins from the twenty-first on; all others learn theirs as well.</summary>
    [Fact]
    public void Whoever_wins_nothing_in_a_championship_hears_where_he_has_ended()
    {
        using var client = played.Enter(30);
        played.Clock.Advance(Until(DayOfWeek.Monday, hour: 12));
        client.Command("Championship.Shine", ("share", ".02"));
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new ChampionshipRankingRequest());
        var news = Assert.Single(client.Heard.OfType<ChampionshipRewardMessage>());
        Assert.InRange(news.place, 21, 50);
        Assert.True(news.reward!.mainPart!.isClaimed);
    }

    /// <summary>Nobody has to hear how he has done in what he has never looked at: that one fish is in it by chance.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_one_species_in_a_championship_hears_its_end_only_if_he_has_looked_at_it(bool hasLooked)
    {
        using var client = played.Enter(30);
        played.Clock.Advance(Until(DayOfWeek.Monday, hour: 12));
        client.Command("Championship.Shine", ("share", ".02"), ("species", "1"));
        Assert.True(client.Last<ChampionshipScoreUpdatedMessage>().place > 0);
        if (hasLooked)
            client.Send(new ChampionshipRankingRequest());
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new ChampionshipRankingRequest());
        Assert.Equal(hasLooked ? 1 : 0, client.Heard.OfType<ChampionshipRewardMessage>().Count());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_looked_at_a_challenge_hears_where_he_has_ended_also_without_a_prize(bool hasLooked)
    {
        using var client = played.Enter(30);
        played.Clock.Advance(Until(DayOfWeek.Friday, hour: 12));
        client.Command("Challenge.Shine", ("share", ".02"));
        var told = client.Last<ChallengeStatusMessage>().challengeStatuses.Single(each => each.place > 0);
        if (hasLooked)
            client.Send(new ChallengeWindowEnterRequest { challengeId = told.challengeId });
        played.Clock.Advance(3 * 24 * 3600);
        client.Send(new ChampionshipRankingRequest());
        var ends = client.Heard.OfType<ChallengeGivenRewardMessage>().ToList();
        Assert.Equal(hasLooked ? 1 : 0, ends.Count);
        Assert.All(ends, end => Assert.True(end is { place: > 10, reward: null }));
    }

    [Fact]
    public void Who_is_passed_by_others_hears_it_without_another_catch()
    {
        using var client = played.Enter(30);
        played.Clock.Advance(Until(DayOfWeek.Monday, hour: 12));
        client.Command("Championship.Shine", ("share", ".4"));
        int place = client.Last<ChampionshipScoreUpdatedMessage>().place;
        played.Clock.Advance(24 * 3600);
        client.Send(new GetEventsRequest());
        Assert.True(client.Last<ChampionshipScoreUpdatedMessage>().place > place);

        played.Clock.Advance(Until(DayOfWeek.Friday, hour: 12));
        client.Command("Challenge.Shine", ("share", ".4"));
        place = Place();
        played.Clock.Advance(24 * 3600);
        client.Send(new GetEventsRequest());
        Assert.True(Place() > place);

        int Place() => client.Last<ChallengeStatusMessage>().challengeStatuses.Max(each => each.place);
    }

    [Fact]
    public void Who_has_neither_clan_nor_tier_knows_when_the_next_challenge_begins()
    {
        using (played.Enter(30))
            played.Clock.Advance(Until(DayOfWeek.Tuesday, hour: 12));
        using var client = played.Connect();
        client.LogIn("anna");
        Assert.True(client.Last<ChallengeStatusMessage>().timeToNextAvailableChallenge > 0);
    }

    double Until(DayOfWeek day, int hour)
    {
        var now = played.Clock.GetUtcNow();
        var then = now.Date.AddDays(((int)day - (int)now.DayOfWeek + 7) % 7).AddHours(hour);
        return (then - now.DateTime).TotalSeconds is var left && left > 0 ? left : left + 7 * 24 * 3600;
    }

    /// <summary>An hour a day, half of it for the species that count.</summary>
    [Theory]
    [InlineData(12)]
    [InlineData(30)]
    [InlineData(60)]
    public void An_hour_a_day_leads_to_the_upper_half_but_seldom_to_the_top(int level)
    {
        var places = new List<int>();
        for (int seed = 0; seed < 12; seed++)
        {
            using var alone = new PlayedWorld(new(PlayedWorld.Monday), seed);
            var player = alone.Anna;
            player.Profile.CaughtFish = 100;
            player.Part<Developers.Maker>().Become(level);
            player.Commit();
            player.Beat();
            for (int day = 0; day < 2; day++, alone.Clock.Advance(12 * 3600))
            {
                var fish = player.Part<Championship>().Describe().rankings[0].fish;
                for (int i = 0; i < 50; i++)
                {
                    var species = PlayedServer.Content.Fish[fish[i % fish.Count]];
                    var bite = Balance.Bite.Of(player, species, PlayedServer.Content.LureOf(species));
                    var score = CatchScore.Of(
                        PlayedServer.Content,
                        species,
                        bite.Share,
                        alone.World.Dice.Between(.2f, .9f)
                    );
                    player
                        .Part<Championship>()
                        .Hear(new(DeedKind.FishCaught, species.id!) { Points = score.Total, Stars = 1 });
                }
            }
            places.Add(player.Part<Championship>().Describe().rankings[0].myPlace);
        }
        places.Sort();
        Assert.True(places[1] >= 3 && places[10] <= 20, string.Join(' ', places));
    }
}
