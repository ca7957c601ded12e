using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BattlePass;

/// <summary>A golden pole in the water, the chain from its top to the next one, and a hook in the middle.</summary>
sealed class GoldenChain : Visual
{
    const float Pole = 13,
        Knob = 15,
        Sag = 26;

    public GoldenChain() => (Keep, Spill, CatchesPointer) = (true, Knob + 4, false);

    /// <summary>Nothing comes behind it: its last pole is here, too.</summary>
    public bool IsLast
    {
        get;
        set => Set(ref field, value);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var top = Knob * 2;
        using var chain = new SKPathBuilder();
        chain.MoveTo(0, top);
        chain.QuadTo(size.X / 2, top + 2 * Sag, size.X, top);
        using var line = chain.Detach();
        using var hanging = new SKPathBuilder();
        var (middle, below) = (size.X / 2, top + Sag);
        hanging.MoveTo(middle, below);
        hanging.LineTo(middle, below + 20);
        hanging.CubicTo(middle, below + 46, middle - 28, below + 42, middle - 22, below + 20);
        using var hook = hanging.Detach();
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Stroke, SKStrokeCap.Round);
        foreach (var (path, width) in new[] { (line, 5f), (hook, 6f) })
        {
            (paint.StrokeWidth, paint.Color) = (width + 5, Skin.Ink);
            c.DrawPath(path, paint);
            (paint.StrokeWidth, paint.Color) = (width, Skin.Gold.Body);
            c.DrawPath(path, paint);
        }
        (paint.Style, paint.StrokeCap) = (SKPaintStyle.Fill, SKStrokeCap.Butt);
        PaintPole(c, 0, top, size.Y, paint);
        if (IsLast)
            PaintPole(c, size.X, top, size.Y, paint);
    }

    static void PaintPole(SKCanvas c, float x, float top, float bottom, SKPaint paint)
    {
        c.Fill(new(x - Pole / 2 - 3, top, x + Pole / 2 + 3, bottom), 4, paint, Skin.Ink, Skin.Ink);
        c.Fill(new(x - Pole / 2, top, x + Pole / 2, bottom - 3), 3, paint, Skin.Gold.Light, Skin.Gold.Body);
        paint.Color = Skin.Ink;
        c.DrawCircle(x, Knob + 3, Knob + 3, paint);
        paint.Color = Skin.Gold.Light;
        c.DrawCircle(x, Knob + 3, Knob - 1, paint);
    }
}
