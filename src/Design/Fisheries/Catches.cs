namespace Tarnhook.Design.Fisheries;

/// <summary>What a catch is worth.</summary>
public static class Catches
{
    /// <summary>
    /// Coins for a point. Rare ones have more points, so they still bring more; but whoever fishes with the lure of a
    /// legend, on which nothing else bites, is not paid for a wonder each time.
    /// </summary>
    public static double CoinsPerPoint(Rarity rarity) =>
        rarity switch
        {
            Rarity.Common or Rarity.Rare => 0.46,
            Rarity.Epic => 0.42,
            Rarity.Mythical => 0.38,
            _ => 0.34,
        };

    /// <summary>What a perfectly fought fish earns on top of its weight, in per cent.</summary>
    public const int ComboPercent = 50;

    /// <summary>How often the water's own lure brings a species of this rarity, in per cent.</summary>
    public static double Chance(Rarity rarity) =>
        rarity switch
        {
            Rarity.Common => 55,
            Rarity.Rare => 25,
            Rarity.Epic => 13,
            Rarity.Mythical => 5,
            _ => 2,
        };

    /// <summary>Points for the heaviest fish of a species.</summary>
    public static int MostPoints(FisheryDesign fishery, Rarity rarity) =>
        (int)Math.Round(fishery.Wealth * Base(rarity) / 10) * 10;

    static double Base(Rarity rarity) =>
        rarity switch
        {
            Rarity.Common => 420,
            Rarity.Rare => 600,
            Rarity.Epic => 880,
            Rarity.Mythical => 1300,
            _ => 2000,
        };
}
