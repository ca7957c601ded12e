/*
 * Draws cliffs and boulders by one scheme: an outline is built, handed to Inside, and painted
 * there with a base colour, many random strokes and a wet band at the foot. The strokes are placed
 * without regard to the edge, so they rely on Inside to hold them within the outline. Cliff takes
 * its shape from half-widths given by the caller, while Rock gets a random dome from RockOutline
 * and its tones from RockStrokes.
 */
using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Cliffs and boulders.</summary>
public sealed partial class Scenery
{
    /// <summary>
    /// A sea stack or cliff between two outlines given by half-widths from top to foot; ledges, cracks, wet foot.
    /// </summary>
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
        // Levels run from 0 at the top to last at the foot, one for each given half-width. left
        // needs at least two entries, since last is a divisor below, and right at least as many as
        // left.
        int last = left.Length - 1;
        double Y(double level) => top + (foot - top) * level / last;
        double Width(double[] side, double level)
        {
            // The cap lets the foot use the last segment in full instead of reading past the
            // array: with four widths, level 3 gives i = 2 and a fraction of 1, which is side[3].
            int i = Math.Min((int)level, last - 1);
            return side[i] + (side[i + 1] - side[i]) * (level - i);
        }

        List<(double, double)> lefts = [],
            rights = [],
            edge = [];
        // Four steps per level, so four widths give 13 points on each side.
        for (double i = 0; i <= last + .001; i += .25)
        {
            double level = Math.Min(i, last);
            lefts.Add((x - Width(left, level) + Jitter(5), Y(i)));
            rights.Add((x + Width(right, level) + Jitter(5), Y(i)));
            // where the lit face meets the shaded one
            edge.Add((x - Width(left, level) * .22 + Jitter(16), Y(i)));
        }
        // Turned round once for both polygons below: each goes down its left line and back up the
        // right one.
        rights.Reverse();
        string outline = Poly([.. lefts, .. rights]);
        Inside(
            outline,
            () =>
            {
                // The middle tone covers everything, then the shade covers all that lies right of
                // the ragged edge; what remains visible of the first is the lit face.
                Path(new(outline), mid);
                Path(new(Poly([.. edge, .. rights])), shade);
                CliffStrokes();
                // The wet band comes after the strokes so that it darkens them too. It reaches 400
                // to either side of x, which bounds how wide a foot it can cover.
                Shape(
                    $"M{Xy(x - 400, foot - 9)}Q{Xy(x, foot - 17)} {Xy(x + 400, foot - 8)}V{Num(foot + 4)}H{Num(x - 400)}Z",
                    Mix(shade, "#0A2026", .6),
                    .6
                );
            }
        );

