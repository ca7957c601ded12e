using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The collection of stars for fish of every size.</summary>
public sealed class StarMeterSettingsContentModel(StarMeterSettingsProto proto)
{
    public bool Enabled => proto.enabled;
    public bool ShowTutorialAfterFirstVisitStarMeterWindow => proto.showTutorialAfterFirstVisitStarMeterWindow;
    public bool AchievedThresholdNotificationEnabled => proto.showThresholdAchievedNotification;
    public float AchievedThresholdNotificationTime => proto.thresholdAchievedNotificationTime;
    public bool LineOnMinigameOutcomeEnabled => proto.lineOnMinigameOutcomeEnabled;
    public bool MainscreenWidgetEnabled => proto.mainscreenWindgetEnabled;
    public bool ClaimAllButtonEnabled => proto.claimAllButtonEnabled;
}

/// <summary>How battle royale finds and shows its players.</summary>
public sealed class BattleRoyaleSettingsContentModel(BattleRoyaleSettingsProto message)
{
    /// <summary>In seconds.</summary>
    public float TimeBetweenMatchingPing { get; } = message.millisBetweenMatchingPing * 0.001f;
    public bool ShowPlayerLevelOnMatching => message.showPlayerLevelOnMatching;
    public bool ShowPlayerLevelOnSummary => message.showPlayerLevelOnSummary;
}

/// <summary>The times of survival fishing, in seconds.</summary>
public sealed class SurvivalSkirmishSettingsContentModel(SurvivalSkirmishSettingsProto proto)
{
    public float TimeBetweenMatchingPing => proto.timeBetweenPingMatching;
    public float OpponentFishShowTime => proto.opponentFishShowTime;
    public float OpponentFishingFailShowTime => proto.opponentFishingFailShowTime;
    public float FishPresentationTime => proto.fishPresentationTime;
}

/// <summary>The ways to fish that can have several lines out at once.</summary>
public enum GameModeType
{
    FREE_FISHING = 0,
    DUEL = 1,
    SKIRMISH = 2,
    BATTLE_ROYAL = 3,
}

/// <summary>The button for several lines, where there is but one.</summary>
public enum MultiFishingButtonType
{
    Hidden = 1,
    Locked = 2,
}

/// <summary>Where a player may have several lines out.</summary>
public sealed class MultiFishingSettingsContentModel(MultiFishingSettingsProto proto)
{
    public MultiFishingButtonType DisabledFeatureButton => (MultiFishingButtonType)proto.disabledFeatureButton;
    public IReadOnlyDictionary<GameModeType, bool> MultiFishingModeEnabled { get; } =
        new Dictionary<GameModeType, bool>
        {
            [GameModeType.FREE_FISHING] = proto.multiFishingEnabled?.freeFishing ?? false,
            [GameModeType.DUEL] = proto.multiFishingEnabled?.duel ?? false,
            [GameModeType.SKIRMISH] = proto.multiFishingEnabled?.skirmish ?? false,
            [GameModeType.BATTLE_ROYAL] = proto.multiFishingEnabled?.battleRoyal ?? false,
        };
    public bool IsEnabled => MultiFishingModeEnabled.Values.Contains(true);
}
