using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Server.Tests;

/// <summary>One learns a fish by what it does on the line.</summary>
public sealed class PullTest : IDisposable
{
    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    /// <summary>Later it is known by heart, and goes the other way now and then: never at first, and never twice in a row.</summary>
    [Fact]
    public void A_species_makes_its_moves_in_its_order_until_it_is_known()
    {
        const int Learnt = 5;
        using var client = played.Connect();
        client.LogIn("anna");
        var landed = new Dictionary<string, int>();
        int moves = 0,
            tricks = 0;
        for (int cast = 0; cast < 300; cast++)
        {
            var start = client.Ask<StartFishingReply>(new StartFishingRequest());
            string fish = start.mainFish!.id!;
            var own = MovesOf(fish);
            var seen = Read(start.aggressionPoints.Select(point => new AggressionPoint(point.time, point.force)));
            Assert.True(seen.Count >= own.Count, fish);
            bool[] isTrick = [.. seen.Select((move, i) => move != own[i % own.Count])];
            landed[fish] = landed.GetValueOrDefault(fish) + 1;
            if (landed[fish] <= Learnt)
                Assert.DoesNotContain(true, isTrick);
            else
            {
                Assert.False(isTrick[0]);
                Assert.DoesNotContain((true, true), isTrick.Zip(isTrick.Skip(1)));
                moves += seen.Count;
                tricks += isTrick.Count(each => each);
            }
            // Only landed fish make it wilder.
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(FirstHourTest.Success(0));
        }
        Assert.InRange(tricks, moves / 12, moves / 4);
    }

    /// <summary>Or one would learn it by heart.</summary>
    [Fact]
    public void Between_its_moves_a_fish_rests_now_for_long_and_now_for_short()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        var rests = new List<(string Where, float Seconds)>();
        for (int cast = 0; cast < 100; cast++)
        {
            var start = client.Ask<StartFishingReply>(new StartFishingRequest());
            string fish = start.mainFish!.id!;
            int moves = MovesOf(fish).Count;
            var pulls = start.aggressionPoints;
            rests.AddRange(
                pulls
                    .Zip(pulls.Skip(1))
                    .Where(pull => pull.First is { time: > 0, force: 0 } && pull.Second.force == 0)
                    .Select((pull, i) => ($"{fish} {i % moves}", pull.Second.time - pull.First.time))
            );
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(FirstHourTest.Success(0));
        }
        // Whoever is slow is ready by then.
        Assert.InRange(rests.Min(rest => rest.Seconds), .79f, .9f);
        // Between the same two moves of the same species.
        var same = rests.GroupBy(rest => rest.Where, rest => rest.Seconds);
        Assert.True(same.Max(each => each.Max() / each.Min()) > 1.6f);
    }

    [Fact]
    public void The_very_first_fish_lets_one_find_out_what_reeling_does()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        Assert.InRange(FirstMove(), 3, 4.5f);
        played.Clock.Advance(60);
        client.Ask<FinishFishingReply>(FirstHourTest.Success(0));
        Assert.InRange(FirstMove(), .5f, 2);

        float FirstMove()
        {
            var pulls = client.Ask<StartFishingReply>(new StartFishingRequest()).aggressionPoints;
            return pulls[pulls.FindIndex(pull => pull.force != 0) - 1].time;
        }
    }

    [Fact]
    public void No_two_species_of_a_water_do_the_same()
    {
        foreach (var water in PlayedServer.Content.Fisheries)
        {
            var known = new Dictionary<string, string>();
            foreach (var fish in PlayedServer.Content.FishIn(water))
            {
                var moves = MovesOf(fish.id!);
                // Whoever has seen only a part of it does not know where it began.
                var turned = Enumerable
                    .Range(0, moves.Count)
                    .Select(i => string.Join(' ', moves.Skip(i).Concat(moves.Take(i))));
                Assert.True(known.TryAdd(turned.Min()!, fish.id!), $"{fish.id} fights like another of {water.id}");
            }
        }
    }

    static List<FishMove> MovesOf(string fish)
    {
        var chart = PlayedServer.Content.Pulls[PlayedServer.Content.Fish[fish].agressionId!].aggression;
        return Read(chart.Select(point => new AggressionPoint(point.time, point.force)));
    }

    static List<FishMove> Read(IEnumerable<AggressionPoint> points)
    {
        List<AggressionPoint> chart = [.. points];
        var moves = new FishMoves(chart);
        var read = new List<FishMove>();
        var before = FishMove.Rest;
        for (double time = 0; time < chart[^1].Time - 0.02; time += 1 / 60.0)
        {
            var now = moves.At(time);
            if (now != before && now != FishMove.Rest)
                read.Add(now);
            before = now;
        }
        return read;
    }
}
