using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>The float, the game's sign.</summary>
sealed class FloatFace : Visual
{
    readonly Tone tone;

    public FloatFace(Tone tone)
    {
        this.tone = tone;
        Spill = 10;
        CatchesPointer = false;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        c.Fill(SKRect.Create(-4, -4, size.X + 8, size.X + 8), size.X, paint, Skin.Ink);
        c.Float(new(size.X / 2, size.X / 2), size.X / 2, paint, tone.Light, tone.Body);
    }
}
