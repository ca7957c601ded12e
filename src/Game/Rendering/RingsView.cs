using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>Rings that widen on the water, again and again or once.</summary>
public sealed class RingsView : Visual
{
    const int Rings = 4;
    float age;
    float shownAge;

    public RingsView() => CatchesPointer = false;

    /// <summary>Seconds from one set of rings to the next; 0: only once.</summary>
    public float Every { get; init; } = 2.6f;

    /// <summary>How clearly they are seen.</summary>
    public float Strength { get; set; } = .8f;

    /// <summary>Width of the innermost ring, in the units of the box: metres, on the water.</summary>
    public float Stroke { get; init; } = .06f;

    public void Play() => age = 0;

    protected override void EachFrame()
    {
        if (Every <= 0 && age > 2.6f)
            return;
        age += Clock.Delta;
        if (Every > 0)
            age %= Every;
        if (!Swell.Moves)
            return;
        shownAge = age;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float life = shownAge / (Every > 0 ? Every : 2.6f);
        paint.Style = SKPaintStyle.Stroke;
        for (int i = 0; i < Rings; i++)
        {
            float grown = (life + i) / Rings,
                wide = size.X / 2 * grown,
                seen = Strength * (1 - grown) * Math.Min(1, grown * 6);
            if (seen <= .02f)
                continue;
            paint.StrokeWidth = Stroke * (1 - .6f * grown);
            paint.Color = Colour.Hex("#062530") with { A = seen * .5f };
            c.DrawOval(size.X / 2, size.Y / 2 + Stroke * .8f, wide, wide * size.Y / size.X, paint);
            paint.Color = Colour.White with { A = seen };
            c.DrawOval(size.X / 2, size.Y / 2, wide, wide * size.Y / size.X, paint);
        }
    }
}
