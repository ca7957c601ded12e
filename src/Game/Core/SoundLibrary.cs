namespace Tarnhook;

/// <summary>The small sounds, read once for as long as the program runs.</summary>
static class SoundLibrary
{
    static readonly Dictionary<string, SoundClip> clips = [];
    static bool preloaded;

    /// <summary>Those that a fight plays by their file: there they may not be late.</summary>
    static readonly string[] small =
    [
        "damage",
        "fish-jump",
        .. Enumerable.Range(1, 8).Select(note => $"combo-{note}"),
        "combo-full",
        "booster-card-reveal",
        "click",
        "back",
        "tab",
        "denied",
        "toggle-on",
        "toggle-off",
    ];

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
        var named = Enum.GetValues<SoundName>().Where(name => name != SoundName.NONE).Select(FileOf);
        foreach (var file in small.Concat(named))
            if (await AssetFiles.LoadAsync<SoundClip>("effects/" + file) is { } clip)
                clips.TryAdd(file, clip);
    }
}
