/*
 * Static calls reach the one manager held in a static field, which AssetManager fills with itself
 * when the game starts. Both load methods ask Refuse first, so a missing manager or entry comes
 * back as a failed result instead of an exception. The refused callback runs before LoadAsset
 * returns.
 */
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>The asset manager for those who have no reference to it.</summary>
public static class Asset
{
    public const string TAG = "Asset";
    public const string ASSET_MANAGER_NULL_ERROR = "Asset Manager is not initialized";
    public const string NULL_ASSET_BUNDLE_ENTRY_MODEL = "Asset bundle entry model cannot be null";

    static IAssetManager? assetManager;

    public static bool IsInitialized => assetManager is not null;

    /// <summary>
    /// Null takes the manager away again, and IsInitialized turns false.
    /// </summary>
    public static void RegisterManager(IAssetManager? manager) => assetManager = manager;

    public static void LoadAsset<T>(ILoadEntry? loadEntry, Action<ILoadResult<T>> onDataLoadedDelegate)
        where T : class
    {
        if (Refuse<T>(loadEntry) is { } refused)
            onDataLoadedDelegate(refused);
        else
            assetManager!.LoadAsync(loadEntry!, onDataLoadedDelegate);
    }

    public static async Task<ILoadResult<T>> LoadAssetAsync<T>(ILoadEntry? loadEntry)
        where T : class => Refuse<T>(loadEntry) ?? await assetManager!.LoadAsync<T>(loadEntry!);

    public static void UnloadAsset(ILoadEntry? loadEntry)
    {
        if (assetManager is null)
            Log.Warning(ASSET_MANAGER_NULL_ERROR, TAG);
        else if (loadEntry is null)
            Log.Error(NULL_ASSET_BUNDLE_ENTRY_MODEL, TAG);
        else
            assetManager.Unload(loadEntry);
    }

    /// <summary>
    /// Null means the request may go on; the callers' null-forgiving marks rest on that. The
    /// manager is checked first, so with neither manager nor entry the result names the manager and
    /// nothing is logged here.
    /// </summary>
    static ILoadResult<T>? Refuse<T>(ILoadEntry? loadEntry)
    {
        if (assetManager is null)
            return new LoadResult<T>(LoadingErrorType.MissingAsset, ASSET_MANAGER_NULL_ERROR, loadEntry);
        if (loadEntry is not null)
            return null;
        Log.Error(NULL_ASSET_BUNDLE_ENTRY_MODEL, TAG);
        return new LoadResult<T>(LoadingErrorType.MissingAsset, NULL_ASSET_BUNDLE_ENTRY_MODEL, null);
    }
}
