using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>One goal of an event: what is to be done, and under which conditions it counts.</summary>
public sealed class ShortEventGoalContentModel(EventTargetGroupGoalDynamicModel record, uint targetIndex = 0)
{
    static readonly (ShortcutParameterType Parameter, EventConditionEnumProto Condition)[] namedByConditions =
    [
        (ShortcutParameterType.FISH_ID, EventConditionEnumProto.FISH_ID),
        (ShortcutParameterType.LURE_ID, EventConditionEnumProto.LURE_ID),
        (ShortcutParameterType.EXTENDED_GEAR_ID, EventConditionEnumProto.GEAR),
        (ShortcutParameterType.FISHERY_ID, EventConditionEnumProto.FISHERY),
        (ShortcutParameterType.RARITY, EventConditionEnumProto.FISH_RARITY),
        (ShortcutParameterType.PERK_ID, EventConditionEnumProto.PERK_ID),
        (ShortcutParameterType.BINGO_ID, EventConditionEnumProto.BINGO_ID),
        (ShortcutParameterType.SLOT_MACHINE_ID, EventConditionEnumProto.SLOT_MACHINE_ID),
        (ShortcutParameterType.SHOP_ITEM_ID, EventConditionEnumProto.BOOSTER_ID),
    ];

    TextWithParameters? title;
    int edition;
    ShortcutContentModel? shortcut;

    public string Id => record.id;
    public uint TargetIndex => targetIndex;

    /// <summary>For each time that it is done.</summary>
    public int Points => record.points;
    public bool PointsSpecified => Points != 0;
    public int ContributionLimit => record.limit;

    /// <summary>Where none is told there is none: such a goal would be done before it began.</summary>
    public bool HasContributionLimit => ContributionLimit > 0;

    /// <summary>A kind that nobody knows is the usual one.</summary>
    public EventGoalType TargetType { get; } = record.goalType.Named<EventGoalType>();
    public RewardContentModel? GoalReward { get; } = LiveContent.GetReward(record.goalRewardId);
    public bool ShowShortcut => record.showShortcut;

    /// <summary>Has the rest of it done; none when that can't be had.</summary>
    public PriceContentModel? SkipPrice { get; } = record.skipPrice is { prices.Count: > 0 } price ? new(price) : null;

    /// <summary>What joins it with other goals of its group; none for most.</summary>
    public string? GoalGroupId => record.groupId is { Length: > 0 } joined ? joined : null;

    /// <summary>The joined ones count when all are done.</summary>
    public bool IsConjunctive =>
        record.groupType == EventTargetGroupGoalDynamicModel.EventTargetGroupGoalGroupTypeEnum.CONJUNCTIVE;

    /// <summary>Of the joined ones the best counts.</summary>
    public bool IsAlternative =>
        record.groupType == EventTargetGroupGoalDynamicModel.EventTargetGroupGoalGroupTypeEnum.ALTERNATIVE;

    /// <summary>What it brings together with those that it belongs to, and the number under which that is claimed.</summary>
    public RewardContentModel? GoalGroupReward { get; private set; }

    /// <inheritdoc cref="GoalGroupReward"/>
    public string? GoalGroupRewardsId { get; private set; }

    /// <summary>Of the offer that stands beside it; empty for none.</summary>
    public string OfferSlotId => record.slotId ?? "";

    /// <summary>How often in a row it has to be done; 0 where that does not matter.</summary>
    public int StreakCondition =>
        int.TryParse(GetIdFromCondition(EventConditionEnumProto.MIN_STREAK), out int streak) ? streak : 0;

    /// <summary>Once all goals of its group are there.</summary>
    internal void FindGroupReward(ShortEventTargetsGroupContentModel group)
    {
        if (
            group.GoalsGroupRewards.FirstOrDefault(each => GoalGroupId is not null && each.groupId == GoalGroupId)
            is not { } joined
        )
            return;
        (GoalGroupRewardsId, GoalGroupReward) = (joined.id, LiveContent.GetReward(joined.rewardId));
        if (GoalGroupReward is null)
            Log.Warning($"Reward '{joined.rewardId}' for goals group '{group.Id}' not found !", "Content");
    }

    /// <summary>Where it can be done: its own way, or that of its kind.</summary>
    public ShortcutContentModel Shortcut => shortcut ??= FindShortcut();

    /// <summary>In the player's language and units.</summary>
    public string Title
    {
        get
        {
            if (title is null || edition != Texts.Edition)
                (title, edition) = (MakeTitle(), Texts.Edition);
            return title.Text;
        }
    }

    /// <summary>What the first condition of this kind asks for; none when there is no such condition.</summary>
    public string? GetIdFromCondition(EventConditionEnumProto type) =>
        record.conditions.Find(condition => condition.type.Named<EventConditionEnumProto>() == type)?.value;

    /// <summary>The one that is asked for; none where others count, too.</summary>
    public FishContentModel? Fish =>
        GetIdFromCondition(EventConditionEnumProto.FISH_ID) is { } fish
            ? LiveContent.GetFish(fish, canBeNull: true)
            : null;

    /// <summary>It is done with a rod in the hand.</summary>
    public bool IsFishing =>
        TargetType
            is EventGoalType.DEFAULT_GOAL
                or EventGoalType.CATCH_FISH_GOAL
                or EventGoalType.CATCH_FISH_SUMMARY_GOAL
                or EventGoalType.BEST_CATCH_FISH_GOAL
                or EventGoalType.FISH_DAMAGE_GOAL
                or EventGoalType.GET_FISH_STARS_GOAL
                or EventGoalType.GET_FISH_POINTS_GOAL;

    /// <summary>Something leads there.</summary>
    public bool HasWay => ShowShortcut && !Shortcut.IsEmpty;

    ShortcutContentModel FindShortcut()
    {
        var found = record.shortcut is { } own
            ? new ShortcutContentModel(own)
            : new(LiveContent.ShortcutSettings.GetShortcutForEventGoal(this));
        if (!found.IsEmpty)
            foreach (var (parameter, condition) in namedByConditions)
                found.SetParameterIfNotExist(parameter, GetIdFromCondition(condition));
        return found;
    }

    TextWithParameters MakeTitle()
    {
        var text = DynamicTextBuilder.CreateFromPhraselId(record.titleId);
        text.AddRawParameter("eg_points", $"{Points}");
        text.AddRawParameter("ec_target_limit", $"{ContributionLimit}");
        foreach (var condition in record.conditions)
            EventHelper.GetConditionPhraselReplacement(
                text,
                condition.type.Named<EventConditionEnumProto>(),
                condition.value
            );
        return text;
    }
}
