/*
 * Asks one server, as one client, for the ranking of a fish, for its world record and for the gear
 * of somebody ranked, and checks that the answers fit together. Each test logs in first, and the
 * second also raises the player's level so that he has catches to be ranked by. Rank is the shared
 * way to a ranking. The client is closed before its server.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>The best catches of people around the player.</summary>
public sealed class FishRankingTest : IDisposable
{
    // Here developers may make somebody old.
    readonly PlayedServer played = new(typeof(FishRankingTest).Assembly);
    readonly BareClient client;

    public FishRankingTest() => client = played.Connect();

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    WorldFishRankingReply Rank(string fish) =>
        client.Ask<WorldFishRankingReply>(new WorldFishRankingRequest { fishId = fish });

    [Fact]
    public void Who_has_never_caught_a_fish_sees_the_others_and_has_no_place()
    {
        client.LogIn("anna");
        var perch = Rank("perch");
        Assert.False(perch.placeSpecified);
        Assert.Equal(0, perch.myRecord!.points);
        // A player without a catch gets a record of 0 points in myRecord, but must not stand among
        // the entries with it.
        Assert.DoesNotContain(perch.entries, each => each.fish!.points == 0);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(30)]
    public void The_player_has_people_before_and_behind_him_and_the_record_is_the_first_line(int level)
    {
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", $"{level}"));
        // Of a few he may have caught none, or one that nobody beats.
        List<string> fish = [.. PlayedServer.Content.Fisheries["lake"].listOfFish];
        var request = new WorldFishRecordRequest();
        request.fishIds.AddRange(fish);
        var records = client.Ask<WorldFishRecordReply>(request).entries;
        List<double> places = [];
        foreach (string id in fish)
        {
            var ranking = Rank(id);
            Assert.Equal(
                ranking.entries[0].fish!.points,
                records.Find(each => each.fishId == id)!.worldRecord!.fish!.stats!.points
            );
            // The sort is stable, so entries with equal points keep their order and only a real
            // step upwards fails.
            Assert.Equal(ranking.entries.OrderByDescending(each => each.fish!.points), ranking.entries);
            // Relative places make rankings of different length comparable: place 3 of 12 is 0.25.
            // Fish without a place are left out.
            if (ranking.placeSpecified)
                places.Add((double)ranking.place / ranking.entries.Count);
            var other = ranking.entries.First(each => each.place != ranking.place).playerInfo!;
            var gear = client.Ask<WorldFishRankingUsedGearReply>(
                new WorldFishRankingUsedGearRequest { fishId = id, playerId = other.id }
            );
            Assert.NotNull(gear.gearInfo!.rod);
        }
        TestContext.Current.TestOutputHelper!.WriteLine(string.Join(", ", places.Select(place => $"{place:0.00}")));
        // One first or last place is fine, but the mean must stay off both ends. Average throws on
        // an empty list, so at least one fish must have given a place.
        Assert.InRange(places.Average(), 0.05, 0.95);
    }
}
