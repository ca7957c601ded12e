/*
 * Draws two rings that grow outward and fade, by advancing a looping age each frame and
 * repainting.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Fishing.Fight;

/// <summary>Rings that run out from a button while it has to be pressed now.</summary>
public sealed class CallingRings : Visual
{
    const float Time = .7f;
    float age;

    public CallingRings()
    {
        CatchesPointer = false;
        // The stroke reaches at most 81 past the radius: 80 of growth plus half the final width of
        // 2.
        Spill = 90;
    }

    protected override void EachFrame()
    {
        age = (age + Clock.Delta) % Time;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        for (var i = 0; i < 2; i++)
        {
            // Half a cycle apart: at age .175 the rings stand at .25 and .75.
            var grown = (age / Time + i * .5f) % 1;
            paint.StrokeWidth = 16 * (1 - grown) + 2;
            paint.Color = Colour.Hex("#FFE27A") with { A = .95f * (1 - grown) };
            c.DrawCircle(size.X / 2, size.Y / 2, size.X / 2 + 80 * grown, paint);
        }
    }
}
