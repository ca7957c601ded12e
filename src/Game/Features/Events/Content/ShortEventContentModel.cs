using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>An event as it was drawn for this player: what it asks for and what it brings. It never changes.</summary>
public sealed class ShortEventContentModel
{
    public ShortEventContentModel(EventDynamicModel record)
    {
        Id = record.id ?? "";
        Title = Phrasel.GetPhrasel(record.phrasels?.titleId ?? "");
        Description = Phrasel.GetPhrasel(record.phrasels?.descriptionId ?? "");
        Assets = new(record);
        Difficulty = record.difficulty;
        Priority = record.priority;
        Thresholds =
        [
            .. record.thresholds.Select(each => new EventThresholdRewardContentModel(each)).OrderBy(each => each.Goal),
        ];
        TargetsGroups = record.targetGroups.ConvertAll(each => new ShortEventTargetsGroupContentModel(each, record));
        Ranking = record.ranking is { } ranking ? new(ranking) : null;
        ProgressNotificationEnabled = record.progressNotificationEnabledSpecified
            ? record.progressNotificationEnabled
            : null;
        IsFlashEvent = record.isFlashEvent;
        HideTimers = record.hideTimers;
        NewInfoPopupId = record.newInfoPopupId is { Length: > 0 } popup ? popup : null;
        StandaloneShopId = record.standaloneShopId ?? "";
        (IsArrowEnabled, ArrowFishingAmount) = (record.arrowFishingAmountSpecified, record.arrowFishingAmount);
        EventUpgradePerkSlots = record.eventUpgrades?.upgradeIds ?? [];
        EventUpgradeSlotHeaderPhrasel = record.eventUpgrades?.slotHeaderPhraselId;
        EventUpgradeSlotTooltipPhrasel = record.eventUpgrades?.slotTooltipPhraselId;
        CallToActionPhraselId = record.phrasels?.callToActionId;
        OfferPacks = record.offerpacks.ConvertAll(each => new EventOfferPackContentModel(each));
    }

    public string Id { get; }
    public string Title { get; }
    public string Description { get; }
    public ShortEventAssetsContentModel Assets { get; }
    public int Difficulty { get; }
    public int Priority { get; }

    /// <summary>By the points that they ask for.</summary>
    public IReadOnlyList<EventThresholdRewardContentModel> Thresholds { get; }
    public IReadOnlyList<ShortEventTargetsGroupContentModel> TargetsGroups { get; }
    public ShortEventRankingContentModel? Ranking { get; }

    /// <summary>It had not begun when it was asked for, so nobody had drawn its goals yet. Others simply have none.</summary>
    public bool IsAnnouncement { get; init; }
    public bool HasRanking => Ranking is not null;
    public bool ShowRanking => Ranking is { ShowRanking: true };

    /// <summary>None leaves it to the settings of the game.</summary>
    public bool? ProgressNotificationEnabled { get; }
    public bool IsFlashEvent { get; }
    public bool HideTimers { get; }

    /// <summary>Explains how it works; none where the window says enough.</summary>
    public string? NewInfoPopupId { get; }

    /// <summary>Its own shop; empty for none.</summary>
    public string StandaloneShopId { get; }

    /// <summary>An arrow points at it, until the player has looked into an event, from so many fish on.</summary>
    public bool IsArrowEnabled { get; }
    public int ArrowFishingAmount { get; }

    /// <summary>Slots for perks that are open while it is on.</summary>
    public IReadOnlyList<string> EventUpgradePerkSlots { get; }
    public string? EventUpgradeSlotHeaderPhrasel { get; }
    public string? EventUpgradeSlotTooltipPhrasel { get; }

    /// <summary>Stands where a flash event shows no ranking.</summary>
    public string? CallToActionPhraselId { get; }
    public IReadOnlyList<EventOfferPackContentModel> OfferPacks { get; }
}

/// <summary>An offer that an event shows among its goals, or beside them.</summary>
public sealed class EventOfferPackContentModel(EventOfferpackDynamicModel record)
{
    public string OfferId => record.id ?? "";

    /// <summary>The goal beside which it stands; empty for the event as a whole.</summary>
    public string EventTargetSlotId => record.slotId ?? "";
    public bool HasEventTargetSlotId => EventTargetSlotId.Length > 0;
    public bool Embedded => record.embedded;
}

/// <summary>The pictures of an event.</summary>
public sealed class ShortEventAssetsContentModel(EventDynamicModel record)
{
    public string EventId => record.id ?? "";
    public AssetBundleEntryModel? Icon { get; } = AssetBundleEntryModel.Create(record.assetBundles?.icon);
    public AssetBundleEntryModel? Thumbnail { get; } = AssetBundleEntryModel.Create(record.assetBundles?.thumbnail);
    public AssetBundleEntryModel? Background { get; } = AssetBundleEntryModel.Create(record.assetBundles?.background);
    public AssetBundleEntryModel? CallToAction { get; } =
        AssetBundleEntryModel.Create(record.assetBundles?.callToAction);
    public string? BackgroundColor => record.assetBundles?.backgroundColor;
}

