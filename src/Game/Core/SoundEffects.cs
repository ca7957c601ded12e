namespace Tarnhook;

/// <summary>Plays the effects: none like the last one, none over itself, and of two fanfares the greater one.</summary>
sealed class SoundEffects
{
    /// <summary>Two of a kind within this time are one that is too loud.</summary>
    const float LeastGap = .12f;

    /// <summary>A warning is heard, or it is not: more often it is noise.</summary>
    const float BetweenWarnings = 2;

    /// <summary>Seconds in which a fanfare makes way for a greater one.</summary>
    const float Leave = .15f;

    /// <summary>A semitone up or down.</summary>
    const float Detune = .06f;
    const float Softest = .85f;

    /// <summary>What no hand does twice alike. All that rings keeps its pitch: it has to fit the others.</summary>
    static readonly HashSet<string> natural =
    [
        "damage",
        "nibble",
        "fish-jump",
        "fish-runs",
        "fish-dives",
        "fish-turns",
        "fish-shakes",
        "fish-splash",
        "fish-in-splash",
        "fish-out-splash",
        "fish-in-bait",
        "line-in",
        "line-out",
        "gain-sc",
        "gain-ec",
        "booster-card-reveal",
        "click",
        "back",
        "tab",
    ];

    /// <summary>Of files that are the same sound once more.</summary>
    static readonly char[] numbers = ['-', '2', '3', '4'];

    /// <summary>The greatest last.</summary>
    static readonly string[] fanfares =
    [
        "collect-price",
        "achievement-complete",
        "bought",
        "lure-upgrade",
        "house-finished",
        "price-fanfare-1",
        "price-fanfare-2",
        "price-fanfare",
        "catch",
        "catch-giant",
        "level-up",
        "jackpot",
        "boss-new",
        "boss-won",
    ];

    readonly Dictionary<string, float> playedAt = [];
    readonly Speaker[] speakers = [.. Enumerable.Range(0, 12).Select(_ => new Speaker())];

    /// <summary>For each speaker; the oldest sound makes room when all are busy.</summary>
    readonly float[] since = new float[12];
    readonly Random random = new();
    float now;
    Speaker? fanfare;
    int greatness;
    Speaker? leaving;

    public bool PlaysFanfare => fanfare is { IsPlaying: true };

    public void Update(float seconds)
    {
        now += seconds;
        if (leaving is null)
            return;
        leaving.Volume -= seconds / Leave;
        if (leaving.Volume > 0)
            return;
        leaving.Stop();
        leaving = null;
    }

    public void Play(string file, bool loop, float pitch = 1)
    {
        var great = Array.IndexOf(fanfares, file);
        var gap = file is "minigame-warrning" or "sound-fish-line-alarm" ? BetweenWarnings : LeastGap;
        if (
            !loop
            && (now - playedAt.GetValueOrDefault(file, -gap) < gap || great >= 0 && PlaysFanfare && great <= greatness)
        )
            return;
        playedAt[file] = now;
        var speaker = speakers[FindRoom()];
        if (speaker == leaving)
            leaving = null;
        if (speaker == fanfare)
            fanfare = null;
        speaker.Clip = SoundLibrary.Get(file);
        speaker.Loop = loop;
        var isNatural = natural.Contains(file.TrimEnd(numbers));
        speaker.Pitch = isNatural ? pitch * (1 + Detune * (2 * random.NextSingle() - 1)) : pitch;
        speaker.Volume = isNatural ? float.Lerp(Softest, 1, random.NextSingle()) : 1;
        speaker.Play();
        if (great < 0)
            return;
        if (PlaysFanfare)
        {
            leaving?.Stop();
            leaving = fanfare;
        }
        (fanfare, greatness) = (speaker, great);
    }

    public void Stop(string file)
    {
        var clip = SoundLibrary.Get(file);
        foreach (var speaker in speakers)
            if (speaker.Clip == clip)
                speaker.Stop();
    }

    public void StopAll()
    {
        foreach (var speaker in speakers)
            speaker.Stop();
    }

    int FindRoom()
    {
        var free = Array.FindIndex(speakers, speaker => !speaker.IsPlaying);
        if (free < 0)
            // What loops was meant to last.
            free = Enumerable.Range(0, speakers.Length).MinBy(i => (speakers[i].Loop, since[i]));
        since[free] = now;
        return free;
    }
}
