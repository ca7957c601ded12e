using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>What is heard of a fight.</summary>
public sealed class MinigameSoundController
{
    /// <summary>The combo has so many notes; then it stays on the last.</summary>
    const int ComboNotes = 8;

    public void PlayThrowingSound()
    {
        Sound.PlaySoundEffect(SoundName.ROAD_IN);
        Sound.PlaySoundEffect(SoundName.LINE_IN);
    }

    public void StopThrowingSound() => Sound.StopSoundEffect(SoundName.LINE_IN);

    public void PlayPullInSound() => Sound.PlaySoundEffect(SoundName.LINE_OUT, true);

    public void StopPullInSound()
    {
        Sound.StopSoundEffect(SoundName.LINE_OUT);
        PlayFishOutSplashSound();
    }

    public void PlayFishOutSplashSound() => Sound.PlaySoundEffect(SoundName.FISH_OUT_SPLASH);

    public void StopMinigameSounds()
    {
        Sound.StopReelSoundMinigame();
        Sound.StopSoundEffect(SoundName.MONSTERS_AMBIENT);
        Sound.StopSoundEffect(SoundName.LINE_IN);
        Sound.StopSoundEffect(SoundName.LINE_OUT);
    }

    /// <summary>The reel turns faster the more its tension is off the middle.</summary>
    public void OnFrame(in FightFrame frame)
    {
        if (frame.Status == MinigameStatus.FIGHTING)
            Sound.ModifyReelSound((MathF.Sqrt(frame.ReelTension * frame.ReelTension + 0.25f) + 1) / 2);
    }

    public void OnEvent(FightEvent happened)
    {
        switch (happened.Kind)
        {
            case FightEventKind.StatusChanged:
                OnStatus((MinigameStatus)happened.Value);
                break;
            case FightEventKind.LureSplash:
                StopThrowingSound();
                Sound.PlaySoundEffect(SoundName.FISH_IN_SPLASH);
                break;
            case FightEventKind.FirstStrike:
                Sound.PlaySoundEffect(SoundName.MINIGAME_STRIKE);
                Sound.PlayReelSoundMinigame();
                break;
            case FightEventKind.Leap:
                PlayFishOutSplashSound();
                break;
            case FightEventKind.Damage:
                Sound.PlaySmall("damage");
                break;
            case FightEventKind.ComboGrew:
                Sound.PlaySmall($"combo-{Math.Min((int)happened.Value, ComboNotes)}");
                break;
            case FightEventKind.ComboFull:
                Sound.PlaySmall("combo-full");
                break;
            case FightEventKind.TensionTooLow or FightEventKind.TensionTooHigh:
                Sound.PlaySoundEffect(SoundName.MINIGAME_WARRNING);
                break;
        }
    }

    void OnStatus(MinigameStatus status)
    {
        switch (status)
        {
            case MinigameStatus.WAIT_FOR_ACTION:
                Sound.PlaySoundEffect(SoundName.FISH_IN_BAIT);
                break;
            case MinigameStatus.PULL_IN:
                Sound.StopReelSoundMinigame();
                PlayPullInSound();
                break;
            case MinigameStatus.PULL_OUT:
                StopMinigameSounds();
                Sound.PlaySoundEffect(SoundName.SWOOSH_1);
                StopPullInSound();
                break;
            case MinigameStatus.FINISHED or MinigameStatus.CANCELED or MinigameStatus.END:
                StopMinigameSounds();
                break;
        }
    }
}
