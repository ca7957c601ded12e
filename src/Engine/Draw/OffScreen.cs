using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Draws trees into art instead of the window.</summary>
public static class OffScreen
{
    static readonly DrawList List = new();
    static readonly Painter Painter = new();

    /// <summary>The box of the tree fills the picture; with an eye it is what the eye sees. The tree need not be active.</summary>
    public static Art Draw(INode tree, int w, int h, Eye? eye = null)
    {
        w = Math.Clamp(w, 1, 8192);
        h = Math.Clamp(h, 1, 8192);
        using var surface = SKSurface.Create(new SKImageInfo(w, h, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Transparent);
        Draw(tree.Node, surface.Canvas, w, h, eye);
        return Art.FromImage(surface.Snapshot());
    }

    internal static void Draw(Node tree, SKCanvas canvas, int w, int h, Eye? eye)
    {
        List.Build(tree, w, h, eye is null ? Fill(tree, w, h) : new View(eye, w, h));
        Painter.Paint(canvas, List);
    }

    static View Fill(Node tree, int w, int h)
    {
        var box = tree.Rect;
        Matrix4x4.Invert(tree.ToWorldMatrix, out var back);
        var flat =
            back
            * Matrix4x4.CreateTranslation(-box.X, -box.Y, 0)
            * Matrix4x4.CreateScale(w / Math.Max(box.Width, 1e-6f), h / Math.Max(box.Height, 1e-6f), 1);
        return new View(flat, h);
    }
}

/// <summary>Shows another tree, which itself is not on a canvas, and follows its changes. Its box fills this one.</summary>
public class LiveArt : Picture
{
    public Node? Source { get; set; }
    public Eye? Eye { get; set; }

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        if (Source.Live is not { } source || size.X < 1 || size.Y < 1)
            return;
        if (tint != Colour.White)
        {
            paint.ColorFilter = Filters.Tint(tint);
            c.SaveLayer(new SKRect(0, 0, size.X, size.Y), paint);
        }
        else
            c.ClipRect(new SKRect(0, 0, size.X, size.Y));
        OffScreen.Draw(source, c, (int)size.X, (int)size.Y, Eye.Live);
    }
}
