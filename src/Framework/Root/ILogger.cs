namespace Tarnhook.Framework.Root;

/// <summary>How serious a line of the log is. As a filter, None lets everything pass.</summary>
public enum LogLevel
{
    None = 0,
    Debug = 1,
    Info = 2,
    Warning = 3,
    Error = 4,
    Exception = 5,
}

/// <summary>The way of the game's own lines into the log. The context is the object that a line is about.</summary>
public interface ILogger
{
    LogLevel CurrentLevel { get; }
    void Initialize(LogLevel logLevel);
    void SetKilnLogger(IKilnLogger logger);
    void AddLogProcessor(ILogProcessor? logProcessor);
    void DebugFormat(string message, string? tag = Log.DEFAULT_TAG, object? context = null, params object?[] objects);
    void Debug(string message, string? tag = Log.DEFAULT_TAG, object? context = null);
    void Info(string message, string? tag = Log.DEFAULT_TAG, object? context = null);
    void Warning(string message, string? tag = Log.DEFAULT_TAG, object? context = null);
    void Warning(Exception exception, string? tag = Log.DEFAULT_TAG, object? context = null);

    /// <summary>Writes nothing, whatever the condition.</summary>
    void Assert(bool condition, string message, string? tag = Log.DEFAULT_TAG, object? context = null);
    void Error(string message, string? tag = Log.DEFAULT_TAG, object? context = null);
    void Error(Exception exception, string? tag = Log.DEFAULT_TAG, object? context = null);

    /// <summary>Always written, whatever the level.</summary>
    void Exception(Exception exception, object? context = null);
    void Exception(string? message, Exception exception, string? tag = Log.DEFAULT_TAG, object? context = null);
}

/// <summary>Where lines go that have passed the filter.</summary>
public interface IKilnLogger
{
    void Log(LogLevel logType, string message, string? tag, object? context);
    void LogException(Exception exception, object? context);
}

/// <summary>Gets every line of the engine's log, from any thread, one at a time.</summary>
public interface ILogProcessor
{
    void Log(LogLevel logType, string message);
}
