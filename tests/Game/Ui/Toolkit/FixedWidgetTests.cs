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
}
