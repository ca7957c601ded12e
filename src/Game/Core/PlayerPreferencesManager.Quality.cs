using Tarnhook.Content;
using Tarnhook.Rendering.Quality;

namespace Tarnhook;

// The quality that has proved right on this machine. It takes some starts of the game until it counts as settled.
public partial class PlayerPreferencesManager : IAdaptable<QualityLevel>
{
    QualityAdapter? qualityAdapter;

    /// <summary>None until one was found.</summary>
    public QualityLevel QualityLevel
    {
        get => Enum.TryParse<QualityLevel>(Preferences.QualityLevel, out var level) ? level : QualityLevel.NONE;
        set
        {
            if (qualityAdapter is null || IsQualityStabilized)
                Preferences.QualityLevel = value.ToString();
            else
                qualityAdapter.SetLevel(value);
        }
    }

    public bool IsQualityStabilized =>
        Preferences.QualityAdaptationStability >= LiveContent.Settings.QualityAdapt.RequiredStabilityLevel;

    int IAdaptable<QualityLevel>.Flickering
    {
        get => Preferences.QualityAdaptationFlickering;
        set => Preferences.QualityAdaptationFlickering = value;
    }

    int IAdaptable<QualityLevel>.Stability
    {
        get => Preferences.QualityAdaptationStability;
        set => Preferences.QualityAdaptationStability = value;
    }

    bool IAdaptable<QualityLevel>.LastMoveWasDown
    {
        get => Preferences.QualityAdaptationLastChangeWasDown;
        set => Preferences.QualityAdaptationLastChangeWasDown = value;
    }

    QualityLevel IAdaptable<QualityLevel>.Level
    {
        get => QualityLevel;
        set => Preferences.QualityLevel = value.ToString();
    }

    public override void OnGameModelAvailable()
    {
        base.OnGameModelAvailable();
        if (!IsQualityStabilized)
            qualityAdapter = new(this, LiveContent.Settings.QualityAdapt.RequiredStabilityLevel);
        // Who has not chosen yet reels as the design wants it.
        if (string.IsNullOrEmpty(Preferences.MinigameMode))
            Preferences.MinigameMode = LiveContent.Settings.Minigame?.Id;
    }
}
