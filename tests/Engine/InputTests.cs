using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

public class InputTests
{
    /// <summary>Notes every event it gets.</summary>
    class Ear(List<string> heard, string name) : Component
    {
        protected void Hear(string what) => heard.Add($"{name} {what}");
    }

    sealed class Button(List<string> heard, string name)
        : Ear(heard, name),
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IPointerEnter,
            IPointerExit,
            ISubmit
    {
        public void PointerDown(PointerEvent e) => Hear("down");

        public void PointerUp(PointerEvent e) => Hear("up");

        public void PointerClick(PointerEvent e) => Hear("click");

        public void PointerEnter(PointerEvent e) => Hear("enter");

        public void PointerExit(PointerEvent e) => Hear("exit");

        public void Submit(PointerEvent e) => Hear("submit");
    }

    sealed class Guard(List<string> heard, string name) : Ear(heard, name), IPointerCapture
    {
        public bool IsEnough { get; set; }

        public bool PointerCapture(PointerEvent e) => Note("ahead");

        public bool MoveCapture(PointerEvent e) => Note("move");

        public bool ReleaseCapture(PointerEvent e) => Note("release");

        public bool ClickCapture(PointerEvent e) => Note("click");

        bool Note(string what)
        {
            Hear(what);
            return IsEnough;
        }
    }

    readonly List<string> heard = [];

    static Node Screen()
    {
        var canvas = SceneTree.Top.Child();
        canvas.Add(new Canvas());
        return canvas;
    }

    Button Add(Node parent, string name, At at)
    {
        var box = parent.Box(at, Colour.White);
        return box.Node.Add(new Button(heard, name));
    }

    [Fact]
    public void A_press_belongs_to_what_was_pressed()
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        var a = Add(screen, "a", Spot(0, 0, 100, 100));
        var b = Add(screen, "b", Spot(1, 0, 100, 100));
        host.Run();
        host.Tap(a);
        Assert.Equal(["a enter", "a down", "a up", "a click"], heard);

        heard.Clear();
        host.Press(new Vector2(50, 50));
        host.MoveTo(new Vector2(750, 50));
        host.Release();
        Assert.Equal(["a down", "a exit", "b enter", "a up"], heard);

