using System.Numerics;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.Ui.Toolkit;

public sealed class PackLayoutTests : IDisposable
{
    readonly Headless engine = new(800, 600);
    readonly Node box = SceneTree.Top.Child(At.Centre(100, 100), "Box");

    public void Dispose() => engine.Dispose();

    /// <summary>How far the upper left corner of each part lies from that of the box.</summary>
    List<Vector2> Places(PackLayout layout, params Vector2[] sizes)
    {
        box.Add(layout);
        foreach (var size in sizes)
            box.Child(At.Centre(size.X, size.Y));
        engine.Run();
        return Places();
    }

    List<Vector2> Places() =>
        [
            .. box
                .Children.Where(child => child.Active)
                .Select(child => child.RectIn(box))
                .Select(part => new Vector2(part.X - box.Rect.X, box.Rect.YMax - part.YMax)),
        ];

    [Theory]
    [InlineData(50, 50, 0)]
    [InlineData(50.05f, 50, 0)] // as good as fits
    [InlineData(51, 0, 25)]
    public void A_part_that_does_not_fit_opens_a_row(float width, float x, float y) =>
        Assert.Equal(
            [new(0, 0), new(x, y)],
            Places(new() { elementSeparation = 10, lineSeparation = 5 }, new(40, 20), new(width, 10))
        );

    [Fact]
    public void Rows_stand_together_where_they_are_aligned_and_close_up_when_a_part_goes()
    {
        Assert.Equal(
            [new(15, 35), new(55, 35), new(15, 55)],
            Places(new() { Align = new(.5f) }, new(40, 20), new(30, 10), new(40, 10))
        );
        box.Children[0].Active = false;
        engine.Run();
        Assert.Equal([new(15, 45), new(45, 45)], Places());
    }

    [Fact]
    public void A_box_as_wide_as_its_parts_has_one_row()
    {
        box.Add(new FitContent { Width = true });
        Assert.Equal([new(0, 0), new(80, 0)], Places(new() { Padding = default }, new(80, 20), new(70, 10)));
        Assert.Equal(150, box.Size.X);
    }
}
