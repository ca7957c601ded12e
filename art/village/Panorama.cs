using SkiaSharp;
using Tarnhook.Tools.Art.Fisheries;
using static Tarnhook.Tools.Art.Fisheries.Scenery;

namespace Tarnhook.Tools.Art.Village;

/// <summary>The shore that the village stands on, wider than the screen: mountains, woods, a meadow, a quay, the harbour.</summary>
static class Panorama
{
    /// <summary>What the game shows: the ground, and layers behind it that move more slowly.</summary>
    public const int Ground = 4200;
    const int Piece = 1200;

    /// <summary>Where the land ends, and the bay begins in which guests lie.</summary>
    const int Land = 3620;

    /// <summary>Where the meadow ends, and the harbour begins.</summary>
    const int Quay = 830;

    /// <summary>Where the houses stand.</summary>
    public const int Street = 790;

    /// <summary>From back to front.</summary>
    public static IEnumerable<(string Name, int Width, string Svg, VillagePainter.Touch Touch)> Layers =>
        [
            ("sky", W, Sky(), new(16, 0, 0, .05f, Soft: true)),
            ("far", 2600, Far(), new(4, .2f, .3f, .1f)),
            ("mid", 3000, Mid(), new(2.6f, .3f, .12f, .15f, Foot: 620)),
            ("ground", Ground, Shore(), new(2, .22f, 0, .17f)),
        ];

    public static IEnumerable<Recipe> Recipes
    {
        get
        {
            string[] code = ["Village/VillagePainter.cs", "Fisheries/brush.sksl"];
            string sun = SunPath();
            yield return new(
                "village/sun-path",
                sun,
                code,
                () => VillagePainter.Paint(sun, new(.8f, 0, 0, .1f), new(0, 0, Glow, Deep))
            );
            foreach (var (name, width, svg, touch) in Layers)
                for (int x = 0, part = 1; x < width; x += Piece, part++)
                {
                    var box = new SKRectI(x, 0, Math.Min(x + Piece, width), H);
                    yield return new(
                        $"village/{name}-{part}",
                        $"{x} {svg}",
                        code,
                        () => VillagePainter.Paint(svg, touch, box)
                    )
                    {
                        Quality = 92,
                    };
                }
        }
    }

    /// <summary>The sun on the water of the harbour: broken by the waves, wider towards us.</summary>
    const int Glow = 900,
        Deep = 190;

    static string SunPath() =>
        Sheet(
            3,
            Glow,
            s =>
            {
                s.Fill(
                    s.Round(Glow / 2.0, 0, Glow / 2.0, (0, "#FFE2A0", .46), (.5, "#FFD890", .16), (1, "#FFD890", 0)),
                    0,
                    Deep
                );
                var dice = new Random(9);
                for (int i = 0; i < 330; i++)
                {
                    double near = Math.Pow(dice.NextDouble(), .8),
                        aside = (dice.NextDouble() + dice.NextDouble() + dice.NextDouble() - 1.5) / 1.5,
                        x = Glow / 2.0 + aside * (150 + 270 * near),
                        y = 4 + near * (Deep - 12),
                        wide = (8 + 26 * near) * (.4 + dice.NextDouble()),
                        high = 1 + 2.6 * near;
                    s.Shape(
                        $"M{x - wide:0.#} {y:0.#}Q{x:0.#} {y - high:0.#} {x + wide:0.#} {y:0.#}Q{x:0.#} {y + high:0.#} {x - wide:0.#} {y:0.#}Z",
                        i % 3 == 0 ? "#FFFBEA" : "#FFE6AC",
                        .85 * (1 - Math.Abs(aside))
                    );
                }
            }
        );

    static string Sheet(int seed, int width, Action<Scenery> draw)
    {
        var sheet = new Scenery(seed, width);
        sheet.Layer("layer");
        draw(sheet);
        return sheet.Layers.Single().Svg;
    }

