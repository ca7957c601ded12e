using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>A share as a part of a ring, with round ends, from the top on.</summary>
public sealed class RingBar(Tone tone) : ShareFace(tone)
{
    /// <summary>How wide the ring is.</summary>
    public float Thickness { get; init; } = 16;

    /// <summary>It grows from its start to both sides.</summary>
    public bool FromMiddle { get; init; }

    /// <summary>A share of nothing changes nothing.</summary>
    protected override float Valid(float value)
    {
        if (!float.IsNaN(value))
            return base.Valid(value);
        Log.Warning("RingProgressElement NaN passed as argument! Skipping Setup");
        return Value;
    }

    public void Setup(int value, int maxValue) => Value = (float)value / maxValue;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var side = Math.Min(size.X, size.Y);
        var ring = SKRect.Create((size.X - side) / 2, (size.Y - side) / 2, side, side).Grown(-Thickness / 2 - 3);
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        Arc(Thickness + 6, 1, Skin.Ink with { A = .85f });
        Arc(Thickness, 1, Skin.Well.Bottom);
        if (Value > 0)
        {
            Arc(Thickness - 2, Value, Tone.Deep);
            Arc(Thickness - 5, Value, Tone.Body);
            Arc((Thickness - 5) * .35f, Value, Tone.Light);
        }
        paint.Style = SKPaintStyle.Fill;
        paint.StrokeCap = SKStrokeCap.Butt;

        void Arc(float width, float share, Colour colour)
        {
            paint.StrokeWidth = Math.Max(1, width);
            paint.Color = colour;
            if (share >= 1)
                c.DrawOval(ring, paint);
            else
                c.DrawArc(ring, -90 - (FromMiddle ? 180 * share : 0), 360 * share, false, paint);
        }
    }
}

/// <summary>Rings in layouts.</summary>
public static class RingBars
{
    extension(INode ui)
    {
        /// <summary>As high as wide; there is room for an icon or a number in its middle.</summary>
        public RingBar Ring(At at, Tone tone, float value = 0, float thickness = 16) =>
            ui.Child(at, "Ring").Add(new RingBar(tone) { Thickness = thickness, Value = value });
    }
}
