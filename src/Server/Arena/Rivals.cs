using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Arena;

/// <summary>
/// What everybody else does in an arena. Without the player his clan wins one match in seven; four casts a day make it as
/// good as the other one, and twice as many are nearly sure to win.
/// </summary>
static class Rivals
{
    /// <summary>What the keenest of a clan wins in the three days, and what the next one wins of that.</summary>
    const double Keenest = 600,
        Next = 0.79;

    /// <summary>How strong the other clan is; it follows from the weekend, never from the player.</summary>
    const float Weakest = 0.95f,
        Strongest = 1.3f;

    /// <summary>So many fish of which there is an end the whole clan lands.</summary>
    const double Landed = 66;

    public static int Against(int clan, Run run)
    {
        var others = Clan.All.Where(each => each.Id != clan).ToList();
        return others[new SeededDice(Seeds.Of($"{run.Id}/{clan}")).Below(others.Count)].Id;
    }

    /// <summary>From the keenest one on.</summary>
    /// <param name="isOther">They are of the clan that the player's own meets.</param>
    public static IEnumerable<(Angler Who, int Points)> PointsOf(IEnumerable<Angler> people, Run run, bool isOther)
    {
        double strength = isOther ? new SeededDice(Seeds.Of(run.Id)).Between(Weakest, Strongest) : 1;
        return people
            .OrderBy(who => who.Dice($"zeal {run.Id}").Fraction())
            .Select(
                (who, rank) => (who, (int)(strength * Keenest * Math.Pow(Next, rank) * who.EffortIn(run, 1).Average()))
            );
    }

    /// <summary>How many of a fish the player's mates have landed, by what they have won until now.</summary>
    /// <param name="spot">Where they fish.</param>
    public static int Caught(ArenaFishSetupProto setup, ArenaFishingSpotProto spot, ArenaFishProto fish, int points)
    {
        if (fish.totalAmount < 0)
            return 0;
        double all = setup.fishes.Where(each => each.totalAmount >= 0).Sum(Often);
        return (int)(Landed * Often(fish) / all * points * (1 - Next) / Keenest);

        double Often(ArenaFishProto each) =>
            spot.availableFish.Find(bite => bite.fishId == each.fishId)?.drawWeight ?? 0;
    }
}
