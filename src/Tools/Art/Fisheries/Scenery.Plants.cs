using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Woods, bushes, reeds, palms.</summary>
public sealed partial class Scenery
{
    /// <summary>A wooded slope: ground, then rows of crowns, each with a lit left side.</summary>
    public void Woods(
        Func<double, double> top,
        double foot,
        double x0,
        double x1,
        double size,
        int count,
        string far,
        string near,
        string lit,
        double litAlpha = .5,
        double spire = 1
    )
    {
        var g = new StringBuilder("M" + Xy(x0, foot));
        for (double x = x0; x <= x1; x += 18)
            g.Append("L" + Xy(x, top(x)));
        g.Append($"L{Xy(x1, foot)}Z");
        Path(g, near);
        const int rows = 5;
        for (int row = 0; row < rows; row++)
        {
            double t = row / (double)(rows - 1);
            StringBuilder d = new(),
                l = new();
            for (int i = 0; i < count / rows; i++)
            {
                double x = Between(x0, x1),
                    a = top(x),
                    y = a + (foot - a) * Math.Min(1, t * .92 + Jitter(.08) + .04),
                    s = size * Between(.6, 1.25) * (.75 + .45 * t);
                Conifer(d, l, x, y + s * .2, s, s * Between(.19, .27) / spire);
            }
            Path(d, Mix(far, near, t));
            Path(l, lit, litAlpha * (.55 + .45 * t));
        }
    }

    public void Conifer(StringBuilder d, StringBuilder lit, double x, double y, double h, double w)
    {
        int n = Math.Clamp((int)(h / 13), 3, h > 300 ? 34 : 11);
        var right = new List<string>();
        var left = new List<string>();
        double lean = Jitter(w * .12);
        for (int i = 1; i <= n; i++)
        {
            double t = i / (double)n,
                ty = y - h * (1 - t),
                rw = w * Math.Pow(t, .85) * Between(.78, 1.15),
                lw = w * Math.Pow(t, .85) * Between(.78, 1.15),
                cx = x + lean * (1 - t);
            right.Add(Xy(cx + rw, ty + h * .02));
            if (i < n)
                right.Add(Xy(cx + rw * .45, ty - h * .012));
            left.Add(Xy(cx - lw, ty + h * .02));
            if (i < n)
                left.Add(Xy(cx - lw * .45, ty - h * .012));
            double py = ty - h / n * .95;
            lit.Append(
                $"M{Xy(cx - lw, ty + h * .02)}L{Xy(cx - lw * .22, py)}L{Xy(cx + lw * .05, ty - h / n * .35)}L{Xy(cx - lw * .42, ty - h * .01)}Z"
            );
        }
        left.Reverse();
        d.Append($"M{Xy(x + lean, y - h)}L{string.Join("L", right)}L{string.Join("L", left)}Z");
    }

    /// <summary>Single conifers at chosen places, for the near shore.</summary>
    public void Trees(string dark, string lit, double litAlpha, params (double X, double Y, double Height)[] at)
    {
        StringBuilder d = new(),
            l = new(),
            trunk = new();
        foreach (var t in at)
        {
            trunk.Append(
                $"M{Xy(t.X - t.Height * .014, t.Y)}h{Num(t.Height * .028)}v{Num(-t.Height * .3)}h{Num(-t.Height * .028)}Z"
            );
            Conifer(d, l, t.X, t.Y - t.Height * .07, t.Height * .93, t.Height * .2);
        }
        Path(trunk, dark);
        Path(d, dark);
        Path(l, lit, litAlpha);
    }

    /// <summary>Jungle or bushes: round crowns, each a fan of leaf dabs that is dark below and catches light on the upper left.</summary>
    public void Foliage(
        Func<double, double> top,
        double foot,
        double x0,
        double x1,
        double size,
        int count,
        string shade,
        string mid,
        string lit
    )
    {
        var g = new StringBuilder("M" + Xy(x0, foot));
        for (double x = x0; x <= x1; x += 12)
            g.Append("L" + Xy(x, top(x)));
        g.Append($"L{Xy(x1, foot)}Z");
        Path(g, shade);
        const int rows = 6;
        for (int row = 0; row < rows; row++)
        {
            StringBuilder a = new(),
                b = new(),
                c = new(),
                e = new();
            double t = row / (rows - 1.0);
            for (int i = 0; i < count / rows; i++)
            {
                double x = Between(x0, x1),
                    y0 = top(x),
                    y = y0 + (foot - y0) * Math.Clamp(t * .9 + Jitter(.09), 0, .96),
                    s = size * Between(.7, 1.5);
                Puff(a, x, y + s * .2, s * 1.08, s * .8);
                for (int k = 0; k < 13; k++)
                {
                    double an = Between(-Math.PI, Math.PI),
                        rr = Math.Sqrt(Between(0, 1)),
                        dx = Math.Cos(an) * rr * s,
                        dy = Math.Sin(an) * rr * s * .72,
                        light = -(dx * .6 + dy) / s + Jitter(.3) + .25 * (1 - t);
                    Dab(
                        light > .34 ? e
                            : light > -.25 ? c
                            : b,
                        x + dx,
                        y + dy,
                        s * Between(.20, .36),
                        an
                    );
                }
            }
            Path(a, Mix(shade, mid, .12 * t));
            Path(b, Mix(shade, mid, .45));
            Path(c, mid);
            Path(e, lit, .9);
        }
    }

