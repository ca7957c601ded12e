/*
 * Builds one scene of 40 cards and measures a frame of it under four loads. Open sets up the tree
 * once and shows a first frame, so that the benchmarks start from a screen already painted. Each
 * of them changes some nodes or none and then calls Show, which runs the frame loop for a 60th of
 * a second and hands the draw list to the presenter in memory. The counter frame runs on from call
 * to call, so that each change differs from the last.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.Benchmarks.Engine;

/// <summary>A full screen of 40 cards: 400 nodes, 120 of them texts, at 1920 × 1080.</summary>
[MemoryDiagnoser]
public class BusyScreen
{
    const int Width = 1920,
        Height = 1080;
    static readonly TextStyle Name =
            new()
            {
                Size = 26,
                Bold = true,
                MinSize = 12,
                Outline = 2,
            },
        Value = new() { Size = 22 };

    readonly List<Node> cards = [];
    /// <summary>
    /// Filled in step with cards: index i belongs to the same card in both. Change relies on 40
    /// entries in each.
    /// </summary>
    readonly List<Label> values = [];
    Headless host = null!;
    MemoryPresenter shown = null!;
    int frame;

    [GlobalSetup]
    public void Open()
    {
        host = new Headless(Width, Height);
        shown = new(Width, Height);
        var screen = SceneTree.Top.Child();
        screen.Add(new CanvasScaler());
        screen.Add(new Canvas());
        screen.Add(new Box { Tint = Colour.Hex("#082632") });
        var grid = screen.Child(Fill.Inset(20, 20, 20, 20));
        grid.Add(new GridGroup { CellSize = new(225, 200), Spacing = new(10) });
        for (int i = 0; i < 40; i++)
            Card(grid, i);
        Show();
    }

    void Card(Node grid, int i)
    {
        var card = grid.Box(Centre(1, 1), Colour.Hex("#1B5468"));
        card.Radius = 20;
        card.Border = 3;
        card.Add(new Beat());
        cards.Add(card);
        card.Text(Top(40).Inset(10, 6, 10, 0), Name, $"Northern pike {i}");
        var well = card.Box(Fill.Inset(12, 50, 12, 70), Colour.Hex("#041821"));
        well.Radius = 14;
        well.Box(Centre(60, 40), Colour.Hex("#62AC2E")).Radius = 20;
        values.Add(card.Text(Bottom(30).Up(36), Value, $"{i} kg"));
        var bar = card.Box(Bottom(22).Inset(12, 0, 12, 10), Colour.Hex("#041821"));
        bar.Radius = 11;
        bar.Box(Left(80), Colour.Hex("#FFC23C")).Radius = 11;
        bar.Text(Fill, Value with { Size = 16 }, $"{i}/40");
        card.Child(Spot(1, 1, 40, 40)).Add(new HitBox());
        card.Child(Spot(0, 1, 30, 30)).Add(new Box { Tint = Colour.Hex("#EC4A24"), Radius = 99 });
    }

    sealed class Beat : Component
    {
        public int Count { get; private set; }

        protected override void EachFrame() => Count++;
    }

    /// <summary>Nothing changes: the frame costs no painting and no garbage.</summary>
    [Benchmark(Baseline = true)]
    public void Idle() => Show();

    /// <summary>One card changes: only what lies under it is painted.</summary>
    [Benchmark]
    public void OneCard()
    {
        // Counted up first, so from 0 the first call takes card 1, and card 0 follows card 39. A
        // card gets another red when its turn comes again: card 1 has 1/7 in frame 1 and 6/7 in
        // frame 41.
        cards[++frame % cards.Count].Get<Box>()!.Tint = new Colour(frame % 7 / 7f, 0.5f, 0.5f);
        Show();
    }

    /// <summary>20 cards move and 10 texts change; everything is recorded, nothing is painted.</summary>
    [Benchmark]
    public void MovingUntilRecorded()
    {
        Change();
        // The presenter's Begin returns before painting while this is off, so the time ends with
        // the recording.
        shown.Paints = false;
        Show();
        shown.Paints = true;
    }

    /// <summary>The same until the pixels are there, on all cores.</summary>
    [Benchmark]
    public void MovingUntilPainted()
    {
        Change();
        Show();
    }

    void Change()
    {
        frame++;
        // The cards 0, 2 … 38 go by 3 one way and in the next frame back, so they do not drift
        // away however often this runs.
        for (int i = 0; i < 20; i++)
            cards[2 * i].Position += new Vector3(0, frame % 2 == 0 ? 3 : -3, 0);
        // Steps of 4 never hit a label twice: frame 1 takes 1, 5 … 37. After four frames the same
        // ten come round with another number, so their text really differs.
        for (int i = 0; i < 10; i++)
            values[(i * 4 + frame) % 40].Text = $"{frame % 1000} kg";
        // Take reads this when Show runs the frame, and Show then takes it back.
        shown.Anew = true;
    }

    void Show()
    {
        FrameLoop.Run(1 / 60.0, shown.Take);
        shown.Anew = false;
    }
}
