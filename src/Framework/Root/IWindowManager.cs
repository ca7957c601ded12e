using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>Makes, orders and releases windows.</summary>
public interface IWindowManager
{
    Task<ILoadResult<T>> LoadWindowByTypeAsync<T>(int variant = 0)
        where T : class, IWindow;
    Task<ILoadResult<T>> LoadWindowAsync<T>(ILoadEntry windowEntry)
        where T : class, IWindow;
    Task<ILoadResult<T>> LoadWindowSync<T>(ILoadEntry windowEntry)
        where T : class, IWindow;

    /// <summary>A window can be had at once.</summary>
    bool IsCached(ILoadEntry windowEntry);
    IWindow? GetWindow(ILoadEntry windowEntry);
    void ReleaseWindow(IWindow window);

    /// <summary>The windows of this layer are put in order at the end of the frame.</summary>
    void Refresh(WindowLayer layer);
    void ForceRefresh();
    void SetupLoader(ILoader windowLoader);

    /// <summary>Something covers all windows; the back key does nothing meanwhile.</summary>
    bool IsBlocking { get; }
    Task WaitForPreloadCompletion();
}
