/*
 * Paints a bright lagoon with two rock stacks and a palm beach into one Scenery and returns it.
 * Everything happens in Draw, which opens the layers from the sky to the near shore and fills each
 * before the next. In the middle layer bare rock or ground comes first and growth or sand is laid
 * over it, so swapping calls there uncovers edges that are meant to be hidden. The local function
 * Tuft spares the stacks a dozen nearly equal Foliage calls.
 */
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Noon over a clear lagoon: overgrown sea stacks, a sand spit with palms, high summer clouds.</summary>
static class Reef
{
    public static Scenery Draw()
    {
        var s = new Scenery(21);

        s.Layer("sky");
        s.Fill(
            s.Vertical(0, 520, (0, "#1479C9", 1), (.45, "#4DB4E6", 1), (.8, "#B5E6EE", 1), (1, "#F2F6DF", 1)),
            0,
            520
        );
        // Only a glow, without a sun: it is already down to .5 at .15 of the radius, 120 of 800,
        // and reaches 0 at the rim.
        s.Disc(
            420,
            90,
            800,
            s.Round(420, 90, 800, (0, "#FFFFF0", .9), (.15, "#FFF9D2", .5), (.5, "#FFF6CE", .16), (1, "#FFF6CE", 0))
        );

        s.Layer("clouds");
        s.Cloud(1560, 330, 760, 230, "#9CC8DD", "#EAF5F4", "#FFFFFF", .9, 150);
        s.Cloud(1980, 372, 620, 150, "#A6CFDF", "#EAF5F4", "#FFFFFF", .9, 100);
        s.Cloud(820, 388, 640, 100, "#B4D8E2", "#EEF7F4", "#FFFFFF", .85, 90);
        s.Cloud(150, 360, 520, 120, "#B4D8E2", "#EEF7F4", "#FFFFFF", .85, 80);

        s.Layer("far");
        // Begins and ends at 502, one above the base of 503, so the hill rises from the water as
        // an island. The next one does the same and overlaps its right flank.
        s.Foliage(
            Slope((760, 502), (880, 430), (960, 376), (1040, 392), (1140, 462), (1250, 502)),
            503,
            760,
            1250,
            11,
            330,
            "#4B8E9E",
            "#69AC9F",
            "#B9D9A0"
        );
        s.Foliage(
            Slope((1060, 502), (1180, 456), (1270, 444), (1360, 470), (1440, 502)),
            503,
            1060,
            1440,
            9,
            220,
            "#6FAFB9",
            "#86C2B5",
            "#C6E2B4"
        );
        s.Mist(504, 90, "#EAF7EE", .55);

        s.Layer("mid");
        // Dark, middle and light green, shared by Tuft and the growth on top of both stacks.
        const string J0 = "#124A3C",
            J1 = "#2C8A50",
            J2 = "#B4DC62";
        // A small mound with its crest at x, y, sides 16 and 18 lower and a base at y + 24.
        // Tuft(1412, 250, 70) spans x 1377 to 1447 and ends at 274. Smaller tufts are given a
        // lower n than 70.
        void Tuft(double x, double y, double w, int n = 70) =>
            s.Foliage(
                Slope((x - w / 2, y + 16), (x, y), (x + w / 2, y + 18)),
                y + 24,
                x - w / 2,
                x + w / 2,
                10,
                n,
                J0,
                J1,
                J2
            );
        // The two lists belong together and have the same length, nine here and seven for the
        // smaller stack. The cliff has to come before its growth, which would be buried otherwise.
        s.Cliff(
            1500,
            176,
            503,
            [58, 108, 128, 116, 120, 98, 104, 78, 92],
            [66, 104, 112, 130, 116, 120, 92, 84, 98],
            "#6F868A",
            "#C9BD9C",
            "#FFF3D0"
        );
        // The crest at y 132 rises 44 above the cliff's top at 176 and the base at 236 reaches
        // below it, so no bare rim shows.
        s.Foliage(
            Slope((1388, 262), (1420, 196), (1486, 132), (1550, 150), (1606, 226), (1624, 270)),
            236,
            1392,
            1620,
            15,
            250,
            J0,
            J1,
            J2
        );
        Tuft(1412, 250, 70);
        Tuft(1462, 234, 60);
        Tuft(1530, 240, 84);
        Tuft(1592, 256, 74);
        Tuft(1398, 330, 44, 40);
        Tuft(1598, 352, 52, 40);
        Tuft(1480, 396, 40, 30);
        s.Cliff(
            1716,
            326,
            503,
            [40, 74, 82, 70, 76, 56, 64],
            [46, 66, 80, 84, 66, 58, 70],
            "#6F868A",
            "#C9BD9C",
            "#FFF3D0"
        );
        s.Foliage(
            Slope((1640, 372), (1676, 316), (1722, 286), (1776, 318), (1798, 366)),
            352,
            1642,
            1796,
            12,
            150,
            J0,
            J1,
            J2
        );
        Tuft(1664, 362, 52, 50);
        Tuft(1738, 356, 56, 50);
        Tuft(1782, 374, 40, 36);
        Tuft(1670, 430, 34, 24);
        // Two lenses of foam, around the stacks at 1500 and 1716. They lie across y 503, where the
        // cliffs end, and so must follow them.
        s.Shape(
            "M1388 502Q1500 493 1616 502Q1500 510 1388 502ZM1640 502Q1716 495 1798 502Q1716 509 1640 502Z",
            "#F4FFFA",
            .7
        );
        s.Foliage(
            Slope((1880, 500), (1980, 440), (2080, 400), (2200, 372)),
            502,
            1880,
            W,
            18,
            260,
            "#124A3C",
            "#2C8A50",
            "#A9D45C"
        );
        // The sand covers the foot of the woods, whose base is at 502; the lighter strip after it
        // has the same upper edge. Reshape both alike.
        s.Shape("M1840 503Q1960 488 2200 486V508H1840Z", "#F4DFA8");
        s.Shape("M1840 503Q1960 488 2200 486V492Q1980 494 1840 503Z", "#FFF6D6");
        // the sand spit with its palms
        s.Foliage(
            Slope((0, 392), (140, 404), (300, 440), (440, 490)),
            500,
            0,
            440,
            17,
            300,
            "#124A3C",
            "#2C8A50",
            "#B4DC62"
        );
        s.Shape("M0 482Q260 470 480 488T760 503L0 508Z", "#F4DFA8");
        s.Shape("M0 482Q260 470 480 488T760 503L700 502Q420 490 260 486T0 492Z", "#FFF6D6");
        s.Shape("M0 504Q300 498 760 503L0 510Z", "#C9A870", .8);
        // The palms come after the sand, because their feet at 484 to 490 stand on it.
        s.Palm(300, 488, 200, 58, "#6E5236", "#C9A36C", "#1E6B46", "#7DB844");
        s.Palm(408, 490, 160, 66, "#6E5236", "#C9A36C", "#1E6B46", "#7DB844");
        s.Palm(176, 484, 236, -34, "#6E5236", "#C9A36C", "#1E6B46", "#7DB844");

        s.Layer("shore-right");
        s.Rock(2080, 1040, 420, 130, "#3A4A4A", "#6E7C74", "#E0D2A8", "#123A40");
        s.Rock(1850, 1066, 220, 70, "#3A4A4A", "#6E7C74", "#E0D2A8", "#123A40");
        // Rooted at 2300, outside the picture's right edge at 2200; the -240 leans it back in.
        s.Palm(2300, 1060, 900, -240, "#3C3226", "#A88454", "#0B3F34", "#2F7C3C");

        return s;
    }
}
