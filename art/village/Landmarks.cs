using System.Text;
using Tarnhook.Tools.Art.Fisheries;
using Built = Tarnhook.Tools.Art.Fisheries.Scenery.Built;

namespace Tarnhook.Tools.Art.Village;

/// <summary>What tells a grown house from afar: each has its own.</summary>
static class Landmarks
{
    const string Iron = "#3A3230",
        Gold = "#FFD26A",
        Wood = "#A8713E",
        Dark = "#5E3C26";

    static string Poly(params (double X, double Y)[] points) =>
        $"M{string.Join("L", points.Select(p => FormattableString.Invariant($"{p.X:0.#} {p.Y:0.#}")))}Z";

    static string Bar(double x0, double y0, double x1, double y1, double thick)
    {
        double dx = x1 - x0,
            dy = y1 - y0,
            length = Math.Sqrt(dx * dx + dy * dy),
            px = -dy / length * thick / 2,
            py = dx / length * thick / 2;
        return Poly((x0 + px, y0 + py), (x1 + px, y1 + py), (x1 - px, y1 - py), (x0 - px, y0 - py));
    }

    static void Beam(Scenery s, double x0, double y0, double x1, double y1, double thick, string colour = Wood)
    {
        s.Shape(Bar(x0, y0, x1, y1, thick), Dark);
        s.Shape(Bar(x0 - thick * .12, y0 - thick * .16, x1 - thick * .12, y1 - thick * .16, thick * .6), colour);
    }

    /// <summary>A square tower that rides on the ridge, with a clock or an open bell room.</summary>
    /// <returns>Where a flag can stand.</returns>
    public static (double X, double Y) Turret(
        Scenery s,
        Scenery.House house,
        double along,
        double wide,
        double high,
        Built of,
        bool clock
    )
    {
        var (x, y) = house.OnRoof(along, 1);
        double half = wide / 2,
            side = wide * .46,
            top = y - high;
        string front = Poly((x - half, y + 20), (x - half, top), (x + half * .3, top), (x + half * .3, y + 16)),
            flank = Poly(
                (x + half * .3, y + 16),
                (x + half * .3, top),
                (x + half * .3 + side, top - 4),
                (x + half * .3 + side, y + 14)
            );
        s.Shape(flank, of.Shade);
        s.Shape(front, of.Wall);
        double middle = x - half * .35;
        if (clock)
        {
            s.Disc(middle, top + high * .44, wide * .27, Dark);
            s.Disc(middle, top + high * .44, wide * .23, "#FFF6DC");
            s.Shape(Bar(middle, top + high * .44, middle, top + high * .44 - wide * .17, 3.2), Iron);
            s.Shape(Bar(middle, top + high * .44, middle + wide * .11, top + high * .44 + wide * .05, 3.2), Iron);
        }
        else
        {
            s.Shape(
                Poly(
                    (x - half * .8, top + high * .66),
                    (x - half * .8, top + 8),
                    (x + half * .12, top + 8),
                    (x + half * .12, top + high * .66)
                ),
                "#FFDC84"
            );
            s.Shape(
                FormattableString.Invariant(
                    $"M{middle - 9:0.#} {top + high * .54:0.#}Q{middle - 6:0.#} {top + high * .2:0.#} {middle:0.#} {top + high * .18:0.#}Q{middle + 6:0.#} {top + high * .2:0.#} {middle + 9:0.#} {top + high * .54:0.#}Z"
                ),
                "#B5701E"
            );
        }
        foreach (double at in (double[])[0, high * .78])
            s.Shape(
                Poly(
                    (x - half - 3, top + at),
                    (x - half - 3, top + at + 7),
                    (x + half * .3 + 3, top + at + 7),
                    (x + half * .3 + side + 3, top + at + 3),
                    (x + half * .3 + side + 3, top + at - 4),
                    (x + half * .3, top + at)
                ),
                of.Trim
            );
        (double X, double Y) point = (x + side * .3, top - wide * .92);
        s.Shape(
            Poly((x + half * .3, top + 1), point, (x + half * .3 + side + 8, top - 4)),
            Scenery.Mix(of.Roof, "#0C2230", .45)
        );
        s.Shape(Poly((x - half - 8, top + 1), point, (x + half * .3, top + 1)), of.Roof);
        s.Shape(Poly((x - half - 8, top + 1), point, (x - half + 4, top + 1)), Scenery.Mix(of.Roof, "#FFE9BE", .45));
        s.Shape(Bar(point.X, point.Y + 4, point.X, point.Y - 16, 3.4), Iron);
        s.Disc(point.X, point.Y - 17, 4.6, Gold);
        return (point.X, point.Y - 18);
    }

    /// <summary>A window with a roof of its own, over the eaves of the long side.</summary>
    public static void Dormer(Scenery s, Scenery.House house, double along, Built of)
    {
        const double Wide = .2;
        (double X, double Y) At(double u, double up) => house.OnSide(along + u * Wide, house.Wall + up);
        // a place on the roof straight above one of the long side
        (double X, double Y) Behind(double u, double up) =>
            house.OnRoof((along + u * Wide + .06) / 1.1, up / house.Roof);
        double high = house.Roof * .34,
            gable = house.Roof * .30;
        s.Shape(
            Poly(At(-.2, high - 9), At(.5, high + gable + 5), Behind(.5, high + gable + 5), Behind(-.2, high - 9)),
            Scenery.Mix(of.Roof, "#FFE9BE", .22)
        );
        for (int i = 1; i < 4; i++)
        {
            double low = (high - 9) + (gable + 14) * i / 4,
                u = -.2 + .7 * i / 4;
            var (a, b) = (At(u, low), Behind(u, low));
            s.Shape(Poly(a, b, (b.X, b.Y + 2), (a.X, a.Y + 2)), Scenery.Mix(of.Roof, "#0C2230", .3), .7);
        }
        s.Shape(Poly(At(0, -6), At(0, high), At(.5, high + gable), At(1, high), At(1, -6)), of.Shade);
        s.Shape(
            Poly(
                At(-.16, high - 6),
                At(.5, high + gable + 6),
                At(1.16, high - 6),
                At(1.16, high - 15),
                At(.5, high + gable - 5),
                At(-.16, high - 15)
            ),
            of.Trim
        );
        s.Window((u, v) => At(u, v), .26, 4, .48, high * .86, of.Trim);
    }

    /// <summary>Striped cloth over a door.</summary>
    public static void Awning(Scenery s, Scenery.House house, double from, double to, double up, string colour)
    {
        const int Stripes = 7;
        for (int i = 0; i < Stripes; i++)
        {
            double u0 = from + (to - from) * i / Stripes,
                u1 = from + (to - from) * (i + 1) / Stripes;
            var (a, b) = (house.OnFront(u0, up), house.OnFront(u1, up));
            double spread = (i - Stripes / 2.0) * 2.2,
                next = (i + 1 - Stripes / 2.0) * 2.2;
            string own = i % 2 == 0 ? colour : "#FFF3D6";
            s.Shape(Poly(a, b, (b.X + next, b.Y + 26), (a.X + spread, a.Y + 26)), own);
            s.Shape(
                FormattableString.Invariant(
                    $"M{a.X + spread:0.#} {a.Y + 25:0.#}H{b.X + next:0.#}Q{(a.X + spread + b.X + next) / 2:0.#} {a.Y + 43:0.#} {a.X + spread:0.#} {a.Y + 25:0.#}Z"
                ),
                Scenery.Mix(own, "#3A1E20", .25)
            );
        }
    }

    /// <summary>Turned by the stream: it drives the saw.</summary>
    public static void WaterWheel(Scenery s, double x, double y, double r)
    {
        const int Paddles = 14;
        s.Shape(Poly((x - r - 34, y - r - 14), (x + 6, y - r - 8), (x + 6, y - r + 4), (x - r - 34, y - r - 2)), Dark);
        s.Shape(
            Poly((x - r - 34, y - r - 18), (x + 6, y - r - 12), (x + 6, y - r - 8), (x - r - 34, y - r - 13)),
            "#BFEAF0"
        );
        // the water falls with the wheel
        s.Shape(
            FormattableString.Invariant(
                $"M{x - 2:0.#} {y - r - 13:0.#}Q{x - r * .9:0.#} {y - r * .9:0.#} {x - r - 9:0.#} {y + r * .82:0.#}h20Q{x - r * .62:0.#} {y - r * .6:0.#} {x + 6:0.#} {y - r - 5:0.#}Z"
            ),
            "#9FDCE8",
            .85
        );
        var blades = new StringBuilder();
        for (int i = 0; i < Paddles; i++)
        {
            var (sin, cos) = Math.SinCos(i * Math.Tau / Paddles);
            blades.Append(Bar(x + cos * r * .8, y + sin * r * .8, x + cos * (r + 9), y + sin * (r + 9), 9));
        }
        s.Shape(blades.ToString(), Wood);
        Ring(r, Dark);
        Ring(r - 3, Wood);
        Ring(r - 5, "#D9A565");
        Ring(r - 9, Dark);
        // seen between the spokes
        s.Disc(x, y, r - 13, "#33505A");
        for (int i = 0; i < 4; i++)
        {
            var (sin, cos) = Math.SinCos(i * Math.PI / 4 + .2);
            Beam(s, x - cos * (r - 8), y - sin * (r - 8), x + cos * (r - 8), y + sin * (r - 8), 9, "#D9A565");
        }
        s.Disc(x, y, r * .2, Dark);
        s.Disc(x - 1, y - 1, r * .14, "#E9C07E");
        s.Shape(
            FormattableString.Invariant(
                $"M{x - r - 26:0.#} {y + r - 6:0.#}Q{x - r * .6:0.#} {y + r - 22:0.#} {x:0.#} {y + r - 8:0.#}T{x + r + 10:0.#} {y + r - 4:0.#}Q{x:0.#} {y + r + 16:0.#} {x - r - 26:0.#} {y + r - 6:0.#}Z"
            ),
            "#7CC4D4"
        );
        s.Shape(
            FormattableString.Invariant(
                $"M{x - r - 18:0.#} {y + r - 8:0.#}q18 -12 40 0q-20 6 -40 0ZM{x - 8:0.#} {y + r - 4:0.#}q20 -8 44 0q-22 6 -44 0Z"
            ),
            "#F4FDFF"
        );

        void Ring(double radius, string colour) => s.Disc(x, y, radius, colour);
    }

    /// <summary>A furnace like a bottle, with fire at its mouth.</summary>
    public static void Kiln(Scenery s, double x, double foot, double half, double high)
    {
        double neck = half * .36,
            top = foot - high;
        string outline = FormattableString.Invariant(
            $"M{x - half} {foot}C{x - half * 1.06:0.#} {foot - high * .42:0.#} {x - neck * 1.15:0.#} {foot - high * .56:0.#} {x - neck:0.#} {top:0.#}H{x + neck:0.#}C{x + neck * 1.15:0.#} {foot - high * .56:0.#} {x + half * 1.06:0.#} {foot - high * .42:0.#} {x + half} {foot}Q{x} {foot + half * .22:0.#} {x - half} {foot}Z"
        );
        s.Disc(x, top - 6, 70, s.Round(x, top - 6, 70, (0, "#FFC060", .85), (1, "#FF7A2A", 0)));
        s.Shape(outline, "#C2694A");
        s.Inside(
            outline,
            () =>
            {
                StringBuilder lit = new(),
                    dark = new();
                for (int row = 0; row * 13 < high + 16; row++)
                for (int i = 0; i < 2 * half / 24 + 2; i++)
                {
                    double left = x - half - 12 + i * 24 + row % 2 * 12,
                        y = foot + 12 - row * 13;
                    ((i * 7 + row * 5) % 5 < 2 ? lit : dark).Append(
                        Poly((left + 1.4, y), (left + 22, y), (left + 22, y - 10.6), (left + 1.4, y - 10.6))
                    );
                }
                s.Shape(lit.ToString(), "#E08C62", .8);
                s.Shape(dark.ToString(), "#A9523A", .6);
                for (int i = 0; i < 4; i++)
                    s.Shape(
                        FormattableString.Invariant(
                            $"M{x + half * (.1 + i * .22):0.#} {foot + 20}Q{x + neck * (.5 + i * .2):0.#} {foot - high * .5:0.#} {x + neck * (.1 + i * .25):0.#} {top:0.#}H{x + half}V{foot + 20}Z"
                        ),
                        "#3A1A24",
                        .2
                    );
            }
        );
        foreach (double at in (double[])[.34, .62])
        {
            double wide = half * (at < .5 ? 1.01 : .56);
            s.Shape(
                FormattableString.Invariant(
                    $"M{x - wide:0.#} {foot - high * at:0.#}Q{x} {foot - high * at + half * .2:0.#} {x + wide:0.#} {foot - high * at:0.#}v-8Q{x} {foot - high * at + half * .2 - 8:0.#} {x - wide:0.#} {foot - high * at - 8:0.#}Z"
                ),
                Iron
            );
        }
        s.Shape(
            Poly((x - neck - 6, top), (x + neck + 6, top), (x + neck + 3, top + 12), (x - neck - 3, top + 12)),
            "#E8A078"
        );
        s.Shape(
            FormattableString.Invariant(
                $"M{x - neck * .8:0.#} {top:0.#}Q{x - neck * 1.1:0.#} {top - 20:0.#} {x - neck * .2:0.#} {top - 42:0.#}Q{x:0.#} {top - 22:0.#} {x + neck * .5:0.#} {top - 30:0.#}Q{x + neck * 1.1:0.#} {top - 14:0.#} {x + neck * .8:0.#} {top:0.#}Z"
            ),
            "#FF8A2A"
        );
        s.Shape(
            FormattableString.Invariant(
                $"M{x - neck * .45:0.#} {top:0.#}Q{x - neck * .5:0.#} {top - 12:0.#} {x:0.#} {top - 24:0.#}Q{x + neck * .6:0.#} {top - 10:0.#} {x + neck * .45:0.#} {top:0.#}Z"
            ),
            "#FFE58A"
        );
        // its door
        s.Shape(
            FormattableString.Invariant(
                $"M{x - 22} {foot + 6}V{foot - 26}Q{x} {foot - 56} {x + 22} {foot - 26}V{foot + 6}Z"
            ),
            Iron
        );
        s.Shape(
            FormattableString.Invariant(
                $"M{x - 15} {foot + 4}V{foot - 24}Q{x} {foot - 46} {x + 15} {foot - 24}V{foot + 4}Z"
            ),
            "#FFB048"
        );
        s.Disc(x, foot - 10, 10, "#FFF0B0");
        s.Tufts(x - half - 4, x + half + 4, foot + 10, 13);
    }

    /// <summary>Lifts boats out of the water.</summary>
    public static void Crane(Scenery s, double x, double foot, double high, double reach)
    {
        double top = foot - high;
        Beam(s, x - 34, foot + 4, x, top + 44, 12);
        Beam(s, x + 40, foot, x, top + 44, 12);
        Beam(s, x, foot, x, top, 17, "#C98E58");
        Beam(s, x - 58, top + 34, x + reach, top - 24, 15, "#D9A565");
        Beam(s, x, top + 74, x + reach * .52, top, 9);
        s.Shape(Bar(x - 48, top + 30, x, top - 30, 3) + Bar(x, top - 30, x + reach - 6, top - 24, 3), Iron);
        s.Shape(Poly((x - 80, top + 24), (x - 42, top + 16), (x - 38, top + 52), (x - 76, top + 60)), "#6C7474");
        s.Shape(Poly((x - 80, top + 24), (x - 42, top + 16), (x - 41, top + 24), (x - 79, top + 32)), "#C4CCC6");
        double hook = x + reach - 8;
        s.Disc(hook, top - 16, 10, Iron);
        s.Disc(hook, top - 16, 5, Gold);
        s.Shape(
            Bar(hook, top - 10, hook, top + 44, 3)
                + Bar(hook, top + 42, hook - 42, top + 78, 3)
                + Bar(hook, top + 42, hook + 40, top + 78, 3),
            Iron
        );
        // a boat, still wet
        double y = top + 76;
        s.Shape(
            FormattableString.Invariant(
                $"M{hook - 66} {y - 8}Q{hook} {y + 16} {hook + 62} {y - 6}L{hook + 50} {y + 34}Q{hook} {y + 46} {hook - 42} {y + 34}Z"
            ),
            "#2E86A0"
        );
        s.Shape(
            FormattableString.Invariant(
                $"M{hook - 54} {y + 18}Q{hook} {y + 38} {hook + 54} {y + 20}L{hook + 50} {y + 34}Q{hook} {y + 46} {hook - 42} {y + 34}Z"
            ),
            "#123E54"
        );
        s.Shape(
            FormattableString.Invariant(
                $"M{hook - 70} {y - 12}Q{hook} {y + 12} {hook + 66} {y - 10}l-2 9Q{hook} {y + 21} {hook - 66} {y - 2}Z"
            ),
            "#FFF0CC"
        );
        foreach (var (dx, dy) in ((double, double)[])[(-24, 54), (4, 62), (26, 52)])
            s.Disc(hook + dx, y + dy, 2.6, "#BFEAF0");
    }

    /// <summary>Fresh rope in all colours, hung over a rail to dry.</summary>
    public static void Ropes(Scenery s, double x, double foot, double wide, double high)
    {
        Beam(s, x, foot + 6, x, foot - high, 9);
        Beam(s, x + wide, foot + 2, x + wide, foot - high - 6, 9);
        string[] colours = ["#E8482A", "#F6E0A8", "#2E9CB8", "#FFB83A", "#F6E0A8", "#5FA838"];
        double step = (wide - 16) / colours.Length;
        for (int i = 0; i < colours.Length; i++)
        {
            double left = x + 9 + i * step,
                top = foot - high - 2,
                end = foot - 16 - i % 2 * 10;
            string shade = Scenery.Mix(colours[i], "#2A1A24", .45);
            s.Shape(
                FormattableString.Invariant(
                    $"M{left:0.#} {top:0.#}h{step - 3:0.#}V{end - 8:0.#}Q{left + step / 2:0.#} {end + 12:0.#} {left:0.#} {end - 8:0.#}Z"
                ),
                shade
            );
            for (int strand = 0; strand < 3; strand++)
                s.Shape(
                    FormattableString.Invariant(
                        $"M{left + 1 + strand * (step - 4) / 3:0.#} {top:0.#}h{(step - 4) / 3 - 1.6:0.#}V{end - 5 + strand % 2 * 4:0.#}h{-((step - 4) / 3 - 1.6):0.#}Z"
                    ),
                    colours[i]
                );
        }
        Beam(s, x - 8, foot - high + 2, x + wide + 8, foot - high - 6, 10, "#D9A565");
    }
}
