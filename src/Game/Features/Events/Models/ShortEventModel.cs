using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.LittleShops;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>An event of some days, and how far the player has come in it.</summary>
public class ShortEventModel : EventModel
{
    EventState? lastStatus;

    /// <summary>Names the goals that were drawn.</summary>
    string? basket;

    /// <summary>The thresholds that the server wants to be seen, where it does not leave that to the design.</summary>
    IReadOnlyList<string> thresholdsOrder = [];

    public ShortEventModel(ShortEventContentModel content, SingleEventInfo info)
    {
        (Content, Id) = (content, info.id ?? "");
        TargetGroups = [.. content.TargetsGroups.Select(group => new ShortEventTargetGroupModel(this, group))];
        Thresholds = [.. content.Thresholds.Select(each => new EventThresholdModel(each))];
        Thresholds.LastOrDefault()?.SetAsMainReward();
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
    public override AssetBundleEntryModel? Thumbnail => Content.Assets.Thumbnail;

    /// <summary>The fish that is asked for now, or else the rarest one that lives there.</summary>
    public override AssetBundleEntryModel? Figure
    {
        get
        {
            if (
                CurrentTargetsGroup
                    ?.Goals.Where(goal => !goal.IsFinished && !goal.IsReplaced)
                    .Select(goal => goal.Content.Fish)
                    .OfType<FishContentModel>()
                    .MaxBy(fish => fish.Rarity) is
                { } wanted
            )
                return wanted.AssetModel;
            var there = Thumbnail?.DefaultModel.BundleName;
            var waters = Game.Instance.FisheryManager;
            var water =
                waters.AllFisheries.FirstOrDefault(each => each.SmallIcon?.DefaultModel.BundleName == there)
                ?? waters.CurrentFisheryModel;
            return water?.ContentItem.Fish.MaxBy(fish => fish.Rarity)?.AssetModel ?? Icon;
        }
    }
    public override int DayNumber => Math.Max(1, TargetGroups.Count(group => !group.IsClosed));
    public override int ShowPriority => Content.Priority;
    public override bool HideTimers => Content.HideTimers;
    public override int Difficulty => Content.Difficulty;
    public override string? InfoPopupId => Content.NewInfoPopupId;
    public override IReadOnlyList<string> ExternalUpgradePerkSlots => Content.EventUpgradePerkSlots;
    public override string ExternalUpgradeSlotHeaderPhrasel => Content.EventUpgradeSlotHeaderPhrasel ?? "";
    public override string ExternalUpgradeSlotTooltipPhrasel => Content.EventUpgradeSlotTooltipPhrasel ?? "";
    public override bool ShouldShowEventArrow =>
        Content.IsArrowEnabled
        && Game.Instance.PlayerManager.Player.Profile is { WasEventWindowSeen: false } me
        && me.CaughtFishAmount >= Content.ArrowFishingAmount;

    /// <summary>VIPs win more here.</summary>
    public bool IsVip { get; private set; }

    /// <summary>An offer that belongs to the event as a whole; none for most.</summary>
    public IBaseBundleUpdatableOfferedModel? EmbeddedOffer { get; set; }

    /// <summary>A shop that is open for this event; none for most.</summary>
    public StandaloneShopModel? Shop =>
        Game.Instance.StandaloneShopManager.TryGetShop(Content.StandaloneShopId) is { IsActive: true } shop
            ? shop
            : null;

    /// <summary>Those to show along the bar: all, or the ones around the player's points.</summary>
    public IReadOnlyList<EventThresholdModel> VisibleThresholds =>
        HasDynamicThresholds
            ?
            [
                .. thresholdsOrder
                    .Select(id => Thresholds.FirstOrDefault(each => each.Id == id))
                    .OfType<EventThresholdModel>(),
            ]
            : Thresholds;

    /// <summary>
    /// Where along the bar each of them hangs. The last of a few is the great prize, and may be far away: it hangs where the
    /// reward after the others is, so that these have room.
    /// </summary>
    public IReadOnlyList<EventThresholdModel> ThresholdMarks
    {
        get
        {
            var shown = VisibleThresholds;
            return shown.Count < 2
                ? shown
                :
                [
                    .. shown.SkipLast(1),
                    Thresholds.SkipWhile(each => each != shown[^2]).ElementAtOrDefault(1) ?? shown[^1],
                ];
        }
    }

    public bool HasDynamicThresholds =>
        thresholdsOrder.Count > 0 && LiveContent.GetAbOption("dynamicThresholdsEnabled", defaultValue: false);

    /// <summary>The last one that was paid: afterwards points can be fewer, and the bar longer.</summary>
    string? paid;

    /// <summary>The player's points.</summary>
    public int Progress { get; private set; }

    /// <summary>The one that the player has chosen to look at; by itself the next one.</summary>
    public EventThresholdModel? CurrentThreshold { get; set; }

    public EventThresholdModel? GetInitialOrCurrentThreshold() =>
        FirstSeenRedirectToLastThreshold ? Thresholds.LastOrDefault()
        : CurrentThreshold is { } chosen && !Thresholds.Any(each => each.IsAchieved) ? chosen
        : Thresholds.FirstOrDefault(each => !each.IsAchieved) ?? Thresholds.LastOrDefault();

    /// <summary>At first, and as long as it has not begun, he sees what there is to win in the end.</summary>
    bool FirstSeenRedirectToLastThreshold =>
        LiveContent.Settings.FirstSeenEventRedirectToLastThreshold
        && CurrentThreshold is null
        && (!HasBeenSeen || SneakPeek.IsSneakPeek || Status.State == EventState.Approaching);

    /// <summary>The fight whose fish has opened it; none for what opens by the calendar.</summary>
    public MinigameModel? OpenedBy { get; private set; }

    public bool ShowRanking => Content.ShowRanking;
    public bool IsEventProgressNotificationEnabled =>
        Content.ProgressNotificationEnabled ?? LiveContent.Settings.EventProgressNotificationEnabled;

    /// <summary>How many rewards of goals wait.</summary>
    public int GoalRewardsToClaim => TargetGroups.Sum(group => group.Goals.Count(goal => goal.CanClaim));

    /// <summary>None when all are reached.</summary>
    public EventThresholdModel? NextThreshold => Thresholds.FirstOrDefault(each => !each.IsAchieved);

    public override Goal? Goal =>
        Status.State == EventState.Active && NextThreshold is { } next
            ? new(Progress, next.GoalPoints, next.Icon)
            : null;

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

    /// <summary>What the player could do now: what he is nearest to, and when all is done, what has no end.</summary>
    public virtual ShortEventGoalModel? NextGoal =>
        CurrentTargetsGroup
            ?.Goals.Where(goal => !goal.IsPreview && !goal.IsFinished && !goal.IsReplaced)
            .MaxBy(goal =>
                goal.Content.HasContributionLimit
                    ? (float)goal.Contributions / Math.Max(1, goal.Content.ContributionLimit)
                    : -1
            );

    /// <summary>At its end stands what he has by then: its own prize, or the event's next one if the points suffice.</summary>
    public override Goal? Task =>
        Goal is { } points && NextGoal is { Content: { HasContributionLimit: true, ContributionLimit: var all } } goal
            ? new(
                goal.Contributions,
                all,
                goal.Reward?.FirstPackElement is { } own
                        ? ModelHandlers.PackModelHandlerInstance.Convert(own).IconModel?.IconEntry
                    : Progress + (all - goal.Contributions) * goal.Content.Points >= points.Of ? points.Prize
                    : null
            )
            {
                Task = goal.Description,
            }
            : null;

    public override string? NextAim =>
        NextGoal is not { } goal ? null
        : goal.Content.HasContributionLimit
            ? $"{goal.Description} ({goal.Contributions}/{goal.Content.ContributionLimit})"
        : goal.Description;

    /// <summary>A bar that shows all its rewards says by itself how many are won.</summary>
    protected virtual bool CountsRewardsClaimed => HasDynamicThresholds;

    /// <summary>How many rewards of the bar are won; empty where the design does not want that to be said.</summary>
    public string RewardsClaimedText => CountsRewardsClaimed ? EventHelper.CountClaimed(Thresholds) : "";

    public override int GetAmountNotification() =>
        Status.State is EventState.Active or EventState.Locked ? base.GetAmountNotification() + GoalRewardsToClaim : 0;

    public void Update(SingleEventInfo info)
    {
        Status.Update((EventState)info.status, info.timeToStart, info.timeToEnd);
        SneakPeek.Update(info.isSneakPeek, info.requiredLevel);
        // One that he can open himself is new, too.
        HasBeenSeen =
            info.hasBeenSeen || Status.State is EventState.Finished or EventState.Approaching || SneakPeek.IsSneakPeek;
        (Progress, MyPlace, IsVip) = (info.progress, info.myPlace, info.isVip);
        thresholdsOrder = info.thresholdDisplayInfo?.thresholds ?? [];
        paid = info.achievedThreshold;
        UpdateAchieved();
        if (basket is not null && basket != info.basketId)
            foreach (var group in TargetGroups)
                group.BeginAnew();
        basket = info.basketId;
        foreach (var progress in info.targetsGroupProgress)
            TargetGroups.FirstOrDefault(group => group.Content.Id == progress.groupId)?.Update(progress);
        TargetGroups.FirstOrDefault(group => group.IsClosed)?.MarkAsNext();
        NotifyChanged();
        OnStatusChanged();
    }

    public void Update(EventProgressAchieved achieved)
    {
        Gain(achieved.totalProgress - Progress);
        Progress = achieved.totalProgress;
        if (achieved.myPlace > 0)
            MyPlace = achieved.myPlace;
        UpdateAchieved();
        NotifyChanged();
    }

    /// <summary>A single catch can reach several, and only the last of them is told.</summary>
    void UpdateAchieved()
    {
        bool isPaid = Thresholds.Any(each => each.Id == paid);
        foreach (var threshold in Thresholds)
        {
            threshold.UpdateAchieved(isPaid || threshold.GoalPoints <= Progress);
            isPaid &= threshold.Id != paid;
        }
    }

    public void NotifyThresholdChanged(string? thresholdId) =>
        Thresholds.FirstOrDefault(each => each.Id == thresholdId)?.UpdateAchieved(true);

    /// <summary>For offers of the event as a whole.</summary>
    public const string MAIN_EMBEDDED_OFFER_SLOT_ID = "main_embedded_offer_slot_id";

    /// <summary>The offers beside a goal, or those of the event as a whole: these need not name a slot.</summary>
    public IEnumerable<string> OffersIn(string slotId) =>
        Content
            .OfferPacks.Where(each =>
                each.Embedded
                && (each.HasEventTargetSlotId ? each.EventTargetSlotId : MAIN_EMBEDDED_OFFER_SLOT_ID) == slotId
            )
            .Select(each => each.OfferId);

    /// <summary>Also when its own clock has ended it.</summary>
    void OnStatusChanged()
    {
        // What was not taken comes by itself at the end.
        if (Status.State == EventState.Finished)
            foreach (var group in TargetGroups)
                group.NotifyGoalRewardsClaimed();
        if (lastStatus == Status.State)
            return;
        bool isFirst = lastStatus is null;
        if (
            (lastStatus, Status.State) is (EventState.Locked, EventState.Active)
            && Game.Instance.FishingManager.CurrentMinigame is { IsMinigameActive: true } fight
        )
            OpenedBy = fight;
        lastStatus = Status.State;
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
                    {
                        Color = each.Color,
                    }
            ),
        ];
}
