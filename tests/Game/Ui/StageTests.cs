/*
 * Checks that a stage fills just the part of the display that is free of a cutout. The engine is
 * resized with a free area, run once so that the layout follows, and the stage's rectangle is
 * compared with that area.
 */
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class StageTests : IDisposable
{
    readonly Headless engine = new(1920, 1080);

    public void Dispose() => engine.Dispose();

    [Fact]
    public void What_stands_on_a_stage_keeps_away_from_a_camera_in_the_display()
    {
        var window = SceneTree.Top.Child();
        window.Add(new Canvas());
        var room = window.Child(At.Fill).Stage();
        engine.Run();
        Assert.Equal(new(0, 0, 1920, 1080), Seen());
        // A strip of the upper edge.
        engine.Resize(1920, 1200, new(0, 0, 1920, 1140));
        engine.Run();
        Assert.Equal(new(0, 0, 1920, 1140), Seen());
        // One beside it: the layout becomes smaller, as it can't become narrower.
        engine.Resize(1920, 1080, new(120, 0, 1800, 1080));
        engine.Run();
        Assert.Equal(new(120, 0, 1800, 1080), Seen());
        // In its own units the stage is still 1920 wide while 1800 are seen, so it is drawn at
        // 1800 / 1920 = .9375.
        Assert.Equal(1920, room.Size.X, .1f);

        Rect Seen()
        {
            // Measured from the window's corner and rounded, so that the result compares directly
            // with the free area.
            var seen = room.RectIn(window);
            return new(
                MathF.Round(seen.X - window.Rect.X),
                MathF.Round(seen.Y - window.Rect.Y),
                MathF.Round(seen.Width),
                MathF.Round(seen.Height)
            );
        }
    }
}
