using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

public enum BossCollectionType
{
    Regular = 1,
    Special = 2,
}

/// <summary>From when on there is an album of bosses.</summary>
public sealed class BossCollectionSettingsContentModel(BossCollectionsSettingsProto proto)
{
    public string Id => proto.id;
    public bool Enabled => proto.enabled;
    public uint EnabledFromLevel => proto.enabledFromLevel;

    /// <summary>What a fight with a boss is paid with.</summary>
    public string ResourceId => proto.resourceId;
}

/// <summary>Bosses that belong together.</summary>
public sealed class BossCollectionContentModel(BossCollectionProto proto)
{
    public string Id => proto.id;
    public string Name => proto.name;
    public string Story => proto.story;
    public uint Order => proto.order;
    public BossCollectionType Type { get; } =
        Enum.IsDefined((BossCollectionType)proto.type)
            ? (BossCollectionType)proto.type
            : throw new ArgumentOutOfRangeException(nameof(proto), proto.type, null);
    public AssetBundleEntryModel Image { get; } = AssetBundleEntryModel.Create(proto.image);
    public IReadOnlyList<BossCollectionEntryContentModel> Entries { get; } =
    [.. proto.entries.Select(entry => new BossCollectionEntryContentModel(entry))];
    public IReadOnlyList<BossCollectionThresholdContentModel> Thresholds { get; } =
    [.. proto.thresholds.Select(threshold => new BossCollectionThresholdContentModel(threshold))];
    public bool Enabled { get; } = !proto.enabledSpecified || proto.enabled;
}

/// <summary>The place of a boss.</summary>
public sealed class BossCollectionEntryContentModel(BossCollectionEntryProto proto)
{
    /// <summary>That of the boss.</summary>
    public string Id => proto.id;
    public string StoryText => proto.storyText;

    /// <summary>Empty: the boss has a picture of its own.</summary>
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create();
}

/// <summary>A reward for so many of them.</summary>
public sealed class BossCollectionThresholdContentModel(BossCollectionThresholdProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public string RewardId => proto.rewardId;
    public string RewardTranslationId => proto.rewardTranslationId;
    public uint RequiredEntriesNo => proto.requiredEntriesNo;
}

/// <summary>All that an album has.</summary>
public sealed record BossCollectionProfileContentModel(IReadOnlyList<BossCollectionContentModel> Collections);
