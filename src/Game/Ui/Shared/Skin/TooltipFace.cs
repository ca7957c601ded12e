using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>Cream paper with an arrow to what it speaks of.</summary>
public sealed class TooltipFace : Visual
{
    const float Arrow = 20;

    public TooltipFace()
    {
        Keep = true;
        Spill = 44;
    }

    /// <summary>Where along its side the arrow stands, 0 to 1.</summary>
    public float ArrowAt
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = .5f;

    /// <summary>The arrow points up, to something above the paper.</summary>
    public bool Below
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
        var look = Skin.Paper;
        var box = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(box, look.Radius, look.Shadow, 10, .45f, paint);
        float x = Math.Clamp(size.X * ArrowAt, look.Radius + 22, Math.Max(look.Radius + 22, size.X - look.Radius - 22)),
            root = Below ? 3 : size.Y - 3,
            tip = Below ? -Arrow : size.Y + Arrow;
        using var line = new SKPathBuilder();
        line.MoveTo(x - 22, root);
        line.LineTo(x, tip);
        line.LineTo(x + 22, root);
        line.Close();
        using var arrow = line.Detach();

        paint.Color = Skin.Ink;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 6;
        paint.StrokeJoin = SKStrokeJoin.Round;
        c.DrawPath(arrow, paint);
        paint.Style = SKPaintStyle.Fill;
        c.Fill(box.Grown(3), look.Radius + 3, paint, Skin.Ink);
        c.Fill(box, look.Radius, paint, look.Top, look.Bottom);
        paint.Color = Below ? look.Top : look.Bottom;
        c.DrawPath(arrow, paint);
    }
}
