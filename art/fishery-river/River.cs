/*
 * Paints an autumn river with a bridge, a mill and a landing into one Scenery and returns it. Draw
 * opens the layers from back to front and calls the four helpers at the point where their part
 * belongs: Rainbow in the far layer, Bridge and Mill in the middle one, Pile at the left shore.
 * The helpers keep no state and open no layer, so where they are called decides both the layer and
 * what covers them. Rainbow and Pile take their place as arguments, while Bridge and Mill have
 * fixed coordinates that the groves and gravel around them are fitted to.
 */
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>An autumn afternoon after the rain: golden woods, an old bridge, a mill, a heron on the gravel.</summary>
static class River
{
    public static Scenery Draw()
    {
        var s = new Scenery(57);

        s.Layer("sky");
        s.Fill(
            s.Vertical(0, 520, (0, "#5E8FB0", 1), (.4, "#A9C3C6", 1), (.72, "#F0DCB2", 1), (1, "#FFD595", 1)),
            0,
            520
        );
        s.Disc(
            520,
            230,
            760,
            s.Round(520, 230, 760, (0, "#FFF6D8", .95), (.1, "#FFEAB8", .8), (.4, "#FFD994", .3), (1, "#FFD994", 0))
        );
        // Same centre as the glow before it, so the two move together. Solid to .55 of 52, about
        // 29, then soft.
        s.Disc(520, 230, 52, s.Round(520, 230, 52, (0, "#FFFFFF", 1), (.55, "#FFFBE8", 1), (1, "#FFF3CF", 0)));

        s.Layer("clouds");
        s.Cloud(1720, 210, 1300, 250, "#5E6E86", "#A3AAB4", "#F6DFC0", .92, 190);
        s.Cloud(1320, 330, 820, 110, "#8E93A2", "#D3C6BC", "#FFE9C6", .8, 90);
        s.Cloud(300, 110, 760, 54, "#8FA9B8", "#EFDCC0", "#FFF3DA", .7, 60);

        s.Layer("far");
        // before the clouds, as it stands in the rain that has just gone by
        Rainbow(s, 1560, 640, 470);
        // The peaks start at -60 and end at 2260, past both edges, so no end of the range is seen.
        // Drawn after the rainbow, it hides the lower part of the bow.
        s.Range(
            528,
            "#D9B48C",
            "#8E93A6",
            null,
            null,
            0,
            .35,
            (-60, 400),
            (140, 330),
            (380, 372),
            (620, 420),
            (860, 392),
            (1080, 320),
            (1320, 370),
            (1540, 290),
            (1800, 350),
            (2040, 270),
            (2260, 330)
        );
        s.Mist(506, 150, "#FFE6BE", .8);

        s.Layer("mid");
        s.Foliage(
            Slope((0, 420), (400, 452), (760, 470), (1080, 462), (1500, 440), (1900, 400), (2200, 380)),
            504,
            0,
            W,
            13,
            620,
            "#9C8A6A",
            "#CBA768",
            "#F4DC98"
        );
        s.Mist(506, 70, "#FFE9C4", .6);
        // After the mist, so it stays clear, and in the gap from 640 to 1590 that the two groves
        // leave open.
        Bridge(s);
        Leaves gold = new("#7A4416", "#DC9A30", "#FFE27A"),
            rust = new("#6A2E14", "#C8682A", "#FFB066"),
            red = new("#5E1E16", "#B83E28", "#FF8E5E"),
            green = new("#38461E", "#7E9038", "#DADC78");
        s.Grove(
            Slope((-40, 250), (180, 290), (360, 360), (540, 440), (660, 500)),
            500,
            -40,
            640,
            92,
            104,
            "#F4D8A4",
            gold,
            gold,
            rust,
            red,
            green
        );
        // Starts at 1590, where the mill's wheel ends at 1584; the mill is drawn afterwards and
        // wins where leaves reach over.
        s.Grove(
            Slope((1570, 500), (1680, 430), (1830, 340), (2000, 270), (2240, 220)),
            500,
            1590,
            2240,
            104,
            112,
            "#E9D2AC",
            gold,
            rust,
            gold,
            red,
            green
        );
        Mill(s);
        // gravel along both banks
        s.Shape("M0 494Q260 486 520 497T720 504L0 508Z", "#D9C6A0");
        s.Shape("M0 494Q260 486 520 497T720 504L600 502Q300 492 0 499Z", "#FFF0CC");
        // Runs over the foot of the mill, whose wall ends at 500, so it has to follow that call.
        // The light strip after it repeats its upper edge.
        s.Shape("M1330 504Q1500 494 1760 495T2200 488V508H1330Z", "#CDB892");
        s.Shape("M1330 504Q1500 494 1760 495T2200 488V493Q1780 499 1330 504Z", "#FFEFCB");

        s.Layer("shore-left");
        s.Rock(120, 1050, 420, 110, "#4A4A44", "#86806E", "#EBDCB4", "#1E2A26");
        // High enough to look over whatever lies in the corner of a window.
        Pile(s, 322, 776, 22);
        // The taller post, drawn after the first rock and before the second, which sits in front
        // of the feet at 1066.
        Pile(s, 262, 640, 28);
        // Stands on the post before it: y 642 lies on the cut top, which bulges about 6 either way
        // from 640, and x 254 is a little left of the middle at 262. Move the two together.
        s.Heron(254, 642, 1.2);
        s.Rock(340, 1078, 260, 66, "#4A4A44", "#86806E", "#EBDCB4", "#1E2A26");
        s.Reeds(-20, 110, 1090, 300, 30, "#3E3A1C", "#C9A94A");

        s.Layer("shore-right");
        s.Rock(2080, 1060, 380, 120, "#4A4A44", "#86806E", "#EBDCB4", "#1E2A26");
        s.Rock(1880, 1082, 220, 60, "#4A4A44", "#86806E", "#EBDCB4", "#1E2A26");
        s.Reeds(1960, 2210, 1090, 330, 46, "#4A3A1C", "#D9A94A");
        return s;
    }

