using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Badges;

/// <summary>Shows how badges grow and pays for it.</summary>
public sealed class BadgeHandler : Handler
{
    public ProgressiveBadgesReply List(Player player, ProgressiveBadgesRequest request)
    {
        var reply = new ProgressiveBadgesReply();
        reply.badges.AddRange(player.BadgeBook.DescribeAll());
        return reply;
    }

    public ProgressiveBadgeClaimRewardReply Claim(Player player, ProgressiveBadgeClaimRewardRequest request) =>
        new() { reward = player.BadgeBook.ClaimLevel(request.progressiveBadgeLevelId) };

    public ProgressiveBadgeClaimRewardsReply ClaimAll(Player player, ProgressiveBadgeClaimRewardsRequest request)
    {
        var reply = new ProgressiveBadgeClaimRewardsReply();
        reply.rewards.AddRange(player.BadgeBook.Claim(request.progressiveBadgeId));
        return reply;
    }

    [ForDevelopers]
    public void SetProgress(Player player, DebugProgressiveBadgesSetProgress message) =>
        player.BadgeBook.Set(message.type, message.progress);

    [ForDevelopers]
    public void SetLevel(Player player, DebugProgressiveBadgesSetLevel message)
    {
        foreach (var badge in World.Content.Root.progressiveBadgeTable)
            if (badge.levels.Find(level => level.id == message.badgeLevelId) is { } level)
                player.BadgeBook.Set(Enum.Parse<VanityStatType>(badge.vanityStatId), level.threshold);
    }
}
