/*
 * Draws animals, a great tree, lianas, water lilies and rays of light as SVG. Heron, Macaw and
 * Dolphin are fixed outlines around their own (0, 0), which Figure places through Within; their
 * size is a scale factor. The other methods work out their points directly on the sheet, and there
 * sizes are lengths in units. Text goes into the shared body in the order of the calls, so later
 * shapes cover earlier ones.
 */
using System.Globalization;
using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>What lives in a fishery, and the trees it lives in.</summary>
public sealed partial class Scenery
{
    /// <summary>Shapes that were drawn around (0, 0), put anywhere in any size.</summary>
    public void Figure(double x, double y, double size, bool flip, params (string Shape, string Fill)[] shapes) =>
        Within(
            x,
            y,
            size,
            () =>
            {
                // The pairs are painted in the order given, so the hindmost shape comes first.
                foreach (var (shape, fill) in shapes)
                    Path(new StringBuilder(shape), fill);
            },
            flip
        );

    /// <summary>What is drawn meanwhile has its (0, 0) here.</summary>
    public void Within(double x, double y, double size, Action draw, bool flip = false)
    {
        // Shapes are scaled around their own (0, 0) and then moved to (x, y). flip negates only
        // the horizontal scale, which mirrors left and right: a flipped size of .5 gives
        // scale(-0.5 0.5).
        body.Append($"<g transform=\"translate({Xy(x, y)}) scale({Num3(flip ? -size : size)} {Num3(size)})\">\n");
        // draw must append to this same body, between the opening and the closing tag. Calls may
        // be nested, and their scales then multiply.
        draw();
        body.Append("</g>\n");
    }

    /// <summary>
    /// The invariant culture keeps the decimal point that SVG needs, where some cultures would
    /// write a comma. Three decimals remain: .12345 becomes 0.123, and a scale under .0005 becomes
    /// 0, which hides the figure.
    /// </summary>
    static string Num3(double v) => v.ToString("0.###", CultureInfo.InvariantCulture);

    /// <summary>Gulls from far away: wings up, level or down.</summary>
    public void Gulls(double x, double y, double wide, double high, double size, int count, string colour, string lit)
    {
        StringBuilder wings = new(),
            light = new();
        for (int i = 0; i < count; i++)
        {
            // lift raises both wing tips above the body, or lowers them when negative, and bank
            // tips the bird by moving them opposite ways: with lift 5 and bank 2 the left tip is 3
            // above the body and the right one 7.
            double cx = x + Jitter(wide / 2),
                cy = y + Jitter(high / 2),
                s = size * Between(.5, 1.2),
                lift = Between(-.35, .75) * s,
                bank = Jitter(.3) * s;
            wings.Append(
                $"M{Xy(cx - s, cy - lift + bank)}Q{Xy(cx - s * .4, cy - lift * .8 - s * .22)} {Xy(cx, cy)}Q{Xy(cx + s * .4, cy - lift * .8 - s * .22)} {Xy(cx + s, cy - lift - bank)}Q{Xy(cx + s * .4, cy - lift * .6)} {Xy(cx, cy + s * .2)}Q{Xy(cx - s * .4, cy - lift * .6)} {Xy(cx - s, cy - lift + bank)}Z"
            );
            // A sliver along the left wing's upper edge. It reuses the points of that edge, so
            // change both paths together.
            light.Append(
                $"M{Xy(cx - s, cy - lift + bank)}Q{Xy(cx - s * .4, cy - lift * .8 - s * .22)} {Xy(cx, cy)}Q{Xy(cx - s * .4, cy - lift * .75 - s * .1)} {Xy(cx - s, cy - lift + bank)}Z"
            );
        }
        Path(wings, colour);
        Path(light, lit);
    }

