/*
 * Sends messages that reach the current level through kilnLogger to EngineLog, and listens to
 * EngineLog.Line to pass lines on to the processors. The two halves meet only in the engine's log,
 * so processors also see lines that did not come through this class. Initialize must run before
 * processors get anything. Level, processors, queue and writer are static, so a change through one
 * instance holds for the others.
 */
using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>Filters lines by level, hands them to the engine's log and everything in that log to the processors.</summary>
/// <remarks>Its state is one for the process, so that a new logger goes on where the old one stopped.</remarks>
public sealed class Logger : ILogger, IDisposable
{
    public const string DEFAULT_TAG = Log.DEFAULT_TAG;
    /// <summary>
    /// Also a marker: ProcessLogEntry looks for this text in a message to stop reporting failures
    /// about failures.
    /// </summary>
    public const string LOGGING_EXCEPTION_MESSAGE = "[LoggerManager] Exception while logging message: ";

    readonly record struct LogEntry(LogLevel LogLevel, string Message);

    /// <summary>
    /// Guards the processors, the queue and isInitialized. The same thread may enter it again,
    /// which ProcessLogEntry needs when it calls itself.
    /// </summary>
    static readonly Lock loggersLock = new();
    static readonly List<ILogProcessor> logProcessors = [];
    static readonly Queue<LogEntry> logQueue = new();
    static IKilnLogger kilnLogger = new KilnLogger();
    static LogLevel currentLevel = LogLevel.Info;
    static bool isInitialized;

    /// <summary>
    /// Replaces the shared writer, so call SetKilnLogger after the last Logger is constructed, or
    /// its choice is lost.
    /// </summary>
    public Logger() => kilnLogger = new KilnLogger();

    public LogLevel CurrentLevel => currentLevel;

    /// <summary>Sets the level and opens the way to the processors. May be called again, at every login.</summary>
    public void Initialize(LogLevel logLevel)
    {
        // Taking the handler off first keeps it attached once. Otherwise a second login would send
        // each line to the processors twice.
        EngineLog.Line -= OnLogEntry;
        EngineLog.Line += OnLogEntry;
        currentLevel = logLevel;
        lock (loggersLock)
        {
            // Must be set before the queue is emptied: ProcessLogEntry would otherwise put each
            // entry back and the loop would not end. The lock makes new lines from other threads
            // wait behind the queued ones.
            isInitialized = true;
            while (logQueue.TryDequeue(out var entry))
                ProcessLogEntry(entry.LogLevel, entry.Message);
        }
    }

    public void SetKilnLogger(IKilnLogger logger) => kilnLogger = logger;

    public void AddLogProcessor(ILogProcessor? logProcessor)
    {
        // Null and repeated processors are ignored. One added after Initialize does not get the
        // lines that were queued before.
        lock (loggersLock)
            if (logProcessor is not null && !logProcessors.Contains(logProcessor))
                logProcessors.Add(logProcessor);
    }

    public void DebugFormat(string message, string? tag, object? context, params object?[] objects)
    {
        // The level is asked first, so a dropped line costs no formatting.
        if (Passes(LogLevel.Debug))
            kilnLogger.Log(LogLevel.Debug, string.Format(message, objects), tag, context);
    }

    public void Debug(string message, string? tag, object? context) => DoLog(LogLevel.Debug, message, tag, context);

    public void Info(string message, string? tag, object? context) => DoLog(LogLevel.Info, message, tag, context);

    public void Warning(string message, string? tag, object? context) => DoLog(LogLevel.Warning, message, tag, context);

    public void Warning(Exception exception, string? tag, object? context) =>
        DoLog(LogLevel.Warning, Text(exception), tag, context);

    public void Assert(bool condition, string message, string? tag, object? context) { }

    public void Error(string message, string? tag, object? context) => DoLog(LogLevel.Error, message, tag, context);

    public void Error(Exception exception, string? tag, object? context) =>
        DoLog(LogLevel.Error, Text(exception), tag, context);

    public void Exception(Exception exception, object? context) => kilnLogger.LogException(exception, context);

    public void Exception(string? message, Exception exception, string? tag, object? context) =>
        DoLog(
            LogLevel.Exception,
            string.IsNullOrEmpty(message) ? Text(exception) : message + "\n" + Text(exception),
            tag,
            context
        );

    /// <summary>
    /// Only the handler goes; level, processors and isInitialized stay. Lines logged from here
    /// until the next Initialize still reach the engine's log, but are neither processed nor
    /// queued.
    /// </summary>
    public void Dispose() => EngineLog.Line -= OnLogEntry;

    static string Text(Exception e) => e.Message + "\n" + e.StackTrace;

    static bool Passes(LogLevel level) => level >= currentLevel;

    static void DoLog(LogLevel level, string message, string? tag, object? context)
    {
        if (Passes(level))
            kilnLogger.Log(level, message, tag, context);
    }

    /// <summary>
    /// The level is worked out anew from the engine's kind, so it can differ from the one logged:
    /// an Info line is written as LogKind.Log and reaches the processors as Debug.
    /// </summary>
    static void OnLogEntry(LogKind kind, string message, string from) =>
        ProcessLogEntry(
            kind switch
            {
                LogKind.Error or LogKind.Assert => LogLevel.Error,
                LogKind.Warning => LogLevel.Warning,
                LogKind.Exception => LogLevel.Exception,
                _ => LogLevel.Debug,
            },
            kind == LogKind.Exception ? message + "\n" + from : message
        );

    static void ProcessLogEntry(LogLevel level, string message)
    {
        lock (loggersLock)
        {
            if (!isInitialized)
            {
                logQueue.Enqueue(new(level, message));
                return;
            }
            // Goes by index because a processor may add another on this thread, which would break
            // a foreach.
            for (var i = 0; i < logProcessors.Count; i++)
                try
                {
                    logProcessors[i].Log(level, message);
                }
                catch (Exception e)
                {
                    // The log does not tell its listeners what they write themselves, so the processors get it here.
                    if (message.Contains(LOGGING_EXCEPTION_MESSAGE))
                        continue;
                    Log.Exception(LOGGING_EXCEPTION_MESSAGE, e);
                    // Tells the processors of the failure. This text holds the marker, so if one
                    // throws on it again the catch above skips it and the recursion ends after one
                    // step.
                    ProcessLogEntry(LogLevel.Error, $"[{DEFAULT_TAG}] {LOGGING_EXCEPTION_MESSAGE}\n{Text(e)}");
                }
        }
    }
}

/// <summary>Writes to the engine's log, each line behind its tag.</summary>
public sealed class KilnLogger : IKilnLogger
{
    public void Log(LogLevel logType, string message, string? tag, object? context)
    {
        // None is a level to filter by, not one to write with, so such lines are dropped.
        if (logType is <= LogLevel.None or > LogLevel.Exception)
            return;
        var kind = logType switch
        {
            LogLevel.Warning => LogKind.Warning,
            LogLevel.Error or LogLevel.Exception => LogKind.Error,
            _ => LogKind.Log,
        };
        EngineLog.Write(kind, $"[{tag}] {message}", context);
    }

    public void LogException(Exception exception, object? context) => EngineLog.Exception(exception, context);
}
