using Tarnhook.Rules;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.Tests;

public sealed class CrowdTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-crowd-").FullName;
    readonly HandClock clock = new();
    readonly World world;

    public CrowdTest() => world = new(PlayedServer.Content, folder, clock, new SeededDice(1), _ => { }, []);

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    public void Points_only_grow_and_few_people_get_as_far_as_a_keen_player(int days)
    {
        var run = world.Days.Next(Schedule.Weekly("derby", days: days), world.Now);
        clock.Advance((run.Start - world.Now).TotalSeconds);
        var people = world.Crowd.Near(20, 200, run.Id).ConvertAll(number => world.Crowd.Find(number)!);
        var before = people.ConvertAll(_ => 0);
        for (; run.IsOn(world.Now); clock.Advance(1800))
        {
            var now = people.ConvertAll(angler => angler.PointsIn(run, 1000, 5));
            Assert.All(now.Zip(before), each => Assert.True(each.First >= each.Second));
            before = now;
        }
        var final = people.ConvertAll(angler => angler.PointsIn(run, 1000, 5));
        Assert.InRange(final.Count(points => points >= 1000), 1, 20);
    }
}
