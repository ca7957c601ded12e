using SkiaSharp;
using Tarnhook.Tools.Art.Fisheries;

namespace Tarnhook.Tools.Art.Interface;

/// <summary>Each water from below, for its pages of the album. What matters stands in the middle, above the cards.</summary>
static class Deeps
{
    static readonly string[] Code =
    [
        "Interface/Underwater.cs",
        "Interface/deep.sksl",
        "Fisheries/Depths.cs",
        "recipes/ui/Deeps.cs",
    ];

    public static IEnumerable<Recipe> Recipes =>
        [
            new("fishery-lake/deep", "", Code, Lake),
            new("fishery-reef/deep", "", Code, Reef),
            new("fishery-fjord/deep", "", Code, Fjord),
            new("fishery-river/deep", "", Code, River),
            new("fishery-jungle/deep", "", Code, Jungle),
            new("fishery-ocean/deep", "", Code, Ocean),
            new("fishery-tarn/deep", "", Code, Tarn),
        ];

    /// <summary>Clear and green, with lilies overhead.</summary>
    static SKImage Lake() =>
        Depths.Paint(
            "#B4EFC9",
            "#2A9488",
            "#063A3C",
            1,
            c =>
            {
                var d = new Depths(c, 3, "#3AA093", "#06343A", "#BFF0B4");
                d.Rocks(.78f, 6, new(-40, 500), new(300, 560), new(820, 640), new(1300, 610), new(1960, 520));
                d.Kelp(.72f, 480, 1440, 700, 300, 16, 30);
                d.Lilies(.45f, 980, 1860, 900, 150, 9);
                d.Lilies(.2f, -20, 520, 980, 190, 6);
                d.Kelp(.15f, -40, 380, 1090, 620, 8);
                d.Kelp(.15f, 1500, 1960, 1090, 660, 10);
            }
        );

    /// <summary>Noon over white sand: everything has a colour.</summary>
    static SKImage Reef() =>
        Depths.Paint(
            "#C9FFF2",
            "#2DB6D2",
            "#0A5B86",
            1.25f,
            c =>
            {
                var d = new Depths(c, 8, "#43BFD6", "#0B4C72", "#FFE9B8");
                d.Rocks(
                    .75f,
                    9,
                    new(-40, 430),
                    new(260, 470),
                    new(560, 600),
                    new(1000, 640),
                    new(1380, 560),
                    new(1960, 400)
                );
                for (int i = 0; i < 6; i++)
                    d.Coral(.62f, 470 + i * 178, 650 - i % 3 * 16, 190, i % 2 == 0 ? "#E86A8A" : "#F2A24A");
                d.Table(.5f, 700, 600, 230, "#C77ACB");
                d.Table(.48f, 1230, 610, 280, "#F08C6A");
                d.Rocks(.3f, 12, new(-40, 560), new(180, 600), new(420, 820), new(700, 1000));
                d.Rocks(.3f, 12, new(1260, 1010), new(1500, 800), new(1700, 600), new(1960, 520));
                d.Coral(.2f, 240, 690, 330, "#E8557A");
                d.Table(.2f, 60, 620, 300, "#8A62C8");
                d.Coral(.2f, 1640, 690, 360, "#F29A3A");
                d.Table(.18f, 1850, 600, 320, "#D65C86");
                d.Coral(.12f, 470, 900, 260, "#F2C14A");
            }
        );

    /// <summary>Walls that go down for ever, and a forest that holds on to them.</summary>
    static SKImage Fjord() =>
        Depths.Paint(
            "#9CC4F2",
            "#2A5FA0",
            "#0A1E46",
            .8f,
            c =>
            {
                var d = new Depths(c, 12, "#3C70AC", "#081A38", "#B8CCEE");
                d.Rocks(
                    .74f,
                    10,
                    new(-40, -20),
                    new(330, -20),
                    new(430, 120),
                    new(470, 300),
                    new(610, 470),
                    new(840, 640),
                    new(1040, 660)
                );
                d.Rocks(
                    .66f,
                    10,
                    new(700, 1080),
                    new(900, 720),
                    new(1080, 600),
                    new(1230, 380),
                    new(1330, 170),
                    new(1400, -20),
                    new(1960, -20)
                );
                d.Kelp(.55f, 560, 1260, 780, 380, 10, 40);
                d.Rocks(
                    .25f,
                    14,
                    new(-40, -20),
                    new(210, -20),
                    new(290, 260),
                    new(340, 520),
                    new(430, 780),
                    new(560, 1080)
                );
                d.Rocks(
                    .25f,
                    14,
                    new(1360, 1080),
                    new(1500, 760),
                    new(1570, 430),
                    new(1690, 200),
                    new(1740, -20),
                    new(1960, -20)
                );
                d.Kelp(.08f, 330, 600, 1090, 480, 6, 58);
                d.Kelp(.08f, 1320, 1580, 1090, 520, 6, 58);
            }
        );