        void CliffStrokes()
        {
            StringBuilder dark = new(),
                light = new(),
                ledges = new(),
                below = new();
            for (int i = 0; i < 130; i++)
            {
                // the rock is drawn by upright strokes, light on the left face, few on the right
                double level = Between(0, last),
                    y = Y(level),
                    from = -Width(left, level),
                    to = Width(right, level),
                    at = from + (to - from) * Between(0, 1),
                    l = (foot - top) * Between(.05, .22),
                    w = Between(2, 8);
                // at counts from x, and from is negative: with a left half-width of 50, strokes
                // beyond -10 belong to the lit face. About 55 percent of them are light there, 28
                // percent elsewhere.
                bool isLit = at < from * .2 ? Between(0, 1) > .45 : Between(0, 1) > .72;
                (isLit ? light : dark).Append(
                    Poly([
                        (x + at, y),
                        (x + at + w, y + l * .2),
                        (x + at + w * .6 + Jitter(3), y + l),
                        (x + at - w * .3, y + l * .5),
                    ])
                );
            }
            for (int i = 0; i < 9; i++)
            {
                // Ledges keep off the very top and foot. Each gets a shadow just beneath it,
                // painted before the ledges so that none is darkened by it.
                double level = Between(.3, last - .2),
                    y = Y(level),
                    at = x + -Width(left, level) + (Width(left, level) + Width(right, level)) * Between(0, .85),
                    w = Between(14, 46);
                ledges.Append(Poly([(at, y), (at + w, y - 5), (at + w * .9, y + 3), (at + w * .1, y + 5)]));
                below.Append(Poly([(at, y + 4), (at + w * .95, y + 3), (at + w * .7, y + 15)]));
            }
            Path(dark, Mix(shade, "#10282E", .35), .5);
            Path(light, lit, .42);
            Path(below, Mix(shade, "#10282E", .4), .45);
            Path(ledges, lit, .5);
        }
    }

    /// <summary>
    /// A boulder: shaded mass, lit crown, planes laid in by strokes, a wet dark line where it meets the water.
    /// </summary>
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
        // The outline is random, so it is made once and used both as boundary and as fill; a
        // second call would give another stone.
        string outline = RockOutline(x, y, w, h);
        Inside(
            outline,
            () =>
            {
                Path(new(outline), shade);
                RockStrokes(x, y, w, h, shade, mid, lit, wet);
                Shape(
                    $"M{Xy(x - w, y + 4)}V{Num(y - h * .10)}Q{Xy(x, y - h * .04)} {Xy(x + w, y - h * .13)}V{Num(y + 4)}Z",
                    wet,
                    .8
                );
            }
        );
        // Lies outside the Inside call on purpose of its width: at .54 of w to each side it runs
        // past the stone, whose half-width is .5, onto the water.
        Shape(
            $"M{Xy(x - w * .54, y)}Q{Xy(x, y - 5)} {Xy(x + w * .54, y)}Q{Xy(x, y + 9)} {Xy(x - w * .54, y)}Z",
            lit,
            .35
        );
    }

    string RockOutline(double x, double y, double w, double h)
    {
        const int Steps = 18;
        var top = new (double, double)[Steps + 1];
        // Moves the summit sideways: it stands where t to this power is .5, at about .37 of the
        // width for .7 and .57 for 1.25.
        double heavy = Between(.7, 1.25);
        for (int i = 0; i <= Steps; i++)
        {
            double t = i / (double)Steps;
            // The power of .55 makes steep flanks and a broad crown: where the sine is only .1,
            // the stone already has about .28 of its height.
            top[i] = (
                x - w / 2 + w * t + Jitter(w * .008),
                y - h * Math.Pow(Math.Sin(Math.PI * Math.Pow(t, heavy)), .55) * Between(.93, 1.03)
            );
        }
        // The loop has moved the end points at random, so they are set again to give the exact
        // width and a level base at y.
        top[0] = (x - w / 2, y);
        top[^1] = (x + w / 2, y);
        return Poly(top);
    }

    /// <summary>Each stroke follows the round of the stone; its tone comes from where it lies.</summary>
    void RockStrokes(double x, double y, double w, double h, string shade, string mid, string lit, string wet)
    {
        (double From, string Colour, double Alpha, StringBuilder Strokes)[] tones =
        [
            (.2, Mix(shade, mid, .25), .8, new()),
            (double.MinValue, Mix(shade, wet, .5), .6, new()),
            (.46, Mix(shade, mid, .6), .85, new()),
            (.74, Mix(mid, lit, .3), .85, new()),
            (1.02, lit, .85, new()),
        ];
        for (int i = 0; i < 420; i++)
        {
            // Height and the left side add light, and the cosine lays soft bands over it. Before
            // jitter, up .9 with aside -.4 gives about 1.17, the lit tone; up .2 with aside .8
            // gives about -.14, the darkest.
            double aside = Between(-1, 1),
                up = Math.Sqrt(Between(0, 1)),
                px = x + aside * w * .5,
                py = y - h * up,
                l = w * Between(.02, .06),
                thick = h * Between(.02, .06),
                light = up * 1.05 - aside * .5 - .10 * Math.Cos(aside * 9 + up * 6) + Jitter(.13);
            // Takes the highest threshold the light exceeds. The entry with double.MinValue
            // catches all the rest; without it MaxBy could meet an empty sequence and throw.
            tones
                .Where(tone => light > tone.From)
                .MaxBy(tone => tone.From)
                .Strokes.Append(
                    $"M{Xy(px - l, py + l * aside * .25)}Q{Xy(px, py - thick * 1.6)} {Xy(px + l, py + l * aside * .45)}Q{Xy(px, py + thick)} {Xy(px - l, py + l * aside * .25)}Z"
                );
        }
        // Layers follow the order of the array, not of the thresholds: the darkest tone goes over
        // the first one, and the lit strokes come last.
        foreach (var (_, colour, alpha, strokes) in tones)
            Path(strokes, colour, alpha);
    }
}
