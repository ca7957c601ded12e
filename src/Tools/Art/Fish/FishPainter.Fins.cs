using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Fins of back and belly: rays with skin between them.</summary>
public sealed partial class FishPainter
{
    /// <summary>One ray of a fin, from where it stands on the body to its end.</summary>
    readonly record struct Ray(SKPoint Root, SKPoint Tip)
    {
        public SKPoint At(float t) => new(Root.X + (Tip.X - Root.X) * t, Root.Y + (Tip.Y - Root.Y) * t);
    }

    void DrawFin(SKCanvas c, Fin fin, SKColor bodyColour)
    {
        var rays = Enumerable.Range(0, fin.Rays + 1).Select(i => RayOf(fin, i / (float)fin.Rays)).ToList();
        using var shape = FinShape(fin);
        var box = shape.Bounds;
        float root = fin.Up ? box.Bottom : box.Top,
            tip = fin.Up ? box.Top : box.Bottom;
        var colour = fin.Colour is { } own ? Paints.Colour(own) : bodyColour;
        var edge = fin.Edge is { } rim ? Paints.Colour(rim) : colour.Lighter(.22f);
        PaintFin(c, shape, new(box.MidX, root), new(box.MidX, tip), colour, edge, fin.Fleshy ? [] : rays);
        if (fin.Spots is { } spots && !fin.Fleshy)
            SpotRows(c, shape, rays, Paints.Colour(spots));
    }

    /// <param name="t">0 the foremost ray, 1 the last</param>
    Ray RayOf(Fin fin, float t)
    {
        float u = fin.U0 + (fin.U1 - fin.U0) * t,
            edge = fin.Up ? Top(u) : Bottom(u),
            outwards = fin.Up ? -1 : 1,
            // the corners are rounded off
            height =
                Math.Max(Smooth(fin.Profile, t), .02f) * fin.Height * (1 - .28f * MathF.Pow(Math.Abs(2 * t - 1), 14));
        return new(At(u, edge - outwards * .012f), At(u + height * fin.Lean, edge + outwards * height));
    }

    /// <summary>A smooth curve through heights at equal steps.</summary>
    static float Smooth(float[] heights, float t)
    {
        float at = t * (heights.Length - 1);
        int i = Math.Min((int)at, heights.Length - 2);
        float k = at - i;
        float Height(int n) => heights[Math.Clamp(n, 0, heights.Length - 1)];
        float before = Height(i - 1),
            from = Height(i),
            to = Height(i + 1),
            after = Height(i + 2);
        return from
            + .5f
                * k
                * (to - before + k * (2 * before - 5 * from + 4 * to - after + k * (3 * (from - to) + after - before)));
    }

    SKPath FinShape(Fin fin) => IsShark ? BladeShape(fin) : RayedShape(fin);

    SKPath RayedShape(Fin fin) =>
        Canvas.Line(line =>
        {
            int steps = fin.Spiny > 0 ? fin.Rays : 36;
            SKPoint last = default;
            for (int i = 0; i <= steps; i++)
            {
                var (root, tip) = RayOf(fin, i / (float)steps);
                if (i == 0)
                {
                    line.MoveTo(root);
                    line.QuadTo(new(root.X + (tip.X - root.X) * .35f, root.Y + (tip.Y - root.Y) * .65f), tip);
                }
                else if (fin.Spiny > 0)
                {
                    // skin sags between the spines
                    float sag = fin.Spiny * .3f;
                    line.QuadTo(
                        (last.X + tip.X) / 2 + (root.X - tip.X) * sag,
                        (last.Y + tip.Y) / 2 + (root.Y - tip.Y) * sag,
                        tip.X,
                        tip.Y
                    );
                }
                else
                    line.LineTo(tip);
                last = tip;
            }
            for (int i = steps; i >= 0; i--)
                line.LineTo(RayOf(fin, i / (float)steps).Root);
            line.Close();
        });

    /// <summary>Any fin: darker at its root, thin at its rim, with light on both.</summary>
    static void PaintFin(
        SKCanvas c,
        SKPath shape,
        SKPoint root,
        SKPoint tip,
        SKColor colour,
        SKColor edge,
        IReadOnlyList<Ray> rays,
        float shade = 1,
        float alpha = 1
    )
    {
        using var fill = new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                root,
                tip,
                [colour.Darker(.22f * shade), colour, edge.WithAlpha((byte)(226 * alpha))],
                [0, .42f, 1],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawPath(shape, fill);
        c.Save();
        c.ClipPath(shape, SKClipOperation.Intersect, true);
        var glow = edge.Lighter(.6f);
        foreach (var ray in rays)
            PaintRay(c, ray, colour.Darker(.55f), glow);
        c.Stroke(shape, .010f, glow.WithAlpha(80));
        c.Restore();
        c.Stroke(shape, .004f, colour.Darker(.62f).WithAlpha(165));
    }

    /// <summary>Each ray forks half way and fades towards the rim.</summary>
    static void PaintRay(SKCanvas c, Ray ray, SKColor shade, SKColor glow)
    {
        var (root, tip) = ray;
        var fork = ray.At(.5f);
        float asideX = (tip.Y - root.Y) * .028f,
            asideY = -(tip.X - root.X) * .028f;
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeCap = SKStrokeCap.Round,
            Shader = SKShader.CreateLinearGradient(
                root,
                tip,
                [shade.WithAlpha(35), shade.WithAlpha(21), shade.WithAlpha(0)],
                [0, .6f, 1],
                SKShaderTileMode.Clamp
            ),
            StrokeWidth = .0048f,
        };
        c.DrawLine(root, fork, paint);
        paint.StrokeWidth = .0032f;
        c.DrawLine(fork, new(tip.X + asideX, tip.Y + asideY), paint);
        c.DrawLine(fork, new(tip.X - asideX, tip.Y - asideY), paint);
        paint.Shader = null;
        paint.StrokeWidth = .0022f;
        paint.Color = glow.WithAlpha(75);
        c.DrawLine(root.X - .004f, root.Y, tip.X - .004f, tip.Y, paint);
    }

    static void SpotRows(SKCanvas c, SKPath shape, IReadOnlyList<Ray> rays, SKColor colour)
    {
        c.Save();
        c.ClipPath(shape, SKClipOperation.Intersect, true);
        using var paint = new SKPaint { IsAntialias = true, Color = colour.WithAlpha(200) };
        for (int i = 0; i < rays.Count - 1; i += 2)
        for (int row = 0; row < 4; row++)
        {
            float along = .28f + row * .18f + (i * 37 % 10) * .011f;
            SKPoint a = rays[i].At(along),
                b = rays[i + 1].At(along);
            c.DrawOval((a.X + b.X) / 2, (a.Y + b.Y) / 2, .0066f, .0046f, paint);
        }
        c.Restore();
    }

    /// <summary>The little yellow fins before the tail of tunas and mackerels.</summary>
    void DrawFinlets(SKCanvas c)
    {
        for (int i = 0; i < 7; i++)
            foreach (int side in new[] { -1, 1 })
            {
                float u = .70f + i * .038f,
                    edge = side < 0 ? Top(u) : Bottom(u);
                using var finlet = Canvas.Line(line =>
                {
                    line.MoveTo(At(u, edge - side * .004f));
                    line.LineTo(At(u + .034f, edge + side * .02f));
                    line.LineTo(At(u + .026f, edge - side * .004f));
                    line.Close();
                });
                c.Fill(finlet, Paints.Colour("#E8B93A"));
            }
    }
}
