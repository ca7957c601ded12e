using System.Numerics;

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

    static readonly Template<Row> Line = new(
        "test/line",
        ui =>
        {
            ui.Place(At.Centre(400, 50));
            return new Row { Text = ui.Text(At.Fill, new() { Size = 20 }, "line") };
        }
    );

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
    public void What_comes_after_elements_that_have_faded_away_is_seen()
    {
        list.Animations.Hide = new ViewContainerFadeAnimation();
        Show(["a"]);
        Show(["b"]);
        Assert.InRange(list.Get<CanvasGroup>()!.Alpha, .5f, .99f);
        engine.Run(30);
        Assert.Equal("b", list.CreatedElements[0].Element.Get<Row>()!.Text.Text);
        Assert.Equal(1, list.Get<CanvasGroup>()!.Alpha);
    }

    /// <summary>Changes with its water, while it is seen.</summary>
    sealed class Boat(UpdatableModel water) : IModelListener
    {
        public int Changes { get; private set; }

        public void Register() => water.Register(Follow);

        public void Unregister() => water.Unregister(Follow);

        void Follow() => Changes++;
    }

    sealed class Berth : BaseElement<Boat>
    {
        public static readonly Template<Berth> Template = new(
            "test/berth",
            ui =>
            {
                ui.Place(At.Centre(400, 50));
                return new Berth();
            }
        );
    }

    [Theory]
    [InlineData(SizeCacheType.PerType)]
    [InlineData(SizeCacheType.Never)]
    public void A_row_goes_on_following_its_model_when_the_list_is_measured_anew(SizeCacheType sizes)
    {
        var water = new UpdatableModel();
        Boat[] boats = [new(water), new(water), new(water)];
        list.Setup(new TkUniformListAdapter<Boat>(Berth.Template, boats, sizes));
        engine.Run(2);
        scroll.Node.SetSize(380, null);
        engine.Run(2);
        water.NotifyChanged();
        Assert.Equal([1, 1, 1], boats.Select(boat => boat.Changes));
        list.Setup(null);
        engine.Run(2);
        water.NotifyChanged();
        Assert.Equal([1, 1, 1], boats.Select(boat => boat.Changes));
    }

    [Fact]
    public void What_comes_later_between_separators_has_its_own_template()
    {
        var first = new TkUniformListAdapter<string>(Row.Template, ["a"]);
        var second = new TkUniformListAdapter<string>(Row.Template, []);
        var all = new SeparatorListAdapter(CompoundAdapter.Concatenate(first, second), Line);
        Assert.Equal(Row.Template, all.GetPrefabForType(all.GetType(0)));
        second.AddElement("b");
        Assert.Equal(
            [Row.Template, Line, Row.Template],
            Enumerable.Range(0, all.Count).Select(i => all.GetPrefabForType(all.GetType(i)))
        );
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
    public void A_row_that_is_kept_leaves_its_neighbours_their_views()
    {
        Show(Names(100));
        list.ElementVisibilityDistance = 3;
        list.Node.AnchoredPosition += new Vector2(0, 20 * 50 + 10);
        list.ForceManualVisibleElementsCheck();
        int[] near = [.. Enumerable.Range(17, 17)];
        Assert.Equal(near, list.CreatedElements.Select(e => e.Position));
        foreach (var kept in (int[])[5, 18, 20, 32])
            list.ForceElementCreated(kept, true);
        Assert.Equal([5, .. near], list.CreatedElements.Select(e => e.Position));
    }

    sealed class Stripe : BaseElement<int>
    {
        public required Box Box { get; init; }

        protected override void OnModelChanged(int oldModel, int newModel) =>
            Box.Tint = newModel % 2 == 0 ? Colour.White : default;

        public static readonly Template<Stripe> Template = new(
            "test/stripe",
            ui =>
            {
                ui.Place(At.Centre(400, 50));
                return new Stripe { Box = ui.Add(new Box()) };
            }
        );
    }

    [Fact]
    public void A_frame_in_which_a_long_list_scrolls_makes_no_garbage()
    {
        list.Setup(new TkUniformListAdapter<int>(Stripe.Template, Enumerable.Range(0, 10_000)));
        void Drive(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                list.Node.AnchoredPosition += new Vector2(0, 37);
                engine.Run();
            }
        }
        Drive(200);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Drive(200);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // The row that only touches the edge counts as seen.
        Assert.Equal(400 * 37 / 50 - 1, list.CreatedElements[0].Position);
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

    /// <summary>Whatever is done to a list, each view shows what its place holds, and nothing that can be seen is missing.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Random_changes_show_what_the_adapters_hold(int seed)
    {
        var dice = new Dice(seed);
        var made = 0;
        TkUniformListAdapter<string>[] parts = [];
        var kind = 0;
        void Renew()
        {
            parts =
            [
                .. Enumerable
                    .Range(0, dice.Range(1, 4))
                    .Select(_ => new TkUniformListAdapter<string>(Row.Template, Names(dice.Range(0, 40)))),
            ];
            kind = dice.Range(0, 4);
            list.Setup(
                kind switch
                {
                    0 => CompoundAdapter.Concatenate([.. parts]),
                    1 => CompoundAdapter.Interlace([.. parts]),
                    2 => new SeparatorListAdapter(CompoundAdapter.Concatenate([.. parts]), Line),
                    _ => (parts = [parts[0]])[0],
                }
            );
        }
        IEnumerable<string> Shown() =>
            kind switch
            {
                1 => parts.SelectMany(p => p.Models.Select((m, i) => (m, i))).OrderBy(m => m.i).Select(m => m.m),
                2 => parts.SelectMany(p => p.Models).SelectMany(m => (string[])["line", m]).Skip(1),
                _ => parts.SelectMany(p => p.Models),
            };
        Renew();
        for (var i = 0; i < 300; i++)
        {
            var part = parts[dice.Range(0, parts.Length)];
            switch (dice.Range(0, 12))
            {
                case 0:
                    Renew();
                    break;
                case 1 or 2 or 3:
                    part.AddElement(dice.Range(0, part.Count + 1), "new " + made++);
                    break;
                case 4 or 5 when part.Count > 0:
                    part.RemoveElement(dice.Range(0, part.Count));
                    break;
                case 6:
                    part.Reorder([.. part.Models.Where(_ => dice.Range(0, 4) > 0).OrderBy(_ => dice.Range(0, 100))]);
                    break;
                case 7:
                    scroll.Normalized = new(0, dice.Range(0, 11) / 10f);
                    break;
                case 8:
                    list.Node.AnchoredPosition += new Vector2(0, dice.Range(-300, 300));
                    break;
                case 9:
                    list.Node.Active = !list.Node.Active;
                    break;
                case 10:
                    list.MarkForRebuild();
                    break;
                default:
                    engine.Run();
                    break;
            }
            if (dice.Range(0, 3) > 0 || !list.Node.Active)
                continue;
            engine.Run(2);
            var models = Shown().ToArray();
            Assert.Equal(models.Length, list.ElementsCount);
            // What only touches the edge may be there or not.
            var seen = scroll.Viewport.Rect;
            bool IsSeen(int p) =>
                TopOf(list.GetRectForElement(p)) is var top && top > seen.Y + 0.1f && top - 50 < seen.YMax - 0.1f;
            Assert.Equal(
                Enumerable.Range(0, models.Length).Where(IsSeen).Select(p => models[p]),
                list.CreatedElements.Where(e => IsSeen(e.Position)).Select(e => e.Element.Get<Row>()!.Text.Text)
            );
            Assert.All(
                list.CreatedElements,
                e => Assert.Equal(TopOf(list.GetRectForElement(e.Position)), Top(e.Element), 0.1f)
            );
        }
    }

    float TopOf(Rect box) => list.Node.RectIn(scroll.Viewport).YMax - box.Y;

    float Top(Node element) => element.RectIn(scroll.Viewport).YMax;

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

    /// <summary>Views are used again: one that was left small or on its way would be seen so in another row.</summary>
    [Fact]
    public void Whatever_moves_ends_whole_and_in_its_place()
    {
        list.Animations.Show = ViewContainerPerElementAnimation.Grow();
        list.Animations.Hide = new ViewContainerPerElementAnimation(
            new PerItemMoveAnimation { OffsetSource = new RectTransformSizeOffsetSource(list, new(-1, .5f)) }
        );
        list.Animations.Reorder = new ConstantTimeReorderAnimation();
        var adapter = Show(["a", "b", "c"]);
        engine.Run(60);
        adapter.Reorder(["c", "new", "a"]);
        engine.Run(5);
        var moving = list.CreatedElements.Single(e => e.Position == 0);
        Assert.InRange(Top(moving.Element), TopOf(list.GetRectForElement(2)), TopOf(list.GetRectForElement(0)) - 1);
        engine.Run(30);
        Assert.Equal(["c", "new", "a"], Seen());
        Show(["d", "e", "f", "g"]);
        engine.Run(120);
        Assert.Equal(["d", "e", "f", "g"], Seen());
        Assert.All(
            list.CreatedElements,
            e =>
            {
                Assert.Equal(Vector3.One, e.Element.Scale);
                Assert.Equal(list.Node.Rect.X, e.Element.RectIn(list).X, 0.1f);
                Assert.Equal(TopOf(list.GetRectForElement(e.Position)), Top(e.Element), 0.1f);
            }
        );
    }

    [Fact]
    public void Whoever_fills_a_list_can_hold_its_elements_back_and_learns_when_they_are_there()
    {
        var begins = new TaskCompletionSource();
        list.Animations.Show = new ViewContainerPerElementAnimation(new PerItemScaleAnimation())
        {
            Order = new RandomOrder(),
            Waits = () => begins.Task,
        };
        Show(["a", "b", "c"]);
        var settled = list.Settled();
        engine.Run(60);
        Assert.All(list.CreatedElements, each => Assert.Equal(0, each.Element.Scale.X));
        Assert.False(settled.IsCompleted);
        begins.SetResult();
        engine.Run(60);
        Assert.All(list.CreatedElements, each => Assert.Equal(1, each.Element.Scale.X));
        Assert.True(settled.IsCompleted);

        // Nobody lets these go, and still they are no hindrance for the next ones.
        begins = new();
        Show(["d"]);
        engine.Run(5);
        Show(["e"]);
        engine.Run(60);
        Assert.Equal(["e"], Seen());
    }

    [Fact]
    public void Elements_can_come_by_their_own_animators()
    {
        list.Animations.Show = new ViewContainerAnimatorAnimation(new("show"), new(OnStateExit: "coming"))
        {
            Sequencer = new LinearSequencer(.5f),
        };
        var come = 0;
        var dancer = new Template<Row>(
            "test/dancer",
            ui =>
            {
                ui.Place(At.Centre(400, 50));
                ui.Add(new Animator())
                    .State("waiting", [Step.Wait(.01f)])
                    .State("coming", [Step.Wait(.2f), Step.Call(() => come++)])
                    .State("there", [Step.Wait(.01f)])
                    .Go("waiting", "coming", "show")
                    .Go("coming", "there");
                return new Row { Text = ui.Text(At.Fill, new() { Size = 20 }) };
            }
        );
        list.Setup(new TkUniformListAdapter<string>(dancer, ["a", "b"]));
        var settled = list.Settled();
        engine.Run(30);
        Assert.Equal(1, come);
        engine.Run(30);
        Assert.Equal((2, true), (come, settled.IsCompleted));
    }

    [Fact]
    public void A_list_filled_anew_keeps_each_view_in_its_place()
    {
        Show(Names(40));
        var views = list.CreatedElements.ToArray();
        Show(Names(30));
        // Otherwise a button that is pressed meanwhile would not be clicked.
        Assert.Equal(views, list.CreatedElements);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Lists_can_share_their_views(bool continuous)
    {
        var shared = new SimplePool(new MultiTypePool(SceneTree.Top.Child()), continuous);
        RecycleViewContainer Fill(int count)
        {
            var content = SceneTree.Top.Child(At.Centre(400, 500)).Child();
            content.Add(new VerticalRecycleViewLayoutGenerator());
            var made = content.Add(new RecycleViewContainer { Pool = shared });
            made.Setup(new TkUniformListAdapter<string>(Row.Template, Names(count)));
            engine.Run();
            return made;
        }
        var first = Fill(6);
        first.Setup(new TkUniformListAdapter<string>(Row.Template, Names(2)));
        var made = Row.Made;
        Assert.Equal(4, Fill(4).CreatedElements.Count);
        first.Node.Parent!.DestroyNow();
        var last = Fill(2);
        Assert.Equal(made, Row.Made);
        Assert.Equal(["row 0", "row 1"], last.CreatedElements.Select(e => e.Element.Get<Row>()!.Text.Text));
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
