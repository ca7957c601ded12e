using Tarnhook.Content;

namespace Tarnhook;

public partial class Game
{
    public PerformanceControlManager PerformanceControlManager { get; private set; } = null!;
}

/// <summary>
/// How the game starts and makes its windows, as the design data wish it. What the start needs before these are there is
/// put by for the next one.
/// </summary>
public sealed class PerformanceControlManager : AbstractGameManager
{
    const string USE_BACKGROUND_PRELOADING_FOR_INIT_WINDOWS_KEY = "useBackgroundPreloadingForInitWindows",
        AWAIT_PRELOADING_IS_SYNC_FOR_INIT_WINDOWS_KEY = "awaitPreloadingIsSyncForInitWindows",
        USE_TRANSACTIONS_FOR_REQUEST_KEY = "useTransactionForRequest",
        USE_TRANSACTIONS_FOR_LOADING_KEY = "useTransactionForLoading",
        REQUESTS_TRANSACTIONS_SAMPLE_RATE_KEY = "requestsTransactionsSampleRate",
        USE_ASYNC_LOADING_SETTINGS_KEY = "useAsyncLoadingSettings",
        USE_SYNC_LOADING_FOR_START_SCENE_KEY = "useSyncLoadingForStartScene",
        USE_OPTIMIZED_PLAYER_FIRST_REQUEST = "useOptimizedPlayerFirstRequest";

    static bool measuresWindows;
    static float measuredShare;

    /// <summary>The player's things are asked for at once, not only when texts and design data are there.</summary>
    public static bool UseOptimizedPlayerFirstRequest => Prefs.Int(USE_OPTIMIZED_PLAYER_FIRST_REQUEST, 1) == 1;

    /// <summary>Windows are made while the game starts, one in a frame; else once the main screen has come.</summary>
    public static bool UseBackgroundPreloadingForInitWindows =>
        Prefs.Int(USE_BACKGROUND_PRELOADING_FOR_INIT_WINDOWS_KEY) == 1;

    /// <summary>Those that the start waits for are then made at once, not one in a frame.</summary>
    public static bool AwaitPreloadingIsSyncForInitWindows =>
        Prefs.Int(AWAIT_PRELOADING_IS_SYNC_FOR_INIT_WINDOWS_KEY) == 1;

    /// <summary>Whether slow requests are told of, and slow steps of the start.</summary>
    public static bool UseTransactionForRequest => Prefs.Int(USE_TRANSACTIONS_FOR_REQUEST_KEY) == 1;
    public static bool UseTransactionForLoading => Prefs.Int(USE_TRANSACTIONS_FOR_LOADING_KEY) == 1;

    /// <summary>So large a share of the requests is measured for that.</summary>
    public static float RequestsTransactionsSampleRate => Prefs.Float(REQUESTS_TRANSACTIONS_SAMPLE_RATE_KEY, 1);
    public static bool UseAsyncLoadingSettings => Prefs.Int(USE_ASYNC_LOADING_SETTINGS_KEY) == 1;
    public static bool UseSyncLoadingForStartScene => Prefs.Int(USE_SYNC_LOADING_FOR_START_SCENE_KEY) == 1;

    /// <summary>Whether this one is measured: so large a share of all windows is.</summary>
    public static bool UseTransactionsForLoadingWindows =>
        measuresWindows && Random.Shared.NextSingle() < measuredShare;
    public static bool UseSyncLoadingWindows { get; private set; }

    public override void OnGameModelAvailable()
    {
        base.OnGameModelAvailable();
        var wished = LiveContent.OptimizationSettings;
        (measuresWindows, measuredShare) = (
            wished.UseTransactionsForWindowsLoading,
            wished.WindowsLoadingTransactionSampleRate
        );
        UseSyncLoadingWindows = wished.LoadWindowsInSyncMode;
        Keep(USE_BACKGROUND_PRELOADING_FOR_INIT_WINDOWS_KEY, wished.UseBackgroundPreloadingForInitWindows);
        Keep(AWAIT_PRELOADING_IS_SYNC_FOR_INIT_WINDOWS_KEY, wished.AwaitPreloadingIsSyncForInitWindows);
        Keep(USE_TRANSACTIONS_FOR_REQUEST_KEY, wished.UseTransactionForRequest);
        Keep(USE_TRANSACTIONS_FOR_LOADING_KEY, wished.UseTransactionForLoading);
        Prefs.Set(REQUESTS_TRANSACTIONS_SAMPLE_RATE_KEY, wished.RequestsTransactionsSampleRate);
        Keep(USE_ASYNC_LOADING_SETTINGS_KEY, wished.UseAsyncLoadingSettings);
        Keep(USE_SYNC_LOADING_FOR_START_SCENE_KEY, wished.UseSyncLoadingForStartScene);
        Keep(
            USE_OPTIMIZED_PLAYER_FIRST_REQUEST,
            LiveContent.GetAbOption(USE_OPTIMIZED_PLAYER_FIRST_REQUEST, defaultValue: true)
        );
    }

    /// <summary>While the game starts, pictures come before all else; afterwards they leave the processor to the game.</summary>
    public static void SetAsyncLoadSettings(bool active)
    {
        if (UseAsyncLoadingSettings)
            Art.Priority = active ? ThreadPriority.AboveNormal : ThreadPriority.BelowNormal;
    }

    static void Keep(string key, bool isOn) => Prefs.Set(key, isOn ? 1 : 0);
}
