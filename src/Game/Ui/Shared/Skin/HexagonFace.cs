using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The pale hexagon that holds a level.</summary>
public sealed class HexagonFace : Visual
{
    public HexagonFace()
    {
        Keep = true;
        Spill = 6;
        CatchesPointer = false;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float edge = Math.Min(8, size.Y * .12f),
            radius = (size.Y - edge) / 2;
        using var line = new SKPathBuilder();
        for (int i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos((i * 60 - 90) * MathF.PI / 180);
            var corner = new SKPoint(size.X / 2 + radius * cos, size.Y / 2 + radius * sin);
            if (i == 0)
                line.MoveTo(corner);
            else
                line.LineTo(corner);
        }
        line.Close();
        using var hexagon = line.Detach();
        paint.Color = Skin.Ink;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = edge;
        paint.StrokeJoin = SKStrokeJoin.Round;
        c.DrawPath(hexagon, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateLinearGradient(
            new(size.X * .2f, 0),
            new(size.X * .8f, size.Y),
            [Colour.Hex("#FFFDF2"), Colour.Hex("#CFE0DC")],
            SKShaderTileMode.Clamp
        );
        c.DrawPath(hexagon, paint);
        paint.Shader = null;
    }
}