    /// <summary>
    /// (x, y) lies at the feet and the bill points left unless flipped. The outline is about 200
    /// units tall, so a size of .5 makes a bird of about 100.
    /// </summary>
    public void Heron(double x, double y, double size, bool flip = false) =>
        Figure(
            x,
            y,
            size,
            flip,
            ("M-6 0L-3 -62H1L0 0ZM14 2L8 -60H12L19 2Z", "#4A4234"),
            ("M-34 -96Q-14 -116 22 -104Q56 -92 86 -44Q60 -58 34 -56Q4 -48 -16 -62Q-34 -74 -34 -96Z", "#7C93A4"),
            ("M-34 -96Q-14 -116 22 -104Q40 -98 56 -82Q20 -92 -6 -88Q-26 -84 -34 -96Z", "#C6D6DE"),
            ("M34 -70Q62 -66 92 -40Q66 -48 40 -52Z", "#2C3A48"),
            (
                "M-34 -98Q-62 -118 -44 -146Q-28 -166 -34 -184Q-38 -194 -28 -198Q-14 -200 -14 -186Q-10 -162 -28 -140Q-40 -122 -18 -104L-20 -78Q-34 -84 -34 -98Z",
                "#E9F0F0"
            ),
            (
                "M-30 -150Q-22 -164 -25 -178L-21 -178Q-16 -162 -26 -146ZM-40 -120Q-38 -108 -26 -98L-24 -90Q-42 -102 -43 -120Z",
                "#2C3A48"
            ),
            ("M-32 -192L-86 -178L-33 -183Z", "#E9A83A"),
            ("M-34 -194Q-22 -202 -8 -192L16 -178Q-8 -184 -20 -190Z", "#1E2A36"),
            ("M-29 -192a3 3 0 1 0 .1 0Z", "#FFD23C")
        );

    /// <summary>A macaw that sits; its tail hangs below the branch.</summary>
    public void Macaw(double x, double y, double size, bool flip, string coat, string wing, string tip)
    {
        string shade = Mix(coat, "#200A14", .45),
            lit = Mix(coat, "#FFF0D0", .4);
        // (x, y) is the perch: the head reaches 112 above it and the tail 104 below. The tail
        // comes first, so that the body covers its root.
        Figure(
            x,
            y,
            size,
            flip,
            ("M4 -8L20 104L26 104L28 0ZM14 -6L34 88L38 86L32 -4Z", shade),
            ("M10 10L24 96L28 60Z", tip),
            ("M-18 -92Q0 -112 18 -96Q38 -70 36 -30Q32 4 10 8Q-16 2 -22 -36Q-26 -70 -18 -92Z", coat),
            ("M-18 -92Q-4 -108 10 -102Q-12 -86 -12 -50Q-12 -20 2 4Q-18 -4 -22 -36Q-26 -70 -18 -92Z", lit),
            ("M6 -78Q34 -74 40 -30Q40 8 32 30Q10 4 6 -30Z", wing),
            ("M8 -56Q24 -54 37 -40Q39 -50 32 -64Q20 -76 6 -78Z", "#FFD23C"),
            ("M30 28Q38 6 38 -16L31 -8Q31 10 24 20Z", Mix(wing, "#061428", .5)),
            ("M-20 -94Q-14 -112 4 -110Q16 -102 12 -90Q0 -78 -14 -82Z", "#FFF6E6"),
            ("M-22 -98Q-42 -94 -38 -70Q-34 -76 -20 -78Q-12 -88 -22 -98Z", "#2A2626"),
            ("M-22 -98Q-36 -96 -38 -80Q-30 -88 -19 -88Z", "#E9DCC0"),
            ("M-6 -100a4.5 4.5 0 1 0 .1 0Z", "#FFE27A"),
            ("M-6 -98a2.5 2.5 0 1 0 .1 0Z", "#120E14")
        );
    }

    /// <summary>
    /// (x, y) lies inside the body, the snout points left unless flipped, and the outline is 222
    /// units long at size 1.
    /// </summary>
    public void Dolphin(double x, double y, double size, bool flip = false) =>
        Figure(
            x,
            y,
            size,
            flip,
            (
                "M-104 14Q-92 0 -76 -6Q-66 -28 -30 -36Q-8 -40 6 -38Q10 -58 30 -64Q24 -46 30 -32Q66 -18 88 16Q108 14 118 30Q100 28 92 32Q92 46 104 56Q86 54 80 32Q48 0 4 -4Q-40 -4 -72 10Q-92 18 -104 14Z",
                "#34506A"
            ),
            ("M-102 14Q-90 12 -74 6Q-40 -10 4 -8Q44 -4 76 28Q40 6 -4 6Q-44 6 -72 12Q-92 18 -102 14Z", "#D3E4EA"),
            ("M-70 -10Q-58 -28 -30 -32Q0 -36 30 -28Q0 -30 -28 -24Q-54 -18 -70 -10Z", "#8FB4C8"),
            ("M-30 -2Q-24 20 -4 30Q-8 12 -10 -4Z", "#243A50")
        );

