using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Design.Events.EventBaskets;
using static Tarnhook.Design.Events.EventTask;

namespace Tarnhook.Design.Events;

/// <summary>Writes the derbies, which take turns: two days of goals, a bar of rewards, prizes for the first half.</summary>
sealed class DerbyTables : IContentPart
{
    const EventConditionEnumProto Species = EventConditionEnumProto.FISH_ID,
        Water = EventConditionEnumProto.FISHERY;

    const int Anglers = 50;

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.eventProgressNotificationEnabled = true;
        draft.Root.settings.moveCompletedEventGoalToBottom = true;
        // A badge means that there is something to take.
        draft.Root.settings.enableNewEventsIconsNotifications = false;
        draft.Number("derby.anglers", Anglers);
        draft.Text("derby.about", "Goals and prizes, and a place among {=derby.anglers} anglers");
        draft.Text("derby.early", "Start the second day now");
        draft.Text("derby.fish", "Catch {ec_target_limit} fish, wherever you like");
        draft.Text("derby.endless", "Each fish counts, until the end");
        draft.Text("derby.species", "{ec_fish}: catch\u00A0{ec_target_limit}");
        draft.Text("derby.water", "Catch {ec_target_limit} fish at {ec_fishery}");
        draft.Text("derby.upgrade", "Lure upgrades:\u00A0{ec_target_limit}");
        draft.Text("derby.duel", "Fish in a duel");
        draft.Text("derby.streak", "Win {ec_streak} duels in a row");
        draft.Text("derby.monster", "Find this monster: {ec_monster_id}");
        var token = draft.Pack("derby.token", Tokens(1));
        var derby = new EventProto { showPriority = 1, arrowFishingAmount = 0 };
        // Whichever of them the player is offered at this weekend stands in the window, too.
        var offers = new OfferpackSpendingGroupProto();
        foreach (var pack in new[] { "weekend.box", "weekend.tom", "weekend.helpers", "weekend.small" })
            offers.offerpacks.Add(new() { value = pack, embeddingEnabled = true });
        derby.eventOfferpacks.Add(offers);
        // Each water lends a place for one more perk meanwhile.
        derby.enabledEventUpgrades.AddRange(World.All.Select(PerkTables.PlaceOfDerby));
        derby.eventPhrasels = new()
        {
            eventUpgradesSlotHeaderPhrasel = draft.Text("derby.place", "{event name}"),
            eventUpgradesSlotTooltipPhrasel = draft.Text(
                "derby.place.hint",
                "Its perk stays in it and helps you again at the next derby"
            ),
        };
        derby.baskets.Add(
            Derby(
                draft,
                "many",
                "Derby of many fins",
                "lake",
                [
                    new(Fish, 10, 5),
                    new(Fish, 3, 10, Species, token),
                    new(Fish, 3, 10, Species, token),
                    new(Fish, 5, 5, Water),
                    new(Upgrade, 4, 10),
                    new(Fish, Endless, 1),
                ],
                [
                    new(Fish, 12, 5),
                    new(Fish, 4, 10, Species, token),
                    new(Fish, 4, 10, Species, token),
                    new(Fish, 5, 5, Water),
                    new(Duel, 1, 25),
                ]
            )
        );
        derby.baskets.Add(
            Derby(
                draft,
                "craft",
                "Derby of good gear",
                "river",
                [
                    new(Fish, 10, 5),
                    new(Upgrade, 5, 10, null, token),
                    new(Fish, 3, 10, Species, null, "pair", GoalGroupTypeProto.CONJUNCTIVE),
                    new(Fish, 3, 10, Species, null, "pair", GoalGroupTypeProto.CONJUNCTIVE),
                    new(DuelStreak, 1, 25, EventConditionEnumProto.MIN_STREAK, Value: "2"),
                    new(Fish, Endless, 1),
                ],
                [
                    new(Fish, 14, 5),
                    new(Upgrade, 6, 10, null, token),
                    new(Fish, 5, 10, Species, token, "choice"),
                    new(Fish, 5, 10, Species, null, "choice"),
                    new(Seek, 1, 50, EventConditionEnumProto.MONSTER_ID, null, "choice"),
                    new(Fish, 4, 5, Water),
                ]
            )
        );
        // Its second day is a hard one: three goals, and all or none of them count.
        derby.baskets.Add(
            Derby(
                draft,
                "sure",
                "Derby of steady hands",
                "fjord",
                [
                    new(Fish, 10, 5),
                    new(Fish, 4, 10, Species, token),
                    new(Fish, 5, 5, Water),
                    new(Duel, 1, 25),
                    new(Upgrade, 4, 10),
                    new(Fish, Endless, 1),
                ],
                [
                    new(Fish, 5, 10, Species, null, "pair", GoalGroupTypeProto.CONJUNCTIVE),
                    new(Fish, 5, 10, Species, null, "pair", GoalGroupTypeProto.CONJUNCTIVE),
                    new(Fish, 6, 15, Water, null, "pair", GoalGroupTypeProto.CONJUNCTIVE),
                ]
            )
        );
        draft.Root.reventTable.Add(new() { id = "derby", @event = derby });
    }

    /// <summary>The second day today: for whoever has no time tomorrow.</summary>
    static string Early(ContentDraft draft, string derby)
    {
        var id = $"derby.{derby}.early";
        draft.Root.shopBundleTable.Add(
            new()
            {
                id = id,
                titleTranslationId = "derby.early",
                inGamePrice = Price(0, pearls: 15),
                purchaseLimit = 1,
                hideInShop = true,
                rewardId = draft.Pack(id, Purse(1)),
            }
        );
        return id;
    }

    static EventBasketProto Derby(ContentDraft draft, string id, string title, string water, params EventTask[][] days)
    {
        var basket = Make(id, draft.Text($"derby.{id}", title), "derby.about", "trophy", water, Anglers, help: "derby");
        var together = draft.Pack($"derby.{id}.pair", Tokens(1));
        var early = Early(draft, id);
        for (int day = 0; day < days.Length; day++)
        {
            var group = basket.Group($"day{day + 1}", days[day], skip: Price(0, pearls: 5));
            if (day > 0)
                group.payToUnlockBundleId = early;
            if (days[day].Any(task => task.By == GoalGroupTypeProto.CONJUNCTIVE))
                basket.Together("pair", together);
        }
        // Of what stands for each other only one counts.
        int all = days.Sum(day =>
            day.Where(
                    (task, at) =>
                        task.Joined == null
                        || task.By == GoalGroupTypeProto.CONJUNCTIVE
                        || at == Array.FindIndex(day, t => t.Joined == task.Joined)
                )
                .Sum(task => task.AllPoints)
        );
        basket.Threshold(30, Purse(1));
        basket.Threshold(100, Purse(1), RewardPearls(2));
        basket.Threshold(180, Reward(PackElementTypeEnumProto.BOOSTER_PE, "pack.big", 1));
        basket.Threshold(270, Purse(1), RewardPearls(3));
        // The server takes one of the player's newest water.
        basket.Threshold(all - 20, Reward(PackElementTypeEnumProto.ROD_PE, "tarnrunner", 1));
        basket.Place(1, Purse(20), RewardPearls(10), Reward(PackElementTypeEnumProto.BOOSTER_PE, "pack.chest", 1));
        basket.Place(3, Purse(12), RewardPearls(5));
        basket.Place(10, Purse(6));
        basket.Place(25, Purse(3));
        return basket;
    }
}
