/*
 * Builds plants as path text. Woods and Foliage first fill the slope through Ground, then scatter
 * crowns over it row by row from the upper edge to the foot. Trees, Reeds and Palm place plants
 * without any ground. Helpers such as Conifer and Dab draw nothing themselves: they append closed
 * subpaths to the StringBuilders they are given, one builder per tone, and the caller then hands
 * each builder to Path. The order of those Path calls is the order of the layers, so what is
 * passed later lies over what came before.
 */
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
        // The ground goes in first, so that gaps between the crowns show the slope in the near
        // colour.
        Ground(top, foot, x0, x1, 18, near);
        const int Rows = 5;
        for (int row = 0; row < Rows; row++)
        {
            // t is 0 for the row at the upper edge and 1 for the row at the foot: 0, .25, .5, .75,
            // 1. Position, size, colour and light all hang on it.
            double t = row / (double)(Rows - 1);
            StringBuilder crowns = new(),
                lights = new();
            // Whole-number division: a count of 52 gives ten trees in each of the five rows, and a
            // count below 5 gives none.
            for (int i = 0; i < count / Rows; i++)
            {
                // Nearer trees are taller: the last factor grows from .75 to 1.2, so with size 100
                // the front row measures 72 to 150. The cap of 1 keeps the base from sinking below
                // the foot.
                double x = Between(x0, x1),
                    edge = top(x),
                    y = edge + (foot - edge) * Math.Min(1, t * .92 + Jitter(.08) + .04),
                    tall = size * Between(.6, 1.25) * (.75 + .45 * t);
                // The base is pushed down by a fifth of the height to bed the crown in the slope.
                // Since spire divides the width, 2 halves it; it must not be zero.
                Conifer(crowns, lights, x, y + tall * .2, tall, tall * Between(.19, .27) / spire);
            }
            // Each row is painted before the next is built, so nearer crowns cover farther ones.
            // One path for the whole wood would lose both that and the colour step from far to
            // near.
            Path(crowns, Mix(far, near, t));
            Path(lights, lit, litAlpha * (.55 + .45 * t));
        }
    }

    void Ground(Func<double, double> top, double foot, double x0, double x1, double step, string colour)
    {
        // Starts and ends at the foot, with the upper edge sampled between, so the polygon closes
        // along the bottom. The step must be above zero or the loop would not end.
        var ground = new List<(double, double)> { (x0, foot) };
        for (double x = x0; x <= x1; x += step)
            ground.Add((x, top(x)));
        Shape(Poly([.. ground, (x1, foot)]), colour);
    }

    /// <summary>Tiers of branches, each with a lit left side.</summary>
    void Conifer(StringBuilder crown, StringBuilder lit, double x, double y, double h, double w)
    {
        // About one tier per 13 units of height: 130 gives ten, 26 is raised to three, 260 is held
        // at eleven. Above 300 the ceiling lifts to 34, so 400 gives thirty.
        int tiers = Math.Clamp((int)(h / 13), 3, h > 300 ? 34 : 11);
        var right = new List<string>();
        var left = new List<string>();
        // The lean shifts the tip in full and fades to nothing at the lowest tier, so the foot of
        // the crown stays at x.
        double lean = Jitter(w * .12);
        for (int i = 1; i <= tiers; i++)
        {
            double t = i / (double)tiers,
                tierY = y - h * (1 - t),
                toRight = w * Math.Pow(t, .85) * Between(.78, 1.15),
                toLeft = w * Math.Pow(t, .85) * Between(.78, 1.15),
                middle = x + lean * (1 - t);
            right.Add(Xy(middle + toRight, tierY + h * .02));
            // A notch drawn in to 45 percent of the width parts this tier from the next. The
            // lowest tier has none, as the outline crosses to the other side there.
            if (i < tiers)
                right.Add(Xy(middle + toRight * .45, tierY - h * .012));
            left.Add(Xy(middle - toLeft, tierY + h * .02));
            if (i < tiers)
                left.Add(Xy(middle - toLeft * .45, tierY - h * .012));
            // The lit patch reaches up almost one tier, and it reuses toLeft so that its outer
            // corner meets the outline exactly.
            double above = tierY - h / tiers * .95;
            lit.Append(
                $"M{Xy(middle - toLeft, tierY + h * .02)}L{Xy(middle - toLeft * .22, above)}L{Xy(middle + toLeft * .05, tierY - h / tiers * .35)}L{Xy(middle - toLeft * .42, tierY - h * .01)}Z"
            );
        }
        // Both sides were gathered from the top down. Turning the left one round lets the outline
        // run down the right and back up to the tip; otherwise it would cross itself.
        left.Reverse();
        crown.Append($"M{Xy(x + lean, y - h)}L{string.Join("L", right)}L{string.Join("L", left)}Z");
    }

    /// <summary>Single conifers at chosen places, for the near shore.</summary>
    public void Trees(string dark, string lit, double litAlpha, params (double X, double Y, double Height)[] at)
    {
        StringBuilder crowns = new(),
            lights = new(),
            trunks = new();
        foreach (var t in at)
        {
            // A height of 200 gives a trunk 5.6 wide and 60 high. The crown starts 14 above the
            // ground and is 186 tall, so its tip stands exactly 200 above Y and it hides the upper
            // trunk.
            trunks.Append(
                $"M{Xy(t.X - t.Height * .014, t.Y)}h{Num(t.Height * .028)}v{Num(-t.Height * .3)}h{Num(-t.Height * .028)}Z"
            );
            Conifer(crowns, lights, t.X, t.Y - t.Height * .07, t.Height * .93, t.Height * .2);
        }
        Path(trunks, dark);
        Path(crowns, dark);
        Path(lights, lit, litAlpha);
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
        Ground(top, foot, x0, x1, 12, shade);
        const int Rows = 6;
        for (int row = 0; row < Rows; row++)
        {
            // Fresh builders for each row: the crowns of one row merge tone by tone, while the
            // next row is laid over them as a whole.
            StringBuilder below = new(),
                dark = new(),
                body = new(),
                light = new();
            double t = row / (Rows - 1.0);
            for (int i = 0; i < count / Rows; i++)
            {
                // The clamp keeps the crown's centre between the upper edge and 96 percent of the
                // way to the foot.
                double x = Between(x0, x1),
                    y0 = top(x),
                    y = y0 + (foot - y0) * Math.Clamp(t * .9 + Jitter(.09), 0, .96),
                    s = size * Between(.7, 1.5);
                Puff(below, x, y + s * .2, s * 1.08, s * .8);
                for (int k = 0; k < 13; k++)
                {
                    // The square root spreads the dabs evenly over the disc; a plain random reach
                    // would crowd them in the middle. As y grows downwards, negative dx and dy
                    // raise bright: at dx = -.5s and dy = -.4s it is .7 before jitter, well into
                    // the light tone. Far rows get up to .25 extra.
                    double angle = Between(-Math.PI, Math.PI),
                        reach = Math.Sqrt(Between(0, 1)),
                        dx = Math.Cos(angle) * reach * s,
                        dy = Math.Sin(angle) * reach * s * .72,
                        bright = -(dx * .6 + dy) / s + Jitter(.3) + .25 * (1 - t);
                    Dab(
                        bright > .34 ? light
                            : bright > -.25 ? body
                            : dark,
                        x + dx,
                        y + dy,
                        s * Between(.20, .36),
                        angle
                    );
                }
            }
            Path(below, Mix(shade, mid, .12 * t));
            Path(dark, Mix(shade, mid, .45));
            Path(body, mid);
            Path(light, lit, .9);
        }
    }

    void Dab(StringBuilder d, double x, double y, double l, double an)
    {
        // The leaf runs from (x - c, y - s) to (x + c, y + s) between two curves. The added l * .3
        // tips it, so even at angle 0 its right end hangs lower.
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
        StringBuilder blades = new(),
            litBlades = new(),
            heads = new();
        for (int i = 0; i < count; i++)
        {
            // Blade widths are meant for a height of 260 and scale with h, so a reed of 130 has
            // blades half as wide.
            double x = Between(x0, x1),
                l = h * Between(.45, 1.1),
                bend = Jitter(l * .28) + l * .06,
                w = Between(2.4, 5.5) * h / 260,
                tipX = x + bend,
                tipY = y - l;
            (i % 3 == 0 ? litBlades : blades).Append(
                $"M{Xy(x - w, y)}Q{Xy(x - w * .7 + bend * .2, y - l * .6)} {Xy(tipX, tipY)}Q{Xy(x + w * .9 + bend * .2, y - l * .58)} {Xy(x + w, y)}Z"
            );
            // Indexes 4, 13, 22 and so on carry a head. None of them divides by three, so heads
            // sit on dark blades only, and the lit blades painted last may pass in front.
            if (i % 9 == 4)
            {
                double k = h / 260;
                heads.Append(
                    $"M{Xy(tipX - 5 * k, tipY + 4)}q{Xy(5 * k, -9 * k)} {Xy(10 * k, 0)}l{Xy(-1 * k, 40 * k)}q{Xy(-4 * k, 6 * k)} {Xy(-8 * k, 0)}Z"
                );
            }
        }
        Path(blades, dark);
        Path(heads, head);
        Path(litBlades, lit, .85);
    }

    /// <summary>
    /// The trunk bends from x to a crown shifted sideways by lean and h higher, where eleven fronds
    /// fan out. h must not be zero, as the frond directions are divided by their length.
    /// </summary>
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
        double crownX = x + lean,
            crownY = y - h,
            w = h * .022;
        StringBuilder stem = new(),
            stemLight = new(),
            fronds = new(),
            litFronds = new();
        stem.Append(
            $"M{Xy(x - w * 1.5, y)}C{Xy(x - w, y - h * .4)} {Xy(crownX - lean * .25 - w, crownY + h * .3)} {Xy(crownX - w * .7, crownY)}L{Xy(crownX + w * .7, crownY)}C{Xy(crownX - lean * .25 + w, crownY + h * .3)} {Xy(x + w * 1.3, y - h * .4)} {Xy(x + w * 1.9, y)}Z"
        );
        // Repeats the left edge of the stem and comes back along a nearer right edge. A change to
        // the stem's left curve must be made here too, or the light strip leaves the trunk.
        stemLight.Append(
            $"M{Xy(x - w * 1.5, y)}C{Xy(x - w, y - h * .4)} {Xy(crownX - lean * .25 - w, crownY + h * .3)} {Xy(crownX - w * .7, crownY)}L{Xy(crownX - w * .2, crownY)}C{Xy(crownX - lean * .25 - w * .3, crownY + h * .3)} {Xy(x - w * .2, y - h * .4)} {Xy(x - w * .3, y)}Z"
        );
        // The angles sweep the upper half from right to left; the sixth frond points nearly
        // straight up. Droop grows with the square of the way along the rib, and an upright frond
        // gets only half of it.
        for (int i = 0; i < 11; i++)
        {
            // a frond is a drooping rib with leaflets on both sides
            double angle = -Math.PI * (.04 + .92 * i / 10) + Jitter(.08),
                length = h * Between(.36, .48),
                droop = h * Between(.16, .30) * (1 - .5 * Math.Abs(Math.Sin(angle)));
            (double X, double Y) At(double s) =>
                (crownX + Math.Cos(angle) * length * s, crownY + Math.Sin(angle) * length * s * .8 + droop * s * s);
            var frond = i % 2 == 0 ? fronds : litFronds;
            const int Leaflets = 13;
            for (int k = 1; k < Leaflets; k++)
            {
                double s = k / (double)Leaflets;
                var p = At(s);
                var q = At(s + .06);
                // Leaflets are longest a little before the middle of the rib and shrink to about
                // .3 of that near the tip.
                double l = length * .25 * Math.Sin(Math.PI * Math.Min(1, s * .85 + .12)),
                    dx = q.X - p.X,
                    dy = q.Y - p.Y,
                    m = Math.Sqrt(dx * dx + dy * dy);
                // Made a unit vector, (dx, dy) points along the rib and (-dy, dx) across it; side
                // picks which flank the leaflet grows on.
                dx /= m;
                dy /= m;
                foreach (int side in new[] { -1, 1 })
                    frond.Append(
                        $"M{Xy(p.X, p.Y)}L{Xy(p.X + dx * l * .8 - dy * l * .55 * side, p.Y + dy * l * .8 + dx * l * .55 * side + l * .35)}L{Xy(q.X, q.Y)}Z"
                    );
            }
        }
        Path(stem, trunk);
        Path(stemLight, trunkLit, .8);
        Path(fronds, leaf);
        Path(litFronds, leafLit);
    }
}
