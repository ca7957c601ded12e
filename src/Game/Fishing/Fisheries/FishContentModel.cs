using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A species of fish.</summary>
public class FishContentModel : ModelItemContentModel
{
    readonly FishProto proto;
    string? nameText;
    string? starMeterRewardsId;
    string? customFishAssetsId;
    FishAssetsContentModel? customFishAssets;
    OrderedDictionary<string, FishVariantContentModel>? variants;

    public FishContentModel(FishProto proto)
        : base(proto.id, proto.id, proto.iconAssetBundleEntry, proto.iconAssetBundleEntry, proto.modelAssetBundleEntry)
    {
        this.proto = proto;
        var size = proto.sizeOnScreen ?? throw new ContentLookupException($"Fish {proto.id} has no size on screen");
        MinFishSizeOnScreen = size.min;
        MaxFishSizeOnScreen = size.max;
        if (!Enum.TryParse<FishRarity>(proto.rank, out var rarity))
            throw new ContentLookupException($"Fish {proto.id} has the unknown rank \"{proto.rank}\"");
        Rarity = rarity;
        Tags = [.. proto.tags?.tagsList ?? []];
        HasVariant = proto.fishVariants.Exists(v => v.enabled);
        if (proto.customRarity is { rarityColorsIdSpecified: true } custom)
        {
            HasCustomRarity = true;
            CustomRarityColorsId = custom.rarityColorsId;
            CustomRarityNamePhraselId = custom.rarityNamePhraselId;
        }
    }

    public int Hp => proto.hp;
    public bool IsBoss => proto.isBoss;
    public FishRarity Rarity { get; }
    public float MaxFishWeight => proto.maxWeight;
    public float MinFishWeight => MaxFishWeight * LiveContent.Settings.MinFishWeight;
    public float MinFishSizeOnScreen { get; }
    public float MaxFishSizeOnScreen { get; }
    public float ComboSizeZone => proto.comboSizeZone;
    public string InfoTranslationId => proto.infoTranslationId;
    public string DescriptionTranslationId => proto.descriptionTranslationId;
    public int MaxPoints => proto.maxPoints;
    public bool HasVariant { get; }

    /// <summary>Other looks of it, those that are switched off too. Of two with one id the first counts.</summary>
    public IReadOnlyDictionary<string, FishVariantContentModel> Variants => variants ??= BuildVariants();
    public List<string> Tags { get; }

    /// <summary>
    /// The texts of its tags, each of which may be the key of its own. Its rarity and its water stand beside them anyway.
    /// </summary>
    public List<string> TagKeys => [.. Tags.Select(KeyOf).OfType<string>()];
    public string MysteriousFishDisplayRewardId => proto.mysteriousFishDisplayRewardId;
    public AssetBundleEntryModel? AlbumMaterial =>
        proto.albumMaterialEntry is { } entry ? AssetBundleEntryModel.Create(entry) : null;
    public bool HasCustomRarity { get; }
    public string? CustomRarityColorsId { get; set; }
    public string? CustomRarityNamePhraselId { get; set; }

    /// <summary>The text key of what its rarity is called.</summary>
    public string RarityNamePhrasel =>
        CustomRarityNamePhraselId ?? LiveContent.GetFishRarity(Rarity.ToRarityId()).RarityNamePhraselId;

    /// <summary>Its own, or those of its rarity.</summary>
    public FishRarityColorsContentModel RarityColours =>
        HasCustomRarity && CustomRarityColorsId is { } own
            ? LiveContent.GetFishRarityColors(own)
            : LiveContent.GetRarityColors(Rarity);

    /// <summary>Where it lives.</summary>
    public FisheryContentModel? Fishery { get; set; }

    /// <summary>The lure made for it.</summary>
    public LureContentModel? Lure { get; set; }

    public override AssetBundleEntryModel? LargeIcon
    {
        get => customFishAssets is { FishIcon: { IsValid: true } own } ? own : base.LargeIcon;
        set => base.LargeIcon = value;
    }

    public override AssetBundleEntryModel? AssetModel
    {
        get => customFishAssets is { AssetModel: { IsValid: true } own } ? own : base.AssetModel;
        set => base.AssetModel = value;
    }

