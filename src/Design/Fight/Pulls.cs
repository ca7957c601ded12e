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
            Rarity.Common => [(0, 0), (1.8, 0.45), (3.9, -0.4), (5.8, 0.55), (8, -0.5)],
            Rarity.Rare => [(0, 0), (1.6, 0.6), (3.4, -0.5), (5, 0.4), (6.6, -0.65), (8.4, 0.5)],
            // Two pulls the same way, then the turn.
            Rarity.Epic => [(0, 0), (1.3, 0.7), (2.6, 0.3), (4.2, -0.7), (5.8, -0.2), (7.4, 0.8), (9, -0.6)],
            Rarity.Mythical =>
            [
                (0, 0),
                (1, 0.85),
                (2.4, -0.6),
                (3.4, -0.85),
                (5, 0.75),
                (6, 0.3),
                (7.6, -0.8),
                (9, 0.9),
            ],
            // Long runs that ask for patience, with sudden turns between.
            _ => [(0, 0), (0.9, 1), (3.2, 0.8), (4, -0.9), (5.4, -0.5), (6.2, 0.95), (7, -0.95), (9.5, -0.7)],
        };
}
