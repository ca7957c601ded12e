/*
 * Paints an open sea under towering clouds into one Scenery and returns it. Draw fills the layers
 * from the sky forwards, and the horizon lies at about y 499, where the opaque strip of sea covers
 * whatever hangs below it. Buoy adds the one near object; it draws into the layer open at the
 * time, so it has to be called after shore-right is opened. Most of the order matters, since later
 * shapes cover earlier ones.
 */
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>No land anywhere: towers of cloud with rain under them, gulls over a shoal, dolphins, a lonely buoy.</summary>
static class Ocean
{
    public static Scenery Draw()
    {
        var s = new Scenery(93);

        s.Layer("sky");
        s.Fill(
            s.Vertical(0, 520, (0, "#1C5C9E", 1), (.4, "#4F9CC8", 1), (.78, "#BFDCDC", 1), (1, "#F8E8C8", 1)),
            0,
            520
        );
        s.Disc(
            520,
            170,
            820,
            s.Round(520, 170, 820, (0, "#FFFFF4", .95), (.12, "#FFF8DC", .6), (.45, "#FFF0CC", .2), (1, "#FFF0CC", 0))
        );
        // Shares its centre with the wide glow before it; shift both or the light comes from
        // beside the sun.
        s.Disc(520, 170, 46, s.Round(520, 170, 46, (0, "#FFFFFF", 1), (.6, "#FFFEF0", 1), (1, "#FFF9E0", 0)));
        // the towers, the highest behind
        s.Cloud(1690, 170, 330, 150, "#8296B4", "#D9DCE0", "#FFFBEE", .95, 90);
        // From tower to tower y grows, 170 to 452, so each lower bank covers the foot of those
        // behind. They belong to the sky layer, apart from the drifting clouds of the next one.
        s.Cloud(1600, 236, 420, 160, "#7A90B0", "#D3D8DE", "#FFFAEC", .95, 110);
        s.Cloud(1790, 270, 460, 180, "#6E86A8", "#C6CDD8", "#FFF4E0", .95, 120);
        s.Cloud(1640, 340, 700, 190, "#6E86A8", "#CDD3DB", "#FFF8E8", .95, 170);
        s.Cloud(2060, 380, 600, 240, "#5E7498", "#B4BFCE", "#FCEBD2", .95, 150);
        s.Cloud(1420, 430, 620, 150, "#7E92B0", "#DCDDDF", "#FFFBEE", .95, 130);
        s.Cloud(1800, 452, 900, 170, "#64799A", "#BCC6D2", "#FDEFD8", .95, 190);

        // what the trade wind carries past them
        s.Layer("clouds");
        s.Cloud(1700, 104, 1150, 60, "#8CA4C0", "#DCE2E6", "#FFF9EC", .75, 80);
        s.Cloud(860, 462, 520, 90, "#9CB4C6", "#E6E6E0", "#FFFDF2", .9, 90);
        s.Cloud(240, 452, 620, 130, "#94AEC4", "#E2E4E0", "#FFFDF2", .9, 110);

        s.Layer("far");
        // Nine slanting sheets of rain, 62 apart. The first runs from x 1480 to 1530 at the top
        // down to 1424 to 1484 at the foot, so neighbours leave a gap of about 12 above and 2
        // below. Their feet at 504 vanish behind the sea, which starts at 499.
        for (int i = 0; i < 9; i++)
            s.Shape(
                FormattableString.Invariant(
                    $"M{1480 + i * 62} 436L{1530 + i * 62} 430L{1484 + i * 62} 504H{1424 + i * 62}Z"
                ),
                s.Vertical(430, 504, (0, "#5E7698", .5), (1, "#8FA6BC", .15)),
                .6
            );
        s.Mist(506, 60, "#F2E9D6", .7);

        s.Layer("mid");
        s.Shape("M0 499H2200V510H0Z", "#1E5E8E");
        s.Shape("M0 498.4H2200V500H0Z", "#D9EEF0", .7);
        // birds over a shoal that the hunters have driven up
        s.Gulls(1130, 400, 330, 150, 15, 46, "#5A7086", "#FFFFFF");
        // A lower, flatter flock under the first, with the same centre of 1130; the splashes below
        // reach from 1010 to 1216. Move all three together.
        s.Gulls(1130, 476, 220, 30, 10, 18, "#6E8498", "#FFFFFF");
        s.Shape(
            "M1010 501Q1016 494 1024 500Q1030 490 1040 500Q1052 493 1060 500Q1070 488 1082 500Q1094 494 1104 500Q1112 491 1122 500Q1136 495 1146 500Q1154 489 1166 500Q1178 494 1190 500Q1204 495 1216 501L1210 505H1016Z",
            "#F4FCFC",
            .85
        );
        s.Dolphin(700, 490, .30);
        s.Dolphin(762, 495, .24);
        s.Dolphin(650, 497, .2);

        s.Layer("shore-right");
        // Low enough for the gull to be seen below whatever stands along the edge of a window.
        Buoy(s, 1990, 1084);
        return s;
    }

