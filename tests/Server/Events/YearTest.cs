using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Balance;
using Tarnhook.Server.BossHunt;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Events;

namespace Tarnhook.Server.Tests.Events;

/// <summary>A year of somebody who looks in each day: what is on, what it asks for and what it brings.</summary>
[Trait("Speed", "Slow")]
public sealed class YearTest : IDisposable
{
    const int Weeks = 52;

    /// <summary>What never comes on the same day.</summary>
    static readonly string[][] places =
    [
        ["hunt", "flash", "trip", "derby"],
        ["championship", "monsters", "arena", "cup"],
        ["wheel", "slots", "bonanza", "bingo"],
        ["royale", "survival", "happy-hours", "little-shop", "challenge"],
    ];

    readonly PlayedWorld played = new(new(PlayedWorld.Monday));
    readonly State.Player player;

    public YearTest()
    {
        player = played.Anna;
        player.Profile.CaughtFish = 100;
        player.Part<Maker>().Become(40);
        player.Commit();
        player.Membership.Join(1);
        // What has opened with his level is on for its own days first.
        played.Clock.Advance(7 * 24 * 3600);
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void Each_day_has_its_event_each_event_its_prize_and_no_week_is_like_another()
    {
        var seen = new HashSet<string>();
        var weeks = new HashSet<string>();
        for (int week = 0; week < Weeks; week++)
        {
            var asked = new List<string>();
            for (int day = 0; day < 7; day++, played.Clock.Advance(24 * 3600))
            {
                player.Beat();
                foreach (var place in places)
                {
                    var on = place.Where(IsOn).ToList();
                    seen.UnionWith(on);
                    // A cup goes on all week, and has its last days to itself.
                    if (on.Count > 1)
                        on.Remove("cup");
                    Assert.Single(on);
                }
                asked.AddRange(player.ShortEvents.SelectMany(Asks));
                seen.UnionWith(
                    player.ShortEvents.SelectMany(each => each.Runs.Values).Select(state => "basket " + state.Basket)
                );
                if (player.Part<BossHunts>().Now is { } hunt)
                    seen.Add(hunt.Design);
            }
            Assert.True(weeks.Add(string.Join('\n', asked.Distinct())), $"week {week} has been there before");
        }
        var design = played.World.Content.Root;
        Assert.Empty(places.SelectMany(each => each).Except(seen));
        Assert.Empty(design.bossHuntTable.Select(each => each.id!).Except(seen));
        Assert.Empty(
            design.reventTable.SelectMany(each => each.@event!.baskets).Select(b => "basket " + b.id).Except(seen)
        );

        bool IsOn(string feature) =>
            Calendar
                .For(player, feature)
                .Any(each => played.World.Days.Latest(each, played.World.Now).IsOn(played.World.Now));
    }

    /// <summary>What an event wants today. Each goal can be done by him, and whatever it promises is there.</summary>
    IEnumerable<string> Asks(ShortEvent each)
    {
        if (each.Running is not { } id || each.Design(id) is not { } design)
            yield break;
        Assert.NotEmpty(design.thresholds);
        Assert.All(design.thresholds, threshold => Assert.NotEmpty(threshold.rewards));
        Assert.True(design.ranking is { showRanking: false } or { rewards.Count: > 0 }, $"{id} has no prizes");
        var waters = played.World.Content.Root.fisheryTable.Select(water => water.id).ToHashSet();
        foreach (var goal in design.targetGroups.SelectMany(group => group.targets))
        {
            if (goal.goalRewardId is { Length: > 0 } pack)
                Assert.NotEmpty(played.World.Content.Packs[pack].packElements);
            foreach (var condition in goal.conditions)
            {
                Assert.False(string.IsNullOrEmpty(condition.value), $"{goal.id} of {id} asks for nothing");
                if (condition.type == nameof(EventConditionEnumProto.FISHERY))
                    Assert.Contains(condition.value, waters);
            }
            yield return $"{goal.titleId} {goal.limit} {string.Join(' ', goal.conditions.Select(c => c.value))}";
        }
    }
}
