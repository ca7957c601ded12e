namespace Tarnhook.Engine;

/// <summary>What a line of the log is.</summary>
public enum LogKind
{
    Error,
    Assert,
    Warning,
    Log,
    Exception,
}

/// <summary>The log: any thread may write, listeners hear each line on the thread that wrote it.</summary>
public static class EngineLog
{
    static readonly Lock Gate = new();

    [ThreadStatic]
    static bool telling;

    /// <summary>The terminal gets warnings and worse; everything else goes to the listeners only.</summary>
    public static bool IsQuiet { get; set; }

    /// <summary>Kind, text, and where it came from: a stack trace or the object it is about.</summary>
    public static event Action<LogKind, string, string>? Line;

    public static void Write(LogKind k, string text, object? about = null) => Tell(k, text, Describe(about));

    public static void Exception(Exception e, object? about = null)
    {
        var on = Describe(about);
        Tell(
            LogKind.Exception,
            $"{e.GetType().Name}: {e.Message}",
            on.Length == 0 ? e.ToString() : $"{on}{Environment.NewLine}{e}"
        );
    }

    static void Tell(LogKind kind, string text, string from)
    {
        if (!IsQuiet || kind is not LogKind.Log)
            Print(kind, text, from);
        // A listener that logs would be called for its own line for ever.
        if (telling || Line is not { } line)
            return;
        telling = true;
        try
        {
            foreach (var listener in Delegate.EnumerateInvocationList(line))
            {
                try
                {
                    listener(kind, text, from);
                }
                catch (Exception e)
                {
                    Console.Error.WriteLine($"A listener of the log failed: {e}");
                }
            }
        }
        finally
        {
            telling = false;
        }
    }

    static void Print(LogKind kind, string text, string from)
    {
        lock (Gate)
            try
            {
                var to = kind is LogKind.Log ? Console.Out : Console.Error;
                to.WriteLine(kind is LogKind.Log ? text : $"{kind}: {text}");
                if (kind is LogKind.Exception)
                    to.WriteLine(from);
            }
            catch (IOException)
            {
                // It goes into a file on a full disk. Any thread may write here, and none must end for it.
            }
    }

    static string Describe(object? about)
    {
        try
        {
            return about?.ToString() ?? "";
        }
        catch (Exception e)
        {
            return $"{about!.GetType().Name} ({e.GetType().Name} in ToString)";
        }
    }
}
