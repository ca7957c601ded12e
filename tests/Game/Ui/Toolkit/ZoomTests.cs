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
    public void Whoever_changes_the_size_tells_it()
    {
        float told = 0;
        zoom.Zoomed.Add(size => told = size);
        engine.Scroll(new(960, 540), 1);
        Assert.Equal(1.5f, told);
    }
}
