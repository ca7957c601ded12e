using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The float, the game's sign. It is as wide as its place.</summary>
public sealed class FloatFace : Visual
{
    readonly Tone tone;

    public FloatFace(Tone tone)
    {
        this.tone = tone;
        Spill = 10;
        CatchesPointer = false;
    }

    /// <summary>It stands upright in the water, with its antenna above.</summary>
    public bool HasStem { get; init; }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float stem = HasStem ? size.X * .42f : 0,
            radius = size.X / 2;
        if (HasStem)
        {
            c.Fill(SKRect.Create(radius - 5, 0, 10, stem + 8), 5, paint, Skin.Ink);
            c.Fill(SKRect.Create(radius - 2, 3, 4, stem), 2, paint, tone.Light);
        }
        c.Fill(SKRect.Create(-4, stem - 4, size.X + 8, size.X + 8), size.X, paint, Skin.Ink);
        c.Float(new(radius, stem + radius), radius, paint, tone.Light, tone.Body);
    }
}
