using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;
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
    TimeModel? timeToStart;

    public ShortEventTargetGroupModel(ShortEventModel context, ShortEventTargetsGroupContentModel content)
    {
        (Context, Content) = (context, content);
        PayToUnlockBundleModel = FindBundle(content.PayToUnlockBundleId);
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

    /// <summary>That of the event while nobody has told more of it.</summary>
    public TimeModel TimeToStart => timeToStart ?? Context.Status.StartTime;
    public TimeModel TimeToEnd { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>What the player has to do before it opens, a line for each; empty where time opens it.</summary>
    public string BlockReasonTooltip { get; private set; } = "";

    /// <summary>What of <see cref="ShortEventGoalModel.ClaimGoalGroupRewardStatus"/> has been taken.</summary>
    public IReadOnlyList<string> ClaimedGoalGroupRewards { get; private set; } = [];

    /// <summary>All of its goals count, or none.</summary>
    public bool IsHardDifficulty => Goals.Count > 0 && Goals.All(goal => goal.Content.IsConjunctive);

    /// <summary>Opens it at once; none where that can't be bought.</summary>
    public ShopBundleModel? PayToUnlockBundleModel { get; }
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
        BlockReasonTooltip =
            Status == EventTargetGroupStatus.BLOCKED ? string.Join('\n', progress.blockReasons.Select(Explain)) : "";
        ClaimedGoalGroupRewards = progress.claimedGroupRewards;
        timeToStart = TimeModel.FromSecondsFromNow(progress.timeToStart);
        TimeToEnd = TimeModel.FromSecondsFromNow(progress.timeToEnd);
        foreach (var target in progress.targetProgress)
        foreach (var goal in target.goalProgress)
            GetGoal(target.targetId)?.Update(goal);
        RefillableEventGoals?.Update(progress);
        Goals = Sorted(Goals);
        ClaimCounter.Value = Goals.Count(goal => goal.CanClaim);
        NotifyChanged();
    }

    /// <summary>Not every server tells of what has not been done yet.</summary>
    internal void BeginAnew()
    {
        (Status, timeToStart, ClaimedGoalGroupRewards) = (EventTargetGroupStatus.APPROACHING, null, []);
        RefillableEventGoals?.BeginAnew();
        foreach (var goal in Goals)
            goal.Update(new());
        Goals = Sorted(Goals);
        ClaimCounter.Value = 0;
        NotifyChanged();
    }

    /// <summary>Until its time comes it is the next one to open.</summary>
    internal void MarkAsNext() => Status = EventTargetGroupStatus.NEXT_UNLOCKED;

    string Explain(TargetGroupBlockReason reason)
    {
        var text = Phrasel.GetPhrasel(reason.tooltip ?? "").Replace("{et_count}", $"{reason.valueMissing}");
        return Context.TargetGroups.FirstOrDefault(group => group.Content.Id == reason.relatedTargetGroup) is { } other
            ? text.Replace("{et_group}", other.GroupTitle)
            : text;
    }

    static ShopBundleModel? FindBundle(string? id)
    {
        if (id is null)
            return null;
        if ((LiveContent.GetShopBundle(id) ?? LiveContent.GetOfferPack(id)?.ShopBundle) is { } found)
            return new(found);
        Log.Error($"ShortEventTargetGroupModel Can't find shop bundle or offerpack in Content with id:{id}", "Content");
        return null;
    }

    public ShortEventGoalModel? GetGoal(string? id) => Goals.FirstOrDefault(goal => goal.Id == id);

    /// <summary>Also what goals bring together.</summary>
    public void NotifyGoalRewardsClaimed()
    {
        ClaimedGoalGroupRewards =
        [
            .. Goals
                .Where(goal => goal.ClaimGoalGroupRewardStatus != GoalGroupRewardsStatus.NOT_FINISHED)
                .Select(goal => goal.Content.GoalGroupRewardsId!)
                .Distinct(),
        ];
        foreach (var goal in Goals)
            goal.NotifyGoalRewardsClaimed();
        ClaimCounter.Value = 0;
        NotifyChanged();
    }

    /// <summary>Those that belong together stand together, and whatever is done below the others.</summary>
    static IReadOnlyList<ShortEventGoalModel> Sorted(IReadOnlyList<ShortEventGoalModel> goals) =>
        LiveContent.Settings.MoveCompletedEventGoalToBottom
            ?
            [
                .. goals
                    .OrderBy(goal => goal.IsOver)
                    .ThenBy(goal => goal.Content.GoalGroupId, StringComparer.Ordinal)
                    .ThenBy(goal => goal.IsFinished)
                    .ThenBy(goal => goal.Content.TargetIndex),
            ]
            : goals;
}
