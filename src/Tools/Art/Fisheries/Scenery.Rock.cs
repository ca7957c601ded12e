using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Mountains, cliffs, boulders.</summary>
public sealed partial class Scenery
{
    /// <summary>A mountain range. Give summits and saddles in turn, from left to right; the crest breaks itself up.
    /// From each summit an arête wanders down: left of it the rock is lit, right of it shaded as far as the valley.</summary>
    public void Range(
        double foot,
        string lit,
        string shade,
        string? snow,
        string? snowShade,
        double snowLine,
        double rough,
        params (double X, double Y)[] p
    )
    {
        var crest = new List<(double X, double Y)>();
        var at = new int[p.Length];
        void Split((double X, double Y) a, (double X, double Y) b, int depth)
        {
            if (depth == 0)
            {
                crest.Add(b);
                return;
            }
            double l = Math.Sqrt((b.X - a.X) * (b.X - a.X) + (b.Y - a.Y) * (b.Y - a.Y));
            var m = ((a.X + b.X) / 2 + Jitter(l * .06), (a.Y + b.Y) / 2 + Jitter(l * .13 * rough) + l * .015);
            Split(a, m, depth - 1);
            Split(m, b, depth - 1);
        }
        crest.Add(p[0]);
        for (int i = 1; i < p.Length; i++)
        {
            Split(p[i - 1], p[i], 4);
            at[i] = crest.Count - 1;
        }
        string Line(IEnumerable<(double X, double Y)> q) => string.Join("L", q.Select(v => Xy(v.X, v.Y)));
        List<(double X, double Y)> Down((double X, double Y) a, double drift, int n, double zig)
        {
            var l = new List<(double, double)> { a };
            double x = a.X,
                h = foot - a.Y;
            for (int i = 1; i <= n; i++)
            {
                x += drift * h / n + (i % 2 == 0 ? -1 : 1) * Between(.2, 1) * zig * h * (.4 + .6 * i / n);
                l.Add((x, a.Y + h * i / n + (i < n ? Jitter(h * .015) : 0)));
            }
            return l;
        }
        StringBuilder all = new(),
            S = new(),
            ribS = new(),
            ribL = new(),
            hatchS = new(),
            hatchL = new();
        all.Append($"M{Xy(p[0].X, foot)}L{Line(crest)}L{Xy(p[^1].X, foot)}Z");
        for (int i = 0; i < p.Length; i++)
        {
            bool top = (i == 0 || p[i].Y < p[i - 1].Y) && (i == p.Length - 1 || p[i].Y < p[i + 1].Y);
            if (!top)
                continue;
            double h = foot - p[i].Y;
            int n = 12;
            var spine = Down(p[i], Between(-.02, .16), n, .055);
            int end = i + 1 < p.Length ? at[i + 1] : at[i];
            var valley = Down(crest[end], Between(-.30, -.10), 11, .055);
            double half = i + 1 < p.Length ? p[i + 1].X - p[i].X : 40;
            S.Append(
                $"M{Line(spine)}L{Line(Enumerable.Reverse(valley))}L{Line(crest.Skip(at[i]).Take(end - at[i]).Reverse())}Z"
            );
            double lw = i > 0 ? p[i].X - p[i - 1].X : 60;
            for (int k = 1; k < n; k++)
            { // ribs leave the arête on both sides; each has a shaded and a lit flank
                var q = spine[k];
                double t = k / (double)n,
                    len = h * Between(.14, .30) * (1 - t * .45);
                ribS.Append(
                    $"M{Xy(q.X, q.Y)}L{Xy(q.X - len * .30, q.Y + len * .42)}L{Xy(q.X - len * .42, q.Y + len * .62)}L{Xy(q.X - len * .72, q.Y + len)}L{Xy(q.X - len * .28, q.Y + len * .80)}L{Xy(q.X - len * .05, q.Y + len * .40)}Z"
                );
                if (k > 1)
                    ribL.Append(
                        $"M{Xy(q.X + len * .06, q.Y)}L{Xy(q.X + len * .36, q.Y + len * .50)}L{Xy(q.X + len * .44, q.Y + len * .72)}L{Xy(q.X + len * .74, q.Y + len * 1.05)}L{Xy(q.X + len * .30, q.Y + len * .66)}Z"
                    );
                for (int m = 0; m < 7; m++)
                {
                    double u = Between(.05, 1),
                        ll = h * Between(.03, .10),
                        x = q.X - u * lw * (.25 + .75 * t),
                        y = q.Y + Jitter(h * .04) + u * h * .06,
                        z = q.X + u * half * (.15 + .75 * t),
                        w = Between(1.5, 4.5) * h / 300;
                    hatchS.Append($"M{Xy(x, y)}L{Xy(x - ll * .55, y + ll)}l{Xy(w, -w * .6)}Z");
                    hatchL.Append($"M{Xy(z, y + 6)}L{Xy(z + ll * .5, y + ll + 6)}l{Xy(w, -w * .3)}Z");
                }
            }
        }
        string clip = "c" + ++grad;
        defs.Append($"<clipPath id=\"{clip}\"><path d=\"{all}\"/></clipPath>\n");
        // shade thins out towards the foot, where the air is thick
        string Fade(string s, string l) => Vertical(foot - 330, foot, (0, s, 1), (.45, s, 1), (1, Mix(s, l, .62), 1));
        void Faces(string l, string s, double soft)
        {
            Path(all, l);
            Path(hatchS, s, .36 * soft);
            Path(ribS, s, .62 * soft);
            Path(S, Fade(s, l));
            Path(hatchL, l, .22);
            Path(ribL, l, .30 * soft);
        }
        body.Append($"<g clip-path=\"url(#{clip})\">\n");
        Faces(lit, shade, 1);
        if (snow != null)
        {
            var d = new StringBuilder($"M{Xy(p[0].X, -50)}");
            string sc = "c" + ++grad;
            for (double x = p[0].X; x < p[^1].X; )
            {
                double w = Between(10, 34),
                    l = Between(14, 62) * (Between(0, 1) > .75 ? 1.7 : 1),
                    y = snowLine + Jitter(16),
                    lean = Jitter(22);
                d.Append($"L{Xy(x, y)}L{Xy(x + w * .5 + lean, y + l)}");
                x += w;
            }
            defs.Append($"<clipPath id=\"{sc}\"><path d=\"{d}L{Xy(p[^1].X, -50)}Z\"/></clipPath>\n");
            body.Append($"<g clip-path=\"url(#{sc})\">\n");
            Faces(snow, snowShade!, .8);
            body.Append("</g>\n");
        }
        body.Append("</g>\n");
    }

