using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Design.Events.EventBaskets;
using static Tarnhook.Design.Events.EventTask;

namespace Tarnhook.Design.Events;

/// <summary>
/// Writes the flash events: some fish open an hour with three goals at a time, enough for twenty minutes. For whoever has
/// more time each fish counts after them.
/// </summary>
sealed class FlashTables : IContentPart
{
    const EventConditionEnumProto Species = EventConditionEnumProto.FISH_ID,
        Water = EventConditionEnumProto.FISHERY;

    const int Anglers = 20;

    public void Write(ContentDraft draft)
    {
        draft.Number("flash.anglers", Anglers);
        draft.Text("flash.about", "Three goals at a time, as many as you manage in an hour");
        var flash = new EventProto
        {
            isFlashEvent = true,
            showPriority = 1,
            sneakPeekLevelDivision = new() { displayedLevel = 8 },
        };
        flash.baskets.Add(
            Hour(
                draft,
                "tide",
                "Spring tide",
                "ocean",
                [
                    new(Fish, 3, 5),
                    new(Fish, 2, 10, Species),
                    new(Upgrade, 1, 15),
                    new(Fish, 2, 10, Species),
                    new(Fish, 5, 5),
                    new(Fish, 3, 5, Water),
                    new(Upgrade, 2, 10),
                    new(Fish, 3, 10, Species),
                    new(Fish, 8, 5),
                    new(Fish, Endless, 2),
                ]
            )
        );
        flash.baskets.Add(
            Hour(
                draft,
                "swarm",
                "Hour of the swarms",
                "reef",
                [
                    new(Fish, 2, 10, Species),
                    new(Fish, 4, 5),
                    new(Fish, 3, 5, Water),
                    new(Fish, 2, 10, Species),
                    new(Upgrade, 1, 15),
                    new(Fish, 3, 10, Species),
                    new(Fish, 6, 5),
                    new(Fish, 4, 5, Water),
                    new(Fish, 3, 10, Species),
                    new(Fish, Endless, 2),
                ]
            )
        );
        var quiet = Hour(
            draft,
            "quiet",
            "The quiet hour",
            "fjord",
            [
                new(Fish, 3, 5),
                new(Fish, 2, 10, Species),
                new(Fish, 3, 5, Water),
                new(Upgrade, 1, 15),
                new(Fish, 2, 10, Species),
                new(Fish, 4, 5),
                new(Fish, 3, 10, Species),
                new(Fish, 4, 5, Water),
                new(Fish, 8, 5),
                new(Fish, Endless, 2),
            ]
        );
        // What the best win elsewhere is on the bar here.
        quiet.newInfoPopupId = "flash.quiet";
        quiet.basketRanking!.showRanking = false;
        quiet.basketRanking.rewards.Clear();
        quiet.Threshold(200, Purse(1), Tokens(2));
        quiet.eventPhrasels!.callToActionPhraselId = draft.Text(
            "flash.quiet.call",
            "No places, no rivals. Only you, the hour and whatever bites."
        );
        quiet.eventAssetBundles!.callToActionIcon = Asset("players", "heron");
        quiet.eventAssetBundles.backgroundColor = "#CFE0FF";
        flash.baskets.Add(quiet);
        draft.Root.reventTable.Add(new() { id = "flash", @event = flash });
    }

    static EventBasketProto Hour(ContentDraft draft, string id, string title, string water, EventTask[] goals)
    {
        var basket = Make(id, draft.Text($"flash.{id}", title), "flash.about", "energy", water, Anglers, help: "flash");
        basket.Group("entrance", [new(Fish, 10, 0)]).isFlashEventEntranceRequirement = true;
        basket.Group("slots", goals).activeTaskSlotsSettings = new()
        {
            slotsAmount = 3,
            refillIntervalSeconds = 180,
            refillSlotAmount = 1,
            singleSlotRefillPrice = Pearls(2),
        };
        basket.Threshold(30, Tokens(1));
        basket.Threshold(75, Purse(1));
        basket.Threshold(120, Tokens(1));
        basket.Threshold(170, Purse(1));
        basket.Place(1, Purse(8), Tokens(6));
        basket.Place(3, Purse(4), Tokens(3));
        return basket;
    }
}
