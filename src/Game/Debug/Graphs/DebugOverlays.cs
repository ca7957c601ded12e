using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>The frame rate: green when the game is smooth, yellow when one begins to see it, red below that.</summary>
public sealed class FPSCounter : Component
{
    const int SampleFrames = 29,
        GreenFrames = 55,
        YellowFrames = 30;

    public required Label fpsCounterText;

    float time;
    int frames;

    protected override void EachFrame()
    {
        time += Clock.RealDelta;
        if (++frames < SampleFrames)
            return;
        var fps = (int)(frames / time + .5f);
        fpsCounterText.Text = $"{fps}";
        fpsCounterText.Tint = ColourOf(fps);
        (time, frames) = (0, 0);
    }

    internal static Colour ColourOf(int fps) =>
        fps >= GreenFrames ? new(0, 1, 0, 1)
        : fps >= YellowFrames ? Colour.Hex("#FFEB04")
        : new(1, 0, 0, 1);
}

/// <summary>The memory that the game takes, once a second.</summary>
public sealed class MemoryDisplay : Component
{
    const long ONE_MB = 1 << 20;

    public required Label displayText;

    float dt = 1;

    protected override void EachFrame()
    {
        dt += Clock.RealDelta;
        if (dt < 1)
            return;
        dt -= 1;
        displayText.Text = $"{Environment.WorkingSet / ONE_MB} MB";
    }
}

/// <summary>Both of them at the lower edge, over everything, where no window has a button.</summary>
static class DebugOverlays
{
    public static Node Create()
    {
        var layer = DiagnosticManager.Layer("Frame rate");
        var corner = layer.Box(Spot(.5f, 0, 210, 40), ReportLook.Ground).Node;
        var rate = corner.Text(Left(80), ReportLook.Text.In(Colour.White));
        var memory = corner.Text(Right(126), ReportLook.Quiet.ToLeft);
        corner.Add(new FPSCounter { fpsCounterText = rate });
        corner.Add(new MemoryDisplay { displayText = memory });
        return layer;
    }
}
