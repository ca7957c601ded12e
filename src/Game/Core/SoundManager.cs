using Tarnhook.Content;

namespace Tarnhook;

public partial class Game
{
    public SoundManager SoundManager { get; private set; } = null!;
}

/// <summary>Plays the effects, the reel of a fight, and the air and the music of a place.</summary>
public sealed class SoundManager : AbstractGameManager, ISoundManager
{
    const float ambientVolume = 1;

    /// <summary>The air of the place while windows cover it.</summary>
    const float menuAmbientVolume = 0.6f;
    const float fadeOutDuration = 1.2f;

    /// <summary>The music beside a fight, and below a fanfare.</summary>
    const float musicInFight = .63f;
    const float musicUnderFanfare = .4f;

    readonly Speaker ambientSource = new()
    {
        Loop = true,
        Group = "ambient",
        Volume = 0,
    };
    readonly Speaker reelAudioSource = new() { Loop = true };
    readonly SoundEffects effects = new();
    readonly Music music = new();

    PlayerPreferences? preferences;
    float? musicVolume;
    SoundContentModel? currentAmbient;
    float ambientLevel = ambientVolume;
    float fadeFrom;
    float fadeTo;
    float fadeTime = fadeOutDuration;

    public override void OnCreated()
    {
        base.OnCreated();
        Sound.Setup(this);
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        preferences = Game.PlayerPreferencesManager.Preferences;
        preferences.Register(ApplyPreferences);
        ApplyPreferences();
        Desktop.Focus += OnFocus;
    }

    /// <summary>Now there is time to read the effects, so that none comes late.</summary>
    public override void OnGamePreloaded()
    {
        base.OnGamePreloaded();
        SoundLibrary.Preload();
    }

    public override void UpdateManager()
    {
        base.UpdateManager();
        effects.Update(Clock.RealDelta);
        music.Level =
            effects.PlaysFanfare ? musicUnderFanfare
            : Game.FishingManager.IsMinigameRunning ? musicInFight
            : 1;
        music.Update(Clock.RealDelta);
        if (fadeTime >= fadeOutDuration)
            return;
        fadeTime += Clock.RealDelta;
        ambientSource.Volume = float.Lerp(fadeFrom, fadeTo, Math.Clamp(fadeTime / fadeOutDuration, 0, 1));
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        Sound.Setup(null);
        preferences?.Unregister(ApplyPreferences);
        Desktop.Focus -= OnFocus;
        PlayAmbient(null);
        music.Stop();
        reelAudioSource.Stop();
        effects.StopAll();
    }

    public void PlayReelSoundMinigame()
    {
        reelAudioSource.Clip = SoundLibrary.Get("reel");
        reelAudioSource.Play();
    }

    public void StopReelSound() => reelAudioSource.Stop();

    public void ModifyReelSound(float modifier) =>
        reelAudioSource.Pitch = Math.Clamp(1.8f * modifier - 0.65f, 0.5f, 1.3f);

    public void PlaySoundEffect(SoundName soundName, bool loopable)
    {
        if (soundName != SoundName.NONE)
            effects.Play(SoundLibrary.FileOf(soundName), loopable);
    }

    public void PlaySmall(string file, float pitch = 1) => effects.Play(file, false, pitch);

    public void StopSoundEffect(SoundName soundName) => effects.Stop(SoundLibrary.FileOf(soundName));

    public void PlaySfx(Speaker audioSource)
    {
        audioSource.Group = "effects";
        if (audioSource.Clip is not null)
            audioSource.Play();
    }

    /// <summary>The air of a place, and its music if there is any of the same name.</summary>
    public void PlayAmbient(SoundContentModel? ambient)
    {
        if (ambient == currentAmbient)
            return;
        currentAmbient = ambient;
        ambientSource.Stop();
        if (ambientSource.Clip is { } old)
            AssetFiles.Release(old);
        ambientSource.Clip = null;
        music.Choose(ambient?.Clip.DefaultModel.AssetName);
        if (ambient is not null)
            MainThread.Forget(Start(ambient));
    }

    public void AmbientVolumeChange(AmbientVolumeOption option)
    {
        ambientLevel = option == AmbientVolumeOption.Menu ? menuAmbientVolume : ambientVolume;
        FadeSound((currentAmbient?.Volume ?? 0) * ambientLevel);
    }

    public void MuteAudio() => Audio.Volume = 0;

    public void UnmuteAudio() => Audio.Volume = 1;

    /// <summary>Behind other windows the game is silent.</summary>
    void OnFocus(bool has) => ApplyPreferences();

    void ApplyPreferences()
    {
        Audio.Volume = preferences!.SoundEnabled && Desktop.HasFocus ? 1 : 0;
        music.IsEnabled = preferences.MusicEnabled;
        // Whoever moves its slider hears what he sets.
        if (musicVolume is { } before && before != preferences.MusicVolume)
            music.Wake();
        musicVolume = preferences.MusicVolume;
        Audio.SetGroup("effects", preferences.EffectsVolume);
        Audio.SetGroup("music", preferences.MusicVolume);
        Audio.SetGroup("ambient", preferences.AirVolume);
    }

    async Task Start(SoundContentModel ambient)
    {
        await Frames.Calm();
        var clip = await AssetFiles.LoadAsync<SoundClip>(ambient.Clip.DefaultModel.Path);
        // The player may be elsewhere by now, or have left and come back before it was read.
        if (clip is null || ambient != currentAmbient || ambientSource.Clip is not null)
        {
            if (clip is not null)
                AssetFiles.Release(clip);
            return;
        }
        ambientSource.Clip = clip;
        ambientSource.Pitch = ambient.Pitch;
        ambientSource.Volume = 0;
        ambientSource.Play();
        FadeSound(ambient.Volume * ambientLevel);
    }

    void FadeSound(float targetVolume) => (fadeFrom, fadeTo, fadeTime) = (ambientSource.Volume, targetVolume, 0);
}
