using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

/// <summary>Where in the arena the player fishes, and what that costs.</summary>
public sealed class ArenaFishingSpotModel : UpdatableModel
{
    /// <summary>Its place in the design: it stays when another arena comes.</summary>
    int current;

    public ArenaContentModel? Content { get; private set; }
    public ArenaFishingPriceModel? FishingPriceModel { get; private set; }

    /// <summary>The lure of the spot, or the usual one. None for the one that the player has himself.</summary>
    public AssetBundleEntryModel? LureAsset =>
        Content is null ? null
        : CurrentFishingSpotContent.Assets?.LureModel is { IsValid: true } own ? own
        : Usual.LureModel;

    public ArenaFishingSpotContentModel CurrentFishingSpotContent =>
        Content!.FishingSpots[Math.Min(current, Content.FishingSpots.Count - 1)];
    public bool HasManySpots => Content is { FishingSpots.Count: > 1 };

    static ArenaAssetsContentModel Usual => LiveContent.ArenaGlobalSettings.Assets;

    public void Update(ArenaDashboardReply reply)
    {
        Content = LiveContent.FindArena(reply.arena!.arenaId);
        FishingPriceModel = new(CurrentFishingSpotContent);
    }

    public void ChangeFishingSpot(string spotId)
    {
        current = Math.Max(0, Content!.FishingSpots.ToList().FindIndex(spot => spot.Id == spotId));
        FishingPriceModel = new(CurrentFishingSpotContent);
    }

    /// <summary>The water of the spot, or the usual one where that is not known.</summary>
    public FisheryAssetsContentModel? GetFisheryAssets() => WaterOf(CurrentFishingSpotContent);

    /// <inheritdoc cref="GetFisheryAssets"/>
    public static FisheryAssetsContentModel? WaterOf(ArenaFishingSpotContentModel spot) =>
        new[] { spot.Assets?.FisheryAssetId, Usual.FisheryAssetId }
            .Where(id => !string.IsNullOrEmpty(id))
            .Select(id => LiveContent.FindFisheryAssets(id!))
            .FirstOrDefault(assets => assets is { Model.IsValid: true });
}
