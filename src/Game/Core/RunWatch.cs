using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Tarnhook.Engine;

namespace Tarnhook;

/// <summary>Notes in the log when the game stands still, and at the next start that a run has ended without a word.</summary>
public sealed class RunWatch : IDisposable
{
    const string TAG = "RunWatch";

    /// <summary>As systems name the end of a process of which they know no more.</summary>
    const int UnknownReason = 0;

    /// <summary>Seconds without a frame that a player takes for a crash.</summary>
    static int TooLong => Math.Max(1, Net.CinderjugService.Config.AnrDetectionTimeoutMs / 1000);

    readonly string mark = Path.Combine(Files.Private, "running");
    readonly System.Threading.Timer look;
    int frame;
    int stands;
    bool isTold;

    /// <summary>None where nothing can be written: the game tells of that in its own way.</summary>
    public static RunWatch? Begin()
    {
        try
        {
            return new();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Nobody watches this run: " + e.Message, TAG);
            return null;
        }
    }

    RunWatch()
    {
        if (Files.Read(mark) is { } left && !IsRunning(left))
        {
            var ending = $"The last run has ended without a word. It had begun at {File.GetLastWriteTimeUtc(mark):u}.";
            Log.Warning(ending, TAG);
            Net.CinderjugService.OnInitialize += Report;

            // Once it is known who plays.
            void Report()
            {
                Net.CinderjugService.OnInitialize -= Report;
                Net.CinderjugService.ReportSystemExit(UnknownReason, ending);
            }
        }
        Files.Write(
            mark,
            System.Text.Encoding.ASCII.GetBytes(Environment.ProcessId.ToString(CultureInfo.InvariantCulture))
        );
        look = new(_ => Faults.Run(Look), null, 1000, 1000);
    }

    /// <summary>The run ends as it should.</summary>
    public void Dispose()
    {
        look.Dispose();
        Files.Delete(mark);
    }

    /// <summary>Once a second, on another thread than the game's.</summary>
    internal void Look()
    {
        var now = Clock.Frame;
        if (now == frame && now > 0)
        {
            if (++stands >= TooLong && !isTold)
            {
                isTold = true;
                Log.Warning($"The game has stood still for {stands} s, at frame {now}.", TAG);
                Net.CinderjugService.ReportAnr($"frame {now}");
            }
            return;
        }
        if (isTold)
            Log.Warning($"The game goes on after {stands} s.", TAG);
        (frame, stands, isTold) = (now, 0, false);
    }

    /// <summary>A second game, side by side with the first.</summary>
    static bool IsRunning(byte[] mark)
    {
        if (!int.TryParse(mark, CultureInfo.InvariantCulture, out var id))
            return false;
        try
        {
            using var process = Process.GetProcessById(id);
            using var own = Process.GetCurrentProcess();
            return process.ProcessName == own.ProcessName && id != own.Id;
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException or Win32Exception)
        {
            // There is none, or this system does not say.
            return false;
        }
    }
}
