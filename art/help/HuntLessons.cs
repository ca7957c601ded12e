using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>What one sails out for: chests, bosses, monsters.</summary>
static class HuntLessons
{
    public static readonly Lesson[] All =
    [
        new(
            "trip-sail",
            ["reef"],
            Way("M330 214Q520 300 752 214")
                + """<ellipse cx="782" cy="206" rx="62" ry="24" fill="none" stroke="#FFC23C" stroke-width="9"/>""",
            new("trip/island-palms", new(524, 130), 190),
            new("trip/boat-e", new(210, 176), 290),
            new("trip/buoy", new(920, 160), 190)
        ),
        // A buoy, its fish, and the buoy again.
        new(
            "trip-tasks",
            ["reef"],
            Arrow(664, 176),
            new("trip/task-open", new(150, 156), 270),
            new("fish/snapper", new(426, 172), 310),
            new("trip/task-done", new(860, 156), 270)
        ),
        new(
            "trip-chests",
            ["reef"],
            Way("M300 226H700"),
            new("ui/shine", new(836, 170), 520),
            new("trip/boat-e", new(180, 180), 270),
            new("trip/treasure", new(410, 196), 150),
            new("trip/treasure", new(590, 196), 150),
            new("packs/pack.chest", new(836, 168), 230)
        ),
        new(
            "hunt-path",
            ["tarn"],
            Way("M230 224H960"),
            new("icons/ticket", new(140, 176), 220, -8),
            new("ui/step-float-reached", new(352, 226), 116),
            new("ui/step-float-reached", new(520, 226), 116),
            new("ui/step-float", new(688, 226), 116),
            new("ui/step-float", new(872, 226), 116),
            new("packs/pack.small", new(520, 106), 136),
            new("packs/pack.chest", new(872, 100), 170)
        ),
        new(
            "hunt-fight",
            ["tarn/deep"],
            """<path d="M176 200L30 -10" stroke="#FFF6E0" stroke-width="4"/>""",
            new Thing("fish/frostfang", new(520, 170), 740, -4)
        ),
        new(
            "hunt-album",
            ["tarn"],
            Arrow(620, 172),
            new("fish/mossback", new(190, 98), 310),
            new("fish/frostfang", new(380, 228), 340),
            new("icons/album", new(824, 166), 250)
        ),
        new(
            "monster-hunt",
            ["fjord"],
            Rings(640, 276),
            new("icons/ticket", new(190, 172), 230, -8),
            new("fish/longneck", new(640, 160), 440)
        ),
        // The light has to stay above it.
        new(
            "monster-fight",
            ["fjord/deep"],
            """<defs><linearGradient id="l" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#FFF3B0" stop-opacity=".95"/><stop offset="1" stop-color="#FFF3B0" stop-opacity=".15"/></linearGradient></defs><path d="M464 0H544L740 330H268Z" fill="url(#l)"/><path d="M180 166H110M136 138L108 166L136 194M828 166H898M872 138L900 166L872 194" fill="none" stroke="#FFC23C" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/>""",
            new Thing("fish/rustclaw", new(504, 186), 380)
        ),
        new(
            "monster-sets",
            ["fjord"],
            "",
            [
                .. ((string[])["longneck", "rustclaw", "knotback", "the-log"]).Select(
                    (monster, i) => new Thing("monsters/trophy-" + monster, new(146 + i * 154, 190), 160)
                ),
                .. Enumerable.Range(0, 3).Select(i => new Thing("icons/star", new(300 + i * 76, 64), 74)),
                new("boats/lake-sailed", new(838, 176), 310),
            ]
        ),
    ];
}
