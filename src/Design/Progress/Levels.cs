namespace Tarnhook.Design.Progress;

/// <summary>The player's levels: what each takes and what it brings.</summary>
public static class Levels
{
    /// <summary>Reached when hardly a lure is left to be made better, after more than a hundred hours.</summary>
    public const int Last = 120;

    /// <summary>
    /// The first ones by number: from level 5 on six minutes each, though each new water brings cards for many better lures
    /// at once.
    /// </summary>
    static readonly int[] first = [0, 0, 60, 100, 120, 190, 190, 200, 300];

    /// <summary>
    /// Experience from the level before to this one. The first ones go by quickly: most of what the game has opens with
    /// them, something new every few minutes: the waters after 11, 22, 43, 83 and 160 minutes of fishing. Once all is open
    /// they take longer: 4 hours lead to level 30, 8 to 45, 14 to 60, 24 to 77. See the benchmarks "hours" and "stages".
    /// </summary>
    public static int Needed(int level) =>
        level < first.Length
            ? first[Math.Max(0, level)]
            : Round(
                Math.Pow(level, 1.2)
                    * level switch
                    {
                        <= 16 => 23,
                        <= 30 => 32,
                        _ => 36,
                    }
            );

    public static int Coins(int level) => Round(40 * Math.Pow(level, 1.4));

    /// <summary>In place of coins, for who knows all waters; each tenth level is a feast.</summary>
    public static int Purses(int level) =>
        level <= ManyCards ? 0
        : level % 10 == 0 ? 10
        : 3;

    public static int Pearls(int level) => level % 5 == 0 ? 15 : 5;

    /// <summary>The cards that come with a level; every fifth one is a feast.</summary>
    public static CardPack Pack(int level) =>
        level > ManyCards ? CardPacks.Chest
        : level % 5 == 0 ? CardPacks.Big
        : CardPacks.Small;

    /// <summary>Levels take longer and lures want more cards, so later ones bring more of them.</summary>
    public static int Packs(int level) => 1 + level / (level > ManyCards ? 40 : 10);

    /// <summary>Up to this level a few cards make a lure better.</summary>
    const int ManyCards = 25;

    static int Round(double amount) => amount < 200 ? (int)(amount / 5) * 5 : (int)(amount / 25) * 25;
}
