using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

public enum EventTargetGroupStatus
{
    ACTIVE = 0,
    COMPLETED = 1,
    APPROACHING = 2,
    PAST = 3,
    NEXT_UNLOCKED = 4,
    BLOCKED = 5,
}

/// <summary>Goals that open together. Whether they are open, the server says.</summary>
public sealed class ShortEventTargetGroupModel : UpdatableModel
{
    public ShortEventTargetGroupModel(ShortEventModel context, ShortEventTargetsGroupContentModel content)
    {
        (Context, Content) = (context, content);
        Goals = [.. content.Goals.Select(goal => new ShortEventGoalModel(this, goal))];
        if (content.EventTaskSlotsSettings is { } slots)
            RefillableEventGoals = new(this, slots);
    }

    public ShortEventModel Context { get; }
    public ShortEventTargetsGroupContentModel Content { get; }

    /// <summary>Where goals come into slots, a few at a time.</summary>
    public RefillableEventGoalsModel? RefillableEventGoals { get; }

    /// <summary>As they are listed: what is done may go to the end.</summary>
    public IReadOnlyList<ShortEventGoalModel> Goals { get; private set; }

    /// <summary>Its rewards that wait.</summary>
    public SimpleAmountNotification ClaimCounter { get; } = new();
    public string GroupTitle => Content.TextWithParameters.Text;
    public EventTargetGroupStatus Status { get; private set; } = EventTargetGroupStatus.APPROACHING;
    public TimeModel TimeToStart { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public TimeModel TimeToEnd { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public bool IsClosed =>
        Status
            is EventTargetGroupStatus.APPROACHING
                or EventTargetGroupStatus.NEXT_UNLOCKED
                or EventTargetGroupStatus.BLOCKED;

    public void Update(EventTargetsGroupProgress progress)
    {
        Status =
            progress.timeToStart > 0 ? EventTargetGroupStatus.APPROACHING
            : progress.completed ? EventTargetGroupStatus.COMPLETED
            : progress.active ? EventTargetGroupStatus.ACTIVE
            : progress.blockReasons.Count > 0 ? EventTargetGroupStatus.BLOCKED
            : EventTargetGroupStatus.PAST;
        TimeToStart = TimeModel.FromSecondsFromNow(progress.timeToStart);
        TimeToEnd = TimeModel.FromSecondsFromNow(progress.timeToEnd);
        foreach (var target in progress.targetProgress)
        foreach (var goal in target.goalProgress)
            GetGoal(target.targetId)?.Update(goal);
        RefillableEventGoals?.Update(progress);
        Goals = Sorted(Goals);
        ClaimCounter.Value = Goals.Count(goal => goal.NeedClaimReward);
        NotifyChanged();
    }

    public ShortEventGoalModel? GetGoal(string? id) => Goals.FirstOrDefault(goal => goal.Id == id);

    public void NotifyGoalRewardsClaimed()
    {
        foreach (var goal in Goals)
            goal.NotifyGoalRewardsClaimed();
        ClaimCounter.Value = 0;
    }

    static IReadOnlyList<ShortEventGoalModel> Sorted(IReadOnlyList<ShortEventGoalModel> goals) =>
        LiveContent.Settings.MoveCompletedEventGoalToBottom
            ? [.. goals.OrderBy(goal => goal.IsOver).ThenBy(goal => goal.Content.TargetIndex)]
            : goals;
}
