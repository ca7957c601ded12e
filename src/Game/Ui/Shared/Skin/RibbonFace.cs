using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>A ribbon with folded ends, 76 high: golden for what deserves a fanfare.</summary>
public sealed class RibbonFace : Visual
{
    public RibbonFace()
    {
        Keep = true;
        Spill = 76;
        CatchesPointer = false;
    }

    public Tone Tone
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = new("#FFF0A0", "#F5A91E", "#B86A08");

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            float edge = size.X / 2 + side * size.X / 2;
            using var line = new SKPathBuilder();
            line.MoveTo(edge - side * 30, 22);
            line.LineTo(edge + side * 62, 22);
            line.LineTo(edge + side * 36, 60);
            line.LineTo(edge + side * 62, 98);
            line.LineTo(edge - side * 30, 98);
            line.Close();
            using var tail = line.Detach();
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = 8;
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.Color = Skin.Ink;
            c.DrawPath(tail, paint);
            paint.Style = SKPaintStyle.Fill;
            paint.Color = Tone.Deep;
            c.DrawPath(tail, paint);
        }
        var plate = new SKRect(0, 0, size.X, size.Y);
        c.Shadow(plate, 14, 8, 8, .5f, paint);
        c.Fill(plate.Grown(4), 18, paint, Skin.Ink);
        c.Fill(plate, 14, paint, Tone.Light, Tone.Body);
        c.Rim(plate, 14, 3, paint, Colour.White with { A = .9f }, Colour.Hex("#FFE08A33"));
    }
}
