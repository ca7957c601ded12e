using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>What a place brings the player, who may have had some of it.</summary>
public sealed class BattleRoyaleRewardsModel : UpdatableModel
{
    readonly BattleRoyalePlaceRewardsContentModel contentModel;

    public BattleRoyaleRewardsModel(BattleRoyalePlaceRewardsContentModel content, BattleRoyaleJoinRoomReply reply)
    {
        contentModel = content;
        Rewards = [.. content.Rewards.Select(each => new BattleRoyaleSingleRewardModel(each))];
        Update(reply);
    }

    public int Place => contentModel.Place;
    public IReadOnlyList<BattleRoyaleSingleRewardModel> Rewards { get; }

    public void Update(BattleRoyaleJoinRoomReply reply)
    {
        foreach (var state in reply.rewardsState)
            Rewards.FirstOrDefault(each => each.RewardId == state.rewardId)?.UpdateClaimedRewards(state.repetitions);
        NotifyChanged();
    }
}

/// <summary>One thing of it.</summary>
public sealed class BattleRoyaleSingleRewardModel : UpdatableModel
{
    BattleRoyaleRewardContentModel contentModel = null!;

    public BattleRoyaleSingleRewardModel(BattleRoyaleRewardContentModel content) => SetupContentModel(content);

    public BattleRoyaleSingleRewardModel(BattleRoyaleRewardContentModel content, int claimedAmount)
        : this(content) => ClaimedRewardsCount = claimedAmount;

    public int ClaimedRewardsCount { get; private set; }
    public PackAmountElementContentModel? RewardPackElement { get; private set; }
    public string RewardId => contentModel.RewardId;
    public bool HasLimit => contentModel.HasLimit;
    public int Limit => contentModel.Limit;
    public bool IsClaimed => HasLimit && ClaimedRewardsCount >= Limit;

    public void SetupContentModel(BattleRoyaleRewardContentModel content)
    {
        contentModel = content;
        RewardPackElement = new RewardContentModel(content.PackElement).FirstPackElement;
    }

    public void UpdateClaimedRewards(int count)
    {
        ClaimedRewardsCount = count;
        NotifyChanged();
    }
}
