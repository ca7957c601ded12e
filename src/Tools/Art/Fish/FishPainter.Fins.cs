using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Fins and tail: rays with skin between them.</summary>
public sealed partial class FishPainter
{
    (SKPoint Base, SKPoint Tip) FinRay(Fin fin, float t)
    {
        float u = fin.U0 + (fin.U1 - fin.U0) * t,
            e = fin.Up ? Top(u) : Bot(u),
            s = fin.Up ? -1 : 1;
        float k = t * (fin.Profile.Length - 1);
        int i = Math.Min((int)k, fin.Profile.Length - 2);
        k -= i;
        float P(int n) => fin.Profile[Math.Clamp(n, 0, fin.Profile.Length - 1)];
        float a = P(i - 1),
            b = P(i),
            d = P(i + 1),
            g = P(i + 2);
        float h = b + .5f * k * (d - a + k * (2 * a - 5 * b + 4 * d - g + k * (3 * (b - d) + g - a))); // smooth through the heights
        h = Math.Max(h, .02f) * fin.Height * (1 - .28f * MathF.Pow(Math.Abs(2 * t - 1), 14));
        return (At(u, e - s * .012f), At(u + h * fin.Lean, e + s * h));
    }

    SKPath FinPath(Fin fin, List<(SKPoint, SKPoint)>? rays)
    {
        int n = fin.Spiny > 0 ? fin.Rays : 36;
        var p = new SKPathBuilder();
        SKPoint prev = default;
        for (int i = 0; i <= n; i++)
        {
            var (b, t) = FinRay(fin, i / (float)n);
            if (i == 0)
            {
                p.MoveTo(b);
                p.QuadTo(new(b.X + (t.X - b.X) * .35f, b.Y + (t.Y - b.Y) * .65f), t);
            }
            else if (fin.Spiny > 0)
            { // skin sags between the spines
                var m = new SKPoint((prev.X + t.X) / 2, (prev.Y + t.Y) / 2);
                p.QuadTo(m.X + (b.X - t.X) * fin.Spiny * .3f, m.Y + (b.Y - t.Y) * fin.Spiny * .3f, t.X, t.Y);
            }
            else
                p.LineTo(t);
            prev = t;
        }
        for (int i = n; i >= 0; i--)
            p.LineTo(FinRay(fin, i / (float)n).Base);
        p.Close();
        if (rays != null)
            for (int i = 0; i <= fin.Rays; i++)
                rays.Add(FinRay(fin, i / (float)fin.Rays));
        return p.Detach();
    }

    static void PaintFin(
        SKCanvas c,
        SKPath p,
        SKPoint from,
        SKPoint to,
        SKColor col,
        SKColor edge,
        IReadOnlyList<(SKPoint, SKPoint)> rays,
        float dark = 1,
        float alpha = 1
    )
    {
        using var fill = new SKPaint { IsAntialias = true };
        fill.Shader = SKShader.CreateLinearGradient(
            from,
            to,
            [Paints.Mix(col, SKColors.Black, .22f * dark), col, edge.WithAlpha((byte)(226 * alpha))],
            [0, .42f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawPath(p, fill);
        c.Save();
        c.ClipPath(p, SKClipOperation.Intersect, true);
        using var ray = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeCap = SKStrokeCap.Round,
        };
        SKColor shade = Paints.Mix(col, SKColors.Black, .55f),
            glow = Paints.Mix(edge, SKColors.White, .6f);
        foreach (var (a, b) in rays)
        { // each ray forks half way and fades towards the rim
            var m = new SKPoint(a.X + (b.X - a.X) * .5f, a.Y + (b.Y - a.Y) * .5f);
            float nx = (b.Y - a.Y) * .028f,
                ny = -(b.X - a.X) * .028f;
            ray.Shader = SKShader.CreateLinearGradient(
                a,
                b,
                [shade.WithAlpha(120), shade.WithAlpha(70), shade.WithAlpha(0)],
                [0, .6f, 1],
                SKShaderTileMode.Clamp
            );
            ray.StrokeWidth = .0048f;
            c.DrawLine(a, m, ray);
            ray.StrokeWidth = .0032f;
            c.DrawLine(m, new(b.X + nx, b.Y + ny), ray);
            c.DrawLine(m, new(b.X - nx, b.Y - ny), ray);
            ray.Shader = null;
            ray.StrokeWidth = .0022f;
            ray.Color = glow.WithAlpha(75);
            c.DrawLine(a.X - .004f, a.Y, b.X - .004f, b.Y, ray);
        }
        // light catches the rim of the fin
        ray.StrokeWidth = .010f;
        ray.Color = glow.WithAlpha(80);
        c.DrawPath(p, ray);
        c.Restore();
        using var line = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = .004f,
            StrokeJoin = SKStrokeJoin.Round,
            Color = Paints.Mix(col, SKColors.Black, .62f).WithAlpha(165),
        };
        c.DrawPath(p, line);
    }

