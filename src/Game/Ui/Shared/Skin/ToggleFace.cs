using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>A switch: green with a red float when it is on, dark with a grey one when it is off.</summary>
public sealed class ToggleFace : Visual
{
    const float Time = 0.16f;
    static readonly Tone OnTrack = new("#7CC23A", "#A8DC5A", "#2A6014");
    static readonly Tone OffTrack = new("#1A3A48", "#34586A", "#0A2530");
    float slid;

    public ToggleFace()
    {
        Keep = true;
        Spill = 8;
    }

    public bool Toggled { get; set; }

    protected override void WhenStarted() => Slide(Toggled ? 1 : 0);

    protected override void EachFrame()
    {
        float goal = Toggled ? 1 : 0;
        if (slid != goal)
            Slide(slid + Math.Clamp(goal - slid, -Clock.RealDelta / Time, Clock.RealDelta / Time));
    }

    void Slide(float to)
    {
        if (slid == to)
            return;
        slid = to;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var track = new SKRect(0, 0, size.X, size.Y);
        float radius = size.Y / 2;
        c.Fill(track.Grown(3), radius + 3, paint, Skin.Ink);
        c.Fill(
            track,
            radius,
            paint,
            Colour.Mix(OffTrack.Light, OnTrack.Light, slid),
            Colour.Mix(OffTrack.Body, OnTrack.Body, slid)
        );
        float eased = Curve.EaseInOut.At(slid),
            middle = radius + (size.X - size.Y) * eased;
        c.Float(
            new SKPoint(Node.IsMirrored ? size.X - middle : middle, radius),
            radius - 4,
            paint,
            Colour.Mix(Skin.Grey.Light, Skin.Red.Light, slid),
            Colour.Mix(Skin.Grey.Body, Skin.Red.Body, slid)
        );
    }
}
