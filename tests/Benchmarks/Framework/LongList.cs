using System.Numerics;
using BenchmarkDotNet.Attributes;
using Tarnhook.App.Gallery;
using Tarnhook.Benchmarks.Engine;
using Tarnhook.Engine;
using Tarnhook.Framework.Lists;
using static Tarnhook.Engine.At;

namespace Tarnhook.Benchmarks.Framework;

/// <summary>A frame of a ranking of 5,000 at 1920 × 1080, painted by the processor. 60 a second leave 16.7 ms for it.</summary>
[MemoryDiagnoser]
public class LongList
{
    const int Width = 1920,
        Height = 1080;

    RecycleViewContainer list = null!;
    ScrollArea scroll = null!;
    MemoryPresenter shown = null!;
    float way = -1;

    [GlobalSetup]
    public void Open()
    {
        _ = new Headless(Width, Height);
        shown = new(Width, Height);
        var screen = SceneTree.Top.Child();
        screen.Add(new CanvasScaler());
        screen.Add(new Canvas());
        screen.Add(new Box { Tint = Colour.Hex("#082632") });
        list = ListsPage.Ranking(screen.Child(Left(600).Inset(24, 24, 0, 24)));
        scroll = list.Above<ScrollArea>()!;
        // Until all have come in.
        for (var i = 0; i < 120; i++)
            Frame();
    }

    [Benchmark(Baseline = true)]
    public void Resting() => Frame();

    /// <summary>As a strong throw does: 2,400 units a second.</summary>
    [Benchmark]
    public void Scrolling()
    {
        way =
            scroll.Normalized.Y <= 0 ? 1
            : scroll.Normalized.Y >= 1 ? -1
            : way;
        scroll.Content.AnchoredPosition -= new Vector2(0, way * 40);
        Frame();
    }

    /// <summary>Somebody climbs, and all that can be seen make room.</summary>
    [Benchmark]
    public void Reordering()
    {
        if (list.Get<CanvasGroup>() is not { BlocksPointer: false })
            ListsPage.Climb(list);
        Frame();
    }

    void Frame() => FrameLoop.Run(1 / 60.0, shown.Take);
}
