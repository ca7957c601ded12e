using System.Runtime.InteropServices;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>The machine, the build and how the game runs just now.</summary>
public sealed class KilnReporterStateViewInfo : KilnReporterState
{
    const float RowHeight = 50;
    const string BuildInfo = "build_info.txt";

    readonly List<(ReportLabel Row, Func<string> Text)> entries = [];

    public required Node container;

    public static readonly Template<KilnReporterStateViewInfo> Template = new(
        "debug/info",
        ui => new() { container = ui.Child(Fill, "Entries") }
    )
    {
        Example = view => view.AddEntries(),
    };

    public override void OnStateFirstEnter()
    {
        base.OnStateFirstEnter();
        AddEntries();
    }

    protected override void EachFrame()
    {
        foreach (var (row, text) in entries)
            if (text() is var now && now != row.Value)
                row.Value = now;
    }

    void AddEntries()
    {
        var build = ReadBuild();
        var started = DateTime.Now - TimeSpan.FromSeconds(Clock.Now);
        Add("BUILD", () => $"{Desktop.Version} from {build}");
        Add(
            "DEVICE",
            () =>
                $"Model: {Machine.Model}, type: desktop, name: {Environment.MachineName}, "
                + $"{Environment.ProcessorCount} cores of {Machine.ProcessorFrequency} MHz, "
                + RuntimeInformation.ProcessArchitecture
        );
        Add(
            "GPU",
            () =>
                Screen.HasCard
                    ? $"{Screen.Card}, {Machine.Card.Memory} MB, pictures up to {Machine.Card.LargestPicture}, "
                        + $"OpenGL {Machine.Card.Version}"
                    : "none: the processor paints"
        );
        Add("SCREEN", () => $"{Screen.Width} × {Screen.Height}, density {Screen.Density:0.##}");
        Add("SYS_MEM", () => $"{SystemMemoryMb} MB");
        Add("MEMORY", ReadMemory);
        Add("SYSTEM", () => RuntimeInformation.OSDescription);
        Add("DATE", () => $"{DateTime.Now:yyyy-MM-dd HH:mm:ss}, started at {started:HH:mm:ss}");
        Add("RUNTIME", () => $"{Clock.Now:0.00} s");
        Add("FPS", () => $"{Statistics?.Fps:0.0} of {Screen.Rate:0.#}, speed {Clock.Speed:0.##}");
        Add("SCENE", () => Game?.GameStateMachine.CurrentState?.Name ?? "splash");
        Add("KILN", () => RuntimeInformation.FrameworkDescription);
    }

    internal static long SystemMemoryMb => Machine.Memory;

    KilnReporterStatisticsCounter? Statistics => Game?.KilnReporter.ReporterStatsCounter;

    string ReadMemory() =>
        $"{Environment.WorkingSet >> 20} MB used, {Statistics?.GcMemoryMb:0.0} MB on the heap, "
        + $"{Game?.KilnReporter.ReporterLogger?.MemoryMb:0.00} MB of log";

    void Add(string title, Func<string> text) =>
        entries.Add((ReportLabel.Create(container, Top(RowHeight).Up(-entries.Count * RowHeight), title), text));

    static string ReadBuild()
    {
        try
        {
            return File.ReadAllText(Path.Combine(AppContext.BaseDirectory, BuildInfo)).Trim();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return $"nobody knows when: no {BuildInfo} beside the program";
        }
    }
}
