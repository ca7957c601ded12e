using System.Numerics;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Tests.Ui.Toolkit;

public sealed class FixedWidgetTests
{
    [Fact]
    public void A_box_stays_when_its_pivot_changes_and_returns_to_where_it_was_saved()
    {
        using var engine = new Headless();
        var parent = SceneTree.Top.Child("Window");
        parent.Add(new Canvas());
        engine.Run(1);
        var box = parent.Child(At.Centre(10, 10), "Box").Add(new FixedWidget());
        box.Node.Place(new Rect(0, 0, 100, 40));
        Assert.Equal(new(50, 20, 0), box.Node.Position);
        box.SaveVolume("home");

        box.Pivot = Vector2.Zero;
        Assert.Equal((Vector3.Zero, new Rect(0, 0, 100, 40)), (box.Node.Position, box.Node.RectIn(parent)));
        box.Pivot = new(.5f);
        Assert.Equal(new(50, 20, 0), box.Node.Position);

        box.Node.Place(new Rect(300, 200, 20, 10));
        box.SaveVolume("away");
        box.LoadVolume("home");
        Assert.Equal(new Rect(0, 0, 100, 40), box.Node.RectIn(parent));
        box.LoadVolume("nowhere");
        Assert.Equal(new Rect(0, 0, 100, 40), box.Node.RectIn(parent));
        Assert.Equal(
            (new(310, 205, 0), Vector3.Zero),
            (box.GetSavedLocalPosition("away"), box.GetSavedLocalPosition("nowhere"))
        );
    }

    [Fact]
    public void A_part_grows_with_its_height_or_moves_outwards_with_the_width_of_the_window()
    {
        using var engine = new Headless();
        var window = SceneTree.Top.Child("Window");
        window.Add(new CanvasScaler());
        window.Add(new Canvas());
        engine.Run();
        var high = window.Child(At.Centre(100, 1500));
        high.Add(new AspectRatioScaler(1000, .8f, 1.2f) { adjustHeight = true });
        var byWindow = window.Child(At.Centre(100, 100));
        byWindow.Add(new AspectRatioScaler(1080, .5f, 2) { adjustByScreenSize = true });
        var corner = window.Child(At.Centre(100, 60));
        corner.Add(new AspectRatioMover(new(-1, 1)));
        engine.Run();
        Assert.Equal((1.2f, 1250f), (high.Scale.X, high.Size.Y));
        Assert.Equal((1, default), (byWindow.Scale.X, corner.AnchoredPosition));

        for (var i = 0; i < 2; i++)
        {
            engine.Resize(2000 + i, 1000);
            engine.Run(2);
        }
        Assert.Equal((1.2f, 1250f), (high.Scale.X, high.Size.Y));
        Assert.Equal(.889f, byWindow.Scale.X, .002f);
        Assert.Equal(-11.1f, corner.AnchoredPosition.X, .1f);
        Assert.Equal(6.67f, corner.AnchoredPosition.Y, .1f);
    }
}
