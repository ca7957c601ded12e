using System.Numerics;
using Tarnhook.Framework.Lists;

namespace Tarnhook.Framework.Tests.Lists;

public sealed class ListTests : IDisposable
{
    sealed class Row : BaseElement<string>
    {
        public static int Made;

        public required Label Text { get; init; }

        protected override void OnModelChanged(string? oldModel, string newModel) => Text.Text = newModel;

        public static readonly Template<Row> Template = new(
            "test/row",
            ui =>
            {
                Made++;
                ui.Place(At.Centre(400, 50));
                return new Row { Text = ui.Text(At.Fill, new() { Size = 20 }) };
            }
        );
    }

    readonly Headless engine = new(800, 600);
    readonly RecycleViewContainer list;
    readonly ScrollArea scroll;

    public ListTests()
    {
        Row.Made = 0;
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        engine.Run();
        list = window.List(At.Centre(400, 500), Flow.Down());
        scroll = list.Above<ScrollArea>()!;
    }

    public void Dispose() => engine.Dispose();

    static string[] Names(int count) => [.. Enumerable.Range(0, count).Select(i => "row " + i)];

    TkUniformListAdapter<string> Show(IEnumerable<string> models)
    {
        var adapter = new TkUniformListAdapter<string>(Row.Template, models);
        list.Setup(adapter);
        engine.Run(2);
        return adapter;
    }

    string[] Seen() => [.. list.CreatedElements.Select(e => e.Element.Get<Row>()!.Text.Text)];

    /// <summary>Units from the upper edge of the window down to a row.</summary>
    float PlaceOf(string name)
    {
        var row = list.CreatedElements.Single(e => e.Element.Get<Row>()!.Text.Text == name).Element;
        return scroll.Viewport.Rect.YMax - row.RectIn(scroll.Viewport).YMax;
    }

    [Fact]
    public void Of_ten_thousand_rows_only_the_visible_ones_exist_and_scrolling_makes_no_garbage()
    {
        Show(Names(10_000));
        Assert.Equal(500_000, list.Node.Size.Y, 1f);
        Assert.Equal("row 0", Seen()[0]);

        void Drive(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                list.Node.AnchoredPosition += new Vector2(0, 37);
                list.FlushChanges();
            }
        }
        Drive(400);
        engine.Run();
        Assert.InRange(Seen().Length, 10, 12);
        Assert.InRange(Row.Made, 10, 13);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Drive(399);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.InRange(Row.Made, 10, 13);
        Assert.Equal($"row {799 * 37 / 50}", Seen()[0]);
    }

    [Fact]
    public void Changes_keep_the_scroll_place_and_the_views()
    {
        var adapter = Show(Names(200));
        list.Node.AnchoredPosition += new Vector2(0, 1020);
        engine.Run(2);
        var row = list.CreatedElements.Single(e => e.Position == 25).Element;
        var place = PlaceOf("row 25");
        adapter.AddElement(0, "first");
        adapter.AddElement(3, "third");
        adapter.RemoveElement(10);
        Assert.Equal(place, PlaceOf("row 25"), 0.1f);
        adapter.Reorder([.. adapter.Models.Where(m => m.Length % 2 == 0)]);
        adapter.Reorder([.. Names(300).Where(n => n != "row 7")]);
        engine.Run(2);
        Assert.Equal(place, PlaceOf("row 25"), 0.1f);
        Assert.Equal("row 25", row.Get<Row>()!.Text.Text);
        Assert.Equal(Seen().OrderBy(s => int.Parse(s[4..])), Seen());

        scroll.Normalized = new(0, 1);
        engine.Run(2);
        adapter.AddElement(0, "top");
        engine.Run(2);
        Assert.Equal(0, PlaceOf("top"), 0.1f);
    }

    sealed class Broken : ViewContainerAnimation
    {
        public override Task Play(
            ViewContainer container,
            Adapter adapter,
            ViewContainerAnimationMode mode,
            CancellationToken ct
        ) => mode == ViewContainerAnimationMode.Show ? throw new InvalidOperationException("planned") : Slow();

        static async Task Slow() => await Frames.Seconds(0.2f);
    }

    [Fact]
    public void The_newest_adapter_is_shown_after_a_running_animation_and_a_failing_one_blocks_nothing()
    {
        Show(["a"]);
        list.Animations.Hide = list.Animations.Show = new Broken();
        Show(["b"]);
        var last = Show(["c"]);
        Assert.Equal(["a"], Seen());
        last.AddElement("d");
        engine.Run(40);
        Assert.Equal(["c", "d"], Seen());
        Assert.True(list.Get<CanvasGroup>()!.BlocksPointer);
        Assert.Single(engine.Faults);
        engine.Faults.Clear();
    }

    [Fact]
    public void An_inactive_list_makes_its_views_when_it_is_shown()
    {
        list.Node.Active = false;
        var adapter = Show(["a", "b"]);
        adapter.AddElement("c");
        Assert.Equal(0, Row.Made);
        list.Node.Active = true;
        Assert.Equal(["a", "b", "c"], Seen());
    }

    [Fact]
    public void Several_adapters_make_one_list()
    {
        TkUniformListAdapter<string> first = new(Row.Template, ["a", "b"]),
            second = new(Row.Template, ["x"]);
        list.Setup(CompoundAdapter.Concatenate(first, second));
        engine.Run(2);
        Assert.Equal(["a", "b", "x"], Seen());
        second.AddElement(0, "w");
        first.RemoveElement(0);
        first.AddElement("c");
        Assert.Equal(["b", "c", "w", "x"], Seen());
    }

    [Theory]
    [InlineData("ABC", "CA", "2 0", "1 2 0")]
    [InlineData("AB", "BXAY", "1 2 0 3", "2 0 1 3")]
    [InlineData("AB", "BC", "1 2", "2 0 1")]
    [InlineData("AB", "", "", "")]
    public void Reorder_lists_and_their_reverse(string old, string now, string expected, string expectedReverse)
    {
        List<int> order = [],
            reverse = [];
        ListReorderHelper.CreateReorderList(old.ToList(), now.ToList(), order);
        ListReorderHelper.ReverseReorderList(order, reverse);
        Assert.Equal(expected, string.Join(' ', order));
        Assert.Equal(expectedReverse, string.Join(' ', reverse));
    }
}