        // What is disabled still hears presses, as it must be able to say so.
        heard.Clear();
        b.Node.Add(new CanvasGroup { Interactable = false });
        host.Tap(b);
        Assert.Equal(["b down", "b up"], heard);
    }

    [Fact]
    public void A_finger_that_the_system_takes_away_has_pressed_nothing()
    {
        using var host = new Headless(800, 600);
        Add(Screen(), "a", Fill);
        host.Run();
        host.Press(new Vector2(50, 50), finger: 1);
        InputQueue.Add(new InputEvent(InputKind.Cancel, new Vector2(50, 50), 1));
        host.Run();
        Assert.Equal(["a enter", "a down", "a up", "a exit"], heard);
        Assert.False(Pointer.Held);
    }

    [Fact]
    public void Who_stands_around_a_button_hears_first_of_its_press_and_what_becomes_of_it()
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        var outer = screen.Add(new Guard(heard, "screen"));
        var panel = screen.Child(Centre(200, 200));
        panel.Add(new Guard(heard, "panel"));
        Add(panel, "button", Fill);
        host.Run();
        host.MoveTo(new Vector2(400, 300));
        heard.Clear();
        host.Press(new Vector2(400, 300));
        Assert.Equal(["screen ahead", "panel ahead", "button down"], heard);

        heard.Clear();
        host.MoveTo(new Vector2(403, 300));
        host.Release();
        Assert.Equal(
            [
                "screen move",
                "panel move",
                "screen release",
                "panel release",
                "button up",
                "screen click",
                "panel click",
                "button click",
            ],
            heard
        );
        heard.Clear();
        outer.IsEnough = true;
        host.Press(new Vector2(400, 300));
        Assert.Equal(["screen ahead", "button down"], heard);
    }

    [Fact]
    public void What_opens_under_a_resting_pointer_takes_it_over()
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        Add(screen, "a", Fill);
        host.Run();
        host.MoveTo(new Vector2(400, 300));
        Add(screen, "popup", Centre(200, 200));
        host.Run(2);
        Assert.Equal(["a enter", "a exit", "popup enter"], heard);
    }

    [Fact]
    public void A_list_dragged_by_its_button_moves_and_the_button_is_let_go()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 2000);
        Add(list.Content, "button", Top(400));
        host.Run();
        Assert.Equal(1, list.Normalized.Y);

        host.Drag(new Vector2(400, 300), new Vector2(400, 500), 0.2f);
        Assert.Equal(["button enter", "button down", "button up"], heard);
        float thrown = list.Normalized.Y;
        Assert.InRange(thrown, 0.8f, 0.9f);
        host.Run(180);
        Assert.InRange(list.Normalized.Y, 0.5f, thrown - 0.02f);
        Assert.Equal(0, list.Velocity.Y);
    }

    [Fact]
    public void Beyond_its_end_a_list_gives_way_and_comes_back()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 1000);
        host.Run();
        host.Press(new Vector2(400, 500));
        host.MoveTo(new Vector2(400, 480));
        host.MoveTo(new Vector2(400, 80));
        float over = (list.Normalized.Y - 1) * 400;
        Assert.InRange(over, 100, 300);
        host.Release();
        host.Run(60);
        Assert.Equal(1, list.Normalized.Y, 3);

        host.Scroll(new Vector2(400, 300), -1);
        host.Run(20);
        Assert.Equal(1 - 120f / 400, list.Normalized.Y, 3);
        host.Scroll(new Vector2(400, 300), -50);
        host.Run(20);
        Assert.Equal(0, list.Normalized.Y, 3);
    }

    [Fact]
    public void A_row_within_a_list_takes_only_what_goes_its_way()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 2000);
        var row = list.Content.Scroll(Top(300), horizontal: true);
        row.Content.SetSize(3000, null);
        host.Run();
        host.Drag(new Vector2(600, 400), new Vector2(300, 410), 0.1f);
        Assert.True(row.Normalized.X > 0.05f && list.Normalized.Y == 1);
        float x = row.Normalized.X;
        row.Stop();
        host.Drag(new Vector2(600, 400), new Vector2(610, 550), 0.1f);
        Assert.True(row.Normalized.X == x && list.Normalized.Y < 0.95f);
    }

    [Fact]
    public void A_list_of_which_all_is_seen_leaves_the_drag_to_the_one_around_it()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 2000);
        var inner = list.Content.Scroll(Top(300));
        inner.Content.SetSize(null, 200);
        host.Run();
        host.Drag(new Vector2(600, 400), new Vector2(600, 550), 0.1f);
        Assert.InRange(list.Normalized.Y, 0, 0.95f);
    }

    sealed class Thing : Component, IDragBegin, IDrag, IDragEnd
    {
        public void DragBegin(PointerEvent e) => Pointer.Pass<IDragBegin>(this, e);

        public void Drag(PointerEvent e) => Pointer.Pass<IDrag>(this, e);

        public void DragEnd(PointerEvent e) => Pointer.Pass<IDragEnd>(this, e);
    }

    [Fact]
    public void A_list_goes_on_with_the_finger_when_what_was_pressed_is_no_longer_there()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 2000);
        var thing = list.Content.Box(Top(100), Colour.White).Node;
        thing.Add(new Thing());
        host.Run();
        host.Press(new Vector2(400, 550));
        host.MoveTo(new Vector2(400, 500));
        host.Run();
        thing.Active = false;
        host.MoveTo(new Vector2(400, 300));
        host.Run();
        Assert.True(list.Normalized.Y > 1.05f);
        host.Release();
        host.Run(60);
        Assert.Equal(1, list.Normalized.Y, 3);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_that_was_pulled_comes_back_whatever_happens_meanwhile(bool isEndLost)
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 2000);
        var row = list.Content.Scroll(Top(300), horizontal: true);
        row.Content.SetSize(3000, null);
        host.Run();
        host.Press(new Vector2(400, 500));
        host.MoveTo(new Vector2(400, 480));
        host.MoveTo(new Vector2(400, 200));
        host.Run();
        Assert.True(list.Normalized.Y > 1.05f);
        // It went up outside the window, or the row was filled anew.
        if (isEndLost)
            host.Press(new Vector2(400, 200));
        else
            (row.Node.Active, row.Node.Active) = (false, true);
        host.Release();
        host.Run(60);
        Assert.Equal(1, list.Normalized.Y, 3);
    }

    [Fact]
    public void Of_two_fingers_on_a_list_the_later_moves_it_and_it_never_leaps()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 3000);
        host.Run();
        float last = 0;
        float Way() => -last + (last = list.Content.AnchoredPosition.Y);
        Way();
        host.Press(new Vector2(400, 100), finger: 1);
        host.MoveTo(new Vector2(400, 120), finger: 1);
        host.MoveTo(new Vector2(400, 300), finger: 1);
        Assert.Equal(180, Way(), 1f);
        host.Press(new Vector2(200, 500), finger: 2);
        host.MoveTo(new Vector2(200, 520), finger: 2);
        Assert.Equal(0, Way(), 1f);
        host.MoveTo(new Vector2(200, 550), finger: 2);
        Assert.Equal(30, Way(), 1f);
        host.MoveTo(new Vector2(400, 310), finger: 1);
        Assert.Equal(0, Way(), 1f);
        host.Release(finger: 1);
        host.MoveTo(new Vector2(200, 570), finger: 2);
        Assert.Equal(20, Way(), 1f);
    }

    [Theory]
    [InlineData("wheel")]
    [InlineData("close")]
    public void A_list_that_is_let_go_stays_where_it_is_seen(string what)
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 3000);
        host.Run();
        host.Press(new Vector2(400, 100));
        host.MoveTo(new Vector2(400, 150));
        host.MoveTo(new Vector2(400, 300));
        if (what == "wheel")
        {
            host.Scroll(new Vector2(400, 300), -1);
            host.MoveTo(new Vector2(400, 500));
            host.Run(90);
        }
        host.Release();
        list.Node.Active = what != "close";
        host.Run();
        float seen = list.Normalized.Y;
        list.Node.Active = true;
        host.Run(30);
        Assert.Equal(seen, list.Normalized.Y, 3);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_wheel_leads_on_in_a_row_whichever_way_one_reads(bool rightToLeft)
    {
        using var host = new Headless(800, 600);
        Layouts.RightToLeft = rightToLeft;
        try
        {
            var row = Screen().Scroll(Fill, horizontal: true);
            row.Content.SetSize(3000, null);
            host.Run();
            row.Normalized = new Vector2(rightToLeft ? 1 : 0, 0);
            host.Scroll(new Vector2(400, 300), -1);
            host.Run(20);
            Assert.Equal(120f / 2200, rightToLeft ? 1 - row.Normalized.X : row.Normalized.X, 3);
        }
        finally
        {
            Layouts.RightToLeft = false;
        }
    }

    [Fact]
    public void Keys_move_the_focus_and_enter_presses()
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        foreach (var (name, x, y) in new[] { ("1", 0f, 1f), ("2", 1f, 1f), ("3", 0f, 0f), ("4", 1f, 0f) })
            Add(screen, name, Spot(x, y, 200, 100));
        host.Run();
        foreach (
            var key in (KeyCode[])
                [KeyCode.Tab, KeyCode.Return, KeyCode.Down, KeyCode.Return, KeyCode.Right, KeyCode.Return]
        )
            host.Tap(key);
        Assert.Equal(["1 submit", "3 submit", "4 submit"], heard);

        // A popup shields what it covers: the focus cannot get behind it.
        heard.Clear();
        var popup = screen.Box(Fill, new Colour(0, 0, 0, 0.5f));
        Add(popup.Node, "ok", Centre(200, 100));
        host.Run(2);
        Assert.Null(Keyboard.Focus);
        host.Tap(KeyCode.Tab);
        host.Tap(KeyCode.Tab);
        host.Tap(KeyCode.Return);
        Assert.Equal(["ok submit"], heard);

        // The pointer takes the focus away, and Enter has nothing to press.
        host.Tap(new Vector2(10, 10));
        host.Tap(KeyCode.Return);
        Assert.Equal(["ok submit"], heard);
    }

    /// <summary>The card on its right lies a little lower, but beside it.</summary>
    [Theory]
    [InlineData(KeyCode.Down, "button")]
    [InlineData(KeyCode.Right, "next")]
    public void Down_from_a_card_in_a_fan_leads_to_what_stands_below(KeyCode arrow, string to)
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        var card = Add(screen, "card", Centre(140, 200).Up(100));
        Add(screen, "next", Centre(140, 200).Along(150).Up(70));
        Add(screen, "button", Centre(200, 60).Up(-200));
        host.Run();
        Keyboard.Focus = card.Node;
        host.Tap(arrow);
        host.Tap(KeyCode.Return);
        Assert.Equal([$"{to} submit"], heard);
    }

    /// <summary>Below the tab begins a row of cards, a little aside, and under them stands a button.</summary>
    [Fact]
    public void Down_leads_to_the_next_row_and_not_past_it()
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        var tab = Add(screen, "tab", Centre(130, 40).Along(-150).Up(230));
        Add(screen, "card", Centre(120, 160));
        Add(screen, "button", Centre(170, 40).Along(-84).Up(-135));
        host.Run();
        Keyboard.Focus = tab.Node;
        host.Tap(KeyCode.Down);
        host.Tap(KeyCode.Return);
        Assert.Equal(["card submit"], heard);
    }

    [Fact]
    public void The_focus_moves_a_list_to_elements_that_are_not_seen()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 2000);
        for (int i = 0; i < 10; i++)
            Add(list.Content, $"{i}", Top(190).Up(-200 * i));
        host.Run();
        for (int i = 0; i < 10; i++)
        {
            host.Tap(KeyCode.Down);
            host.Run(12);
        }
        host.Tap(KeyCode.Return);
        Assert.Equal(["9 submit"], heard);
    }

    [Fact]
    public void Keys_move_also_the_list_in_which_a_row_stands()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Fill);
        list.Content.SetSize(null, 1500);
        for (int i = 0; i < 5; i++)
        {
            var row = list.Content.Scroll(Top(280).Up(-300 * i), horizontal: true);
            row.Content.SetSize(1600, null);
            Add(row.Content, $"{i}", Left(300));
        }
        host.Run();
        for (int i = 0; i < 5; i++)
        {
            host.Tap(KeyCode.Down);
            host.Run(20);
        }
        host.Tap(KeyCode.Return);
        Assert.Equal("4 submit", heard[^1]);
        var seen = Keyboard.Focus!.RectIn(list.Viewport);
        Assert.InRange(seen.Y, list.Viewport.Rect.Y, list.Viewport.Rect.YMax - seen.Height);
    }

    [Theory]
    [InlineData(TypeKind.Number, "٣٥ kg", "35")]
    [InlineData(TypeKind.Code, "AB-۲٤", "AB-24")]
    [InlineData(TypeKind.Text, "٣ أسماك", "٣ أسماك")]
    public void Numbers_and_codes_can_be_typed_on_an_Arabic_keyboard(TypeKind kind, string typed, string read)
    {
        using var host = new Headless(800, 600);
        var field = Screen().Box(Centre(300, 60), Colour.White).Node.Add(new TextField { Kind = kind });
        host.Run();
        host.Tap(field);
        host.Type(typed);
        Assert.Equal(read, field.Text);
    }

    [Fact]
    public void A_field_takes_text_selection_and_clipboard()
    {
        using var host = new Headless(800, 600);
        var box = Screen().Box(Centre(300, 60), Colour.White);
        box.Text(Fill.Inset(10, 0, 10, 0), new TextStyle());
        var field = box.Node.Add(new TextField { Limit = 12, Placeholder = "Name" });
        field.Submitted += t => heard.Add($"submitted {t}");
        field.Ended += t => heard.Add($"ended {t}");
        host.Run();
        host.Tap(field);
        host.Type("Pike <b> and more");
        Assert.Equal("Pike <b> and", field.Text);
        Assert.False(Keyboard.Held(KeyCode.A));

        host.Press(KeyCode.LeftControl);
        host.Tap(KeyCode.Left);
        host.Tap(KeyCode.X);
        host.Tap(KeyCode.A);
        host.Tap(KeyCode.C);
        host.Release(KeyCode.LeftControl);
        Assert.Equal("Pike <b> and", Desktop.Clipboard);
        host.Type("é");
        host.Tap(KeyCode.Backspace);
        Assert.Equal("", field.Text);
        host.Press(KeyCode.LeftControl);
        host.Tap(KeyCode.V);
        host.Release(KeyCode.LeftControl);
        host.Tap(KeyCode.Return);
        host.Run();
        Assert.Equal(["submitted Pike <b> and", "ended Pike <b> and"], heard);

        // Escape brings the old text back and is no "back" for the screen.
        heard.Clear();
        Keyboard.Back += () => heard.Add("back");
        host.Tap(field);
        host.Type("!");
        host.Tap(KeyCode.Backspace);
        host.Tap(KeyCode.Backspace);
        host.Tap(KeyCode.Escape);
        host.Run();
        Assert.Equal(["ended Pike <b> and"], heard);
        host.Tap(KeyCode.Escape);
        Assert.Equal("back", heard[^1]);

        // A message that has been sent does not come back with it.
        host.Tap(field);
        field.Text = "";
        host.Tap(KeyCode.Escape);
        host.Run();
        Assert.Equal("", field.Text);
    }

    [Fact]
    public void Keys_that_are_held_spoil_nothing_in_a_field()
    {
        using var host = new Headless(800, 600);
        var field = Screen().Box(Centre(300, 60), Colour.White).Node.Add(new TextField { Text = "s" });
        field.Ended += text => heard.Add(text);
        host.Run();
        Keyboard.Focus = field.Node;
        host.Press(KeyCode.Return);
        InputQueue.Add(new InputEvent(InputKind.KeyDown, Key: KeyCode.Return, Repeat: true));
        host.Run(2);
        host.Release(KeyCode.Return);
        Assert.Empty(heard);

        // AltGr and A, as Windows tells them.
        host.Tap(KeyCode.End);
        host.Press(KeyCode.LeftControl);
        host.Press(KeyCode.RightAlt);
        host.Press(KeyCode.A);
        host.Type("ą");
        Assert.Equal("są", field.Text);
    }

    [Theory]
    [InlineData(300, "Pike")]
    [InlineData(540, "")]
    public void Two_quick_presses_choose_all_of_a_text_only_at_one_place(float second, string chosen)
    {
        using var host = new Headless(800, 600);
        var box = Screen().Box(Centre(300, 60), Colour.White);
        box.Text(Fill, new TextStyle());
        box.Node.Add(new TextField { Text = "Pike" });
        host.Run();
        host.Tap(new Vector2(300, 300));
        host.Tap(new Vector2(second, 300));
        Assert.Equal(chosen, Keyboard.Typing!.Selected);
    }

    [Fact]
    public void Lines_that_are_pasted_into_a_field_stand_in_one()
    {
        using var host = new Headless(800, 600);
        var field = Screen().Box(Centre(300, 60), Colour.White).Node.Add(new TextField());
        host.Run();
        host.Tap(field);
        Desktop.Clipboard = "Pike\r\nand\tcarp\n";
        host.Press(KeyCode.LeftControl);
        host.Tap(KeyCode.V);
        host.Release(KeyCode.LeftControl);
        Assert.Equal("Pike and carp", field.Text);
    }

    [Fact]
    public void A_field_that_goes_as_soon_as_a_code_is_complete_has_ended_once()
    {
        using var host = new Headless(800, 600);
        var field = Screen().Box(Centre(300, 60), Colour.White).Node.Add(new TextField());
        field.Changed += code => field.Node.Active = code.Length < 4;
        field.Ended += code => heard.Add(code);
        host.Run();
        host.Tap(field);
        host.Type("1234");
        host.Run(2);
        Assert.Equal(["1234"], heard);
        Assert.Empty(host.Faults);
    }

    [Fact]
    public void A_screen_at_rest_makes_no_garbage()
    {
        using var host = new Headless(800, 600);
        var list = Screen().Scroll(Left(400));
        list.Content.SetSize(null, 2000);
        for (int i = 0; i < 20; i++)
        {
            var row = list.Content.Box(Top(90).Up(-100 * i), Colour.White);
            row.Text(Fill, new TextStyle(), $"Row {i}");
            row.Add(new Button(heard, $"{i}"));
        }
        host.Run();
        host.MoveTo(new Vector2(200, 500));
        host.Tap(KeyCode.Tab);
        MotionTests.AssertNoGarbage(() => host.Run());
    }

    sealed class Broken
        : Component,
            IPointerDown,
            IPointerUp,
            IPointerEnter,
            IPointerExit,
            IPointerClick,
            IScroll,
            IDragPossible,
            IDragBegin,
            IDrag,
            IDragEnd,
            ISubmit
    {
        static void Fail() => throw new InvalidOperationException("on purpose");

        public void PointerDown(PointerEvent e) => Fail();

        public void PointerUp(PointerEvent e) => Fail();

        public void PointerEnter(PointerEvent e) => Fail();

        public void PointerExit(PointerEvent e) => Fail();

        public void PointerClick(PointerEvent e) => Fail();

        public void Scroll(PointerEvent e) => Fail();

        public void DragPossible(PointerEvent e) => Fail();

        public void DragBegin(PointerEvent e) => Fail();

        public void Drag(PointerEvent e) => Fail();

        public void DragEnd(PointerEvent e) => Fail();

        public void Submit(PointerEvent e) => Fail();
    }

    [Fact]
    public void A_failure_in_any_callback_of_the_input_is_logged_and_the_next_event_comes()
    {
        using var host = new Headless(800, 600);
        var screen = Screen();
        var broken = screen.Box(Left(400), Colour.White);
        broken.Add(new Broken());
        Add(screen, "fine", Right(400));
        Keyboard.Back += () => throw new InvalidOperationException("on purpose");
        Keyboard.Back += () => heard.Add("back");
        Pointer.NextPress += () => throw new InvalidOperationException("on purpose");
        host.Run();

        host.Tap(broken);
        host.Scroll(new Vector2(200, 300), 1);
        host.Drag(new Vector2(200, 300), new Vector2(230, 300), 0);
        Keyboard.Focus = broken;
        host.Tap(KeyCode.Return);
        host.Tap(KeyCode.Escape);
        host.Tap(new Vector2(600, 300));
        Assert.Equal(["back", "fine enter", "fine down", "fine up", "fine click"], heard);
        // Enter, down, possible, up, click; scroll; down, possible, begin, drag, up, end; submit; exit; back and next press.
        Assert.Equal(16, host.Faults.Count);
        host.Faults.Clear();
    }

    [Fact]
    public void Who_takes_the_keyboard_hears_every_key_first_and_the_others_none()
    {
        using var host = new Headless(800, 600);
        Keyboard.Back += () => heard.Add("back");
        var field = Screen().Child(Fill).Add(new TextField());
        host.Run();
        host.Press(KeyCode.Space);
        Assert.True(Keyboard.Held(KeyCode.Space));

        Keyboard.Captor = key =>
        {
            heard.Add(key.ToString());
            return key == KeyCode.Escape;
        };
        Assert.False(Keyboard.Held(KeyCode.Space));
        field.Select();
        host.Tap(KeyCode.Escape);
        host.Type("ab");
        host.Tap(KeyCode.Return);
        Assert.Equal("ab", field.Text);
        host.Press(KeyCode.Return);
        Assert.False(Keyboard.Held(KeyCode.Return) || Keyboard.Down(KeyCode.Return));
        Assert.Equal(["Escape", "Return", "Return"], heard);

        heard.Clear();
        Keyboard.Captor = null;
        host.Tap(KeyCode.Escape);
        Assert.Equal(["back"], heard);
    }

    [Fact]
    public void What_was_done_can_be_done_again_in_another_window()
    {
        var file = Path.GetTempFileName();
        using (var host = new Headless(800, 600))
        {
            var button = Add(Screen(), "a", Spot(1, 0, 100, 100));
            host.Run();
            InputRecord.Start();
            host.Run(10);
            host.Tap(button);
            host.Tap(KeyCode.Tab);
            // Whoever ends the record is led to where that is done.
            host.Tap(KeyCode.F2);
            host.Tap(button);
            InputRecord.Stop(file, KeyCode.F2);
        }
        heard.Clear();
        using (var host = new Headless(1600, 1200))
        {
            Add(Screen(), "b", Spot(1, 0, 200, 200));
            Add(Screen(), "c", Spot(0, 1, 200, 200));
            host.Run();
            InputRecord.Play(file);
            host.Run(5);
            // Nobody else is heard meanwhile.
            host.Tap(new Vector2(50, 1150));
            Assert.Empty(heard);
            Assert.True(host.Until(() => !InputRecord.IsPlaying));
            Assert.Equal(["b enter", "b down", "b up", "b click"], heard);
            host.Run();
            Assert.NotNull(Keyboard.Focus);
        }
        File.Delete(file);
    }

    [Fact]
    public void What_a_record_holds_down_is_let_go_when_it_ends()
    {
        var file = Path.GetTempFileName();
        using var host = new Headless(800, 600);
        host.Run();
        InputRecord.Start();
        host.Press(new Vector2(50, 50));
        host.Press(KeyCode.Space);
        host.Run();
        InputRecord.Stop(file);
        host.Release();
        host.Release(KeyCode.Space);
        host.Run();
        InputRecord.Play(file);
        Assert.True(host.Until(() => !InputRecord.IsPlaying));
        host.Run();
        Assert.False(Pointer.Held || Keyboard.Held(KeyCode.Space));
        File.Delete(file);
    }
}
