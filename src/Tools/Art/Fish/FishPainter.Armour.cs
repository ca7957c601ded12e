using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Bony shields on the skin.</summary>
public sealed partial class FishPainter
{
    void DrawArmour(SKCanvas c)
    {
        if (spec.Armour.Length == 0)
            return;
        using var body = Outline();
        c.Save();
        c.ClipPath(body, SKClipOperation.Intersect, true);
        foreach (var plates in spec.Armour)
            DrawPlates(c, plates);
        c.Restore();
    }

    void DrawPlates(SKCanvas c, Plates plates)
    {
        var colour = Paints.Colour(plates.Colour);
        for (int i = 0; i < plates.Count; i++)
        {
            float t = i / (float)Math.Max(1, plates.Count - 1),
                u = plates.U0 + (plates.U1 - plates.U0) * t,
                size = plates.Size * (1 - .45f * t) * (.9f + .2f * Chance(i, plates.Count));
            var at = On(u, plates.V);
            using var plate = Canvas.Line(line =>
            {
                line.MoveTo(at.X - size * .62f, at.Y);
                line.QuadTo(at.X - size * .3f, at.Y - size * .62f, at.X + size * .5f, at.Y - size * .4f);
                line.QuadTo(at.X + size * .95f, at.Y, at.X + size * .5f, at.Y + size * .42f);
                line.QuadTo(at.X - size * .3f, at.Y + size * .6f, at.X - size * .62f, at.Y);
                line.Close();
            });
            c.Stroke(plate, .007f, Paints.Ink.WithAlpha(150), .002f, .004f);
            using var paint = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateLinearGradient(
                    new(at.X - size * .3f, at.Y - size * .6f),
                    new(at.X + size * .3f, at.Y + size * .6f),
                    [colour.Lighter(.55f), colour, colour.Darker(.5f)],
                    [0, .45f, 1],
                    SKShaderTileMode.Clamp
                ),
            };
            c.DrawPath(plate, paint);
            using var ridge = Canvas.Line(line =>
            {
                line.MoveTo(at.X - size * .5f, at.Y);
                line.QuadTo(at.X, at.Y - size * .12f, at.X + size * .7f, at.Y);
            });
            c.Stroke(ridge, .004f, colour.Lighter(.75f).WithAlpha(180));
            c.Stroke(ridge, .003f, colour.Darker(.6f).WithAlpha(150), 0, .004f);
        }
    }
}
