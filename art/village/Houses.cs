using SkiaSharp;
using Tarnhook.Tools.Art.Fisheries;
using Built = Tarnhook.Tools.Art.Fisheries.Scenery.Built;

namespace Tarnhook.Tools.Art.Village;

/// <summary>The houses of the village, each in three looks that it grows through.</summary>
static class Houses
{
    /// <summary>A house's sheet, and where it stands on the ground.</summary>
    const int Width = 560,
        Height = 560,
        Foot = 1040,
        Below = 28;

    /// <summary>Where the ground lies in a picture, from its top.</summary>
    public const int Stands = Height - Below;

    const string Red = "#C9583A",
        Slate = "#5F7F92",
        Straw = "#C79A4C",
        Moss = "#6E8F4E",
        Teal = "#3E8C8C",
        Cream = "#F4E6C4";

    static readonly Built Timber = new("#C98E58", "#7C5338", Moss, Cream);
    static readonly Built Tarred = new("#B9553C", "#6E2F2A", Slate, Cream);
    static readonly Built Stone = new("#CFC2A8", "#7C8284", Slate, "#E9D9B4", Stone: true);
    static readonly Built Plaster = new("#F2E2BC", "#A79B88", Red, "#9A5A34");
    static readonly Built Painted = new("#6FA9A6", "#3B6470", Straw, Cream);

    static readonly (string Name, Action<Scenery, int> Draw)[] all =
    [
        ("harbour-house", Harbour),
        ("sawmill", Sawmill),
        ("ropewalk", Ropewalk),
        ("forge", Forge),
        ("workshop", Workshop),
        ("library", Library),
        ("trading-ship", static (s, look) => TradingShip.Draw(s, look, Foot - 4)),
    ];

    public static IEnumerable<Recipe> Recipes =>
        all.SelectMany(house => Enumerable.Range(1, 3).Select(look => $"{house.Name}-{look}"))
            .Append("scaffold")
            .SelectMany(name => Pictures(name, DrawingOf(name)));

    /// <param name="name">As its picture is called: the house, and which of its looks.</param>
    public static string DrawingOf(string name) =>
        name == "scaffold"
            ? Draw((s, _) => Scaffold(s), 1)
            : Draw(all.First(house => name[..^2] == house.Name).Draw, name[^1] - '0');

    static string Draw(Action<Scenery, int> house, int look)
    {
        var sheet = new Scenery(look * 7 + 3, Width);
        sheet.Layer("house");
        // its shadow on the grass
        sheet.Shape(
            $"M40 {Foot + 2}Q280 {Foot - 20} 540 {Foot - 14}Q560 {Foot + 6} 470 {Foot + 14}Q260 {Foot + 26} 40 {Foot + 2}Z",
            "#1E3A30",
            .34
        );
        house(sheet, look);
        return sheet.Layers.Single().Svg;
    }

    static IEnumerable<Recipe> Pictures(string name, string svg)
    {
        string[] code = ["Village/VillagePainter.cs", "Fisheries/brush.sksl"];
        yield return new($"village/{name}", svg, code, () => Paint(svg));
        yield return new($"village/{name}-icon", svg, code, () => VillagePainter.Icon(Paint(svg), 256));
    }

    public static SKImage Paint(string svg) =>
        VillagePainter.Paint(svg, new(1.1f, .34f, 0, .13f), SKRectI.Create(0, Foot + Below - Height, Width, Height));

    /// <summary>The main house: a hall on the quay, later with a tower and flags.</summary>
    static void Harbour(Scenery s, int look)
    {
        var of = Plaster;
        if (look == 3)
        {
            var top = s.Tower(410, Foot - 22, 96, 300, 118, Plaster with { Wall = "#E9D9B8" });
            s.Flag(top.X, top.Y, 34, "#E8482A");
        }
        double grow = look switch
        {
            1 => .84,
            2 => .95,
            _ => 1,
        };
        var house = s.Gable(64, Foot, 176 * grow, 190 * grow, (look == 1 ? 96 : 150) * grow, 104 * grow, of);
        Frame(s, house, look > 1);
        s.Chimney(house, .62, .72, 54);
        s.Door(house, .34, .32, 72, "#2E7C8C");
        s.Window(house.OnFront, .08, 34, .17, 36, "#8A5A34", "#F0543A");
        s.Window(house.OnFront, .76, 34, .17, 36, "#8A5A34", "#F0543A");
        if (look > 1)
            foreach (double u in (double[])[.1, .41, .72])
                s.Window(house.OnFront, u, 98, .18, 36, "#8A5A34", "#FFB83A");
        s.Window(house.OnFront, .42, house.Wall + 22, .16, 32, "#8A5A34");
        for (int i = 0; i < 3; i++)
            s.Window(house.OnSide, .14 + i * .3, 34, .14, 36, "#7A4E30");
        if (look > 1)
            for (int i = 0; i < 3; i++)
                s.Window(house.OnSide, .14 + i * .3, 98, .14, 36, "#7A4E30");
        if (look > 1)
            s.Flag(house.X + house.Front / 2, Foot - house.Wall - house.Roof, 26, look == 3 ? "#2E9CB8" : "#E8482A");
        s.Barrel(44, Foot + 8, 38);
        s.Lantern(30, Foot + 6, 84);
    }

