using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The side of a tooltip on which its arrow is.</summary>
public enum ArrowSide
{
    Bottom,
    Top,
    Left,
    Right,
}

/// <summary>Cream paper with an arrow to what it speaks of.</summary>
public sealed class TooltipFace : Visual
{
    const float Arrow = 20;
    const float HalfRoot = 22;

    public TooltipFace()
    {
        Keep = true;
        Spill = 44;
    }

    /// <summary>Where along its side the arrow stands, 0 to 1 from the upper left.</summary>
    public float ArrowAt
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = .5f;

    public ArrowSide Side
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>For layouts: where they are mirrored the arrow is at the other side, too.</summary>
    public void Point(ArrowSide side, float arrowAt = .5f) =>
        (Side, ArrowAt) = !Node.IsMirrored
            ? (side, arrowAt)
            : side switch
            {
                ArrowSide.Left => (ArrowSide.Right, arrowAt),
                ArrowSide.Right => (ArrowSide.Left, arrowAt),
                _ => (side, 1 - arrowAt),
            };

    /// <summary>The arrow points up, to something above the paper.</summary>
    public bool Below
    {
        get => Side == ArrowSide.Top;
        set => Side = value ? ArrowSide.Top : ArrowSide.Bottom;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var look = Skin.Paper;
        var box = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(box, look.Radius, look.Shadow, 10, .45f, paint);
        using var arrow = ArrowOf(size, look.Radius);

        paint.Color = Skin.Ink;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 6;
        paint.StrokeJoin = SKStrokeJoin.Round;
        c.DrawPath(arrow, paint);
        paint.Style = SKPaintStyle.Fill;
        c.Fill(box.Grown(3), look.Radius + 3, paint, Skin.Ink);
        c.Fill(box, look.Radius, paint, look.Top, look.Bottom);
        paint.Color = Side switch
        {
            ArrowSide.Top => look.Top,
            ArrowSide.Bottom => look.Bottom,
            _ => Colour.Mix(look.Top, look.Bottom, Math.Clamp(ArrowAt, 0, 1)),
        };
        c.DrawPath(arrow, paint);
    }

    SKPath ArrowOf(Vector2 size, float radius)
    {
        bool across = Side is ArrowSide.Left or ArrowSide.Right;
        float along = across ? size.Y : size.X,
            thick = across ? size.X : size.Y,
            from = radius + HalfRoot,
            at = along < from * 2 ? along / 2 : Math.Clamp(along * ArrowAt, from, along - from),
            half = Math.Min(HalfRoot, Math.Max(6, at - radius / 2));
        bool begins = Side is ArrowSide.Top or ArrowSide.Left;
        float root = begins ? 3 : thick - 3,
            tip = begins ? -Arrow : thick + Arrow;
        SKPoint Point(float a, float b) => across ? new(b, a) : new(a, b);
        using var line = new SKPathBuilder();
        line.MoveTo(Point(at - half, root));
        line.LineTo(Point(at, tip));
        line.LineTo(Point(at + half, root));
        line.Close();
        return line.Detach();
    }
}
