using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>How far the player is with a goal.</summary>
public sealed class ShortEventGoalModel(ShortEventTargetGroupModel group, ShortEventGoalContentModel content)
    : UpdatableModel
{
    public ShortEventGoalContentModel Content => content;
    public ShortEventTargetGroupModel TargetGroupModel => group;
    public string Id => content.Id;
    public string Description => content.Title;
    public RewardContentModel? Reward => content.GoalReward;

    /// <summary>How often it has been done.</summary>
    public int Contributions { get; private set; }
    public bool IsFinished => content.HasContributionLimit && Contributions >= content.ContributionLimit;

    /// <summary>Its reward waits.</summary>
    public bool NeedClaimReward { get; private set; }

    /// <summary>It can be read, but not done yet.</summary>
    public bool IsPreview => group.IsClosed;

    public void Update(EventGoalProgress progress)
    {
        Contributions = progress.achievedNumber;
        NeedClaimReward = Reward is not null && IsFinished && !progress.rewardClaimed;
        NotifyChanged();
    }

    public void NotifyGoalRewardsClaimed()
    {
        if (!NeedClaimReward)
            return;
        NeedClaimReward = false;
        NotifyChanged();
    }
}
