using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the sonar tells of one hooked fish, until the fight begins.</summary>
public sealed class SonarModel : UpdatableModel
{
    const string TAG = "Sonar";
    const string DEFAULT_COLOR_STRING = "#FFFFFF";

    bool isActive;

    public SonarModel(MinigameModel minigame)
    {
        Minigame = minigame;
        minigame.StatusChanged.Add(OnMinigameStatusChanged);
        OnMinigameStatusChanged(minigame.Status);
    }

    public MinigameModel Minigame { get; }
    public SonarMode SonarMode { get; private set; }
    public int MinPoints { get; private set; }
    public int MaxPoints { get; private set; }

    /// <summary>The player's lure for this fish, if he has one.</summary>
    public LureModel? Lure { get; private set; }
    public SonarResultType Result { get; private set; } = SonarResultType.NONE;
    public string BetterColor { get; private set; } = DEFAULT_COLOR_STRING;
    public string BackgroundBetterColor { get; private set; } = DEFAULT_COLOR_STRING;
    public string WorseColor { get; private set; } = DEFAULT_COLOR_STRING;
    public string WrongFishColor { get; private set; } = DEFAULT_COLOR_STRING;
    public DreamFishingModel DreamFishing { get; } = new();
    public string FishVariantId { get; private set; } = "";
    public bool UseNewSonar { get; private set; }
    public bool IsInfiniteSonarEnabled { get; private set; }
    public bool AutoSonarActive { get; private set; }
    public bool WasActive { get; private set; }
    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            WasActive |= value;
        }
    }
    public AssetBundleEntryModel? Icon => Lure?.LargeIcon;

    public void Update(StartFishingFishInfo fish, BackpackModel? backpack, SonarMode sonarMode)
    {
        if (sonarMode == SonarMode.INVALID)
            throw new InvalidOperationException();
        SonarMode = sonarMode;
        (MinPoints, MaxPoints) = (fish.minPoints, fish.maxPoints);
        IsActive = fish.minPointsSpecified && fish.maxPointsSpecified;
        Lure =
            IsActive && fish.id != "" && LiveContent.GetFish(fish.id, canBeNull: true)?.Lure is { } lure
                ? backpack?.TryGetLure(lure.Id)
                : null;
        (Result, UseNewSonar, FishVariantId) = (fish.sonarResultType, fish.useNewSonar, fish.fishVariantId);
        UpdateColoring();
        DreamFishing.Update(fish.dreamFishing);
        NotifyChanged();
    }

    public void SetAutoSonarActiveState(bool active) => AutoSonarActive = active;

    public void SetupInfiniteSonar(bool enabled) => IsInfiniteSonarEnabled = enabled;

    public void HideAndDeactivate() => isActive = AutoSonarActive = false;

    public override void Dispose()
    {
        Minigame.StatusChanged.Remove(OnMinigameStatusChanged);
        base.Dispose();
    }

    void UpdateColoring()
    {
        if (!LiveContent.SonarSettings.TryGetColorSettingsForSonarMode(SonarMode, out var colors))
            Log.Error($"Could not find color settings for game mode {SonarMode} in sonar settings", TAG);
        BetterColor = Or(colors?.BetterResultColor);
        BackgroundBetterColor = Or(colors?.BackgroundBetterResultColor);
        WorseColor = Or(colors?.WorseResultColor);
        WrongFishColor = Or(colors?.WrongResultFishColor);

        static string Or(string? color) => string.IsNullOrEmpty(color) ? DEFAULT_COLOR_STRING : color;
    }

    void OnMinigameStatusChanged(MinigameStatus status)
    {
        if (status is MinigameStatus.INSTANT_FISHING or MinigameStatus.FIGHTING or MinigameStatus.FINISHED)
            HideAndDeactivate();
    }
}
