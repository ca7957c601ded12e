using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>An event of an hour, which the player opens himself.</summary>
public sealed class FlashEventModel(ShortEventContentModel content, SingleEventInfo info)
    : ShortEventModel(content, info)
{
    /// <summary>What has to be done before its time begins; none when nothing has.</summary>
    public ShortEventGoalModel? GetEntranceRequirementGoal() =>
        TargetGroups.FirstOrDefault(group => group.Content.IsFlashEventEntranceRequirement)?.Goals.FirstOrDefault();

    /// <summary>The player stands among those whom the ranking shows.</summary>
    public bool IsMyPlaceInRanking => ShowRanking && MyPlace > 0 && MyPlace <= Content.Ranking!.TopSize;

    public override bool HasPlace => IsMyPlaceInRanking;
    public override int DayNumber => 0;
    protected override bool CountsRewardsClaimed => true;

    public bool HasCallToAction => Content.Assets.CallToAction is not null;

    public override ShortEventTargetGroupModel? CurrentTargetsGroup =>
        TargetGroups.FirstOrDefault(group =>
            group.Content.IsFlashEventEntranceRequirement == (Status.State == EventState.Locked)
        );

    public override ShortEventGoalModel? NextGoal =>
        Status.State == EventState.Locked ? GetEntranceRequirementGoal() : base.NextGoal;
}

/// <summary>
/// The goals of a group that come into slots, a few at a time. What the player has seen there last is kept, so that a
/// window can show what has changed.
/// </summary>
public sealed class RefillableEventGoalsModel(ShortEventTargetGroupModel context, EventTaskSlotsSettings settings)
    : UpdatableModel
{
    /// <summary>The server must have done it when it is asked.</summary>
    const float SAFE_TIME_OFFSET = 1;

    readonly List<string> lastLocked = [];
    readonly HashSet<string> seen = [];
    List<string> current = [];
    List<string> last = [];
    bool mustTell;

    public ShortEventTargetGroupModel Context => context;
    public PriceContentModel RefillPrice => settings.RefillPrice;
    public int SlotsAmount => settings.SlotsAmount;

    /// <summary>When the next goal comes by itself; none while no slot is empty.</summary>
    public TimeModel? TimeToNextRefill { get; private set; }

    /// <summary>The player has seen goals of which the server does not know it.</summary>
    public bool NotifySeen => mustTell || !current.SequenceEqual(last);
    public bool HasAnyLockedGoals => context.Goals.Any(IsGoalLocked);
    public bool HasAnyLockedSlot => current.Count < SlotsAmount && HasAnyLockedGoals;

    public bool IsCurrentActiveTask(string id) => current.Contains(id);

    public bool IsGoalLocked(ShortEventGoalModel goal) => !goal.IsFinished && !IsCurrentActiveTask(goal.Id);

    /// <summary>Other goals were drawn: nobody has seen any of them.</summary>
    internal void BeginAnew()
    {
        seen.Clear();
        lastLocked.Clear();
        (current, last, mustTell, TimeToNextRefill) = ([], [], false, null);
        NotifyChanged();
    }

    public void Update(EventTargetsGroupProgress progress)
    {
        if (progress.activeTargetsDiff is { } diff)
            Apply(diff);
        TimeToNextRefill =
            progress.timeToNextActiveTaskSlotsFreeRefill > 0
                ? TimeModel.FromSecondsFromNow(progress.timeToNextActiveTaskSlotsFreeRefill + SAFE_TIME_OFFSET)
                : null;
        NotifyChanged();
    }

    public void Update(EventActiveTargetsDiff diff)
    {
        Apply(diff);
        NotifyChanged();
    }

    void Apply(EventActiveTargetsDiff diff)
    {
        var before = current;
        (current, last) = ([.. diff.currentActiveTargetIds], [.. diff.lastActiveTargetIds]);
        seen.UnionWith(last);
        // Nothing has changed in them but the slot, and with it whether they can be done.
        foreach (var goal in context.Goals.Where(goal => before.Contains(goal.Id) != IsCurrentActiveTask(goal.Id)))
            goal.NotifyChanged();
    }

    /// <summary>One has come into a slot since the player last looked.</summary>
    public bool HasUnseenGoals => current.Exists(id => !seen.Contains(id));

    /// <summary>True once for a goal that has come into a slot since the player last looked.</summary>
    public bool TryNotifySeen(string id)
    {
        if (!IsCurrentActiveTask(id) || !seen.Add(id))
            return false;
        return mustTell = true;
    }

    public void UpdateDiffSeen()
    {
        mustTell = false;
        last = [.. current];
    }

    /// <summary>
    /// The goals in their slots: those that can be done, and then the next ones that still have to wait.
    /// </summary>
    /// <param name="isReorder">False for what the player saw there last.</param>
    public IReadOnlyList<ShortEventGoalModel> GetCurrentGoals(bool isReorder)
    {
        var all = context.Goals.OrderBy(goal => goal.Content.TargetIndex);
        if (!isReorder)
            return [.. all.Where(goal => last.Contains(goal.Id) || lastLocked.Contains(goal.Id))];
        lastLocked.Clear();
        List<ShortEventGoalModel> shown = [];
        int remaining = current.Count;
        foreach (var goal in all.TakeWhile(_ => shown.Count < SlotsAmount))
            if (IsCurrentActiveTask(goal.Id))
            {
                shown.Add(goal);
                remaining--;
            }
            else if (remaining == 0 && !goal.IsFinished)
            {
                shown.Add(goal);
                lastLocked.Add(goal.Id);
            }
        return shown;
    }
}
