using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Catches;
using Tarnhook.Server.Balance;

namespace Tarnhook.Server.People;

/// <summary>One throw of a rival in a match, in seconds from its start.</summary>
/// <param name="At">He casts.</param>
/// <param name="Until">The fish is in his boat, or gone.</param>
/// <param name="Share">Its weight as a share of the heaviest of its species.</param>
/// <param name="Points">None for one that got away.</param>
public readonly record struct RivalCast(double At, double Until, float Share, float Combo, int Points)
{
    public bool IsLanded => Points > 0;
}

public sealed partial class Angler
{
    /// <summary>Seconds from one cast to the next of somebody who wastes no time, and those of them until the fish is landed.</summary>
    public const double UsualPace = 20,
        Fight = 0.8;

    /// <summary>
    /// How he fishes in a match, from its first to its last second, with a lure like the player's own. All is thrown at
    /// once, so a match that was interrupted goes on as it would have.
    /// </summary>
    /// <param name="level">Of his lure.</param>
    /// <param name="pace">The player's mean time between two casts.</param>
    public IEnumerable<RivalCast> CastsIn(
        string match,
        double seconds,
        FishProto fish,
        int level,
        double pace = UsualPace
    )
    {
        var content = world.Content;
        var lure = content.LureOf(fish);
        var step = content.StepOf(lure, Math.Clamp(level, 0, lure.listOfUpgrades.Count - 1))!;
        foreach (var (at, until, dice) in Throws(match, seconds, pace))
        {
            float share = FishWeight.Draw(
                step.meanWeight,
                step.weightStandardDeviation,
                content.Settings.minFishWeight,
                content.Settings.fishWeightAdded,
                dice.Normal()
            );
            float combo = ComboOf(dice);
            yield return new(
                at,
                until,
                share,
                combo,
                dice.Chance(Steadiness) ? CatchScore.Of(content, fish, share, combo).Total : 0
            );
        }
    }

    /// <summary>The same where no species is named: when each fish comes in, and its points.</summary>
    /// <param name="usual">Points that a fish brings the player.</param>
    public IEnumerable<(double Second, int Points)> FishIn(string match, double seconds, int usual)
    {
        const double Spread = 0.42;
        foreach (var (_, until, dice) in Throws(match, seconds, UsualPace))
        {
            // Most are usual ones, and now and then there is one that turns a match.
            double size = Math.Exp(Spread * dice.Normal() - Spread * Spread / 2);
            double points = usual * size * (1 + ComboOf(dice)) / (1 + UsualCombo);
            yield return (until, dice.Chance(Steadiness) ? (int)points : 0);
        }
    }

    const double UsualCombo = 0.4;

    float ComboOf(SeededDice dice) => Math.Clamp(Combo + dice.Between(-0.15f, 0.15f), 0, 1);

    /// <summary>A fish on his hook when time is up still counts.</summary>
    IEnumerable<(double At, double Until, SeededDice Dice)> Throws(string match, double seconds, double pace)
    {
        var dice = Dice(match);
        for (double at = dice.Between(1, 4); at < seconds; )
        {
            double takes = pace * Pace * dice.Between(0.8f, 1.2f);
            yield return (at, at + Fight * takes, dice);
            at += takes;
        }
    }
}
