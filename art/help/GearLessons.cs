using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>Lures, cards and rods.</summary>
static class GearLessons
{
    public static readonly Lesson[] All =
    [
        // To each lure its fish.
        new(
            "lures",
            ["lake/deep"],
            """<path d="M92 196L30 0M540 132L474 0" fill="none" stroke="#FFF6E0" stroke-width="4" stroke-linecap="round"/>""",
            new("fish/perch", new(354, 206), 270, -4),
            new("lures/perch", new(150, 200), 150),
            new("fish/pike", new(812, 148), 330, -3),
            new("lures/pike", new(594, 136), 150)
        ),
        // Out of a pack come cards, and with them a heavier fish.
        new(
            "upgrades",
            ["lake"],
            Arrow(578, 176),
            new("packs/pack.big", new(140, 186), 210),
            new("cards/rare", new(330, 176), 150, -14),
            new("cards/rare", new(420, 166), 162, 6),
            new("lures/perch", new(420, 140), 132, 6),
            new("fish/perch", new(812, 168), 330)
        ),
        // Each water has its own, and each is good at something else.
        new(
            "rods",
            ["lake", "reef", "fjord"],
            Disc(256, 250, 54) + Disc(592, 250, 54) + Disc(928, 250, 54),
            new("rods/willow-icon", new(140, 160), 270),
            new("icons/strength-price", new(256, 250), 74),
            new("rods/coralqueen-icon", new(476, 160), 270),
            new("icons/strength-line", new(592, 250), 74),
            new("rods/frostbite-icon", new(812, 160), 270),
            new("icons/strength-tireless", new(928, 250), 74)
        ),
    ];
}
