using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>A rectangle with round corners, filled with its tint, or with a ramp multiplied by it.</summary>
public class Box : Visual
{
    float radius,
        border,
        rampAngle;
    Colour borderColour = Colour.White;
    Ramp? ramp;

    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    /// <summary>Width of the border, which lies inside the box.</summary>
    public float Border
    {
        get => border;
        set => Set(ref border, value);
    }

    /// <summary>Not touched by the tint, so that a box can be a mere outline.</summary>
    public Colour BorderColour
    {
        get => borderColour;
        set => Set(ref borderColour, value);
    }

    public Ramp? Ramp
    {
        get => ramp;
        set => Set(ref ramp, value);
    }

    /// <summary>Degrees: 0 runs from left to right, 90 from bottom to top, -90 from top to bottom.</summary>
    public float RampAngle
    {
        get => rampAngle;
        set => Set(ref rampAngle, value);
    }

    internal override bool StaysInside => true;

    internal override bool Shows(Colour tint, float fade) => tint.A > 0 || border > 0 && fade > 0;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) => Render(c, size, paint, Colour.White);

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        var box = new SKRect(0, 0, size.X, size.Y);
        float round = Math.Clamp(radius, 0, Math.Min(size.X, size.Y) / 2);
        if (tint.A > 0)
        {
            paint.Color = tint;
            if (ramp is { Keys.Length: > 1 })
            {
                paint.Color = SKColors.White;
                paint.Shader = Shade(size, tint);
                // Slow ramps over large boxes would show their steps.
                paint.IsDither = true;
            }
            // A border that covers the edge would let the fill shine through its smoothed rim.
            float under = border > 0 && borderColour.A >= 1 ? Math.Min(border / 2, 1) : 0;
            var fill = SKRect.Inflate(box, -under, -under);
            c.DrawRoundRect(fill, Math.Max(0, round - under), Math.Max(0, round - under), paint);
            paint.Shader = null;
        }
        if (border <= 0)
            return;
        paint.Color = borderColour * GroupTint;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = border;
        float half = border / 2;
        c.DrawRoundRect(SKRect.Inflate(box, -half, -half), Math.Max(0, round - half), Math.Max(0, round - half), paint);
    }

    SKShader Shade(Vector2 size, Colour tint)
    {
        var keys = ramp!.Keys;
        var colours = new SKColor[keys.Length];
        var places = new float[keys.Length];
        for (int i = 0; i < keys.Length; i++)
            (places[i], colours[i]) = (keys[i].At, keys[i].Colour * tint);
        // The ramp's ends touch the corners of the box.
        var (sin, cos) = MathF.SinCos(rampAngle * MathF.PI / 180);
        var way = new Vector2(cos, -sin);
        float reach = (MathF.Abs(way.X) * size.X + MathF.Abs(way.Y) * size.Y) / 2;
        Vector2 middle = size / 2,
            from = middle - way * reach,
            to = middle + way * reach;
        return SKShader.CreateLinearGradient(
            new SKPoint(from.X, from.Y),
            new SKPoint(to.X, to.Y),
            colours,
            places,
            SKShaderTileMode.Clamp
        );
    }
}