    public new AssetBundleEntryModel? SmallIcon => LargeIcon;
    public string NameText => nameText ??= Phrasel.GetPhrasel(TranslationId);

    /// <summary>What its sizes bring, or none.</summary>
    public StarMeterRewardsContentModel? StarMeterRewards => LiveContent.GetStarMeterRewards(starMeterRewardsId);

    public void UpdateStarMeterRewards(string? id) => starMeterRewardsId = id;

    public void OverrideAssets(
        AssetBundleEntryModel? model,
        AssetBundleEntryModel? smallIcon,
        AssetBundleEntryModel? largeIcon
    ) => Setup(smallIcon, largeIcon, model);

    /// <summary>Another look for a while; none gives the fish its own again.</summary>
    public void SetCustomFishAssetModel(string? id)
    {
        if (id == customFishAssetsId)
            return;
        customFishAssets = string.IsNullOrEmpty(id) ? null : LiveContent.GetFishAssets(id);
        customFishAssetsId = id;
    }

    /// <summary>The name of a variant, or of the fish itself.</summary>
    public string GetName(string? variantId) =>
        GetTranslation(variantId) is var key && key != TranslationId ? Phrasel.GetPhrasel(key) : NameText;

    public string GetTranslation(string? variantId) =>
        GetVariant(variantId) is { TranslationId.Length: > 0 } variant ? variant.TranslationId : TranslationId;

    public FishVariantContentModel? GetVariant(string? id) =>
        string.IsNullOrEmpty(id) ? null : Variants.GetValueOrDefault(id);

    string? KeyOf(string tag) =>
        ((string[])["tag." + tag, tag]).FirstOrDefault(key =>
            key != Fishery?.Id && !string.IsNullOrEmpty(Phrasel.GetPhraselWithDefault(key, ""))
        );

    OrderedDictionary<string, FishVariantContentModel> BuildVariants()
    {
        var built = new OrderedDictionary<string, FishVariantContentModel>();
        foreach (var (order, variant) in proto.fishVariants.Index())
            built.TryAdd(variant.id, new(this, variant, order));
        return built;
    }
}

/// <summary>Another look of a fish.</summary>
public sealed class FishAssetsContentModel(FishAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel FishIcon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public AssetBundleEntryModel AssetModel { get; } = AssetBundleEntryModel.Create(proto.model);
}

/// <summary>A rarity with its name and place in the album.</summary>
public sealed class FishRarityContentModel(FishRarityProto proto)
{
    public string Id => proto.id;
    public int OrderInAlbum => proto.orderInAlbum;
    public string RarityNamePhraselId => proto.rarityNamePhrasel;
    public string RarityColorsId => proto.rarityColorsId;
}

/// <summary>The colours of a rarity. One that is missing is magenta, so that somebody sees it.</summary>
public sealed class FishRarityColorsContentModel(FishRarityColorsProto proto)
{
    public string Id => proto.id;
    public Colour FishColor { get; } = Read(proto.fishColor);
    public Colour LureColor { get; } = Read(proto.lureColor);
    public Colour RodColor { get; } = Read(proto.rodColor);
    public Colour SkillColor { get; } = Read(proto.skillColor);
    public Colour SkillFrameColor { get; } = Read(proto.skillFrameColor);
    public Colour RarityBackgroundColor { get; } = Read(proto.rarityBackgroundColor);
    public Colour RarityNameBackgroundColor { get; } = Read(proto.rarityNameBackgroundColor);

    static Colour Read(string code) => string.IsNullOrWhiteSpace(code) ? new(1, 0, 1) : Colour.Hex(code);
}

/// <summary>A size class of caught fish.</summary>
public sealed class FishSizeCategoryContentModel(FishSizeCategoryProto proto)
{
    public string Id => proto.id;
    public string TranslationId => proto.translation;
    public FishSize FishSize { get; } = Enum.Parse<FishSize>(proto.id, ignoreCase: true);
    public int StarsCount => (int)FishSize + 1;

    /// <summary>What it counts for the fishery's stars.</summary>
    public int StarPoints => proto.stars;
}

/// <summary>A fish whose catches count for an event.</summary>
public sealed class FishScoreTrackingContentModel(FishScoreTrackingProto proto)
{
    public string Id { get; set; } = proto.id;
    public string FishId => proto.fishId;
}
