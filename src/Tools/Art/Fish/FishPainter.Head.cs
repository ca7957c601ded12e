using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Bill, mouth, eye and barbels.</summary>
public sealed partial class FishPainter
{
    void DrawBill(SKCanvas c, SKColor back, SKColor belly)
    {
        float u = .05f;
        var pb = new SKPathBuilder();
        pb.MoveTo(At(u, Top(u) * .85f));
        pb.QuadTo(At(-.04f, Top(0) - .006f), At(-spec.Bill, .004f));
        pb.QuadTo(At(-.04f, Bot(0) + .006f), At(u, Bot(u) * .5f));
        pb.Close();
        using var p = pb.Detach();
        using var fill = new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                At(0, -.02f),
                At(0, .02f),
                [Paints.Mix(back, SKColors.White, .25f), back, Paints.Mix(back, SKColors.Black, .4f)],
                [0, .5f, 1],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawPath(p, fill);
    }

    void DrawMouth(SKCanvas c, SKColor back, SKColor belly)
    {
        if (spec.Mouth <= 0)
            return;
        var a = On(.002f, spec.MouthV * .2f);
        var b = On(spec.Mouth, spec.MouthV + spec.MouthTilt * 2.2f);
        var m = On(spec.Mouth * .5f, spec.MouthV + spec.MouthTilt * .4f);
        var pb = new SKPathBuilder();
        pb.MoveTo(a);
        pb.QuadTo(m, b);
        using var p = pb.Detach();
        using var k = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeCap = SKStrokeCap.Round,
        };
        using var face = Outline();
        c.Save();
        c.ClipPath(face, SKClipOperation.Intersect, true);
        // lower jaw: a lit lip and the soft shade beneath it; upper jaw: the bone that ends behind the corner
        k.StrokeWidth = .016f;
        k.Color = Paints.Mix(back, SKColors.Black, .4f).WithAlpha(44);
        c.Save();
        c.Translate(0, .017f);
        c.DrawPath(p, k);
        c.Restore();
        k.StrokeWidth = .008f;
        k.Color = Paints.Mix(belly, SKColors.White, .4f).WithAlpha(105);
        c.Save();
        c.Translate(-.001f, .0085f);
        c.DrawPath(p, k);
        c.Restore();
        k.StrokeWidth = .010f;
        k.Color = SKColors.White.WithAlpha(46);
        c.Save();
        c.Translate(0, -.009f);
        c.DrawPath(p, k);
        c.Restore();
        var j = new SKPathBuilder();
        j.MoveTo(b.X + .002f, b.Y - .020f);
        j.QuadTo(b.X + .014f, b.Y - .002f, b.X + .003f, b.Y + .013f);
        using (var bone = j.Detach())
        {
            k.StrokeWidth = .003f;
            k.Color = Paints.Mix(back, SKColors.Black, .6f).WithAlpha(80);
            c.DrawPath(bone, k);
        }
        // the cut itself: open at the front, closing to a point
        float dx = b.X - a.X,
            dy = b.Y - a.Y,
            l = MathF.Sqrt(dx * dx + dy * dy) + 1e-5f,
            nx = -dy / l * .0062f,
            ny = dx / l * .0062f;
        var g = new SKPathBuilder();
        g.MoveTo(a.X - nx, a.Y - ny);
        g.QuadTo(m.X - nx * .8f, m.Y - ny * .8f, b.X, b.Y);
        g.QuadTo(m.X + nx * .8f, m.Y + ny * .8f, a.X + nx, a.Y + ny);
        g.Close();
        using (var cut = g.Detach())
        {
            k.Style = SKPaintStyle.Fill;
            k.Color = Paints.Mix(back, SKColors.Black, .78f).WithAlpha(245);
            c.DrawPath(cut, k);
        }
        c.Restore();
        if (spec.Teeth)
        {
            using var w = new SKPaint { IsAntialias = true, Color = Paints.Colour("#F4F1E2") };
            using var meas = new SKPathMeasure(p);
            for (int i = 1; i < 10; i++)
            {
                meas.GetPosition(meas.Length * i / 10.5f, out var q);
                var t = new SKPathBuilder();
                t.MoveTo(q.X - .0035f, q.Y);
                t.LineTo(q.X + .0035f, q.Y);
                t.LineTo(q.X, q.Y + .0085f);
                t.Close();
                using var tooth = t.Detach();
                c.DrawPath(tooth, w);
            }
        }
        if (spec.Fang > 0)
            DrawFangs(c, p);
    }

    /// <summary>Two long teeth of the lower jaw, outside the closed mouth.</summary>
    void DrawFangs(SKCanvas c, SKPath mouth)
    {
        using var bone = new SKPaint { IsAntialias = true, Color = Paints.Colour("#F8F5E6") };
        using var edge = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = .003f,
            Color = Paints.Ink.WithAlpha(200),
        };
        using var along = new SKPathMeasure(mouth);
        foreach (var (at, size) in new[] { (.22f, 1f), (.52f, .62f) })
        {
            along.GetPosition(along.Length * at, out var root);
            float length = spec.Fang * size;
            var b = new SKPathBuilder();
            b.MoveTo(root.X - .0055f, root.Y + .006f);
            b.QuadTo(root.X - .006f, root.Y - length * .5f, root.X + .006f, root.Y - length);
            b.QuadTo(root.X + .006f, root.Y - length * .4f, root.X + .0065f, root.Y + .006f);
            b.Close();
            using var fang = b.Detach();
            c.DrawPath(fang, edge);
            c.DrawPath(fang, bone);
        }
    }

    void DrawEye(SKCanvas c, SKColor back, float u, float v)
    {
        var o = On(u, v);
        float r = spec.Eye;
        var iris = Paints.Colour(spec.Iris);
        using var p = new SKPaint { IsAntialias = true };
        var n = On(u * .5f, v - .08f);
        p.Color = Paints.Mix(back, SKColors.Black, .7f).WithAlpha(170);
        c.DrawOval(n.X, n.Y, r * .22f, r * .14f, p);
        p.Shader = SKShader.CreateRadialGradient(
            o,
            r * 2.3f,
            [Paints.Mix(back, SKColors.Black, .6f).WithAlpha(150), Paints.Mix(back, SKColors.Black, .6f).WithAlpha(0)],
            SKShaderTileMode.Clamp
        );
        c.DrawCircle(o, r * 2.3f, p);
        p.Shader = null;
        p.Color = Paints.Mix(back, SKColors.Black, .6f).WithAlpha(220);
        c.DrawCircle(o.X, o.Y, r * 1.2f, p);
        p.Shader = SKShader.CreateRadialGradient(
            new(o.X - r * .2f, o.Y + r * .35f),
            r * 1.25f,
            [Paints.Mix(iris, SKColors.White, .45f), iris, Paints.Mix(iris, SKColors.Black, .62f)],
            [0, .55f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawCircle(o, r, p);
        p.Shader = null;
        p.Color = Paints.Colour("#0A0D12");
        c.DrawCircle(o.X - r * .04f, o.Y, r * .56f, p);
        p.Color = SKColors.White.WithAlpha(240);
        c.DrawCircle(o.X - r * .3f, o.Y - r * .36f, r * .2f, p);
        p.Color = SKColors.White.WithAlpha(90);
        c.DrawCircle(o.X + r * .26f, o.Y + r * .34f, r * .13f, p);
    }

    void DrawBarbel(SKCanvas c, Barbel b, SKColor col)
    {
        var o = On(b.U, b.V);
        var pb = new SKPathBuilder();
        pb.MoveTo(o);
        pb.CubicTo(
            o.X - b.Length * .2f,
            o.Y + b.Droop * .1f,
            o.X - b.Length * .05f,
            o.Y + b.Droop * .8f,
            o.X + b.Length * .55f,
            o.Y + b.Droop
        );
        using var p = pb.Detach();
        using var k = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeCap = SKStrokeCap.Round,
            StrokeWidth = .009f,
            Color = Paints.Mix(col, SKColors.Black, .35f),
        };
        c.DrawPath(p, k);
        k.StrokeWidth = .004f;
        k.Color = Paints.Mix(col, SKColors.White, .35f);
        c.Save();
        c.Translate(-.001f, -.002f);
        c.DrawPath(p, k);
        c.Restore();
    }
}
