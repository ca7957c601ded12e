using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Server.Balance;

/// <summary>
/// How a fish pulls in this fight. Each species makes its own moves in its own order, so that one can learn it; how long
/// each lasts is never quite the same, and the breath before it even less, so that one has to look. One that the player knows
/// by heart goes the other way now and then.
/// </summary>
static class Pull
{
    /// <summary>How much longer or shorter a move may be than that of its species, and a breath, as a share of it.</summary>
    const float OfMove = 0.15f,
        OfBreath = 0.35f;

    /// <summary>Seconds that a slow hand needs at least to take up the line before the next move calls it off again.</summary>
    const float ShortestBreath = 0.8f;

    /// <summary>The chance of that, for each move but the first, and never twice in a row.</summary>
    const float Trick = 0.3f;

    /// <summary>A turn is no harder than this: who waits with a loose hand for the moment to pull must not lose it for that.</summary>
    const float OfTurn = 0.66f;

    /// <param name="seconds">The fight lasts no longer.</param>
    public static IEnumerable<FishAggression> Draw(
        World world,
        FishProto fish,
        Fierceness fierceness,
        double seconds
    ) => Draw(world, fish.agressionId, fierceness, seconds);

    /// <param name="chart">For an opponent that is no species of a water.</param>
    public static IEnumerable<FishAggression> Draw(World world, string? chart, Fierceness fierceness, double seconds)
    {
        if (world.Content.Pulls.Find(chart) is not { aggression.Count: >= 2 } moves)
            return FishTemper.Draw(world.Dice).Select(point => Point(point.Time, point.Force));

        var pulls = new List<FishAggression> { Point(0, moves.aggression[0].force) };
        float time = fierceness.Calm,
            length = 1,
            strength = 1;
        bool isTrick = false;
        while (time < fierceness.Calm + seconds)
        {
            var before = moves.aggression[0];
            float begin = time;
            foreach (var (i, pull) in moves.aggression.Index().Skip(1))
            {
                if (before.force == 0)
                {
                    float usual = pull.time - before.time,
                        more = pull.force == 0 ? OfBreath : OfMove,
                        // Who has just struck has not seen anything yet.
                        less = pulls.Count > 1 ? more : OfMove;
                    length = world.Dice.Between(1 - less, 1 + more) * fierceness.Rhythm;
                    if (pull.force == 0 && length * usual < ShortestBreath && usual > 0)
                        length = ShortestBreath * world.Dice.Between(1, 1 + OfBreath) / usual;
                    strength = world.Dice.Between(0.92f, 1.08f) * fierceness.Pull;
                    if (pull.force != 0 && fierceness.HasTricks)
                    {
                        isTrick = !isTrick && pulls.Count > 2 && world.Dice.Chance(Trick);
                        if (isTrick)
                            strength *= pull.force > 0 && IsShort(moves.aggression, i) ? -OfTurn : -1;
                    }
                }
                time += (pull.time - before.time) * length;
                pulls.Add(Point(time, Math.Clamp(pull.force * strength, -1, 1)));
                before = pull;
            }
            // A chart without any length would never fill the fight.
            if (time <= begin)
                break;
        }
        return pulls;
    }

    /// <summary>Whether the pull that begins there is a leap or a turn.</summary>
    static bool IsShort(List<FishAggressionEntryProto> moves, int begin)
    {
        int end = moves.FindIndex(begin, point => point.force == 0);
        return end > 0 && moves[end].time - moves[begin - 1].time < FishMoves.Short;
    }

    static FishAggression Point(float time, float force) => new() { time = time, force = force };
}