    /// <summary>Everything leans with the current, in the light of a golden wood.</summary>
    static SKImage River() =>
        Depths.Paint(
            "#FFE7A8",
            "#7F8C54",
            "#1E2E26",
            1,
            c =>
            {
                var d = new Depths(c, 17, "#8E9A62", "#20261C", "#FFE0A0");
                d.Rocks(.76f, 5, new(-40, 520), new(420, 610), new(900, 590), new(1420, 640), new(1960, 560));
                d.Boulders(.66f, 380, 1500, 640, 150, 14);
                d.Kelp(.55f, 560, 1400, 700, 260, 9, 34);
                d.Boulders(.35f, -20, 560, 770, 280, 8);
                d.Boulders(.35f, 1400, 1960, 800, 280, 7);
                d.Boulders(.15f, -40, 1960, 1040, 240, 12);
                d.Kelp(.2f, 40, 330, 1000, 420, 6, 40);
                d.Kelp(.2f, 1540, 1900, 960, 440, 7, 40);
            }
        );

    /// <summary>A drowned forest: roots like pillars, and brown light between them.</summary>
    static SKImage Jungle() =>
        Depths.Paint(
            "#D6EC9A",
            "#4E8A5C",
            "#10301F",
            .95f,
            c =>
            {
                var d = new Depths(c, 23, "#5E9A68", "#0F2418", "#DDF0A0");
                d.Rocks(.78f, 5, new(-40, 600), new(600, 650), new(1200, 630), new(1960, 590));
                foreach (var (x, length) in new[] { (560f, 700f), (900f, 660f), (1240f, 720f) })
                    d.Roots(.62f, x, -20, length, 6, 26);
                d.Lilies(.5f, 620, 1360, 800, 260, 4);
                d.Roots(.22f, 190, -20, 1120, 8, 54);
                d.Roots(.22f, 1730, -20, 1140, 8, 56);
                d.Kelp(.15f, -20, 420, 1090, 380, 7, 60);
                d.Kelp(.15f, 1480, 1940, 1090, 360, 7, 60);
            }
        );

    /// <summary>Blue without an end, and one ship that found it.</summary>
    static SKImage Ocean() =>
        Depths.Paint(
            "#8FD4FF",
            "#1566C0",
            "#03164A",
            1.1f,
            c =>
            {
                var d = new Depths(c, 31, "#1E6CC2", "#04163E", "#A8D8FF");
                d.Rocks(
                    .82f,
                    8,
                    new(-40, 640),
                    new(380, 600),
                    new(700, 660),
                    new(1180, 640),
                    new(1520, 560),
                    new(1960, 610)
                );
                d.Wreck(.55f, 930, 610, 560);
                d.Rocks(
                    .7f,
                    8,
                    new(-40, 700),
                    new(520, 690),
                    new(760, 612),
                    new(1130, 628),
                    new(1400, 700),
                    new(1960, 690)
                );
                d.Rocks(
                    .4f,
                    12,
                    new(-40, 640),
                    new(160, 680),
                    new(420, 880),
                    new(760, 1010),
                    new(1160, 1000),
                    new(1500, 860),
                    new(1760, 690),
                    new(1960, 650)
                );
                d.Coral(.3f, 150, 720, 190);
                d.Coral(.3f, 1790, 720, 220);
            }
        );

    /// <summary>Ice above, black water below, and a little sun through the cracks.</summary>
    static SKImage Tarn() =>
        Depths.Paint(
            "#DDF2FF",
            "#5C93B4",
            "#102C44",
            .9f,
            c =>
            {
                var d = new Depths(c, 41, "#6A9DBA", "#12283C", "#EAF6FF");
                d.Rocks(
                    .76f,
                    8,
                    new(-40, 470),
                    new(340, 570),
                    new(760, 650),
                    new(1240, 640),
                    new(1620, 540),
                    new(1960, 470)
                );
                d.Boulders(.6f, 480, 1440, 660, 130, 10);
                d.Ice(.1f, (-60, 470), (450, 330), (980, 300), (1310, 660));
                d.Rocks(.28f, 12, new(-40, 620), new(200, 700), new(460, 900), new(700, 1060));
                d.Rocks(.28f, 12, new(1250, 1060), new(1520, 860), new(1720, 700), new(1960, 640));
                d.Kelp(.3f, 560, 1360, 1000, 260, 9, 24);
            }
        );
}
