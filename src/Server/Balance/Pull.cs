using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Server.Balance;

/// <summary>
/// How a fish pulls in this fight. Each rarity has its own temper; no two fights have the same rhythm, so that hands
/// and eyes are needed, not memory.
/// </summary>
static class Pull
{
    public static IEnumerable<FishAggression> Draw(World world, FishProto fish, Fierceness fierceness)
    {
        if (world.Content.Pulls.Find(fish.agressionId) is not { aggression.Count: >= 2 } temper)
            return FishTemper.Draw(world.Dice).Select(point => Point(point.Time, point.Force));

        // Half of the fish begin with the other side.
        float side = world.Dice.Chance(0.5) ? 1 : -1;
        float time = 0,
            before = temper.aggression[0].time;
        var pulls = new List<FishAggression>();
        foreach (var pull in temper.aggression)
        {
            time += (pull.time - before) * world.Dice.Between(0.8f, 1.25f) * fierceness.Rhythm;
            before = pull.time;
            pulls.Add(
                Point(time, Math.Clamp(pull.force * side * world.Dice.Between(0.85f, 1.1f) * fierceness.Pull, -1, 1))
            );
        }
        return pulls;
    }

    static FishAggression Point(float time, float force) => new() { time = time, force = force };
}
