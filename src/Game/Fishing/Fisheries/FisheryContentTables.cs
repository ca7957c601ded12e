using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Fisheries, their fish, and the names and colours of rarities and sizes.
public static partial class LiveContent
{
    static readonly ContentTable<string, FishProto, FishContentModel> fish = new(
        11,
        "fish",
        c => c.fishTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, FishScoreTrackingProto, FishScoreTrackingContentModel> fishScoreTrackings =
        new(12, "fishScoreTrackings", c => c.fishScoreTrackingTable, r => r.id, r => new(r));

    static readonly ContentTable<string, FishSizeCategoryProto, FishSizeCategoryContentModel> fishSizeCategories = new(
        13,
        "fishSizeCategories",
        c => c.fishSizeCategoriesTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, FisheryProto, FisheryContentModel> fisheries = new(
        27,
        "fisheries",
        c => c.fisheryTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<string, FisheryAssetsProto, FisheryAssetsContentModel> fisheryAssets = new(
        128,
        "fisheryAssets",
        c => c.FisheryAssetTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, FishAssetsProto, FishAssetsContentModel> fishAssets = new(
        130,
        "fishAssets",
        c => c.fishAssetTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<string, MaterialSettingsProto, AlbumMaterialSettingsContentModel> albumMaterials =
        new(133, "albumMaterials", c => c.AlbumMaterialsTable, r => r.id, r => new(r));

    static readonly ContentTable<string, FishRarityProto, FishRarityContentModel> fishRarities = new(
        195,
        "fishRarities",
        c => c.fishRaritiesTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<string, FishRarityColorsProto, FishRarityColorsContentModel> fishRarityColors =
        new(197, "fishRarityColors", c => c.FishRarityColorsTable, r => r.id, r => new(r));

    /// <summary>In the order in which a player reaches them.</summary>
    public static IEnumerable<FisheryContentModel> AllFisheries => fisheries.All.OrderBy(f => f.Order);
    public static IReadOnlyCollection<FishContentModel> AllFish => fish.All;
    public static IEnumerable<FishContentModel> AllFishWithLures =>
        lures.All.Select(l => l.Fish).OfType<FishContentModel>();
    public static IReadOnlyCollection<FishSizeCategoryContentModel> AllFishSizeCategories => fishSizeCategories.All;
    public static FishSizeCategoryContentModel BiggestFishSize =>
        fishSizeCategories.All.OrderBy(s => s.StarsCount).Last();

    public static FishContentModel? GetFish(string? id, bool canBeNull = false) => fish.Get(id, canBeNull);

    public static FisheryContentModel? GetFishery(string? id, bool canBeNull = false) => fisheries.Get(id, canBeNull);

    public static FisheryContentModel? GetFisheryByOrder(int order) =>
        fisheries.All.FirstOrDefault(f => f.Order == order);

    public static AlbumMaterialSettingsContentModel GetAlbumMaterialSettings(string? id) => albumMaterials.Get(id);

    /// <summary>None for one that the design has dropped, or never named.</summary>
    public static AlbumMaterialSettingsContentModel? FindAlbumMaterialSettings(string? id) =>
        albumMaterials.Get(id, canBeNull: true);

    public static FisheryAssetsContentModel GetFisheryAssets(string id) => fisheryAssets.Get(id);

    public static FishAssetsContentModel GetFishAssets(string id) => fishAssets.Get(id);

    public static FishRarityContentModel GetFishRarity(string id) => fishRarities.Get(id);

    public static FishRarityColorsContentModel GetFishRarityColors(string id) => fishRarityColors.Get(id);

    /// <summary>The colours of a rarity, by the rarity's own id.</summary>
    public static FishRarityColorsContentModel GetRarityColors(string rarityId) =>
        GetFishRarityColors(GetFishRarity(rarityId).RarityColorsId);

    /// <summary>None before there is a design, and for a name that it does not have.</summary>
    public static FishRarityColorsContentModel? FindRarityColors(string rarityId) =>
        IsInitialized && fishRarities.Get(rarityId, canBeNull: true) is { } rarity
            ? fishRarityColors.Get(rarity.RarityColorsId, canBeNull: true)
            : null;

    public static FishRarityColorsContentModel GetRarityColors(FishRarity rarity) =>
        GetRarityColors(rarity.ToRarityId());

    public static FishRarityColorsContentModel GetRarityColors(LureRarity rarity) =>
        GetRarityColors(rarity.ToRarityId());

    public static FishRarityColorsContentModel GetRarityColors(RodRarity rarity) =>
        GetRarityColors(rarity.ToRarityId());

    public static FishSizeCategoryContentModel GetFishSizeCategory(string id) => fishSizeCategories.Get(id);

    /// <summary>None for one that the design has no more.</summary>
    public static FishSizeCategoryContentModel? FindFishSizeCategory(string? id) =>
        fishSizeCategories.Get(id, canBeNull: true);

    public static FishSizeCategoryContentModel? GetFishSizeCategory(int starsCount) =>
        fishSizeCategories.All.FirstOrDefault(s => s.StarsCount == starsCount);

    public static FishScoreTrackingContentModel GetFishTracking(string id) => fishScoreTrackings.Get(id);

    static partial void LinkFisheries()
    {
        // Where there is no lure nobody can fish.
        foreach (var fishery in fisheries.All)
            if (!Faults.Run(fishery, static each => each.SetupLures()))
                fisheries.Remove(fishery.Id);
        foreach (var (index, fishery) in AllFisheries.Index())
            fishery.Index = index;
        foreach (var fishery in fisheries.All)
        foreach (var one in fishery.FishWithMysteries)
            one.Fishery = fishery;
        foreach (var fishery in fisheries.All)
        foreach (var lure in fishery.Lures)
            lure.Fishery = fishery;
        // A lure that names its fishery belongs there, whoever else lists it.
        foreach (var lure in lures.All)
            if (fisheries.Get(lure.FisheryId, canBeNull: true) is { } own)
                lure.Fishery = own;
    }
}
