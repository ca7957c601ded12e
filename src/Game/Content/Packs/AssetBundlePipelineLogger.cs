namespace Tarnhook.Content;

public enum AssetBundleLogType
{
    Control = 0,
    StartLoading = 1,
    FinishLoading = 2,
    Error = 3,
    Other = 4,
}

/// <summary>
/// Writes what happens to packs into the log. For makers: with "bundleLogFilter = Error, marsh" in the file "config" only what
/// goes wrong with that pack is told. Kinds, senders and packs can be named so.
/// </summary>
public static class AssetBundlePipelineLogger
{
    const string Tag = "ABP";

    public static void Log(AssetBundleLogType type, string sender, string bundleName, string log)
    {
        if (!AssetBundlePipelineLoggerFilter.Read(Config.BundleLogFilter).Passes(type, sender, bundleName))
            return;
        var line = $"{bundleName} : {log}\n{sender}";
        if (type == AssetBundleLogType.Error)
            Framework.Root.Log.Warning(line, Tag);
        else
            Framework.Root.Log.Info(line, Tag);
    }
}

/// <summary>Lets a line pass that each of its lists has; an empty one has all.</summary>
public sealed record AssetBundlePipelineLoggerFilter(
    IReadOnlyCollection<AssetBundleLogType> LogTypes,
    IReadOnlyCollection<string> Senders,
    IReadOnlyCollection<string> BundleNames
)
{
    static readonly string[] senders = [nameof(PackDownloads), nameof(ContentPacks)];

    /// <param name="words">With commas between them.</param>
    public static AssetBundlePipelineLoggerFilter Read(string? words)
    {
        const StringSplitOptions Clean = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;
        var all = (words ?? "").Split(',', Clean);
        return new(
            [.. all.Where(IsType).Select(Enum.Parse<AssetBundleLogType>)],
            [.. all.Where(senders.Contains)],
            [.. all.Where(static word => !IsType(word) && !senders.Contains(word))]
        );

        static bool IsType(string word) => Enum.IsDefined(typeof(AssetBundleLogType), word);
    }

    public bool Passes(AssetBundleLogType type, string sender, string bundleName) =>
        Has(LogTypes, type) && Has(Senders, sender) && Has(BundleNames, bundleName);

    static bool Has<T>(IReadOnlyCollection<T> list, T value) => list.Count == 0 || list.Contains(value);
}
