using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>A rod: where it belongs, its levels, and what its properties can be.</summary>
public class RodContentModel : ModelItemContentModel
{
    readonly RodProto? proto;
    readonly string? baseRodId;
    List<RodLevelContentModel>? levels;
    FisheryContentModel? fishery;
    RodContentModel? baseRod;

    public RodContentModel(RodProto proto)
        : base(proto.id, proto.translationId)
    {
        this.proto = proto;
        if (proto.levels.Count == 0)
            throw new ContentLookupException($"Rod {proto.id} has no level");
        if (proto.customRarity is { rarityColorsIdSpecified: true } custom)
        {
            HasCustomRarity = true;
            CustomRarityColorsId = custom.rarityColorsId;
            CustomRarityNamePhraselId = custom.rarityNamePhraselId;
            CustomRodTooltipPhraselId = custom.rodTooltipCustomDescription;
        }
    }

    /// <summary>A variant of another rod.</summary>
    protected RodContentModel(string id, string baseRodId)
        : base(id, "") => this.baseRodId = baseRodId;

    public bool HasCustomRarity { get; set; }
    public string? CustomRarityNamePhraselId { get; set; }
    public string? CustomRodTooltipPhraselId { get; set; }
    public string? CustomRarityColorsId { get; set; }

    public override string TranslationId
    {
        get => InternalRodContentModel?.TranslationId ?? base.TranslationId;
        set => base.TranslationId = value;
    }

    public string ExtendedGearId => InternalRodContentModel?.ExtendedGearId ?? proto!.extendedGearId;
    public FisheryContentModel? Fishery =>
        InternalRodContentModel?.Fishery
        ?? (fishery ??= proto is { fishery.Length: > 0 } ? LiveContent.GetFishery(proto.fishery) : null);
    public int LevelCount => InternalRodContentModel?.LevelCount ?? proto!.levels.Count;
    public IReadOnlyList<RodLevelContentModel> Levels => InternalRodContentModel?.Levels ?? (levels ??= BuildLevels());

    /// <summary>The rod that this one is a variant of.</summary>
    public RodContentModel? InternalRodContentModel =>
        baseRod ??= string.IsNullOrEmpty(baseRodId) ? null : LiveContent.GetRod(baseRodId);

    /// <summary>Levels count from 1.</summary>
    public RodLevelContentModel? GetLevel(int level) => level >= 1 && level <= LevelCount ? Levels[level - 1] : null;

    /// <summary>A variant looks like the rod it comes from.</summary>
    public void InitBaseRod()
    {
        if (InternalRodContentModel is not { } from)
            return;
        HasCustomRarity = from.HasCustomRarity;
        if (!HasCustomRarity)
            return;
        CustomRarityNamePhraselId = from.CustomRarityNamePhraselId;
        CustomRodTooltipPhraselId = from.CustomRodTooltipPhraselId;
        CustomRarityColorsId = from.CustomRarityColorsId;
    }

    List<RodLevelContentModel> BuildLevels()
    {
        var built = new List<RodLevelContentModel>(proto!.levels.Count);
        foreach (var level in proto.levels)
            built.Add(new(proto, level, built.Count + 1, FailAssets));
        return built;
    }

    void FailAssets(string assetName) =>
        throw new ContentLookupException(
            $"Rod : {Id} for : {Fishery?.Id} fishery, has missing asset for : {assetName} or rod assets are not defined"
        );
}

/// <summary>A variant of a rod whose properties are fixed.</summary>
public sealed class PredefinedRodContentModel(PredefinedRodProto proto) : RodContentModel(proto.id, proto.rodId)
{
    List<ForcedRodPropertyContentModel>? forcedProperties;

    public IReadOnlyList<ForcedRodPropertyContentModel> ForcedProperties =>
        forcedProperties ??= proto.properties.ConvertAll(p => new ForcedRodPropertyContentModel(p));
}

