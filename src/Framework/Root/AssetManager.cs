/*
 * Requests are routed by the source of their entry to the loader registered for it, and
 * asynchronous results pass through ProcessResult on the way back. Loaders are added before
 * Initialize, which starts them and counts their completions until OnLoadersInitialized raises
 * Initialized. Starting the game makes this manager reachable through Asset, and stopping it
 * releases the loaders.
 */
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>The one way to pictures, sounds and templates: each entry goes to the loader of its source.</summary>
public class AssetManager : BaseManager<IGame>, IAssetManager
{
    readonly OrderedDictionary<LoadingSource, ILoader> loaders = [];
    IAssetResultProcessor? assetResultProcessor;
    Counter? counter;

    public event Action? Initialized;

    public bool IsInitialized { get; private set; }

    public void AddLoader(LoadingSource source, ILoader loader)
    {
        if (loaders.ContainsKey(source))
            EngineLog.Write(LogKind.Warning, $"Loader for type {source} will be overriden");
        // A second loader for the same source takes over the first one's place in the order.
        loaders[source] = loader;
    }

    public void SetPlaceholder(IAssetResultProcessor? controller) => assetResultProcessor = controller;

    public void Initialize()
    {
        // The counter expects as many completions as there are loaders now; one added later is
        // neither counted nor started here.
        counter = new(loaders.Count);
        counter.counterCompletedEvent += OnLoadersInitialized;
        foreach (var loader in loaders.Values)
        {
            // Subscribed before the start, so that a loader which finishes within Initialize is
            // counted too.
            loader.Initialized += counter.Count;
            Faults.Run(loader, static l => l.Initialize());
        }
    }

    public void Release()
    {
        foreach (var loader in loaders.Values)
        {
            // There is no counter if Initialize was not called, and then nothing was subscribed.
            if (counter is not null)
                loader.Initialized -= counter.Count;
            Faults.Run(loader, static l => l.Release());
        }
    }

    public async Task<ILoadResult<T>> LoadAsync<T>(ILoadEntry loadEntry)
        where T : class => ProcessResult(await GetLoader(loadEntry.Source).LoadAsync<T>(loadEntry));

    public async Task<ILoadResult<T>> LoadAsync<T>(ILoadEntry loadEntry, CancellationToken ctn)
        where T : class => ProcessResult(await GetLoader(loadEntry.Source).LoadAsync<T>(loadEntry, ctn));

    /// <summary>
    /// onSuccess receives failed results too, so callers check Success. When it is null the load
    /// still runs, but ProcessResult is skipped and a failure is not logged here.
    /// </summary>
    public void LoadAsync<T>(ILoadEntry loadEntry, Action<ILoadResult<T>>? onSuccess)
        where T : class =>
        GetLoader(loadEntry.Source).LoadAsync<T>(loadEntry, result => onSuccess?.Invoke(ProcessResult(result)));

    /// <summary>
    /// The loader's answer is returned as it is, without the logging and the processor that the
    /// asynchronous loads go through.
    /// </summary>
    public T? Load<T>(ILoadEntry loadEntry)
        where T : class => GetLoader(loadEntry.Source).Load<T>(loadEntry);

    public void Unload(ILoadEntry loadEntry)
    {
        // Entries with source None are passed over in silence, while another source without a
        // loader makes GetLoader throw.
        if (loadEntry.Source != LoadingSource.None)
            GetLoader(loadEntry.Source).Unload(loadEntry);
    }

    public void UpdateQualityLevel(QualityLevel qualityLevel)
    {
        foreach (var loader in loaders.Values)
            loader.UpdateQualityLevel(qualityLevel);
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Asset.RegisterManager(this);
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        Release();
    }

    /// <summary>
    /// In the two awaitable loads the exception ends up in the returned task; the other callers get
    /// it at once.
    /// </summary>
    ILoader GetLoader(LoadingSource source)
    {
        if (loaders.TryGetValue(source, out var loader))
            return loader;
        Logger.Error($"Loader for type {source} not found");
        throw new InvalidOperationException($"Loader for type {source} not found");
    }

    /// <summary>
    /// The processor sees successful results as well, and its null answer keeps the result
    /// unchanged. Failures are logged before it can replace them.
    /// </summary>
    ILoadResult<T> ProcessResult<T>(ILoadResult<T> result)
    {
        if (!result.Success)
        {
            if (assetResultProcessor is { SkipErrorLog: true })
                Logger.Warning(result.Error, LogTags.ASSETS_BUNDLE_TAG);
            else
                Logger.Error(result.Error, LogTags.ASSETS_BUNDLE_TAG);
        }
        return assetResultProcessor?.ProcessResult(result) ?? result;
    }

    void OnLoadersInitialized()
    {
        // Set before the event, so that listeners already read true.
        IsInitialized = true;
        Initialized?.Invoke();
    }
}
