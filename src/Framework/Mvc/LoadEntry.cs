namespace Tarnhook.Framework.Mvc;

/// <summary>Where an asset comes from.</summary>
public enum LoadingSource
{
    None = 0,
    Resources = 1,
    AssetBundle = 2,
    Addressable = 3,
}

/// <summary>The name of an asset: its source and its place there.</summary>
public interface ILoadEntry : IEquatable<ILoadEntry>
{
    LoadingSource Source { get; }
    string Path { get; }
    string AssetName { get; }
    string BundleName { get; }

    /// <summary>Loaded ahead of need.</summary>
    bool Preload { get; }

    /// <summary>A template that copies are made of.</summary>
    bool IsPrefab { get; }
    bool IsValid();
    void SetFrom(ILoadEntry loadEntry);
}

/// <inheritdoc/>
public class LoadEntry : ILoadEntry
{
    public static readonly LoadEntry EmptyLoadEntry = new(LoadingSource.None);

    public LoadEntry(LoadingSource loadingSource) => Source = loadingSource;

    public LoadEntry(string bundleName, string assetName, LoadingSource loadingSource)
    {
        Source = loadingSource;
        BundleName = bundleName;
        AssetName = assetName;
        Path = loadingSource == LoadingSource.AssetBundle ? $"{bundleName}/{assetName}" : bundleName;
    }

    public LoadingSource Source { get; private set; }
    public string Path { get; private set; } = "";
    public string AssetName { get; private set; } = "";
    public string BundleName { get; private set; } = "";
    public virtual bool Preload => false;
    public virtual bool IsPrefab { get; set; }

    public static LoadEntry CreateFromResource(string assetPath) => new(assetPath, "", LoadingSource.Resources);

    public bool IsValid() => Source != LoadingSource.None && Revalidate(out _);

    /// <param name="output">What is missing.</param>
    public bool Revalidate(out string output)
    {
        output = Source switch
        {
            LoadingSource.Addressable when Path == "" =>
                $"Loading by {Source} require Path or AssetReference specified",
            LoadingSource.AssetBundle when BundleName == "" || AssetName == "" =>
                $"Loading by {Source} require bundleName and assetName specified",
            LoadingSource.Resources when Path == "" => $"Loading by {Source} require path specified",
            _ => "",
        };
        return output == "";
    }

    public void SetFrom(ILoadEntry loadEntry)
    {
        Source = loadEntry.Source;
        Path = loadEntry.Path;
        AssetName = loadEntry.AssetName;
        BundleName = loadEntry.BundleName;
    }

    public bool Equals(ILoadEntry? other) =>
        other is not null
        && Source == other.Source
        && Path == other.Path
        && AssetName == other.AssetName
        && BundleName == other.BundleName;

    public override bool Equals(object? obj) =>
        ReferenceEquals(this, obj) || (obj?.GetType() == GetType() && Equals((ILoadEntry)obj));

    public override int GetHashCode() => HashCode.Combine(Source, Path, AssetName, BundleName);

    public override string ToString() => $"{Source} {Path}";
}

/// <summary>The entry of a template.</summary>
public class PrefabLoadEntry : LoadEntry
{
    public PrefabLoadEntry(LoadingSource source)
        : base(source) { }

    public PrefabLoadEntry(string bundleName, string assetName, LoadingSource loadingSource)
        : base(bundleName, assetName, loadingSource) { }

    public override bool IsPrefab => true;
}
