using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>How one score is drawn from many simulated catches.</summary>
public enum GearManagerScoreCalculationType
{
    Percentile = 1,
    Mode = 2,
    Median = 3,
    Mean = 4,
}

/// <summary>How a score is found. The server may name others.</summary>
public enum GearManagerScoreType
{
    Simulated = 2,
}

/// <summary>The windows that can show how well a lure is expected to do.</summary>
public enum FishScoreTargetWindow
{
    FishAlbum = 1,
    LureUpgrade = 2,
}

/// <summary>Whether lures are given a score, and which bonuses count for it.</summary>
public sealed class GearManagerSettingsContentModel(GearManagerSettingsProto proto)
{
    GearManagerScoreSettingsContentModel? fishAlbumScoreSettings;
    GearManagerScoreSettingsContentModel? lureUpgradeWindowScoreSettings;

    public GearManagerWeightBonusesSettingsContentModel? WeightBonusesSettings { get; } =
        proto.weightBonusesSettings is { } bonuses ? new(bonuses) : null;
    public bool FishAlbumScoreEnabled => proto.fishAlbumScoreEnabled;
    public string FishAlbumScoreSettingsId => proto.fishAlbumScoreSettingsId;
    public bool LureUpgradeWindowScoreEnabled => proto.lureUpgradeWindowScoreEnabled;
    public string LureUpgradeWindowScoreSettingsId => proto.lureUpgradeWindowScoreSettingsId;
    public AssetBundleEntryModel MainscreenGearLockedIcon { get; } =
        AssetBundleEntryModel.Create(proto.mainscreenGearLockedIcon);
    public bool WeightBonusSettingsEnabled => WeightBonusesSettings is { Enabled: true };
    public GearManagerScoreSettingsContentModel FishAlbumScoreSettings =>
        fishAlbumScoreSettings ??= LiveContent.GetGearManagerScoreSettings(FishAlbumScoreSettingsId);
    public GearManagerScoreSettingsContentModel LureUpgradeWindowScoreSettings =>
        lureUpgradeWindowScoreSettings ??= LiveContent.GetGearManagerScoreSettings(LureUpgradeWindowScoreSettingsId);

    public GearManagerScoreSettingsContentModel GetSettings(FishScoreTargetWindow window) =>
        window switch
        {
            FishScoreTargetWindow.FishAlbum => FishAlbumScoreSettings,
            FishScoreTargetWindow.LureUpgrade => LureUpgradeWindowScoreSettings,
            _ => throw Unsupported(window),
        };

    public bool ScoreEnabledForWindow(FishScoreTargetWindow window) =>
        window switch
        {
            FishScoreTargetWindow.FishAlbum => FishAlbumScoreEnabled,
            FishScoreTargetWindow.LureUpgrade => LureUpgradeWindowScoreEnabled,
            _ => throw Unsupported(window),
        };

    static ArgumentException Unsupported(FishScoreTargetWindow window) => new($"Unsupported enum type {window}");
}

/// <summary>Bonuses to the weight of fish that the gear gives.</summary>
public sealed class GearManagerWeightBonusesSettingsContentModel(GearManagerWeightBonusesSettingsProto proto)
{
    public bool Enabled => proto.enabled;
    public GearManagerCompetitionModeContentModel CompetitionMode { get; } = new(proto.competitionMode ?? new());
}

/// <summary>Which bonuses count in a competition.</summary>
public sealed class GearManagerCompetitionModeContentModel(GearManagerCompetitionModeProto proto)
{
    public bool IncludeCompetitionLicenceBonus => proto.includeCompetitionLicenceBonus;
    public bool IncludeCompetitionSkillTreeBonus => proto.includeCompetitionSkillTreeBonus;
}

/// <summary>A score that a window can show.</summary>
public sealed class GearManagerScoreSettingsContentModel(GearManagerScoreSettingsProto proto)
{
    public string Id => proto.id;
    public GearManagerScoreType ScoreType => (GearManagerScoreType)proto.scoreType;
    public GearManagerScoreParamsContentModel ScoreParams { get; } = new(proto.scoreParams ?? new());
    public string ScorePhraselId => proto.scorePhraselId;
    public string ScoreTooltipPhraselId => proto.scoreTooltipPhraselId;
}

/// <summary>How a score is calculated.</summary>
public sealed class GearManagerScoreParamsContentModel(GearManagerScoreParamsProto proto)
{
    public GearManagerScoreCalculationType CalculationType => (GearManagerScoreCalculationType)proto.calculationType;
    public int ScorePercentage => proto.scorePercentage;
    public float Interval => Math.Max(1, proto.interval);
}
