using System.Numerics;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.Ui.Toolkit;

public sealed class ZoomTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node content;
    readonly ZoomWithPinchOrMouseScroll zoom;

    public ZoomTests()
    {
        var window = SceneTree.Top.Child();
        window.Add(new Canvas());
        content = window.Child(At.Centre(1920, 1080));
        content.Add(new HitBox());
        zoom = content.Add(new ZoomWithPinchOrMouseScroll { zoomSpeedMouse = -.5f });
        engine.Run(2);
    }

    public void Dispose() => engine.Dispose();

    [Theory]
    [InlineData(1, 1.5f)]
    [InlineData(9, 3)]
    [InlineData(-1, 1)]
    public void The_wheel_changes_the_size_within_limits_and_leaves_what_is_under_the_pointer(
        float notches,
        float expected
    )
    {
        var pointer = new Vector2(1400, 300);
        var under = content.FromScreen(pointer);
        engine.Scroll(pointer, notches);
        Assert.Equal(expected, content.Scale.X, 3);
        var after = content.FromScreen(pointer);
        Assert.True(Vector2.Distance(under, after) < .5f, $"{under} became {after}");
    }

    [Fact]
    public void Two_fingers_zoom_and_the_one_that_is_left_goes_on_from_where_it_is()
    {
        var list = content.Parent!.Scroll(At.Fill, horizontal: true);
        list.Content.SetSize(4000, null);
        list.Content.Add(new HitBox());
        var map = list.Content.Add(new ZoomWithPinchOrMouseScroll { scrollView = list, zoomSpeed = -.01f });
        list.Normalized = new(.5f, 0);
        engine.Run(2);
        float X() => list.Content.FromScreen(new(960, 540)).X;

        engine.Press(new(900, 540), finger: 1);
        engine.MoveTo(new(880, 540), finger: 1);
        engine.MoveTo(new(860, 540), finger: 1);
        engine.Press(new(960, 540), finger: 2);
        engine.MoveTo(new(1010, 540), finger: 2);
        Assert.Equal(1.5f, map.Node.Scale.X, 2);
        engine.Release(finger: 2);
        engine.MoveTo(new(850, 540), finger: 1);
        var before = X();
        engine.MoveTo(new(820, 540), finger: 1);
        Assert.Equal(before + 30 / 1.5f, X(), 1f);
    }

    [Fact]
    public void Whoever_changes_the_size_tells_it()
    {
        float told = 0;
        zoom.Zoomed.Add(size => told = size);
        engine.Scroll(new(960, 540), 1);
        Assert.Equal(1.5f, told);
    }
}
