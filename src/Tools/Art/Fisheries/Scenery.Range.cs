using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Mountain ranges.</summary>
public sealed partial class Scenery
{
    /// <summary>Strokes of a range: those in the shade and those in the light, from broad to fine.</summary>
    sealed class Relief
    {
        public readonly StringBuilder Shade = new(),
            DarkRibs = new(),
            LitRibs = new(),
            DarkHatch = new(),
            LitHatch = new();
    }

    /// <summary>
    /// A mountain range. Give summits and saddles in turn, from left to right; the crest breaks itself up. From each
    /// summit an arête wanders down: left of it the rock is lit, right of it shaded as far as the valley.
    /// </summary>
    public void Range(
        double foot,
        string lit,
        string shade,
        string? snow,
        string? snowShade,
        double snowLine,
        double rough,
        params (double X, double Y)[] points
    )
    {
        var crest = Crest(points, rough, out int[] places);
        var outline = new StringBuilder(Poly([(points[0].X, foot), .. crest, (points[^1].X, foot)]));
        var relief = new Relief();
        for (int i = 0; i < points.Length; i++)
            if (IsSummit(points, i))
                Mountain(relief, points, i, crest, places, foot);

        void Faces(string light, string dark, double soft)
        {
            Path(outline, light);
            Path(relief.DarkHatch, dark, .36 * soft);
            Path(relief.DarkRibs, dark, .62 * soft);
            // shade thins out towards the foot, where the air is thick
            string thinning = Vertical(foot - 330, foot, (0, dark, 1), (.45, dark, 1), (1, Mix(dark, light, .62), 1));
            Path(relief.Shade, thinning);
            Path(relief.LitHatch, light, .22);
            Path(relief.LitRibs, light, .30 * soft);
        }

        Inside(
            outline.ToString(),
            () =>
            {
                Faces(lit, shade, 1);
                if (snow != null)
                    Inside(SnowLine(points[0].X, points[^1].X, snowLine), () => Faces(snow, snowShade!, .8));
            }
        );
    }

    static bool IsSummit((double X, double Y)[] p, int i) =>
        (i == 0 || p[i].Y < p[i - 1].Y) && (i == p.Length - 1 || p[i].Y < p[i + 1].Y);

    /// <summary>Breaks the way between the given points up, again and again.</summary>
    /// <param name="places">where each of them stands in the crest</param>
    List<(double X, double Y)> Crest((double X, double Y)[] points, double rough, out int[] places)
    {
        var crest = new List<(double X, double Y)> { points[0] };
        places = new int[points.Length];
        for (int i = 1; i < points.Length; i++)
        {
            Split(points[i - 1], points[i], 4);
            places[i] = crest.Count - 1;
        }
        return crest;

        void Split((double X, double Y) a, (double X, double Y) b, int depth)
        {
            if (depth == 0)
            {
                crest.Add(b);
                return;
            }
            double length = Math.Sqrt((b.X - a.X) * (b.X - a.X) + (b.Y - a.Y) * (b.Y - a.Y));
            var middle = (
                (a.X + b.X) / 2 + Jitter(length * .06),
                (a.Y + b.Y) / 2 + Jitter(length * .13 * rough) + length * .015
            );
            Split(a, middle, depth - 1);
            Split(middle, b, depth - 1);
        }
    }

    /// <summary>One summit, with all that runs down from it.</summary>
    void Mountain(
        Relief relief,
        (double X, double Y)[] points,
        int summit,
        List<(double X, double Y)> crest,
        int[] places,
        double foot
    )
    {
        const int Ribs = 12;
        var top = points[summit];
        double height = foot - top.Y,
            left = summit > 0 ? top.X - points[summit - 1].X : 60,
            right = summit + 1 < points.Length ? points[summit + 1].X - top.X : 40;
        var arete = Down(top, foot, Between(-.02, .16), Ribs);
        int from = places[summit],
            to = summit + 1 < points.Length ? places[summit + 1] : from;
        var valley = Down(crest[to], foot, Between(-.30, -.10), 11);
        relief.Shade.Append(
            Poly([.. arete, .. Enumerable.Reverse(valley), .. crest.Skip(from).Take(to - from).Reverse()])
        );
        for (int k = 1; k < Ribs; k++)
        {
            double t = k / (double)Ribs;
            Rib(relief, arete[k], height * Between(.14, .30) * (1 - t * .45), k > 1);
            for (int m = 0; m < 7; m++)
                Hatch(relief, arete[k], height, t, left, right);
        }
    }

    /// <summary>A line that zigzags from the crest to the foot.</summary>
    List<(double X, double Y)> Down((double X, double Y) from, double foot, double drift, int steps)
    {
        const double Zigzag = .055;
        var line = new List<(double, double)> { from };
        double x = from.X,
            height = foot - from.Y;
        for (int i = 1; i <= steps; i++)
        {
            int side = i % 2 == 0 ? -1 : 1;
            x += drift * height / steps + side * Between(.2, 1) * Zigzag * height * (.4 + .6 * i / steps);
            line.Add((x, from.Y + height * i / steps + (i < steps ? Jitter(height * .015) : 0)));
        }
        return line;
    }

    /// <summary>Ribs leave the arête on both sides; each has a shaded and a lit flank.</summary>
    static void Rib(Relief relief, (double X, double Y) at, double l, bool both)
    {
        (double, double) On(double x, double y) => (at.X + l * x, at.Y + l * y);
        relief.DarkRibs.Append(Poly([at, On(-.30, .42), On(-.42, .62), On(-.72, 1), On(-.28, .80), On(-.05, .40)]));
        if (both)
            relief.LitRibs.Append(Poly([On(.06, 0), On(.36, .50), On(.44, .72), On(.74, 1.05), On(.30, .66)]));
    }

    void Hatch(Relief relief, (double X, double Y) at, double height, double t, double left, double right)
    {
        double away = Between(.05, 1),
            length = height * Between(.03, .10),
            x = at.X - away * left * (.25 + .75 * t),
            y = at.Y + Jitter(height * .04) + away * height * .06,
            z = at.X + away * right * (.15 + .75 * t),
            width = Between(1.5, 4.5) * height / 300;
        relief.DarkHatch.Append($"M{Xy(x, y)}L{Xy(x - length * .55, y + length)}l{Xy(width, -width * .6)}Z");
        relief.LitHatch.Append($"M{Xy(z, y + 6)}L{Xy(z + length * .5, y + length + 6)}l{Xy(width, -width * .3)}Z");
    }

    /// <summary>Snow lies above a line of tongues, some of which reach far down.</summary>
    string SnowLine(double from, double to, double line)
    {
        var edge = new List<(double, double)> { (from, -50) };
        for (double x = from; x < to; )
        {
            double width = Between(10, 34),
                length = Between(14, 62) * (Between(0, 1) > .75 ? 1.7 : 1),
                y = line + Jitter(16),
                lean = Jitter(22);
            edge.Add((x, y));
            edge.Add((x + width * .5 + lean, y + length));
            x += width;
        }
        return Poly([.. edge, (to, -50)]);
    }
}
