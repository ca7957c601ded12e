using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The face of round buttons and of tiles that can be pressed: a small panel that sinks.</summary>
public sealed class TileFace : Floating
{
    public TileFace(PanelLook look)
    {
        Look = look;
        Keep = true;
        Spill = 44;
    }

    public PanelLook Look
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = new SKRect(0, 0, size.X, size.Y);
        float radius = Math.Min(Look.Radius, Math.Min(size.X, size.Y) / 2),
            shade = Sunk ? .3f : 0;
        c.Shadow(box, radius, Sunk ? 4 : Look.Shadow, Sunk ? 6 : 14, .5f, paint);
        c.Fill(box.Grown(Look.Edge), radius + Look.Edge, paint, Look.EdgeColour);
        c.Fill(
            box,
            radius,
            paint,
            Colour.Mix(Disabled ? Skin.Grey.Body : Look.Top, Skin.Ink, shade),
            Colour.Mix(Disabled ? Skin.Grey.Deep : Look.Bottom, Skin.Ink, shade)
        );
        if (Look.Grain)
            c.Grain(box, radius, paint);
        c.Rim(box, radius, 2.5f, paint, Look.Rim, Look.RimBelow);
    }
}
