namespace Tarnhook.Assets;

/// <summary>
/// Gives a view the asset that an entry names, and tells whoever has asked for it how that went: it is there, it is not to
/// be had, or another one was wanted meanwhile.
/// </summary>
/// <remarks>While it is switched off, it only remembers what was asked for last.</remarks>
public abstract class AssetBundleObject<T> : Component
    where T : class
{
    public enum LoadingState
    {
        None = 0,
        Loading = 1,
        Loaded = 2,
        Failed = 3,
    }

    readonly record struct Wish(ILoadEntry? Entry, Action? OnSuccess, Action? OnFailed, Action? OnCancel);

    readonly List<T> kept = [];
    Wish current;
    Wish? later;
    T? shown;
    int request;

    public LoadingState State { get; private set; }
    public bool IsLoading => State == LoadingState.Loading;

    /// <summary>What it has shown before is let go only with it: for pictures that come back soon.</summary>
    public bool cacheAssetBundle { get; init; }

    /// <summary>Asking for the same once more loads it again.</summary>
    public bool alwaysReload { get; init; }

    public ILoadEntry? CurrentEntryModel => current.Entry;

    /// <summary>Shows the asset, or nothing.</summary>
    protected abstract void Setup(T? asset);

    public void Setup(
        AssetBundleEntryModel? model,
        Action? onSuccess = null,
        Action? onFailed = null,
        Action? onCancel = null
    ) => Setup(model?.ToDefaultEntry(), onSuccess, onFailed, onCancel);

    public void Setup(ILoadEntry? entry, Action? onSuccess = null, Action? onFailed = null, Action? onCancel = null)
    {
        var wish = new Wish(entry, onSuccess, onFailed, onCancel);
        if (IsLoading)
            Tell(current.OnCancel);
        if (!this.Running)
        {
            // Whoever has been told that he waits in vain hears no more of it.
            current = new(current.Entry, null, null, null);
            Tell(later?.OnCancel);
            later = wish;
            return;
        }
        var isSame = Equals(entry, current.Entry) && !alwaysReload;
        current = wish;
        if (!isSame)
            MainThread.Forget(Load());
        else if (State == LoadingState.Loaded)
            Tell(onSuccess);
    }

    public bool IsAssetBundleEntryCurrent(ILoadEntry? entry) => Equals(entry, CurrentEntryModel);

    /// <summary>Nothing is shown, kept or remembered.</summary>
    public void Clear()
    {
        request++;
        (current, later, State) = (default, null, LoadingState.None);
        LetGo(shown);
        shown = null;
        Setup((T?)null);
        foreach (var asset in kept)
            AssetFiles.Release(asset);
        kept.Clear();
    }

    protected override void WhenEnabled()
    {
        if (later is not { } wish)
            return;
        later = null;
        Setup(wish.Entry, wish.OnSuccess, wish.OnFailed, wish.OnCancel);
    }

    protected override void WhenFreed()
    {
        request++;
        LetGo(shown);
        foreach (var asset in kept)
            AssetFiles.Release(asset);
    }

    async Task Load()
    {
        var mine = ++request;
        if (current.Entry is not { } entry || !entry.IsValid())
        {
            State = LoadingState.None;
            Show(null);
            return;
        }
        State = LoadingState.Loading;
        var loaded = AssetFiles.Exists(entry.Path) ? await AssetFiles.LoadAsync<T>(entry.Path) : null;
        if (mine != request)
        {
            // Too late: it must not be seen, nor kept.
            if (loaded is not null)
                AssetFiles.Release(loaded);
            return;
        }
        Show(loaded);
        State = loaded is null ? LoadingState.Failed : LoadingState.Loaded;
        Tell(loaded is null ? current.OnFailed : current.OnSuccess);
    }

    void Show(T? asset)
    {
        Setup(asset);
        if (cacheAssetBundle && shown is not null)
            kept.Add(shown);
        else
            LetGo(shown);
        shown = asset;
    }

    static void LetGo(T? asset)
    {
        if (asset is not null)
            AssetFiles.Release(asset);
    }

    static void Tell(Action? listener)
    {
        if (listener is not null)
            Faults.Run(listener);
    }
}

/// <summary>Only holds the picture for whoever paints with it.</summary>
public sealed class AssetBundleTextureObject : AssetBundleObject<Art>
{
    public Art? Texture { get; private set; }

    protected override void Setup(Art? asset) => Texture = asset;
}
