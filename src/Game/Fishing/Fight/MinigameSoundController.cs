using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>What is heard of a fight.</summary>
public sealed class MinigameSoundController
{
    /// <summary>The combo has so many notes; then it stays on the last.</summary>
    const int ComboNotes = 8;

    readonly Dictionary<string, int> last = [];

    /// <summary>So near to breaking a line is heard.</summary>
    const float Groaning = .3f;

    /// <summary>Each answer in a row sounds a step higher, as far as this.</summary>
    const int HighestAnswer = 5;

    bool isComboFull;
    int answers;
    bool isGroaning;

    /// <summary>0 for the smallest fish, 1 for the largest: heavy ones sound deeper.</summary>
    public float FishSize { get; set; } = .5f;

    float Depth => 1.24f - .48f * FishSize;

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

    public void PlayFishOutSplashSound() => PlayAnother("fish-out-splash", Depth);

    /// <summary>The music of a landed fish: a phrase for each, the whole of it for one to remember, and a giant has its own.</summary>
    public void PlayCatch(bool isGreat, bool isGiant) =>
        Sound.PlaySmall(
            isGiant ? "catch-giant"
            : isGreat ? "catch"
            : "catch-small"
        );

    public void PlayGiant() => Sound.PlaySmall("giant-near");

    /// <summary>Something huge breathes down there, for fights with monsters. It is silent with the end of the fight.</summary>
    public void ToggleAmbient(bool isActive)
    {
        if (isActive)
            Sound.PlaySoundEffect(SoundName.MONSTERS_AMBIENT, true);
        else
            Sound.StopSoundEffect(SoundName.MONSTERS_AMBIENT);
    }

    public void StopMinigameSounds()
    {
        Sound.StopReelSoundMinigame();
        ToggleAmbient(false);
        Sound.StopSoundEffect(SoundName.LINE_IN);
        Sound.StopSoundEffect(SoundName.LINE_OUT);
    }

    /// <summary>The reel turns faster the more its tension is off the middle.</summary>
    public void OnFrame(in FightFrame frame)
    {
        if (frame.Status != MinigameStatus.FIGHTING)
            return;
        Sound.ModifyReelSound((MathF.Sqrt(frame.ReelTension * frame.ReelTension + 0.25f) + 1) / 2);
        var groans = frame is { LineBreakProgress: > Groaning, LineTension: > .5f } or { HangsByThread: true };
        if (groans && !isGroaning)
            Sound.PlaySoundEffect(SoundName.SOUND_FISH_LINE_ALARM);
        isGroaning = groans;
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
                PlayAnother("fish-in-splash");
                break;
            case FightEventKind.FirstStrike:
                Sound.PlaySoundEffect(SoundName.MINIGAME_STRIKE);
                Sound.PlayReelSoundMinigame();
                break;
            case FightEventKind.CriticalStrike:
                Sound.PlaySoundEffect(SoundName.MINIGAME_STRIKE);
                break;
            case FightEventKind.Nibble:
                Sound.PlaySmall("nibble");
                break;
            case FightEventKind.MoveBegan:
                if (SoundOf((FishMove)happened.Value) is { } move)
                    Sound.PlaySmall(move, Depth);
                break;
            case FightEventKind.MoveAnswered:
                Sound.PlaySmall("move-answered", MathF.Pow(2, Math.Min(answers++, HighestAnswer) / 12f));
                break;
            case FightEventKind.MoveMissed or FightEventKind.MoveDropped:
                answers = 0;
                Sound.PlaySmall("move-missed");
                break;
            case FightEventKind.Shook:
                Sound.PlaySmall("fish-shakes", Depth);
                break;
            case FightEventKind.Damage:
                PlayAnother("damage", Depth);
                break;
            // The last note of a full combo is its own.
            case FightEventKind.ComboGrew when !isComboFull:
                Sound.PlaySmall($"combo-{Math.Min((int)happened.Value, ComboNotes)}");
                break;
            case FightEventKind.ComboFull:
                isComboFull = true;
                Sound.PlaySmall("combo-full");
                break;
            case FightEventKind.TensionTooLow or FightEventKind.TensionTooHigh:
                Sound.PlaySoundEffect(SoundName.MINIGAME_WARRNING);
                break;
        }
    }

    static string? SoundOf(FishMove move) =>
        move switch
        {
            FishMove.Run => "fish-runs",
            FishMove.Dive => "fish-dives",
            FishMove.Leap => "fish-jump",
            FishMove.Turn => "fish-turns",
            _ => null,
        };

    /// <summary>One of the files of this sound, never the same twice running.</summary>
    void PlayAnother(string name, float pitch = 1)
    {
        var next =
            (last.GetValueOrDefault(name) + 1 + Random.Shared.Next(SoundLibrary.Variants - 1)) % SoundLibrary.Variants;
        last[name] = next;
        Sound.PlaySmall(SoundLibrary.File(name, next), pitch);
    }

    void OnStatus(MinigameStatus status)
    {
        switch (status)
        {
            case MinigameStatus.ROD_THROWING or MinigameStatus.FIGHTING:
                (isComboFull, answers) = (false, 0);
                break;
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
