using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Village;

/// <summary>A house as it is thought out.</summary>
public sealed class HouseContentModel(HouseProto proto)
{
    public string Id => proto.id!;

    /// <summary>"MAIN_HOUSE", "FARM", "WORKSHOP" or "LIBRARY".</summary>
    public string Type { get; } = proto.type.ToString();
    public string TitleId => proto.titleId!;
    public string DescriptionId => proto.descriptionId!;

    /// <summary>Entry 0 leads to the first level.</summary>
    public List<HouseLevelContentModel> Levels { get; } =
    [.. proto.levels.Select(level => new HouseLevelContentModel(level))];
    public int Priority => proto.priority;
    public bool ShowIfUnavailable => proto.showIfUnavailable;
    public bool AccessibleDuringUpgrade => proto.accessibleDuringUpgrade;

    /// <summary>Where on the shore it stands; one that names no place has one of its own.</summary>
    public string PlacementId => string.IsNullOrEmpty(proto.placementId) ? Id : proto.placementId;
    public bool CountToUpgradeLimit => proto.countToUpgradeLimit;
    public bool NotifyWhenAvailable => proto.notifyWhenAvailable;
}

/// <summary>What one level of a house asks for, and how the house looks then.</summary>
public sealed class HouseLevelContentModel(HouseLevelProto proto)
{
    public int UpgradeTimeInSeconds => (int)proto.upgradeTimeInSeconds;

    /// <summary>For the whole time.</summary>
    public SinglePriceContentModel UpgradeSpeedUpPrice { get; } = new(proto.upgradeSpeedUpPrice!);
    public IReadOnlyList<SinglePriceContentModel> Price { get; } =
    [.. proto.upgradePrices.Select(price => new SinglePriceContentModel(price))];
    public LoadEntry Icon { get; } = Entry(proto.style?.icon);
    public LoadEntry Thumbnail
    {
        get => field.IsValid() ? field : Preview;
    } = Entry(proto.style?.thumbnail);
    public LoadEntry Preview { get; } = Entry(proto.style?.preview);
    public IReadOnlyList<string> ResearchFieldRequirementIds => proto.researchFieldRequirementIds;
    public IReadOnlyList<string> HouseRequirementIds => proto.houseRequirementIds;

    static LoadEntry Entry(AssetBundleEntryProto? picture) => AssetBundleEntryModel.Create(picture).ToDefaultEntry();
}

/// <summary>"That house has reached this level".</summary>
public sealed class HouseRequirementContentModel(HouseRequirementProto proto)
{
    public string Id => proto.id!;
    public string HouseId => proto.houseId!;
    public int Level => proto.level;
}

/// <summary>What a farm brings, and how fast.</summary>
public sealed class FarmContentModel(FarmProto proto)
{
    public string Id => proto.id!;
    public string ResourceId => proto.resourceId!;
    public List<FarmLevelStatsContentModel> LevelStats { get; } =
    [.. proto.stats.Select(stats => new FarmLevelStatsContentModel(stats))];
    public SinglePriceContentModel ProductionTimeUnitPrice { get; } = new(proto.productionTimeUnitPrice!);
}

public sealed class FarmLevelStatsContentModel(FarmLevelStatsProto? proto = null)
{
    public int StorageCap => (int)(proto?.storageCap ?? 0);

    /// <summary>At a time.</summary>
    public int ProducedResources => (int)(proto?.producedResources ?? 0);

    /// <summary>Seconds from one time to the next.</summary>
    public int TimeInterval => (int)(proto?.timeInterval ?? 0);
}

/// <summary>What holds for the whole village.</summary>
public sealed class VillageSettingsContentModel(VillageSettingsProto proto)
{
    /// <summary>Without houses there is no village.</summary>
    public bool Enabled => proto.enabled && LiveContent.AllHouseContentModels.Count > 0;
    public int UpdateSpeedUpPriceEverySeconds => (int)proto.updateSpeedUpPriceEverySeconds;

    /// <summary>What houses are built of.</summary>
    public IReadOnlyList<string> ResourceIds => proto.resourceIds;
    public int ParallelHouseUpgrades => (int)proto.parallelHouseUpgrades;
    public int ParallelFieldResearches => (int)proto.parallelFieldResearches;

    /// <summary>How much of a farm's time can be bought at once.</summary>
    public int ProductionTimeUnitInMinutes => (int)proto.farmResourcePurchaseTimeUnitInMinutes;
    public List<StoryBoardContentModel> StoryBoards { get; } =
    [.. proto.storyBoards.Select(board => new StoryBoardContentModel(board))];
    public SoundContentModel? Ambient { get; } = proto.ambient is { } air ? new(air) : null;
    public LoadEntry SceneLoadEntry { get; } = AssetBundleEntryModel.Create(proto.scene).ToDefaultEntry();
    public LoadEntry ScaffoldingLoadEntry { get; } =
        AssetBundleEntryModel.Create(proto.scaffolding).ToDefaultEntry("village/scaffold");

    /// <summary>Stars that only baits of the village can bring.</summary>
    public int StarsToHideIfVillageIsDisabled => 2;
    public bool VillageMainscreenWidgetEnabled => LiveContent.GetAbOption("villageMainscreenWidget", false);
}

/// <summary>A picture of the village's story.</summary>
public sealed class StoryBoardContentModel(StoryBoardProto proto)
{
    public string DescriptionId => proto.descriptionId!;
    public AssetBundleEntryModel Image { get; } = AssetBundleEntryModel.Create(proto.image);
}