    /// <summary>An old post of the landing, with what is left of its rope.</summary>
    static void Pile(Scenery s, double x, double top, double half)
    {
        // The foot is fixed at y 1066 whatever top is, so top must be well above it. The post
        // widens by 5 on each side: for x 262 and half 28 it goes from 234 to 290 at the top to
        // 229 to 295 below.
        s.Shape($"M{x - half} {top}L{x - half - 5} 1066H{x + half + 5}L{x + half} {top}Z", "#4C3C30");
        s.Shape($"M{x - half} {top}L{x - half - 5} 1066H{x - half + 12}L{x - half + 15} {top}Z", "#A98A66");
        s.Shape($"M{x + 4} {top + 30}L{x + 7} {top + 190}L{x + 1} {top + 120}Z", "#2C231E");
        // Covers the straight upper edges of the shapes before it with a lens, which makes the
        // post look round.
        s.Shape($"M{x - half} {top}Q{x} {top - 13} {x + half} {top}Q{x} {top + 13} {x - half} {top}Z", "#D9BC8C");
        // Three turns of rope, 13 apart and 9 thick, so 4 of wood shows between them. With top at
        // 640 they start at y 702, 715 and 728. Each juts out 4 beyond the post's upper width,
        // enough to cover its slight widening there.
        for (int i = 0; i < 3; i++)
        {
            var y = top + 62 + i * 13;
            s.Shape(
                $"M{x - half - 4} {y}Q{x} {y + 12} {x + half + 4} {y}V{y + 9}Q{x} {y + 21} {x - half - 4} {y + 9}Z",
                "#C9A96E"
            );
            // Shades the right half of the same turn, from just past the middle, so it has to come
            // after the light one.
            s.Shape(
                $"M{x + 2} {y + 7}Q{x + 12} {y + 6} {x + half + 4} {y}V{y + 9}Q{x + 12} {y + 14} {x + 2} {y + 16}Z",
                "#7E6238"
            );
        }
    }

