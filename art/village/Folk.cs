using Tarnhook.Tools.Art.Fisheries;

namespace Tarnhook.Tools.Art.Village;

/// <summary>Who lives in the village, each in four steps of his walk, and the boats that lie in the harbour.</summary>
static class Folk
{
    /// <summary>A step in the picture; a row for each of them.</summary>
    const int Wide = 64,
        High = 84,
        Steps = 4;

    sealed record Person(double Size, string Coat, string Legs, string Skin, string Hat, bool Skirt = false)
    {
        public Action<Scenery, double>? Carries { get; init; }
    }

    static readonly Person[] people =
    [
        // off to the water, rod over the shoulder
        new(1, "#2E7C9C", "#4A3A30", "#F2C296", "#E2B45A")
        {
            Carries = static (s, _) => s.Shape("M-24 -82L14 -26l2 -1L-22 -83Z", "#6A4426"),
        },
        new(.96, "#D8553A", "#A03A2A", "#F4C9A2", "#FFF0CE", Skirt: true)
        {
            Carries = static (s, swing) =>
                s.Shape(
                    FormattableString.Invariant(
                        $"M{4 + swing * .5:0.#} -27h17l-3 12h-11ZM{6 + swing * .5:0.#} -27q7 -14 13 0h-2q-4 -9 -9 0Z"
                    ),
                    "#C08A48"
                ),
        },
        new(.7, "#F0B03A", "#3C5C7A", "#E8B084", "#C9482C"),
        // a sack for the workshop
        new(1.04, "#6E8F4E", "#54402E", "#D99E70", "#7A4C2C")
        {
            Carries = static (s, _) => s.Shape("M-20 -50Q-22 -66 -8 -65Q2 -62 0 -48Q-8 -40 -20 -50Z", "#E2CB98"),
        },
        new(.94, "#7A5C86", "#3E3440", "#F2C8A4", "#D9DEDC")
        {
            Carries = static (s, swing) =>
                s.Shape(
                    FormattableString.Invariant($"M{12 + swing * .6:0.#} -30h2.6L{15 + swing:0.#} 0h-2.4Z"),
                    "#6A4426"
                ),
        },
    ];

    static readonly (string Name, string Paint)[] boats =
    [
        ("red", "#C9482C"),
        ("blue", "#2E8CA8"),
        ("yellow", "#F0B03A"),
    ];

    static readonly string[] code = ["Village/VillagePainter.cs", "Fisheries/brush.sksl"];
    static readonly VillagePainter.Touch touch = new(.5f, .3f, 0, .1f);

    public static IEnumerable<Recipe> Recipes
    {
        get
        {
            string all = Sheet(s =>
            {
                for (int row = 0; row <= people.Length; row++)
                for (int step = 0; step < Steps; step++)
                {
                    double swing = Math.Sin(step * Math.PI / 2 + .5) * 9;
                    s.Within(
                        step * Wide + Wide / 2.0,
                        row * High + High - 4,
                        row < people.Length ? people[row].Size * .86 : .8,
                        () =>
                        {
                            if (row < people.Length)
                                Walk(s, people[row], swing);
                            else
                                Dog(s, swing);
                        }
                    );
                }
            });
            yield return new(
                "village/folk",
                all,
                code,
                () => VillagePainter.Paint(all, touch, new(0, 0, Wide * Steps, High * (people.Length + 1)))
            );
            foreach (var (name, paint) in boats)
            {
                string boat = Sheet(s => s.Boat(100, 44, 1, paint));
                yield return new(
                    "village/boat-" + name,
                    boat,
                    code,
                    () => VillagePainter.Paint(boat, touch, new(0, 0, 200, 96))
                );
            }
        }
    }

    static string Sheet(Action<Scenery> draw)
    {
        var sheet = new Scenery(1, 400);
        sheet.Layer("folk");
        draw(sheet);
        return sheet.Layers.Single().Svg;
    }

    /// <param name="swing">How far the foot in front is; the other one is as far behind.</param>
    static void Walk(Scenery s, Person who, double swing)
    {
        s.Shape("M-15 0Q0 -5 15 0Q0 5 -15 0Z", "#24402E", .4);
        Leg(s, -swing, Scenery.Mix(who.Legs, "#10202A", .35));
        Leg(s, swing, who.Legs);
        Arm(s, swing * .8, Scenery.Mix(who.Coat, "#10202A", .35), who.Skin);
        s.Shape(
            who.Skirt
                ? "M-8 -52Q0 -56 8 -52L9 -36L15 -9Q0 -4 -15 -9L-9 -36Z"
                : "M-9 -52Q0 -56 9 -52L11 -26Q0 -21 -11 -26Z",
            who.Coat
        );
        s.Shape("M-9 -52Q-4 -55 0 -54L-2 -24Q-8 -23 -11 -26Z", "#FFF0CE", .28);
        if (who.Skirt)
            s.Shape("M-2 -34L8 -36L11 -10Q4 -8 0 -8Z", "#FFF4DC", .85);
        s.Disc(1, -62, 8.4, who.Skin);
        s.Shape("M-8 -64Q-7 -73 1 -73T10 -65Q1 -68 -8 -64Z", who.Hat);
        s.Shape("M-11 -63Q1 -70 14 -64Q1 -66 -11 -63Z", Scenery.Mix(who.Hat, "#3A2418", .3));
        who.Carries?.Invoke(s, swing);
        Arm(s, -swing * .8, who.Coat, who.Skin);
    }

    static void Leg(Scenery s, double to, string colour) =>
        s.Shape(
            FormattableString.Invariant($"M-4 -28H5L{to + 4:0.#} -4L{to + 8:0.#} 0H{to - 3:0.#}L{to - 3:0.#} -5Z"),
            colour
        );

    static void Arm(Scenery s, double to, string colour, string skin)
    {
        s.Shape(FormattableString.Invariant($"M-3 -50h7L{to + 4:0.#} -29h-6Z"), colour);
        s.Disc(to + 1, -27, 3, skin);
    }

    static void Dog(Scenery s, double swing)
    {
        s.Shape("M-22 0Q0 -4 22 0Q0 4 -22 0Z", "#24402E", .4);
        foreach (double x in (double[])[-13, 9])
        foreach (int side in (int[])[-1, 1])
            s.Shape(
                FormattableString.Invariant($"M{x} -14h5L{x + 4 + side * swing * .8:0.#} 0h-5Z"),
                side < 0 ? "#7A4E2C" : "#B9783E"
            );
        s.Shape("M-19 -24Q0 -28 15 -25L18 -13Q0 -9 -17 -13Z", "#C98A4C");
        s.Shape("M-18 -22Q-30 -30 -27 -38Q-24 -30 -15 -25Z", "#C98A4C");
        s.Shape("M10 -26Q14 -38 23 -36Q34 -31 33 -27Q26 -23 20 -20Z", "#D99E5E");
        s.Shape("M13 -35Q10 -26 15 -24Q19 -28 19 -35Z", "#7A4E2C");
        s.Disc(33, -29, 1.8, "#2A1C16");
    }
}
