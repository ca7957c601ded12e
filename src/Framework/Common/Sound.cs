using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>The sounds that features ask for. Their files bear the names in small letters, with dashes.</summary>
public enum SoundName
{
    NONE = 0,
    SLIDE_IN_PANEL = 3,
    SLIDE_IN_GEAR = 4,
    SLIDE_OUT_GEAR = 5,
    FUSION = 7,
    VIBRATING_BOOSTER = 8,
    EXPLODING_BOOSTER = 9,
    OPENING_BOOSTER_COMMON = 10,
    OPENING_BOOSTER_RARE = 11,
    OPENING_BOOSTER_EPIC = 12,
    OPENING_BOOSTER_MYTHICAL = 13,
    FISH_SPLASH = 14,
    FISH_OUT_SPLASH = 15,
    FISH_OUT_BONUS = 16,
    FISH_OUT_STAMP = 17,
    FISH_OUT_COUNTER = 18,
    FISH_IN_BAIT = 19,
    FISH_IN_SPLASH = 20,
    ROAD_IN = 21,
    LINE_IN = 22,
    LINE_OUT = 23,
    MINIGAME_WARRNING = 24,
    FAIL_WINDOW = 25,
    PVP_END_TICKING = 27,
    PVP_LOOSE = 28,
    PVP_MATCH_START = 29,
    PVP_OPPONENT_FOUND = 30,
    PVP_SEARCH_LOOP = 31,
    PVP_WIN_SPLASH = 32,
    PVP_WIN_DONG = 33,
    BOOSTER_CARD_REVEAL = 34,
    ACHIEVEMENT_COMPLETE = 35,
    COLLECT_PRICE = 38,
    GAIN_HC = 39,
    GAIN_SC = 40,
    GAIN_XL = 42,
    LEVEL_UP = 43,
    LURE_UPGRADE = 44,
    LURE_USE = 45,
    PRICE_FANFARE_1 = 46,
    PRICE_FANFARE_2 = 47,
    PRICE_FANFARE = 48,
    LEVEL_UP_COUNTER = 50,
    SWOOSH_1 = 53,
    TICK_TOCK = 54,
    SOUND_FISH_LINE_ALARM = 63,
    OPENING_BOOSTER_LEGENDARY = 64,
    OPENING_BOOSTER_SPECIAL = 65,
    SPIN_WHEEL_LOOP = 66,
    SPIN_WHEEL_END = 67,
    SPIN_WHEEL_SHOWING = 68,
    SPIN_WHEEL_SHOW_WINDOW = 69,
    GAIN_EC = 70,
    BINGO_OPEN_WINDOW = 71,
    BINGO_HIGHLIGHT_WITHOUT_CONFIRMATION = 72,
    BINGO_HIGHLIGHT_WITH_CONFIRMATION = 73,
    BINGO_LINE_FINISHED = 74,
    BINGO_FINISHED = 75,
    GENERIC_WINDOW_LOADER_SHOW_WINDOW = 76,
    CLAIM_REWARD = 77,
    OPEN_BOOSTER_SUMMARY = 78,
    MINIGAME_BOSS_ENCOUNTER = 79,
    MINIGAME_INSTA_CATCH_ADDED = 80,
    VIP_POINTS_OBTAINED = 81,
    BOAT_MOVEMENT = 82,
    MINIGAME_STRIKE = 83,
    MONSTERS_AMBIENT = 84,
}

/// <summary>How much of the air of a place is heard.</summary>
public enum AmbientVolumeOption
{
    FisheryView = 0,
    Menu = 1,
}

/// <summary>Whoever plays the game's sounds.</summary>
public interface ISoundManager
{
    void PlayReelSoundMinigame();
    void StopReelSound();

    /// <param name="modifier">0 for a slow reel, 1 for a fast one</param>
    void ModifyReelSound(float modifier);
    void PlaySoundEffect(SoundName soundName, bool loopable);
    void StopSoundEffect(SoundName soundName);
    void PlaySfx(Speaker audioSource);
    void AmbientVolumeChange(AmbientVolumeOption option);

    /// <summary>A small sound that needs no name of its own, by its file.</summary>
    /// <param name="pitch">Twice as high is 2.</param>
    void PlaySmall(string file, float pitch = 1);
}

/// <summary>The game's sounds, from anywhere. Silent while nobody plays them.</summary>
public static class Sound
{
    static ISoundManager? soundManager;

    public static void Setup(ISoundManager? manager) => soundManager = manager;

    public static void PlayReelSoundMinigame() => soundManager?.PlayReelSoundMinigame();

    public static void StopReelSoundMinigame() => soundManager?.StopReelSound();

    public static void ModifyReelSound(float pitchModifier) => soundManager?.ModifyReelSound(pitchModifier);

    public static void PlaySoundEffect(SoundName soundName, bool loopable = false) =>
        soundManager?.PlaySoundEffect(soundName, loopable);

    public static void StopSoundEffect(SoundName soundName) => soundManager?.StopSoundEffect(soundName);

    public static void PlaySfx(Speaker audioSource) => soundManager?.PlaySfx(audioSource);

    public static void AmbientVolumeChange(AmbientVolumeOption option) => soundManager?.AmbientVolumeChange(option);

    /// <inheritdoc cref="ISoundManager.PlaySmall"/>
    public static void PlaySmall(string file, float pitch = 1) => soundManager?.PlaySmall(file, pitch);
}
