using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>What a catch is compared with.</summary>
public enum SonarMode
{
    INVALID = 0,
    SOLO_FISHING = 1,
    PVP = 2,
    BONANZA = 3,
}

/// <summary>The sonar shows before the strike what is on the hook.</summary>
public sealed class SonarSettingsContentModel(SonarSettingsProto proto)
{
    public List<SonarColorSettingsContentModel> ColorSettings { get; } =
    [.. proto.colorSettingsList.Select(colors => new SonarColorSettingsContentModel(colors))];

    /// <summary>Seconds until it is seen again after a press on "Next", where it can't look by itself.</summary>
    public float CancelDelay { get; } = proto.cancelDelay;
    public bool ShowNextButton { get; } = proto.showNextButton;
    public bool NewSonarEnabled { get; } = proto.newSonarEnabled;
    public float NewSonarDelay { get; } = proto.newSonarDelayDuration;
    public float NextButtonDelay { get; } = proto.nextButtonDelayDuration;
    public bool BacktrackEnabled { get; } = proto.backtrackEnabled;

    public bool TryGetColorSettingsForSonarMode(
        SonarMode gameMode,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out SonarColorSettingsContentModel? gameModeColorSettings
    ) => (gameModeColorSettings = ColorSettings.Find(colors => colors.SonarMode == gameMode)) is not null;

    /// <summary>Colour codes for better and worse catches; an empty one is white.</summary>
    public sealed class SonarColorSettingsContentModel(SonarColorSettingsProto proto)
    {
        public SonarMode SonarMode { get; set; } = proto.minigameMode.ToContentModel();
        public string BetterResultColor { get; set; } = proto.betterResultColor;
        public string BackgroundBetterResultColor { get; set; } = proto.betterFishBackgroundColor;
        public string WorseResultColor { get; set; } = proto.worseResultColor;
        public string WrongResultFishColor { get; set; } = proto.wrongFishResultColor;
    }
}

/// <summary>The sonar that asks for the next fish by itself.</summary>
public sealed class AutoSonarSettingsContentModel(AutoSonarSettingsProto? proto)
{
    /// <summary>Without a pace it would hold the bite back and never look.</summary>
    public readonly bool Enabled = proto is { enabled: true, autosonarFrequency: > 0 };

    /// <summary>Seconds between two uses.</summary>
    public readonly float AutoSonarFrequency = proto is null ? 0 : 60f / proto.autosonarFrequency;
    public readonly int MinSonarCount = proto?.minSonarCount ?? 0;
    public readonly bool EnabledInNonCompetitiveFishing = proto?.enabledInNonCompetitiveFishing ?? false;
}

/// <summary>The fights of free fishing, by the control that the player prefers.</summary>
public static class MinigameMode
{
    public const string SLIDER = "orginal.linear";
    public const string BUTTON = "orginal.button";
}

/// <summary>The records name the modes of the sonar twice.</summary>
public static class MinigameFishingGameModeHelper
{
    public static SonarMode ToContentModel(this SonarColorSettingsProto.MinigameModeProto mode) => Known((int)mode);

    public static SonarMode ToContentModel(this StartFishingReply.MinigameMode mode) => Known((int)mode);

    static SonarMode Known(int mode) =>
        mode is >= 1 and <= 3 ? (SonarMode)mode : throw new ArgumentOutOfRangeException(nameof(mode));
}
