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
}
