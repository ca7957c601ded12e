using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>A part of a window that is kept for the next time.</summary>
public interface IWindowPoolPart
{
    /// <summary>The window is used, for the first time or again.</summary>
    void ReloadOnPop() { }

    /// <summary>The window is put away: whatever it can have again takes no room meanwhile.</summary>
    void ReleaseOnPush() { }
}

/// <summary>Makes windows from their templates, keeps those that are used again, and puts each layer in order.</summary>
public abstract class BaseWindowManger<T> : BaseManager<T>, IWindowManager
    where T : IGame
{
    readonly Dictionary<IWindow, WindowLoadEntry> loadedEntries = [];
    readonly Dictionary<ILoadEntry, Stack<BaseWindow>> cachedWindows = [];
    readonly HashSet<WindowLayer> windowLayersToSort = [];
    readonly List<WindowLayer> sorting = [];
    long arrangedIn = -1;

    protected Dictionary<WindowLayer, List<IWindow>> WindowListPerLayer { get; } =
        Enum.GetValues<WindowLayer>().ToDictionary(l => l, _ => new List<IWindow>());
    protected ILoader? WindowLoader { get; private set; }
    protected StatesContainer StatesContainer { get; set; } = null!;
    protected ICanvasControl CanvasControl { get; set; } = null!;

    public virtual bool IsBlocking => false;

    /// <summary>The newest window of the screens and popups.</summary>
    public IWindow? TopWindow => WindowListPerLayer[WindowLayer.WINDOW].LastOrDefault();

    public IReadOnlyList<IWindow> OpenWindows(WindowLayer layer) => WindowListPerLayer[layer];

    public virtual Task WaitForPreloadCompletion() => Task.CompletedTask;

    public void SetupLoader(ILoader windowLoader) => WindowLoader = windowLoader;

    public virtual Task<ILoadResult<TWindow>> LoadWindowByTypeAsync<TWindow>(int variant = 0)
        where TWindow : class, IWindow
    {
        var entry = StatesContainer.GetWindowEntry(typeof(TWindow), variant);
        return entry is not null
            ? LoadWindowAsync<TWindow>(entry)
            : Task.FromResult<ILoadResult<TWindow>>(
                new LoadResult<TWindow>(
                    LoadingErrorType.MissingAsset,
                    $"Loading Entry for {typeof(TWindow).FullName} with variant {variant} not found",
                    null
                )
            );
    }

    public Task<ILoadResult<TWindow>> LoadWindowSync<TWindow>(ILoadEntry windowEntry)
        where TWindow : class, IWindow => LoadWindowAsync<TWindow>(windowEntry);

    public virtual async Task<ILoadResult<TWindow>> LoadWindowAsync<TWindow>(ILoadEntry windowEntry)
        where TWindow : class, IWindow
    {
        if (IsCached(windowEntry) && GetWindow(windowEntry) is TWindow cached)
            return new LoadResult<TWindow>(cached, windowEntry);
        await Frames.Next();
        if (IsReleased)
            return Stopped(windowEntry);
        if (windowEntry is not WindowLoadEntry entry)
            return new LoadResult<TWindow>(null, windowEntry);
        try
        {
            var window = Make(entry);
            // Other threads read its pictures: nobody shall wait for them in a frame that is to show it.
            await AssetFiles.PicturesReady();
            if (IsReleased)
            {
                window.Node.Destroy();
                return Stopped(windowEntry);
            }
            return new LoadResult<TWindow>(Open(entry, window) as TWindow, windowEntry);
        }
        catch (Exception e)
        {
            Faults.Report(e, entry.Path);
            return new LoadResult<TWindow>(LoadingErrorType.UnhandledError, e.Message, windowEntry);
        }

        static LoadResult<TWindow> Stopped(ILoadEntry entry) =>
            new(LoadingErrorType.Canceled, "The game has stopped", entry);
    }

    /// <summary>True once the window has been made ahead or used: from then on it can be had at once.</summary>
    public virtual bool IsCached(ILoadEntry windowEntry) => cachedWindows.ContainsKey(windowEntry);

    public virtual IWindow? GetWindow(ILoadEntry windowEntry)
    {
        if (windowEntry is not WindowLoadEntry entry || !cachedWindows.TryGetValue(entry, out var cached))
            return null;
        if (!cached.TryPop(out var window))
            window = Make(entry);
        foreach (var part in PoolParts(window))
            Faults.Run(part, static p => p.ReloadOnPop());
        Open(entry, window);
        window.Show();
        return window;
    }

    public void ReleaseWindow(IWindow window)
    {
        if (!Faults.Run(window, (Action<IWindow>)Remove, static (w, removed) => w.Close(removed)))
            Remove(window);
    }

    public virtual void Refresh(WindowLayer layer) => windowLayersToSort.Add(layer);

    /// <summary>The layers that wait are put in order now, and once more at the end of the frame.</summary>
    public void ForceRefresh()
    {
        sorting.Clear();
        sorting.AddRange(windowLayersToSort);
        foreach (var layer in sorting)
            Faults.Run(this, layer, static (m, l) => m.SortWindows(l));
    }

    public override void LateUpdateManager()
    {
        base.LateUpdateManager();
        Arrange();
        arrangedIn = Clock.Frame;
    }

    /// <summary>Decides what is seen in this frame.</summary>
    protected virtual void Arrange()
    {
        if (windowLayersToSort.Count == 0)
            return;
        ForceRefresh();
        foreach (var layer in sorting)
            windowLayersToSort.Remove(layer);
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        foreach (var window in cachedWindows.Values.SelectMany(w => w))
            window.Node.DestroyNow();
        cachedWindows.Clear();
        BaseWindow.SetActiveWindow(null);
    }

    /// <summary>Makes the windows that are wanted ahead of their first use.</summary>
    protected void Preload(WindowLoadEntry entry)
    {
        try
        {
            Keep(entry, Make(entry));
        }
        catch (Exception e)
        {
            Faults.Report(e, entry.Path);
        }
    }

    /// <summary>
    /// A window is seen when no full screen lies above it and nothing above it is larger. Windows that are shown
    /// while something loads do not count.
    /// </summary>
    protected virtual void SortWindows(WindowLayer layer)
    {
        var windows = WindowListPerLayer[layer];
        var largest = WindowSize.NONE;
        for (var i = windows.Count - 1; i >= 0; i--)
        {
            var window = windows[i];
            if (window is ILoadingWindow or BaseWindow { IsShown: false })
                continue;
            var visible = largest < WindowSize.FULLSCREEN && window.WindowSize >= largest;
            window.SetVisible(visible);
            if (window.WindowSize > largest)
                largest = window.WindowSize;
        }
    }

    static BaseWindow Make(WindowLoadEntry entry)
    {
        var view = entry.Template.Make(null);
        var node = view.Node;
        node.Active = false;
        var settings = entry.Window;
        var window = node.Get<BaseWindow>() ?? node.Add(new CanvasWindow());
        window.Layer = settings.Layer;
        window.WindowSize = settings.Size;
        window.Lifetime = settings.Lifetime;
        window.PreloadMode = settings.PreloadMode;
        window.ToastMode = settings.Toasts;
        window.ShowFishery = settings.ShowFishery;
        window.ShowVillage = settings.ShowVillage;
        if (window is CanvasWindow canvasWindow)
            canvasWindow.ForceScreenBlockerUnlockOnResume = settings.ForceUnlock;
        return window;
    }

    BaseWindow Open(WindowLoadEntry entry, BaseWindow window)
    {
        loadedEntries[window] = entry;
        WindowListPerLayer[window.Layer].Add(window);
        window.Create();
        if (window is ICanvasWindow canvasWindow)
            CanvasControl.AddWindow(canvasWindow);
        else
            window.Node.SetParent(CanvasControl.CanvasTransform);
        window.Revalidate();
        Refresh(window.Layer);
        return window;
    }

    void Remove(IWindow window)
    {
        if (!loadedEntries.Remove(window, out var entry))
            return;
        Faults.Run(window, static w => w.Release());
        if (window is ICanvasWindow canvasWindow)
            CanvasControl.RemoveWindow(canvasWindow);
        WindowListPerLayer[window.Layer].Remove(window);
        Refresh(window.Layer);
        var node = window.GetGameObject();
        if (window.Lifetime == WindowLifetime.ON_DEMAND || IsReleased)
            node.Destroy();
        else if (!node.IsDestroyed)
            Keep(entry, (BaseWindow)window);
        // So late in a frame nothing would be seen in its place before the next one.
        if (arrangedIn == Clock.Frame)
            Arrange();
    }

    static List<IWindowPoolPart> PoolParts(BaseWindow window)
    {
        var parts = new List<IWindowPoolPart>();
        window.All(parts, inactive: true);
        return parts;
    }

    void Keep(WindowLoadEntry entry, BaseWindow window)
    {
        window.Node.Active = false;
        window.Node.SetParent(null);
        foreach (var part in PoolParts(window))
            Faults.Run(part, static p => p.ReleaseOnPush());
        if (!cachedWindows.TryGetValue(entry, out var cached))
            cachedWindows.Add(entry, cached = new());
        cached.Push(window);
    }
}
