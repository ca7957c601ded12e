using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Catches;

namespace Tarnhook.Gear;

/// <summary>A lure: the fish it brings, and what each of its levels costs and does.</summary>
public class LureContentModel : ILiveContentResolveStage
{
    /// <summary>Stands in place of a fish for a water's own lure, which brings any.</summary>
    const string OwnLureOfFishery = "fishery.lure";
    static readonly List<string> emptyTagsList = [];

    readonly LureProto proto;
    string? nameText;
    AssetBundleEntryModel? assetModel;
    AssetBundleEntryModel? largeIcon;
    LureAssetsContentModel? customLureAssets;
    string? customLureAssetsId;
    FishContentModel? fish;
    LureUpgradeContentModel[]? upgrades;

    public LureContentModel(LureProto proto, int index)
    {
        this.proto = proto;
        Index = index;
        FisheryId = proto.fisheryId;
        if (!Enum.TryParse<LureRarity>(proto.rank, out var rarity))
            throw new ContentLookupException($"Lure {proto.id} has the unknown rank \"{proto.rank}\"");
        Rarity = rarity;
        SellPrice = proto.sellPrice is { } price ? new(price) : null;
        NavigationPopup = proto.navigationPopup is { } ways ? new(ways) : null;
    }

    /// <summary>A lure of a water that the server describes.</summary>
    public LureContentModel(LureDynamicModel record, FisheryContentModel fishery, FishContentModel? fish)
        : this(DynamicRecords.ToProto(record), index: 0)
    {
        (Fishery, this.fish) = (fishery, fish);
        upgrades = [.. record.upgradeIds.Select(_ => new LureUpgradeContentModel()).DefaultIfEmpty(new())];
    }

    public string Id => proto.id;
    public string TranslationId => proto.translationId;
    public string LureInstantBuySettingsId => proto.lureInstantBuySettingsId;
    public string StarsPerLureUpgradeLevelId => proto.starsPerLureUpgradeLevelId;

    /// <summary>The way to its card in the album, for a lure that a pack names.</summary>
    public ShortcutContentModel? ToCardsAlbumShortcut { get; set; }
    public FishContentModel? Fish =>
        fish ??= proto.fishId is "" or OwnLureOfFishery ? null : LiveContent.GetFish(proto.fishId);
    public FisheryContentModel? Fishery { get; set; }
    public string FisheryId { get; set; }
    public bool IsTimeLimited => proto.isTimeLimited;
    public bool IsUseAmountLimited => proto.isConsumable;
    public LureRarity Rarity { get; }
    public SinglePriceContentModel? SellPrice { get; }

    /// <summary>Ways to its copies, where they are others than those to most lures.</summary>
    public NavigationPopupContentModel? NavigationPopup { get; }

    /// <summary>Its place in the design data, which orders the album.</summary>
    public int Index { get; }
    public List<string> Tags => Fish?.Tags ?? emptyTagsList;

    /// <summary>The first is the lure as it is found, and always there.</summary>
    public LureUpgradeContentModel[] Upgrades =>
        upgrades ??= [
            .. UpgradeIds
                .Select(id =>
                    LiveContent.FindLureUpgrade(id) is { } known
                        ? new LureUpgradeContentModel(known, Fish)
                        : new LureUpgradeContentModel()
                )
                .DefaultIfEmpty(new()),
        ];

    public string RawNameText => Fish?.TranslationId ?? Fishery?.NoNumberTranslationId ?? "";
    public string NameText => nameText ??= Phrasel.GetPhrasel(TranslationId, Phrasel.GetPhrasel(RawNameText));
    public AssetBundleEntryModel? FishIcon => LargeIcon;
    public AssetBundleEntryModel? LargeIcon =>
        customLureAssets is { LargeIcon.IsValid: true }
            ? customLureAssets.LargeIcon
            : largeIcon ??= AssetBundleEntryModel.Create(proto.largeIconAssetBundleEntry);
    public AssetBundleEntryModel? AssetModel =>
        customLureAssets is { AssetModel.IsValid: true }
            ? customLureAssets.AssetModel
            : assetModel ??= AssetBundleEntryModel.Create(proto.modelAssetBundleEntry);

    IEnumerable<string> UpgradeIds =>
        proto.lureUpgradesConfigIdSpecified
            ? LiveContent.GetLureUpgradesConfigContentModel(proto.lureUpgradesConfigId).Upgrades
            : proto.listOfUpgrades;

