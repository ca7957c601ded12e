/*
 * Paints a misty jungle scene into one Scenery and hands it back to the caller. Draw works from
 * back to front: a Layer call opens the layer that the calls after it fill, and later shapes cover
 * earlier ones. Trees of the middle distance stand on a waterline at y 506 or 507, while the near
 * plants are rooted far lower, from about 920 down. Macaws draws with the same Scenery, so it
 * lands in whatever layer is open when it runs.
 */
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Morning in the flooded forest: rays through the mist, giants on board roots, macaws over great lily leaves.</summary>
static class Jungle
{
    public static Scenery Draw()
    {
        var s = new Scenery(71);

        s.Layer("sky");
        s.Fill(
            s.Vertical(0, 520, (0, "#6E9C8E", 1), (.4, "#B4CDA6", 1), (.75, "#F3E8B8", 1), (1, "#FFF1C4", 1)),
            0,
            520
        );
        // The centre and radius stand both in the disc and in its gradient, and the last stop has
        // opacity 0, so the glow dies out just at the rim. Change one set alone and a hard edge
        // may show.
        s.Disc(
            800,
            190,
            820,
            s.Round(800, 190, 820, (0, "#FFFDE6", 1), (.14, "#FFF6CC", .8), (.5, "#FFF0B8", .3), (1, "#FFF0B8", 0))
        );

        s.Layer("clouds");
        s.Cloud(1300, 150, 1300, 70, "#A9C2B0", "#E6E8C8", "#FFFBE0", .55, 60);

        s.Layer("far");
        s.Foliage(
            Slope((0, 240), (300, 290), (620, 352), (900, 392), (1180, 372), (1500, 300), (1860, 250), (2200, 210)),
            504,
            0,
            W,
            17,
            900,
            "#8CB39C",
            "#A9C8A2",
            "#DDE7B6"
        );
        // Laid between the two ridges, so that this mist pales the far one alone. The nearer ridge
        // is lower, 330 against 240 at x 0, which leaves a band of 90 in sight behind it.
        s.Mist(504, 300, "#F6F0C8", .85);
        s.Foliage(
            Slope((0, 330), (360, 380), (700, 442), (1000, 462), (1300, 440), (1700, 350), (2200, 300)),
            504,
            0,
            W,
            15,
            700,
            "#5E8F76",
            "#86B084",
            "#D3E09C"
        );
        s.Mist(506, 150, "#F9F2CE", .9);

        s.Layer("mid");
        const string Bark = "#A88E6A",
            BarkLit = "#F2E0B4",
            BarkDark = "#4E4030";
        Leaves deep = new("#0E3426", "#256A3A", "#8EC456"),
            fresh = new("#1A4A2A", "#3F9044", "#CDE870"),
            blue = new("#0E3A36", "#2A7460", "#94D0A0"),
            olive = new("#2E3E1A", "#6A8436", "#DCE082");
        foreach (var (x, top, width) in new[] { (560, 230, 30), (1470, 214, 34), (1640, 176, 28) })
        {
            // The trunk comes first, as lianas and crowns hang over it at offsets from x and top.
            // For 560 and 230 the lianas span x 470 to 650 at y 264, and the fresh crown sits last
            // and highest at y 216.
            s.Giant(x, top, 506, width, BarkDark, Bark, BarkLit);
            s.Lianas(x - 90, x + 90, top + 34, 200, 8, "#5E5A34", "#86AA4A");
            s.Crown(x - 66, top + 12, 66, 44, deep);
            s.Crown(x + 70, top + 6, 70, 46, blue);
            s.Crown(x, top - 14, 92, 56, fresh);
        }
        // Both groves fall towards the open middle and run out at y 505, just above their base of
        // 506. The x range, here -40 to 520, stays within the points of the slope, which end at
        // 540.
        s.Grove(
            Slope((-40, 70), (150, 110), (300, 230), (430, 390), (540, 505)),
            506,
            -40,
            520,
            112,
            96,
            "#CFE0B0",
            deep,
            fresh,
            deep,
            blue,
            olive
        );
        s.Grove(
            Slope((1720, 505), (1810, 360), (1930, 210), (2060, 100), (2240, 50)),
            506,
            1740,
            2240,
            112,
            104,
            "#CFE0B0",
            deep,
            fresh,
            deep,
            blue,
            olive
        );
        // The nearer pair: drawn after the groves, one unit lower at 507, with trunks of 50 and 56
        // against 28 to 34.
        foreach (var (x, top, width) in new[] { (214, 150, 50), (1990, 130, 56) })
        {
            s.Giant(x, top, 507, width, BarkDark, Bark, BarkLit);
            s.Lianas(x - 130, x + 130, top + 44, 270, 12, "#4A4828", "#7CA246");
            s.Crown(x - 110, top + 16, 92, 60, deep);
            s.Crown(x + 112, top + 10, 96, 62, olive);
            s.Crown(x, top - 18, 130, 74, fresh);
        }
        s.Rays(300, -160, 1250, 8, "#FFF6C8", .22);
        s.Gulls(1010, 300, 240, 70, 17, 5, "#C2281E", "#FF9A5A");
        // Dims the feet of trunks and groves, which would otherwise stop in a bare line at 506 and
        // 507.
        s.Shape("M0 500Q300 494 620 502T1200 503T1800 500T2200 497V507H0Z", "#2A2A16", .6);
        s.Mist(508, 40, "#F4EEC6", .5);

        s.Layer("shore-left");
        s.Lilies((330, 920, 130, false), (120, 965, 190, true), (420, 1030, 170, false));
        s.Palm(-60, 1120, 560, 60, "#2A2418", "#6E5A38", "#0C3A26", "#3E8A3E");
        // High enough to look over whatever lies in the corner of a window.
        s.Within(2200, -64, 1, () => Macaws(s), flip: true);

        s.Layer("shore-right");
        s.Lilies((1760, 1010, 150, true));
        s.Palm(2270, 1130, 520, -70, "#2A2418", "#6E5A38", "#0C3A26", "#3E8A3E");
        return s;
    }

    /// <summary>Two on a branch that comes in from the right.</summary>
    static void Macaws(Scenery s)
    {
        // The coordinates belong to the right edge, x 1796 to 2210, yet Draw calls this under
        // shore-left: its flip about 2200 brings the branch to the left. Think of any shift made
        // here as mirrored.
        s.Shape(
            "M2210 700Q2100 650 1980 660T1800 690L1796 682Q1900 640 1990 640Q2010 610 2060 590L2066 594Q2030 618 2016 642Q2110 640 2210 660Z",
            "#3A2C1C"
        );
        s.Shape("M2210 664Q2110 640 2016 642Q1900 644 1796 682Q1900 634 1990 634Q2110 628 2210 654Z", "#C8A870", .6);
        s.Macaw(1888, 656, 1.15, false, "#D8281E", "#2A7AD8", "#2A56C8");
        s.Macaw(2000, 640, 1.05, true, "#1E6AD0", "#F2A81E", "#FFD23C");
        // Comes last to cover the cut end of the branch at x 2210.
        s.Foliage(
            Slope((2080, 700), (2140, 600), (2210, 560)),
            760,
            2080,
            2210,
            24,
            80,
            "#0C2E20",
            "#256A38",
            "#9CC850"
        );
    }
}
