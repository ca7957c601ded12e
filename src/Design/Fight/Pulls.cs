using Tarnhook.Design.Fisheries;

namespace Tarnhook.Design.Fight;

/// <summary>
/// How a species pulls: a chart of forces from −1 (towards the angler) to 1, played forth and back. Its temper gives the
/// chart its shape, its rarity the strength and the haste.
/// </summary>
static class Pulls
{
    public static string Id(SpeciesDesign species) => $"pull.{species.Temper}.{species.Rarity}".ToLowerInvariant();

    public static IEnumerable<(double Time, double Force)> Chart(SpeciesDesign species)
    {
        var (strength, haste) = species.Rarity switch
        {
            Rarity.Common => (0.7, 1),
            Rarity.Rare => (0.75, 1.04),
            Rarity.Epic => (0.8, 1.08),
            Rarity.Mythical => (0.86, 1.12),
            _ => (0.92, 1.16),
        };
        return Shape(species.Temper)
            .Select(pull => (Math.Round(pull.Time / haste, 2), Math.Round(pull.Force * strength, 3)));
    }

    static IEnumerable<(double Time, double Force)> Shape(Temper temper) =>
        temper switch
        {
            Temper.Steady =>
            [
                (0, 0),
                (1.6, 0.95),
                (3.2, 0.45),
                (3.7, -0.9),
                (5.4, -0.45),
                (5.9, 1),
                (7.6, 0.45),
                (8.2, -0.95),
            ],
            Temper.Darter =>
            [
                (0, 0),
                (0.8, 0.9),
                (1.5, 0.2),
                (1.9, -0.8),
                (2.7, -0.2),
                (3.1, 0.9),
                (3.8, 0.1),
                (5, -0.1),
                (5.5, -0.95),
                (6.3, -0.3),
                (6.7, 0.8),
                (7.4, 0.1),
            ],
            Temper.Diver => [(0, 0), (1, 1), (3.8, 0.85), (4.8, -0.5), (6, -0.4), (6.8, 1), (9, 0.8), (9.8, -0.6)],
            Temper.Runner =>
            [
                (0, 0),
                (0.7, 1),
                (3.2, 0.4),
                (3.6, -1),
                (6, -0.4),
                (6.4, 1),
                (8.8, 0.4),
                (9.2, -1),
                (10.8, -0.5),
            ],
            Temper.Leaper =>
            [
                (0, 0),
                (1.4, 0.9),
                (2.6, 0.7),
                (2.8, -0.75),
                (3.3, -0.35),
                (3.9, 0.5),
                (5.2, 0.85),
                (5.4, -0.7),
                (5.9, -0.3),
                (6.5, 0.4),
                (8, 0.8),
            ],
            _ => [(0, 0), (2, 0.8), (4.6, 1), (5.6, -0.3), (7.2, -0.85), (9.4, -1), (10.4, 0.3), (12, 0.9)],
        };
}
