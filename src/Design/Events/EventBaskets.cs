using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Events;

/// <param name="Limit">How often; <see cref="EventTask.Endless"/> until the event is over.</param>
/// <param name="Points">For each time.</param>
/// <param name="Of">A condition without a value: the server finds a fish or a water that the player can reach.</param>
/// <param name="Pays">A pack, for who has done it all.</param>
/// <param name="Joined">Goals with the same name belong together.</param>
/// <param name="By">How they do.</param>
/// <param name="Value">For a condition that is the same for everybody.</param>
sealed record EventTask(
    string Kind,
    int Limit,
    int Points,
    EventConditionEnumProto? Of = null,
    string? Pays = null,
    string? Joined = null,
    GoalGroupTypeProto By = GoalGroupTypeProto.ALTERNATIVE,
    string? Value = null
)
{
    public const int Endless = -1;
    public const string Fish = "CATCH_FISH_GOAL",
        Upgrade = "UPGRADE_LURE_GOAL",
        Duel = "PLAY_DUEL_GOAL",
        DuelStreak = "DUEL_WIN_STREAK_GOAL",
        Seek = "STANDALONE_MINIGAME_FINISHED";

    /// <summary>The texts of all kinds stand with the derbies.</summary>
    public string Text =>
        (Kind, Of) switch
        {
            (Upgrade, _) => "derby.upgrade",
            (Duel, _) => "derby.duel",
            (DuelStreak, _) => "derby.streak",
            (Seek, _) => "derby.monster",
            (_, EventConditionEnumProto.FISH_ID) => "derby.species",
            (_, EventConditionEnumProto.FISHERY) => "derby.water",
            _ when Limit == Endless => "derby.endless",
            _ => "derby.fish",
        };

    /// <summary>What it brings to whoever does it all.</summary>
    public int AllPoints => Limit == Endless ? 0 : Limit * Points;
}

/// <summary>What events have in common: groups of goals, a bar of rewards, prizes for the best.</summary>
static class EventBaskets
{
    extension(EventBasketProto basket)
    {
        /// <param name="skip">What it costs to have a goal done; none when that can't be had.</param>
        public EventTargetsGroupProto Group(string id, IEnumerable<EventTask> tasks, PriceModelProto? skip = null)
        {
            var group = new EventTargetsGroupProto { id = id, previewLockedTab = true };
            group.targets.AddRange(tasks.Select((task, index) => Target(task, index, skip)));
            basket.targetGroups.Add(group);
            return group;
        }

        /// <summary>Goals of the last group that belong together bring this as well, once all are done.</summary>
        public void Together(string joined, string pack) =>
            basket
                .targetGroups[^1]
                .targetGroupRewards.Add(
                    new()
                    {
                        id = $"{basket.targetGroups[^1].id}.{joined}",
                        groupId = joined,
                        rewardId = pack,
                    }
                );

        public void Threshold(int points, params PackElementProto[] reward)
        {
            var threshold = new EventThresholdProto { id = $"{basket.thresholds.Count + 1}", goal = points };
            threshold.reward.AddRange(reward);
            basket.thresholds.Add(threshold);
        }

        /// <param name="last">The last place that wins it.</param>
        public void Place(int last, params PackElementProto[] reward)
        {
            var prizes = basket.basketRanking!.rewards;
            var prize = new EventRankingRewardProto
            {
                rangeMax = last,
                color = prizes.Count < medals.Length ? medals[prizes.Count] : null,
            };
            prize.reward.AddRange(reward);
            prizes.Add(prize);
        }
    }

    /// <summary>Gold, silver and bronze, for the rows of those who win.</summary>
    static readonly string[] medals = ["#FFC23C", "#C4D4DC", "#D9915A"];

    /// <param name="water">Its view stands behind the icon. The event is wherever the player fishes.</param>
    /// <param name="help">The pages that explain it.</param>
    public static EventBasketProto Make(
        string id,
        string title,
        string about,
        string icon,
        string water,
        uint anglers,
        string help
    ) =>
        new()
        {
            id = id,
            newInfoPopupId = help,
            eventPhrasels = new() { eventTitleId = title, eventDescriptionId = about },
            eventAssetBundles = new() { icon = Asset("icons", icon), thumbnail = Asset($"fishery-{water}", "card") },
            basketRanking = new() { showRanking = true, topSize = anglers },
        };

    public static PackElementProto Purse(int amount) => Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", amount);

    public static PackElementProto Tokens(int amount) =>
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "default", amount);

    static EventTargetProto Target(EventTask task, int index, PriceModelProto? skip)
    {
        var target = new EventTargetProto
        {
            index = index,
            goalType = task.Kind,
            limit = task.Limit,
            points = task.Points,
            rewardId = task.Pays,
            translationId = task.Text,
            skipPrice = task.Limit == EventTask.Endless ? null : skip,
        };
        if (task.Joined != null)
            (target.goalGroupId, target.type) = (task.Joined, task.By);
        if (task.Of is { } condition)
            target.conditions.Add(new() { conditionType = condition, condition = task.Value });
        return target;
    }
}