    /// <summary>Dark beams over light plaster.</summary>
    static void Frame(Scenery s, Scenery.House house, bool storey)
    {
        void Beam(
            Func<double, double, (double X, double Y)> at,
            double u0,
            double v0,
            double u1,
            double v1,
            double thick
        )
        {
            var (a, b) = (at(u0, v0), at(u1, v1));
            double dx = b.X - a.X,
                dy = b.Y - a.Y,
                length = Math.Sqrt(dx * dx + dy * dy),
                px = -dy / length * thick / 2,
                py = dx / length * thick / 2;
            s.Shape(
                FormattableString.Invariant(
                    $"M{a.X + px:0.#} {a.Y + py:0.#}L{b.X + px:0.#} {b.Y + py:0.#}L{b.X - px:0.#} {b.Y - py:0.#}L{a.X - px:0.#} {a.Y - py:0.#}Z"
                ),
                at == house.OnFront ? "#8A5432" : "#5A3A28"
            );
        }
        foreach (var at in (Func<double, double, (double X, double Y)>[])[house.OnFront, house.OnSide])
        {
            double[] posts = at == house.OnFront ? [.02, .3, .7, .98] : [.02, .34, .66, .98];
            foreach (double u in posts)
                Beam(at, u, 0, u, house.Wall, 8);
            foreach (double v in storey ? (double[])[4, house.Wall * .5, house.Wall - 6] : [4, house.Wall - 6])
                Beam(at, 0, v, 1, v, 8);
        }
        Beam(house.OnFront, .3, house.Wall, .5, house.Wall + house.Roof * .86, 7);
        Beam(house.OnFront, .7, house.Wall, .5, house.Wall + house.Roof * .86, 7);
    }

    /// <summary>Timber: logs come in, boards go out.</summary>
    static void Sawmill(Scenery s, int look)
    {
        double grow = look switch
        {
            1 => .8,
            2 => .92,
            _ => 1.04,
        };
        if (look == 3)
        {
            s.Tower(470, Foot - 28, 70, 176, 70, Plaster with { Wall = "#D9B98A", Shade = "#7C5338", Roof = Moss });
        }
        var house = s.Gable(90, Foot, 158 * grow, 196 * grow, 92 * grow, 92 * grow, Timber);
        s.Door(house, .24, .52, 78 * grow, "#7A4A2A", open: true);
        s.Window(house.OnFront, .4, house.Wall + 18, .2, 30, Cream);
        for (int i = 0; i < 2; i++)
            s.Window(house.OnSide, .2 + i * .4, 36 * grow, .16, 34, Cream);
        if (look > 1)
            s.Chimney(house, .7, .7, 48);
        // the blade
        double x = 72,
            y = Foot - 30,
            r = 25;
        var teeth = new System.Text.StringBuilder();
        for (int i = 0; i < 20; i++)
        {
            double a = i * Math.PI / 10;
            teeth
                .Append(i == 0 ? 'M' : 'L')
                .Append(FormattableString.Invariant($"{x + Math.Cos(a) * r:0.#} {y + Math.Sin(a) * r:0.#}"))
                .Append(
                    FormattableString.Invariant(
                        $"L{x + Math.Cos(a + .2) * (r + 6):0.#} {y + Math.Sin(a + .2) * (r + 6):0.#}"
                    )
                );
        }
        s.Shape($"M34 {Foot + 6}l8 -34h60l8 34h-9l-6 -25h-46l-6 25Z", "#6E4628");
        s.Shape(teeth + "Z", "#AEBFC4");
        s.Disc(x, y, r * .8, "#D5E0E0");
        s.Disc(x, y, 6, "#5A6A70");
        s.Logs(330, Foot + 12, 34, look + 1);
    }

