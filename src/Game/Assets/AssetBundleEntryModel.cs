using Tarnhook.Protocol;

namespace Tarnhook.Assets;

/// <summary>Where a single entry finds its asset.</summary>
public enum AssetBundleEntrySource
{
    None = 0,
    AssetBundle = 1,
    Resource = 2,
}

/// <summary>The name of one asset. Entries of a bundle exist once, so they can be compared by identity.</summary>
public sealed class AssetBundleSingleEntryModel
{
    static readonly System.Threading.Lock gate = new();
    static readonly Dictionary<(string, string), AssetBundleSingleEntryModel> ENTRIES_CACHE = [];

    public AssetBundleSingleEntryModel(string? bundleName, string? assetName, string? resourcePath)
    {
        if (!string.IsNullOrEmpty(resourcePath))
        {
            Source = AssetBundleEntrySource.Resource;
            ResourcePath = resourcePath;
        }
        else if (!string.IsNullOrEmpty(bundleName) && !string.IsNullOrEmpty(assetName))
        {
            Source = AssetBundleEntrySource.AssetBundle;
            BundleName = bundleName;
            AssetName = assetName;
        }
    }

    public AssetBundleEntrySource Source { get; }
    public string? BundleName { get; }
    public string? AssetName { get; }
    public string? ResourcePath { get; }
    public bool IsValid => Source != AssetBundleEntrySource.None;
    public string Path => $"{BundleName}/{AssetName}";

    public static AssetBundleSingleEntryModel Create(string? bundleName, string? assetName, string? resourcePath)
    {
        if (string.IsNullOrEmpty(bundleName) || string.IsNullOrEmpty(assetName) || !string.IsNullOrEmpty(resourcePath))
            return new(bundleName, assetName, resourcePath);
        lock (gate)
            return ENTRIES_CACHE.TryGetValue((bundleName, assetName), out var known)
                ? known
                : ENTRIES_CACHE[(bundleName, assetName)] = new(bundleName, assetName, null);
    }

    public LoadEntry ToLoadEntry() =>
        Source == AssetBundleEntrySource.Resource
            ? LoadEntry.CreateFromResource(ResourcePath!)
            : new(BundleName ?? "", AssetName ?? "", LoadingSource.AssetBundle);

    public override string ToString() =>
        Source switch
        {
            AssetBundleEntrySource.Resource => ResourcePath!,
            AssetBundleEntrySource.AssetBundle => Path,
            _ => "None",
        };
}

/// <summary>What the design data, messages and code name a picture, a view or a sound with.</summary>
public sealed class AssetBundleEntryModel
{
    const string FLAGS_ASSET_BUNDLE_NAME = "resources/flags";

    static readonly System.Threading.Lock gate = new();
    static readonly Dictionary<string, AssetBundleEntryModel?> flags = new() { [""] = null };
    static IReadOnlyDictionary<string, AssetBundleEntryModel> templates =
        new Dictionary<string, AssetBundleEntryModel>();

    AssetBundleEntryModel(AssetBundleSingleEntryModel defaultModel) => DefaultModel = defaultModel;

    public AssetBundleSingleEntryModel DefaultModel { get; }

    /// <summary>An asset is named at all.</summary>
    public bool IsValid => DefaultModel.IsValid;

    public static AssetBundleEntryModel Create() => new(AssetBundleSingleEntryModel.Create(null, null, null));

    /// <summary>Without a record an empty entry, never none.</summary>
    public static AssetBundleEntryModel Create(AssetBundleEntryProto? msg)
    {
        if (msg is null)
            return Create();
        return msg.reference.Length > 0 ? CreateFromTemplate(msg.reference) : CreateTemplate(msg);
    }

    /// <summary>For others to refer to. It refers to none itself.</summary>
    public static AssetBundleEntryModel CreateTemplate(AssetBundleEntryProto msg) =>
        new(AssetBundleSingleEntryModel.Create(msg.bundleName, msg.assetName, msg.resource));

    public static AssetBundleEntryModel? Create(AssetBundle? msg) =>
        msg is null ? null : Create(msg.bundleName, msg.assetName);

    public static AssetBundleEntryModel Create(string? bundleName, string? assetName) =>
        new(AssetBundleSingleEntryModel.Create(bundleName, assetName, null));

    public static AssetBundleEntryModel CreateFromResource(string resourcePath) =>
        new(AssetBundleSingleEntryModel.Create(null, null, resourcePath));

    public static AssetBundleEntryModel CreateFromAssetBundlePath(string path)
    {
        var cut = path.LastIndexOf('/');
        ArgumentOutOfRangeException.ThrowIfNegative(cut, nameof(path));
        return Create(path[..cut], path[(cut + 1)..]);
    }

    /// <summary>One that is no more is an empty entry: whatever wanted to show it is there without its picture.</summary>
    public static AssetBundleEntryModel CreateFromTemplate(string id)
    {
        if (templates.TryGetValue(id, out var template))
            return template;
        Log.Warning($"There is no picture {id}", LogTags.ASSETS_BUNDLE_TAG);
        return Create();
    }

    public static void SetupTemplates(IReadOnlyDictionary<string, AssetBundleEntryModel> entries) =>
        templates = entries;

    /// <summary>The flag of a country, by its two letters; "--" stands for no particular one.</summary>
    public static AssetBundleEntryModel? GetFlagAssetBundleEntry(string? country)
    {
        country ??= "--";
        lock (gate)
            return flags.TryGetValue(country, out var known)
                ? known
                : flags[country] = Create(FLAGS_ASSET_BUNDLE_NAME, country.ToLowerInvariant());
    }

    public LoadEntry ToDefaultEntry() => DefaultModel.ToLoadEntry();

    /// <param name="usual">In its place where nothing is named.</param>
    public LoadEntry ToDefaultEntry(string usual) => IsValid ? ToDefaultEntry() : LoadEntry.CreateFromResource(usual);

    public override string ToString() => $"defaultModel: {DefaultModel}, DefaultModel: {DefaultModel}";
}