    /// <summary>A forest giant that stands in the water on roots like boards.</summary>
    public void Giant(double x, double top, double foot, double width, string shade, string mid, string lit)
    {
        StringBuilder trunk = new(),
            dark = new(),
            light = new();
        // w is half the width, and foot must lie below top. The trunk is .8 w to each side at the
        // top but flares to 2.6 w and 2.7 w at the foot: a width of 100 stands on 265.
        double w = width / 2,
            h = foot - top;
        trunk.Append(
            $"M{Xy(x - w * .8, top)}C{Xy(x - w * .7, top + h * .5)} {Xy(x - w, top + h * .78)} {Xy(x - w * 2.6, foot)}L{Xy(x + w * 2.7, foot)}C{Xy(x + w * 1.1, top + h * .8)} {Xy(x + w * .8, top + h * .5)} {Xy(x + w * .8, top)}Z"
        );
        dark.Append(
            $"M{Xy(x + w * .1, top)}C{Xy(x + w * .2, top + h * .5)} {Xy(x + w * .3, top + h * .8)} {Xy(x + w * .5, foot)}L{Xy(x + w * 2.7, foot)}C{Xy(x + w * 1.1, top + h * .8)} {Xy(x + w * .8, top + h * .5)} {Xy(x + w * .8, top)}Z"
        );
        for (int i = 0; i < 26; i++)
        {
            // The fifth power keeps the bark marks narrow along the trunk and widens them only
            // over the roots: spread is 1.05 at t .5 and 2.24 at .95. Marks left of the middle are
            // lit, the others join the dark side.
            double t = Between(0, .95),
                spread = 1 + Math.Pow(t, 5) * 1.6,
                px = x + Jitter(w * .75) * spread,
                py = top + h * t,
                l = h * Between(.03, .10),
                s = width * Between(.02, .06);
            (px < x ? light : dark).Append(
                $"M{Xy(px, py)}L{Xy(px + s, py + l * .5)}L{Xy(px + (px - x) * .12, py + l)}L{Xy(px - s, py + l * .4)}Z"
            );
        }
        Path(trunk, mid);
        Path(dark, shade, .8);
        Path(light, lit, .6);
    }

    /// <summary>Lianas between two heights, some of them in loops.</summary>
    public void Lianas(double x0, double x1, double top, double length, int count, string colour, string leaf)
    {
        StringBuilder stems = new(),
            leaves = new();
        for (int i = 0; i < count; i++)
        {
            // Every third liana is a loop: it ends 40 to 130 further right, but not past x1, and
            // comes back up to .15 of its length. The others hang free and end at their full
            // length, moved by sway.
            double x = Between(x0, x1),
                l = length * Between(.35, 1),
                sway = Jitter(l * .22),
                w = Between(1.5, 3.5),
                end = i % 3 == 0 ? Math.Min(x1, x + Between(40, 130)) : x + sway,
                low = i % 3 == 0 ? top + l * .15 : top + l;
            stems.Append(
                $"M{Xy(x, top)}C{Xy(x + sway, top + l * .7)} {Xy(end - sway * .4, top + l * 1.05)} {Xy(end, low)}L{Xy(end + w, low)}C{Xy(end - sway * .4 + w * 2, top + l * 1.05 + w)} {Xy(x + sway + w * 2, top + l * .7)} {Xy(x + w, top)}Z"
            );
            for (int k = 1; k < 7; k++)
            {
                // Six leaves per stem, on a simpler curve near the stem's own: the last, at t 6/7,
                // hangs at about .89 of the length.
                double t = k / 7.0,
                    px = x + (end - x) * t * t + sway * Math.Sin(t * Math.PI) * .6,
                    py = top + l * Math.Sin(t * 1.4) * .95;
                Dab(leaves, px + Jitter(5), py, Between(5, 11), Jitter(2));
            }
        }
        Path(stems, colour);
        Path(leaves, leaf, .9);
    }

