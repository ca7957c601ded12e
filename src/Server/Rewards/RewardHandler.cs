using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Rewards;

/// <summary>Pays out rewards.</summary>
public sealed class RewardHandler : Handler
{
    public ClaimRewardPartReply Claim(Player player, ClaimRewardPartRequest request)
    {
        player.RewardBook.Claim(
            request.rewardId,
            request.partId,
            request.magicItemChoice,
            [.. request.draftedLures, .. request.draftedRods, .. request.draftedSkillTokens]
        );
        return new() { claimedRewardId = request.rewardId, claimedPartId = request.partId };
    }

    /// <summary>Names what is the player's now; what does not exist keeps nobody from the others.</summary>
    public ClaimRewardPartBulkReply ClaimMany(Player player, ClaimRewardPartBulkRequest request)
    {
        var reply = new ClaimRewardPartBulkReply();
        foreach (var each in request.requests.Where(each => player.RewardBook.Has(each.rewardId, each.partId)))
            reply.replies.Add(Claim(player, each));
        return reply;
    }

    public ClaimFreeRewardReply ClaimFreePack(Player player, ClaimFreeRewardRequest request) =>
        new() { result = true, reward = player.FreePacks.Take() };
}
