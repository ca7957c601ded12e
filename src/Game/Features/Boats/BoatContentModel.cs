using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Boats;

/// <summary>A boat as the design has it.</summary>
public sealed class BoatContentModel(BoatProto proto)
{
    public string Id => proto.id;

    /// <summary>Its first paint.</summary>
    public string DefaultSkinId => proto.defaultSkinId;

    /// <summary>What she is without any paint.</summary>
    public AssetBundleEntryModel? Asset { get; } =
        proto.asset is { } asset ? AssetBundleEntryModel.Create(asset) : null;
    public IReadOnlyDictionary<int, BoatLevelContentModel> Levels { get; } =
        proto
            .upgrades.OrderBy(upgrade => upgrade.upgradeIndex)
            .Select(upgrade => new BoatLevelContentModel(upgrade))
            .ToDictionarySafe(level => level.BoatLevel, level => level);
}

/// <summary>A level of a boat. Where it has parts, the player chooses one of them.</summary>
public sealed class BoatLevelContentModel(BoatUpgradeProto proto)
{
    public int BoatLevel => proto.upgradeIndex;
    public int RequiredFisheryPower => proto.requiredFisheryPowerLevel;
    public IReadOnlyList<BoatPartContentModel> Parts { get; } =
        proto.parts.ConvertAll(part => new BoatPartContentModel(part));
    public bool HasParts => Parts.Count > 0;
}

public sealed class BoatPartContentModel(BoatPartProto proto)
{
    public string Id => proto.id;

    /// <summary>The part alone.</summary>
    public AssetBundleEntryModel? Icon { get; } = proto.icon is { } icon ? AssetBundleEntryModel.Create(icon) : null;
}

public sealed class BoatGlobalSettingsContentModel(BoatGlobalSettingsProto? proto)
{
    public bool Enabled => proto is { enabled: true };
}
