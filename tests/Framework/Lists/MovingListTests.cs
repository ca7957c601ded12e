using System.Numerics;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Framework.Tests.Lists;

/// <summary>Lists that choose, snap, repeat themselves and keep their place.</summary>
public sealed class MovingListTests : IDisposable
{
    sealed class Row : BaseElement<string>
    {
        public Box Mark { get; private set; } = null!;

        public static readonly Template<Row> Template = new(
            "test/moving-row",
            ui =>
            {
                ui.Place(At.Centre(400, 50));
                ui.Box(At.Fill, Colour.White);
                var mark = ui.Box(At.Fill, Colour.White);
                ui.WhenSelected(mark);
                return new Row { Mark = mark };
            }
        );
    }

    static readonly Template<Box> Title = new(
        "test/title",
        ui =>
        {
            ui.Place(At.Centre(400, 50));
            return ui.Add(new Box());
        }
    );

    readonly Headless engine = new(800, 600);
    readonly Node window;

    public MovingListTests()
    {
        window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        engine.Run();
    }

    public void Dispose() => engine.Dispose();

    static string[] Names(int count) => [.. Enumerable.Range(0, count).Select(i => "row " + i)];

    TkUniformListAdapter<string> Show(ViewContainer list, params string[] models)
    {
        var adapter = new TkUniformListAdapter<string>(Row.Template, models);
        list.Setup(adapter);
        engine.Run(3);
        return adapter;
    }

    /// <summary>Units from the upper edge of the window, or from its left one, to a row; none when it can't be seen.</summary>
    static float? PlaceOf(ViewContainer list, string name)
    {
        var scroll = list.Above<ScrollArea>()!;
        foreach (var (_, element) in list.CreatedElements)
            if (element.Get<Row>()?.Model == name && element.Active)
            {
                var box = element.RectIn(scroll.Viewport);
                if (box.Overlaps(scroll.Viewport.Rect))
                    return scroll.Vertical ? scroll.Viewport.Rect.YMax - box.YMax : box.X - scroll.Viewport.Rect.X;
            }
        return null;
    }

    /// <summary>A point so far below the upper edge of the window.</summary>
    static Vector2 Down(ViewContainer list, float units)
    {
        var viewport = list.Above<ScrollArea>()!.Viewport;
        return viewport.ToScreen(new(0, viewport.Rect.YMax - units, 0));
    }

    [Fact]
    public void A_list_that_does_not_scroll_stands_where_it_was_put()
    {
        var list = window.PlainList(At.Top(50), Flow.Right());
        var rows = Show(list, Names(2));
        var before = list.Node.AnchoredPosition;
        rows.AddElement(0, "new");
        engine.Run();
        rows.RemoveElement(1);
        engine.Run();
        Assert.Equal(before, list.Node.AnchoredPosition);
    }

