/*
 * Gives two marsh pictures by two routes that share no state. Draw fills a Scenery layer by layer,
 * from the sky to the two shores, and returns it at once. Deep wraps its painting in delegates
 * instead, so reading the property paints nothing: the work waits until the recipe's function runs
 * and Depths.Paint calls back with something to draw on. In both, the order of calls is the order
 * of covering, with the distance first.
 */
using SkiaSharp;
using Tarnhook.Tools.Art.Interface;
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>A marsh in the first light: fog between willows, a hut on stilts, herons that have been there all night.</summary>
static class Marsh
{
    static readonly string[] Code =
    [
        "Interface/Underwater.cs",
        "Interface/deep.sksl",
        "Fisheries/Depths.cs",
        "recipes/fishery-marsh/Marsh.cs",
    ];

    /// <summary>Brown and gold, with roots and lilies.</summary>
    public static Recipe Deep =>
        new(
            "fishery-marsh/deep",
            "",
            Code,
            () =>
                Depths.Paint(
                    "#E9DDA0",
                    "#6E7E4A",
                    "#142A22",
                    .8f,
                    c =>
                    {
                        // One Depths serves the whole callback. The first number of the calls
                        // below falls from .8 for the rocks to .14 for the last kelp, so the list
                        // runs from the distance to the foreground; put a new plant where its
                        // number fits, or it will cover nearer ones.
                        var d = new Depths(c, 51, "#8A9458", "#14261C", "#F4E6A8");
                        d.Rocks(.8f, 5, new(-40, 560), new(420, 620), new(980, 680), new(1480, 640), new(1960, 560));
                        d.Kelp(.74f, 420, 1500, 740, 420, 20, 26);
                        d.Lilies(.5f, 520, 1420, 900, 130, 12);
                        d.Roots(.26f, 1720, 0, 760, 7, 30);
                        d.Roots(.2f, 180, 0, 640, 6, 26);
                        d.Lilies(.16f, 1240, 1960, 960, 200, 6);
                        d.Kelp(.14f, -40, 460, 1090, 700, 11);
                    }
                )
        );

