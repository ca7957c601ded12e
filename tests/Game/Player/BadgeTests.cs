using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Vanity;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Player;

public sealed class BadgeTests : IDisposable
{
    readonly ProgressiveBadgeContentModel content;
    readonly List<ProgressiveBadgeLevelContentModel> levels;

    public BadgeTests()
    {
        LiveContent.Init(ShippedContent.Read());
        content = LiveContent.GetProgressiveBadgeContentModels.First();
        levels = [.. content.Levels.OrderBy(level => level.Level)];
    }

    public void Dispose() => LiveContent.Reset();

    ProfileWindowProgressiveBadgeElementModel Badge(int achieved, int claimed, long progress, bool isMine = true)
    {
        var info = new ProgressiveBadge { id = content.Id, progress = progress };
        info.levels.AddRange(
            levels.Select(
                (level, i) =>
                    new ProgressiveBadgeLevel
                    {
                        id = level.Id,
                        achieved = i < achieved,
                        rewardsClaimed = i < claimed,
                    }
            )
        );
        var statistic = new VanityItemStatModel(
            LiveContent.GetVanityStat(content.Type)!,
            new() { type = content.Type, value = progress }
        );
        return new(new(content, isMine ? info : null), statistic, isMine, true, true);
    }

    [Fact]
    public void The_level_after_the_last_one_reached_is_worked_for()
    {
        var half = (levels[1].Threshold + levels[2].Threshold) / 2;
        var badge = Badge(achieved: 2, claimed: 2, half);
        Assert.Equal(levels[2], badge.CurrentLevel);
        var way = badge.LevelElementModels.ConvertAll(level => level.ProgressLevelRatio);
        Assert.Equal((1f, 1f), (way[0], way[1]));
        Assert.InRange(way[2], .4f, .6f);
        Assert.Equal(0, badge.GetAmountNotification());
        Assert.False(badge.HasPendingUpgradeOrReward());
    }

    [Theory]
    [InlineData(1, 1, 0)]
    [InlineData(2, 1, 1)]
    [InlineData(4, 1, 3)]
    [InlineData(4, 4, 0)]
    public void Levels_that_were_reached_wait_to_be_opened(int achieved, int claimed, int waiting)
    {
        var badge = Badge(achieved, claimed, levels[achieved - 1].Threshold);
        Assert.Equal(waiting, badge.GetAmountNotification());
        Assert.Equal(
            0,
            Badge(achieved, claimed, levels[achieved - 1].Threshold, isMine: false).GetAmountNotification()
        );
    }

    [Fact]
    public void Statistics_count_also_when_they_come_only_with_the_card()
    {
        var info = new PlayerInfo { vanityItemsPublicInfo = new() };
        info.vanityItemsPublicInfo.stats.Add(
            new()
            {
                type = content.Type,
                value = levels[1].Threshold,
                progressiveBadgeLevelId = levels[1].Id,
            }
        );
        var profile = new PlayerProfileModel();
        profile.Update(info);
        Assert.Equal(levels[1], Assert.Single(profile.CardProgressiveBadgeElementModels).CurrentLevel);
    }

    [Fact]
    public void A_badge_without_levels_keeps_no_profile_away()
    {
        var data = ShippedContent.Read();
        data.progressiveBadgeTable.ForEach(badge => badge.levels.Clear());
        LiveContent.Init(data);
        var info = new PlayerInfo
        {
            vanityItemsPublicInfo = new(),
            generalInfo = new() { name = "Ida" },
        };
        info.vanityItemsPublicInfo.stats.Add(new() { type = content.Type });
        var profile = new PlayerProfileModel();
        profile.Update(info);
        Assert.Equal(("Ida", 0), (profile.Name, profile.CardProgressiveBadgeElementModels.Count));
    }
}
