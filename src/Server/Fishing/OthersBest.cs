using Tarnhook.Protocol;
using Tarnhook.Rules.Catches;
using Tarnhook.Server.Balance;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Fishing;

/// <summary>The best catches of the crowd: with lures about as good as his stage allows, somebody has been more or less lucky.</summary>
static class OthersBest
{
    // Levels that somebody rises in a water while his lures get better by one, and until he has its last species.
    const double ForStep = 4,
        ForLastSpecies = 4;

    /// <summary>Once the next water is open, few come back to this one.</summary>
    const double ComesBack = 1 / 6.0;

    /// <summary>How far above the usual weight the best of many fish lies, in deviations.</summary>
    const float LeastLuck = 0,
        MostLuck = 2;

    /// <summary>None when he has never caught one.</summary>
    /// <param name="stage">His level on another day; none for today.</param>
    public static CaughtFishStats? Of(World world, Angler angler, FishProto fish, int? stage = null)
    {
        var content = world.Content;
        var water = content.FisheryOf(fish);
        var dice = angler.Dice($"best/{fish.id}");
        // The common ones stand first, and come first.
        double late = ForLastSpecies * water.listOfFish.IndexOf(fish.id!) / water.listOfFish.Count;
        double steps = (LevelsIn(world, water, stage ?? angler.Level) - late) / ForStep;
        if (steps < 0)
            return null;
        var lure = content.LureOf(fish);
        int level = Math.Min((int)(steps + dice.Fraction()), lure.listOfUpgrades.Count - 1);
        var step = content.StepOf(lure, level)!;
        float share = FishWeight.Draw(
            step.meanWeight,
            step.weightStandardDeviation,
            content.Settings.minFishWeight,
            content.Settings.fishWeightAdded,
            dice.Between(LeastLuck, MostLuck)
        );
        var score = CatchScore.Of(content, fish, share, dice.Between(angler.Combo, 1));
        return new()
        {
            points = score.Total,
            weight = new Bite(fish, share).Weight,
            fishSizeId = content.Root.fishSizeCategoriesTable[score.Size].id,
        };
    }

    /// <summary>How many levels somebody has risen there.</summary>
    static double LevelsIn(World world, FisheryProto water, int level)
    {
        int from = water.minimalLevel!.level;
        int until = world
            .Content.Fisheries.Select(each => each.minimalLevel!.level)
            .Where(next => next > from)
            .DefaultIfEmpty(int.MaxValue)
            .Min();
        return Math.Min(level, until) - from + ComesBack * Math.Max(0, level - until);
    }
}
