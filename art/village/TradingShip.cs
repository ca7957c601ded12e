/*
 * Draws a merchant ship as a stack of filled vector paths, placed sideways by fixed numbers and in
 * height from the line of the water. Draw paints from back to front: reflection, masts and ropes,
 * cabin, hull, cargo, lantern and foam. Later parts hide the ends of earlier ones, so moving a
 * call changes what is seen. The look number adds masts, height and cargo, while hull and cabin
 * stay as they are. Y grows downwards, so a value taken from foot lies above the water.
 */
using Tarnhook.Tools.Art.Fisheries;

namespace Tarnhook.Tools.Art.Village;

/// <summary>The guest in the bay: a merchant that gets another mast with each of its looks.</summary>
static class TradingShip
{
    const string Hull = "#A8452E",
        Shade = "#5E2420",
        Cream = "#F6E4BC",
        Wood = "#8A5A34",
        Dark = "#3E2A22",
        Sail = "#FFF3D6",
        SailShade = "#D9BE92";

    /// <param name="foot">The line of the water.</param>
    public static void Draw(Scenery s, int look, double foot)
    {
        double deck = foot - 92;
        // its mirror image
        s.Shape(
            $"M78 {foot - 4}Q270 {foot + 26} 470 {foot - 6}Q420 {foot + 24} 280 {foot + 26}T78 {foot - 4}Z",
            "#0D3640",
            .8
        );
        // Masts come by threshold: look 1 has the main mast alone, look 2 gains this one, 250 + 24
        // = 274 high, and look 3 gives it a flag and adds the mast by the cabin.
        if (look > 1)
            Mast(s, 392, deck, 250 + look * 12, 62, look > 2 ? "#2E9CB8" : null);
        // It stands 50 above the deck because the cabin, painted later, still covers its foot
        // there.
        if (look > 2)
            Mast(s, 136, deck - 50, 214, 52, "#FFC23C");
        Mast(s, 258, deck, 306 + look * 14, 82, "#E8482A");
        // Both ropes leave the mast at foot - 382 whatever the look. The mast's top is at foot -
        // 412 for look 1 and 14 higher with each further look, so the ropes stay below it.
        Rope(s, 258, deck - 290, 500, foot - 134);
        Rope(s, 258, deck - 290, 62, foot - 176);
        Castle(s, foot);
        Body(s, foot);
        // what it has brought
        s.Barrel(214, deck + 3, 32);
        s.Barrel(236, deck + 4, 30);
        Crate(s, 300, deck + 3, 30);
        Crate(s, 334, deck + 3, 26);
        // Rests on the two crates before it: its foot at foot - 117 falls between their tops, foot
        // - 119 and foot - 115.
        Crate(s, 316, deck - 25, 24);
        if (look > 1)
            s.Barrel(428, deck - 2, 30);
        s.Lantern(58, foot - 174, 26);
        Foam(s, foot);
    }

    static void Body(Scenery s, double foot)
    {
        string side =
            $"M50 {foot - 118}Q90 {foot - 92} 170 {foot - 88}H376Q448 {foot - 94} 520 {foot - 138}Q500 {foot - 58} 452 {foot}Q270 {foot + 10} 92 {foot}Q60 {foot - 52} 50 {foot - 118}Z";
        s.Shape(side, s.Vertical(foot - 130, foot, (0, "#C9583A", 1), (.5, Hull, 1), (1, Shade, 1)));
        // Three plank seams that follow the narrowing hull: from i = 1 to 3 the left end moves
        // from 62 to 78 and the right end from 495 to 469. Each is a closed strip 3 to 4 thick,
        // since a shape is filled and a bare line would have no area.
        for (int i = 1; i < 4; i++)
            s.Shape(
                $"M{54 + i * 8} {foot - 104 + i * 25}Q160 {foot - 74 + i * 20} 270 {foot - 72 + i * 20}T{508 - i * 13} {foot - 116 + i * 30}l-1 3Q400 {foot - 66 + i * 20} 270 {foot - 68 + i * 20}T{54 + i * 8} {foot - 101 + i * 25}Z",
                Shade,
                .55
            );
        // the rail in the light
        s.Shape(
            $"M48 {foot - 122}Q90 {foot - 98} 170 {foot - 94}H376Q448 {foot - 100} 524 {foot - 146}l-3 13Q448 {foot - 86} 376 {foot - 82}H170Q90 {foot - 84} 50 {foot - 108}Z",
            Cream
        );
        s.Shape(
            $"M170 {foot - 84}H376Q448 {foot - 88} 518 {foot - 130}l-1 5Q448 {foot - 82} 376 {foot - 78}H170Z",
            Dark,
            .4
        );
        // the bowsprit
        s.Shape($"M486 {foot - 120}L556 {foot - 164}l2 5L494 {foot - 112}Z", Wood);
        for (int i = 0; i < 5; i++)
        {
            double x = 168 + i * 54;
            s.Disc(x, foot - 55, 8.5, Dark);
            // The light is set a little up and left in its dark disc, which leaves the rim thicker
            // at the lower right.
            s.Disc(x - .8, foot - 55.6, 6, "#FFCE74");
        }
    }

