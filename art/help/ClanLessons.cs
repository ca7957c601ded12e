using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>What clans fish for.</summary>
static class ClanLessons
{
    public static readonly Lesson[] All =
    [
        new(
            "league-match",
            ["river"],
            "",
            new("ui/keep-net", new(340, 206), 220),
            new("fish/trout", new(340, 176), 230, 38),
            new("ui/keep-net", new(668, 206), 220),
            new("fish/barbel", new(668, 176), 230, -38, LooksBack: true),
            new("clans/anchor", new(136, 164), 190),
            new("icons/duel", new(504, 104), 120),
            new("clans/trident", new(872, 164), 190)
        ),
        // Five days, and then it counts.
        new(
            "league-week",
            ["river"],
            """<path d="M0 92Q380 150 800 92" fill="none" stroke="#0A2530" stroke-width="12"/><path d="M0 92Q380 150 800 92" fill="none" stroke="#E8C98A" stroke-width="6"/>""",
            [
                .. Enumerable
                    .Range(0, 5)
                    .Select(i => new Thing(
                        i is 2 ? "ui/pennant-lost" : "ui/pennant",
                        new(90 + i * 134, 176 - (i - 2) * (i - 2) * 5),
                        112,
                        90
                    )),
                new("icons/trophy", new(850, 166), 240),
            ]
        ),
        new(
            "league-ladder",
            ["river"],
            Turned(Arrow(664, 118), -24, 664, 118) + Turned(Arrow(344, 216, "#EC4A24"), 156, 344, 216),
            new("clan-leagues/copper", new(196, 240), 150),
            new("clan-leagues/silver", new(504, 166), 200),
            new("clan-leagues/gold", new(826, 92), 160)
        ),
        new(
            "league-champions",
            ["river"],
            "",
            [
                .. ((string[])["greta", "ada", "finn", "mira", "bruno"]).SelectMany(
                    (face, i) =>
                        (Thing[])
                            [
                                new("players/" + face, new(96 + i * 146, 216), 134),
                                new("icons/crown", new(96 + i * 146, 118), 84),
                            ]
                ),
                new("packs/pack.chest", new(880, 172), 210),
            ]
        ),
        new(
            "arena-clans",
            ["ocean"],
            "",
            new("arena/stand", new(504, 164), 600),
            new("fish/green-flash", new(112, 250), 190, 10, LooksBack: true),
            new("fish/old-stripes", new(890, 250), 210, -6)
        ),
        // The strongest are locked.
        new(
            "arena-rivals",
            ["ocean/deep"],
            "",
            new("fish/green-flash", new(150, 96), 230),
            new("fish/old-stripes", new(190, 236), 270),
            new("fish/blue-sail", new(484, 160), 300),
            new("fish/the-fencer-shape", new(800, 90), 300),
            new("fish/the-admiral-shape", new(810, 240), 330),
            new("icons/lock", new(810, 90), 72),
            new("icons/lock", new(820, 240), 72)
        ),
        new(
            "arena-rod",
            ["ocean"],
            Arrow(504, 172),
            new("rods/tidebreaker-1", new(240, 172), 430, -24),
            new("rods/tidebreaker-5", new(772, 172), 470, -24)
        ),
    ];

    static string Turned(string drawing, int degrees, int x, int y) =>
        $"<g transform=\"rotate({degrees} {x} {y})\">{drawing}</g>";
}
