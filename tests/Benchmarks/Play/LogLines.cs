using System.Numerics;
using BenchmarkDotNet.Attributes;
using Tarnhook.Benchmarks.Engine;
using Tarnhook.Debug;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.Benchmarks.Play;

/// <summary>
/// A frame of the log in the makers' panel at 1920 × 1080, painted by the processor. 60 a second leave 16.7 ms for it, however
/// long the log is.
/// </summary>
public class LogLines
{
    readonly KilnReporterLogger logger = new();
    LongList<ReportLogRowEntry> list = null!;
    ScrollArea scroll = null!;
    MemoryPresenter shown = null!;
    int said;

    [Params(100, 100_000)]
    public int Length { get; set; }

    [GlobalSetup]
    public void Open()
    {
        _ = new Headless(1920, 1080);
        shown = new(1920, 1080);
        var screen = SceneTree.Top.Child();
        screen.Add(new CanvasScaler());
        screen.Add(new Canvas());
        scroll = screen.Scroll(Fill);
        list = scroll.Node.Add(
            new LongList<ReportLogRowEntry>
            {
                Area = scroll,
                RowHeight = 34,
                FollowsEnd = true,
                MakeRow = content => ReportLogRowEntry.Create(content, Top(34), _ => { }),
                Fill = (row, at) => row.Show(logger.Logs[at]),
            }
        );
        logger.Changed += gone => list.SetCount(logger.Logs.Count, gone);
        EngineLog.IsQuiet = true;
        Say(Length);
        Frame();
    }

    [Benchmark(Baseline = true)]
    public void Resting() => Frame();

    [Benchmark]
    public void Scrolling()
    {
        if (scroll.Normalized.Y >= .99f)
            list.GoToEnd();
        scroll.Content.AnchoredPosition -= new Vector2(0, 40);
        Frame();
    }

    /// <summary>Ten lines in each frame are more than any feature says.</summary>
    [Benchmark]
    public void Growing()
    {
        Say(10);
        Frame();
    }

    /// <summary>One more letter in the search field.</summary>
    [Benchmark]
    public void Searching()
    {
        logger.Filter(new(true, true, true, said++ % 2 == 0 ? "window" : "windo", false));
        Frame();
    }

    void Say(int lines)
    {
        for (int i = 0; i < lines; i++)
            EngineLog.Write(
                LogKind.Log,
                $"[Connection] Receive for window {said++}: GetVanityItemsReply with its things"
            );
        logger.Drain(Clock.Now, 60, 100);
    }

    void Frame() => FrameLoop.Run(1 / 60.0, shown.Take);
}
