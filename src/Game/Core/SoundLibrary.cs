namespace Tarnhook;

/// <summary>The small sounds, read once for as long as the program runs.</summary>
static class SoundLibrary
{
    static readonly Dictionary<string, SoundClip> clips = [];
    static bool preloaded;

    /// <summary>Those that a fight plays by their file: there they may not be late.</summary>
    static readonly string[] small =
    [
        .. Files("damage"),
        .. Files("fish-in-splash"),
        .. Files("fish-out-splash"),
        "fish-jump",
        "fish-runs",
        "fish-dives",
        "fish-turns",
        "fish-shakes",
        "move-answered",
        "move-missed",
        "nibble",
        "giant-near",
        "boat-arrives",
        "catch",
        "catch-giant",
        "catch-small",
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

    public static IEnumerable<string> ReadAhead =>
        small.Concat(Enum.GetValues<SoundName>().Where(name => name != SoundName.NONE).Select(FileOf));

    /// <summary>A sound that is heard often has several files: never the same twice running.</summary>
    public const int Variants = 4;

    public static string File(string name, int variant) => variant == 0 ? name : $"{name}-{variant + 1}";

    static IEnumerable<string> Files(string name) =>
        Enumerable.Range(0, Variants).Select(variant => File(name, variant));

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
        await Frames.Calm();
        foreach (var file in ReadAhead)
            if (await AssetFiles.LoadAsync<SoundClip>("effects/" + file) is { } clip)
                clips.TryAdd(file, clip);
    }
}
