using Tarnhook.Design.Fisheries;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Design.Fight;

/// <summary>
/// How a species pulls: a chart of forces from −1 (towards the angler) to 1. It is its moves, one after the other, with a
/// breath between them in which the next one can be seen. Its rarity says how hard it pulls.
/// </summary>
static class Pulls
{
    public static string Id(SpeciesDesign species) => $"pull.{species.Id}";

    public static IEnumerable<(double Time, double Force)> Chart(SpeciesDesign species)
    {
        var strength = species.Rarity switch
        {
            Rarity.Common => 0.84,
            Rarity.Rare => 0.88,
            Rarity.Epic => 0.92,
            Rarity.Mythical => 0.96,
            _ => 1,
        };
        var time = 0.0;
        yield return (0, 0);
        foreach (var move in species.Moves)
        {
            var (breath, pull) = Shape(move);
            time += breath / species.Haste;
            yield return (Math.Round(time, 2), 0);
            // A leap takes its time, whoever leaps.
            var haste = move is FishMove.Leap or FishMove.Turn ? 1 : species.Haste;
            foreach (var (lasts, force) in pull)
            {
                time += lasts / haste;
                yield return (Math.Round(time, 2), Math.Round(force * strength, 3));
            }
        }
    }

    /// <summary>The breath before it, and its pull, point by point. <see cref="FishMoves"/> knows it again by side and length.</summary>
    static (double Breath, (double Lasts, double Force)[] Pull) Shape(FishMove move) =>
        move switch
        {
            FishMove.Run => (1, [(0.3, 1), (1.7, 0.9), (0.35, 0)]),
            FishMove.Dive => (1, [(0.4, -1), (1.6, -0.95), (0.4, 0)]),
            FishMove.Leap => (1, [(0.1, 1), (0.7, 1), (0.15, 0)]),
            FishMove.Turn => (0.9, [(0.15, -1), (0.65, -1), (0.2, 0)]),
            _ => (0.8, []),
        };
}
