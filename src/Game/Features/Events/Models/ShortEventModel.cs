using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>A reward along the bar of an event.</summary>
public sealed class EventThresholdModel(EventThresholdRewardContentModel content) : UpdatableModel
{
    bool isAchieved;

    public string Id => content.Id;
    public int GoalPoints => content.Goal;
    public IReadOnlyList<PackAmountElementContentModel> Reward => content.Reward;
    public bool IsAchieved => isAchieved;

    public void UpdateAchieved(bool value) => UpdateValue(ref isAchieved, value);
}

/// <summary>What a range of places wins.</summary>
public sealed record ShortEventRankingRewardModel(int MinRange, int MaxRange, RewardContentModel Reward) : IModel
{
    public bool IsInRange(int place) => place >= MinRange && place <= MaxRange;
}

/// <param name="Place">0 for nobody's.</param>
public sealed record ShortEventRankingEntryModel(PlayerProfileModel Profile, int Place, int Points) : IModel;

/// <summary>Everybody in an event, the best first, and the player's own row.</summary>
public sealed record ShortEventRankingModel(
    IReadOnlyList<ShortEventRankingEntryModel> Ranking,
    ShortEventRankingEntryModel Me
)
{
    public ShortEventRankingModel(PlayerProfileModel profile, GetEventRankingReply reply)
        : this(
            reply.ranking.ConvertAll(entry => new ShortEventRankingEntryModel(
                new(entry.playerInfo!),
                entry.place,
                entry.points
            )),
            new(profile, reply.myPlace, reply.myScore)
        ) { }
}

/// <summary>An event of some days, and how far the player has come in it.</summary>
public class ShortEventModel : EventModel
{
    EventState? lastStatus;

    public ShortEventModel(ShortEventContentModel content, SingleEventInfo info)
    {
        (Content, Id) = (content, info.id ?? "");
        TargetGroups = [.. content.TargetsGroups.Select(group => new ShortEventTargetGroupModel(this, group))];
        Thresholds = [.. content.Thresholds.Select(each => new EventThresholdModel(each))];
        RankingRewards = CreateRankingRewards(content.Ranking?.Rewards ?? []);
        Status.Register(OnStatusChanged);
        Update(info);
    }

    public ShortEventContentModel Content { get; }
    public IReadOnlyList<ShortEventTargetGroupModel> TargetGroups { get; }
    public IReadOnlyList<EventThresholdModel> Thresholds { get; }
    public IReadOnlyList<ShortEventRankingRewardModel> RankingRewards { get; }

    public override string Title => Content.Title;
    public override string Description => Content.Description;
    public override AssetBundleEntryModel? Icon => Content.Assets.Icon;
    public override int ShowPriority => Content.Priority;
    public override bool PointsChanged => ProgressChange > 0;

    /// <summary>In the ranking; 0 for none.</summary>
    public int MyPlace { get; private set; }

    /// <summary>The player's points.</summary>
    public int Progress { get; private set; }

    /// <summary>Points won since <see cref="ClearProgressChange"/>.</summary>
    public int ProgressChange { get; private set; }

    public bool ShowRanking => Content.ShowRanking;
    public bool IsEventProgressNotificationEnabled =>
        Content.ProgressNotificationEnabled || LiveContent.Settings.EventProgressNotificationEnabled;

    /// <summary>How many rewards of goals wait.</summary>
    public int GoalRewardsToClaim => TargetGroups.Sum(group => group.Goals.Count(goal => goal.NeedClaimReward));

    /// <summary>None when all are reached.</summary>
    public EventThresholdModel? NextThreshold => Thresholds.FirstOrDefault(each => each.GoalPoints > Progress);

    /// <summary>From the last threshold to the next one, from 0 to 1.</summary>
    public float ShareOfNextThreshold
    {
        get
        {
            if (NextThreshold is not { } next)
                return 1;
            int from = Thresholds.LastOrDefault(each => each.GoalPoints <= Progress)?.GoalPoints ?? 0;
            return (float)(Progress - from) / (next.GoalPoints - from);
        }
    }

    /// <summary>The day that is on: the last one that is open.</summary>
    public virtual ShortEventTargetGroupModel? CurrentTargetsGroup =>
        TargetGroups.LastOrDefault(group => group.Status == EventTargetGroupStatus.ACTIVE)
        ?? TargetGroups.LastOrDefault(group => !group.IsClosed)
        ?? TargetGroups.FirstOrDefault();

    /// <summary>What the player could do now: what he is nearest to.</summary>
    public virtual ShortEventGoalModel? NextGoal =>
        CurrentTargetsGroup
            ?.Goals.Where(goal => !goal.IsPreview && !goal.IsFinished && !goal.IsReplaced)
            .MaxBy(goal => (float)goal.Contributions / Math.Max(1, goal.Content.ContributionLimit));

    public override string? NextAim =>
        NextGoal is { } goal ? $"{goal.Description} ({goal.Contributions}/{goal.Content.ContributionLimit})" : null;

    public override int GetAmountNotification() =>
        Status.State == EventState.Active ? base.GetAmountNotification() + GoalRewardsToClaim : 0;

    public void Update(SingleEventInfo info)
    {
        Status.Update((EventState)info.status, info.timeToStart, info.timeToEnd);
        HasBeenSeen = info.hasBeenSeen || Status.State != EventState.Active;
        (Progress, MyPlace) = (info.progress, info.myPlace);
        foreach (var threshold in Thresholds)
            threshold.UpdateAchieved(threshold.GoalPoints <= Progress);
        foreach (var progress in info.targetsGroupProgress)
            TargetGroups.FirstOrDefault(group => group.Content.Id == progress.groupId)?.Update(progress);
        NotifyChanged();
        OnStatusChanged();
    }

    public void Update(EventProgressAchieved achieved)
    {
        ProgressChange += Math.Max(0, achieved.totalProgress - Progress);
        Progress = achieved.totalProgress;
        if (achieved.myPlace > 0)
            MyPlace = achieved.myPlace;
        NotifyChanged();
    }

    public void ClearProgressChange() => ProgressChange = 0;

    /// <summary>Also when its own clock has ended it.</summary>
    void OnStatusChanged()
    {
        if (lastStatus == Status.State)
            return;
        bool isFirst = lastStatus is null;
        lastStatus = Status.State;
        // What was not taken comes by itself at the end.
        if (Status.State == EventState.Finished)
            foreach (var group in TargetGroups)
                group.NotifyGoalRewardsClaimed();
        if (isFirst)
            return;
        NotifyChanged();
        StatusChanged.Invoke();
    }

    /// <summary>Each begins behind the last place of the one before.</summary>
    public static IReadOnlyList<ShortEventRankingRewardModel> CreateRankingRewards(
        IReadOnlyList<ShortEventRankingRewardContentModel> rewards
    ) =>
        [
            .. rewards.Select(
                (each, i) =>
                    new ShortEventRankingRewardModel(i == 0 ? 1 : rewards[i - 1].Order + 1, each.Order, each.Reward)
            ),
        ];
}
