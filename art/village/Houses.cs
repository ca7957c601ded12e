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
        Cream = "#F4E6C4",
        Copper = "#4FA394",
        Reed = "#B9985A";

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
            .SelectMany(Pictures);

    /// <param name="name">As its picture is called: the house, and which of its looks.</param>
    /// <param name="onGrass">With its shadow there.</param>
    public static string DrawingOf(string name, bool onGrass = true) =>
        name == "scaffold"
            ? Draw((s, _) => Scaffold(s), 1, onGrass)
            : Draw(all.First(house => name[..^2] == house.Name).Draw, name[^1] - '0', onGrass);

    static string Draw(Action<Scenery, int> house, int look, bool onGrass)
    {
        var sheet = new Scenery(look * 7 + 3, Width);
        sheet.Layer("house");
        if (onGrass)
            sheet.Shape(
                $"M40 {Foot + 2}Q280 {Foot - 20} 540 {Foot - 14}Q560 {Foot + 6} 470 {Foot + 14}Q260 {Foot + 26} 40 {Foot + 2}Z",
                "#1E3A30",
                .34
            );
        house(sheet, look);
        return sheet.Layers.Single().Svg;
    }

    static IEnumerable<Recipe> Pictures(string name)
    {
        string svg = DrawingOf(name),
            alone = DrawingOf(name, onGrass: false);
        string[] code = ["Village/VillagePainter.cs", "Fisheries/brush.sksl"];
        yield return new($"village/{name}", svg, code, () => Paint(svg));
        yield return new($"village/{name}-icon", alone, code, () => VillagePainter.Icon(Paint(alone), 320));
    }

    public static SKImage Paint(string svg) =>
        VillagePainter.Paint(svg, new(1.1f, .34f, 0, .13f), SKRectI.Create(0, Foot + Below - Height, Width, Height));

    /// <summary>The main house: a cottage under reed, an inn on the quay, a town hall with its clock.</summary>
    static void Harbour(Scenery s, int look)
    {
        if (look == 1)
        {
            var hut = s.Gable(104, Foot, 138, 128, 78, 84, Plaster with { Roof = Reed, Trim = "#C9A070" });
            s.Chimney(hut, .62, .72, 44);
            s.Door(hut, .16, .36, 62, "#2E7C8C");
            s.Window(hut.OnFront, .64, 32, .2, 32, "#8A5A34");
            s.Window(hut.OnSide, .3, 30, .26, 32, "#7A4E30");
            s.Barrel(74, Foot + 8, 38);
            s.Lantern(46, Foot + 6, 84);
            return;
        }
        if (look == 3)
        {
            var wing = s.Gable(352, Foot - 20, 104, 76, 112, 82, Plaster with { Roof = Copper });
            foreach (double up in (double[])[28, 76])
                for (int i = 0; i < 2; i++)
                    s.Window(wing.OnFront, .16 + i * .42, up, .26, 34, "#8A5A34", up < 50 ? "#FFB83A" : null);
            s.Window(wing.OnSide, .3, 40, .34, 36, "#7A4E30");
        }
        double grow = look == 2 ? .96 : 1;
        var house = s.Gable(64, Foot, 176 * grow, 186 * grow, 150 * grow, 100 * grow, Plaster);
        Frame(s, house, true);
        if (look == 3)
        {
            Landmarks.Dormer(s, house, .16, Plaster);
            Landmarks.Dormer(s, house, .62, Plaster);
        }
        s.Chimney(house, look == 2 ? .62 : .92, .72, 54);
        s.Door(house, .34, .32, 72, "#2E7C8C");
        s.Window(house.OnFront, .08, 34, .17, 36, "#8A5A34", "#F0543A");
        s.Window(house.OnFront, .76, 34, .17, 36, "#8A5A34", "#F0543A");
        foreach (double u in (double[])[.1, .41, .72])
            s.Window(house.OnFront, u, 98, .18, 36, "#8A5A34", "#FFB83A");
        s.Window(house.OnFront, .42, house.Wall + 22, .16, 32, "#8A5A34");
        for (int i = 0; i < 3; i++)
        {
            s.Window(house.OnSide, .14 + i * .3, 34, .14, 36, "#7A4E30");
            s.Window(house.OnSide, .14 + i * .3, 98, .14, 36, "#7A4E30");
        }
        Landmarks.Awning(s, house, .25, .75, 92, look == 2 ? "#E8482A" : "#2E9CB8");
        if (look == 2)
            s.Flag(house.X + house.Front / 2, Foot - house.Wall - house.Roof, 26, "#E8482A");
        else
        {
            var top = Landmarks.Turret(
                s,
                house,
                .36,
                66,
                96,
                Plaster with
                {
                    Roof = Copper,
                    Trim = Cream,
                },
                clock: true
            );
            s.Flag(top.X, top.Y, 34, "#E8482A");
        }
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

    /// <summary>Timber: a shed with a saw, a mill, and a mill that the stream drives.</summary>
    static void Sawmill(Scenery s, int look)
    {
        if (look == 1)
        {
            var shed = s.Gable(126, Foot, 122, 112, 66, 64, Timber with { Roof = Reed, Trim = "#C9A070" });
            s.Door(shed, .2, .6, 60, "#7A4A2A", open: true);
            Blade(s, 84, 25);
            s.Logs(300, Foot + 12, 32, 2);
            return;
        }
        bool drives = look == 3;
        if (!drives)
        {
            var shed = s.Gable(318, Foot - 18, 96, 76, 62, 60, Timber with { Roof = "#5E7F46" });
            s.Door(shed, .2, .6, 56, "#7A4A2A", open: true);
        }
        var house = drives
            ? s.Gable(158, Foot, 164, 176, 148, 98, Timber)
            : s.Gable(90, Foot, 158, 168, 92, 92, Timber);
        s.Door(house, .24, .52, 76, "#7A4A2A", open: true);
        s.Window(house.OnFront, .4, house.Wall + 18, .2, 30, Cream);
        for (int i = 0; i < 2; i++)
            s.Window(house.OnSide, .2 + i * .4, 36, .16, 34, Cream);
        if (drives)
        {
            foreach (double u in (double[])[.14, .41, .68])
                s.Window(house.OnFront, u, 98, .18, 34, Cream, "#FFC23C");
            for (int i = 0; i < 2; i++)
                s.Window(house.OnSide, .2 + i * .4, 98, .16, 34, Cream);
            Landmarks.Dormer(s, house, .3, Timber);
        }
        s.Chimney(house, drives ? .86 : .7, .7, 48);
        if (drives)
        {
            s.Flag(house.X + house.Front / 2, Foot - house.Wall - house.Roof, 28, "#FFC23C");
            Landmarks.WaterWheel(s, 102, Foot - 62, 62);
        }
        else
            Blade(s, 58, 28);
        s.Logs(drives ? 372 : 330, Foot + 14, drives ? 38 : 34, 3);
    }

    /// <summary>The saw on its bench.</summary>
    static void Blade(Scenery s, double x, double r)
    {
        double y = Foot - r - 5;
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
        s.Shape($"M{x - 38} {Foot + 6}l8 -34h60l8 34h-9l-6 -25h-46l-6 25Z", "#6E4628");
        s.Shape(teeth + "Z", "#AEBFC4");
        s.Disc(x, y, r * .8, "#D5E0E0");
        s.Disc(x, y, 6, "#5A6A70");
    }

    /// <summary>Rope: a shed, a long low house with its wheel, and one that hangs out its colours.</summary>
    static void Ropewalk(Scenery s, int look)
    {
        var house = look switch
        {
            1 => s.Gable(104, Foot, 108, 132, 64, 64, Painted with { Roof = "#9C9068", Trim = "#D9C79A" }),
            2 => s.Gable(96, Foot, 128, 270, 80, 80, Painted),
            _ => s.Gable(96, Foot, 142, 286, 124, 88, Painted with { Roof = "#E0A63C" }),
        };
        s.Door(house, .3, .4, look == 1 ? 52 : 64, "#B5502E");
        s.Window(house.OnFront, .4, house.Wall + 16, .2, 28, Cream);
        if (look == 1)
            s.Window(house.OnSide, .36, 28, .24, 28, Cream);
        for (int i = 0; look > 1 && i < 4; i++)
            s.Window(house.OnSide, .08 + i * .23, 32, .1, 32, Cream);
        if (look > 1)
            s.Chimney(house, .86, .66, 44);
        if (look == 2)
            Landmarks.Turret(s, house, .3, 40, 42, Painted with { Roof = "#B5502E" }, clock: false);
        if (look == 3)
        {
            foreach (double u in (double[])[.16, .64])
                s.Window(house.OnFront, u, 80, .2, 32, Cream, "#F0543A");
            for (int i = 0; i < 4; i++)
                s.Window(house.OnSide, .08 + i * .23, 82, .1, 30, Cream, "#FFB83A");
            foreach (double along in (double[])[.04, .32, .6])
                Landmarks.Dormer(s, house, along, Painted with { Roof = "#E0A63C" });
            s.Flag(house.X + house.Front / 2, Foot - house.Wall - house.Roof, 28, "#E8482A");
            Landmarks.Ropes(s, 284, Foot + 4, 196, 92);
        }
        // coils that lie ready, and the wheel they are turned on
        for (int i = 0; i < look && look < 3; i++)
            Coil(s, (look == 1 ? 268 : 352) + i * 48, Foot + 2 - i % 2 * 6, 19);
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

    /// <summary>Iron: an anvil before a hut, stone walls with fire inside, a furnace that is seen from the sea.</summary>
    static void Forge(Scenery s, int look)
    {
        if (look == 3)
            Landmarks.Kiln(s, 436, Foot - 8, 74, 330);
        if (look == 2)
        {
            var shed = s.Gable(316, Foot - 18, 96, 74, 70, 58, Stone with { Roof = "#4E6C84" });
            s.Window(shed.OnFront, .32, 24, .34, 34, "#5A4636", null, "#FFAE4C");
        }
        var house = look switch
        {
            1 => s.Gable(116, Foot, 126, 112, 70, 66, Stone with { Roof = "#8F8468", Trim = "#C9B48A" }),
            2 => s.Gable(84, Foot, 162, 166, 100, 90, Stone with { Roof = "#4E6C84" }),
            _ => s.Gable(84, Foot, 176, 158, 140, 96, Stone with { Roof = Red }),
        };
        s.Chimney(house, .46, .5, look == 1 ? 62 : 100, "#8A8078");
        s.Door(house, .22, .54, look == 1 ? 62 : 84, "#3A2A22", open: true);
        s.Window(house.OnFront, .41, house.Wall + (look == 1 ? 12 : 20), .18, 28, "#5A4636", null, "#FF9A3C");
        for (int i = 0; look > 1 && i < 2; i++)
            s.Window(house.OnSide, .2 + i * .4, 40, .16, 34, "#5A4636", null, "#FFAE4C");
        if (look == 3)
        {
            foreach (double u in (double[])[.12, .7])
                s.Window(house.OnFront, u, 98, .18, 32, "#5A4636", null, "#FFAE4C");
            for (int i = 0; i < 2; i++)
                s.Window(house.OnSide, .2 + i * .4, 96, .16, 32, "#5A4636", null, "#FFAE4C");
        }
        // the anvil
        double x = look == 1 ? 30 : 0;
        s.Shape($"M{x + 36} {Foot + 8}h34v-22h-34Z", "#7A5232");
        s.Shape(
            $"M{x + 26} {Foot - 14}Q{x + 30} {Foot - 34} {x + 18} {Foot - 36}H{x + 84}v9Q{x + 66} {Foot - 26} {x + 64} {Foot - 14}Z",
            "#4A5A64"
        );
        s.Shape($"M{x + 18} {Foot - 36}H{x + 84}v4H{x + 22}Z", "#C6D4D8");
        for (int i = 0; i < look; i++)
            s.Barrel((look == 1 ? 288 : 300) + i * 36, Foot + 10 - i % 2 * 6, 36);
    }

    /// <summary>The workshop, with a hook over its door: a hut, a house of two floors, a yard with a crane.</summary>
    static void Workshop(Scenery s, int look)
    {
        if (look == 3)
            Landmarks.Crane(s, 392, Foot - 4, 356, 104);
        var house = look switch
        {
            1 => s.Gable(116, Foot, 140, 116, 78, 72, Tarred with { Roof = "#8F8468", Trim = "#D9C79A" }),
            2 => s.Gable(80, Foot, 172, 166, 124, 90, Tarred with { Roof = Slate }),
            _ => s.Gable(76, Foot, 184, 156, 136, 98, Tarred with { Roof = Teal }),
        };
        s.Door(house, .12, .46, look == 1 ? 64 : 84, "#7A4A2A", open: true);
        s.Window(house.OnFront, .68, 34, .2, look == 1 ? 32 : 40, Cream, "#FFC23C");
        if (look > 1)
            foreach (double u in (double[])[.16, .62])
                s.Window(house.OnFront, u, house.Wall - 34, .2, 34, Cream);
        for (int i = 0; i < (look == 1 ? 1 : 2); i++)
            s.Window(
                house.OnSide,
                .2 + i * .38,
                look == 1 ? 30 : 40,
                look == 1 ? .26 : .17,
                look == 1 ? 30 : 38,
                Cream
            );
        if (look == 3)
            Landmarks.Dormer(s, house, .2, Tarred with { Roof = Teal });
        s.Chimney(house, .74, .7, look == 1 ? 40 : 50);
        Hook(s, house.X + house.Front / 2, Foot - house.Wall - (look == 1 ? 14 : 22));
        s.Barrel(look == 1 ? 94 : 54, Foot + 10, 40);
        if (look > 1)
        {
            s.Barrel(26, Foot + 14, 34);
            s.Lantern(house.X + house.Front + 12, Foot + 6, 88);
        }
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

    /// <summary>The library: a cottage with a beacon, a lighthouse that was given books, and one with a hall under copper.</summary>
    static void Library(Scenery s, int look)
    {
        var white = new Built("#F4EAD4", "#8E9AA2", Red, Cream, Stone: true);
        if (look == 1)
        {
            var hut = s.Gable(190, Foot, 130, 118, 74, 76, white with { Roof = Reed, Trim = "#C9A070" });
            s.Chimney(hut, .7, .7, 40);
            s.Door(hut, .14, .36, 58, "#2E7C8C");
            s.Window(hut.OnFront, .62, 30, .22, 32, "#7A4E30");
            s.Window(hut.OnSide, .34, 28, .26, 30, "#7A4E30");
            Beacon(s, 118);
            Book(s, 168);
            return;
        }
        double high = look == 2 ? 200 : 300;
        if (look == 3)
        {
            // the reading room: round, under a dome
            s.Shape($"M392 {Foot - 6}V{Foot - 122}H536V{Foot - 6}Q464 {Foot + 10} 392 {Foot - 6}Z", white.Wall);
            s.Shape($"M474 {Foot + 1}V{Foot - 122}H536V{Foot - 6}Q508 {Foot} 474 {Foot + 1}Z", white.Shade, .5);
            s.Shape($"M384 {Foot - 120}Q386 {Foot - 206} 464 {Foot - 214}Q542 {Foot - 206} 544 {Foot - 120}Z", Copper);
            s.Shape(
                $"M394 {Foot - 122}Q400 {Foot - 196} 456 {Foot - 208}Q420 {Foot - 176} 420 {Foot - 122}Z",
                "#A6D8C8"
            );
            s.Shape(
                $"M486 {Foot - 122}Q492 {Foot - 184} 468 {Foot - 213}Q542 {Foot - 206} 544 {Foot - 120}Z",
                "#2A6A66",
                .7
            );
            s.Shape($"M380 {Foot - 124}H548v11H380Z", Cream);
            s.Shape($"M461 {Foot - 212}h6v-22h-6Z", "#4A3A30");
            s.Disc(464, Foot - 236, 6, "#FFD26A");
            (double, double) Around(double u, double v) => (392 + u * 144, Foot - v);
            for (int i = 0; i < 3; i++)
                s.Window(Around, .12 + i * .3, 30, .16, 62, "#7A4E30");
        }
        var house = s.Gable(214, Foot, 128, look == 2 ? 150 : 120, 96, 74, white);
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
            s.Window(house.OnSide, .22 + i * .38, 30, .2, 36, "#7A4E30", "#F0543A");
        s.Chimney(house, .72, .7, 46);
        if (look == 3)
            s.Flag(top.X, top.Y + 4, 26, "#2E9CB8");
        Book(s, 320);
    }

    /// <summary>An open book on a sign.</summary>
    static void Book(Scenery s, double x)
    {
        s.Shape($"M{x - 2} {Foot + 6}v-64h5v64Z", "#5A4230");
        s.Shape(
            $"M{x - 34} {Foot - 82}Q{x - 16} {Foot - 92} {x} {Foot - 80}Q{x + 16} {Foot - 92} {x + 34} {Foot - 82}v32Q{x + 16} {Foot - 60} {x} {Foot - 48}Q{x - 16} {Foot - 60} {x - 34} {Foot - 50}Z",
            "#8A3A26"
        );
        s.Shape(
            $"M{x - 29} {Foot - 82}Q{x - 14} {Foot - 89} {x - 1} {Foot - 79}v28Q{x - 14} {Foot - 62} {x - 29} {Foot - 55}ZM{x + 29} {Foot - 82}Q{x + 14} {Foot - 89} {x + 1} {Foot - 79}v28Q{x + 14} {Foot - 62} {x + 29} {Foot - 55}Z",
            "#FFF6DC"
        );
    }

    /// <summary>A lamp on three legs, before there was a tower.</summary>
    static void Beacon(Scenery s, double x)
    {
        double top = Foot - 148;
        s.Disc(x, top - 10, 74, s.Round(x, top - 10, 74, (0, "#FFE8A4", .8), (1, "#FFD070", 0)));
        s.Shape(
            $"M{x - 40} {Foot + 6}L{x - 12} {top}h8L{x - 30} {Foot + 6}ZM{x + 40} {Foot + 2}L{x + 12} {top}h-8L{x + 30} {Foot + 2}Z",
            "#7A5230"
        );
        s.Shape($"M{x - 4} {Foot + 10}V{top}h8V{Foot + 10}Z", "#C08A50");
        s.Shape($"M{x - 28} {Foot - 52}H{x + 28}v7H{x - 28}ZM{x - 20} {Foot - 98}H{x + 20}v6H{x - 20}Z", "#A8713E");
        s.Shape($"M{x - 26} {top}H{x + 26}v8H{x - 26}Z", "#4E3A30");
        s.Shape($"M{x - 17} {top}V{top - 30}H{x + 17}V{top}Z", "#FFE59A");
        s.Shape($"M{x - 19} {top}v-30h4v30ZM{x - 2} {top}v-30h4v30ZM{x + 15} {top}v-30h4v30Z", "#6E4A34");
        s.Shape($"M{x - 27} {top - 28}L{x} {top - 58}L{x + 27} {top - 28}Z", "#C9583A");
        s.Shape($"M{x - 27} {top - 28}L{x} {top - 58}L{x - 4} {top - 28}Z", "#E88A60");
        s.Disc(x, top - 60, 4.6, "#FFD26A");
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
