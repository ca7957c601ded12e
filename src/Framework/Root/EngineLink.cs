namespace Tarnhook.Framework.Root;

/// <summary>The few things that events and logging need of the engine.</summary>
static class EngineLink
{
    public static event Action<LogLevel, string, string>? Line;

    public static bool IsGone(object? o) => o is null;

    public static void Write(LogLevel level, string text, object? about = null)
    {
        Console.Error.WriteLine(text);
        // The engine knows plain lines, warnings and errors.
        Line?.Invoke(
            level switch
            {
                LogLevel.Info => LogLevel.Debug,
                LogLevel.Exception => LogLevel.Error,
                _ => level,
            },
            text,
            ""
        );
    }

    public static void Exception(Exception e, object? about)
    {
        Console.Error.WriteLine($"{about}: {e}");
        Line?.Invoke(LogLevel.Exception, $"{about}: {e.GetType().Name}: {e.Message}", e.StackTrace ?? "");
    }
}