    public void Resolve()
    {
        if (Fish is { } own)
            own.Lure = this;
    }

    /// <summary>Another look for a while; none gives the lure its own again.</summary>
    public void SetCustomLureAssetModel(string? id)
    {
        if (id == customLureAssetsId)
            return;
        customLureAssets = string.IsNullOrEmpty(id) ? null : LiveContent.GetLureAssets(id);
        customLureAssetsId = id;
    }

    public void OverrideIcon(AssetBundleEntryModel icon) => largeIcon = icon;

    public void OverrideModel(AssetBundleEntryModel model) => assetModel = model;

    public void CreateCardsAlbumShortcut() =>
        ToCardsAlbumShortcut = ShortcutContentModel.ToCardAlbum(Fish?.Id, Id, Fishery?.Id);

    public Colour GetRarityColor() =>
        Fish is { HasCustomRarity: true, CustomRarityColorsId: { } colours }
            ? LiveContent.GetFishRarityColors(colours).LureColor
            : LiveContent.GetRarityColors(Rarity).LureColor;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Id} ({Rarity})");
}

/// <summary>One level of a lure: what the step to it takes, and the fish to expect there.</summary>
public class LureUpgradeContentModel
{
    /// <summary>A level of which nothing is known.</summary>
    public LureUpgradeContentModel() => FusionQuantity = 2;

    public LureUpgradeContentModel(LureUpgradeProto proto, FishContentModel? fish)
    {
        UpgradePrice = new(proto.fusionPrice);
        Probability = proto.probablity * 100;
        FusionQuantity = proto.fusionQuantity;
        FusionExpReward = proto.fuseExpReward;
        UsesGain = proto.usesGain;
        var share = GetMeanWeightValue(proto, LiveContent.Settings);
        Weight = share * (fish?.MaxFishWeight ?? 100);
        Points = share * (fish?.MaxPoints ?? 100);
    }

    public PriceContentModel UpgradePrice { get; } = new(new PriceModelProto());

    /// <summary>In per cent.</summary>
    public float Probability { get; }

    /// <summary>Kilograms; for a water's own lure per cent of the heaviest fish.</summary>
    public float Weight { get; }
    public int FusionQuantity { get; }
    public int FusionExpReward { get; }

    /// <summary>So often a lure from the dark can be used for all the copies that the step takes.</summary>
    public int UsesGain { get; }
    public float Points { get; }

    /// <summary>The share of the heaviest fish to expect.</summary>
    public static float GetMeanWeightValue(LureUpgradeProto proto, SettingsContentModel settings) =>
        FishWeight.Mean(
            proto.meanWeight,
            proto.weightStandardDeviation,
            settings.MinFishWeight,
            settings.AddedFishWeight
        );
}

/// <summary>Another look of a lure.</summary>
public sealed class LureAssetsContentModel(LureAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel LargeIcon { get; } = AssetBundleEntryModel.Create(proto.largeIcon);
    public AssetBundleEntryModel AssetModel { get; } = AssetBundleEntryModel.Create(proto.model);
}

/// <summary>A lure that a pack of cards is sure to hold.</summary>
public sealed class LureAmountContentModel : IComparable<LureAmountContentModel>, IModel
{
    public LureAmountContentModel(LureContentModel lure, int amount)
    {
        LureContentModel = lure;
        Amount = amount;
        lure.CreateCardsAlbumShortcut();
    }

    public LureContentModel LureContentModel { get; }
    public int Amount { get; }

    public int CompareTo(LureAmountContentModel? other) =>
        LureContentModel.Rarity.CompareTo(other?.LureContentModel.Rarity ?? LureRarity.BASIC);
}

/// <summary>Steps that several lures share.</summary>
public sealed class LureUpgradesConfigContentModel(LureUpgradesConfigProto proto)
{
    public string Id => proto.id;
    public IReadOnlyList<string> Upgrades => proto.upgrades;
}

/// <summary>How many stars a lure shows at each of its levels.</summary>
public sealed class StarsPerLureUpgradeLevelContentModel(StarsPerLureUpgradeLevelProto proto)
{
    public string Id => proto.id;

    /// <summary>The stars of a level; past the last one those of the last.</summary>
    public int GetStars(int level) =>
        (int)((proto.lureLevels.Find(l => l.lureLevel == level) ?? proto.lureLevels.LastOrDefault())?.stars ?? 0);
}