    static string Sky() =>
        Sheet(
            5,
            W,
            s =>
            {
                s.Fill(
                    s.Vertical(0, 620, (0, "#4FA3C4", 1), (.4, "#9CD0D0", 1), (.72, "#F6E2B4", 1), (1, "#FFCF94", 1))
                );
                s.Disc(
                    900,
                    250,
                    700,
                    s.Round(
                        900,
                        250,
                        700,
                        (0, "#FFF6D6", .95),
                        (.12, "#FFEBB6", .7),
                        (.45, "#FFDC9C", .28),
                        (1, "#FFD692", 0)
                    )
                );
                s.Disc(900, 250, 56, s.Round(900, 250, 56, (0, "#FFFFFF", 1), (.55, "#FFFBE8", 1), (1, "#FFF3CF", 0)));
                s.Cloud(380, 170, 760, 96, "#8DB9C4", "#F0DFC6", "#FFF6DE", .8, 90);
                s.Cloud(1560, 130, 980, 84, "#86B4C4", "#EEDCC4", "#FFF6DE", .78, 90);
                s.Cloud(1980, 300, 620, 34, "#B4BDBA", "#FADBB0", "#FFF0CC", .7, 50);
                s.Cloud(1180, 350, 700, 26, "#B9BCB6", "#FBD9AE", "#FFEFC8", .6, 40);
            }
        );

    static string Far() =>
        Sheet(
            8,
            2600,
            s =>
            {
                s.Range(
                    580,
                    "#E2BFA8",
                    "#86A6BC",
                    "#FFF6E6",
                    "#B4CBDB",
                    330,
                    .9,
                    (-60, 380),
                    (150, 250),
                    (330, 380),
                    (560, 200),
                    (700, 330),
                    (820, 280),
                    (1010, 430),
                    (1260, 400),
                    (1430, 300),
                    (1560, 360),
                    (1760, 160),
                    (1880, 290),
                    (1990, 240),
                    (2150, 370),
                    (2360, 220),
                    (2480, 330),
                    (2680, 260)
                );
                s.Mist(560, 190, "#FFE9C6", .8);
                s.Shape("M0 556H2600V1080H0Z", "#BFD6CC");
            }
        );

    static string Mid() =>
        Sheet(
            12,
            3000,
            s =>
            {
                var back = Slope(
                    (0, 470),
                    (380, 430),
                    (800, 500),
                    (1250, 520),
                    (1700, 450),
                    (2150, 486),
                    (2600, 410),
                    (3000, 450)
                );
                s.Woods(back, 700, 0, 3000, 44, 900, "#7FA596", "#4E7F72", "#E6D08E", .45);
                s.Mist(600, 100, "#FFE9C8", .45);
                var near = Slope((0, 560), (420, 540), (900, 590), (1500, 560), (2100, 596), (2600, 540), (3000, 560));
                s.Grove(
                    near,
                    760,
                    0,
                    3000,
                    74,
                    230,
                    "#CFE0C0",
                    new("#2E5A44", "#4F8A4E", "#B8CE6C"),
                    new("#35604A", "#6B9A48", "#DCD878"),
                    new("#4A5A34", "#A08A3C", "#F2CC6A")
                );
            }
        );

    static string Shore() =>
        Sheet(
            21,
            Ground,
            s =>
            {
                var hill = Slope(
                    (0, 650),
                    (300, 624),
                    (760, 664),
                    (1180, 632),
                    (1640, 668),
                    (2100, 626),
                    (2600, 662),
                    (3060, 628),
                    (3600, 654)
                );
                Bay(s);
                Meadow(s, hill);
                foreach (
                    var (x, y, size) in ((double, double, double)[])
                        [
                            (40, 668, 96),
                            (610, 672, 84),
                            (1165, 668, 92),
                            (1715, 676, 80),
                            (2270, 668, 94),
                            (2835, 674, 86),
                            (3430, 668, 100),
                            (3532, 690, 120),
                        ]
                )
                {
                    s.Shape(
                        FormattableString.Invariant($"M{x - 5} {y + 34}L{x - 2.5} {y - size * .3}h6L{x + 7} {y + 34}Z"),
                        "#5A4030"
                    );
                    s.Crown(x, y - size * .62, size * .52, size * .6, new("#2C5640", "#5A9448", "#CFDC74"));
                }
                Path(s);
                Harbour(s);
            }
        );

