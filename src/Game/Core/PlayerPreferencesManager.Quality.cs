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

    /// <summary>The player may have brought his folder from another machine: what was right there says nothing here.</summary>
    internal void MeetCard()
    {
        if (Screen.HasCard)
            MeetCard(Screen.Card);
    }

    internal void MeetCard(string card)
    {
        if (card == Preferences.GraphicsCard)
            return;
        Preferences.Lock();
        if (Preferences.GraphicsCard is not null)
        {
            Preferences.QualityLevel = nameof(QualityLevel.NONE);
            Preferences.QualityAdaptationStability = Preferences.QualityAdaptationFlickering = 0;
        }
        Preferences.GraphicsCard = card;
        Preferences.Unlock();
    }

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
        MeetCard();
        if (!IsQualityStabilized)
            qualityAdapter = new(this, LiveContent.Settings.QualityAdapt.RequiredStabilityLevel);
        // Who has not chosen yet reels as the design wants it.
        if (string.IsNullOrEmpty(Preferences.MinigameMode))
            Preferences.MinigameMode = LiveContent.Settings.Minigame?.Id;
    }
}
