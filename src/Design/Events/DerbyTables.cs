using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Events;

/// <summary>
/// Writes the derbies, which take turns: two days of goals, a bar of rewards, prizes for the first ten. A condition
/// without a value is filled by the server, with a fish or a water that the player can reach.
/// </summary>
sealed class DerbyTables : IContentPart
{
    /// <param name="Points">For each time.</param>
    /// <param name="Pays">A pack, for who has done it all.</param>
    sealed record Task(string Kind, int Limit, int Points, EventConditionEnumProto? Of = null, string? Pays = null);

    const string Fish = "CATCH_FISH_GOAL",
        Upgrade = "UPGRADE_LURE_GOAL",
        Duel = "PLAY_DUEL_GOAL";

    static class Texts
    {
        public const string Fish = "derby.fish",
            Species = "derby.species",
            Water = "derby.water",
            Upgrade = "derby.upgrade",
            Duel = "derby.duel";
    }

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.eventProgressNotificationEnabled = true;
        draft.Root.settings.moveCompletedEventGoalToBottom = true;
        draft.Text("derby.about", "Two days of goals, and a place among fifty anglers");
        draft.Text(Texts.Fish, "Land {ec_target_limit} fish, wherever you like");
        draft.Text(Texts.Species, "Land {ec_target_limit} of these: {ec_fish}");
        draft.Text(Texts.Water, "Land {ec_target_limit} fish here: {ec_fishery}");
        draft.Text(Texts.Upgrade, "Make lures better {ec_target_limit} times");
        draft.Text(Texts.Duel, "Fish in a duel");
        var token = draft.Pack("derby.token", Reward(PackElementTypeEnumProto.RESOURCE_PE, "default", 1));
        var species = EventConditionEnumProto.FISH_ID;
        var water = EventConditionEnumProto.FISHERY;
        var derby = new EventProto { id = "derby" };
        derby.baskets.Add(
            Basket(
                draft,
                "many",
                "Derby of many fins",
                [
                    new(Fish, 10, 5),
                    new(Fish, 3, 10, species, token),
                    new(Fish, 3, 10, species, token),
                    new(Fish, 5, 5, water),
                    new(Upgrade, 4, 10),
                ],
                [
                    new(Fish, 12, 5),
                    new(Fish, 4, 10, species, token),
                    new(Fish, 4, 10, species, token),
                    new(Fish, 5, 5, water),
                    new(Duel, 1, 25),
                ]
            )
        );
        derby.baskets.Add(
            Basket(
                draft,
                "craft",
                "Derby of good gear",
                [
                    new(Fish, 10, 5),
                    new(Upgrade, 5, 10, null, token),
                    new(Fish, 5, 10, species, token),
                    new(Duel, 1, 25),
                ],
                [
                    new(Fish, 14, 5),
                    new(Upgrade, 6, 10, null, token),
                    new(Fish, 5, 10, species, token),
                    new(Fish, 4, 5, water),
                ]
            )
        );
        draft.Root.reventTable.Add(new() { id = "derby", @event = derby });
    }

    static EventBasketProto Basket(ContentDraft draft, string id, string title, params Task[][] days)
    {
        var basket = new EventBasketProto
        {
            id = id,
            eventPhrasels = new()
            {
                eventTitleId = draft.Text($"derby.{id}", title),
                eventDescriptionId = "derby.about",
            },
            basketRanking = new() { showRanking = true, topSize = 50 },
        };
        for (int day = 0; day < days.Length; day++)
        {
            var group = new EventTargetsGroupProto { id = $"day{day + 1}", previewLockedTab = true };
            group.targets.AddRange(days[day].Select((task, index) => Target(task, index)));
            basket.targetGroups.Add(group);
        }
        int all = days.Sum(day => day.Sum(task => task.Limit * task.Points));
        Threshold(basket, 30, Purse(1));
        Threshold(basket, 100, Purse(1), RewardPearls(2));
        Threshold(basket, 180, Reward(PackElementTypeEnumProto.BOOSTER_PE, "pack.big", 1));
        Threshold(basket, 270, Purse(1), RewardPearls(3));
        // The server takes one of the player's newest water.
        Threshold(basket, all - 20, Reward(PackElementTypeEnumProto.ROD_PE, "tarnrunner", 1));
        Place(basket, 3, Purse(1), RewardPearls(2));
        Place(basket, 10, Purse(1));
        return basket;
    }

    static EventTargetProto Target(Task task, int index)
    {
        var target = new EventTargetProto
        {
            index = index,
            goalType = task.Kind,
            limit = task.Limit,
            points = task.Points,
            rewardId = task.Pays,
            translationId = (task.Kind, task.Of) switch
            {
                (Upgrade, _) => Texts.Upgrade,
                (Duel, _) => Texts.Duel,
                (_, EventConditionEnumProto.FISH_ID) => Texts.Species,
                (_, EventConditionEnumProto.FISHERY) => Texts.Water,
                _ => Texts.Fish,
            },
        };
        if (task.Of is { } condition)
            target.conditions.Add(new() { conditionType = condition });
        return target;
    }

    static PackElementProto Purse(int amount) => Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", amount);

    static void Threshold(EventBasketProto basket, int points, params PackElementProto[] reward)
    {
        var threshold = new EventThresholdProto { id = $"{basket.thresholds.Count + 1}", goal = points };
        threshold.reward.AddRange(reward);
        basket.thresholds.Add(threshold);
    }

    static void Place(EventBasketProto basket, int last, params PackElementProto[] reward)
    {
        var prize = new EventRankingRewardProto { rangeMax = last };
        prize.reward.AddRange(reward);
        basket.basketRanking!.rewards.Add(prize);
    }
}
