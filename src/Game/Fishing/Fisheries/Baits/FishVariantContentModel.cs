using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>Another look of a fish, worth more stars.</summary>
/// <param name="order">Its place among the variants of the fish.</param>
public sealed class FishVariantContentModel(FishContentModel fish, FishVariantProto proto, int order)
{
    public string Id => proto.id;
    public int StarBonus => proto.starsBonus;
    public string TranslationId => proto.translationId;
    public AssetBundleEntryModel? Icon { get; } =
        proto.icon is { } icon ? AssetBundleEntryModel.Create(icon) : fish.LargeIcon;
    public AssetBundleEntryModel? Model { get; } =
        proto.model is { } model ? AssetBundleEntryModel.Create(model) : fish.AssetModel;
    public AssetBundleEntryModel Badge { get; } = AssetBundleEntryModel.Create(proto.badge);
    public bool Enabled => proto.enabled;
    public bool OverrideAlbumMaterial => IsOverrideMaterialDefined(proto);
    public AssetBundleEntryModel? AlbumMaterial { get; } =
        IsOverrideMaterialDefined(proto) ? AssetBundleEntryModel.Create(proto.albumOverrideMaterial) : null;
    public int Order => order;

    public static bool IsOverrideMaterialDefined(FishVariantProto proto) =>
        proto.albumOverrideMaterial is { bundleName.Length: > 0, assetName.Length: > 0 };
}

/// <summary>The variants that a bait can bring.</summary>
public sealed class FishVariantDrawingConfigurationContentModel(FishVariantDrawingConfigurationProto proto)
{
    public IReadOnlyList<FishVariantDrawingWeight> DrawingWeights => proto.drawingWeights;
}

/// <summary>Whether there are variants at all, and which bait to take for each.</summary>
public sealed class FishVariantSettingsContentModel
{
    public FishVariantSettingsContentModel(FishVariantsSettingsProto proto)
    {
        Enabled = proto.variantsEnabled;
        VariantToRecommendedBaitLevel = proto.variantToRecommendedBait.ToDictionarySafe(
            entry => entry.variantId,
            entry => (int)entry.baitLevel
        );
    }

    public bool Enabled { get; }
    public IReadOnlyDictionary<string, int> VariantToRecommendedBaitLevel { get; }
}
