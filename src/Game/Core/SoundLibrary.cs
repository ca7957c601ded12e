namespace Tarnhook;

/// <summary>The small sounds, read once for as long as the program runs.</summary>
static class SoundLibrary
{
    static readonly Dictionary<string, SoundClip> clips = [];
    static bool preloaded;

    public static string FileOf(SoundName name) => name.ToString().ToLowerInvariant().Replace('_', '-');

    /// <summary>Silence for a sound that is missing, which the log has then told.</summary>
    public static SoundClip Get(string file) =>
        clips.TryGetValue(file, out var clip) ? clip : clips[file] = AssetFiles.Load<SoundClip>("effects/" + file)!;

    /// <summary>Reads ahead, in calm, so that none comes late.</summary>
    public static void Preload()
    {
        if (preloaded)
            return;
        preloaded = true;
        MainThread.Forget(LoadAll());
    }

    static async Task LoadAll()
    {
        foreach (var name in Enum.GetValues<SoundName>())
            if (name != SoundName.NONE && await AssetFiles.LoadAsync<SoundClip>("effects/" + FileOf(name)) is { } clip)
                clips.TryAdd(FileOf(name), clip);
    }
}
