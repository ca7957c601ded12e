using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Fins that lie on the flank, one on each side.</summary>
public sealed partial class FishPainter
{
    /// <param name="far">on the side turned away: darker, and without a shadow on the body</param>
    void DrawPaired(SKCanvas c, PairedFin fin, SKColor bodyColour, bool far)
    {
        using var shape = PairedShape(fin, out var place);
        var colour = fin.Colour is { } own ? Paints.Colour(own) : bodyColour;
        var edge = fin.Edge is { } rim ? Paints.Colour(rim) : colour.Lighter(.3f);
        if (!far)
            PaintShadow(c, shape);
        if (IsShark && !far)
            c.SaveLayer();
        PaintFin(
            c,
            shape,
            place.MapPoint(0, 0),
            place.MapPoint(fin.Length, 0),
            colour,
            edge,
            PairedRays(fin, place),
            far ? 1.6f : .8f,
            .95f
        );
        if (IsShark && !far)
        {
            // grows out of the flank
            using var fade = SKShader.CreateLinearGradient(
                place.MapPoint(fin.Length * .02f, 0),
                place.MapPoint(fin.Length * .15f, 0),
                [SKColors.White.WithAlpha(0), SKColors.White],
                SKShaderTileMode.Clamp
            );
            using var paint = new SKPaint { Shader = fade, BlendMode = SKBlendMode.DstIn };
            c.DrawPaint(paint);
            c.Restore();
        }
    }

    /// <summary>The fin, and the way from its own space to that of the fish.</summary>
    SKPath PairedShape(PairedFin fin, out SKMatrix place)
    {
        var root = On(fin.U, Math.Min(fin.V, .96f));
        place = SKMatrix
            .CreateRotation(fin.Angle * MathF.PI / 180)
            .PostConcat(SKMatrix.CreateTranslation(root.X, root.Y));
        float l = fin.Length,
            w = fin.Width;
        var shape = IsShark ? WingShape(l, w) : FanShape(l, w);
        shape.Transform(place);
        return shape;
    }

    static SKPath FanShape(float l, float w) =>
        Canvas.Line(line =>
        {
            line.MoveTo(0, -w * .22f);
            line.CubicTo(l * .25f, -w * .75f, l * .75f, -w * .62f, l, -w * .12f);
            line.CubicTo(l * 1.02f, w * .12f, l * .62f, w * .62f, l * .35f, w * .55f);
            line.CubicTo(l * .18f, w * .5f, l * .04f, w * .36f, 0, w * .22f);
            line.Close();
        });

    List<Ray> PairedRays(PairedFin fin, SKMatrix place)
    {
        var rays = new List<Ray>();
        // a shark's fins are all flesh
        if (IsShark)
            return rays;
        for (int i = 0; i < 10; i++)
        {
            float across = i / 9f - .5f,
                length = fin.Length * (1 - .55f * Math.Max(0, across));
            rays.Add(
                new(
                    place.MapPoint(0, across * fin.Width * .36f),
                    place.MapPoint(length, across * fin.Width * 1.25f - fin.Width * .08f)
                )
            );
        }
        return rays;
    }

    void PaintShadow(SKCanvas c, SKPath shape)
    {
        using var shadow = new SKPaint
        {
            IsAntialias = true,
            Color = new SKColor(0, 16, 26, 70),
            ImageFilter = SKImageFilter.CreateBlur(.006f, .006f),
        };
        using var body = Outline();
        c.Save();
        c.ClipPath(body, SKClipOperation.Intersect, true);
        c.Translate(.008f, .016f);
        c.DrawPath(shape, shadow);
        c.Restore();
    }
}
