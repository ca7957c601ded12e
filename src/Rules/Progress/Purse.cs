namespace Tarnhook.Rules.Progress;

/// <summary>The coins of a minute's fishing. A reward of so many purses is right for everybody.</summary>
public static class Purse
{
    /// <summary>What the design calls it. It is never in a wallet: whoever gets one gets its coins.</summary>
    public const string Id = "PURSE";

    /// <summary>From here on fishing brings only a little more with each level.</summary>
    const int Rich = 54;

    public static int CoinsAt(int level) =>
        Math.Max(10_000, Math.Min(4000 * level - 6000, 210_000 + 2500 * (level - Rich))) / 60;
}