/// <summary>What so many points bring.</summary>
public sealed class EventThresholdRewardContentModel
{
    EventThresholdRewardContentModel(
        string id,
        int goal,
        string setId,
        string type,
        List<PackAmountElementContentModel> reward
    )
    {
        (Id, Goal, Reward) = (id, goal, reward);
        SetContentModel = LiveContent.GetThresholdSet(setId)?.Find(type);
    }

    public EventThresholdRewardContentModel(EventThresholdDynamicModel record)
        : this(
            record.id,
            record.goal,
            record.setId,
            record.type,
            PackElementsContentModel.CreateElements(record.rewards, priority: 0)
        ) { }

    public EventThresholdRewardContentModel(EventThresholdProto proto)
        : this(
            proto.id,
            proto.goal,
            proto.setId,
            proto.type,
            PackElementsContentModel.CreateElements(proto.reward, priority: 0)
        ) { }

    public string Id { get; }
    public int Goal { get; }

    /// <summary>How its kind looks along the bar; none leaves that to the reward.</summary>
    public ThresholdSetThresholdContentModel? SetContentModel { get; }

    /// <summary>All that it brings. A <see cref="RewardContentModel"/> would keep quiet about rods.</summary>
    public IReadOnlyList<PackAmountElementContentModel> Reward { get; }
}

/// <summary>Goals that open together: a day of an event.</summary>
public sealed class ShortEventTargetsGroupContentModel
{
    public ShortEventTargetsGroupContentModel(EventTargetGroupDynamicModel record, EventDynamicModel theEvent)
    {
        Id = record.id ?? "";
        var title = theEvent.phrasels?.targetGroups.Find(each => each.id == record.id)?.value;
        TitleKey = title?.translationId ?? "";
        TextWithParameters = DynamicTextBuilder.CreateFromParametrizedTranslation(title);
        Goals = [.. record.targets.Select((goal, index) => new ShortEventGoalContentModel(goal, (uint)index))];
        PreviewLockedTab = record.previewEnabled;
        TabIcon = AssetBundleEntryModel.Create(
            theEvent.assetBundles?.targetGroups.Find(each => each.id == record.id)?.tabIcon
        );
        PayToUnlockBundleId = record.payToUnlockBundleId is { Length: > 0 } bundle ? bundle : null;
        GoalsGroupRewards = record.targetGroupRewards;
        foreach (var goal in Goals)
            goal.FindGroupReward(this);
        IsFlashEventEntranceRequirement = record.isFlashEventEntranceRequirement;
        EventTaskSlotsSettings = record.activeTaskSlotsSettings is { } slots ? new(slots) : null;
    }

    public string Id { get; }
    public string TitleKey { get; }
    public TextWithParameters TextWithParameters { get; }
    public IReadOnlyList<ShortEventGoalContentModel> Goals { get; }

    public AssetBundleEntryModel? TabIcon { get; }

    /// <summary>What opens it at once; none where only time does.</summary>
    public string? PayToUnlockBundleId { get; }

    /// <summary>What goals that belong together bring, beside their points.</summary>
    public IReadOnlyList<EventTargetGroupRewardsDynamicModel> GoalsGroupRewards { get; }

    /// <summary>Its goals can be read before they can be done.</summary>
    public bool PreviewLockedTab { get; }

    /// <summary>They open a flash event.</summary>
    public bool IsFlashEventEntranceRequirement { get; }

    /// <summary>None where all goals can be done at once.</summary>
    public EventTaskSlotsSettings? EventTaskSlotsSettings { get; }
}

/// <summary>How many goals can be done at a time, and what it costs to get the next one now.</summary>
public sealed class EventTaskSlotsSettings(EventTargetGroupActiveTaskSlotsSettingsDynamicModel record)
{
    public int SlotsAmount => record.slotsAmount;
    public PriceContentModel RefillPrice { get; } =
        new(new SinglePriceContentModel(record.singleSlotRefillPrice ?? new()));
}

/// <summary>What the best win.</summary>
public sealed class ShortEventRankingContentModel(EventRankingDynamicModel record)
{
    public IReadOnlyList<ShortEventRankingRewardContentModel> Rewards { get; } =
    [.. record.rewards.Select(each => new ShortEventRankingRewardContentModel(each)).OrderBy(each => each.Order)];
    public int TopSize => (int)record.topSize;
    public bool ShowRanking => record.showRanking;
}

/// <param name="record">Its place is the last that wins this.</param>
public sealed class ShortEventRankingRewardContentModel(EventRankingRewardDynamicModel record)
{
    public int Order => record.rangeMax;

    /// <summary>Of its rows in the ranking; empty for the usual.</summary>
    public string Color => record.color ?? "";
    public RewardContentModel Reward { get; } = new(record.rewards);
}
