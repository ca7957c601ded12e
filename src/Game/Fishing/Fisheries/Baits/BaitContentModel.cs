using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>Goes on the hook beside the lure, and may bring a fish that looks unlike the others of its kind.</summary>
public sealed class BaitContentModel(BaitProto proto) : ModelItemContentModel(proto.id, proto.translationId)
{
    /// <summary>The lures that it works with.</summary>
    public IReadOnlyList<RarityEnumProto> Rarities => proto.targetRarity;
    public int Level => (int)proto.level;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public float ChangeBonus => proto.fishVariantChance;

    /// <summary>So many of these make one of the next level; -1 for the last.</summary>
    public int RequiredAmountToUpgrade => proto.requiredAmountToUpgrade;
    public float DefaultComboBonusFraction => proto.defaultComboBonusFraction;
    public bool Enabled => proto.enabled;
    public string FishVariantDrawingConfigurationId => proto.fishVariantDrawingConfigurationId;
}

/// <summary>What baits of one level can do.</summary>
public sealed class BaitLevelContentModel(BaitLevelProto proto)
{
    public string Id => proto.id;
    public int Level => (int)proto.level;
    public float ChancesForVariant1 => proto.chancesForVariant1;
    public float ChancesForVariant2 => proto.chancesForVariant2;
    public string TranslationId => proto.translationId;
}

/// <summary>A thing that a reward can hold: a bait.</summary>
public sealed class ProBaitElementContentModel(BaitContentModel bait) : PackElementContentModel(bait)
{
    public override PackElementType Type => PackElementType.BAIT_PE;
    public override string TranslationId => bait.TranslationId;
    public override AssetBundleEntryModel? SmallIcon => bait.Icon;
    public override AssetBundleEntryModel? LargeIcon => bait.Icon;
}
