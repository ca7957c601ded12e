using System.Numerics;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.Ui.Toolkit;

/// <summary>A small element on a larger one, both touched in the middle of the screen.</summary>
public sealed class GestureTests : IDisposable
{
    static readonly Vector2 middle = new(960, 540);

    readonly Headless engine = new();
    readonly List<string> told = [];
    readonly HashSet<string> handled = [];
    readonly Node below;

    public GestureTests()
    {
        var window = SceneTree.Top.Child();
        window.Add(new Canvas());
        below = window.Child(At.Centre(600, 600));
        Listen(below, "below");
        Listen(below.Child(At.Centre(100, 100)), "top");
        engine.Run(2);
    }

    public void Dispose() => engine.Dispose();

    void Listen(Node node, string name, GestureOptions? options = null)
    {
        options ??= new() { LongPressTime = .5f };
        node.Add(new HitBox());
        var gestures = node.Add(new GestureHandlers { Options = options });
        void On<T>(GestureEvent<T> gesture, string kind) =>
            gesture.Add(_ =>
            {
                told.Add($"{name} {kind}");
                return handled.Contains($"{name} {kind}");
            });
        On(gestures.touchDown, "down");
        On(gestures.touchUp, "up");
        On(gestures.tap, "tap");
        On(gestures.longPress, "long");
        On(gestures.move, "move");
        On(gestures.moveIn, "in");
        On(gestures.moveOut, "out");
        On(gestures.fling, "fling");
    }

    string Told
    {
        get
        {
            var all = string.Join(", ", told);
            told.Clear();
            return all;
        }
    }

    [Theory]
    [InlineData("", "top down, below down, top up, top tap, below up, below tap")]
    [InlineData("top tap", "top down, below down, top up, top tap, below up")]
    [InlineData("top down", "top down, top up, top tap")]
    public void What_nobody_has_handled_goes_on_to_the_element_below(string what, string expected)
    {
        handled.Add(what);
        engine.Tap(middle);
        Assert.Equal(expected, Told);
    }

    [Fact]
    public void The_other_buttons_of_a_mouse_make_no_gestures_and_hold_up_none()
    {
        handled.Add("top down");
        engine.Press(middle, button: 1);
        engine.Tap(middle);
        engine.Release(button: 1);
        Assert.Equal("top down, top up, top tap", Told);
    }

    [Fact]
    public void A_button_below_hears_of_a_tap_only_when_nobody_has_handled_it()
    {
        var clicks = 0;
        var button = below.Parent!.Child(At.Centre(800, 800)).Add(new Tarnhook.Ui.Shared.TkButton());
        below.SetParent(button);
        button.OnClick.AddListener(() => clicks++);
        engine.Run(2);
        engine.Tap(middle);
        handled.Add("below tap");
        engine.Tap(middle);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_long_press_is_no_tap_and_a_drag_is_neither()
    {
        handled.UnionWith(["top down", "top long"]);
        engine.Press(middle);
        engine.Run(40);
        engine.Release();
        Assert.Equal("top down, top long, top up", Told);

        engine.Press(middle);
        engine.MoveTo(middle + new Vector2(100, 0));
        engine.Run();
        engine.MoveTo(middle);
        engine.Run(40);
        engine.Release();
        Assert.Equal("top down, top out, top move, top in, top move, top up", Told);

        // Thrown: it leaves the element at full speed.
        engine.Press(middle);
        for (var i = 1; i < 4; i++)
        {
            engine.MoveTo(middle + new Vector2(12 * i, 0));
            engine.Run();
        }
        engine.Release();
        Assert.EndsWith("top move, top up, top fling", Told);
    }

    [Fact]
    public void An_element_may_say_itself_what_is_a_tap_and_what_is_a_fling()
    {
        Listen(below.Child(At.Centre(200, 200)), "wide", new() { TapSquareSize = 40, MaxFlingDistance = 100 });
        engine.Run();
        string Drag(float step)
        {
            engine.Press(middle);
            for (var i = 1; i < 4; i++)
            {
                engine.MoveTo(middle + new Vector2(step * i, 0));
                engine.Run();
            }
            engine.Release();
            return Told;
        }
        Assert.Contains("wide tap", Drag(12));
        Assert.EndsWith("wide fling, below up, below fling", Drag(25));
        Assert.DoesNotContain("wide fling", Drag(40));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("thing down", true)]
    public void A_touch_on_an_element_holds_the_list_that_runs_below_it(string what, bool runs)
    {
        handled.Add(what);
        var list = below.Parent!.Scroll(At.Fill);
        list.Content.SetSize(null, 9000);
        Listen(list.Content.Child(At.Fill), "thing");
        engine.Run(2);
        list.Velocity = new(0, 900);
        engine.Run(2);
        engine.Press(middle);
        Assert.Equal(runs, list.Velocity.Y > 0);
    }

    [Fact]
    public void A_listener_that_leaves_takes_no_turn_from_the_next()
    {
        var taps = new GestureEvent<TouchInfo>();
        bool Once(TouchInfo touch)
        {
            taps.Remove(Once);
            return false;
        }
        taps.Add(Once);
        taps.Add(_ => true);
        Assert.True(taps.Invoke(default));
    }

    [Fact]
    public void An_element_that_goes_away_lets_go()
    {
        handled.Add("top down");
        engine.Press(middle);
        below.Active = false;
        engine.Release();
        Assert.Equal("top down, top up", Told);
    }
}
