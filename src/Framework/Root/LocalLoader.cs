using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>Loads from the game's own folder: the bundle and the asset's name are its path. It serves every source.</summary>
/// <param name="variantOf">The kind of pictures that is for a level, where bundles have several; empty for the usual one.</param>
public sealed class LocalLoader(Func<QualityLevel, string>? variantOf = null) : ILoader
{
    readonly Dictionary<string, Stack<object>> loaded = [];

    public event Action? Initialized;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        IsInitialized = true;
        Initialized?.Invoke();
    }

    public void Release()
    {
        foreach (var asset in loaded.Values.SelectMany(a => a))
            AssetFiles.Release(asset);
        loaded.Clear();
    }

    public T? Load<T>(ILoadEntry loadEntry)
        where T : class =>
        Keep(loadEntry, Template<T>(loadEntry) ?? (IsThere(loadEntry) ? AssetFiles.Load<T>(loadEntry.Path) : null));

    public Task<ILoadResult<T>> LoadAsync<T>(ILoadEntry loadEntry)
        where T : class => LoadAsync<T>(loadEntry, CancellationToken.None);

    public async Task<ILoadResult<T>> LoadAsync<T>(ILoadEntry loadEntry, CancellationToken ctn)
        where T : class
    {
        try
        {
            var asset =
                Template<T>(loadEntry)
                ?? (IsThere(loadEntry) ? await AssetFiles.LoadAsync<T>(loadEntry.Path, ctn) : null);
            // It has one name only, so nothing would stand behind the slash.
            return asset is null && loadEntry.Source == LoadingSource.Resources
                ? new LoadResult<T>(LoadingErrorType.MissingAsset, $"Resource {loadEntry.Path} not found", loadEntry)
                : new LoadResult<T>(Keep(loadEntry, asset), loadEntry);
        }
        catch (OperationCanceledException)
        {
            return new LoadResult<T>(LoadingErrorType.Canceled, "Loading cancelled " + loadEntry.Path, loadEntry);
        }
        catch (Exception e)
        {
            return new LoadResult<T>(
                LoadingErrorType.UnhandledError,
                $"Loading error {loadEntry.Path} {e.Message}",
                loadEntry
            );
        }
    }

    public void LoadAsync<T>(ILoadEntry loadEntry, Action<ILoadResult<T>>? onSuccess)
        where T : class => MainThread.Forget(LoadAndTell(loadEntry, onSuccess));

    public void Unload(ILoadEntry loadEntry)
    {
        if (loaded.TryGetValue(loadEntry.Path, out var assets) && assets.TryPop(out var asset))
            AssetFiles.Release(asset);
    }

    /// <summary>Counts for what is loaded from now on. Some variants are for desktops alone, and go before the others.</summary>
    public void UpdateQualityLevel(QualityLevel qualityLevel)
    {
        if (variantOf is not null)
            AssetFiles.Variants = variantOf(qualityLevel) is { Length: > 0 } variant ? [variant + "_pc", variant] : [];
    }

    async Task LoadAndTell<T>(ILoadEntry loadEntry, Action<ILoadResult<T>>? onSuccess)
        where T : class
    {
        var result = await LoadAsync<T>(loadEntry);
        onSuccess?.Invoke(result);
    }

    /// <summary>Else there would be a placeholder, and nobody would learn that something is missing.</summary>
    static bool IsThere(ILoadEntry loadEntry) => AssetFiles.Exists(loadEntry.Path);

    static T? Template<T>(ILoadEntry loadEntry)
        where T : class => typeof(ITemplate).IsAssignableFrom(typeof(T)) ? Templates.Find(loadEntry.Path) as T : null;

    T? Keep<T>(ILoadEntry loadEntry, T? asset)
        where T : class
    {
        // A template is no file: there is nothing to give back.
        if (asset is null or ITemplate or Component)
            return asset;
        if (!loaded.TryGetValue(loadEntry.Path, out var assets))
            loaded.Add(loadEntry.Path, assets = new());
        assets.Push(asset);
        return asset;
    }
}