    [Fact]
    public void What_is_chosen_in_a_list_that_nobody_sees_stands_in_the_middle_when_it_appears()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        window.Active = false;
        Show(list, Names(100));
        list.Selection<string>().SetSelection("row 50", animate: false);
        engine.Run(5);
        window.Active = true;
        engine.Run();
        Assert.Equal(225f, PlaceOf(list, "row 50"));
    }

    [Fact]
    public void A_chat_stays_at_its_end_and_keeps_its_place_while_older_messages_come()
    {
        var list = window.Chat(At.Centre(400, 500), Flow.Down());
        var scroll = list.Above<ScrollArea>()!;
        var chat = Show(list, Names(20));
        Assert.Equal(450f, PlaceOf(list, "row 19"));
        chat.AddElement("new");
        engine.Run(2);
        Assert.Equal(450f, PlaceOf(list, "new"));
        // Somebody answers while nobody looks.
        window.Active = false;
        chat.AddElement("answer");
        engine.Run(2);
        window.Active = true;
        engine.Run(2);
        Assert.Equal(450f, PlaceOf(list, "answer"));

        scroll.Normalized = new(0, 1);
        engine.Run(2);
        // Somebody holds the list while the server sends what was said before.
        engine.Press(Down(list, 250));
        engine.MoveTo(Down(list, 230));
        engine.Run(2);
        var place = PlaceOf(list, "row 3")!.Value;
        chat.Reorder([.. Enumerable.Range(0, 30).Select(i => "older " + i), .. chat.Models]);
        engine.Run(2);
        Assert.Equal(place, PlaceOf(list, "row 3")!.Value, 0.1f);
        engine.MoveTo(Down(list, 220));
        engine.Run();
        Assert.Equal(place - 10, PlaceOf(list, "row 3")!.Value, 0.1f);
        engine.Release();
    }

    [Fact]
    public void A_message_that_grows_out_of_sight_pushes_nothing_away()
    {
        var list = window.Chat(At.Centre(400, 500), Flow.Down());
        var heights = Enumerable.Repeat(50f, 30).ToArray();
        list.Setup(
            new TkUniformListAdapter<string>(Row.Template, Names(30), SizeCacheType.Custom).WithElementSizeSource(i =>
                new(400, heights[i])
            )
        );
        engine.Run(3);
        list.Above<ScrollArea>()!.Normalized = new(0, .5f);
        engine.Run(2);
        var place = PlaceOf(list, "row 15");
        heights[2] = 130;
        list.MeasureAgain();
        engine.Run(2);
        Assert.Equal(place, PlaceOf(list, "row 15"));
        list.Rebuild();
        engine.Run(2);
        Assert.Equal(place, PlaceOf(list, "row 15"));
    }

    [Fact]
    public void Who_climbs_in_a_ranking_is_seen_on_the_way()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        list.Animations.Reorder = new ConstantTimeReorderAnimation(.5f, Curve.Line);
        var ranking = Show(list, Names(60));
        ranking.Reorder([.. Names(2), "row 14", .. Names(60).Skip(2).Where(n => n != "row 14")]);
        engine.Run(16);
        Assert.InRange(PlaceOf(list, "row 14")!.Value, 300, 450);
        // A list that is placed anew meanwhile doesn't throw anybody to the end.
        var before = PlaceOf(list, "row 2")!.Value;
        list.Above<ScrollArea>()!.Node.SetSize(420, null);
        engine.Run();
        Assert.Equal(before, PlaceOf(list, "row 2")!.Value, 5f);
        engine.Run(40);
        Assert.Equal(100f, PlaceOf(list, "row 14"));
        Assert.Equal(450f, PlaceOf(list, "row 8"));
        Assert.InRange(list.CreatedElements.Count, 10, 11);
    }

    [Fact]
    public void A_carousel_has_the_same_places_each_time_it_is_filled()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        list.Snap(ScrollSnap.Grow(middle: 1.2f));
        Show(list, Names(8));
        Show(list, Names(8));
        Assert.Equal(400f, list.Node.Size.Y, 0.5f);
    }

    [Fact]
    public void A_carousel_sent_to_where_it_stands_rests_there()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        var snap = list.Snap();
        Show(list, Names(30));
        snap.SnapTo(12);
        engine.Run(5);
        snap.MoveTo(12);
        engine.Run(5);
        Assert.Equal((12, 12), (snap.CurrentItem, snap.TargetItem));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_changes_while_a_list_moves_is_seen_afterwards(bool isGroup)
    {
        ViewContainer list;
        if (isGroup)
        {
            var column = window.Child("Column");
            column.Add(new VerticalGroup());
            list = column.Add(new LayoutGroupViewContainer());
        }
        else
            list = window.List(At.Centre(400, 500), Flow.Down());
        list.Animations.Reorder = new ConstantTimeReorderAnimation(.2f);
        var rows = Show(list, "a", "b", "c", "d");
        rows.RemoveElement(0);
        engine.Run();
        rows.RemoveElement(0);
        rows.AddElement("new");
        engine.Run(60);
        Assert.Equal(
            ["c", "d", "new"],
            list.CreatedElements.OrderBy(e => e.Position).Select(e => e.Element.Get<Row>()!.Model)
        );
        Assert.Equal(3, list.CreatedElements.Select(e => e.Element).Distinct().Count());
    }

    [Fact]
    public void Rows_that_are_alike_have_a_view_each()
    {
        var column = window.Child("Column");
        column.Add(new VerticalGroup());
        var list = column.Add(new LayoutGroupViewContainer());
        var rows = Show(list, "full", "empty", "empty");
        rows.Reorder(["full", "full", "empty"]);
        engine.Run(2);
        Assert.Equal(["full", "full", "empty"], list.CreatedElements.Select(e => e.Element.Get<Row>()!.Model));
        Assert.Equal(3, list.CreatedElements.Select(e => e.Element).Distinct().Count());
    }

    [Fact]
    public void A_notch_of_the_wheel_goes_on_by_an_entry_in_columns_and_in_rows()
    {
        foreach (var flow in (Flow[])[Flow.Down(), Flow.Right()])
        {
            var list = window.List(At.Centre(400, 500), flow);
            var snap = list.Snap();
            // Larger than a notch is long.
            list.Setup(
                new TkUniformListAdapter<string>(Row.Template, Names(9), SizeCacheType.Custom).WithElementSizeSource(
                    _ => new(280, 280)
                )
            );
            engine.Run(3);
            snap.SnapTo(2);
            engine.Run(2);
            var middle = list.Above<ScrollArea>()!.Viewport.ToScreen(default);
            foreach (var (notches, expected) in ((int, int)[])[(-1, 3), (-1, 4), (1, 3), (-50, 8), (1, 7)])
            {
                engine.Scroll(middle, notches);
                engine.Run(60);
                Assert.Equal((expected, expected), (snap.CurrentItem, snap.TargetItem));
            }
            list.Node.Active = false;
        }
    }

    [Fact]
    public void One_entry_is_chosen_by_tap_by_code_and_where_the_list_rests()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        var choice = list.Selection<string>();
        var told = new List<string>();
        choice.selectionChanged.Add(told.Add);
        var rows = new TkUniformListAdapter<string>(Row.Template, Names(30));
        list.Setup(new HeadersListAdapter(Title, rows));
        engine.Run(3);
        string[] Marked() =>
            [
                .. list
                    .CreatedElements.Select(e => e.Element.Get<Row>())
                    .Where(r => r is { Mark.Node.Active: true })
                    .Select(r => r!.Model),
            ];
        Assert.Equal(["row 0"], Marked());

        var shown = new List<string>();
        choice.OnElementSelected.Add((row, _) => shown.Add("+" + row));
        choice.OnElementDeselected.Add((row, _) => shown.Add("-" + row));
        engine.Tap(Down(list, 175));
        Assert.Equal(["-row 0", "+row 2"], shown);
        engine.Run(2);
        Assert.Equal(["row 2"], Marked());
        choice.SetSelectionSilent("row 20", animate: false);
        engine.Run(2);
        Assert.Equal(["row 20"], Marked());
        Assert.Equal(225f, PlaceOf(list, "row 20")!.Value, 0.5f);
        choice.SetSelection("nobody");
        Assert.Equal(["row 0", "row 2"], told);

        // Filled anew, and the chosen one is still there.
        list.Setup(new TkUniformListAdapter<string>(Row.Template, Names(25)));
        engine.Run(3);
        Assert.Equal("row 20", choice.SelectedModel);

        list.Get<ViewContainerAnchor>()!.ConstrainAnchoring = true;
        engine.Drag(Down(list, 250), Down(list, 370), .1f);
        engine.Run(120);
        Assert.Equal(225f, PlaceOf(list, choice.SelectedModel!)!.Value, 0.5f);
        Assert.NotEqual("row 20", choice.SelectedModel);

        // Thrown on while it still glides.
        choice.SetSelection("row 5", animate: false);
        engine.Run(2);
        engine.Drag(Down(list, 300), Down(list, 240), .2f);
        engine.Run(3);
        engine.Drag(Down(list, 300), Down(list, 240), .2f);
        engine.Run(120);
        Assert.Equal(225f, PlaceOf(list, choice.SelectedModel!)!.Value, 0.5f);
    }

    [Theory]
    [InlineData(2)] // together as wide as the window
    [InlineData(3)]
    [InlineData(7)]
    public void An_endless_carousel_turns_on_behind_its_last_entry(int count)
    {
        var list = window.LoopedList(At.Centre(800, 100), Flow.Right());
        var snap = list.Snap(ScrollSnap.Grow());
        var rested = new List<int>();
        snap.CurrentChanged += rested.Add;
        Show(list, Names(count));
        snap.SnapTo(0);
        engine.Run(2);
        Assert.Equal(200f, PlaceOf(list, "row 0")!.Value, 0.5f);
        snap.Step(-1);
        engine.Run(120);
        Assert.Equal(count - 1, snap.CurrentItem);
        var middle = list.CreatedElements.MaxBy(e => e.Element.SiblingIndex);
        Assert.Equal((count - 1, 1f), (middle.Position, middle.Element.Scale.X));
        Assert.Equal(400f, middle.Element.RectIn(window).At(.5f, .5f).X + 400, 0.5f);

        // Thrown, it flies on further than it was pulled.
        snap.SnapTo(0);
        engine.Run(2);
        var middleOfList = list.Above<ScrollArea>()!.Viewport.ToScreen(Vector3.Zero);
        engine.Drag(middleOfList, middleOfList - new Vector2(300, 0), .15f);
        Assert.Equal(-1, snap.CurrentItem);
        engine.Run(120);
        Assert.InRange(snap.CurrentItem, 0, count - 1);
        if (count == 7)
            Assert.InRange(snap.CurrentItem, 2, 5);

        var turning = snap.AnimateTo(1, 2, 1);
        var seen = new HashSet<int>();
        for (var i = 0; i < 70; i++)
        {
            engine.Run();
            seen.Add(list.CreatedElements.MaxBy(e => e.Element.SiblingIndex).Position);
        }
        Assert.True(turning.IsCompleted);
        Assert.Equal(1, snap.CurrentItem);
        Assert.Equal(count, seen.Count);
        Assert.Equal(1, rested[^1]);

        list.Above<ScrollArea>()!.Node.SetSize(null, 20);
        engine.Run(2);
        Assert.NotEmpty(list.CreatedElements);
    }

    [Fact]
    public void A_fan_shows_one_card_after_another_in_front()
    {
        var fan = window
            .Child(At.Centre(300, 300))
            .Add(
                new FanViewContainer
                {
                    Parameters = new DefaultFanViewContainerParameters(new(10, -5), -4, .9f),
                    Animation = new() { HideAnimation = new() { MoveOutShift = new(200, 0) } },
                }
            );
        var told = new List<int>();
        fan.selectedChanged += told.Add;
        Show(fan, Names(4));
        string Seen() =>
            string.Join(
                ' ',
                fan.CreatedElements.OrderByDescending(e => e.Element.SiblingIndex).Select(e => e.Position)
            );
        Assert.Equal("0 1 2 3", Seen());
        Assert.Equal(new Vector2(20, -10), fan.CreatedElements[2].Element.AnchoredPosition);
        fan.MoveToNext();
        fan.MoveToNext();
        engine.Run(60);
        Assert.Equal("1 2 3 0", Seen());
        Assert.Equal(new Vector2(30, -15), fan.CreatedElements[0].Element.AnchoredPosition);
        fan.MoveToPrevious(immediately: true);
        Assert.Equal("0 1 2 3", Seen());
        fan.MoveToNext(immediately: true, silent: true);
        Assert.Equal([1, 0], told);

        // Fewer cards than the number of the one in front.
        fan.SelectedNumber = 3;
        Show(fan, Names(2));
        fan.MoveToNext(immediately: true);
        Assert.Equal("0 1", Seen());
    }

    [Fact]
    public void A_list_that_was_covered_while_it_was_held_obeys_again()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        var anchor = list.Add(new ViewContainerAnchor { Container = list });
        Show(list, Names(30));
        anchor.MoveToElementImmediately(3);
        engine.Run(2);
        engine.Press(Down(list, 300));
        engine.MoveTo(Down(list, 200));
        window.Active = false;
        engine.Release();
        window.Active = true;
        anchor.MoveToElementImmediately(20);
        engine.Run(2);
        Assert.Equal(225f, PlaceOf(list, "row 20")!.Value, 0.5f);
    }

    [Fact]
    public void Pages_are_as_wide_as_what_is_seen_of_them()
    {
        var list = window.List(At.Centre(600, 100), Flow.Right());
        list.AddExtension(new ExpandElementsToLayout());
        Show(list, Names(3));
        Assert.Equal((1800f, 600f), (list.Node.Size.X, list.GetRectForElement(1).X));
        list.Above<ScrollArea>()!.Node.SetSize(700, null);
        engine.Run(3);
        Assert.Equal((2100f, 700f), (list.Node.Size.X, list.CreatedElements[1].Element.Size.X));
    }

    [Fact]
    public void A_short_line_stays_in_the_middle_of_a_window_that_changes()
    {
        foreach (var flow in new[] { Flow.Right().InMiddle(), Flow.Down().InMiddle(), Flow.Down().Spread() })
        {
            var list = window.List(At.Centre(450, 110), flow);
            Show(list, "row 0");
            var area = list.Above<ScrollArea>()!;
            area.Node.SetSize(area.Horizontal ? 700 : null, area.Horizontal ? null : 400);
            engine.Run(2);
            Assert.Equal(area.Horizontal ? 150f : 175, PlaceOf(list, "row 0")!.Value, 0.5f);
            area.Node.Destroy();
        }
    }

    [Fact]
    public void A_list_filled_anew_while_it_is_scrolled_stays_in_sight()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        Show(list, Names(60));
        var scroll = list.Above<ScrollArea>()!;
        scroll.MoveTo(new(0, 0), .5f);
        engine.Run(10);
        var first = list.CreatedElements[0].Position;
        list.Setup(new TkUniformListAdapter<string>(Row.Template, Names(45)));
        engine.Run(1);
        Assert.InRange(list.CreatedElements[0].Position, first, first + 4);
        scroll.Normalized = new(0, 0);
        engine.Run(1);
        // Of all rows that could be seen none is left.
        list.Setup(new TkUniformListAdapter<string>(Row.Template, Names(12)));
        engine.Run(1);
        Assert.Equal(450f, PlaceOf(list, "row 11")!.Value, 0.5f);
    }

    [Fact]
    public void A_list_can_be_held_still_and_says_whether_there_is_more()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        Show(list, Names(30));
        var scroll = list.Above<ScrollArea>()!;
        Assert.Equal((false, true), (scroll.CanScrollUp, scroll.CanScrollDown));
        var controller = scroll.Node.Add(new ScrollRectController());
        var there = controller.MoveAsync(new(0, 0));
        engine.Run(300);
        Assert.True(there.Result);
        Assert.Equal((true, false), (scroll.CanScrollUp, scroll.CanScrollDown));
        controller.Freeze();
        controller.Freeze();
        controller.Unfreeze();
        engine.Drag(Down(list, 100), Down(list, 300), .2f);
        controller.MoveImmediately(new(0, 1));
        var nowhere = controller.MoveAsync(new(0, 1));
        engine.Run(2);
        Assert.True(nowhere is { IsCompleted: true, Result: false });
        Assert.False(scroll.CanScrollDown);
        controller.Unfreeze();
        engine.Drag(Down(list, 100), Down(list, 300), .2f);
        Assert.True(scroll.CanScrollDown);

        // A press holds a list that goes somewhere by itself.
        engine.Run(60);
        var stopped = controller.MoveAsync(new(0, 1));
        engine.Run(3);
        engine.Press(Down(list, 100));
        engine.Run();
        var place = scroll.Normalized;
        engine.Run(10);
        Assert.Equal(place, scroll.Normalized);
        Assert.True(stopped is { IsCompleted: true, Result: false });
        engine.Release();
    }

    sealed class Shelf : IViewContainerAnchorAlgorithm
    {
        public int At { get; private set; }

        public void MoveToElement(int position, bool animated) => At = position;

        public int GetNearestElement() => At;

        public void Constrain(bool isConstrained) { }
    }

    [Fact]
    public void A_list_that_stands_in_no_scroll_area_is_moved_by_whoever_knows_its_place()
    {
        var shelf = new Shelf();
        var list = window.PlainList(At.Top(50), Flow.Right());
        ViewContainerAnchor.RegisterAlgorithm(anchor => anchor.Container == list ? shelf : null);
        var anchor = list.Node.Add(new ViewContainerAnchor { Container = list });
        Show(list, Names(4));
        anchor.MoveToElementImmediately(2);
        engine.Run(2);
        Assert.Equal((2, 2), (shelf.At, anchor.GetNearestElement()));
        // Nobody knows this one.
        var other = window.PlainList(At.Top(50), Flow.Right());
        var idle = other.Node.Add(new ViewContainerAnchor { Container = other });
        other.Setup(new TkUniformListAdapter<string>(Row.Template, Names(4)));
        idle.MoveToElementImmediately(2);
        engine.Run(3);
        Assert.Equal(0, idle.GetNearestElement());
    }

    sealed class Measured : SetupableElement<string>
    {
        public static bool wasDrawnToMeasure;
        public string? shown;

        public static readonly Template<Measured> Template = new(
            "test/measured",
            ui =>
            {
                ui.Place(At.Centre(400, 50));
                return new() { cancelSetupDuringMeasure = true };
            }
        );

        protected override void OnModelChanged()
        {
            shown = Model;
            wasDrawnToMeasure |= IsDuringMeasure;
        }
    }

    [Fact]
    public void What_is_only_measured_is_drawn_when_it_is_shown()
    {
        var list = window.List(At.Centre(400, 500), Flow.Down());
        list.Setup(new TkUniformListAdapter<string>(Measured.Template, Names(2), SizeCacheType.PerItem));
        engine.Run(3);
        Assert.False(Measured.wasDrawnToMeasure);
        Assert.Equal(Names(2), list.CreatedElements.Select(each => each.Element.Get<Measured>()!.shown));
    }
}
