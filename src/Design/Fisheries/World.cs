namespace Tarnhook.Design.Fisheries;

/// <summary>All waters, in the order in which a player reaches them.</summary>
public static class World
{
    public static readonly IReadOnlyList<FisheryDesign> Fisheries =
    [
        LarchLake.Design,
        CoralBay.Design,
        EmberFjord.Design,
        AmberRiver.Design,
        MacawBend.Design,
        MarlinBank.Design,
    ];
}
