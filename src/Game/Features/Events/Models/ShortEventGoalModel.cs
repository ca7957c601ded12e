using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>What goals that belong together bring beside their points.</summary>
public enum GoalGroupRewardsStatus
{
    NOT_FINISHED = 0,
    READY_TO_CLAIM = 1,
    CLAIMED = 2,
}

/// <summary>How far the player is with a goal.</summary>
public sealed class ShortEventGoalModel(ShortEventTargetGroupModel group, ShortEventGoalContentModel content)
    : UpdatableModel,
        IStreakGoal
{
    public ShortEventGoalContentModel Content => content;
    public ShortEventTargetGroupModel TargetGroupModel => group;
    public string Id => content.Id;
    public string Description => content.Title;
    public RewardContentModel? Reward => content.GoalReward;

    /// <summary>How often it has been done.</summary>
    public int Contributions { get; private set; }

    /// <summary>The points that it has brought.</summary>
    public int Score { get; private set; }

    /// <summary>How often in a row; all of them once it is done.</summary>
    public int CurrentStreak { get; private set; }
    public int StreaksCount => content.StreakCondition;

    /// <summary>The player's rating, where it asks for that.</summary>
    public int PlayerCurrentElo { get; private set; }
    public bool IsFinished => content.HasContributionLimit && Contributions >= content.ContributionLimit;

    /// <summary>Its reward waits.</summary>
    public bool NeedClaimReward { get; private set; }

    /// <summary>An offer that stands beside it; none for most.</summary>
    public IBaseBundleUpdatableOfferedModel? EmbeddedOffer { get; set; }

    /// <summary>A day that is still closed may keep its goals to itself.</summary>
    public bool IsShown => !IsOutdone && (!group.IsClosed || group.Content.PreviewLockedTab);

    /// <summary>It can be read, but not done yet.</summary>
    public bool IsPreview => group.IsClosed || group.RefillableEventGoals?.IsGoalLocked(this) == true;

    public EventState EventState => group.Context.Status.State;

    /// <summary>Its event is not on, and the design shows such goals closed.</summary>
    public bool IsEventLocked =>
        EventState switch
        {
            EventState.Finished => LiveContent.Settings.LockEventGoalsOnFinished,
            EventState.Approaching => LiveContent.Settings.LockEventGoalsOnApproaching,
            _ => false,
        };

    /// <summary>Another one that would have done as well is finished.</summary>
    public bool IsReplaced => content.IsAlternative && !IsFinished && Joined.Any(each => each.IsFinished);

    /// <summary>The goals that it belongs together with, itself among them.</summary>
    public IEnumerable<ShortEventGoalModel> Joined =>
        content.GoalGroupId is { } joined ? group.Goals.Where(each => each.Content.GoalGroupId == joined) : [this];

    /// <summary>Of those that stand for each other this is the one that counts.</summary>
    public bool IsBestCombinedGoal =>
        content.IsAlternative
        && Score > 0
        && Joined.OrderBy(each => each.Score).ThenBy(each => each.Id, StringComparer.Ordinal).Last() == this;

    /// <summary>Of those that stand for each other only the best is left once one of them is done.</summary>
    public bool IsOutdone =>
        IsReplaced && !IsBestCombinedGoal
        || IsFinished && !CanClaim && Joined.Any(each => each.IsBestCombinedGoal && each != this);

    public GoalGroupRewardsStatus ClaimGoalGroupRewardStatus =>
        content.GoalGroupReward is null ? GoalGroupRewardsStatus.NOT_FINISHED
        : group.ClaimedGoalGroupRewards.Contains(content.GoalGroupRewardsId!) ? GoalGroupRewardsStatus.CLAIMED
        : Joined.All(each => each.IsFinished) ? GoalGroupRewardsStatus.READY_TO_CLAIM
        : GoalGroupRewardsStatus.NOT_FINISHED;

    /// <summary>What belongs together is claimed at its first goal.</summary>
    public bool CanClaim =>
        NeedClaimReward
        || ClaimGoalGroupRewardStatus == GoalGroupRewardsStatus.READY_TO_CLAIM && Joined.First() == this;

    /// <summary>Nothing is left to do or to claim, here and in what belongs to it.</summary>
    public bool IsOver => Joined.All(each => !each.CanClaim && (each.IsFinished || each.IsReplaced));

    public void Update(EventGoalProgress progress)
    {
        (Contributions, Score, PlayerCurrentElo) = (
            progress.achievedNumber,
            progress.progress,
            progress.playerCurrentElo
        );
        CurrentStreak = IsFinished ? content.StreakCondition : progress.currentStreak;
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
