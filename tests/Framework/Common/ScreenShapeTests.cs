using System.Numerics;

namespace Tarnhook.Framework.Tests.Common;

/// <summary>Parts that follow the shape of the window.</summary>
public sealed class ScreenShapeTests : IDisposable
{
    readonly Headless engine = new(1920, 1080);

    public void Dispose() => engine.Dispose();

    [Theory]
    [InlineData(1920, 1080, 1)]
    [InlineData(2400, 1000, .9259259f)]
    [InlineData(3000, 900, .75f)]
    public void What_is_too_wide_shrinks(int width, int height, float expected)
    {
        var part = SceneTree.Top.Child(At.Centre(100, 100));
        part.Add(new TKCanvasUiScaler());
        engine.Run();
        engine.Resize(width, height);
        engine.Run();
        Assert.Equal(expected, part.Scale.X, .0001f);
    }

    [Fact]
    public void A_pretended_camera_covers_its_edge_in_each_window_size_and_beside_a_real_one()
    {
        var part = SceneTree.Top.Child(At.Fill);
        part.Add(new TKSafeArea());
        Screen.Notch = new(.1f, 0, 0, 0);
        Assert.Equal((.1f, 1), (part.AnchorMin.X, part.AnchorMax.Y));
        engine.Resize(1000, 500, new(0, 0, 1000, 450));
        Assert.Equal((.1f, .9f), (part.AnchorMin.X, part.AnchorMax.Y));
        Screen.Notch = default;
        Assert.Equal((0, .9f), (part.AnchorMin.X, part.AnchorMax.Y));
    }

    [Fact]
    public void Children_sleep_while_they_are_out_of_the_window()
    {
        var window = SceneTree.Top.Child();
        window.Add(new CanvasScaler());
        window.Add(new Canvas());
        var map = window.Child(At.Centre(5000, 400));
        var near = map.Child(At.Centre(100, 100));
        var far = map.Child(At.Centre(100, 100).Along(2000));
        var awake = map.Child(At.Centre(100, 100).Along(2000));
        var checker = map.Add(new ChildrenOnScreenChecker());
        checker.Locked.Add(awake);
        var told = 0;
        checker.childVisibilityChanged += child => told += child == awake ? 1 : 0;
        engine.Run(2);
        Assert.Equal((true, false), (near.Active, far.Active));
        Assert.Equal((true, 1), (awake.Active, told));
        map.AnchoredPosition -= new Vector2(2000, 0);
        engine.Run(2);
        Assert.Equal((false, true), (near.Active, far.Active));
        Assert.Equal((true, 2), (awake.Active, told));
    }
}
