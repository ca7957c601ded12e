using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>What one angler fishes out with others.</summary>
static class MatchLessons
{
    public static readonly Lesson[] All =
    [
        // Both fish count for both.
        new(
            "duel-fish",
            ["river"],
            Way("M190 150L340 90M190 184L340 236M818 150L668 90M818 184L668 236"),
            new("players/ada", new(112, 166), 158),
            new("players/bruno", new(896, 166), 158, LooksBack: true),
            new("fish/trout", new(504, 90), 290),
            new("fish/barbel", new(504, 240), 290)
        ),
        // Time is up, and the last one is still on the hook.
        new(
            "duel-time",
            ["river"],
            Rings(560, 270) + Rays(216, 172, 126) + BentRod,
            new("icons/timer", new(216, 166), 210),
            new("fish/trout", new(590, 176), 340, -24, LooksBack: true)
        ),
        new(
            "duel-prize",
            ["river"],
            "",
            new("ui/shine", new(504, 160), 560),
            new("packs/pack.big", new(220, 180), 220),
            new("icons/trophy", new(504, 164), 230),
            new("rewards/duel-hook", new(788, 180), 200)
        ),
        // The third match is lost, and with it a heart.
        new(
            "survival-hearts",
            ["fjord"],
            Way("M140 226H868") + Disc(140, 226, 77, Won) + Disc(322, 226, 77, Won) + Disc(504, 226, 77, "#EC4A24"),
            [
                .. Enumerable
                    .Range(0, 3)
                    .Select(i => new Thing("icons/heart", new(404 + i * 100, 72), 92, 0, i < 2 ? 1 : .35f)),
                .. Faces("finn", "greta", "karl", "mira", "owl")
                    .Select((face, i) => new Thing(face, new(140 + i * 182, 226), 136, 0, i < 3 ? 1 : .55f)),
            ]
        ),
        new(
            "survival-steps",
            ["fjord"],
            """<path d="M0 250Q126 290 252 250T504 250T756 250T1008 250" fill="none" stroke="#0A2530" stroke-width="14"/><path d="M0 250Q126 290 252 250T504 250T756 250T1008 250" fill="none" stroke="#E8C98A" stroke-width="7"/>""",
            [
                .. Enumerable
                    .Range(0, 5)
                    .Select(i => new Thing(
                        i < 3 ? "ui/step-float-reached" : "ui/step-float",
                        new(126 + i * 189, 248),
                        120
                    )),
                new("packs/pack.small", new(504, 118), 160),
                new("packs/pack.chest", new(882, 112), 184),
            ]
        ),
        // Two of eight go under.
        new(
            "royale-line",
            ["ocean"],
            """<path d="M0 186H1008" stroke="#0A2530" stroke-width="22"/><path d="M0 186H1008" stroke="#FFC23C" stroke-width="11"/>""",
            [
                .. Faces("ada", "bruno", "finn", "greta", "karl", "mira")
                    .Select((face, i) => new Thing(face, new(104 + i * 160, 98), 132)),
                .. Faces("ivo", "seal").Select((face, i) => new Thing(face, new(384 + i * 240, 262), 116, 0, .6f)),
            ]
        ),
        new(
            "royale-prize",
            ["ocean"],
            "",
            new("ui/podium", new(300, 330), 210),
            new("ui/podium", new(708, 350), 210),
            new("ui/podium", new(504, 300), 210),
            new("ui/medal-silver", new(300, 268), 92),
            new("ui/medal-gold", new(504, 240), 104),
            new("ui/medal-copper", new(708, 280), 84),
            new("packs/pack.big", new(300, 124), 150),
            new("packs/pack.chest", new(504, 84), 160),
            new("packs/pack.small", new(708, 146), 140)
        ),
    ];

    static IEnumerable<string> Faces(params string[] names) => names.Select(name => "players/" + name);

    const string Won = "#62AC2E";

    /// <summary>The line is taut.</summary>
    const string BentRod = $"""
        <path d="M748 108L846 42" stroke="#FFF6E0" stroke-width="4"/>
        <g fill="none" stroke-linecap="round"><path d="M1000 350Q1010 90 846 42" stroke="{Ink}" stroke-width="20"/><path d="M1000 350Q1010 90 846 42" stroke="#C98B4A" stroke-width="10"/></g>
        """;

    /// <summary>Something rings.</summary>
    static string Rays(int x, int y, int from)
    {
        string rays = string.Concat(
            Enumerable
                .Range(0, 9)
                .Select(i =>
                {
                    var (sin, cos) = MathF.SinCos((i * 30 - 120) * MathF.PI / 180);
                    return FormattableString.Invariant(
                        $"M{x + sin * from:0} {y - cos * from:0}L{x + sin * (from + 30):0} {y - cos * (from + 30):0}"
                    );
                })
        );
        return $"<g fill=\"none\" stroke-linecap=\"round\"><path d=\"{rays}\" stroke=\"{Ink}\" stroke-width=\"20\"/><path d=\"{rays}\" stroke=\"#FFC23C\" stroke-width=\"10\"/></g>";
    }
}
