using System.Numerics;

namespace Tarnhook.Framework.Tests.Mvc;

public sealed class FollowerTests
{
    [Fact]
    public void A_part_follows_the_corner_and_the_size_of_another_one()
    {
        using var engine = new Headless(800, 600);
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        var button = ui.Child(At.Centre(200, 100));
        var badge = ui.Child(At.Spot(0, 0, 20, 20).Turn(.5f, .5f));
        badge.Add(new RectTransformAnchor(button, 1, 1) { padding = new(-5, 0) });
        var beside = ui.Child(At.Centre(20, 20));
        beside.Add(new RectTransformAnchor(button, 0, null));
        var ground = ui.Child(At.Centre(1, 1));
        ground.Add(
            new RectSizeMimic(button.Add(new RectTransformSizeChangedSource())) { additionalSize = new(20, 10) }
        );
        engine.Run(2);
        Assert.Equal((new Vector2(95, 50), new Vector2(220, 110)), (Middle(), ground.Size));

        (button.AnchoredPosition, button.Scale) = (new(30, 7), new(.5f));
        button.SetSize(100, 60);
        engine.Run(2);
        Assert.Equal((new Vector2(50, 22), new Vector2(120, 70)), (Middle(), ground.Size));
        Assert.Equal(new Vector2(5, 0), beside.AnchoredPosition);
        button.Active = false;
        Assert.Equal(new Vector2(20, 10), ground.Size);

        Vector2 Middle() => badge.RectIn(ui).At(.5f, .5f);
    }
}