    static void Rainbow(Scenery s, double x, double y, double radius)
    {
        string[] colours = ["#E8604A", "#F2A04A", "#F6DC6A", "#8CC87A", "#6AA6D8", "#8E7AC8"];
        for (int i = 0; i < colours.Length; i++)
        {
            // Bands are 11 wide but only 9 apart, so neighbours overlap by 2 and no sky shows
            // between them. With radius 470 the first covers 470 to 459 and the second 461 to 450.
            // The innermost edge is radius - 56, so radius must be larger than that.
            double outer = radius - i * 9,
                inner = outer - 11;
            // The outer arc goes left to right over the top and the inner one back, closing half a
            // ring. Invariant keeps a point as the decimal mark in the path, whatever the culture.
            s.Shape(
                FormattableString.Invariant(
                    $"M{x - outer} {y}A{outer} {outer} 0 0 1 {x + outer} {y}H{x + inner}A{inner} {inner} 0 0 0 {x - inner} {y}Z"
                ),
                colours[i],
                .26
            );
        }
    }

    /// <summary>Three stone arches, far up the river.</summary>
    static void Bridge(Scenery s)
    {
        const string Stone = "#A38E74";
        // Along the roadway and back along the foot, with the outline rising into four openings: x
        // 764 to 836, 868 to 964, 996 to 1092 and 1124 to 1196. The openings are true gaps, so
        // what was drawn before shows through.
        s.Shape(
            "M700 470Q960 440 1230 470V506H1196Q1194 478 1160 476Q1126 478 1124 506H1092Q1088 468 1044 465Q1000 468 996 506H964Q960 466 916 464Q872 467 868 506H836Q834 476 800 474Q766 477 764 506H700Z",
            Stone
        );
        s.Shape("M700 470Q960 440 1230 470V476Q960 447 700 476Z", "#FFE9C0");
        // Slivers of shade inside the right of each opening. Their outer curves repeat those of
        // the stone, so a pier can't be moved without changing both.
        s.Shape(
            "M800 474Q834 476 836 506H828Q824 482 800 474ZM916 464Q960 466 964 506H954Q948 474 916 464ZM1044 465Q1088 468 1092 506H1082Q1076 475 1044 465ZM1160 476Q1194 478 1196 506H1188Q1184 484 1160 476Z",
            "#5E4E44",
            .6
        );
    }

    static void Mill(Scenery s)
    {
        s.Shape("M1392 430H1508V500H1392Z", "#8C7A68");
        s.Shape("M1392 430H1432V500H1392Z", "#D9C4A0");
        s.Shape("M1380 436L1416 376H1490L1522 436Z", "#6E2A1E");
        s.Shape("M1380 436L1416 376H1454L1436 436Z", "#C8583A");
        s.Shape("M1380 436H1522V440H1380Z", "#FFDDA8", .8);
        // Drawn after the roof and down past its ridge at 376, so the chimney seems to grow out of
        // it.
        s.Shape("M1478 380V352H1492V384Z", "#5E4A40");
        s.Shape("M1484 350Q1476 332 1490 318T1486 284Q1500 306 1497 322T1491 350Z", "#FFF4E2", .5);
        s.Shape("M1446 450H1462V468H1446ZM1476 450H1492V468H1476ZM1402 452H1416V472H1402Z", "#FFD27A");
        // the wheel, half in the water
        s.Shape(
            "M1516 470a34 34 0 1 0 68 0a34 34 0 1 0 -68 0ZM1524 470a26 26 0 1 1 52 0a26 26 0 1 1 -52 0Z",
            "#3A2418"
        );
        // Spokes cross at 1550, 470, the centre of both circles of the rim before. Those circles
        // run in opposite directions, which leaves the middle of the wheel open.
        s.Shape(
            "M1548 436H1552V504H1548ZM1516 468H1584V472H1516ZM1527 444L1530 441L1575 494L1572 497ZM1572 443L1575 446L1530 499L1527 496Z",
            "#5E3A22"
        );
        s.Shape("M1516 462Q1520 440 1544 436L1545 440Q1526 444 1521 464Z", "#E9B07A");
        s.Shape("M1500 462H1554V466H1500Z", "#8E9AA0");
        // Bank in front of everything: near the wheel its edge is at about 498, so it hides the
        // lowest part of the rim, which reaches 504.
        s.Shape("M1352 506Q1440 492 1600 500V508H1352Z", "#6E6A48");
    }
}
