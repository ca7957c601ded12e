using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Shows where the focus is.</summary>
[Order(1000)]
sealed class FocusFrame : Visual
{
    const float Gap = 5;
    static readonly Colour Bright = Colour.Hex("#FFC23C"),
        Dark = Colour.Hex("#061A23");

    float radius;

    FocusFrame()
    {
        CatchesPointer = false;
        Spill = 2 * Gap;
    }

    public static FocusFrame Make()
    {
        var canvas = SceneTree.Top.Child("Focus");
        canvas.KeepAcrossScenes = true;
        canvas.Add(
            new Canvas
            {
                SortingLayer = Canvas.TopLayer,
                Order = int.MaxValue,
                TakesPointer = false,
            }
        );
        return canvas.Child().Add(new FocusFrame());
    }

    protected override void AfterFrames()
    {
        FocusMover.Check();
        var focus = Keyboard.Focus;
        Tint = Tint with { A = focus is null || !FocusMover.IsByKey ? 0 : 1 };
        if (focus is null)
            return;
        var box = FocusMover.BoxOf(focus);
        var window = Node.Parent!.Rect;
        Node.Place(new Rect(window.X + box.X, window.Y + box.Y, box.Width, box.Height));
        Set(ref radius, focus.Get<Box>()?.Radius * box.Height / Math.Max(1, focus.Size.Y) ?? 8);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float round = Math.Min(radius, Math.Min(size.X, size.Y) / 2) + Gap;
        var box = new SKRect(-Gap, -Gap, size.X + Gap, size.Y + Gap);
        paint.IsAntialias = true;
        paint.Style = SKPaintStyle.Stroke;
        // Dark around bright is seen on every ground.
        paint.StrokeWidth = 8;
        paint.Color = Dark;
        c.DrawRoundRect(box, round, round, paint);
        paint.StrokeWidth = 4;
        paint.Color = Bright;
        c.DrawRoundRect(box, round, round, paint);
    }
}