/// <summary>A property with its value.</summary>
public sealed class ForcedRodPropertyContentModel(ForcedPropertyProto proto)
{
    public RodPropertyContentModel Base { get; } = LiveContent.GetRodProperty(proto.id);
    public float Value => proto.value;
    public string TagsKey => Base.GetTargetsIds().FirstOrDefault() ?? "";
    public bool IsSuper => proto.isSuper;
}

/// <summary>Pictures of a rod for those who have none of their own.</summary>
public sealed class RodAssetContentModel(RodAssetsProto proto)
{
    public string Id { get; set; } = proto.id;
    public AssetBundleEntryModel IconTemplate { get; set; } = AssetBundleEntryModel.Create(proto.iconTemplate);
    public AssetBundleEntryModel LineTemplate { get; set; } = AssetBundleEntryModel.Create(proto.lineTemplate);
    public AssetBundleEntryModel ModelTemplate { get; set; } = AssetBundleEntryModel.Create(proto.modelTemplate);
    public AssetBundleEntryModel ModelShortTemplate { get; set; } =
        AssetBundleEntryModel.Create(proto.modelShortTemplate);
}

/// <summary>One level of a rod.</summary>
public sealed class RodLevelContentModel
{
    public RodLevelContentModel(RodProto rod, RodLevelProto level, int number, Action<string> missingAsset)
    {
        Value = number;
        MaxValue = rod.levels.Count;
        RodsRequiredToEvolve = level.rodsRequiredForEvolve;
        CriticalStrikeChance = level.criticalStrikeChance;
        ComboBonus = level.comboBonus;
        MaxCriticalStrikeChance = rod.levels.Max(l => l.criticalStrikeChance);
        MaxComboBonus = rod.levels.Max(l => l.comboBonus);
        AllPossibleProperties =
        [
            .. (LiveContent.FindRodPropertiesBasket(level.propertyBasket)?.properties ?? [])
                .Select(p => p.element)
                .Distinct()
                .Select(id => LiveContent.GetRodProperty(id, canBeNull: true))
                .OfType<RodPropertyContentModel>(),
        ];

        if (rod.assetTemplates is { } template)
        {
            SmallIcon = ForLevel(template.iconTemplate);
            AssetModel = ForLevel(template.modelTemplate);
            ShortAssetModel = ForLevel(template.modelShortTemplate);
            LineAssetModel = ForLevel(template.lineTemplate);
        }
        else
        {
            SmallIcon = Own(level.gearSmallIcon, "gearSmallIcon");
            AssetModel = Own(level.gearModel, "gearModel");
            ShortAssetModel = Own(level.gearModelShort, "gearModelShort");
            LineAssetModel = Own(level.gearLine, "gearLine");
        }

        AssetBundleEntryModel ForLevel(AssetBundleEntryProto? entry) =>
            AssetBundleEntryModel.Create(
                entry?.bundleName.Replace("{l}", number.ToString()),
                entry?.assetName.Replace("{l}", number.ToString())
            );

        AssetBundleEntryModel Own(AssetBundleEntryProto? entry, string name)
        {
            if (entry is null)
                missingAsset(name);
            return AssetBundleEntryModel.Create(entry);
        }
    }

    public int Value { get; }
    public int MaxValue { get; }
    public AssetBundleEntryModel SmallIcon { get; }
    public AssetBundleEntryModel AssetModel { get; private set; }
    public AssetBundleEntryModel ShortAssetModel { get; }
    public AssetBundleEntryModel LineAssetModel { get; }

    /// <summary>Other rods of this level that the step to the next one uses up.</summary>
    public int RodsRequiredToEvolve { get; }
    public float CriticalStrikeChance { get; }
    public float ComboBonus { get; }
    public float MaxCriticalStrikeChance { get; }
    public float MaxComboBonus { get; }
    public IReadOnlyList<RodPropertyContentModel> AllPossibleProperties { get; }

    public void OverrideModel(AssetBundleEntryModel model) => AssetModel = model;
}
