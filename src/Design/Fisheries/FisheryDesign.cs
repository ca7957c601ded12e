using Tarnhook.Rules.Fight;

namespace Tarnhook.Design.Fisheries;

/// <summary>A water to fish in, with the species that live there, the common ones first.</summary>
public sealed record FisheryDesign(string Id, string Name, int Level)
{
    /// <summary>What a player reads before the first visit.</summary>
    public required string Description { get; init; }

    /// <summary>The level of most people who begin to fish there.</summary>
    public int MetAt { get; init; } = Level;

    /// <summary>One fishes through a hole in the ice.</summary>
    public bool IsIce { get; init; }

    /// <summary>So clear that the sun draws nets of light on whatever swims there.</summary>
    public bool IsClear { get; init; }

    /// <summary>How much richer its fish are than those of the first water, and how much dearer its lures.</summary>
    public required double Wealth { get; init; }

    /// <summary>How much more experience its lures give than those of the first water.</summary>
    public required double Lore { get; init; }

    /// <summary>What the water is like, for those who paint and score it.</summary>
    public required string Scene { get; init; }

    /// <summary>The colour of the light under water, where the album shows its fish.</summary>
    public required string Light { get; init; }

    /// <summary>A high place among the records of its fish counts for the player's strength.</summary>
    public bool RecordsMakeStrong { get; init; }

    public required IReadOnlyList<SpeciesDesign> Species { get; init; }

    /// <summary>Of a water that comes later; those of all others stand together.</summary>
    public IReadOnlyList<Gear.RodDesign> Rods { get; init; } = [];

    /// <summary>One that bites on nothing but its own lure, which lies in the dark until it is uncovered.</summary>
    public SpeciesDesign? Mystery { get; init; }

    public IEnumerable<SpeciesDesign> WithMystery => Mystery == null ? Species : Species.Append(Mystery);

    /// <summary>The name of its rarity in the content.</summary>
    public string RankOf(SpeciesDesign species) =>
        species == Mystery ? "MYSTERIOUS" : species.Rarity.ToString().ToUpperInvariant();
}

/// <summary>
/// A species of fish. <see cref="Typical"/> is what an angler usually lands, <see cref="Record"/> the heaviest
/// catch on record or, where nobody keeps one, the heaviest fish reported; both in kilograms.
/// </summary>
public sealed record SpeciesDesign(
    string Id,
    string Name,
    Rarity Rarity,
    double Typical,
    double Record,
    LureDesign Lure
)
{
    /// <summary>What the album says about it.</summary>
    public required string About { get; init; }

    /// <summary>
    /// What it does on the line, one after the other and again from the start: whoever has fought it knows it by that.
    /// </summary>
    public required IReadOnlyList<FishMove> Moves { get; init; }

    /// <summary>1 for most; more for one that cannot wait, less for one that has all the time in the world.</summary>
    public double Haste { get; init; } = 1;

    public Manner Manner { get; init; }
}

/// <summary>How a species pulls in its long moves, whatever they are: it is felt in the rod and seen on the line.</summary>
public enum Manner
{
    /// <summary>As strong at the end as at the beginning.</summary>
    Steady,

    /// <summary>It shakes its head, and the rod nods.</summary>
    Shaking,

    /// <summary>Softly first, and then with all it has.</summary>
    Rising,

    /// <summary>With all it has at once, and less and less.</summary>
    Fading,
}

/// <summary>The lure made for one species.</summary>
public sealed record LureDesign(string Name, LureForm Form);

/// <summary>What a lure is built like; its colours are the painter's.</summary>
public enum LureForm
{
    /// <summary>Slim body with a lip: dives a little and darts.</summary>
    Minnow,

    /// <summary>Round body with a large lip: dives deep and wobbles.</summary>
    Crank,

    /// <summary>Hollow face and feathers: stays on top and spits.</summary>
    Popper,

    /// <summary>Soft body with a paddle for a tail.</summary>
    Shad,

    /// <summary>A bent, shining plate.</summary>
    Spoon,

    /// <summary>Feathers and thread on a single hook.</summary>
    Fly,
}

/// <summary>How seldom a species bites. The names are those of the content's rarities.</summary>
public enum Rarity
{
    Common,
    Rare,
    Epic,
    Mythical,
    Legendary,
}
