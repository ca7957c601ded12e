using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>One's own boat.</summary>
static class BoatLessons
{
    public static readonly Lesson[] All =
    [
        // All that one has carries her.
        new(
            "boat-mastery",
            ["lake"],
            Disc(82, 96, 60) + Disc(220, 96, 60) + Disc(151, 220, 60) + Arrow(352, 166),
            new("icons/star", new(82, 94), 82),
            new("rods/willow-icon", new(151, 220), 92),
            new("lures/perch", new(220, 98), 104),
            new("boats/lake-sailed", new(700, 166), 540)
        ),
        // One of two parts.
        new(
            "boat-building",
            ["river"],
            Disc(128, 166, 92, "#FFC23C") + Disc(128, 166, 76) + Disc(880, 166, 76, "#B9C7C9") + Arrow(278, 166),
            new("boats/icon-lantern", new(128, 166), 150),
            new("boats/icon-horn", new(880, 166), 116, 0, .6f),
            new("boats/river", new(562, 160), 460),
            new("boats/part-lantern", new(562, 160), 460)
        ),
        new(
            "boat-looks",
            ["reef"],
            "",
            new("boats/reef", new(480, 160), 500),
            new("boats/paint-gold", new(100, 120), 150),
            new("boats/paint-reef", new(190, 220), 170),
            new("boats/sticker-star", new(806, 92), 130, -10),
            new("boats/sticker-clover", new(930, 160), 130, 10),
            new("monsters/trophy-longneck", new(834, 236), 150)
        ),
    ];
}
