namespace Tarnhook.Design.Gear;

/// <summary>A rod: two for each water, one that is strong and one that is lucky.</summary>
public sealed record RodDesign(string Id, string Name, string Fishery, RodCharacter Character);

/// <summary>What a rod's properties are mostly about.</summary>
public enum RodCharacter
{
    /// <summary>Heavier fish, shorter fights, a line that holds.</summary>
    Strong,

    /// <summary>Rarer fish and more coins.</summary>
    Lucky,
}

public static class Rods
{
    /// <summary>Lures come first; from this level on a player has rods to choose from.</summary>
    public const int OpenFromLevel = 2;

    public static readonly IReadOnlyList<RodDesign> All =
    [
        new("tarnrunner", "Tarn Runner", "lake", RodCharacter.Strong),
        new("willow", "Willow", "lake", RodCharacter.Lucky),
        new("coralqueen", "Coral Queen", "reef", RodCharacter.Strong),
        new("kelp", "Kelp", "reef", RodCharacter.Lucky),
        new("frostbite", "Frostbite", "fjord", RodCharacter.Strong),
        new("nightheron", "Night Heron", "fjord", RodCharacter.Lucky),
        new("copperline", "Copperline", "river", RodCharacter.Strong),
        new("marigold", "Marigold", "river", RodCharacter.Lucky),
        new("ironwood", "Ironwood", "jungle", RodCharacter.Strong),
        new("orchid", "Orchid", "jungle", RodCharacter.Lucky),
        new("albatross", "Albatross", "ocean", RodCharacter.Strong),
        new("horizon", "Horizon", "ocean", RodCharacter.Lucky),
        new("icicle", "Icicle", "tarn", RodCharacter.Strong),
        new("snowgoose", "Snow Goose", "tarn", RodCharacter.Lucky),
    ];
}