    static void Meadow(Scenery s, Func<double, double> hill)
    {
        string outline = "M0 1080";
        for (int x = 0; x <= Land - 60; x += 20)
            outline += FormattableString.Invariant($"L{x} {hill(x):0.#}");
        // a point of land, worn round by the water
        outline += $"Q{Land - 6} 664 {Land + 14} 712T{Land + 4} {Quay}V1080Z";
        s.Shape(outline, s.Vertical(620, Quay, (0, "#B9CC70", 1), (.35, "#8DB352", 1), (1, "#5F8E42", 1)));
        s.Grass(0, Land - 20, 670, Quay - 10, 5200);
        s.Blossoms(0, Land - 20, 690, Quay - 14, 620, "#FFF6DE", "#FFC23C", "#F0684A", "#8CC4E8");
    }

    /// <summary>Open water behind the last house, up to the woods on its other side.</summary>
    static void Bay(Scenery s)
    {
        const int Far = 704;
        s.Fill(Water(s), Far);
        s.Shape($"M{Land - 60} {Far}H{Ground}v5H{Land - 60}Z", "#2E5A4E", .5);
        s.Ripples(Land - 40, Ground, Far, Quay + 70, 420, "#FFF0C4", "#C4E4D4", "#2E7886");
    }

    /// <summary>One light lies on bay and harbour.</summary>
    static string Water(Scenery s) =>
        s.Vertical(
            700,
            H,
            (0, "#BFE0CC", 1),
            (.22, "#7FBDB8", 1),
            (.5, "#4F9CA0", 1),
            (.66, "#2F7F8C", 1),
            (1, "#0E4656", 1)
        );

    /// <summary>A trodden way along the houses, with one to each door.</summary>
    static void Path(Scenery s)
    {
        string way = "M0 796";
        for (int x = 0; x <= Land - 20; x += 40)
            way += FormattableString.Invariant($"L{x} {793 + Math.Sin(x * .006) * 7:0.#}");
        for (int x = Land - 20; x >= 0; x -= 40)
            way += FormattableString.Invariant($"L{x} {820 + Math.Sin(x * .0055 + 1) * 6:0.#}");
        s.Shape(way + "Z", "#D9C08A");
        s.Pebbles(0, Land - 20, 796, 820, 900, "#F3E2B4", "#A98F62");
    }

    static void Harbour(Scenery s)
    {
        int water = Quay + 60;
        // the wall of the quay, its cap in the light
        s.Wall(0, Land, Quay, 62, "#B7AE98", "#6C7474");
        s.Shape($"M0 {Quay - 9}H{Land + 6}v13H0Z", "#EADFC2");
        s.Shape($"M0 {Quay + 4}H{Land}v5H0Z", "#3C4A4C", .5);
        s.Shape($"M{Land} {Quay + 2}l14 -7V{water - 4}l-14 8Z", "#4A5658");
        s.Lantern(Land - 26, Quay - 4, 92);
        s.Barrel(Land - 66, Quay, 36);
        s.Fill(Water(s), water);
        s.Ripples(0, Ground, water, H, 1700, "#FFE9B8", "#9ED4CC", "#0E4A5A");
        s.Shape($"M0 {water}H{Land + 12}v5H0Z", "#0C3038", .6);
        foreach (int x in (int[])[560, 1680, 2800])
            Jetty(s, x);
    }

    static void Jetty(Scenery s, double x)
    {
        for (int i = 0; i < 4; i++)
        {
            double y = Quay + 34 + i * 44,
                grow = 1 + i * .09;
            s.Shape(
                FormattableString.Invariant($"M{x - 62 * grow:0.#} {y}h12v66h-12ZM{x + 50 * grow:0.#} {y}h12v66h-12Z"),
                "#4A3426"
            );
        }
        for (int i = 0; i < 12; i++)
        {
            double y = Quay - 2 + i * 15,
                half = 58 + i * 2;
            s.Shape(
                FormattableString.Invariant($"M{x - half:0.#} {y}H{x + half:0.#}l1.6 13H{x - half - 1.6:0.#}Z"),
                i % 3 == 0 ? "#C99A62"
                    : i % 3 == 1 ? "#B98850"
                    : "#D9AE76"
            );
            s.Shape(
                FormattableString.Invariant($"M{x - half:0.#} {y}H{x + half:0.#}v2.6H{x - half:0.#}Z"),
                "#F6DEAE",
                .7
            );
        }
    }
}