    /// <summary>Rope: a long low house with its wheel.</summary>
    static void Ropewalk(Scenery s, int look)
    {
        double grow = look switch
        {
            1 => .78,
            2 => .92,
            _ => 1,
        };
        var house = s.Gable(96, Foot, 138 * grow, 286 * grow, (look == 3 ? 104 : 82) * grow, 84 * grow, Painted);
        s.Door(house, .3, .4, 66 * grow, "#B5502E");
        s.Window(house.OnFront, .4, house.Wall + 16, .2, 28, Cream);
        for (int i = 0; i < look + 2; i++)
            s.Window(
                house.OnSide,
                .08 + i * (.9 / (look + 2)),
                34 * grow,
                .1,
                32 * grow,
                Cream,
                look == 3 ? "#FFB83A" : null
            );
        if (look > 1)
            s.Chimney(house, .8, .66, 44);
        if (look == 3)
            s.Flag(house.X + house.Front / 2, Foot - house.Wall - house.Roof, 26, "#FFC23C");
        // coils that hang to dry, and the wheel they are turned on
        for (int i = 0; i < look + 1; i++)
            Coil(s, 352 + i * 44, Foot + 2 - i % 2 * 6, 19);
        const double X = 54,
            Y = 1000,
            R = 38;
        s.Shape(
            $"M{X - 26} {Foot + 6}L{X - 3} {Y}h6L{X + 26} {Foot + 6}h-8L{X} {Y + 10}L{X - 18} {Foot + 6}Z",
            "#5E3C26"
        );
        s.Disc(X, Y, R, "#7A4C2C");
        s.Disc(X, Y, R - 5, "#EAD3A0");
        s.Disc(X, Y, R - 12, "#7A4C2C");
        s.Disc(X, Y, R - 15, "#3C5A4E");
        for (int i = 0; i < 4; i++)
        {
            double a = i * Math.PI / 4;
            s.Shape(
                FormattableString.Invariant(
                    $"M{X + Math.Cos(a) * 24 - Math.Sin(a) * 2:0.#} {Y + Math.Sin(a) * 24 + Math.Cos(a) * 2:0.#}L{X - Math.Cos(a) * 24 - Math.Sin(a) * 2:0.#} {Y - Math.Sin(a) * 24 + Math.Cos(a) * 2:0.#}L{X - Math.Cos(a) * 24 + Math.Sin(a) * 2:0.#} {Y - Math.Sin(a) * 24 - Math.Cos(a) * 2:0.#}L{X + Math.Cos(a) * 24 + Math.Sin(a) * 2:0.#} {Y + Math.Sin(a) * 24 - Math.Cos(a) * 2:0.#}Z"
                ),
                "#A8713E"
            );
        }
        s.Disc(X, Y, 7, "#EAD3A0");
    }

    static void Coil(Scenery s, double x, double foot, double r)
    {
        s.Shape(
            $"M{x - r * 1.2} {foot}v{-r * .8}Q{x} {foot - r * 1.5} {x + r * 1.2} {foot - r * .8}v{r * .8}Q{x} {foot + r * .8} {x - r * 1.2} {foot}Z",
            "#A9803F"
        );
        for (int i = 0; i < 3; i++)
            s.Shape(
                $"M{x - r * 1.2} {foot - i * r * .28}Q{x} {foot + r * .7 - i * r * .28} {x + r * 1.2} {foot - i * r * .28}v-3Q{x} {foot + r * .5 - i * r * .28} {x - r * 1.2} {foot - 3 - i * r * .28}Z",
                "#EBCB86"
            );
        s.Shape(
            $"M{x - r * .6} {foot - r * .86}Q{x} {foot - r * 1.25} {x + r * .6} {foot - r * .86}Q{x} {foot - r * .5} {x - r * .6} {foot - r * .86}Z",
            "#5C4424"
        );
    }

