using System.Globalization;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>Writes the log of a run to a file of its own. Those of the last runs are kept.</summary>
public sealed class FileLogProcessor : ILogProcessor, IDisposable
{
    const string TAG = "FILE_LOGGER";
    static int Kept => Config.MaxLogFileCount;

    readonly Lock gate = new();
    StreamWriter? outputStream;

    /// <summary>Only while developing, and where files can be written: the game plays without, too.</summary>
    public static void Begin()
    {
        if (Config.ProductionEnvironment)
            return;
        try
        {
            Log.Logger.AddLogProcessor(new FileLogProcessor());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("This run has no log file: " + e.Message, TAG);
        }
    }

    public FileLogProcessor()
    {
        Directory.CreateDirectory(LogDirectory);
        LogFilePath = Path.Combine(
            LogDirectory,
            string.Create(
                CultureInfo.InvariantCulture,
                $"LogFile_{DateTime.UtcNow:yyyy-M-d-H-m-s}-{DateTime.UtcNow.Millisecond}.log"
            )
        );
        outputStream = new(new FileStream(LogFilePath, FileMode.Create, FileAccess.Write, FileShare.ReadWrite));
        Log.Info("Log file path: " + LogFilePath, TAG);
        Task.Run(DeleteOld);
    }

    static void DeleteOld()
    {
        // The newest is that of this run.
        foreach (var old in LogFilePaths.Skip(Kept + 1))
            try
            {
                File.Delete(old);
                Log.Info("Deleted old log file: " + old, TAG);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning(e.Message);
            }
    }

    public static string LogDirectory => Path.Combine(Files.Notes, "session_logs");

    /// <summary>The newest first.</summary>
    public static IEnumerable<string> LogFilePaths =>
        Directory.Exists(LogDirectory)
            ? Directory.EnumerateFiles(LogDirectory, "LogFile_*.log").OrderByDescending(File.GetLastWriteTimeUtc)
            : [];

    public string LogFilePath { get; }

    void ILogProcessor.Log(LogLevel logType, string message)
    {
        var prefix = logType switch
        {
            LogLevel.Debug => 'D',
            LogLevel.Info => 'I',
            LogLevel.Warning => 'W',
            _ => 'E',
        };
        lock (gate)
        {
            try
            {
                outputStream?.WriteLine(
                    string.Create(CultureInfo.InvariantCulture, $"{prefix}/[{DateTime.UtcNow:HH:mm:ss}] {message}")
                );
                outputStream?.Flush();
            }
            catch (IOException)
            {
                // A full disk stays full: one error is enough, not one for every line.
                Dispose();
                throw;
            }
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            var open = outputStream;
            outputStream = null;
            try
            {
                open?.Dispose();
            }
            catch (IOException)
            {
                // What could not be written is lost.
            }
        }
    }
}
