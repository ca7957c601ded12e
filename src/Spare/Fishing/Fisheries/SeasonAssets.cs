using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

// How things look while a season lasts. What a season has no picture for keeps its own.

/// <summary>The season pass.</summary>
public sealed class SeasonBattlePassAssetsContentModel(SeasonBattlePassAssetsProto proto)
{
    public AssetBundleEntryModel? MainscreenIcon { get; } = proto.mainscreenIcon.OrNone;
    public AssetBundleEntryModel? Background { get; } = proto.background.OrNone;
}

/// <summary>A pack of cards.</summary>
public sealed class SeasonBoosterAssetsContentModel(SeasonBoosterAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel? SmallIcon { get; } = proto.smallIcon.OrNone;
    public AssetBundleEntryModel? LargeIcon { get; } = proto.largeIcon.OrNone;
    public AssetBundleEntryModel? Model { get; } = proto.model.OrNone;
}

/// <summary>A chest of the clan.</summary>
public sealed class SeasonClanChestAssetsContentModel(SeasonClanChestAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel? Icon { get; } = proto.icon.OrNone;
}

/// <summary>An event of the clan.</summary>
public sealed class SeasonClanEventAssetsContentModel(SeasonClanEventAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel? Icon { get; } = proto.icon.OrNone;
    public AssetBundleEntryModel? Thumbnail { get; } = proto.thumbnail.OrNone;
}

/// <summary>An event, or one set of its rewards.</summary>
public sealed class SeasonEventAssetsContentModel(SeasonEventAssetsProto proto)
{
    public string Id => proto.id;

    /// <summary>None when it is for the whole event.</summary>
    public string? ThresholdSetId => proto.thresholdSet.Length > 0 ? proto.thresholdSet : null;
    public AssetBundleEntryModel? Icon { get; } = proto.icon.OrNone;
    public AssetBundleEntryModel? Thumbnail { get; } = proto.thumbnail.OrNone;
    public AssetBundleEntryModel? Background { get; } = proto.background.OrNone;
    public AssetBundleEntryModel? BackgroundNew { get; } = proto.backgroundNew.OrNone;
    public string BackgroundColor => proto.backgroundColor;
}

/// <summary>A water.</summary>
public sealed class SeasonFisheryAssetsContentModel(SeasonFisheryAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel? SmallIcon { get; } = proto.smallIcon.OrNone;
    public AssetBundleEntryModel? LargeIcon { get; } = proto.largeIcon.OrNone;
    public AssetBundleEntryModel? FeaturedIcon { get; } = proto.featuredIcon.OrNone;
    public AssetBundleEntryModel? Model { get; } = proto.model.OrNone;
}

/// <summary>A lure.</summary>
public sealed class SeasonLureAssetsContentModel(SeasonLureAssetsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel? LargeIcon { get; } = proto.largeIcon.OrNone;
    public AssetBundleEntryModel? Model { get; } = proto.model.OrNone;
}