    /// <summary>A sea stack or cliff between two outlines given by half-widths from top to foot; ledges, cracks, wet foot.</summary>
    public void Cliff(
        double x,
        double top,
        double foot,
        double[] left,
        double[] right,
        string shade,
        string mid,
        string lit
    )
    {
        int n = left.Length;
        double Y(double i) => top + (foot - top) * i / (n - 1);
        var L = new List<string>();
        var Rr = new List<string>();
        var E = new List<(double X, double Y)>();
        double At(double[] v, double i)
        {
            int k = Math.Min((int)i, n - 2);
            return v[k] + (v[k + 1] - v[k]) * (i - k);
        }
        for (double i = 0; i <= n - 1 + .001; i += .25)
        {
            L.Add(Xy(x - At(left, Math.Min(i, n - 1)) + Jitter(5), Y(i)));
            Rr.Add(Xy(x + At(right, Math.Min(i, n - 1)) + Jitter(5), Y(i)));
            E.Add((x - At(left, Math.Min(i, n - 1)) * .22 + Jitter(16), Y(i)));
        }
        Rr.Reverse();
        string outline = $"M{string.Join("L", L)}L{string.Join("L", Rr)}Z",
            clip = "c" + ++grad;
        defs.Append($"<clipPath id=\"{clip}\"><path d=\"{outline}\"/></clipPath>\n");
        body.Append($"<g clip-path=\"url(#{clip})\">\n");
        Path(new(outline), mid);
        var S = new StringBuilder(
            "M" + string.Join("L", E.Select(e => Xy(e.X, e.Y))) + "L" + string.Join("L", Rr) + "Z"
        );
        Path(S, shade);
        StringBuilder dark = new(),
            light = new(),
            ledge = new(),
            ledgeS = new();
        for (int i = 0; i < 130; i++)
        { // the rock is drawn by upright strokes, light on the left face, few on the right
            double u = Between(0, n - 1),
                y = Y(u),
                a = -At(left, u),
                b = At(right, u),
                q = a + (b - a) * Between(0, 1),
                l = (foot - top) * Between(.05, .22),
                w = Between(2, 8);
            var d =
                q < a * .2 ? (Between(0, 1) > .45 ? light : dark)
                : Between(0, 1) > .72 ? light
                : dark;
            d.Append(
                $"M{Xy(x + q, y)}L{Xy(x + q + w, y + l * .2)}L{Xy(x + q + w * .6 + Jitter(3), y + l)}L{Xy(x + q - w * .3, y + l * .5)}Z"
            );
        }
        for (int i = 0; i < 9; i++)
        {
            double u = Between(.3, n - 1.2),
                y = Y(u),
                q = x + -At(left, u) + (At(left, u) + At(right, u)) * Between(0, .85),
                w = Between(14, 46);
            ledge.Append($"M{Xy(q, y)}L{Xy(q + w, y - 5)}L{Xy(q + w * .9, y + 3)}L{Xy(q + w * .1, y + 5)}Z");
            ledgeS.Append($"M{Xy(q, y + 4)}L{Xy(q + w * .95, y + 3)}L{Xy(q + w * .7, y + 15)}Z");
        }
        Path(dark, Mix(shade, "#10282E", .35), .5);
        Path(light, lit, .42);
        Path(ledgeS, Mix(shade, "#10282E", .4), .45);
        Path(ledge, lit, .5);
        Shape(
            $"M{Xy(x - 400, foot - 9)}Q{Xy(x, foot - 17)} {Xy(x + 400, foot - 8)}V{Num(foot + 4)}H{Num(x - 400)}Z",
            Mix(shade, "#0A2026", .6),
            .6
        );
        body.Append("</g>\n");
    }