    void DrawFin(SKCanvas c, Fin fin, SKColor auto)
    {
        var rays = new List<(SKPoint, SKPoint)>();
        using var p = FinPath(fin, rays);
        var b = p.Bounds;
        var col = fin.Colour is { } s ? Paints.Colour(s) : auto;
        var edge = fin.Edge is { } e ? Paints.Colour(e) : Paints.Mix(col, SKColors.White, .22f);
        if (fin.Fleshy)
            rays.Clear();
        PaintFin(c, p, new(b.MidX, fin.Up ? b.Bottom : b.Top), new(b.MidX, fin.Up ? b.Top : b.Bottom), col, edge, rays);
        if (fin.Spots is { } sp)
            SpotRows(c, p, rays, Paints.Colour(sp));
    }

    void SpotRows(SKCanvas c, SKPath clip, IReadOnlyList<(SKPoint A, SKPoint B)> rays, SKColor col)
    {
        c.Save();
        c.ClipPath(clip, SKClipOperation.Intersect, true);
        using var dot = new SKPaint { IsAntialias = true, Color = col.WithAlpha(200) };
        for (int i = 0; i < rays.Count - 1; i += 2)
        for (int j = 0; j < 4; j++)
        {
            float t = .28f + j * .18f + (i * 37 % 10) * .011f;
            var (a, b) = rays[i];
            var (a2, b2) = rays[i + 1];
            c.DrawOval(
                (a.X + (b.X - a.X) * t + a2.X + (b2.X - a2.X) * t) / 2,
                (a.Y + (b.Y - a.Y) * t + a2.Y + (b2.Y - a2.Y) * t) / 2,
                .0066f,
                .0046f,
                dot
            );
        }
        c.Restore();
    }

    SKPath TailPath(List<(SKPoint, SKPoint)>? rays)
    {
        var t = spec.Tail;
        float a = Top(1),
            b = Bot(1),
            mid = (a + b) / 2;
        int n = t.Rays;
        SKPoint E(float s)
        {
            float lobe = s < 0 ? t.Upper : t.Lower,
                max = Math.Max(t.Upper, t.Lower),
                len = t.Length * (1 - (1 - lobe / max) * .55f * Math.Abs(s));
            float k = t.Fork >= 0 ? 1 - t.Fork * (1 - MathF.Pow(Math.Abs(s), 1 + t.Sharp)) : 1 - t.Fork * (1 - s * s);
            float round = t.Fork < 0 ? MathF.Pow(Math.Abs(s), 5) * .35f : MathF.Pow(Math.Abs(s), 16) * .05f;
            return At(1 + len * (k - round), mid + s * lobe);
        }
        var p = new SKPathBuilder();
        p.MoveTo(At(.90f, Top(.90f) * .8f));
        var e0 = E(-1);
        var e1 = E(1);
        // the outer rays: straight and late for a crescent, early and round for a fan
        p.CubicTo(
            At(1 + t.Length * (.10f + .2f * t.Sharp), a - t.Upper * (.12f + .1f * t.Sharp)),
            At(1 + t.Length * (.30f + .18f * t.Sharp), mid - t.Upper * (t.Fork < 0 ? 1.02f : .86f - .05f * t.Sharp)),
            e0
        );
        for (int i = 1; i <= 32; i++)
            p.LineTo(E(-1 + i / 16f));
        p.CubicTo(
            At(1 + t.Length * (.30f + .18f * t.Sharp), mid + t.Lower * (t.Fork < 0 ? 1.02f : .86f - .05f * t.Sharp)),
            At(1 + t.Length * (.10f + .2f * t.Sharp), b + t.Lower * (.12f + .1f * t.Sharp)),
            At(.90f, Bot(.90f) * .8f)
        );
        p.Close();
        if (rays != null)
            for (int i = 1; i < n; i++)
            {
                float s = -1 + 2f * i / n;
                rays.Add((At(.98f, mid + (b - a) / 2 * s * .9f), E(s)));
            }
        return p.Detach();
    }

