namespace Tarnhook;

/// <summary>What the player has chosen on this machine. Every change is told once.</summary>
public sealed class PlayerPreferences : UpdatableModel
{
    public const string DEFAULT_MEASUREMENT_SYSTEM = "metric_new";
    const int currentVersion = 1;

    int version;
    bool soundEnabled = true;
    string? measurementSystem = DEFAULT_MEASUREMENT_SYSTEM;
    string? minigameMode;
    bool vibrationsEnabled = true;
    bool musicEnabled = true;
    float effectsVolume = 1;
    float musicVolume = 1;
    float airVolume = 1;
    string? language;
    string? qualityLevel = "NONE";
    bool qualityIsChosen;
    string? graphicsCard;
    int qualityAdaptationStability;
    bool qualityAdaptationLastChangeWasDown;
    int qualityAdaptationFlickering;
    bool cancelledSocialLogin;
    bool vipStatusEnabled = true;

    public int Version
    {
        get => version;
        set => UpdateValue(ref version, value);
    }

    public bool SoundEnabled
    {
        get => soundEnabled;
        set => UpdateValue(ref soundEnabled, value);
    }

    /// <summary>"metric_new" or "imperial". The file spells it so.</summary>
    public string? MeasuremementSystem
    {
        get => measurementSystem;
        set => UpdateValue(ref measurementSystem, value);
    }

    /// <summary>How the player reels: the id of a minigame of the design data.</summary>
    public string? MinigameMode
    {
        get => minigameMode;
        set => UpdateValue(ref minigameMode, value);
    }

    public bool VibrationsEnabled
    {
        get => vibrationsEnabled;
        set => UpdateValue(ref vibrationsEnabled, value);
    }

    public bool MusicEnabled
    {
        get => musicEnabled;
        set => UpdateValue(ref musicEnabled, value);
    }

    /// <summary>From 0 to 1, as the two below.</summary>
    public float EffectsVolume
    {
        get => effectsVolume;
        set => UpdateValue(ref effectsVolume, value);
    }

    public float MusicVolume
    {
        get => musicVolume;
        set => UpdateValue(ref musicVolume, value);
    }

    /// <summary>Water, wind and birds.</summary>
    public float AirVolume
    {
        get => airVolume;
        set => UpdateValue(ref airVolume, value);
    }

    /// <summary>None until the player has chosen one.</summary>
    public string? Language
    {
        get => language;
        set => UpdateValue(ref language, value);
    }

    public string? QualityLevel
    {
        get => qualityLevel;
        set => UpdateValue(ref qualityLevel, value);
    }

    /// <summary>By the player, not by measuring.</summary>
    public bool QualityIsChosen
    {
        get => qualityIsChosen;
        set => UpdateValue(ref qualityIsChosen, value);
    }

    /// <summary>On which that level was found.</summary>
    public string? GraphicsCard
    {
        get => graphicsCard;
        set => UpdateValue(ref graphicsCard, value);
    }

    public int QualityAdaptationStability
    {
        get => qualityAdaptationStability;
        set => UpdateValue(ref qualityAdaptationStability, value);
    }

    public bool QualityAdaptationLastChangeWasDown
    {
        get => qualityAdaptationLastChangeWasDown;
        set => UpdateValue(ref qualityAdaptationLastChangeWasDown, value);
    }

    public int QualityAdaptationFlickering
    {
        get => qualityAdaptationFlickering;
        set => UpdateValue(ref qualityAdaptationFlickering, value);
    }

    public bool CancelledSocialLogin
    {
        get => cancelledSocialLogin;
        set => UpdateValue(ref cancelledSocialLogin, value);
    }

    public bool VipStatusEnabled
    {
        get => vipStatusEnabled;
        set => UpdateValue(ref vipStatusEnabled, value);
    }

    /// <summary>Brings a record of an older version up to date. The first version switches sound and music on once.</summary>
    public void ApplyPatches()
    {
        while (Version < currentVersion)
        {
            Version++;
            if (Version != 1)
                continue;
            Lock();
            SoundEnabled = true;
            MusicEnabled = true;
            Unlock();
        }
    }
}
