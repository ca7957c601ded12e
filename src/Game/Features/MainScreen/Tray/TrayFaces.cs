using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>A flat wooden box, seen from above.</summary>
sealed class TrayFace : Visual
{
    const float Corner = 22;

    public TrayFace()
    {
        Keep = true;
        Spill = 56;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(box, Corner, 16, 18, .6f, paint);
        c.Fill(box.Grown(5), Corner + 5, paint, Skin.Ink);
        c.Fill(box, Corner, paint, Colour.Hex("#D59A5E"), Colour.Hex("#A4683A"), Colour.Hex("#7C4622"));
        c.Save();
        using (var inside = new SKRoundRect(box, Corner))
            c.ClipRoundRect(inside, SKClipOperation.Intersect, true);
        Wood.Grain(c, size, paint, 10);
        c.Restore();
        c.Rim(box, Corner, 5, paint, Colour.Hex("#FFE2AACC"), Colour.Hex("#3C18084D"));
    }
}

/// <summary>A hollow in the tray. Light falls into that of a thing which comes along.</summary>
sealed class CompartmentFace : Floating
{
    const float Corner = 16;

    public CompartmentFace()
    {
        Keep = true;
        Depth = 2;
    }

    public bool IsLit
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Changed();
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = new SKRect(0, 0, size.X, size.Y);
        c.Fill(
            box,
            Corner,
            paint,
            Colour.Hex(IsLit ? "#8A5228" : "#4A2A16"),
            Colour.Hex(IsLit ? "#B87A42" : "#5C361C")
        );
        c.Save();
        using (var inside = new SKRoundRect(box, Corner))
            c.ClipRoundRect(inside, SKClipOperation.Intersect, true);
        if (IsLit)
        {
            paint.Color = SKColors.White;
            paint.Shader = SKShader.CreateRadialGradient(
                new(size.X / 2, size.Y * .4f),
                size.X * .9f,
                [Colour.Hex("#FFE28CD9"), Colour.Hex("#FFC85A40"), Colour.Hex("#FFBE5000")],
                [0, .5f, 1],
                SKShaderTileMode.Clamp
            );
            c.DrawRect(box, paint);
            paint.Shader = null;
        }
        // The upper and the left edge throw a shadow.
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 12;
        paint.Color = Colour.Hex("#14080280");
        c.DrawRoundRect(new SKRect(-3, -2, size.X + 7, size.Y + 12), Corner + 2, Corner + 2, paint);
        paint.Style = SKPaintStyle.Fill;
        c.Restore();
    }
}