    void DrawTail(SKCanvas c, SKColor auto)
    {
        if (spec.Tail.Length <= 0)
            return;
        var t = spec.Tail;
        var rays = new List<(SKPoint, SKPoint)>();
        using var p = TailPath(rays);
        var col = t.Colour is { } s ? Paints.Colour(s) : auto;
        var edge = t.Edge is { } e ? Paints.Colour(e) : Paints.Mix(col, SKColors.White, .2f);
        PaintFin(c, p, At(1, 0), At(1 + t.Length, 0), col, edge, rays);
        if (t.Spots is { } sp)
            SpotRows(c, p, rays, Paints.Colour(sp));
    }

    /// <summary>The fin, and the way from its own space to that of the fish.</summary>
    SKPath PairedPath(PairedFin q, out SKMatrix place)
    {
        var root = On(q.U, Math.Min(q.V, .96f));
        float l = q.Length,
            w = q.Width;
        place = SKMatrix
            .CreateRotation(q.Angle * MathF.PI / 180)
            .PostConcat(SKMatrix.CreateTranslation(root.X, root.Y));
        var b = new SKPathBuilder();
        b.MoveTo(0, -w * .22f);
        b.CubicTo(l * .25f, -w * .75f, l * .75f, -w * .62f, l, -w * .12f);
        b.CubicTo(l * 1.02f, w * .12f, l * .62f, w * .62f, l * .35f, w * .55f);
        b.CubicTo(l * .18f, w * .5f, l * .04f, w * .36f, 0, w * .22f);
        b.Close();
        var path = b.Detach();
        path.Transform(place);
        return path;
    }

    void DrawPaired(SKCanvas c, PairedFin q, SKColor auto, bool far)
    {
        using var p = PairedPath(q, out var m);
        var o = m.MapPoint(0, 0);
        float l = q.Length,
            w = q.Width;
        var rays = new List<(SKPoint, SKPoint)>();
        if (spec.GillSlits == 0)
            for (int i = 0; i < 10; i++)
            {
                float s = i / 9f - .5f;
                rays.Add(
                    (m.MapPoint(0, s * w * .36f), m.MapPoint(l * (1 - .55f * Math.Max(0, s)), s * w * 1.25f - w * .08f))
                );
            }
        var col = q.Colour is { } k ? Paints.Colour(k) : auto;
        var edge = q.Edge is { } e ? Paints.Colour(e) : Paints.Mix(col, SKColors.White, .3f);
        if (!far)
        {
            using var sh = new SKPaint
            {
                IsAntialias = true,
                Color = new SKColor(0, 16, 26, 70),
                ImageFilter = SKImageFilter.CreateBlur(.006f, .006f),
            };
            using var body = Outline();
            c.Save();
            c.ClipPath(body, SKClipOperation.Intersect, true);
            c.Translate(.008f, .016f);
            c.DrawPath(p, sh);
            c.Restore();
        }
        PaintFin(c, p, o, m.MapPoint(l, 0), col, edge, rays, far ? 1.6f : .8f, .95f);
    }

    void DrawFinlets(SKCanvas c, SKColor back)
    {
        using var y = new SKPaint { IsAntialias = true, Color = Paints.Colour("#E8B93A") };
        for (int i = 0; i < 7; i++)
            foreach (int s in new[] { -1, 1 })
            {
                float u = .70f + i * .038f,
                    e = s < 0 ? Top(u) : Bot(u);
                var p = new SKPathBuilder();
                p.MoveTo(At(u, e - s * .004f));
                p.LineTo(At(u + .034f, e + s * .02f));
                p.LineTo(At(u + .026f, e - s * .004f));
                p.Close();
                using var q = p.Detach();
                c.DrawPath(q, y);
            }
    }
}