    /// <summary>Iron: stone walls, fire inside.</summary>
    static void Forge(Scenery s, int look)
    {
        double grow = look switch
        {
            1 => .82,
            2 => .95,
            _ => 1.06,
        };
        if (look == 3)
            s.Tower(420, Foot - 22, 84, 196, 84, Stone with { Roof = Red });
        var house = s.Gable(
            84,
            Foot,
            168 * grow,
            178 * grow,
            100 * grow,
            90 * grow,
            Stone with
            {
                Roof = look == 1 ? Slate : "#4E6C84",
            }
        );
        s.Chimney(house, .46, .5, 104 * grow, "#8A8078");
        s.Door(house, .22, .54, 86 * grow, "#3A2A22", open: true);
        s.Window(house.OnFront, .41, house.Wall + 20, .18, 28, "#5A4636", null, "#FF9A3C");
        for (int i = 0; i < 2; i++)
            s.Window(house.OnSide, .2 + i * .4, 40 * grow, .16, 34, "#5A4636", null, "#FFAE4C");
        // the anvil
        s.Shape($"M36 {Foot + 8}h34v-22h-34Z", "#7A5232");
        s.Shape($"M26 {Foot - 14}Q30 {Foot - 34} 18 {Foot - 36}H84v9Q66 {Foot - 26} 64 {Foot - 14}Z", "#4A5A64");
        s.Shape($"M18 {Foot - 36}H84v4H22Z", "#C6D4D8");
        for (int i = 0; i < look; i++)
            s.Barrel(340 + i * 36, Foot + 8 - i % 2 * 8, 36);
    }

    /// <summary>The workshop, with a hook over its door.</summary>
    static void Workshop(Scenery s, int look)
    {
        double grow = look switch
        {
            1 => .82,
            2 => .94,
            _ => 1,
        };
        if (look == 3)
        {
            s.Tower(452, Foot - 26, 74, 226, 86, Plaster with { Wall = "#E9D9B8", Roof = Teal });
        }
        var house = s.Gable(
            80,
            Foot,
            184 * grow,
            176 * grow,
            (look == 1 ? 98 : 130) * grow,
            96 * grow,
            Tarred with
            {
                Roof = look == 1 ? Slate : Teal,
            }
        );
        s.Door(house, .12, .46, 84, "#7A4A2A", open: true);
        s.Window(house.OnFront, .68, 34, .2, 40, Cream, "#FFC23C");
        if (look > 1)
            foreach (double u in (double[])[.16, .62])
                s.Window(house.OnFront, u, house.Wall - 34, .2, 34, Cream);
        for (int i = 0; i < 2; i++)
            s.Window(house.OnSide, .2 + i * .38, 40, .17, 38, Cream);
        s.Chimney(house, .74, .7, 50);
        Hook(s, house.X + house.Front / 2, Foot - house.Wall - 22);
        s.Barrel(58, Foot + 10, 40);
        s.Barrel(30, Foot + 14, 34);
        if (look > 1)
            s.Lantern(house.X + house.Front + 12, Foot + 6, 88);
    }

    /// <summary>The sign over the door: a hook that has something to hold.</summary>
    static void Hook(Scenery s, double x, double y)
    {
        s.Disc(x, y, 27, "#5A3A26");
        s.Disc(x, y, 24, "#F6E6BE");
        s.Disc(x + 5, y - 15, 5, "#B5371E");
        s.Disc(x + 5, y - 15, 2.2, "#F6E6BE");
        s.Shape(
            FormattableString.Invariant(
                $"M{x + 3:0.#} {y - 11:0.#}h4.4V{y + 5:0.#}Q{x + 7:0.#} {y + 17:0.#} {x - 4:0.#} {y + 17:0.#}Q{x - 15:0.#} {y + 16:0.#} {x - 15:0.#} {y + 2:0.#}L{x - 17:0.#} {y - 6:0.#}L{x - 6:0.#} {y + 4:0.#}L{x - 10.5:0.#} {y + 4:0.#}Q{x - 10:0.#} {y + 12.4:0.#} {x - 4:0.#} {y + 12.6:0.#}Q{x + 3:0.#} {y + 12.4:0.#} {x + 3:0.#} {y + 5:0.#}Z"
            ),
            "#B5371E"
        );
    }

