using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using static Tarnhook.Protocol.FisheryPowerLevelRewardProto;

namespace Tarnhook.Tests.Boats;

/// <summary>How strong somebody is in a water, as the client reckons it from what the server tells.</summary>
public sealed class FisheryPowerTest
{
    /// <summary>Steps at 0, 100 and 300; the second one brings a skill, the last one a place for a perk.</summary>
    static FisheryPowerModel Power()
    {
        var settings = new FisheryPowerSettingsProto { fisheryId = "lake", enabled = true };
        foreach (var (level, threshold) in new[] { (1, 0), (2, 100), (3, 300) })
            settings.levels.Add(
                new()
                {
                    level = level,
                    threshold = threshold,
                    bonus = new() { flatteningPointModifier = level / 100f },
                }
            );
        settings
            .levels[1]
            .rewards.Add(new() { rewardId = "skill", type = FisheryPowerRewardTypeProto.SKILL_LEVEL_UNLOCK });
        settings
            .levels[2]
            .rewards.Add(new() { rewardId = "place", type = FisheryPowerRewardTypeProto.LICENCE_SLOT_UNLOCK });
        settings.factorRewards.Add(
            new()
            {
                id = "better lures",
                factor = "LURES",
                threshold = 80,
                rewardId = "sticker",
            }
        );
        return new(new(settings));
    }

    static FisheryPower Score(long lures) =>
        new()
        {
            fisheryId = "lake",
            total = lures,
            factors =
            {
                new FisheryPowerFactorScore { factor = FisheryPowerFactorScore.Factor.LURES, score = lures },
            },
        };

    [Theory]
    [InlineData(50, 50, 1, .5f)]
    [InlineData(150, 150, 2, .25f)]
    [InlineData(50, 150, 2, 0)]
    [InlineData(900, 900, 3, 1)]
    public void What_was_reached_stays_and_the_way_on_begins_there(long now, long best, int level, float progress)
    {
        var power = Power();
        power.Update(Score(now), Score(best));
        Assert.Equal(
            (level, progress),
            (power.Levels.CurrentLevel, power.Levels.GetProgress(power.Status.CurrentScore))
        );
        Assert.Equal(level == 3, power.Levels.AreAllLevelsClaimed(false));
        Assert.Equal(level / 100f, power.BonusUpgrade.Bonus.FishWeightModifier);
    }

    /// <summary>The first one has no present: the way to the second begins at nothing.</summary>
    [Theory]
    [InlineData(50, .5f, 0)]
    [InlineData(250, 1, .75f)]
    [InlineData(900, 1, 1)]
    public void The_rope_shows_how_far_it_is_to_the_next_present(long best, float toSecond, float toThird)
    {
        var power = Power();
        power.Update(Score(best), Score(best));
        Assert.Equal([toSecond, toThird], FisheryPowerThresholdModel.Of(power.Levels).Select(step => step.Way));
    }

    [Fact]
    public void A_score_without_the_best_one_takes_no_step_back()
    {
        var power = Power();
        power.Update(Score(150), Score(150));
        power.Update(Score(50), null);
        Assert.Equal((2, false), (power.Levels.CurrentLevel, power.Levels.WasLevelUpdated));
        power.Update(Score(300), null);
        Assert.Equal(3, power.Levels.CurrentLevel);
    }

    [Fact]
    public void What_is_missing_in_one_water_leaves_the_others_their_power()
    {
        var content = ShippedContent.Read();
        var broken = content.fisheryPowerSettingsTable[0];
        broken.boatId = "gone";
        broken.levels.Add(broken.levels[0]);
        var water = content.fisheryTable.Find(each => each.id == broken.fisheryId)!;
        water.listOfFish.Add("gone");
        foreach (var rank in new[] { "COMMON", "COMMON", "no such rarity" })
            water.starMeterFishRewards.Add(new() { fishRank = rank, sizeRewardsId = "gone" });
        LiveContent.Init(content);
        try
        {
            var all = new FisheriesPowerModel();
            var news = new FisheryPowersNotification();
            foreach (var settings in content.fisheryPowerSettingsTable.Take(2))
                news.fisheries.Add(
                    new()
                    {
                        scores = new() { fisheryId = settings.fisheryId, total = 1 },
                    }
                );
            all.Update(news);
            Assert.Equal(2, all.All.Count);
            Assert.False(new BoatsModel().TryGetForFishery(broken.fisheryId, out _));
            Assert.NotEmpty(LiveContent.GetFishery(broken.fisheryId)!.Fish);
        }
        finally
        {
            LiveContent.Reset();
        }
    }

    [Fact]
    public void Steps_open_a_skill_and_a_place_for_a_perk()
    {
        var power = Power();
        power.Update(Score(100), Score(100));
        Assert.True(power.Status.IsSkillTreeRewardUnlocked);
        Assert.False(power.Status.GetLicenceSlots().Single().IsUnlocked);
        power.Update(Score(300), Score(300));
        Assert.True(power.Status.GetLicenceSlots().Single().IsUnlocked);
    }

    [Fact]
    public void The_reward_of_a_factor_calls_until_it_was_taken()
    {
        var power = Power();
        power.Update(Score(79), Score(79));
        Assert.Equal(0, power.Notifications.GetAmountNotification());
        power.Update(Score(80), Score(80));
        Assert.Equal(1, power.Notifications.GetAmountNotification());
        power.SetClaimedRewards(["LURES"]);
        Assert.Equal(0, power.Notifications.GetAmountNotification());
    }

    [Fact]
    public void What_is_built_onto_a_boat_or_taken_off_her_is_heard()
    {
        var boat = new BoatModel(new BoatContentModel(new() { id = "lake", defaultSkinId = "red" }));
        var heard = new List<string>();
        boat.Level.Register(this, level => heard.Add($"{level}: {string.Join(' ', boat.Parts)}"));
        boat.NextLevel("lantern");
        boat.NextLevel(null);
        Assert.Equal(["1: lantern", "2: lantern"], heard);

        boat.UpdateStickers([new() { index = 2, stickerId = "star" }]);
        Assert.True(boat.TryGetStickerWithId("star", out var slot));
        boat.ClearSticker(2);
        Assert.True(slot.IsEmpty);
    }

    /// <param name="told">By the server, before it answers that the first one is built: the next upgrade, and how many there are.</param>
    [Theory]
    [InlineData(null, 0, 2, 1)]
    [InlineData(2, 1, 2, 1)]
    [InlineData(99, 1, 99, 0)]
    public void Each_upgrade_is_counted_once_and_only_if_there_is_one(int? told, int left, int next, int calls)
    {
        LiveContent.Init(ShippedContent.Read());
        try
        {
            var power = Power();
            power.SetUpgrade(
                new()
                {
                    fisheryId = "lake",
                    upgradeIndex = 1,
                    numOfUpgrades = 2,
                }
            );
            if (told is { } index)
                power.SetUpgrade(
                    new()
                    {
                        fisheryId = "lake",
                        upgradeIndex = index,
                        numOfUpgrades = left,
                    }
                );
            power.ClearUpgrade(1);
            Assert.Equal(
                (next, calls),
                (power.BoatUpgradeAvailability.BoatUpgradeLevel, power.Notifications.GetAmountNotification())
            );
        }
        finally
        {
            LiveContent.Reset();
        }
    }
}
