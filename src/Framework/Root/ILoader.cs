using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>How much the machine can draw.</summary>
public enum QualityLevel
{
    NONE = -1,
    FASTEST = 0,
    FAST = 1,
    SIMPLE = 2,
    GOOD = 3,
    BEAUTIFUL = 4,
    FANTASTIC = 5,
}

/// <summary>Loads assets by entry. A load that fails answers with a result that says why.</summary>
public interface ILoader
{
    bool IsInitialized { get; }
    event Action? Initialized;
    void Initialize();
    void Release();
    Task<ILoadResult<T>> LoadAsync<T>(ILoadEntry loadEntry)
        where T : class;

    /// <summary>The asset, or null.</summary>
    T? Load<T>(ILoadEntry loadEntry)
        where T : class;
    Task<ILoadResult<T>> LoadAsync<T>(ILoadEntry loadEntry, CancellationToken ctn)
        where T : class;
    void LoadAsync<T>(ILoadEntry loadEntry, Action<ILoadResult<T>>? onSuccess)
        where T : class;
    void Unload(ILoadEntry loadEntry);
    void UpdateQualityLevel(QualityLevel qualityLevel);
}

/// <summary>Sends each entry to the loader of its source.</summary>
public interface IAssetManager : ILoader
{
    void AddLoader(LoadingSource source, ILoader loader);
}

/// <summary>May put something else in the place of an asset that failed to load.</summary>
public interface IAssetResultProcessor
{
    /// <summary>Failures are logged as warnings only.</summary>
    bool SkipErrorLog { get; }
    ILoadResult<T> ProcessResult<T>(ILoadResult<T> result);
}
