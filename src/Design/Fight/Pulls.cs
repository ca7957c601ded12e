using Tarnhook.Design.Fisheries;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Design.Fight;

/// <summary>
/// How a species pulls: a chart of forces from −1 (towards the angler) to 1. It is its moves, one after the other, with a
/// breath between them in which the next one can be seen. Its rarity says how hard it pulls.
/// </summary>
static class Pulls
{
    /// <summary>The least pull within a long move, as a share of its strongest.</summary>
    const double Weakest = 0.62;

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
            var (breath, pull) = Shape(move, species.Manner);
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
    static (double Breath, IEnumerable<(double Lasts, double Force)> Pull) Shape(FishMove move, Manner manner) =>
        move switch
        {
            FishMove.Run => (1, Long(manner)),
            FishMove.Dive => (1, Long(manner).Select(point => (point.Lasts, -point.Force))),
            FishMove.Leap => (1, [(0.1, 1), (0.7, 1), (0.15, 0)]),
            FishMove.Turn => (0.9, [(0.15, -1), (0.65, -1), (0.2, 0)]),
            _ => (0.8, []),
        };

    /// <summary>Never so weak in between that it would look like two pulls.</summary>
    static IEnumerable<(double Lasts, double Force)> Long(Manner manner) =>
        manner switch
        {
            Manner.Shaking =>
            [
                (0.25, 1),
                .. Enumerable.Repeat<(double, double)[]>([(0.2, Weakest), (0.2, 1)], 4).SelectMany(shake => shake),
                (0.3, 0),
            ],
            Manner.Rising => [(0.3, Weakest), (0.9, 0.75), (0.5, 1), (0.4, 1), (0.25, 0)],
            Manner.Fading => [(0.15, 1), (0.35, 1), (1.4, Weakest), (0.35, 0)],
            _ => [(0.3, 1), (1.7, 0.95), (0.35, 0)],
        };
}
