using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Features.Guests;

/// <summary>A shadow on a piece of a disc that fills its box.</summary>
public sealed class Sector : Visual
{
    float angle = 36;

    public Sector() => CatchesPointer = false;

    /// <summary>How wide it is, in degrees, around the upper end of the box.</summary>
    public float Angle
    {
        get => angle;
        set => Set(ref angle, value);
    }

    public required Colour Colour { get; init; }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (angle <= 0)
            return;
        using var piece = Shape(new(size.X / 2, size.Y / 2), size.X / 2, angle);
        paint.Color = Colour;
        c.DrawPath(piece, paint);
    }

    /// <summary>A piece of a disc around its upper end.</summary>
    public static SKPath Shape(SKPoint middle, float radius, float angle)
    {
        using var builder = new SKPathBuilder();
        builder.ArcTo(
            new(middle.X - radius, middle.Y - radius, middle.X + radius, middle.Y + radius),
            -90 - angle / 2,
            angle,
            true
        );
        builder.LineTo(middle);
        builder.Close();
        return builder.Detach();
    }
}
