using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Shows another tree, which itself is on no canvas, and follows its changes. Its box fills this one.</summary>
public class LiveArt : Picture
{
    DrawList now = new(),
        before = new();
    Painter? painter;
    bool looking;

    public Node? Source { get; set; }
    public Eye? Eye { get; set; }

    internal override void Look(Vector2 size)
    {
        // A tree may show itself, like a mirror in a mirror: that ends here.
        if (looking)
            return;
        looking = true;
        (now, before) = (before, now);
        if (Source.Live is { } source && size.X >= 1 && size.Y >= 1)
            now.Build(source, (int)size.X, (int)size.Y, OffScreen.Through(source, (int)size.X, (int)size.Y, Eye.Live));
        else
            now.Clear();
        looking = false;
        if (!DrawList.Same(now, before))
            Changed();
    }

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        var box = new SKRect(0, 0, size.X, size.Y);
        if (tint != Colour.White)
        {
            paint.ColorFilter = Filters.Tint(tint);
            c.SaveLayer(box, paint);
        }
        else
            c.ClipRect(box);
        (painter ??= new Painter()).Paint(c, now);
    }
}