    /// <summary>The library: a lighthouse that was given books.</summary>
    static void Library(Scenery s, int look)
    {
        double high = look switch
        {
            1 => 176,
            2 => 226,
            _ => 276,
        };
        var white = new Built("#F4EAD4", "#8E9AA2", Red, Cream, Stone: true);
        var house = s.Gable(214, Foot, 128, 150, look == 1 ? 76 : 96, 74, white with { Roof = Red });
        var top = s.Tower(150, Foot + 4, 118, high, 74, white);
        for (int band = 0; band < look; band++)
        {
            double y = Foot - 74 - band * 78,
                half = 59 - band * 1.7;
            s.Shape(
                FormattableString.Invariant(
                    $"M{150 - half:0.#} {y:0.#}Q150 {y + 15:0.#} {150 + half:0.#} {y:0.#}v-26Q150 {y - 11:0.#} {150 - half:0.#} {y - 26:0.#}Z"
                ),
                "#D5482C",
                .88
            );
        }
        // the lamp room
        double lamp = Foot + 4 - high + 34;
        s.Disc(150, lamp - 10, 90, s.Round(150, lamp - 10, 90, (0, "#FFE8A4", .75), (1, "#FFD070", 0)));
        s.Shape(
            FormattableString.Invariant(
                $"M108 {lamp:0.#}v-26Q150 {lamp - 18:0.#} 192 {lamp - 26:0.#}v26Q150 {lamp + 10:0.#} 108 {lamp:0.#}Z"
            ),
            "#FFE59A"
        );
        for (int i = 0; i < 5; i++)
            s.Shape(FormattableString.Invariant($"M{110 + i * 19.4:0.#} {lamp + 4:0.#}v-29h3v29Z"), "#6E4A34");
        s.Shape(
            FormattableString.Invariant(
                $"M98 {lamp:0.#}Q150 {lamp + 16:0.#} 202 {lamp:0.#}v9Q150 {lamp + 26:0.#} 98 {lamp + 9:0.#}Z"
            ),
            "#4E3A30"
        );
        (double, double) OnTower(double u, double v) => (92 + u * 118, Foot - v);
        for (int i = 0; i < look; i++)
            s.Window(OnTower, .3, 96 + i * 76, .2, 34, "#7A4E30");
        s.Door(house, .3, .36, 62, "#2E7C8C");
        for (int i = 0; i < 2; i++)
            s.Window(house.OnSide, .22 + i * .38, 30, .2, 36, "#7A4E30", look > 1 ? "#F0543A" : null);
        if (look > 1)
            s.Chimney(house, .72, .7, 46);
        if (look == 3)
            s.Flag(top.X, top.Y + 4, 26, "#2E9CB8");
        // an open book on the sign
        s.Shape($"M318 {Foot + 6}v-64h5v64Z", "#5A4230");
        s.Shape(
            $"M286 {Foot - 82}Q304 {Foot - 92} 320 {Foot - 80}Q336 {Foot - 92} 354 {Foot - 82}v32Q336 {Foot - 60} 320 {Foot - 48}Q304 {Foot - 60} 286 {Foot - 50}Z",
            "#8A3A26"
        );
        s.Shape(
            $"M291 {Foot - 82}Q306 {Foot - 89} 319 {Foot - 79}v28Q306 {Foot - 62} 291 {Foot - 55}ZM349 {Foot - 82}Q334 {Foot - 89} 321 {Foot - 79}v28Q334 {Foot - 62} 349 {Foot - 55}Z",
            "#FFF6DC"
        );
    }

    /// <summary>What stands on a place until its house is ready.</summary>
    static void Scaffold(Scenery s)
    {
        const string Wood = "#C08A50",
            Dark = "#7A5230";
        s.Shape($"M90 {Foot + 4}L104 {Foot - 34}H430L452 {Foot - 6}Q270 {Foot + 22} 90 {Foot + 4}Z", "#B9A987");
        s.Shape($"M104 {Foot - 34}H430v7H102Z", "#E6D9B6");
        for (int i = 0; i < 4; i++)
        {
            double x = 120 + i * 96;
            s.Shape($"M{x} {Foot - 4}V{Foot - 220}h11V{Foot - 4}Z", Dark);
            s.Shape($"M{x} {Foot - 4}V{Foot - 220}h5V{Foot - 4}Z", Wood);
        }
        foreach (int up in (int[])[70, 140, 205])
        {
            s.Shape($"M100 {Foot - up}H436v12H100Z", Dark);
            s.Shape($"M100 {Foot - up}H436v6H100Z", "#E2B274");
        }
        s.Shape(
            $"M122 {Foot - 72}L214 {Foot - 140}l6 8L128 {Foot - 62}ZM312 {Foot - 72}L404 {Foot - 140}l6 8L318 {Foot - 62}Z",
            Wood
        );
        s.Shape($"M236 {Foot}L262 {Foot - 142}h7L243 {Foot}ZM262 {Foot}L288 {Foot - 142}h7L269 {Foot}Z", "#D9A565");
        for (int i = 1; i < 8; i++)
            s.Shape($"M{237 + i * 3.3:0} {Foot - i * 17}h30v5h-30Z", "#B5803F");
        s.Logs(366, Foot + 10, 26, 2);
        s.Barrel(72, Foot + 10, 38);
        s.Tufts(80, 460, Foot + 8, 14);
    }
}
