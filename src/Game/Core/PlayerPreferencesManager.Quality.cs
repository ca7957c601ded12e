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

    /// <summary>None where it was found by measuring, or not yet.</summary>
    public QualityLevel ChosenQuality => Preferences.QualityIsChosen ? QualityLevel : QualityLevel.NONE;

    public bool IsQualityStabilized =>
        Preferences.QualityIsChosen
        || Preferences.QualityAdaptationStability >= LiveContent.Settings.QualityAdapt.RequiredStabilityLevel;

    /// <summary>By the player. None forgets what was found until now.</summary>
    public void ChooseQuality(QualityLevel level)
    {
        Preferences.Lock();
        Preferences.QualityIsChosen = level != QualityLevel.NONE;
        Forget();
        Preferences.QualityLevel = level.ToString();
        Preferences.Unlock();
    }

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
        // Drivers rename their cards now and then: what the player has chosen himself outlasts that.
        if (Preferences is { GraphicsCard: not null, QualityIsChosen: false })
            Forget();
        Preferences.GraphicsCard = card;
        Preferences.Unlock();
    }

    void Forget()
    {
        Preferences.QualityLevel = nameof(QualityLevel.NONE);
        Preferences.QualityAdaptationStability = Preferences.QualityAdaptationFlickering = 0;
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
