using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

public enum FisheryType
{
    REGULAR = 1,
    SEASONAL = 2,
}

public static class FisheryTypeConverter
{
    public static FisheryType FromProto(FisheryProto.FisheryTypeProto type) => (FisheryType)(int)type;

    public static FisheryType FromString(string type) => Enum.Parse<FisheryType>(type);
}

/// <summary>A place to fish: what it looks like, what lives there and when it opens.</summary>
public class FisheryContentModel : ModelItemContentModel, IComparable<FisheryContentModel>
{
    /// <summary>Orders fisheries by rank.</summary>
    public sealed class Comparer : IComparer<FisheryContentModel>
    {
        public int Compare(FisheryContentModel? x, FisheryContentModel? y)
        {
            Log.Assert(x is not null, "x == null");
            return x is null ? -1 : x.CompareTo(y);
        }
    }

    readonly FisheryProto proto;
    readonly Dictionary<string, LureContentModel> lures = [];
    List<FishContentModel>? fish;
    List<FishContentModel>? allFish;
    LureContentModel? defaultLure;
    ExtendedGearContentModel? extendedGear;
    List<FishContentModel>? bossIds;
    string? name;
    string? nameWithLevel;

    public FisheryContentModel(FisheryProto proto)
        : base(
            proto.id,
            proto.translationId,
            proto.smallIconAssetBundleEntry,
            proto.largeIconAssetBundleEntry,
            proto.modelAssetBundleEntry
        )
    {
        this.proto = proto;
        var level = proto.minimalLevel ?? throw new ContentLookupException($"Fishery {proto.id} has no minimal level");
        MinimalLevel = level.level;
        MinimalFishCaughtNumber = proto.requirements?.fishCaughtNumber ?? 0;
        Type = FisheryTypeConverter.FromProto(proto.type);
        FeaturedIcon = AssetBundleEntryModel.Create(proto.featuredIconAssetBundleEntry);
        Ambient = proto.ambient is { } ambient ? new(ambient) : null;
        AlbumMaterialProperties = new(proto.albumBackgroundMaterialSettings);
    }

    /// <summary>A water that the server describes. It has no species to list, only their lures.</summary>
    /// <exception cref="ArgumentException">Two of its lures have one id.</exception>
    public FisheryContentModel(FisheryDynamicModel record)
        : this(DynamicRecords.ToProto(record))
    {
        fish = allFish = bossIds = [];
        // Where it names no picture there is none, not an empty one.
        Setup(AssetBundleEntryModel.Create(record.smallIcon), AssetBundleEntryModel.Create(record.largeIcon), null);
        var species = record.fishes.ToDictionary(each => each.id, DynamicRecords.ToFish);
        foreach (var lure in record.lures)
            lures.Add(lure.id, new(lure, this, species.GetValueOrDefault(lure.fishId)));
        if (record.defaultLure is { } own)
            lures.Add(own.id, defaultLure = new(own, this, null));
    }

    public int Rank => proto.rank;
    public int Order => proto.order;

    /// <summary>Seconds for which a duel is fished here.</summary>
    public int DuelDuration => proto.duelDuration;
    public FisheryType Type { get; }
    public int MinimalLevel { get; }

    /// <summary>Fish that have to be landed before it opens, whatever the level.</summary>
    public int MinimalFishCaughtNumber { get; }
    public string DescriptionId => proto.descriptionId;
    public string NoNumberTranslationId => proto.noNumberTranslationId;
    public SoundContentModel? Ambient { get; }
    public bool IsIceFishery => proto.isIceFishery;
    public AssetBundleEntryModel FeaturedIcon { get; }
    public int ShowLevelForFishery => proto.showFisheryLevel;
    public bool CountFishRankToPowerScore => proto.countFishRankToPowerScore;
    public AlbumMaterialPropContentModel AlbumMaterialProperties { get; }
    public string AlbumMaterialSettingsId => proto.albumMaterialSettingsId;
    public AlbumMaterialSettingsContentModel? AlbumFishMaterialSettings =>
        AlbumMaterialSettingsId.Length > 0 ? LiveContent.GetAlbumMaterialSettings(AlbumMaterialSettingsId) : null;
    public string StarMeterId => proto.starMeterId;
    public StarMeterContentModel? StarMeter => LiveContent.GetStarMeter(StarMeterId);
    public string SkillTreeId => proto.skillTreeId;
    public SkillTreeContentModel? SkillTree => LiveContent.GetSkillTree(SkillTreeId);
    public bool StarsEnabled => LiveContent.Settings.StarsOnThumbnailEnabled;

