namespace Tarnhook.Server.Balance;

/// <summary>How far people come with the hours, as measured with simulated players. What is asked and paid follows it.</summary>
public static class Stage
{
    static readonly (double Hours, double Level)[] levels =
    [
        (0, 1),
        (0.5, 7),
        (1, 12),
        (2, 19),
        (5, 31),
        (10, 45),
        (25, 73),
        (50, 99),
        (75, 119),
    ];

    static readonly (double Level, double Points)[] points =
    [
        (1, 10_000),
        (7, 17_000),
        (12, 40_000),
        (19, 93_000),
        (23, 140_000),
        (31, 215_000),
        (45, 300_000),
        (75, 390_000),
    ];

    static readonly (double Level, double Lures)[] betterLures =
    [
        (7, 68),
        (12, 70),
        (19, 70),
        (31, 34),
        (45, 14),
        (73, 6),
        (119, 3),
    ];

    public static int LevelAfter(double hours) => (int)Between(levels, hours);

    /// <summary>What somebody of this level catches in an hour; about a hundred fish.</summary>
    public static int PointsAnHour(int level) => (int)Between(points, level);

    /// <summary>How many lures somebody of this level makes better in an hour.</summary>
    public static double BetterLuresAnHour(int level) => Between(betterLures, level);

    /// <summary>The coins of a minute's fishing. A reward of so many purses is right for everybody.</summary>
    public static int Purse(int level) => Rules.Progress.Purse.CoinsAt(level);

    static double Between((double At, double Value)[] curve, double at)
    {
        for (int i = 1; i < curve.Length; i++)
            if (at < curve[i].At)
            {
                var (from, to) = (curve[i - 1], curve[i]);
                return from.Value + (to.Value - from.Value) * Math.Max(0, at - from.At) / (to.At - from.At);
            }
        return curve[^1].Value;
    }
}