    public static Scenery Draw()
    {
        var s = new Scenery(61);

        s.Layer("sky");
        s.Fill(
            s.Vertical(
                0,
                520,
                (0, "#5E7FA8", 1),
                (.3, "#A9A4BC", 1),
                (.6, "#F0B8A4", 1),
                (.86, "#FFCF9E", 1),
                (1, "#FFE2B8", 1)
            ),
            0,
            520
        );
        // Glow and sun share the centre 1250, 330 and have to be moved together. The glow ends in
        // opacity 0 at its own radius, so it melts into the sky.
        s.Disc(
            1250,
            330,
            720,
            s.Round(1250, 330, 720, (0, "#FFF4DC", .95), (.12, "#FFE0B4", .7), (.42, "#FFC79A", .3), (1, "#FFC79A", 0))
        );
        // Solid to .55 of the radius, about 30 of 54, then fading, which gives the sun a soft
        // edge.
        s.Disc(1250, 330, 54, s.Round(1250, 330, 54, (0, "#FFFFFF", 1), (.55, "#FFF6E2", 1), (1, "#FFE9C4", 0)));

        s.Layer("clouds");
        s.Cloud(560, 120, 1300, 64, "#8E90AC", "#F2C0AC", "#FFE4C8", .7, 80);
        s.Cloud(1720, 170, 1000, 52, "#9C98B0", "#F8C8A8", "#FFEBCC", .7, 60);
        s.Cloud(1080, 262, 900, 28, "#C4A8AC", "#FFD2A8", "#FFF0D4", .6, 50);

        s.Layer("far");
        s.Woods(
            Slope((0, 430), (400, 446), (900, 470), (1300, 474), (1800, 448), (2200, 426)),
            508,
            0,
            W,
            26,
            520,
            "#B49A9E",
            "#8E8492",
            "#F0C4A0",
            .4
        );
        s.Mist(500, 120, "#FFDCC0", .9);

        s.Layer("mid");
        // Each set runs from dark to light. The one called mist has the palest dark tone and is
        // kept for the two farther groves.
        Leaves mist = new("#4E5E5E", "#7E8E78", "#E8CC9C"),
            willow = new("#243A30", "#56724A", "#D8C47A"),
            alder = new("#1E3230", "#466450", "#BCB478");
        s.Grove(
            Slope((-40, 330), (240, 372), (470, 440), (700, 500)),
            506,
            -40,
            700,
            58,
            70,
            "#C8B09C",
            mist,
            mist,
            alder
        );
        s.Grove(
            Slope((1560, 500), (1760, 420), (1960, 340), (2240, 300)),
            506,
            1560,
            2240,
            64,
            78,
            "#C8B09C",
            mist,
            willow,
            mist
        );
        s.Mist(506, 90, "#FFE2C8", .75);
        // Drawn after the mist, unlike the two groves before it, so it stays dark and clear and
        // reads as nearer.
        s.Grove(Slope((-40, 240), (130, 330), (300, 470)), 507, -40, 300, 96, 92, "#8E7E6A", willow, alder, willow);
        // the hut of somebody who counts birds
        s.Shape("M1462 470h7v40h-7ZM1502 470h7v42h-7ZM1560 470h7v42h-7ZM1600 470h7v40h-7Z", "#3A2A22");
        // The deck hides the tops of the stilts, which begin at 470 where it ends.
        s.Shape("M1448 462H1622V470H1448Z", "#6A4A34");
        s.Shape("M1448 462H1622V464H1448Z", "#E8B888");
        s.Shape("M1466 418H1604V462H1466Z", "#4A3228");
        // The lit part of the wall is the left one, as the sun stands at x 1250, left of the hut.
        // The roof is lit on the same side.
        s.Shape("M1466 418H1520V462H1466Z", "#A4704A");
        s.Shape("M1466 428H1604V430H1466ZM1466 440H1604V442H1466ZM1466 451H1604V453H1466Z", "#2A1A14", .45);
        // Overlaps the wall by 4 and juts out 20 on either side, 1446 to 1624 over 1466 to 1604.
        s.Shape("M1446 422L1486 372H1584L1624 422Z", "#5A4A2E");
        s.Shape("M1446 422L1486 372H1530L1506 422Z", "#C8A860");
        s.Shape("M1446 420H1624V424H1446Z", "#FFE2AC", .7);
        // Windows and door follow the plank lines, which would otherwise run across them: the line
        // at y 440 passes through both.
        s.Shape("M1534 432H1552V448H1534ZM1568 432H1586V448H1568Z", "#FFD890");
        s.Shape("M1484 434H1504V462H1484Z", "#3A2418");
        s.Shape("M1560 372Q1552 352 1566 338T1560 304Q1574 324 1572 342T1568 372Z", "#FFF0DC", .5);
        // Starts at x 1622, just where the deck ends, so moving the hut means moving this landing
        // and the boat as well.
        s.Shape("M1622 468H1700V472H1622ZM1640 472h4v36h-4ZM1686 472h4v36h-4Z", "#3A2A22");
        s.Boat(1730, 506, .5, "#4E7A6A");
        s.Heron(860, 506, .34);
        s.Heron(906, 507, .28, true);
        // Goes over the feet of groves, stilts and small herons to tie them to the water.
        s.Shape("M0 501Q340 494 700 502T1400 503T2200 499V507H0Z", "#2E3A2C", .7);
        s.Mist(510, 36, "#FFECD4", .6);
        s.Gulls(620, 250, 260, 60, 15, 6, "#4A3E46", "#A88C88");

        s.Layer("shore-left");
        s.Lilies((360, 960, 150, true), (560, 1030, 170, false));
        s.Reeds(-40, 320, 1095, 470, 84, "#1E3226", "#A8A050");

        s.Layer("shore-right");
        s.Lilies((1700, 1000, 150, false), (1560, 1046, 130, true));
        s.Reeds(1880, 2210, 1095, 430, 70, "#1E3226", "#B4A858");
        // The same bird as the two far ones, at 1.5 instead of .34 and .28. It stands at x 1850,
        // just clear of the reeds that begin at 1880.
        s.Heron(1850, 1010, 1.5, true);
        return s;
    }
}
