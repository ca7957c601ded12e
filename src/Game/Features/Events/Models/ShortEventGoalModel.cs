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
    public bool IsPreview => group.IsClosed || group.RefillableEventGoals?.IsGoalLocked(this) == true;

    /// <summary>Another one that would have done as well is finished.</summary>
    public bool IsReplaced => content.IsAlternative && !IsFinished && Joined.Any(each => each.IsFinished);

    /// <summary>The goals that it belongs together with, itself among them.</summary>
    public IEnumerable<ShortEventGoalModel> Joined =>
        content.GoalGroupId is { } joined ? group.Goals.Where(each => each.Content.GoalGroupId == joined) : [this];

    /// <summary>Nothing is left to do or to claim, here and in what belongs to it.</summary>
    public bool IsOver => Joined.All(each => !each.NeedClaimReward && (each.IsFinished || each.IsReplaced));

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
