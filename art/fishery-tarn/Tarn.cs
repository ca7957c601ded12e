/*
 * Paints a frozen lake with mountains, woods and a hut into one Scenery and returns it. Draw does
 * all of it in one pass, opening a layer and filling it before it turns to the next. Depth comes
 * from order and tone: pale ranges first, then mist, then darker and larger woods, then the snow
 * of the bank, which covers their feet. The hut is built from plain shapes at fixed places on that
 * bank, so its parts have to be moved as one.
 */
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>A tarn in the snow: pale sun, white woods, floes at the bank and a red hut whose stove is lit.</summary>
static class Tarn
{
    public static Scenery Draw()
    {
        var s = new Scenery(23);

        s.Layer("sky");
        s.Fill(
            s.Vertical(
                0,
                520,
                (0, "#3E86B4", 1),
                (.4, "#7FB4D0", 1),
                (.74, "#C9DCE4", 1),
                (.92, "#F8DCD0", 1),
                (1, "#FBE6DA", 1)
            ),
            0,
            520
        );
        s.Disc(
            1560,
            250,
            700,
            s.Round(1560, 250, 700, (0, "#FFFFFF", .95), (.1, "#FFF6E8", .7), (.4, "#FFEADA", .3), (1, "#FFEADA", 0))
        );
        // The sun itself, solid to .6 of 46, about 28. It shares 1560, 250 with the glow before
        // it.
        s.Disc(1560, 250, 46, s.Round(1560, 250, 46, (0, "#FFFFFF", 1), (.6, "#FFFDF6", 1), (1, "#FFF4E4", 0)));

        s.Layer("clouds");
        s.Cloud(700, 130, 1300, 70, "#9FB9C8", "#E4E8EC", "#FFFFFF", .7, 80);
        s.Cloud(1700, 90, 900, 50, "#A9C2CE", "#EEF0F2", "#FFFFFF", .65, 60);
        s.Cloud(1150, 290, 1000, 30, "#C2CCD2", "#F4E4DE", "#FFF8F2", .6, 60);

        s.Layer("far");
        // The peaks run from -60 to 2260, beyond both edges, so the range never shows an end.
        s.Range(
            530,
            "#D6D2DA",
            "#7E9EB8",
            "#FFFFFF",
            "#A9C4D8",
            250,
            .9,
            (-60, 330),
            (120, 210),
            (260, 290),
            (420, 150),
            (560, 270),
            (760, 330),
            (980, 250),
            (1180, 320),
            (1400, 380),
            (1650, 340),
            (1860, 230),
            (2010, 300),
            (2260, 200)
        );
        // The nearer range must follow the far one and stay low in the middle: near x 1200 it lies
        // at about 470 where the far one is at 320, so some 150 of the far range remains in sight.
        s.Range(
            530,
            "#C2C0CE",
            "#557A9A",
            "#FFFFFF",
            "#8AACC8",
            300,
            1,
            (-60, 380),
            (150, 330),
            (300, 300),
            (520, 400),
            (800, 460),
            (1250, 470),
            (1600, 440),
            (1820, 350),
            (1980, 300),
            (2100, 360),
            (2260, 330)
        );
        s.Mist(505, 130, "#E6EEF4", .75);

        s.Layer("mid");
        s.Woods(
            Slope((0, 392), (330, 430), (640, 470), (900, 466), (1250, 452), (1600, 460), (1900, 410), (2200, 380)),
            506,
            0,
            W,
            30,
            560,
            "#7FA0B2",
            "#4E7288",
            "#FFFFFF",
            .7
        );
        s.Mist(506, 60, "#F2F8FC", .5);
        // The nearer woods at both sides come after the mist and so keep their dark tones. They
        // stop at 560 and begin again at 1650, which leaves the middle free for the hut.
        s.Woods(
            Slope((0, 380), (200, 420), (400, 462), (560, 498)),
            508,
            0,
            560,
            66,
            150,
            "#4A6E80",
            "#26485A",
            "#FFFFFF",
            .72
        );
        s.Woods(
            Slope((1640, 500), (1800, 466), (2000, 420), (2200, 388)),
            508,
            1650,
            W,
            62,
            170,
            "#4A6E80",
            "#26485A",
            "#FFFFFF",
            .72
        );
        // the bank: snow, and ice that has not gone yet
        s.Shape("M0 494Q260 484 520 494T1040 499T1500 497T2200 488V507H0Z", "#DCE8EE");
        // The first bright strip repeats the bank's upper edge up to x 1040 and the second takes
        // it up from about 1380; change the edge in all three shapes.
        s.Shape("M0 494Q260 484 520 494T1040 499L1040 501Q520 500 0 500Z", "#FFFFFF");
        s.Shape("M1380 499Q1700 490 2200 488V494Q1760 496 1380 501Z", "#FFFFFF");
        // Floes lie across y 507, where the bank ends, to break up its straight lower line.
        s.Shape("M300 506Q420 500 560 505L600 510H280ZM720 507Q800 503 900 507L924 511H700Z", "#F4FAFD");
        s.Shape("M1080 507Q1180 502 1290 507L1320 511H1060ZM1420 506Q1540 501 1680 506L1700 511H1400Z", "#EAF4FA");
        // a red hut, snow on its roof, smoke from its stove
        s.Shape("M1196 462H1282V498H1196Z", "#7E2418");
        s.Shape("M1196 462H1232V498H1196Z", "#C8402A");
        // Board lines go before window and door, as the one at y 480 would cut through both.
        s.Shape("M1196 470H1282V471.5H1196ZM1196 480H1282V481.5H1196ZM1196 490H1282V491.5H1196Z", "#4A140C", .5);
        s.Shape("M1184 464L1212 432H1270L1296 464Z", "#A9C0CE");
        // Snow rises 4 above the roof and ends in a wave before the eaves, so some of the roof
        // shows below it.
        s.Shape("M1184 464Q1190 450 1212 428H1272L1290 452Q1260 444 1236 452T1184 464Z", "#FFFFFF");
        // Stands in front of the snow, and its top at 418 is where the smoke, starting at 416, has
        // to begin.
        s.Shape("M1256 418H1264V436H1256Z", "#3E4A52");
        s.Shape("M1246 472H1262V486H1246Z", "#FFD888");
        s.Shape("M1208 474H1222V498H1208Z", "#4A1A10");
        s.Shape("M1260 416Q1250 398 1264 384T1258 348Q1274 372 1270 392T1266 416Z", "#FFFFFF", .6);

        s.Layer("shore-right");
        s.Rock(2020, 1010, 520, 150, "#4A6270", "#8FA8B6", "#FFFFFF");
        s.Rock(1770, 1045, 260, 80, "#4A6270", "#9CB4C0", "#FFFFFF");
        s.Rock(2140, 930, 260, 130, "#3E5664", "#86A0AE", "#FFFFFF");
        s.Reeds(1900, 2200, 1090, 340, 34, "#6E6450", "#D9CDB0");

        // Reaches only to about x 250 while the other shore lies far to the right, so neither
        // covers the other.
        s.Layer("shore-left");
        s.Rock(60, 1060, 360, 90, "#4A6270", "#9CB4C0", "#FFFFFF");
        s.Reeds(0, 250, 1095, 320, 30, "#6E6450", "#D9CDB0");

        return s;
    }
}
