using Tarnhook.Design.Fisheries;

namespace Tarnhook.Design.Fight;

/// <summary>How fish of a rarity pull: a chart of forces from −1 (towards the angler) to 1, played forth and back.</summary>
static class Pulls
{
    public static string Id(Rarity rarity) => "pull." + rarity.ToString().ToLowerInvariant();

    public static IReadOnlyList<(double Time, double Force)> Chart(Rarity rarity) =>
        rarity switch
        {
            // Slow swings that teach to press and let go.
            Rarity.Common =>
            [
                (0, 0),
                (1.6, 0.65),
                (3.2, 0.3),
                (3.7, -0.6),
                (5.4, -0.3),
                (5.9, 0.7),
                (7.6, 0.3),
                (8.2, -0.65),
            ],
            Rarity.Rare =>
            [
                (0, 0),
                (1.2, 0.75),
                (3, 0.45),
                (3.5, -0.75),
                (5.2, -0.4),
                (5.8, 0.75),
                (7.4, 0.3),
                (7.9, -0.7),
            ],
            // Two pulls the same way, then the turn.
            Rarity.Epic =>
            [
                (0, 0),
                (1, 0.8),
                (2.6, 0.5),
                (3, -0.8),
                (4.6, -0.3),
                (5.6, -0.85),
                (6, 0.8),
                (7.6, 0.5),
                (8.1, -0.7),
            ],
            Rarity.Mythical =>
            [
                (0, 0),
                (0.8, 0.9),
                (2.2, 0.6),
                (2.6, -0.85),
                (4, -0.6),
                (5, 0.4),
                (5.4, -0.85),
                (6.6, -0.5),
                (7, 0.9),
                (9, 0.4),
            ],
            // Long runs that ask for patience, with sudden turns between.
            _ =>
            [
                (0, 0),
                (0.7, 0.95),
                (2.8, 0.7),
                (3.2, -0.9),
                (4.6, -0.6),
                (5, 0.9),
                (6.8, 0.6),
                (7.2, -0.95),
                (8.4, -0.5),
                (8.8, 0.95),
                (10.5, 0.7),
            ],
        };
}
