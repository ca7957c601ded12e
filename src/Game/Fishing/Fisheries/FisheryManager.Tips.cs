using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fisheries;

// What the waters have to say on the main screen.
public partial class FisheryManager
{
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

    /// <summary>Of the species that the player can catch but never has, one of the water that lacks the fewest.</summary>
    Tip? TipOfSpecies()
    {
        var missing = AllFisheries
            .Where(water => water is { IsUnlocked: true, IsActive: true, CaughtFishCount: > 0 })
            .Select(water => Missing(water).ToList())
            .Where(fish => fish.Count > 0)
            .MinBy(fish => fish.Count);
        return missing?[0] is { Lure: { } lure } next
            ? new(
                Pull.Someday,
                "fish",
                Phrasel.GetPhrasel("waters.tipFish", next.NameText),
                Phrasel.GetPhrasel("waters.tipFishWhy", Player.Backpack.GetLure(lure.Id).NameText),
                () => Game.LureManager.OpenFishPreview(next)
            )
            {
                Picture = next.SmallIcon?.ToDefaultEntry(),
            }
            : null;
    }

    IEnumerable<FishContentModel> Missing(FisheryModel water) =>
        water.ContentItem.Fish.Where(fish =>
            !water.CaughtFish.Contains(fish.Id) && Player.Backpack.TryGetLure(fish.Lure?.Id) is { IsAvailable: true }
        );
}
