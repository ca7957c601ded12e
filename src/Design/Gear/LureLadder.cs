using Tarnhook.Design.Fisheries;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Design.Gear;

/// <summary>One step of a lure: what it takes and how heavy the fish become.</summary>
/// <param name="Copies">Spare copies that the step takes.</param>
/// <param name="Price">Coins, for a common lure of the first water.</param>
/// <param name="Experience">Earned by the step, likewise.</param>
/// <param name="Reach">Where the fish stand between the usual one (0) and the best the lure can do (1).</param>
public sealed record LureStep(int Copies, int Price, int Experience, double Reach)
{
    /// <summary>
    /// How far the price follows the wealth of the water. Less and less: who comes to the last steps is paid alike in all
    /// waters.
    /// </summary>
    public double OfWater { get; init; } = 1;

    /// <summary>The level at which most people come to it, in whichever water; none for those that come with a new water.</summary>
    public int Level { get; init; }
}

/// <summary>
/// The steps that every lure climbs. The first ones cost less than two catches pay, so that a new lure grows at
/// once; the last ones are for those who want the record.
/// </summary>
public static class LureLadder
{
    public static readonly IReadOnlyList<LureStep> Steps =
    [
        new(0, 0, 0, 0),
        new(2, 80, 14, 0.13),
        new(4, 190, 22, 0.25) { Level = 8 },
        new(7, 380, 34, 0.36) { Level = 14 },
        new(11, 650, 50, 0.47) { Level = 22 },
        new(16, 1000, 74, 0.57) { Level = 30 },
        new(23, 1600, 106, 0.67) { Level = 42 },
        new(34, 3800, 220, 0.76) { OfWater = 0.95, Level = 52 },
        new(55, 11500, 330, 0.84) { OfWater = 0.8, Level = 66 },
        new(85, 35000, 730, 0.92) { OfWater = 0.55, Level = 85 },
        new(130, 105000, 1030, 1) { OfWater = 0.2, Level = 98 },
    ];

    /// <summary>How far apart the weights of one step lie.</summary>
    public const double Deviation = 0.42;

    /// <summary>The lightest fish that anyone lands, as a share of the record.</summary>
    public const double Least = 0.04;

    /// <summary>The average share of the record that the best step reaches.</summary>
    const double Best = 0.74;

    /// <summary>
    /// A new lure brings fish of the usual weight. Where the record is many times that, it brings somewhat better
    /// ones, and where it is not even double, somewhat smaller ones, so that every species leaves room to grow. Never
    /// smaller ones than the water's own lure of that step: who fishes for one species knows how.
    /// </summary>
    public static double Share(SpeciesDesign species, LureStep step)
    {
        var usual = Math.Clamp(species.Typical / species.Record, 0.1, 0.24);
        return Math.Max(usual * Math.Pow(Best / usual, step.Reach), 1.05 * ShareOfAnyFish(step));
    }

    /// <summary>A water's own lure brings any species, none of them very large.</summary>
    public static double ShareOfAnyFish(LureStep step) => 0.12 + 0.4 * step.Reach;

    /// <summary>
    /// Coins that a pearl stands for where either pays: what the shop gives for one to those who come to this step.
    /// </summary>
    public static int CoinsForPearl(FisheryDesign fishery, LureStep step) =>
        Purse.CoinsAt(Math.Max(fishery.MetAt, step.Level)) / 4;

    /// <summary>From here on a price that would be eight times as much is only doubled: each step is an evening's work.</summary>
    const double Dear = 220_000;

    /// <summary>What a step costs, in coins; rounded so that it can be read at a glance.</summary>
    public static int Price(FisheryDesign fishery, Rarity? rarity, LureStep step)
    {
        var price = step.Price * Cost(rarity) * Math.Pow(fishery.Wealth, step.OfWater);
        if (price > Dear)
            price = Dear * Math.Cbrt(price / Dear);
        if (price < 100)
            return (int)Math.Round(price / 5) * 5;
        var unit = Math.Pow(10, Math.Floor(Math.Log10(price)) - 1);
        return (int)(Math.Round(price / unit) * unit);
    }

    public static int Experience(FisheryDesign fishery, Rarity? rarity, LureStep step) =>
        (int)(step.Experience * Cost(rarity) * fishery.Lore);

    /// <summary>Rarer lures cost more; the water's own lure, which has no rarity, costs as much as a common one.</summary>
    public static double Cost(Rarity? rarity) =>
        rarity switch
        {
            null or Rarity.Common => 1,
            Rarity.Rare => 1.5,
            Rarity.Epic => 2.2,
            Rarity.Mythical => 3.2,
            _ => 4.5,
        };
}
