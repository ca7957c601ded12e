using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>How the program loads and what it reports about that.</summary>
public sealed class OptimizationSettingsContentModel(OptimizationSettingsProto? proto)
{
    public bool OptimizeSplashScreenLoading { get; set; } = proto?.optimizeSplashScreenLoading ?? false;
    public bool VerboseLoggingEnabled { get; set; } = proto?.enableVerboseLogging ?? false;
    public bool UseTransactionsForWindowsLoading { get; set; } = proto?.useTransactionsForWindowsLoading ?? false;
    public float WindowsLoadingTransactionSampleRate { get; set; } = proto?.windowsLoadingTransactionSampleRate ?? 0;
    public bool LoadWindowsInSyncMode { get; set; } = proto?.loadWindowsInSyncMode ?? false;
    public bool UseTransactionForRequest { get; set; } = proto?.useTransactionForRequest ?? false;
    public bool UseTransactionForLoading { get; set; } = proto?.useTransactionForLoading ?? false;
    public float RequestsTransactionsSampleRate { get; set; } = proto?.requestsTransactionsSampleRate ?? 0;
    public bool UseBackgroundPreloadingForInitWindows { get; set; } =
        proto?.useBackgroundPreloadingForInitWindows ?? false;
    public bool AwaitPreloadingIsSyncForInitWindows { get; set; } = proto?.awaitPreloadingIsSyncForInitWindows ?? false;
    public bool UseAsyncLoadingSettings { get; set; } = proto?.useAsyncLoadingSettings ?? false;
    public bool UseSyncLoadingForStartScene { get; set; } = proto?.useSyncLoadingForStartScene ?? false;
}

/// <summary>What one level of quality needs and brings.</summary>
public sealed class QualityLevelContentModel(QualityLevelProto proto) : IComparable<QualityLevelContentModel>
{
    public QualityLevel QualityLevel => (QualityLevel)proto.level;
    public string AssetBundleVariant => proto.assetBundleVariant;
    public int TargetFrameRate => proto.targetFrameRate;
    public string IosDevice => proto.iosDevice;

    /// <summary>In megabytes; 0 where any graphics card will do.</summary>
    public int MinimalGpuRam => proto.minimalGpuRam;

    /// <summary>The simplest first.</summary>
    public int CompareTo(QualityLevelContentModel? other) =>
        QualityLevel.CompareTo(other?.QualityLevel ?? QualityLevel.NONE);
}

/// <summary>The guidance for new players.</summary>
public sealed class FtueSettingsContentModel(FtueSettingsProto proto)
{
    public bool Enabled { get; set; } = proto.enabled;
    public bool FtueEnabled { get; set; } = proto.ftueEnabled;

    /// <summary>The last level that it goes on for.</summary>
    public int FtueEnabledTill { get; set; } = proto.ftueMaxLevelThreshold;
}

/// <summary>How often and to what a player may change the name.</summary>
public sealed class PlayerNameChangeSettingsContentModel(PlayerNameChangeSettings proto)
{
    public int MaxAllowedChanges => proto.maxAllowedChanges;
    public bool PopupEnabled => proto.popupEnabled;
    public int PopupCoolDown => proto.popupCoolDown;
    public string RewardId => proto.rewardId;
    public MinMaxModel NameLength { get; } = new(proto.nameLength);
    public AssetBundleEntryModel Character { get; } = AssetBundleEntryModel.Create(proto.character);
}

/// <summary>Other icons for the program itself.</summary>
public sealed class CustomIconSettingsContentModel(CustomIconSettingsProto proto)
{
    public bool Enabled => proto.enabled;
    public string[] Icons { get; } = [.. proto.icons];
    public string CustomIcon => proto.customIcon;
}
