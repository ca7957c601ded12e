using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>The body: a half tube of cross-sections along a spine.</summary>
public sealed partial class FishPainter
{
    /// <summary>Height of an edge at u: monotone cubic through the stations, over √u so that the snout closes round.</summary>
    public static float Edge(float[] h, float u)
    {
        var s = FishSpec.Stations;
        u = Math.Clamp(u, 0, 1);
        int i = 0;
        while (i < s.Length - 2 && u > s[i + 1])
            i++;
        float X(int k) => MathF.Sqrt(s[k]);
        float D(int k) => (h[k + 1] - h[k]) / (X(k + 1) - X(k));
        float M(int k) =>
            k == 0 ? D(0)
            : k == s.Length - 1 ? D(k - 1)
            : D(k - 1) * D(k) <= 0 ? 0
            : 2 / (1 / D(k - 1) + 1 / D(k));
        float w = X(i + 1) - X(i),
            t = (MathF.Sqrt(u) - X(i)) / w,
            t2 = t * t,
            t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * h[i]
            + (t3 - 2 * t2 + t) * w * M(i)
            + (-2 * t3 + 3 * t2) * h[i + 1]
            + (t3 - t2) * w * M(i + 1);
    }

    /// <summary>From fish space (u along, y down, w towards the viewer) to the drawing plane.</summary>
    SKPoint At(float u, float y, float w = 0)
    {
        y += spec.Curl * MathF.Sin(u * 5.6f + .5f) * Math.Clamp(u * 4, 0, 1);
        float k = Math.Clamp(u * 48, 0, 63.999f);
        int i = (int)k;
        float t = k - i;
        float x = spine[i].X + (spine[i + 1].X - spine[i].X) * t,
            z = spine[i].Y + (spine[i + 1].Y - spine[i].Y) * t;
        float th = turn[i] + (turn[i + 1] - turn[i]) * t;
        if (u < 0)
        {
            x = u * MathF.Cos(yaw);
            z = u * MathF.Sin(yaw);
        }
        x -= w * MathF.Sin(th);
        z += w * MathF.Cos(th);
        float s = 1 / (1 - z * .35f);
        return new(x * s, y * s);
    }

    float Top(float u) => -Edge(spec.Top, u);

    float Bot(float u) => Edge(spec.Bottom, u);

    SKPoint On(float u, float v)
    {
        float t = Top(u),
            b = Bot(u);
        return At(u, (t + b) / 2 + (b - t) / 2 * v, (b - t) / 2 * .55f * MathF.Sqrt(Math.Max(0, 1 - v * v)));
    }

    /// <summary>The whole fish with fins and bill, in body lengths from its snout.</summary>
    public SKRect Bounds()
    {
        using var o = Outline();
        var r = o.Bounds;
        foreach (var fin in spec.Fins)
        {
            using var q = FinPath(fin, null);
            r.Union(q.Bounds);
        }
        foreach (var fin in spec.Paired)
        {
            using var q = PairedPath(fin, out _);
            r.Union(q.Bounds);
        }
        using (var t = TailPath(null))
            r.Union(t.Bounds);
        foreach (var barbel in spec.Barbels)
        {
            var root = On(barbel.U, barbel.V);
            var tip = new SKPoint(root.X + barbel.Length * .55f, root.Y + barbel.Droop);
            r.Union(new SKRect(Math.Min(root.X, tip.X) - .02f, root.Y, Math.Max(root.X, tip.X), tip.Y + .01f));
        }
        if (spec.Bill > 0)
            r.Left -= spec.Bill;
        if (spec.Ray)
            r = new SKRect(-.02f, -girth * 1.02f, 1 + spec.Tail.Length, girth * 1.02f);
        return r;
    }

    /// <summary>From the tail base over the back round the snout and along the belly.</summary>
    SKPath Outline(bool closed = true, float to = 1)
    {
        var p = new SKPathBuilder();
        for (int i = 90; i >= 0; i--)
        {
            float u = to * MathF.Pow(i / 90f, 1.6f);
            var q = At(u, Top(u));
            if (i == 90)
                p.MoveTo(q);
            else
                p.LineTo(q);
        }
        for (int i = 0; i <= 90; i++)
        {
            float u = to * MathF.Pow(i / 90f, 1.6f);
            p.LineTo(At(u, Bot(u)));
        }
        if (closed)
            p.Close();
        return p.Detach();
    }

    SKVertices Mesh()
    {
        const int nu = 72,
            na = 22;
        var pos = new SKPoint[(nu + 1) * (na + 1)];
        var tex = new SKPoint[pos.Length];
        var idx = new ushort[nu * na * 6];
        int k = 0;
        for (int i = 0; i <= nu; i++)
        for (int j = 0; j <= na; j++)
        {
            float u = MathF.Pow(i / (float)nu, 1.4f),
                a = (j / (float)na - .5f) * MathF.PI,
                t = Top(u),
                b = Bot(u),
                h = (b - t) / 2;
            pos[k] = At(u, (t + b) / 2 + (h * 1.02f + .002f) * MathF.Sin(a), h * .55f * MathF.Cos(a));
            tex[k++] = new(u, a);
        }
        k = 0;
        for (int i = 0; i < nu; i++)
        for (int j = 0; j < na; j++)
        {
            int q = i * (na + 1) + j;
            idx[k++] = (ushort)q;
            idx[k++] = (ushort)(q + 1);
            idx[k++] = (ushort)(q + na + 1);
            idx[k++] = (ushort)(q + 1);
            idx[k++] = (ushort)(q + na + 2);
            idx[k++] = (ushort)(q + na + 1);
        }
        return SKVertices.CreateCopy(SKVertexMode.Triangles, pos, tex, null, idx);
    }

    SKShader SkinShader(SKColor back, SKColor flank, SKColor belly, float detail)
    {
        float[] kind = new float[12],
            area = new float[12],
            ink = new float[12],
            more = new float[12];
        for (int i = 0; i < Math.Min(3, spec.Patterns.Length); i++)
        {
            var p = spec.Patterns[i];
            var col = Paints.Colour(p.Colour);
            new[] { (float)p.Kind, p.Count, p.Size, p.Stretch }.CopyTo(kind, i * 4);
            new[] { p.U0, p.U1, p.V0, p.V1 }.CopyTo(area, i * 4);
            new[] { col.Red / 255f, col.Green / 255f, col.Blue / 255f, p.Alpha }.CopyTo(ink, i * 4);
            more[i * 4] = p.Wobble;
        }
        int seed = 0;
        foreach (char ch in spec.Id)
            seed = seed * 31 + ch & 1023;
        var un = new SKRuntimeEffectUniforms(Skin)
        {
            ["back"] = Sksl.Rgb(back),
            ["flank"] = Sksl.Rgb(flank),
            ["belly"] = Sksl.Rgb(belly),
            ["sheen"] = Sksl.Rgb(Paints.Colour(spec.Sheen)),
            ["rim"] = new[] { .93f, .97f, .92f },
            ["tone"] = new[] { spec.BackLine, spec.BellyLine, spec.Soft, spec.Gloss },
            ["scale"] = new[] { spec.Scales, spec.ScaleDepth, girth, detail },
            ["head"] = new[]
            {
                spec.Gill,
                spec.GillSlits,
                seed % 97,
                spec.Solid ? 2f
                : spec.Ray ? 1f
                : 0f,
            },
            ["kind"] = kind,
            ["area"] = area,
            ["ink"] = ink,
            ["more"] = more,
        };
        return Skin.ToShader(un);
    }
}