    /// <summary>A boulder: shaded mass, lit crown, planes laid in by strokes, a wet dark line where it meets the water.</summary>
    public void Rock(
        double x,
        double y,
        double w,
        double h,
        string shade,
        string mid,
        string lit,
        string wet = "#0A1E24"
    )
    {
        int n = 18;
        var top = new List<(double X, double Y)>();
        double k = Between(.7, 1.25);
        for (int i = 0; i <= n; i++)
        {
            double t = i / (double)n;
            top.Add(
                (
                    x - w / 2 + w * t + Jitter(w * .008),
                    y - h * Math.Pow(Math.Sin(Math.PI * Math.Pow(t, k)), .55) * Between(.93, 1.03)
                )
            );
        }
        top[0] = (x - w / 2, y);
        top[^1] = (x + w / 2, y);
        string outline = "M" + string.Join("L", top.Select(p => Xy(p.X, p.Y))) + "Z",
            clip = "c" + ++grad;
        defs.Append($"<clipPath id=\"{clip}\"><path d=\"{outline}\"/></clipPath>\n");
        body.Append($"<g clip-path=\"url(#{clip})\">\n");
        Path(new(outline), shade);
        StringBuilder a = new(),
            b = new(),
            c = new(),
            d = new();
        var e = new StringBuilder();
        for (int i = 0; i < 420; i++)
        { // each stroke follows the round of the stone; its tone comes from where it lies
            double u = Between(-1, 1),
                v = Math.Sqrt(Between(0, 1)),
                px = x + u * w * .5,
                py = y - h * v,
                l = w * Between(.02, .06),
                q = h * Between(.02, .06),
                light = v * 1.05 - u * .5 - .10 * Math.Cos(u * 9 + v * 6) + Jitter(.13);
            var o =
                light > 1.02 ? a
                : light > .74 ? b
                : light > .46 ? c
                : light > .2 ? e
                : d;
            o.Append(
                $"M{Xy(px - l, py + l * u * .25)}Q{Xy(px, py - q * 1.6)} {Xy(px + l, py + l * u * .45)}Q{Xy(px, py + q)} {Xy(px - l, py + l * u * .25)}Z"
            );
        }
        Path(e, Mix(shade, mid, .25), .8);
        Path(d, Mix(shade, wet, .5), .6);
        Path(c, Mix(shade, mid, .6), .85);
        Path(b, Mix(mid, lit, .3), .85);
        Path(a, lit, .85);
        Shape(
            $"M{Xy(x - w, y + 4)}V{Num(y - h * .10)}Q{Xy(x, y - h * .04)} {Xy(x + w, y - h * .13)}V{Num(y + 4)}Z",
            wet,
            .8
        );
        body.Append("</g>\n");
        Shape(
            $"M{Xy(x - w * .54, y)}Q{Xy(x, y - 5)} {Xy(x + w * .54, y)}Q{Xy(x, y + 9)} {Xy(x - w * .54, y)}Z",
            lit,
            .35
        );
    }
}
