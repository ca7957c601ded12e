using Tarnhook.Gear;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>Whether items wait to be claimed from now on, or no longer.</summary>
public enum RewardManagerNotifyType
{
    Add = 0,
    Remove = 1,
}

/// <summary>Tells which items the player has been granted and not yet claimed.</summary>
public abstract class RewardManagerBase : AbstractRequestGameManager
{
    public readonly OrderedDelegate<List<ClaimableRewardItemModel>> onRewardItemIdQueuedToClaim = new();
    public readonly OrderedDelegate<List<ClaimableRewardItemModel>> onRewardItemIdDeQueuedToClaim = new();

    internal IReadOnlyDictionary<string, SkillTokenModel>? SkillTokens => Game.SkillTreeManager?.SkillTokens;

    /// <summary>Makes a reward and tells that its items wait.</summary>
    /// <exception cref="UnansweredException">There is none: the server has answered a claim without granting it.</exception>
    public ClaimableRewardModel Create(
        ClaimableReward? proto,
        params ReadOnlySpan<ClaimableRewardAdditionalInfoModel> infos
    )
    {
        if (proto is null)
            throw new UnansweredException(typeof(ClaimableReward)) { HasBlockedInput = true };
        var reward = new ClaimableRewardModel(proto, Game.PlayerManager.Player, infos);
        NotifyAddRewardItemsToClaim(reward);
        return reward;
    }

    public void NotifyAddRewardItemsToClaim(ClaimableRewardModel? reward) =>
        NotifyRewardItemsChange(reward, RewardManagerNotifyType.Add);

    public void NotifyRemoveRewardItemsToClaim(ClaimableRewardModel? reward) =>
        NotifyRewardItemsChange(reward, RewardManagerNotifyType.Remove);

    /// <summary>In one event for all of them.</summary>
    public void NotifyRemoveRewardItemsToClaim(IEnumerable<ClaimableRewardModel?> rewards) =>
        NotifyItemsChange([.. rewards.SelectMany(ExtractClaimableItems)], RewardManagerNotifyType.Remove);

    public void NotifyRewardItemsChange(ClaimableRewardModel? reward, RewardManagerNotifyType type) =>
        NotifyItemsChange(ExtractClaimableItems(reward), type);

    static List<ClaimableRewardItemModel> ExtractClaimableItems(ClaimableRewardModel? reward) =>
        reward?.Summary.Items ?? [];

    void NotifyItemsChange(List<ClaimableRewardItemModel> items, RewardManagerNotifyType type)
    {
        if (items.Count == 0)
            return;
        if (type == RewardManagerNotifyType.Add)
            onRewardItemIdQueuedToClaim.Invoke(items);
        else
            onRewardItemIdDeQueuedToClaim.Invoke(items);
    }
}