    void Dab(StringBuilder d, double x, double y, double l, double an)
    {
        double c = Math.Cos(an) * l,
            s = Math.Sin(an) * l * .6 + l * .3;
        d.Append(
            $"M{Xy(x - c, y - s)}Q{Xy(x - s * .7, y - l * .55)} {Xy(x + c, y + s)}Q{Xy(x + s * .5, y + l * .5)} {Xy(x - c, y - s)}Z"
        );
    }

    /// <summary>Reeds and cattails: tapered blades in two tones.</summary>
    public void Reeds(
        double x0,
        double x1,
        double y,
        double h,
        int count,
        string dark,
        string lit,
        string head = "#4A2C18"
    )
    {
        StringBuilder a = new(),
            b = new(),
            c = new();
        for (int i = 0; i < count; i++)
        {
            double x = Between(x0, x1),
                l = h * Between(.45, 1.1),
                bend = Jitter(l * .28) + l * .06,
                w = Between(2.4, 5.5) * h / 260,
                tx = x + bend,
                ty = y - l;
            var d = i % 3 == 0 ? b : a;
            d.Append(
                $"M{Xy(x - w, y)}Q{Xy(x - w * .7 + bend * .2, y - l * .6)} {Xy(tx, ty)}Q{Xy(x + w * .9 + bend * .2, y - l * .58)} {Xy(x + w, y)}Z"
            );
            if (i % 9 == 4)
            {
                double k = h / 260;
                c.Append(
                    $"M{Xy(tx - 5 * k, ty + 4)}q{Xy(5 * k, -9 * k)} {Xy(10 * k, 0)}l{Xy(-1 * k, 40 * k)}q{Xy(-4 * k, 6 * k)} {Xy(-8 * k, 0)}Z"
                );
            }
        }
        Path(a, dark);
        Path(c, head);
        Path(b, lit, .85);
    }

    public void Palm(
        double x,
        double y,
        double h,
        double lean,
        string trunk,
        string trunkLit,
        string leaf,
        string leafLit
    )
    {
        double tx = x + lean,
            ty = y - h,
            w = h * .022;
        StringBuilder t = new(),
            tl = new(),
            a = new(),
            b = new();
        t.Append(
            $"M{Xy(x - w * 1.5, y)}C{Xy(x - w, y - h * .4)} {Xy(tx - lean * .25 - w, ty + h * .3)} {Xy(tx - w * .7, ty)}L{Xy(tx + w * .7, ty)}C{Xy(tx - lean * .25 + w, ty + h * .3)} {Xy(x + w * 1.3, y - h * .4)} {Xy(x + w * 1.9, y)}Z"
        );
        tl.Append(
            $"M{Xy(x - w * 1.5, y)}C{Xy(x - w, y - h * .4)} {Xy(tx - lean * .25 - w, ty + h * .3)} {Xy(tx - w * .7, ty)}L{Xy(tx - w * .2, ty)}C{Xy(tx - lean * .25 - w * .3, ty + h * .3)} {Xy(x - w * .2, y - h * .4)} {Xy(x - w * .3, y)}Z"
        );
        for (int i = 0; i < 11; i++)
        { // a frond is a drooping rib with leaflets on both sides
            double ang = -Math.PI * (.04 + .92 * i / 10) + Jitter(.08),
                len = h * Between(.36, .48),
                droop = h * Between(.16, .30) * (1 - .5 * Math.Abs(Math.Sin(ang)));
            (double X, double Y) At(double s) =>
                (tx + Math.Cos(ang) * len * s, ty + Math.Sin(ang) * len * s * .8 + droop * s * s);
            var d = i % 2 == 0 ? a : b;
            const int n = 13;
            for (int k = 1; k < n; k++)
            {
                double s = k / (double)n;
                var p = At(s);
                var q = At(s + .06);
                double l = len * .25 * Math.Sin(Math.PI * Math.Min(1, s * .85 + .12)),
                    dx = q.X - p.X,
                    dy = q.Y - p.Y,
                    m = Math.Sqrt(dx * dx + dy * dy);
                dx /= m;
                dy /= m;
                foreach (int side in new[] { -1, 1 })
                    d.Append(
                        $"M{Xy(p.X, p.Y)}L{Xy(p.X + dx * l * .8 - dy * l * .55 * side, p.Y + dy * l * .8 + dx * l * .55 * side + l * .35)}L{Xy(q.X, q.Y)}Z"
                    );
            }
        }
        Path(t, trunk);
        Path(tl, trunkLit, .8);
        Path(a, leaf);
        Path(b, leafLit);
    }
}
