namespace Tarnhook;

/// <summary>The tune of a place: once through, then a long rest in which only the water is heard.</summary>
sealed class Music
{
    const float FirstRest = 6;
    const float Rest = 75;

    /// <summary>It makes room at once, and comes back when nobody notices.</summary>
    const float Down = .1f;
    const float Back = 1.2f;

    Speaker speaker = Silent();

    /// <summary>The tune of the place before, while it fades.</summary>
    Speaker? leaving;
    string? place;
    float silence;

    public bool IsEnabled
    {
        get;
        set
        {
            if (value && !field)
                Wake();
            field = value;
            if (!value)
                speaker.Stop();
        }
    } = true;

    /// <summary>How much of it is heard beside whatever matters more.</summary>
    public float Level { get; set; } = 1;

    /// <summary>Ends the rest: somebody wants to hear it.</summary>
    public void Wake() => silence = Rest;

    /// <summary>Nothing for a place without a tune.</summary>
    public void Choose(string? name)
    {
        var path = "music/" + name;
        place = name is not null && AssetFiles.Exists(path) ? path : null;
        End(leaving);
        (leaving, speaker) = (speaker, Silent());
        silence = Rest - FirstRest;
        if (place is not null)
            MainThread.Forget(Load(place));
    }

    public void Update(float seconds)
    {
        var step = seconds / (Level < speaker.Volume ? Down : Back);
        speaker.Volume += Math.Clamp(Level - speaker.Volume, -step, step);
        if (leaving is { } old)
        {
            old.Volume -= seconds / Back;
            if (old.Volume <= 0 || !old.IsPlaying)
            {
                End(old);
                leaving = null;
            }
        }
        if (!IsEnabled || speaker.Clip is null || speaker.IsPlaying)
            return;
        silence += seconds;
        if (silence < Rest)
            return;
        silence = 0;
        speaker.Play();
    }

    /// <summary>The game ends.</summary>
    public void Stop()
    {
        place = null;
        End(leaving);
        End(speaker);
        leaving = null;
    }

    async Task Load(string path)
    {
        await Frames.Calm();
        var clip = await AssetFiles.LoadAsync<SoundClip>(path);
        if (path == place && speaker.Clip is null)
            speaker.Clip = clip;
        else if (clip is not null)
            AssetFiles.Release(clip);
    }

    static Speaker Silent() => new() { Group = "music" };

    static void End(Speaker? speaker)
    {
        speaker?.Stop();
        if (speaker?.Clip is { } clip)
            AssetFiles.Release(clip);
        speaker?.Clip = null;
    }
}
