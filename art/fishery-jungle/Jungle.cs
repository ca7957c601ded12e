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
        s.Disc(
            800,
            190,
            820,
            s.Round(800, 190, 820, (0, "#FFFDE6", 1), (.14, "#FFF6CC", .8), (.5, "#FFF0B8", .3), (1, "#FFF0B8", 0))
        );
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
        const string Dark = "#123A2A",
            Leaf = "#2F7A40",
            Lit = "#B9DA62",
            Bark = "#A88E6A",
            BarkLit = "#F2E0B4",
            BarkDark = "#4E4030";
        s.Giant(560, 210, 506, 34, BarkDark, Bark, BarkLit);
        s.Giant(1480, 190, 506, 38, BarkDark, Bark, BarkLit);
        s.Giant(1660, 150, 506, 30, BarkDark, Bark, BarkLit);
        s.Foliage(Slope((440, 300), (520, 226), (610, 214), (690, 290)), 262, 440, 690, 17, 190, Dark, Leaf, Lit);
        s.Foliage(
            Slope((1360, 270), (1440, 196), (1560, 170), (1680, 130), (1780, 200)),
            232,
            1360,
            1780,
            19,
            330,
            Dark,
            Leaf,
            Lit
        );
        s.Lianas(460, 680, 262, 190, 9, "#5E5A34", "#86AA4A");
        s.Lianas(1390, 1770, 226, 220, 14, "#5E5A34", "#86AA4A");
        s.Foliage(Slope((0, 60), (150, 90), (300, 210), (430, 390), (520, 500)), 505, 0, 520, 21, 900, Dark, Leaf, Lit);
        s.Foliage(
            Slope((1740, 500), (1820, 350), (1930, 190), (2060, 80), (2200, 40)),
            505,
            1740,
            W,
            21,
            900,
            Dark,
            Leaf,
            Lit
        );
        s.Giant(214, 140, 507, 54, BarkDark, Bark, BarkLit);
        s.Giant(1990, 120, 507, 60, BarkDark, Bark, BarkLit);
        s.Foliage(Slope((90, 190), (200, 110), (340, 190)), 200, 90, 340, 21, 170, Dark, Leaf, Lit);
        s.Foliage(Slope((1860, 190), (1990, 90), (2130, 170)), 190, 1860, 2130, 21, 180, Dark, Leaf, Lit);
        s.Lianas(60, 420, 196, 260, 14, "#4A4828", "#7CA246");
        s.Lianas(1830, 2180, 190, 270, 14, "#4A4828", "#7CA246");
        s.Rays(300, -160, 1250, 8, "#FFF6C8", .22);
        s.Gulls(1010, 300, 240, 70, 17, 5, "#C2281E", "#FF9A5A");
        s.Shape("M0 500Q300 494 620 502T1200 503T1800 500T2200 497V507H0Z", "#2A2A16", .6);
        s.Mist(508, 40, "#F4EEC6", .5);

        s.Layer("shore-left");
        s.Lilies((330, 920, 130, false), (120, 965, 190, true), (420, 1030, 170, false));
        s.Palm(-60, 1120, 560, 60, "#2A2418", "#6E5A38", "#0C3A26", "#3E8A3E");

        s.Layer("shore-right");
        s.Lilies((1760, 1010, 150, true));
        s.Shape(
            "M2210 700Q2100 650 1980 660T1800 690L1796 682Q1900 640 1990 640Q2010 610 2060 590L2066 594Q2030 618 2016 642Q2110 640 2210 660Z",
            "#3A2C1C"
        );
        s.Shape("M2210 664Q2110 640 2016 642Q1900 644 1796 682Q1900 634 1990 634Q2110 628 2210 654Z", "#C8A870", .6);
        s.Macaw(1936, 646, 1.15, false, "#D8281E", "#2A7AD8", "#2A56C8");
        s.Macaw(2052, 640, 1.05, true, "#1E6AD0", "#F2A81E", "#FFD23C");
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
        s.Palm(2270, 1130, 520, -70, "#2A2418", "#6E5A38", "#0C3A26", "#3E8A3E");
        return s;
    }
}
