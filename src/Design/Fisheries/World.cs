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

    /// <summary>Those that come and go with a season.</summary>
    public static readonly IReadOnlyList<FisheryDesign> Seasonal = [WhiteTarn.Design];

    /// <summary>
    /// Those that come after the release, each as a pack of its own: see <see cref="Later.PackBuilder"/>.
    /// </summary>
    public static readonly IReadOnlyList<FisheryDesign> Later = [HeronMarsh.Design];

    /// <summary>The one of these that is being packed.</summary>
    internal static FisheryDesign? Packed { get; set; }

    public static IEnumerable<FisheryDesign> All => Fisheries.Concat(Seasonal).Concat(Packed is null ? [] : [Packed]);
}
