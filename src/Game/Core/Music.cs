namespace Tarnhook;

/// <summary>The tune of a place: once through, then a long rest in which only the water is heard.</summary>
sealed class Music
{
    const float FirstRest = 6;
    const float Rest = 75;

    readonly Speaker speaker = new() { Group = "music" };
    string? place;
    float silence;

    public bool IsEnabled
    {
        get;
        set
        {
            field = value;
            if (!value)
                speaker.Stop();
        }
    } = true;

    /// <summary>Nothing for a place without a tune.</summary>
    public void Choose(string? name)
    {
        var path = "music/" + name;
        place = name is not null && AssetFiles.Exists(path) ? path : null;
        speaker.Stop();
        if (speaker.Clip is { } old)
            AssetFiles.Release(old);
        speaker.Clip = null;
        silence = Rest - FirstRest;
        if (place is not null)
            MainThread.Forget(Load(place));
    }

    public void Update(float seconds)
    {
        if (!IsEnabled || speaker.Clip is null || speaker.IsPlaying)
            return;
        silence += seconds;
        if (silence < Rest)
            return;
        silence = 0;
        speaker.Play();
    }

    async Task Load(string path)
    {
        var clip = await AssetFiles.LoadAsync<SoundClip>(path);
        if (path == place)
            speaker.Clip = clip;
        else if (clip is not null)
            AssetFiles.Release(clip);
    }
}
