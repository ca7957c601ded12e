using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;

namespace Tarnhook.Features.Village;

/// <summary>What has become ready while the player was away: the harbour says it in a line, the village shows it.</summary>
public sealed class VillageNews(Game game)
{
    [OfPlayer]
    const string LEVEL_SEEN_KEY = "villageLevelSeen#",
        KNOWS_KEY = "villageLevelsSeen";

    VillageModel Village => game.VillageManager.Model;

    /// <summary>Houses that have grown since the player was there.</summary>
    public IEnumerable<HouseModel> Grown => Village.AllHouses.Where(house => house.Level > Seen(house.Id));

    /// <summary>What has been found out since then.</summary>
    IEnumerable<ResearchFieldModel> Learned =>
        game.LibraryManager.Model?.Fields.Where(each => each.Level > Seen(each.Id)) ?? [];

    static int Seen(string id) => Prefs.Int(LEVEL_SEEN_KEY + id);

    /// <summary>Whoever has built before anybody kept notes of it hears nothing old.</summary>
    public void Begin()
    {
        if (Prefs.Int(KNOWS_KEY) == 0)
            NotifySeen();
    }

    public void NotifySeen()
    {
        foreach (var house in Village.AllHouses)
            Prefs.Set(LEVEL_SEEN_KEY + house.Id, house.Level);
        foreach (var field in game.LibraryManager.Model?.Fields ?? [])
            Prefs.Set(LEVEL_SEEN_KEY + field.Id, field.Level);
        Prefs.Set(KNOWS_KEY, 1);
        Prefs.Flush();
    }

    /// <summary>
    /// The best of it in a few words; else what could be built. Empty when there is nothing to do. What farms and workshop
    /// have ready stands on planks of their own.
    /// </summary>
    public string Line
    {
        get
        {
            if (Grown.FirstOrDefault() is { } house)
                return Phrasel.GetPhrasel("village.done", house.GetNameWithLevel());
            if (Learned.FirstOrDefault() is { } known)
                return Phrasel.GetPhrasel("village.done", Phrasel.GetPhrasel(known.TitleId));
            if (game.VillageQuestManager.Model.GetAmountNotification() > 0)
                return Phrasel.GetPhrasel("village.ready");
            return Village.IsParallelHouseUpgradeAvailable && NextToBuild is { } next
                ? Phrasel.GetPhrasel(
                    next.IsBuilt ? "village.can-grow" : "village.to-build",
                    Phrasel.GetPhrasel(next.TitleId)
                )
                : "";
        }
    }

    /// <summary>What the main screen says of the village: what lies ready, and else why one should go there at all.</summary>
    public Tip? Tip
    {
        get
        {
            void Go() => MainThread.Forget(game.VillageManager.Open());
            if (!game.VillageManager.IsAvailable)
                return null;
            if (game.VillageManager.IsFirstVisit)
                return Say(Pull.New, Phrasel.GetPhrasel("village.tip"), "village.tip.why", Go);
            if (Made is { Item: { } item })
                return Say(
                    Pull.Ready,
                    Phrasel.GetPhrasel("village.done", Phrasel.GetPhrasel(item.Id)),
                    "village.tip.made",
                    () => MainThread.Forget(game.WorkshopManager.ClaimWorkshopItems())
                ) with
                {
                    Picture = item.IconAsset?.ToDefaultEntry(),
                    Why = BaitIn(item) is { } bait
                        ? GoldenPromise.Chance(bait)
                        : Phrasel.GetPhrasel("village.tip.made"),
                };
            if (Grown.FirstOrDefault() is { } house)
                return Say(
                    Pull.Ready,
                    Phrasel.GetPhrasel("village.done", house.GetNameWithLevel()),
                    "village.tip.grown",
                    Go
                ) with
                {
                    Picture = house.CurrentStatsLevel.Icon,
                };
            return Village.IsParallelHouseUpgradeAvailable && NextToBuild is { IsBuilt: false } next
                ? Say(
                    Pull.Someday,
                    Phrasel.GetPhrasel("village.to-build", Phrasel.GetPhrasel(next.TitleId)),
                    "village.tip.build",
                    Go
                ) with
                {
                    Picture = next.Levels[0].Icon,
                }
                : null;

            static Tip Say(Pull pull, string what, string whyKey, Action open) =>
                new(pull, "home", what, Phrasel.GetPhrasel(whyKey), open);
        }
    }

    BaitModel? BaitIn(WorkshopItemContentModel item) =>
        item.Reward?.FirstPackElement is { Type: PackElementType.BAIT_PE, PackId: { } id }
            ? game.BaitManager.Model.Baits.GetValueOrDefault(id)
            : null;

    WorkshopItemSlotModel? Made => game.WorkshopManager.WorkshopModel?.QueueSlots.Find(slot => slot.IsClaimable);

    /// <summary>All is there for it; what does not stand yet comes first.</summary>
    HouseModel? NextToBuild =>
        Village
            .AllHouses.Where(house =>
                Village.IsHouseActive(house.Id) && !house.DuringUpgrade && house.AreRequirementsFulfilled.Value
            )
            .OrderBy(house => house.IsBuilt)
            .ThenBy(house => house.Level)
            .FirstOrDefault();
}
