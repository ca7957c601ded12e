namespace Tarnhook.Design.Fisheries;

/// <summary>A size class of fish, from its share of the species' most points on.</summary>
/// <param name="Id">The name by which content and client know it.</param>
/// <param name="From">Points, combo bonus included, over the most points of the species.</param>
/// <param name="Cards">Cards of the species' lure for the first fish of this size.</param>
public sealed record SizeDesign(string Id, string Name, double From, int Cards);

/// <summary>
/// The size classes. Each is a star for the fishery, and each new one of a species brings cards of its lure, so
/// the bigger fish pays for the lure that brings the next one. The last ones need a fish near the record and a
/// perfect fight. None is called legendary: that word belongs to species.
/// </summary>
public static class Sizes
{
    public static readonly IReadOnlyList<SizeDesign> All =
    [
        new("SMALL", "Small", 0, 3),
        new("REGULAR", "Modest", 0.10, 1),
        new("AVERAGE", "Fair", 0.15, 1),
        new("MEDIUM", "Good", 0.20, 2),
        new("SIZABLE", "Sizable", 0.26, 2),
        new("BIG", "Big", 0.33, 3),
        new("GREAT", "Great", 0.41, 4),
        new("HUGE", "Huge", 0.50, 6),
        new("GIGANTIC", "Gigantic", 0.60, 8),
        new("ENORMOUS", "Enormous", 0.71, 11),
        new("LEGENDARY", "Mighty", 0.83, 14),
        new("LEGENDARY_2", "Colossal", 0.95, 18),
        new("LEGENDARY_3", "Titanic", 1.07, 23),
        new("LEGENDARY_4", "Fabled", 1.2, 28),
        new("LEGENDARY_5", "Incredible", 1.35, 35),
    ];
}
