using Tarnhook.Design.Fisheries;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Design.Fight;

/// <summary>
/// How a species pulls: a chart of forces from −1 (towards the angler) to 1. It is its moves, one after the other, with a
/// breath between them in which the next one can be seen. Its rarity says how hard it pulls, and great ones string their
/// moves together: no sooner is one answered than the next one comes, and then they need a longer breath.
/// </summary>
static class Pulls
{
    /// <summary>The least pull within a long move, as a share of its strongest.</summary>
    const double Weakest = 0.62;

    /// <summary>Seconds before a move, within a string of them, and before the next string.</summary>
    const double Breath = 1.1;
    const double ShortBreath = 0.62;
    const double LongBreath = 1.5;

    /// <summary>Its long moves are shorter there, and never so short that they would be taken for others.</summary>
    const double InString = 0.8;

    public static string Id(SpeciesDesign species) => $"pull.{species.Id}";

    public static IEnumerable<(double Time, double Force)> Chart(SpeciesDesign species)
    {
        var strength = species.Rarity switch
        {
            Rarity.Common => 0.94,
            Rarity.Rare => 0.96,
            Rarity.Epic => 0.98,
            Rarity.Mythical => 0.99,
            _ => 1,
        };
        var isString = species.Rarity >= Rarity.Epic;
        var time = 0.0;
        yield return (0, 0);
        foreach (var (index, move) in species.Moves.Index())
        {
            time +=
                !isString ? Breath / species.Haste
                : index == 0 ? LongBreath / species.Haste
                : ShortBreath;
            yield return (Math.Round(time, 2), 0);
            var pull = Shape(move, species.Manner);
            var haste =
                // A leap takes its time, whoever leaps.
                move is FishMove.Leap or FishMove.Turn
                    ? 1
                : isString ? 1 / InString
                : species.Haste;
            foreach (var (lasts, force) in pull)
            {
                time += lasts / haste;
                yield return (Math.Round(time, 2), Math.Round(force * strength, 3));
            }
        }
    }

    /// <summary>Its pull, point by point. <see cref="FishMoves"/> knows it again by side and length.</summary>
    static IEnumerable<(double Lasts, double Force)> Shape(FishMove move, Manner manner) =>
        move switch
        {
            FishMove.Run => Long(manner),
            FishMove.Dive => Long(manner).Select(point => (point.Lasts, -point.Force)),
            FishMove.Leap => [(0.1, 1), (0.5, 1), (0.4, 0)],
            // Not as hard: who waits with a loose hand for the moment to pull must not lose it for that.
            FishMove.Turn => [(0.15, -0.62), (0.55, -0.62), (0.35, 0)],
            _ => [],
        };

    /// <summary>
    /// Never so weak in between that it would look like two pulls. It ends softly: who has let go or held for all of it needs
    /// a moment to find the line again.
    /// </summary>
    static IEnumerable<(double Lasts, double Force)> Long(Manner manner) =>
        manner switch
        {
            Manner.Shaking =>
            [
                (0.25, 1),
                .. Enumerable.Repeat<(double, double)[]>([(0.2, Weakest), (0.2, 1)], 3).SelectMany(shake => shake),
                (0.2, 0.9),
                (0.7, 0),
            ],
            Manner.Rising => [(0.3, Weakest), (0.8, 0.75), (0.4, 1), (0.3, 1), (0.6, 0)],
            Manner.Fading => [(0.15, 1), (0.35, 1), (1.2, Weakest), (0.7, 0)],
            _ => [(0.3, 1), (1.4, 0.95), (0.7, 0)],
        };
}
