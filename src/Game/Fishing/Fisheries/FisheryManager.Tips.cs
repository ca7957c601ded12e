using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fisheries;

// What the waters have to say on the main screen.
public partial class FisheryManager
{
    [OfPlayer]
    const string KnowsSavedCatches = "waters.knowsSavedCatches";

    /// <summary>Beside the strike there is no time to find out what that button is.</summary>
    Tip? TipOfSavedCatch() =>
        CurrentInstantCatchModel is { Amount: > 0 } && !Prefs.Has(KnowsSavedCatches)
            ? new(
                Pull.Ready,
                "fish",
                Phrasel.GetPhrasel("waters.tipSaved"),
                Phrasel.GetPhrasel("waters.tipSavedWhy"),
                ExplainSavedCatches
            )
            : null;

    void ExplainSavedCatches()
    {
        Prefs.Set(KnowsSavedCatches, 1);
        if (LiveContent.GetFeatureTutorialWindowContentModel("how_to_play") is { } help)
            Game.GameStateMachine.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help)
                .SetInitialTab("help.play.strike.name");
    }

    /// <summary>Whoever has used one needs no word of it.</summary>
    void LookForSavedCatch()
    {
        if (CurrentInstantCatchModel is { Used: true })
            Prefs.Set(KnowsSavedCatches, 1);
    }

    Tip? TipOfNewWater() =>
        AllFisheries.LastOrDefault(water =>
            water is { IsUnlocked: true, IsActive: true, CaughtFishCount: 0 } && water.Id != currentFisheryId
        )
            is { } water
            ? new(
                Pull.New,
                "map",
                Phrasel.GetPhrasel("waters.tip", water.FisheryTranslatedNameWithoutNumber ?? ""),
                Phrasel.GetPhrasel("waters.tipWhy", water.ContentItem.Fish.Count),
                () => ChangeFisheryAndDownloadAssets(water.Id)
            )
            {
                Picture = water.SmallIcon?.ToDefaultEntry(),
            }
            : null;

    /// <summary>
    /// Of the species that the player can catch but never has, one of the water that lacks the fewest. Whoever fishes for
    /// one that he knows hears of those around him, and soon: another lure brings other fish.
    /// </summary>
    Tip? TipOfSpecies()
    {
        if (CurrentFisheryModel is { CaughtFishCount: 0 } unknown)
            return TipOfArrival(unknown);
        if (IsAfterKnownFish && CurrentFisheryModel is { } here)
        {
            if (Missing(here).FirstOrDefault() is { } other)
                return TipOf(other, Pull.New);
            if (
                here.BasicLure is { IsAvailable: true } any
                && here.ContentItem.Fish.Any(fish => !here.CaughtFish.Contains(fish.Id))
            )
                return new(
                    Pull.New,
                    "fish",
                    Phrasel.GetPhrasel("waters.tipOthers"),
                    Phrasel.GetPhrasel("waters.tipOthersWhy"),
                    () => Game.LureManager.OpenInAlbum(any)
                )
                {
                    Picture = any.LargeIcon?.ToDefaultEntry(),
                };
        }
        var missing = AllFisheries
            .Where(water => water is { IsUnlocked: true, IsActive: true, CaughtFishCount: > 0 })
            .Select(water => Missing(water).ToList())
            .Where(fish => fish.Count > 0)
            .MinBy(fish => fish.Count);
        return missing is [var next, ..] ? TipOf(next, Pull.Someday) : null;
    }

    /// <summary>What he has for the first cast there.</summary>
    Tip TipOfArrival(FisheryModel water) =>
        new(
            Pull.Arrived,
            "fish",
            Phrasel.GetPhrasel("waters.tipHere", water.ContentItem.Fish.Count),
            Player.Equipment.LureModel?.Fish is { } called
                ? Phrasel.GetPhrasel("waters.tipHereWhy", called.NameText)
                : Phrasel.GetPhrasel("waters.tipHereAny"),
            () =>
                Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
                    new(startFromTop: false)
                )
        );

    /// <summary>The lure on the line calls a single species, and he has caught it.</summary>
    bool IsAfterKnownFish =>
        Player.Equipment.LureModel?.Fish is { } called && Player.Profile.GetFishRecord(called.Id) is not null;

    Tip TipOf(FishContentModel fish, Pull pull) =>
        new(
            pull,
            "fish",
            Phrasel.GetPhrasel("waters.tipFish", fish.NameText),
            Phrasel.GetPhrasel("waters.tipFishWhy", Player.Backpack.GetLure(fish.Lure!.Id).NameText),
            () => Game.LureManager.OpenFishPreview(fish)
        )
        {
            Picture = fish.SmallIcon?.ToDefaultEntry(),
        };

    IEnumerable<FishContentModel> Missing(FisheryModel water) =>
        water.ContentItem.Fish.Where(fish =>
            !water.CaughtFish.Contains(fish.Id) && Player.Backpack.TryGetLure(fish.Lure?.Id) is { IsAvailable: true }
        );
}
