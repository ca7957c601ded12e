/*
 * Gives static code one place to log from by forwarding calls to the ILogger held in
 * currentLogger. A plain Logger stands there from the start, so logging works before any setup,
 * and SetLogger swaps it for later calls. Filtering, formatting and output are the logger's work.
 * LogTags holds texts to pass as the tag argument.
 */
namespace Tarnhook.Framework.Root;

/// <summary>The one current logger, at hand everywhere.</summary>
public static class Log
{
    /// <summary>
    /// Stands in for an omitted tag only. An explicit null is passed on, and KilnLogger then writes
    /// "[]" before the message.
    /// </summary>
    public const string DEFAULT_TAG = "HVN";

    static ILogger currentLogger = new Logger();

    public static ILogger Logger => currentLogger;
    public static LogLevel CurrentLevel => currentLogger.CurrentLevel;

    /// <summary>
    /// The old logger is disposed before the new one takes over. Logger.Dispose takes off the one
    /// static handler that its instances share, so call Initialize on a new Logger after this, or
    /// the processors get no lines.
    /// </summary>
    public static void SetLogger(ILogger logger)
    {
        (currentLogger as IDisposable)?.Dispose();
        currentLogger = logger;
    }

    /// <summary>
    /// Tag and context come before the values, so DebugFormat("{0} {1}", "a", "b") takes "a" as the
    /// tag and "b" as the context. Logger runs string.Format even without values, so literal braces
    /// must be doubled.
    /// </summary>
    public static void DebugFormat(
        string message,
        string? tag = DEFAULT_TAG,
        object? context = null,
        params object?[] objects
    ) => currentLogger.DebugFormat(message, tag, context, objects);

    public static void Debug(string message, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Debug(message, tag, context);

    public static void Info(string message, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Info(message, tag, context);

    public static void Warning(string message, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Warning(message, tag, context);

    public static void Warning(Exception exception, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Warning(exception, tag, context);

    public static void Assert(bool condition, string message, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Assert(condition, message, tag, context);

    public static void Error(string message, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Error(message, tag, context);

    public static void Error(Exception exception, string? tag = DEFAULT_TAG, object? context = null) =>
        currentLogger.Error(exception, tag, context);

    /// <summary>
    /// Takes no tag, and Logger passes it on without asking the level. The overload with a message
    /// does go through the level check.
    /// </summary>
    public static void Exception(Exception exception, object? context = null) =>
        currentLogger.Exception(exception, context);

    public static void Exception(
        string? message,
        Exception exception,
        string? tag = DEFAULT_TAG,
        object? context = null
    ) => currentLogger.Exception(message, exception, tag, context);
}

/// <summary>The tags of the client's lines.</summary>
public static class LogTags
{
    /// <summary>
    /// The text is what stands in the log, not the constant's name: a line with IAP_TAG begins with
    /// "[KilnInApp]", one with AB_PATCH with "[Patcher]". Search the log by the text.
    /// </summary>
    public const string ADS_TAG = "ADS";
    public const string FTUE_TAG = "FTUE";
    public const string ASSETS_BUNDLE_TAG = "AssetBundle";
    public const string STATE_SWITCH_TAG = "StateSwitch";
    public const string CHAIN_OFFER_TAG = "ChainOffer";
    public const string GEAR_TAG = "Gear";
    public const string LIVE_CONTENT_TAG = "Content";
    public const string STUB_TAG = "Stub";
    public const string STORE_TAG = "Store";
    public const string SONAR_TAG = "Sonar";
    public const string PHRASEL_TAG = "Phrasel";
    public const string MEMORY_TAG = "Memory";
    public const string MINIGAME_TAG = "Minigame";
    public const string FRIENDS_TAG = "Friends";
    public const string UA_TAG = "UserAcquisition";
    public const string SPLASH_SCREEN_TAG = "SplashScreen";
    public const string CONNECTION_TAG = "Connection";
    public const string IAP_TAG = "KilnInApp";
    public const string BOSS_HUNT_TAG = "BossHunt";
    public const string UI_TAG = "UI";
    public const string CHALLENGES_TAG = "Challenges";
    public const string TIMER_MANAGER_TAG = "TimerManager";
    public const string EVENT_SINK_TAG = "EventSink";
    public const string SINGLE_REWARD_WINDOW_TAG = "SRW";
    public const string PROGRESSIVE_BADGES = "ProgressiveBadges";
    public const string POWER_SCORE = "PowerScore";
    public const string FISH_ANIMATION_CONTROLLER_TAG = "FishAnimationController";
    public const string INVALID_PACKS_TAG = "InvalidShopPacks";
    public const string BINGO = "Bingo";
    public const string LICENCE_VOUCHERS = "LicenceVouchers";
    public const string VILLAGE_TAG = "Village";
    public const string PAYMENTS = "PaymentManager";
    public const string AB_PATCH = "Patcher";
    public const string EVENTS_WINDOW_TAG = "Events";
    public const string CLAN_GAMES_TAG = "ClanGames";
    public const string STANDALONE_SHOP = "StandaloneShop";
    public const string ARENA_TAG = "Arena";
    public const string SHORT_EVENTS = "Short Events";
    public const string FISHING_TRIP = "FishingTrip";
    public const string VANITIES = "Vanities";
}