    /// <summary>It leans in the swell; a gull has the best seat.</summary>
    static void Buoy(Scenery s, double x, double y)
    {
        // Paths are drawn about 0, 0 in the buoy's own units and then scaled by 1.7 and set at x,
        // y. The parts go from back to front: dark water, hull, mast, lamp, and the foam last, to
        // hide the hull's lower edge.
        s.Figure(
            x,
            y,
            1.7,
            false,
            ("M-104 22A104 24 0 0 1 104 22A104 24 0 0 1 -104 22Z", "#0A3560"),
            ("M-66 6Q-60 -26 6 -30T74 -4Q76 26 10 32T-66 6Z", "#8E1F0C"),
            ("M-66 6Q-60 -26 6 -30T74 -4Q40 8 4 8T-66 6Z", "#F0542C"),
            ("M-60 -2Q-50 -22 0 -26Q-30 -12 -34 6Z", "#FFA67E"),
            ("M-30 -20L-4 -150H16L44 -20H34L10 -140H4L-20 -20Z", "#C23A1C"),
            ("M-22 -58H32L34 -50H-24ZM-15 -94H24L26 -86H-17Z", "#8E1F0C"),
            ("M-30 -20L-4 -150H2L-22 -20Z", "#FF9A70"),
            ("M-12 -152H24L20 -172H-8Z", "#FFF6DC"),
            ("M12 -152H24L20 -172H10Z", "#C9B48C"),
            (
                "M-92 20Q-70 36 -36 36Q-10 26 10 38Q44 26 66 32Q88 26 92 14Q98 32 62 42Q34 38 14 46Q-12 38 -40 45Q-92 42 -92 20Z",
                "#EAF8FA"
            )
        );
        // The gull's feet are at 0 in its own units, and the lamp's top is at -172 in the buoy's:
        // 172 times 1.7 is 292.4, hence y - 292. A new scale or lamp height needs a new offset.
        s.Figure(
            x + 12,
            y - 292,
            1.15,
            false,
            ("M-6 0H-3V-16H-6ZM6 0H9V-16H6Z", "#E9A83A"),
            ("M-30 -34Q-22 -58 4 -52Q36 -44 62 -18Q34 -8 8 -12Q-22 -14 -30 -34Z", "#F6FAFA"),
            ("M-6 -46Q26 -44 66 -14Q36 -14 14 -20Q-4 -28 -6 -46Z", "#8CA2B0"),
            ("M40 -26L70 -12L44 -16Z", "#26323E"),
            ("M-34 -34Q-46 -66 -26 -74Q-10 -76 -10 -60Q-8 -46 -4 -40Q-18 -28 -34 -34Z", "#FFFFFF"),
            ("M-38 -66L-60 -60L-38 -57Z", "#F2A81E"),
            ("M-29 -67a2.6 2.6 0 1 0 .1 0Z", "#14202A")
        );
    }
}
