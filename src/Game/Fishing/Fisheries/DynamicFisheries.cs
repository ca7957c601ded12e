using Tarnhook.Assets;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>Waters that the server describes itself, as events have them. They stand beside those of the design.</summary>
public partial class FisheryManager
{
    readonly OrderedDictionary<string, FisheryModel> dynamicModels = [];

    /// <summary>In the order in which they were first told of.</summary>
    public virtual IReadOnlyCollection<FisheryModel> DynamicFisheryModels => dynamicModels.Values;

    void OnDynamicFisheries(FisheryDynamicModelNotification notification)
    {
        // One that can't be read must not keep the others away.
        foreach (var record in notification.models)
            Faults.Run(this, record, static (manager, record) => manager.Add(record));
        foreach (var packed in notification.modelsBytes)
            Faults.Run(
                this,
                packed,
                static (manager, packed) => manager.Add(Packed.Parse<FisheryDynamicModel>(packed))
            );
    }

    /// <summary>What is known of a water stays as it is.</summary>
    void Add(FisheryDynamicModel record)
    {
        if (dynamicModels.ContainsKey(record.id))
            return;
        var content = new FisheryContentModel(record);
        var model = dynamicModels[content.Id] = new(content, extendedGearModel: null, Player);
        model.UseOwnLures();
        if (Game.SeasonsManager.GetSeason(content.Id) is { } season)
            model.UpdateSeason(season);
    }
}

/// <summary>Such descriptions in the words of the design, so that everything else can take them for its own.</summary>
static class DynamicRecords
{
    public static FisheryProto ToProto(FisheryDynamicModel record) =>
        new()
        {
            id = record.id,
            translationId = record.titleId,
            noNumberTranslationId = record.titleNoNumberId,
            descriptionId = record.descriptionId,
            smallIconAssetBundleEntry = ToProto(record.smallIcon),
            largeIconAssetBundleEntry = ToProto(record.largeIcon),
            featuredIconAssetBundleEntry = ToProto(record.featuredIcon),
            rank = record.rank,
            order = record.order,
            type = Enum.Parse<FisheryProto.FisheryTypeProto>(record.type),
            minimalLevel = new() { level = record.requirements?.level ?? 0 },
            requirements = new() { fishCaughtNumber = record.requirements?.fishesCaught ?? 0 },
            albumMaterialSettingsId = record.albumMaterialSettingsId,
            albumBackgroundMaterialSettings = record.albumMaterialProperties is { } look
                ? new()
                {
                    skyColor = look.skyColor,
                    waterColor = look.waterColor,
                    bottomColor = look.bottomColor,
                    bottomTexture = ToProto(look.bottomTexture),
                }
                : null,
        };

    public static FishContentModel ToFish(FishDynamicModel record)
    {
        var fish = new FishContentModel(ToProto(record));
        var model = AssetBundleEntryModel.Create(record.model);
        fish.OverrideAssets(model, model, model);
        return fish;
    }

    static FishProto ToProto(FishDynamicModel record)
    {
        var fish = new FishProto
        {
            id = record.id,
            rank = record.rank,
            infoTranslationId = record.nameId,
            descriptionTranslationId = record.descriptionId,
            iconAssetBundleEntry = ToProto(record.model),
            modelAssetBundleEntry = ToProto(record.model),
            sizeOnScreen = new(),
            tags = new(),
        };
        fish.tags.tagsList.AddRange(record.tags);
        return fish;
    }

    /// <summary>Its levels are only counted: nobody can buy them.</summary>
    public static LureProto ToProto(LureDynamicModel record) =>
        new()
        {
            id = record.id,
            translationId = record.nameId,
            rank = record.rank,
            largeIconAssetBundleEntry = ToProto(record.largeIcon),
        };

    static AssetBundleEntryProto? ToProto(AssetBundle? asset) =>
        asset is null ? null : new() { bundleName = asset.bundleName, assetName = asset.assetName };
}
