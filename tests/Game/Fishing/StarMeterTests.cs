using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Fishing;

/// <summary>Stars rise on a ladder with rewards at 5, 12 and 20.</summary>
public sealed class StarMeterTests : IDisposable
{
    readonly PlayerModel player = new();
    readonly StarMeterModel meter;
    readonly List<string> told = [];

    public StarMeterTests()
    {
        var content = ShippedContent.Read();
        var ladder = content.starMeterTable[0];
        ladder.thresholds.Clear();
        foreach (var stars in (int[])[20, 5, 12])
            ladder.thresholds.Add(new() { id = $"step{stars}", starsRequired = stars });
        LiveContent.Init(content);
        player.Setup();
        var fishery = new FisheryModel(LiveContent.AllFisheries.First(), null, player);
        meter = new(LiveContent.GetStarMeter(ladder.id)!, fishery);
        Assert.Same(meter, fishery.StarMeter);
        meter.thresholdAchieved.Add(step => told.Add(step.Id));
    }

    public void Dispose() => LiveContent.Reset();

    static StarMeterFisheryInfo Info(int stars) => new() { starPoints = stars, maxStarPoints = 30 };

    static StarMeterFisheryDetails Details(int stars, params StarMeterFishRecord[] fish)
    {
        var details = new StarMeterFisheryDetails { fisheryInfo = Info(stars) };
        foreach (var step in (int[])[20, 5, 12])
            details.visibleThresholds.Add(new() { thresholdId = $"step{step}" });
        details.fishRecords.AddRange(fish);
        return details;
    }

    [Fact]
    public void Each_step_is_told_once_when_it_is_reached()
    {
        // Before the details are known there is no ladder to climb.
        meter.Update(Info(4));
        meter.Update(Details(4), player.Backpack);
        meter.ModelUpdated.Add(() => told.Add("changed"));
        meter.Update(Info(12));
        Assert.Equal(["changed", "step5", "step12", "changed"], told);
        Assert.Equal([true, true, false], meter.Thresholds.Select(step => step.NeedClaim));
        Assert.Equal(12, meter.Stars.Count(star => star.IsAchieved));
        Assert.Equal((4, true), (meter.LastStarsCountSeen, meter.CurrentThreshold.NeedAnimation));

        told.Clear();
        meter.Update(Info(12));
        meter.Update(Info(10));
        Assert.DoesNotContain("step12", told);
        Assert.Equal(10, meter.Stars.Count(star => star.IsAchieved));
    }

    [Theory]
    [InlineData(0, 0, 5, 0, false)]
    [InlineData(8, 5, 7, 3, false)] // the step at 5 has been taken: on to 12
    [InlineData(8, 0, 5, 5, true)] // it waits: nothing else counts
    [InlineData(30, 20, 8, 8, false)] // all done: the last one stays full
    public void The_next_reward_shows_how_far_it_is(int stars, int taken, int needed, int achieved, bool waits)
    {
        meter.Update(Details(0), player.Backpack);
        meter.Update(Info(stars));
        foreach (var step in meter.Thresholds.Where(step => step.StarsRequired <= taken))
            step.UpdateNeedClaim(false);
        meter.NotifyThresholdClaimed();
        var next = meter.CurrentThreshold;
        Assert.Equal((needed, achieved, waits), (next.StarsNeeded, next.StarsAchieved, next.CanBeClaimed));
    }

    [Fact]
    public void A_fish_shows_the_reward_that_waits_and_then_the_one_that_comes()
    {
        var fish = meter.Fishery.ContentItem.Fish[0];
        var sizes = fish.StarMeterRewards!.RewardsForFishSize.Keys.ToList();
        var caught = new StarMeterFishRecord
        {
            fishId = fish.Id,
            bestSizeId = sizes[0].Id,
            firstSizeIdToClaimReward = sizes[0].Id,
        };
        meter.Update(Details(1, new StarMeterFishRecord { fishId = "no such fish" }, caught), player.Backpack);
        var model = Assert.Single(meter.Fish);
        Assert.Equal((true, sizes[0]), (model.IsReadyToClaim, model.NextRewardSizeCategory));
        Assert.False(meter.IsLocked);

        meter.Update(fish.Id, new StarMeterClaimFishRewardReply());
        Assert.Equal((false, sizes[1]), (model.IsReadyToClaim, model.NextRewardSizeCategory));
        Assert.NotNull(model.NextReward);
    }

    [Fact]
    public void A_ladder_without_news_of_the_stars_keeps_those_that_are_known()
    {
        meter.Update(Info(12));
        var details = Details(0);
        details.fisheryInfo = null;
        meter.Update(details, player.Backpack);
        Assert.Equal([true, true, false], meter.Thresholds.Select(step => step.IsAchieved));
    }
}