    /// <summary>Where its captain lives.</summary>
    static void Castle(Scenery s, double foot)
    {
        s.Shape($"M46 {foot - 112}L38 {foot - 172}H158L164 {foot - 86}Q90 {foot - 92} 46 {foot - 112}Z", "#B9703E");
        s.Shape($"M112 {foot - 172}H158L164 {foot - 86}L118 {foot - 92}Z", "#7C4528");
        s.Shape($"M30 {foot - 180}H166v10H32Z", Cream);
        s.Shape(
            $"M34 {foot - 198}H40v20H34ZM62 {foot - 198}h5v20h-5ZM90 {foot - 198}h5v20h-5ZM118 {foot - 198}h5v20h-5ZM148 {foot - 198}h6v20h-6ZM32 {foot - 202}H158v6H32Z",
            Wood
        );
        for (int i = 0; i < 3; i++)
        {
            double x = 52 + i * 36;
            s.Shape($"M{x} {foot - 122}V{foot - 150}Q{x + 10} {foot - 164} {x + 20} {foot - 150}V{foot - 122}Z", Dark);
            s.Shape(
                $"M{x + 3} {foot - 125}V{foot - 149}Q{x + 10} {foot - 159} {x + 17} {foot - 149}V{foot - 125}Z",
                "#FFD684"
            );
            // The upright bar ends at foot - 156, past the top of the pane's arch (foot - 154) but
            // within the frame's (foot - 157).
            s.Shape($"M{x + 9} {foot - 125}V{foot - 156}h2.4V{foot - 125}ZM{x + 3} {foot - 141}h14v2.4h-14Z", Dark);
        }
    }

    static void Mast(Scenery s, double x, double foot, double high, double half, string? flag)
    {
        double top = foot - high;
        s.Shape($"M{x - 6} {foot + 8}L{x - 3} {top}h6L{x + 6} {foot + 8}Z", Dark);
        s.Shape($"M{x - 6} {foot + 8}L{x - 3} {top}h3L{x} {foot + 8}Z", "#B98850");
        // The two sails share the mast by fractions of its height: the upper fills .09 to .32 and
        // this one .34 to .80. On a mast of 320 that is about 29 to 102 and 109 to 256, so they
        // don't touch.
        Canvas(s, x, top + high * .34, half, high * .46);
        Canvas(s, x, top + high * .09, half * .74, high * .23);
        if (flag != null)
            s.Flag(x, top + 2, 22, flag);
    }

    /// <summary>A sail that the evening wind has just filled.</summary>
    static void Canvas(Scenery s, double x, double y, double half, double high)
    {
        // Both side edges bow to the right, which makes the wind seem to blow that way. The
        // invariant culture keeps a point in the fractions, as a comma would separate two numbers
        // in a path.
        string outline = FormattableString.Invariant(
            $"M{x - half} {y}H{x + half}Q{x + half * 1.34:0.#} {y + high * .5:0.#} {x + half * 1.12:0.#} {y + high:0.#}Q{x + half * .2:0.#} {y + high * .84:0.#} {x - half * 1.02:0.#} {y + high:0.#}Q{x - half * .74:0.#} {y + high * .5:0.#} {x - half} {y}Z"
        );
        s.Shape(outline, s.Vertical(y, y + high, (0, Sail, 1), (.6, "#FBE6BC", 1), (1, SailShade, 1)));
        s.Shape(
            FormattableString.Invariant(
                $"M{x + half * .5:0.#} {y}H{x + half}Q{x + half * 1.34:0.#} {y + high * .5:0.#} {x + half * 1.12:0.#} {y + high:0.#}L{x + half * .66:0.#} {y + high * .93:0.#}Q{x + half * .86:0.#} {y + high * .5:0.#} {x + half * .5:0.#} {y}Z"
            ),
            SailShade,
            .75
        );
        // The seams stop at .91 of the height because the sail's lower edge arches up to .92 in
        // its middle; longer ones would hang out below the cloth.
        foreach (double at in (double[])[-.34, .1])
            s.Shape(
                FormattableString.Invariant(
                    $"M{x + half * at:0.#} {y}h2Q{x + half * (at + .22):0.#} {y + high * .5:0.#} {x + half * (at + .06):0.#} {y + high * .91:0.#}h-2Q{x + half * (at + .2):0.#} {y + high * .5:0.#} {x + half * at:0.#} {y}Z"
                ),
                SailShade,
                .8
            );
        // The yard is painted last to cover the straight upper edge of the sail, from 5 above it
        // to 1 below.
        s.Shape(FormattableString.Invariant($"M{x - half - 10} {y - 5}H{x + half + 10}v6H{x - half - 10}Z"), Wood);
    }

    static void Rope(Scenery s, double x0, double y0, double x1, double y1) =>
        s.Shape(FormattableString.Invariant($"M{x0} {y0}L{x1} {y1}h2L{x0 + 1.6} {y0}Z"), Dark, .7);

    static void Crate(Scenery s, double x, double foot, double size)
    {
        s.Shape(FormattableString.Invariant($"M{x} {foot}v{-size}h{size}v{size}Z"), Wood);
        s.Shape(FormattableString.Invariant($"M{x + 3} {foot - 3}v{-size + 6}h{size - 6}v{size - 6}Z"), "#D9A565");
        s.Shape(
            FormattableString.Invariant($"M{x + 3} {foot - 3}L{x + size - 7} {foot - size + 3}h4L{x + 7} {foot - 3}Z"),
            Wood
        );
    }

    static void Foam(Scenery s, double foot)
    {
        // Each entry is the left end, the width and the distance below the water line, since up is
        // added to foot.
        foreach (
            var (x, wide, up) in ((double, double, double)[])
                [
                    (70, 60, 1),
                    (140, 84, 5),
                    (246, 96, 7),
                    (356, 80, 5),
                    (440, 46, 0),
                    (110, 40, 12),
                    (300, 60, 15),
                    (400, 50, 13),
                ]
        )
            s.Shape(
                FormattableString.Invariant($"M{x} {foot + up}q{wide / 2} -5 {wide} 0q{-wide / 2} 4 {-wide} 0Z"),
                "#EAF6E4",
                .75
            );
    }
}
