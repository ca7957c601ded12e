namespace Tarnhook.Design.Progress;

/// <summary>What a new player begins with: enough for the first upgrade after the first fish.</summary>
public static class Start
{
    public const string Id = "new";
    public const string Lure = "lake.lure";
    public const int Coins = 60;
    public const int Pearls = 20;

    /// <summary>The first fish is a fine perch, whatever the dice say.</summary>
    public const string FirstFish = "perch";

    /// <summary>As shares of the record: it brings cards and coins enough to better its lure at once.</summary>
    public const double LeastWeight = 0.3;
    public const double MostWeight = 0.34;
}
