using static Tarnhook.Tools.Art.Help.Lesson;

namespace Tarnhook.Tools.Art.Help;

/// <summary>What guests of honour have.</summary>
static class VipLessons
{
    public static readonly Lesson[] All =
    [
        new(
            "vip-points",
            ["reef"],
            Arrow(504, 176),
            new("icons/pearl", new(180, 196), 150, -8),
            new("icons/pearl", new(310, 132), 120, 10),
            new("rewards/vip", new(780, 170), 250)
        ),
        // One cast, and two fish on it. What they bring is more than usual.
        new(
            "vip-bonuses",
            ["lake/deep"],
            """<path d="M372 92L250 0M372 236L250 0" fill="none" stroke="#FFF6E0" stroke-width="4" stroke-linecap="round"/>""",
            new("fish/perch", new(500, 96), 270),
            new("fish/perch", new(500, 240), 270),
            new("icons/coin", new(812, 168), 170),
            new("icons/plus", new(898, 92), 96)
        ),
        new(
            "vip-lasting",
            ["reef"],
            Disc(664, 170, 128),
            new("rewards/vip", new(344, 170), 250),
            new("icons/timer", new(664, 168), 190)
        ),
        new(
            "vip-gifts",
            ["reef"],
            "",
            new("ui/shine", new(504, 160), 560),
            new("rewards/vip", new(220, 176), 190),
            new("packs/pack.chest", new(504, 166), 250),
            new("icons/helper-hook", new(790, 176), 170)
        ),
    ];
}
