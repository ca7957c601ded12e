namespace Tarnhook;

/// <summary>Notices that something has gone wrong for good: the player reads it, and the game starts anew.</summary>
public partial class CrashManager : AbstractGameManager
{
    public const int LOG_MEMORY_LENGTH = 10;

    readonly Queue<int> logMemory = new(LOG_MEMORY_LENGTH);
    readonly Lock memoryLock = new();

    /// <summary>Shows the popup of a crash, and calls back when it is closed. Without it the game goes on.</summary>
    public static Action<string, string, string?, Action>? ShowCrash { get; set; }

    /// <summary>What the crash popup says, as keys of texts.</summary>
    public string TitlePhraselId { get; set; } = "crash_popup_title";
    public string DescriptionPhraselId { get; set; } = "crash_popup_description_new";

    public bool IsCrashPopupActive { get; private set; }

    public override void OnCreated()
    {
        base.OnCreated();
        EngineLog.Line += OnLogEntry;
        AppDomain.CurrentDomain.UnhandledException += OnHandleUnresolvedException;
    }

    public override void OnGameStopped()
    {
        EngineLog.Line -= OnLogEntry;
        AppDomain.CurrentDomain.UnhandledException -= OnHandleUnresolvedException;
        base.OnGameStopped();
    }

    /// <param name="issueId">By which the maker finds the report.</param>
    public void ShowCrashPopup(string? issueId)
    {
        if (ShowCrash is not { } show)
            return;
        IsCrashPopupActive = true;
        show(TitlePhraselId, DescriptionPhraselId, issueId, OnCrashPopupClosed);
    }

    void OnCrashPopupClosed()
    {
        IsCrashPopupActive = false;
        Game.Restart("Crash");
    }

    // On the thread that wrote the line.
    void OnLogEntry(LogKind kind, string entry, string stackTrace)
    {
        // What one listener or manager did wrong has not stopped the game.
        if (kind != LogKind.Exception || Faults.IsReporting || IsRepeated(entry, stackTrace))
            return;
        MainThread.Now(() =>
        {
            if (IsCrashPopupActive || IsReleased)
                return;
            Game.OnGameCrashed();
            ShowCrashPopup(null);
        });
    }

    void OnHandleUnresolvedException(object sender, UnhandledExceptionEventArgs args)
    {
        if (args.ExceptionObject is Exception e)
            OnLogEntry(LogKind.Exception, e.Message, e.StackTrace ?? "");
    }

    bool IsRepeated(string entry, string stackTrace)
    {
        var hash = HashCode.Combine(entry, stackTrace);
        lock (memoryLock)
        {
            if (logMemory.Contains(hash))
                return true;
            if (logMemory.Count == LOG_MEMORY_LENGTH)
                logMemory.Dequeue();
            logMemory.Enqueue(hash);
            return false;
        }
    }
}

/// <summary>Sets how much is logged as soon as the design data says so.</summary>
public partial class LoggerManager : AbstractGameManager
{
    /// <summary>Levels that do not exist count as Info.</summary>
    public static LogLevel GetLogLevel(int level) => level is >= 0 and <= 5 ? (LogLevel)level : LogLevel.Info;

    public override void OnCreated()
    {
        base.OnCreated();
        Logger.Initialize(LogLevel.Info);
    }
}
