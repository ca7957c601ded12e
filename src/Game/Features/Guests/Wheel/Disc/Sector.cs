using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>A piece of a disc that fills its box. It is painted plainly: whatever turns must not be kept as an image.</summary>
public sealed class Sector : Visual
{
    Tone tone = Skin.Blue;
    Colour? plain;
    float angle = 36;
    float hole;

    public Sector() => CatchesPointer = false;

    /// <summary>How wide it is, in degrees, around the upper end of the box.</summary>
    public float Angle
    {
        get => angle;
        set
        {
            if (angle == value)
                return;
            angle = value;
            Changed();
        }
    }

    /// <summary>Free in the middle, as a part of the radius.</summary>
    public float Hole
    {
        get => hole;
        init => hole = value;
    }

    public Tone Tone
    {
        get => tone;
        set
        {
            tone = value;
            Changed();
        }
    }

    /// <summary>In place of the tone, without edges.</summary>
    public Colour? Plain
    {
        get => plain;
        init => plain = value;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (angle <= 0)
            return;
        float r = size.X / 2;
        var middle = new SKPoint(r, size.Y / 2);
        var box = SKRect.Create(0, middle.Y - r, size.X, size.X);
        var inner = SKRect.Inflate(box, -r * (1 - hole), -r * (1 - hole));
        using var builder = new SKPathBuilder();
        builder.ArcTo(box, -90 - angle / 2, angle, true);
        if (hole > 0)
            builder.ArcTo(inner, -90 + angle / 2, -angle, false);
        else
            builder.LineTo(middle);
        builder.Close();
        using var path = builder.Detach();
        if (plain is { } colour)
        {
            paint.Color = colour;
            c.DrawPath(path, paint);
            return;
        }
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateRadialGradient(
            middle,
            r,
            [Colour.Mix(tone.Body, tone.Deep, .55f), tone.Body, tone.Light, tone.Body],
            [.1f, .55f, .9f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawPath(path, paint);
        paint.Shader = null;
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, r * .012f, Skin.Ink);
        c.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
    }
}
