using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Room for a layout that is drawn 1080 high. On a screen that is flatter it becomes wider and everything on it
/// smaller, so that nothing is cut off below; on a higher one it is as high as the screen.
/// </summary>
public sealed class Stage : Component
{
    const float Height = 1080;

    public required Node Room { get; init; }

    protected override void WhenBuilt() => Fit();

    protected override void WhenEnabled() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        // What stands on it keeps away from a camera in the edge of the display; the ground behind it does not.
        var free = TKSafeArea.Free;
        var size = Node.Size * free.Size;
        if (size.Y <= 0)
            return;
        Room.AnchorMin = Room.AnchorMax = free.At(.5f, .5f);
        var scale = Math.Min(1, size.Y / Height);
        Room.Scale = new(scale, scale, 1);
        Room.SetSize(size.X / scale, size.Y / scale);
    }
}

/// <summary>Stages in layouts.</summary>
public static class StageBuilders
{
    extension(INode ui)
    {
        /// <summary>Build into what it returns: at least 1920 wide and 1080 high, whatever the screen.</summary>
        public Node Stage()
        {
            var room = ui.Child(Centre(1920, 1080), "Stage");
            ui.Add(new Stage { Room = room });
            return room;
        }
    }
}