    /// <summary>Its place among all fisheries, from 0 on.</summary>
    public int Index { get; set; }

    /// <summary>The species that anybody can meet there.</summary>
    public IReadOnlyList<FishContentModel> Fish =>
        fish ??= [.. FishWithMysteries.Where(each => each.Rarity != FishRarity.MYSTERIOUS)];

    /// <summary>Those of mysterious lures, too.</summary>
    public IReadOnlyList<FishContentModel> FishWithMysteries => allFish ??= FindFish();

    /// <summary>The water's own lure first, then that of each species.</summary>
    public IReadOnlyCollection<LureContentModel> Lures => lures.Values;
    public LureContentModel DefaultLure => defaultLure ??= LiveContent.GetLure(proto.defaultLure)!;
    public ExtendedGearContentModel? ExtendedGear =>
        extendedGear ??= LiveContent.GetExtendedGear(proto.eqId, canBeNull: true);

    /// <summary>Bosses that are always there.</summary>
    public IReadOnlyList<FishContentModel> BossIds =>
        bossIds ??= [
            .. proto
                .bossesData.Where(b => !b.isTemporary)
                .Select(b => LiveContent.GetFish(b.bossId, canBeNull: true))
                .OfType<FishContentModel>(),
        ];
    public int BossCount => BossIds.Count;
    public string? Name => name ??= TextOf(NoNumberTranslationId);
    public string? NameWithLevel => nameWithLevel ??= TextOf(TranslationId);

    public int CompareTo(FisheryContentModel? other) => Rank.CompareTo(other?.Rank ?? int.MinValue);

    /// <summary>Gathers its lures, once every fish knows its own.</summary>
    public void SetupLures()
    {
        if (lures.Count > 0)
            return;
        lures[DefaultLure.Id] = DefaultLure;
        foreach (var lure in FishWithMysteries.Select(f => f.Lure).OfType<LureContentModel>())
            lures[lure.Id] = lure;
    }

    /// <summary>What the sizes of a fish bring: its own rewards, else those of its rarity.</summary>
    public static string? GetStarMeterRewardsForFish(
        FishContentModel fish,
        IReadOnlyDictionary<FishRarity, string> byRarity,
        FisheryProto proto
    ) =>
        proto.starMeterForcedFishRewards.Find(r => r.fishId == fish.Id)?.sizeRewardsId
        ?? byRarity.GetValueOrDefault(fish.Rarity);

    List<FishContentModel> FindFish()
    {
        var byRarity = proto
            .starMeterFishRewards.Where(r => Enum.TryParse<FishRarity>(r.fishRank, out _))
            .ToDictionarySafe(r => Enum.Parse<FishRarity>(r.fishRank), r => r.sizeRewardsId);
        // One that the design has no more must not keep the others from their water.
        var found = proto
            .listOfFish.Distinct()
            .Select(id => LiveContent.GetFish(id, canBeNull: true))
            .OfType<FishContentModel>()
            .ToList();
        foreach (var one in found)
            one.UpdateStarMeterRewards(GetStarMeterRewardsForFish(one, byRarity, proto));
        return found;
    }

    static string? TextOf(string key) => key.Length > 0 ? Phrasel.GetPhrasel(key) : null;
}

/// <summary>What a fishery's scene is dressed in; the server can exchange it for a while.</summary>
public sealed class FisheryAssetsContentModel(
    AssetBundleEntryModel? model,
    AssetBundleEntryModel? smallIcon,
    AssetBundleEntryModel? largeIcon,
    SoundContentModel? ambient
)
{
    public FisheryAssetsContentModel(FisheryAssetsProto proto)
        : this(
            AssetBundleEntryModel.Create(proto.model),
            AssetBundleEntryModel.Create(proto.smallIcon),
            AssetBundleEntryModel.Create(proto.largeIcon),
            proto.ambient is { } sound ? new(sound) : null
        ) { }

    public FisheryAssetsContentModel(FisheryContentModel fishery)
        : this(fishery.AssetModel, fishery.SmallIcon, fishery.LargeIcon, fishery.Ambient) { }

    public AssetBundleEntryModel? Model => model;
    public AssetBundleEntryModel? SmallIcon => smallIcon;
    public AssetBundleEntryModel? LargeIcon => largeIcon;
    public SoundContentModel? Ambient { get; set; } = ambient;
}
