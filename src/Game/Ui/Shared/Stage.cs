using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Room for a layout that is drawn 1920 wide and 1080 high. On a screen that is flatter it becomes wider and everything on it
/// smaller, so that nothing is cut off below; on a higher one it is as high as the screen.
/// </summary>
public sealed class Stage : Component
{
    const float Width = 1920,
        Height = 1080;

    public required Node Room { get; init; }

    protected override void WhenBuilt() => Fit();

    protected override void WhenEnabled() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        // What stands on it keeps away from a camera in the edge of the display; the ground behind it does not.
        var free = TKSafeArea.Free;
        var size = Node.Size * free.Size;
        if (size.X <= 0 || size.Y <= 0)
            return;
        Room.AnchorMin = Room.AnchorMax = free.At(.5f, .5f);
        var scale = Math.Min(1, Math.Min(size.X / Width, size.Y / Height));
        Room.Scale = new(scale, scale, 1);
        Room.SetSize(size.X / scale, size.Y / scale);
    }
}

/// <summary>Reaches beyond the stage to the edges of the window, behind whatever covers them.</summary>
public sealed class WholeWindow : Component
{
    void Fit()
    {
        var free = TKSafeArea.Free;
        Node.AnchorMin = -free.Min / free.Size;
        Node.AnchorMax = (Vector2.One - free.Min) / free.Size;
    }

    protected override void WhenEnabled()
    {
        Fit();
        Screen.Resized += Fit;
    }

    protected override void WhenDisabled() => Screen.Resized -= Fit;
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

        /// <summary>On a stage: room for the place in which all stands, as that lies behind a camera in the edge, too.</summary>
        public Node WholeWindow()
        {
            var window = ui.Child(Fill, "Window");
            window.Add(new WholeWindow());
            return window;
        }
    }
}