    /// <summary>Leaves as large as tables, with a rim, and here and there a flower.</summary>
    public void Lilies(params (double X, double Y, double Size, bool Flower)[] at)
    {
        // Leaves are painted in the order given, so where two overlap the later one lies on top.
        foreach (var (x, y, s, flower) in at)
        {
            // An ellipse needs two half arcs, as an SVG arc that ends where it starts draws
            // nothing. The leaf is seen flat: a Size of 100 makes it 200 wide and 50 high.
            string Oval(double dx, double dy, double rx, double ry) =>
                $"M{Xy(x + dx - rx, y + dy)}A{Xy(rx, ry)} 0 0 1 {Xy(x + dx + rx, y + dy)}A{Xy(rx, ry)} 0 0 1 {Xy(x + dx - rx, y + dy)}Z";
            Shape(Oval(6, s * .07, s * 1.02, s * .27), "#140F08", .45);
            Shape(Oval(0, s * .035, s, s * .26), "#7A3A2E");
            Shape(Oval(0, -s * .01, s, s * .25), "#B9C86A");
            Shape(Oval(0, s * .012, s * .93, s * .215), "#3F7A3C");
            Shape(Oval(-s * .12, -s * .01, s * .72, s * .15), "#7DAA4A", .6);
            var veins = new StringBuilder();
            for (int i = 0; i < 14; i++)
            {
                double a = i / 14.0 * Math.Tau;
                veins.Append(
                    $"M{Xy(x, y)}L{Xy(x + Math.Cos(a) * s * .9, y + Math.Sin(a) * s * .2)}L{Xy(x + Math.Cos(a + .05) * s * .9, y + Math.Sin(a + .05) * s * .2)}Z"
                );
            }
            Path(veins, "#D9E08A", .55);
            if (!flower)
                continue;
            for (int ring = 0; ring < 3; ring++)
            {
                var petals = new StringBuilder();
                for (int i = 0; i < 9; i++)
                {
                    // Three rings of nine petals, each ring turned by half a petal, 20 degrees, to
                    // fill the gaps of the one before. They shrink and rise inwards: for s 100 the
                    // radii are 30, 22 and 14.
                    double a = (i + ring * .5) / 9 * Math.Tau,
                        r = s * (.30 - ring * .08),
                        px = x + s * .2 + Math.Cos(a) * r,
                        py = y - s * (.08 + ring * .05) + Math.Sin(a) * r * .42 - ring * 4;
                    petals.Append(
                        $"M{Xy(x + s * .2, y - s * .04)}Q{Xy(px - r * .25, py - r * .3)} {Xy(px, py)}Q{Xy(px + r * .25, py - r * .1)} {Xy(x + s * .2, y - s * .04)}Z"
                    );
                }
                Path(
                    petals,
                    ring switch
                    {
                        0 => "#F29AB8",
                        1 => "#FBD3DE",
                        _ => "#FFF8F0",
                    }
                );
            }
        }
    }

    /// <summary>Broad rays of light that fall from the upper left through mist.</summary>
    public void Rays(double x, double y, double length, int count, string colour, double alpha)
    {
        for (int i = 0; i < count; i++)
        {
            // Angles start at 28 degrees and stay below 78 but for the jitter: five rays aim at
            // 28, 38, 48, 58 and 68. As y grows downwards, they point down to the right.
            double a = (28 + 50.0 * i / count + Jitter(3)) * Math.PI / 180,
                w = Between(.05, .13),
                l = length * Between(.75, 1.1);
            // The gradient is centred on the source with the ray's own length as radius, so each
            // ray fades out exactly at its end.
            string fill = Round(x, y, l, (0, colour, 1), (.35, colour, .8), (1, colour, 0));
            Shape(
                $"M{Xy(x, y)}L{Xy(x + Math.Cos(a) * l, y + Math.Sin(a) * l)}L{Xy(x + Math.Cos(a + w) * l, y + Math.Sin(a + w) * l)}Z",
                fill,
                alpha * Between(.5, 1)
            );
        }
    }
}
